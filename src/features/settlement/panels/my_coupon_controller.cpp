/*
 * Lists the coupons valid for a shop and applies or removes one on a tap, without a save button. A
 * reply is kept in coupons_, and each accepted tap redraws the whole table from it and from the
 * two members that hold the choice. Both kinds of change go through change_, whose default course
 * closes the panel once the server accepts.
 */
#include "features/settlement/panels/my_coupon_controller.h"

#include "core/logs/user_operate_log.h"
#include "features/settlement/settlement_rules.h"
#include "features/settlement/settlement_style.h"
#include "kit/dialogs/alert_view.h"
#include "kit/panels/side_panel.h"

// The order's coupon_number can also hold a gift card's number, which is no coupon to tick, so the
// panel then starts with nothing selected.
MyCouponController::MyCouponController(const QString &shopId, const OrderFlowN &moneyTotal, Action<> updata)
    : shopId_(shopId)
    , moneyTotal_(moneyTotal)
    , selectedCouponNum_(isGiftCard(moneyTotal.coupon_number) ? QString() : moneyTotal.coupon_number)
    , change_(this, std::move(updata))
{
}

void MyCouponController::viewDidLoad()
{
    SidePanel::setUp(*this, table_, { "使用礼券" });
    LoaderOptions options = change_.loadingOfChoices();
    // Replaces the Always of loadingOfChoices(), so a failed load is left to the failure cover
    // without a toast.
    options.toast = LoaderOptions::Toast::Never;
    loader_.setUp(*table_, options);
    loader_.load();
}

void MyCouponController::update()
{
    couponService_.getValidCoupon(shopId_, loader_.expect(this, &MyCouponController::getCouponDataLoad));
}

void MyCouponController::getCouponDataLoad(const VLValidCoupon &reply)
{
    coupons_ = reply.coupons;
    showCoupons();
}

void MyCouponController::showCoupons()
{
    table_->removeRows();
    addAmounts();
    ui::View &none = SidePanel::addTickRow(
        *table_, { .height = 45, .isTicked = wantsNone_, .tapped = { this, &MyCouponController::toggleNoCoupon } });
    addLabel(none, { 34, 0, 226, 45 }, "不使用礼券", 14);

    for (const auto &coupon : std::as_const(coupons_))
        addCoupon(*coupon);
    if (coupons_.isEmpty())
        addLabel(table_->addRow(45), { 10, 0, 250, 45 }, "您的帐户暂无可用礼券，若使用请激活", 14);

    const QString tip = "温馨提示:\n礼券与礼品卡不可同时使用；使用后将不享受VIP折扣和其它促销；礼券不可支付运费；"
                        "礼券和礼品卡可多次使用";
    // The text starts 15 down, so the extra 40 leaves 25 below it: 100 of text makes a row of 140.
    ui::TableCell &footer = table_->addRow(SettlementStyle::paragraphHeight(tip, 14, 250) + 40);
    SettlementStyle::addParagraph(footer, { 10, 15 }, 250, tip, 14, Palette::mid);
    table_->reload();
}

void MyCouponController::addAmounts()
{
    using namespace SettlementStyle;
    using SettlementRules::twoDecimals;
    const ui::StyledText text = markedWithin("当前订单金额" + twoDecimals(moneyTotal_.total) + "元，您还需支付",
        twoDecimals(moneyTotal_.payable_amount), "元", Palette::red);
    ui::TableCell &band = table_->addRow(40);
    band.setBackground(NoticeGround);
    addStyledLabel(band, { 10, 5, 250, 30 }, text, 12, Palette::ink).setLines(2);
    UIFactory::addLine(band, UIFactory::AtBottom);
}

void MyCouponController::addCoupon(const VLCoupon &coupon)
{
    const QString number = coupon.coupon_num;
    // The check for an empty number keeps a coupon without one from matching an empty selection.
    ui::View &row = SidePanel::addTickRow(*table_,
        { .height = 80,
            .isTicked = !wantsNone_ && !number.isEmpty() && number == selectedCouponNum_,
            .tapped = { this, [this, number] { choose(number); } },
            .isDimmed = wantsNone_ });
    addLabel(row, { 34, 10, 210, 20 }, "礼券" + number + "：", 14).setLineBreak(ui::LineBreak::CutMiddle);
    addLabel(row, { 34, 30, 160, 20 }, coupon.memo, 12, Palette::mid);
    addLabel(row, { 34, 50, 180, 20 }, "到期时间：" + coupon.end_date, 12, Palette::mid);
    addLabel(row, { 190, 30, 65, 20 }, ' ' + moneyText(Money::fromYuan(coupon.money), Yuan::Tight), 12, Palette::red,
        Qt::AlignRight);
}

void MyCouponController::toggleNoCoupon()
{
    wantsNone_ = !wantsNone_;
    showCoupons();
    // Only ticking sends a request. Unticking just makes the coupons selectable again, and since
    // selectedCouponNum_ was kept, its tick returns.
    if (wantsNone_)
        change_.send({ Waiting::mask() }, &VLCouponAndMoneyService::cancelCouponMoney, QString());
}

void MyCouponController::choose(const QString &number)
{
    // The dimmed rows still have their tap action, so taps on them are turned away here.
    if (wantsNone_)
        return;
    // Stored before the question is asked, because useSelected() takes the number from this
    // member.
    selectedCouponNum_ = number;
    showCoupons();
    if (!isGiftCard(moneyTotal_.coupon_number))
        return useSelected();
    VLAlertView::callAlert({}, "使用礼券后礼品卡将失效\n是否使用礼券？",
        { "确定", { this, &MyCouponController::useSelected } }, { { "取消" } });
}

void MyCouponController::useSelected()
{
    // send() would refuse too, but only after the use had been logged.
    if (change_.isBusy())
        return;
    UserOperateLog::addUserOperate(LogPage::CouponUse, LogEvent::UseCoupon);
    using Service = VLCouponAndMoneyService;
    change_.send({}, qOverload<const QString &, const QString &, Service::Done>(&Service::useCoupon),
        selectedCouponNum_, QString());
}
