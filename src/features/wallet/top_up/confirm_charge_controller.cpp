/*
 * Shows a top-up order for confirmation, lets the customer use the account balance, and sends the
 * order. The balance loads on its own; balanceDidLoad() works out from it how much can be used and
 * what is left to pay. A successful reply sets madeOrder_, which turns the page around: the
 * amounts are settled, the switch is locked, and the button only leads on to the payment or the
 * order list. A refused order leaves madeOrder_ empty and fetches the balance again for another
 * try.
 */
#include "features/wallet/top_up/confirm_charge_controller.h"

#include "core/support/money.h"
#include "features/checkout/pay_center_view_controller.h"
#include "features/wallet/page_blocks.h"
#include "kit/controls/rounded_button.h"
#include "kit/overlays/toast.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "shell/screens.h"
#include "ui/views/animation.h"

namespace {

constexpr double ConfirmRowHeight = 45;

ui::View &addConfirmRow(ui::View &host, int index, const QString &caption, double lineInset = 0)
{
    ui::View &row = host.add(make<ui::View>(QRectF(0, index * ConfirmRowHeight, host.width(), ConfirmRowHeight)));
    row.setBackground(Palette::white);
    addLabel(row, { 15, 12, 220, 20 }, caption, 14);
    addBox(row, { lineInset, ConfirmRowHeight - 0.5, row.width() - 2 * lineInset, 0.5 }, Palette::grey(230));
    return row;
}

ui::Label &addValue(ui::View &row, const QString &text = {}, QColor color = Palette::ink)
{
    return addLabel(row, { 87, 12, 215, 20 }, text, 14, color);
}

// The name of the first one that the server needs and the order lacks.
QString missingInput(const ChargeOrderForm &order)
{
    const std::pair<const char *, QString> inputs[]
        = { { "supplier_id", order.supplierId }, { "area_id", order.areaId }, { "value_price", order.chargeAmount },
              { "cell_num", order.phoneNumber }, { "sale_price", order.salePrice } };
    for (const auto &[name, value] : inputs) {
        if (value.isEmpty())
            return name;
    }
    // Null, not merely empty: the caller tells a complete order by isNull().
    return {};
}

}

ConfirmChargeController::ConfirmChargeController(const ChargeOrderForm &order, const QString &regionAndCarrier)
    : order_(order)
    , regionAndCarrier_(regionAndCarrier)
    , payButton_(roundedButton(
          { 15, 0, 290, 34 }, "立即支付", { .ground = Palette::red, .pressed = Palette::wine, .fontSize = 16 }))
{
    setTitle("确认充值信息");
    setHidesTabBarWhenViewWillAppear(*this);
}

void ConfirmChargeController::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWith(view(), page_);
    page_->setAlwaysBounces(Qt::Vertical);
    addOrderRows();
    addBalanceRows();
    page_->add(payButton_).on(ui::Tapped, { this, &ConfirmChargeController::todoTaskButtonPressed });
    // Comes after all blocks are appended: it sets the content height by the button, and
    // appendBlock() would put a further block there.
    showBalanceRows();

    ui::View &placeOfBalance = balanceRows_->add(make<ui::View>(QRectF(87, 0, 218, ConfirmRowHeight)));
    loader_.setUp(placeOfBalance, { .failure = FailureCover::line(), .toast = LoaderOptions::Toast::Always });
    loader_.load();
    sending_.setUp(*payButton_,
        { .waiting = Waiting::resting(),
            .doubt = "充值订单可能已经提交，请先查看“我的订单”。",
            .news = "充值订单已提交，请到“我的订单”查看",
            .refused = { this, &ConfirmChargeController::orderWasRefused },
            .reload = { this, [this] { loader_.load(); } } });
}

void ConfirmChargeController::addOrderRows()
{
    ui::View &heading = appendBlock(*page_, 35);
    addLabel(heading, { 15, 8, 300, 20 }, "充值信息", 14, Palette::mid);
    UIFactory::addLine(heading, UIFactory::AtBottom);

    ui::View &rows = appendBlock(*page_, 3 * ConfirmRowHeight);
    ui::View &number = addConfirmRow(rows, 0, "充值号码：", 10);
    // The label begins at 87, so a width of 95 ends it at 182, just where region and carrier
    // begin.
    addValue(number, order_.phoneNumber).setWidth(95);
    addLabel(number, { 182, 12, 128, 20 }, regionAndCarrier_, 14);
    addValue(addConfirmRow(rows, 1, "充值金额：", 10), moneyText(order_.chargeAmount, Yuan::Spaced));
    addValue(addConfirmRow(rows, 2, "售　　价："), moneyText(order_.salePrice, Yuan::Spaced), Palette::red);
}

void ConfirmChargeController::addBalanceRows()
{
    UIFactory::addLine(appendBlock(*page_, 35), UIFactory::AtBottom);
    addConfirmRow(appendBlock(*page_, ConfirmRowHeight), 0, "使用Velora帐户余额付款").add(balanceSwitch_);
    balanceSwitch_->on(ui::Changed, { this, [this] { ui::animate(0.25, [this] { showBalanceRows(); }); } });

    balanceRows_ = &appendBlock(*page_, 2 * ConfirmRowHeight + 60);
    balanceLabel_ = &addValue(addConfirmRow(*balanceRows_, 0, "可用余额："));
    usingLabel_ = &addValue(addConfirmRow(*balanceRows_, 1, "本次使用："));
    const double top = 2 * ConfirmRowHeight + 20;
    addLabel(*balanceRows_, { 15, top, 85, 20 }, "仍需支付：", 14, Palette::dark);
    stillPayLabel_ = &addLabel(*balanceRows_, { 105, top, 75, 20 }, {}, 14, Palette::red);
    stillPayRightLabel_ = &addLabel(*balanceRows_, { 185, top, 120, 20 }, "(售价 - 余额)", 14, Palette::mid);
}

void ConfirmChargeController::showBalanceRows()
{
    const bool shows = balanceSwitch_->isOn();
    balanceRows_->setAlpha(shows);
    // The rows begin at 250 and are 150 high. The button stands at 278 while they are hidden and
    // at 428 while they show; the content then ends at 320 or 470.
    payButton_->setY(balanceRows_->y() + (shows ? balanceRows_->height() : 0) + 28);
    page_->setContentSize({ page_->width(), payButton_->frame().bottom() + 8 });
    payButton_->awaitReading();
}

void ConfirmChargeController::getBalance()
{
    service_.getBalanceBySalePrice(
        order_.salePrice, order_.phoneNumber, loader_.expect(this, &ConfirmChargeController::balanceDidLoad));
}

void ConfirmChargeController::balanceDidLoad(const VLChargeBalance &balance)
{
    const QString cash = balance.cust_cash_amount.isEmpty() ? "0" : balance.cust_cash_amount;
    balanceLabel_->setText(moneyText(cash, Yuan::Spaced));
    // Once the order is made only the balance line is refreshed; the amounts used and still due
    // are those of the order.
    if (madeOrder_)
        return;

    const Money rest = Money::fromYuan(order_.salePrice) - Money::fromYuan(cash);
    const bool paysAll = rest <= Money();
    // A price of 49.80 and a balance of 20.00 leave 29.80 and use 20.00. With a balance of 60.00
    // the rest is negative, so only 49.80 are used and nothing is left to pay.
    usableBalance_ = paysAll ? order_.salePrice : cash;

    usingLabel_->setText(moneyText(usableBalance_, Yuan::Spaced));
    showStillToPay(paysAll ? "0.0" : rest.yuan());
    if (balanceSwitch_->isOn())
        payButton_->awaitReading();
}

void ConfirmChargeController::showStillToPay(const QString &amount)
{
    stillPayLabel_->setText(moneyText(amount, Yuan::Spaced));
    // The bracketed note is placed by this label's right edge, so text, width and position must be
    // set in this order.
    stillPayLabel_->setWidth(graphics::textSize(stillPayLabel_->text(), 17).width());
    stillPayRightLabel_->setX(stillPayLabel_->frame().right() + 10);
}

void ConfirmChargeController::todoTaskButtonPressed()
{
    // With an order made, a further press sends nothing and only opens the next page again.
    if (madeOrder_)
        return goOnWithOrder();
    if (const QString missing = missingInput(order_); !missing.isNull()) {
        // No field on this page could supply the value, so pressing again would be useless.
        payButton_->setEnabled(false);
        return VLToast::showToast(missing + " shouldn't be empty");
    }

    // The order would go without the balance, and can't be changed afterwards.
    if (balanceSwitch_->isOn() && !loader_.hasContent()) {
        // The customer has to press again once the balance is there; a load under way is left
        // alone.
        if (!loader_.isLoading())
            loader_.load();
        return VLToast::showToast("正在获取帐户余额，请稍后再支付");
    }

    // A copy, so that order_ keeps nothing of the switch's state and each press decides anew.
    ChargeOrderForm order = order_;
    order.usesBalance = balanceSwitch_->isOn();
    order.balanceAmount = order.usesBalance ? usableBalance_ : "0";
    sending_.send(Things("top-up", { order.phoneNumber + ' ' + order.chargeAmount }),
        { this, &ConfirmChargeController::didOrder }, &VLChargeService::makeOrderOnSupplier, order);
}

// The balance may have been spent elsewhere meanwhile.
void ConfirmChargeController::orderWasRefused(const VLModel &reply)
{
    VLToast::showToast(reply.getErrorMsg());
    loader_.load();
}

void ConfirmChargeController::didOrder(const VLChargeMakeOrderResult &result)
{
    // Has to be set before the load below: balanceDidLoad() checks it, and without it would work
    // out the amounts anew from a balance that the order may already have reduced.
    madeOrder_ = result;
    balanceSwitch_->setEnabled(false);
    showStillToPay(result.payable_amount);
    loader_.load();
    goOnWithOrder();
}

void ConfirmChargeController::goOnWithOrder()
{
    // With nothing left to pay, for instance when the balance covered it all, the payment page is
    // skipped.
    if (Money::fromYuan(madeOrder_->payable_amount) <= Money())
        return push(screens().topUpOrders());
    const QList<OrderAmount> orders { { madeOrder_->order_id, madeOrder_->payable_amount } };
    push(make<PayCenterViewController>(orders, PayOrderType::TopUp, "0"));
}
