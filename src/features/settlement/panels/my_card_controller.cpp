/*
 * Splits the payment of a pending order between gift cards and the balance. Both purses share the
 * code that draws and switches them, and each redraw rebuilds the table from their state.
 * Switching a purse off cancels it on the server at once, while typed amounts wait for save().
 * Gift money goes first there, and the balance follows from its acceptance, because change_
 * carries one request at a time.
 */
#include "features/settlement/panels/my_card_controller.h"

#include "base/configuration.h"
#include "features/settlement/settlement_rules.h"
#include "features/settlement/settlement_style.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/toast.h"
#include "kit/panels/side_panel.h"

#include <QRegularExpression>

// A purse already in use is offered even with nothing left, or the customer could not switch it
// off: 50 used and none left gives offered and on, none used and none left gives neither.
MyCardController::Purse::Purse(const QString &title, Money used, const QString &left)
    : title(title)
    , left(left)
    , isOffered(used != Money() || !SettlementRules::isZero(left))
    , isOn(used != Money())
{
    field->setText(used > Money() ? used.yuan() : "");
    field->setPlaceholder("请输入");
    field->setFont(14);
    field->setTextColor(Palette::red);
    field->setAlignment(Qt::AlignHCenter);
    field->setKeys(ui::TextField::Keys::Decimal);
}

// Dropping the point makes a lone "." count as no amount, since shouldChangeText() lets it
// through.
bool MyCardController::Purse::lacksAmount() const
{
    return isOn && field->text().remove('.').isEmpty();
}

MyCardController::MyCardController(const OrderFlowDetailN &order, const QString &flowCouponNumber, Action<> updata)
    : key_(order.order_sequence_id)
    , updata_(updata)
    , replacesCoupon_(!flowCouponNumber.isEmpty() && !isGiftCard(flowCouponNumber))
    , giftCard_("使用礼品卡", SettlementRules::giftMoneyUsedBy(order), order.remain_gift_card)
    , cash_("使用余额", Money::fromYuan(order.cust_cash_used), order.remain_cash)
    , change_(this, updata)
{
}

void MyCardController::viewDidLoad()
{
    SidePanel::setUp(*this, table_, { "使用礼品卡", { "使用", { this, &MyCardController::save } } });
    table_->setDelegate(this);
    giftCard_.field->setDelegate(this);
    cash_.field->setDelegate(this);
    showPurses();

    const QString tip = "温馨提示：如果您还未设置支付密码，已绑定手机的用户请登录"
        + Configuration::value("mobile_site").text() + "后进行设置，未绑定手机的请到电脑端设置";
    ui::Label &label = SettlementStyle::addParagraph(view(), { 10, 0 }, 250, tip, 12, Palette::mid);
    label.setY(view().height() - label.height() - 55);
}

void MyCardController::showPurses()
{
    table_->removeRows();
    addPurse(giftCard_);
    if (giftCard_.isOn)
        addLabel(table_->addRow(40), { 10, 0, 250, 30 }, "使用礼品卡购买部分商品会收取一定的手续费", 12, Palette::mid);
    addPurse(cash_);
    table_->reload();
}

void MyCardController::addPurse(Purse &purse)
{
    using namespace SettlementStyle;
    if (!purse.isOffered)
        return;
    ui::View &header = SidePanel::addTickRow(
        *table_, { .height = 45, .isTicked = purse.isOn, .tapped = { this, [this, &purse] { toggle(purse); } } });
    addLabel(header, { 34, 0, 80, 45 }, purse.title, 14);
    addStyledLabel(header, { 120, 0, 145, 45 },
        markedWithin("您有", purse.left, "元可用", purse.isOn ? Palette::red : Palette::black), 13, Palette::ink);
    if (!purse.isOn)
        return;
    ui::TableCell &row = table_->addRow(40);
    row.setBackground(Palette::white);
    row.add(purse.field);
    UIFactory::addLine(row, UIFactory::AtBottom);
}

void MyCardController::toggle(Purse &purse)
{
    // send() drops a request while another runs, so a switch now would change the tick without
    // cancelling anything.
    if (change_.isBusy())
        return;
    view().endEditing();
    purse.isOn = !purse.isOn;
    showPurses();
    if (purse.isOn)
        return;
    // The empty second member replaces the default closePanel, so the panel stays open for the
    // other purse.
    change_.send({ SidePanel::lockingSpinner(), {} },
        &purse == &giftCard_ ? &VLCouponAndMoneyService::cancelVLMoney : &VLCouponAndMoneyService::cancel_cash_money,
        key_);
}

// Tests the text as it would read after the edit. "12.3" takes a "4", but "12.34" takes no further
// digit at its end; deletions pass untested.
bool MyCardController::shouldChangeText(ui::TextField &field, int from, int length, const QString &replacement)
{
    static const QRegularExpression amount(QRegularExpression::anchoredPattern("[0-9]*([.][0-9]{0,2})?"));
    return replacement.isEmpty() || amount.match(field.text().replace(from, length, replacement)).hasMatch();
}

void MyCardController::save()
{
    if (giftCard_.lacksAmount() || cash_.lacksAmount())
        return VLToast::showToast("请输入使用金额");
    view().endEditing();
    if (giftCard_.isOn && replacesCoupon_) {
        VLAlertView::callAlert({}, "使用礼品卡后礼券将失效\n是否使用礼品卡？",
            { "确定", { this, &MyCardController::useGiftMoney } }, { { "取消" } });
    } else if (giftCard_.isOn) {
        useGiftMoney();
    } else if (cash_.isOn) {
        useCash();
    } else if (!change_.isBusy()) {
        // Both purses are off and toggle() has already sent what cancellations were needed, so
        // there is nothing to submit.
        updata_();
        SidePanel::close();
    }
}

void MyCardController::useGiftMoney()
{
    const auto accepted = [this] {
        // The coupon is gone once the gift money is accepted, so a retry after a refused balance
        // request does not ask again.
        replacesCoupon_ = false;
        // useCash() relies on the first request no longer counting as busy here, since send()
        // would silently drop the second.
        cash_.isOn ? useCash() : SidePanel::close();
    };
    using Service = VLCouponAndMoneyService;
    change_.send({ Waiting::mask(), { this, accepted } },
        qOverload<const QString &, const QString &, const QString &, Service::Done>(&Service::useMoney), QString(),
        giftCard_.amount(), key_);
}

void MyCardController::useCash()
{
    using Service = VLCouponAndMoneyService;
    change_.send({ SidePanel::lockingSpinner() },
        qOverload<const QString &, const QString &, Service::Done>(&Service::useMoney), cash_.amount(), key_);
}
