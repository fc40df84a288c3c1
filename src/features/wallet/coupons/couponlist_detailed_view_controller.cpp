/*
 * Lays out the details of one coupon or gift card from a record the caller already has. Both
 * public constructors start from the private one, which sets the title and the tab bar, and then
 * append blocks, so the order of the calls is the order on the page. A usable coupon also gets a
 * button, and spend decides where that leads. By the time viewDidLoad runs, the page is already
 * filled and only has to be placed.
 */
#include "features/wallet/coupons/couponlist_detailed_view_controller.h"

#include "base/configuration.h"
#include "features/wallet/coupons/coupon_list_cell.h"
#include "features/wallet/page_blocks.h"
#include "kit/controls/rounded_button.h"
#include "kit/overlays/toast.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"
#include "shell/screens.h"

static QString channelsText(const VLYBCouponItem &coupon)
{
    // Both an empty value and "0" count as not known and are replaced by a message.
    return coupon.use_platform.isEmpty() || coupon.use_platform == "0" ? "未获取到正确数据" : coupon.use_platform;
}

static ui::StyledText validityText(const VLYBCouponItem &coupon)
{
    ui::StyledText text(coupon.valid_date);
    // Blackens only the single character "至" between the two dates, and only when the coupon ends
    // soon. The dates keep the colour of the row, which is red in that case. Without that
    // character the text stays plain.
    if (const qsizetype until = coupon.valid_date.indexOf("至"); until >= 0 && coupon.endsSoon())
        text.setColor(Palette::black, until, 1);
    return text;
}

CouponlistDetailedViewController::CouponlistDetailedViewController()
{
    setTitle("查看详情");
    setHidesTabBarWhenViewWillAppear(*this);
}

CouponlistDetailedViewController::CouponlistDetailedViewController(const VLYBCouponItem &coupon, Issuer issuer)
    : CouponlistDetailedViewController()
{
    const QColor urgency = coupon.endsSoon() ? CouponRed : Palette::ink;
    addRow("编   号", coupon.name, Palette::ink);
    addRow("面   值", couponAmountText(coupon.face_value), Palette::ink);
    addRow("余   额", couponAmountText(coupon.money), CouponRed);
    addRow("使用渠道", channelsText(coupon), Palette::ink);
    addRow("状   态", coupon.flag, urgency);
    addRow("有效期", validityText(coupon), urgency);
    addRow("说   明", coupon.remark, Palette::ink);
    addRow("来   源", coupon.source, Palette::ink);
    // The button is the last block, so leaving here costs an unusable coupon nothing but its way
    // to spend.
    if (!coupon.isUsable())
        return;

    const QString title = issuer == Issuer::Merchant ? "进入店铺" : "查看该礼券支持的商品";
    // The action captures the coupon by value, since the tap comes long after the constructor's
    // reference may have gone.
    appendBlock(*page_, 100)
        .add(roundedButton(
            { 10, 40, 300, 45 }, title, { .ground = CouponRed, .pressed = Palette::wine, .fontSize = 15 }))
        .on(ui::Tapped, { this, [this, coupon] { spend(coupon); } });
}

CouponlistDetailedViewController::CouponlistDetailedViewController(const VLYBCardGift &card)
    : CouponlistDetailedViewController()
{
    // Comes before the rows, so that the reminder stands at the top of the page.
    if (card.awaitsActivation())
        addActivationReminder();
    addRow("编   号", card.money_id, Palette::ink);
    addRow("面   值", card.face_value, Palette::ink);
    addRow("余   额", balanceText(card), Palette::red);
    addRow("状   态", card.status, Palette::ink);
    addRow("有效期", card.valid_date, Palette::ink);
    addRow("来   源", card.source, Palette::ink);
}

void CouponlistDetailedViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWith(view(), page_);
    page_->setAlwaysBounces(Qt::Vertical);
}

void CouponlistDetailedViewController::addRow(const QString &name, const ui::StyledText &value, QColor color)
{
    constexpr double ValueWidth = 200;
    // Measured as a single line. A value 180 wide gets a row of 45; one of 260 needs a second line
    // and gets 50. The label has two lines at most, so a longer value does not make the row grow
    // further.
    const bool isWide = graphics::textSize(value.text(), 14).width() > ValueWidth;
    ui::View &row = appendBlock(*page_, isWide ? 50 : 45);
    row.setBackground(Palette::white);
    addLabel(row, { 20, 0, 60, row.height() }, name, 14);
    ui::Label &label = addLabel(row, { 100, 0, ValueWidth, row.height() }, {}, 14, color);
    label.setLines(2);
    // Breaks between any two characters, so a long number without spaces can use the second line
    // as well.
    label.setLineBreak(ui::LineBreak::Characters);
    label.setText(value);
    UIFactory::addLine(row, UIFactory::AtBottom);
}

void CouponlistDetailedViewController::addActivationReminder()
{
    ui::View &reminder = appendBlock(*page_, 70);
    addLabel(reminder, { 10, 10, 200, 20 }, "温馨提示：", 15, Palette::red);
    const QString advice = "激活礼品卡请到" + Configuration::value("contact.site").text();
    addLabel(reminder, { 10, 35, 300, 20 }, advice, 15, Palette::red).setSmallestFont(10);
    UIFactory::addLine(reminder, UIFactory::AtBottom);
}

// The shop is tried first, whatever the type. A shop_id of "12" opens shop 12; with "0" there, a
// type of "1" opens the products for apply_id, and a type of "0" only shows that the coupon holds
// for all of the own goods.
void CouponlistDetailedViewController::spend(const VLYBCouponItem &coupon)
{
    if (const qint64 shop = integerOf(coupon.shop_id); shop > 0)
        VLUIUtils::actionForLinkURL("shop://id=" + QString::number(shop), {}, LogPage::CouponDetail);
    else if (coupon.type != "0")
        push(screens().couponProducts(coupon.apply_id));
    else
        VLToast::showToast("Velora自营商品全场通用");
}
