/*
 * Runs the older settlement screen: it loads the order flow, shows it as rows under a summary and
 * submits the order. update() asks the loader for a load, and getOrderFlowDidLoad() turns the
 * reply into an empty notice, a refusal or the full rows. A good reply is kept in
 * currentOrderFlow_, which later taps and the submission work from. A submission ends in the
 * success screen or in another update(); mayHaveChanged_ tells that next load to compare the new
 * order with the old one.
 */
#include "features/settlement/older/checkout_view_controller.h"

#include "base/notices.h"
#include "core/logs/user_operate_log.h"
#include "core/request/identity.h"
#include "features/settlement/older/checkout_summary.h"
#include "features/settlement/older/submit_success_view_controller1.h"
#include "features/settlement/panels/invoice_info_view_controller.h"
#include "features/settlement/settlement_rules.h"
#include "features/settlement/settlement_style.h"
#include "features/settlement/shop_note_view_controller.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/empty_view.h"
#include "kit/overlays/toast.h"
#include "kit/tab_bar_flag.h"
#include "shell/cart_count.h"
#include "ui/controls/button.h"
#include "ui/screens/navigation_controller.h"

// Compares the whole id, with "6666" standing in when the client has no prefix set.
static bool isPartnerShop(const QString &shopId)
{
    const QString partner = Client::prefix(Prefix::PartnerShopId);
    return shopId == (partner.isEmpty() ? "6666" : partner);
}

static QStringList goodsOf(const OrderFlow &flow)
{
    return SettlementRules::goodsOf(flow.orderFlow->cartItems);
}

static QString deliveryTextOf(const OrderFlowDetail &order, const ShipType &type)
{
    QString text = type.type_name;
    if (type.type_name == "自提")
        text += " : " + order.pick_up_name;
    text += '(' + type.cod_desc + ')';
    if (!type.ship_type_desc.isEmpty())
        text += "\n标准运费:  " + type.ship_type_desc + ' ';
    text += '(' + type.shipping_fee_explain + ')';
    if (!order.ship_date_type_name.isEmpty())
        text += "\n送货上门时间: " + order.ship_date_type_name;
    // The order matters: a description that reads "(null)" has become "((null))" above, the first
    // removal leaves "()", and the second takes that away. An empty description leaves "()" at
    // once.
    return text.remove("(null)").remove("()").trimmed();
}

CheckoutViewController::CheckoutViewController(const QString &shopId)
    : shopId_(shopId)
    , panels_(make<SettlementPanels>(*this, Action<>(this, &CheckoutViewController::update)))
{
    setTitle("订单结算");
    setHidesTabBarWhenViewWillAppear(*this);
}

void CheckoutViewController::viewDidLoad()
{
    fillWith(view(), mainTableView_);
    view().setBackground(Palette::page);
    view().setClips(true);
    observe(ui::keyboardWillMove, { this, &CheckoutViewController::keyboardWillMove });

    const auto didFail = [](const VLModel &reply) {
        VLToast::showToast(reply.errorMsg.isEmpty() ? "抱歉，您的网络不给力哦，再试试吧~" : reply.getErrorMsg());
    };
    // Replies with the codes in emptyCodes are dealt with in getOrderFlowDidLoad(), which tells an
    // empty order from a refusal; didFail has the words for other failures.
    loader_.setUp({ .waiting = Waiting::mask(),
        .toast = LoaderOptions::Toast::Never,
        .emptyCodes = SettlementPanels::refusalCodes() << SettlementRules::NothingToSettle,
        .didFail = { this, didFail } });
    submission_.setUp({ .waiting = Waiting::mask(),
        .doubt = SettlementRules::SubmissionDoubt,
        .news = SettlementRules::SubmissionNews,
        .login = SendingOptions::Login::Never, // The new order flow brings it.
        .refused = { this, &CheckoutViewController::submissionWasRefused },
        .reload = { this, &CheckoutViewController::submissionIsInDoubt } });
    update();
}

void CheckoutViewController::keyboardWillMove(const Value &keyboard)
{
    // Moves the table up by the keyboard's full height, as the password field stands in its
    // footer. A height of 0 brings it back.
    ui::animate(keyboard["seconds"].real(), [&] { mainTableView_->setY(-keyboard["height"].real()); });
}

void CheckoutViewController::update()
{
    // Takes the submit button away while loading, so an order that is being replaced cannot be
    // submitted. Only a good reply puts a button back.
    navigationItem().setRight({});
    loader_.load();
}

void CheckoutViewController::requestOrderFlow()
{
    checkOutService_.getOrderFlow(shopId_, loader_.expect(this, &CheckoutViewController::getOrderFlowDidLoad));
}

void CheckoutViewController::getOrderFlowDidLoad(const OrderFlow &reply)
{
    // hasError is tested first, so the orderFlow of a failed reply is not touched here.
    const bool isBlank
        = !reply.hasError && reply.orderFlow->cartItems.isEmpty() && reply.orderFlow->partOrderItems.isEmpty();
    // A notice from an earlier load has to go before this reply decides whether it needs one.
    VLEmptyView::closeFromView(view());
    // The table's being hidden also serves as the answer to "nothing to settle", which comes
    // either as an empty order or as an error code.
    mainTableView_->setHidden(isBlank || reply.errorCode == SettlementRules::NothingToSettle);
    if (mainTableView_->isHidden()) {
        return VLEmptyView::showFromView(
            view(), {}, isBlank ? SettlementRules::NothingToSettleWords : reply.getErrorMsg());
    }
    // Returns before currentOrderFlow_ is replaced, so after a refusal the earlier order and its
    // rows remain.
    if (reply.hasError)
        return showRefusal(reply.errorCode);

    // Has to run while currentOrderFlow_ is still the old order. The exchange clears the flag, so
    // one doubtful submission leads to one comparison, and a later reload does not repeat the
    // notice.
    if (std::exchange(mayHaveChanged_, false)
        && (goodsOf(reply) != goodsOf(currentOrderFlow_) || reply.orderFlow->payable != order().payable))
        SettlementRules::tellOrderHasChanged();
    // The summary, the rows and the warning below read the order from here, so this comes before
    // them.
    currentOrderFlow_ = reply;
    warnOfLackingGoods();
    const Ref<ui::Button> submitButton = ui::barButton("提交订单", { this, &CheckoutViewController::submitOrder });
    submitButton->awaitReading();
    navigationItem().setRight({ submitButton });
    mainTableView_->setHeaderView(make<CheckoutSummary>(order()));
    showRows();
    const bool usesGiftCard = Money::fromYuan(order().coupon_amount) > Money() && isGiftCard(order().coupon_number);
    // The password is asked for when the account has a balance, when some of it is used already,
    // or when a gift card pays a part.
    if (integerOf(order().cust_cash) != 0 || !SettlementRules::isZero(order().cust_cash_used) || usesGiftCard)
        addPasswordFooter();
}

void CheckoutViewController::showRefusal(int code)
{
    const QString words = SettlementPanels::wordsFor(code);
    // Copies the values now, because the customer answers the dialog later.
    const SettlementPanels::Refusal refusal { code, shopId_, int(integerOf(order().order_items_type)), order().addr_id,
        order().ship_type, order().ship_date_type_name };
    const Action<> mend { this, [this, refusal] { panels_->mend(refusal); } };
    if (!currentOrderFlow_.orderFlow) // No rows lead to the panels.
        VLEmptyView::showFromView(view(), "kong", words, { "去设置", mend });
    // Comes in both cases. With nothing loaded yet, the notice above still offers the way to the
    // panels once this dialog has been closed.
    VLAlertView::callAlertWhenFree(words, {}, { "确定", mend });
}

void CheckoutViewController::warnOfLackingGoods()
{
    if (order().prodsLack.isEmpty())
        return;
    QStringList sentences;
    for (const auto &lack : order().prodsLack) {
        // A product without a name adds no sentence, but the alert appears all the same.
        if (!lack->product_name.isEmpty())
            sentences += "“" + lack->product_name + "”库存不足，\n请在购物车中调整数量或删除";
    }
    VLAlertView::callAlertWhenFree(
        "商品库存不足", sentences.join("、"), { "返回购物车", { this, [this] { leave(); } } });
}

void CheckoutViewController::showRows()
{
    const bool isPartner = isPartnerShop(shopId_);
    // Runs after each good load, so the old rows must go first or the sections would appear twice.
    mainTableView_->removeRows();
    addAddress();
    addDelivery();
    addHeading(35, "付款方式");
    // The pay type is read at the tap, not when the row is built.
    addRow(order().pay_type_name, { this, [this] { panels_->choosePayment(shopId_, order().pay_type_name); } });
    // One control other than "0" is enough to show both sections, the coupon's and the gift
    // card's. A partner's shop shows neither.
    if (!isPartner && (currentOrderFlow_.control_vlmoney != "0" || currentOrderFlow_.control_coupon != "0"))
        addCouponAndGiftCard();
    if (!isPartner)
        addInvoice();
    // Only shops whose id is a number above 0 can be left a note.
    if (!isPartner && integerOf(shopId_) > 0)
        addNote();
    mainTableView_->addRow(10);
    mainTableView_->reload();
}

void CheckoutViewController::addHeading(double height, const QString &title, const QString &remark)
{
    ui::StyledText text(title);
    text.append(remark, 14, Palette::mid);
    // The label gets the height less 12: 23 for a heading of 35, and 60 for the invoice's 72,
    // whose remark begins on a new line.
    ui::TableCell &row = mainTableView_->addRow(height);
    SettlementStyle::addStyledLabel(row, { 10, 10, 300, height - 12 }, text, 17, Palette::ink).setLines(0);
    UIFactory::addLine(row, UIFactory::AtBottom);
}

void CheckoutViewController::addRow(const QString &text, Action<> tapped, QColor color)
{
    using namespace SettlementStyle;
    constexpr double TextWidth = 280, HighestText = 100;
    // The text's height is kept between 24 and 100, and the row adds 20: a short line gives a row
    // of 44, a very long text one of 120.
    const double height = std::clamp(paragraphHeight(text, 14, TextWidth), 24.0, HighestText);
    ui::TableCell &row = mainTableView_->addRow(height + 20, tapped);
    row.setBackground(Palette::white);
    addLabel(row.content(), { 10, 10, TextWidth, height }, text, 14, color).setLines(0);
    // An arrow promises that the row leads somewhere, so a row without an action has none.
    if (tapped)
        addArrow(row.content());
    UIFactory::addLine(row, UIFactory::AtBottom);
}

void CheckoutViewController::addAddress()
{
    const OrderFlowDetail &to = order();
    addHeading(35, "收货人信息");
    // Both numbers must be 0 to ask for a first address. Otherwise the row shows the order's
    // address and leads to the choice.
    if (integerOf(to.addr_id) == 0 && integerOf(to.has_address_list) == 0) {
        const auto addFirst = [this] { panels_->chooseAddress({ .addAddressAndCheckOut = true }); };
        return addRow("请增加地址信息", { this, addFirst }, Palette::red);
    }
    // Copied into the row's action, so it names the order that the row was built from.
    const AddressListViewController::PendingOrder pending { shopId_, int(integerOf(to.order_items_type)), to.addr_id };
    addRow(QString("%1 %2,%3,%4\n%5\n%6")
               .arg(to.ship_name, to.province_name, to.city_name, to.town_name, to.ship_address,
                   to.ship_mb.isEmpty() ? to.ship_tel : to.ship_mb)
               .remove("(null)"),
        { this, [this, pending] { panels_->chooseAddress(pending); } });
}

void CheckoutViewController::addDelivery()
{
    const auto choose = [this] { panels_->chooseDelivery(shopId_, order().ship_type, order().ship_date_type_name); };
    addHeading(35, "送货方式及时间");
    // A ship type of 0 means that none is chosen yet. Otherwise the first entry of ship_types is
    // described as the chosen one.
    if (integerOf(order().ship_type) == 0)
        addRow("请增加送货方式及时间", { this, choose }, Palette::red);
    else
        addRow(deliveryTextOf(order(), *currentOrderFlow_.ship_types.value(0)), { this, choose });
}

// This screen only tells of them.
void CheckoutViewController::addCouponAndGiftCard()
{
    constexpr auto Remark = "(礼品卡礼券不可同时使用)";
    const Money amount = Money::fromYuan(order().coupon_amount);
    const QString amountText = moneyText(amount, Yuan::WideSpaced);
    // Coupon and gift card share one amount and one number, and the number tells which of them it
    // is. With a gift card of 50 yuan, the coupon row counts the coupons at hand and the card row
    // shows the 50, provided coupon_money is not empty.
    const bool usesGiftCard = isGiftCard(order().coupon_number);
    const QString &giftMoney = order().coupon_money;

    addHeading(35, "礼券", Remark);
    addRow(amount > Money() && !usesGiftCard ? "礼券" + order().coupon_number + ' ' + amountText
                                             : QString("您有%1张礼券可用").arg(order().coupons.size()));
    addHeading(35, "礼品卡", Remark);
    addRow(amount > Money() && usesGiftCard && !giftMoney.isEmpty()
            ? "礼品卡" + amountText
            : QString("可用金额%1元").arg(giftMoney.isEmpty() ? "0" : giftMoney));
}

void CheckoutViewController::addInvoice()
{
    const auto gotoInvoiceView = [this] {
        UserOperateLog::addUserOperate(LogPage::Settlement, LogEvent::ChooseInvoice);
        push(make<InvoiceInfoViewController>(
            InvoicePlace::Pushed, shopId_, InvoiceChoice::of(order()), panels_->updata()));
    };
    // Paying with a coupon or gift card brings a warning first, but "确定" leads on to the invoice
    // all the same.
    const auto choose = [this, gotoInvoiceView] {
        if (Money::fromYuan(order().coupon_amount) > Money())
            VLAlertView::callAlert("礼品卡和礼券支付的金额不能开具发票", {}, { "确定", { this, gotoInvoiceView } });
        else
            gotoInvoiceView();
    };
    addHeading(72, "开具发票", "\n数码、手机、家电类商品将默认打印出商品名称和型号");
    addRow(integerOf(order().invoice_need) < 1
            ? "发票信息"
            : QString("发票抬头: %1\n发票内容: %2").arg(order().invoice_title, order().invoice_content),
        { this, choose });
}

void CheckoutViewController::addNote()
{
    const auto write = [this] { push(make<ShopNoteViewController>(shopId_, order().ship_msg, panels_->updata())); };
    addHeading(35, "商家留言", "(非必填)");
    addRow(order().ship_msg.isEmpty() ? "告知商家您对商品的要求" : order().ship_msg, { this, write });
}

void CheckoutViewController::addPasswordFooter()
{
    const auto footer = make<ui::View>(QRectF(0, 0, SettlementStyle::ScreenWidth, 85));
    addLabel(*footer, { 10, 6, 300, 20 }, "支付密码:", ui::bold(14));
    // The footer is new each time but the field is a member, so a typed password outlasts a
    // reload.
    footer->add(passwordField_).setBackground(Palette::white);
    passwordField_->setBorder(0.5, Palette::soft);
    passwordField_->setRadius(4);
    passwordField_->setInset({ 10, 0, 10, 0 });
    passwordField_->setFont(14);
    passwordField_->setPlaceholder("请输入");
    passwordField_->setSecure(true);
    passwordField_->setReturnKey(ui::TextField::ReturnKey::Done);
    passwordField_->setDelegate(this);
    mainTableView_->setFooterView(footer);
}

void CheckoutViewController::submitOrder()
{
    // A second tap before the answer must not send the order again.
    if (submission_.isBusy())
        return;
    view().endEditing();
    UserOperateLog::addUserOperate(LogPage::Settlement, LogEvent::SubmitOrder);
    // The goods are those of the last good load, the ones the customer has seen.
    submission_.send(SettlementRules::orderOf(goodsOf(currentOrderFlow_)),
        CartCount::thenChange<OrderFlow>({ this, &CheckoutViewController::submitOrderFlowDidLoad }),
        &VLCheckOutService::submitOrderFlow2, shopId_, passwordField_->text());
}

void CheckoutViewController::submitOrderFlowDidLoad(const OrderFlow &reply)
{
    using PayType = SubmitSuccessViewController1::PayType;
    // The order of the tests counts: a pay type of 0 means payment on delivery even when nothing
    // is left to pay. Both values come from the order as loaded, not from the reply.
    const PayType payType = integerOf(order().pay_type) == 0 ? PayType::OnDelivery
        : SettlementRules::isZero(order().payable)           ? PayType::OnlineWithNothingToPay
                                                             : PayType::Online;
    // Pushed before the stack is cleared, so that this screen is already covered when
    // removeCovered() gets it.
    push(make<SubmitSuccessViewController1>(reply, payType, shopId_), ui::Animated::No);
    if (ui::NavigationController *const stack = navigationController())
        stack->removeCovered(*this); // No way back may lead to what has been ordered.
}

void CheckoutViewController::submissionIsInDoubt()
{
    CartCount::shared().cartDidChange();
    // Set before update(), since the load started there is the one that reads it.
    mayHaveChanged_ = true; // Once a "buy now" has been placed, the server goes on to the cart.
    update();
}

void CheckoutViewController::submissionWasRefused(const VLModel &reply)
{
    if (reply.errorCode == ErrorCode::LoginNeeded) // Somebody else may log in.
        passwordField_->setText({});
    SettlementRules::tellSubmissionFailed(reply);
    // If the refusal itself says that the order has changed, the customer has just been told, so
    // the next load must not say it again. After any other refusal it compares.
    mayHaveChanged_ = reply.errorCode != SettlementRules::OrderHasChanged;
    update();
}
