/*
 * Shows the server's order flow as a table with a foldable section per order, and submits it.
 * Appearing, a change made in a panel and a failed submission lead through updateOrderFlow to a
 * new load, and getOrderFlowDidLoad chooses between the table, an empty view and leaving the page.
 * A submission confirmed during a load waits for that load's reply. mayHaveChanged_,
 * submitsOnceLoaded_ and goodsInDoubt_ carry earlier steps over to the reply, so they have to be
 * set before the load they concern.
 */
#include "features/settlement/order_settlement_view_controller.h"

#include "base/notices.h"
#include "core/logs/user_operate_log.h"
#include "features/settlement/panels/invoice_info_view_controller.h"
#include "features/settlement/panels/my_card_controller.h"
#include "features/settlement/panels/my_coupon_controller.h"
#include "features/settlement/panels/submit_order_number_ctrler.h"
#include "features/settlement/panels/sut_package_view_ctrller.h"
#include "features/settlement/settlement_bar.h"
#include "features/settlement/settlement_header.h"
#include "features/settlement/settlement_rules.h"
#include "features/settlement/shop_note_view_controller.h"
#include "features/settlement/submit_success_view_controller.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/empty_view.h"
#include "kit/overlays/toast.h"
#include "kit/panels/side_panel.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "shell/cart_count.h"
#include "ui/entry/text_field.h"
#include "ui/screens/navigation_controller.h"

static QStringList goodsOf(const OrderFlowN &flow)
{
    // Pools the items of all orders, so that two flows can be compared as a whole.
    Records<CartItem> items;
    for (const auto &order : flow.order_list)
        items += order->cart_items;
    return SettlementRules::goodsOf(items);
}

OrderSettlementViewController::OrderSettlementViewController(const QString &shopId)
    : shopId_(shopId.isEmpty() ? "0" : shopId)
    , panels_(make<SettlementPanels>(*this, Action<>(this, &OrderSettlementViewController::updateOrderFlow)))
{
    setTitle("订单结算");
    setHidesTabBarWhenViewWillAppear(*this);
}

void OrderSettlementViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWith(view(), content_);
    // Stays hidden until getOrderFlowDidLoad has orders to show.
    content_->setHidden(true);
    content_->setClips(true);
    fillWith(*content_, mainTableView_);
    // The bar lies over the table's lower edge; the inset lets the last rows scroll clear of it.
    mainTableView_->setContentInset({ 0, 0, 0, SettlementBar::Height });
    mainTableView_->setBackground(Palette::page);
    mainTableView_->setSeparatorColor(Palette::clear);
    mainTableView_->setDataSource(this);
    observe(ui::keyboardWillMove, { this, &OrderSettlementViewController::keyboardWillMove });

    // The empty codes are answers rather than failures: they reach getOrderFlowDidLoad, which
    // picks a view for them, while other errors end in orderFlowDidFail.
    loader_.setUp({ .toast = LoaderOptions::Toast::Always,
        .emptyCodes = SettlementPanels::refusalCodes() << SettlementRules::NothingToSettle,
        .didFail = { this, &OrderSettlementViewController::orderFlowDidFail } });
    submission_.setUp({ .waiting = Waiting::mask(),
        .doubt = SettlementRules::SubmissionDoubt,
        .news = SettlementRules::SubmissionNews,
        .login = SendingOptions::Login::Never, // The new order flow brings it.
        .refused = { this, &OrderSettlementViewController::submissionWasRefused },
        .reload = { this, &OrderSettlementViewController::submissionIsInDoubt } });
}

// The server keeps one order flow, and another settlement may have changed that meanwhile.
void OrderSettlementViewController::viewWillAppear()
{
    // Set ahead of the load, whose reply uses it up. On the first appearance nothing shows yet, so
    // there is no change to tell of.
    mayHaveChanged_ = loader_.hasContent();
    updateOrderFlow();
}

void OrderSettlementViewController::viewWillDisappear()
{
    panels_->close();
}

void OrderSettlementViewController::keyboardWillMove(const Value &keyboard)
{
    // A height of 250 moves the table to -250, and a height of 0 brings it back.
    ui::animate(keyboard["seconds"].real(), [&] { mainTableView_->setY(-keyboard["height"].real()); });
}

void OrderSettlementViewController::updateOrderFlow()
{
    // Skipped while a submission runs: its refusal and its doubt both call this again, and its
    // success leaves the page.
    if (!submission_.isBusy())
        loader_.load();
}

void OrderSettlementViewController::requestOrderFlow()
{
    checkOutService_.getOrderFlowV2(
        shopId_, {}, loader_.expect(this, &OrderSettlementViewController::getOrderFlowDidLoad));
}

// A panel would wait in vain for a submission, and lie over the login.
void OrderSettlementViewController::orderFlowDidFail()
{
    // Otherwise a later load would send a submission that the customer confirmed before the
    // failure.
    submitsOnceLoaded_ = false;
    content_->setHidden(true);
    panels_->close();
}

void OrderSettlementViewController::getOrderFlowDidLoad(const OrderFlowN &reply)
{
    // Must be compared before showOrderFlow replaces flow_. The first reply differs from the empty
    // flow_ as well, but mayHaveChanged_ is still false then, so nobody is told.
    const bool hasChanged = goodsOf(reply) != goodsOf(flow_) || reply.payable_amount != flow_.payable_amount;
    // A confirmed password only pays for what the customer has seen: if the amount went from 80 to
    // 95, hasChanged is true and nothing is sent. The flag is used up either way.
    const bool submits = std::exchange(submitsOnceLoaded_, false) && !hasChanged;
    // The exchange stands first, so the flag is cleared even by a reply with an error.
    if (std::exchange(mayHaveChanged_, false) && !reply.hasError && hasChanged) {
        panels_->close();
        SettlementRules::tellOrderHasChanged();
    }
    // Once a "buy now" has been placed, the server goes on to the cart. "Trying again" must not order that.
    const bool isOver = reply.order_list.isEmpty() || (goodsInDoubt_ && goodsOf(reply) != *goodsInDoubt_);
    VLEmptyView::closeFromView(view());
    content_->setHidden(isOver);
    // The order of these tests matters: an error reply may come without orders too, and would pass
    // for a finished settlement if isOver were tested first.
    if (reply.errorCode == SettlementRules::NothingToSettle)
        showNothingToSettle(reply.getErrorMsg());
    else if (reply.hasError)
        showRefusal(reply.errorCode);
    else if (isOver)
        showNothingToSettle(SettlementRules::NothingToSettleWords);
    else
        showOrderFlow(reply);
    // Comes last, so that the submission reads the flow that showOrderFlow has just stored. The
    // pointer is weak and holds nothing once the panel is gone.
    if (submits && passwordPanel_)
        passwordPanel_.get()->surebtn();
}

void OrderSettlementViewController::showOrderFlow(const OrderFlowN &flow)
{
    const auto explainSplit
        = [] { VLAlertView::callAlert({}, "由于您购买的商品是由不同商家配送的，因此需要分订单。", { "确定" }); };
    // An earlier reply without orders may have started the timer, which would now close a page
    // that has something to show.
    leavingTimer_.stop();
    flow_ = flow;
    // The set holds positions, and in the new flow these may belong to other orders.
    foldedSections_.clear();
    mainTableView_->setHeaderView(make<SettlementHeader>(flow_,
        SettlementHeader::Actions { .explainSplit = { this, explainSplit },
            .chooseAddress = { this, &OrderSettlementViewController::chooseAddress },
            .chooseCoupon = { this, &OrderSettlementViewController::chooseCoupon },
            .foldAll = { this, &OrderSettlementViewController::foldAll } }));
    mainTableView_->reload();

    // The bar is built from one flow, so each new flow needs a new bar; the first time there is
    // none to remove.
    if (bar_)
        bar_->removeFromSuperview();
    bar_ = &content_->add(make<SettlementBar>(
        content_->bounds(), flow_, Action<>(this, &OrderSettlementViewController::submitButtonPressed)));
}

void OrderSettlementViewController::showNothingToSettle(const QString &words)
{
    // One value for both, so that the page leaves as the words go.
    constexpr double Seconds = 2;
    VLToast::showToast(words, Seconds);
    leavingTimer_.once(Seconds, { this, &OrderSettlementViewController::leaveStack });
}

// Only after "buy now" at the partner's shop.
void OrderSettlementViewController::showRefusal(int code)
{
    const auto mend = [this, code] { panels_->mend({ code, shopId_ }); };
    VLEmptyView::showFromView(view(), "kong", SettlementPanels::wordsFor(code), { "去设置", { this, mend } });
}

void OrderSettlementViewController::leaveStack()
{
    // On top, the page is popped; under another page it is taken out from below, and the customer
    // stays where they are.
    if (ui::NavigationController *const stack = navigationController())
        stack->top() == this ? stack->pop() : stack->removeCovered(*this);
}

void OrderSettlementViewController::chooseAddress()
{
    // There is a first order here: the header that calls this is made in showOrderFlow, which
    // getOrderFlowDidLoad doesn't call for an empty list.
    const Shared<OrderFlowDetailN> order = orderAt(0);
    // With neither an address on the order nor a saved one there is nothing to choose from, so the
    // panel is opened for adding one.
    if (integerOf(order->addr_id) == 0 && integerOf(flow_.has_address_list) == 0)
        return panels_->chooseAddress({ .addAddressAndCheckOut = true });
    panels_->chooseAddress({ .shop_id = order->order_sequence_id,
        .order_items_type = int(integerOf(order->order_items_type)),
        .lastSelectedAddrID = order->addr_id });
}

void OrderSettlementViewController::chooseCoupon()
{
    panels_->slideIn(make<MyCouponController>(shopId_, flow_, panels_->updata()));
}

void OrderSettlementViewController::chooseInvoice(const OrderFlowDetailN &order)
{
    // With 100 from coupons and 0 left to pay, the alert shows; with 100 from coupons and 20 left,
    // the invoice panel opens.
    if (Money::fromYuan(order.coupon_amount) > Money() && SettlementRules::isZero(order.order_payable_amount))
        return VLAlertView::callAlert("礼品卡和礼券支付的金额不能开具发票", {}, { "确定" });
    UserOperateLog::addUserOperate(LogPage::Settlement, LogEvent::ChooseInvoice);
    panels_->slideIn(make<InvoiceInfoViewController>(
        InvoicePlace::Panel, order.order_sequence_id, InvoiceChoice::of(order), panels_->updata()));
}

void OrderSettlementViewController::choose(OrderOption option, const OrderFlowDetailN &order)
{
    const QString &key = order.order_sequence_id;
    switch (option) {
    case OrderOption::Delivery:
        return panels_->chooseDelivery(key, order.ship_type, order.ship_date_type_name);
    case OrderOption::Packing:
        panels_->updata()(); // It saves as it opens.
        return panels_->slideIn(make<SutPackageViewCtrller>(order));
    case OrderOption::Payment:
        return panels_->choosePayment(key, order.pay_type_name);
    case OrderOption::OwnMoney:
        return panels_->slideIn(make<MyCardController>(order, flow_.coupon_number, panels_->updata()));
    case OrderOption::Invoice:
        return chooseInvoice(order);
    // A pushed page needs no updata: coming back runs viewWillAppear, which loads the flow again.
    case OrderOption::Note:
        return push(make<ShopNoteViewController>(key, order.ship_message));
    }
}

void OrderSettlementViewController::foldAll(bool folds)
{
    foldedSections_.clear();
    // folds is part of the loop's condition: with three orders, true gives 0, 1 and 2, and false
    // leaves the set empty.
    for (int section = 0; folds && section < flow_.order_list.size(); ++section)
        foldedSections_.insert(section);
    mainTableView_->reload();
}

void OrderSettlementViewController::submitButtonPressed()
{
    if (SettlementRules::needsPaymentPassword(flow_)) {
        const auto panel
            = make<submitOrderNumberCtrler>(Action<const QString &>(this, &OrderSettlementViewController::submit));
        // Kept for getOrderFlowDidLoad, which presses the panel's button again when the customer
        // confirmed during a load.
        passwordPanel_ = panel;
        return panels_->slideIn(panel);
    }
    UserOperateLog::addUserOperate(LogPage::Settlement, LogEvent::SubmitOrder);
    submit({});
}

void OrderSettlementViewController::submit(const QString &password)
{
    // The password isn't stored while a load runs; the panel supplies it again afterwards. With
    // neither a load nor content, nothing is sent.
    if (loader_.isLoading()) {
        submitsOnceLoaded_ = true;
        loader_.refresh(Waiting::mask()); // Its spinner turns below the panel.
    } else if (loader_.hasContent()) {
        submission_.send(SettlementRules::orderOf(goodsOf(flow_)),
            CartCount::thenChange<OrderFlowN>({ this, &OrderSettlementViewController::submitOrderFlowDidLoad }),
            &VLCheckOutService::submitOrderFlow, QString(), password);
    }
}

void OrderSettlementViewController::submitOrderFlowDidLoad(const OrderFlowN &reply)
{
    // The reply is captured by value, because show is handed on to SidePanel::close and may run
    // after this method has returned.
    const auto show = [this, reply] {
        // The push has to come first: leaveStack then finds this page covered and removes it from
        // below, instead of popping it.
        push(make<SubmitSuccessViewController>(reply));
        leaveStack(); // No way back may lead to what has been ordered.
    };
    submission_.rest();
    SidePanel::close({ this, show });
}

// A wrong password leaves its panel open, unless what it would pay has changed.
void OrderSettlementViewController::submissionWasRefused(const VLModel &reply)
{
    if (SettlementRules::endsSettlement(reply))
        panels_->close();
    if (SettlementRules::needsPaymentPassword(flow_))
        VLToast::showToast(reply.getErrorMsg());
    else
        SettlementRules::tellSubmissionFailed(reply);
    // When the refusal itself said that the order has changed, the next load stays silent about
    // it; after other refusals it tells of a change.
    mayHaveChanged_ = reply.errorCode != SettlementRules::OrderHasChanged;
    updateOrderFlow();
}

void OrderSettlementViewController::submissionIsInDoubt()
{
    // Taken before the load replaces flow_. If the next flow holds the same goods, the page stays
    // and the customer may try again; if it holds others, getOrderFlowDidLoad takes the settlement
    // for finished.
    goodsInDoubt_ = goodsOf(flow_);
    // The order may have been placed after all, which would have changed the cart.
    CartCount::shared().cartDidChange();
    panels_->close();
    updateOrderFlow();
}

std::optional<OrderOption> OrderSettlementViewController::optionAt(ui::IndexPath path) const
{
    const Shared<OrderFlowDetailN> order = orderAt(path.section);
    // Goods come first, then options. With three items, row 2 gives -1 and is a row of goods,
    // while row 3 gives 0, the first option.
    const qsizetype index = path.row - order->cart_items.size();
    return index < 0 ? std::nullopt : std::optional(elementAt(optionsOf(flow_, *order), index));
}

int OrderSettlementViewController::numberOfRows(ui::TableView &, int section)
{
    const Shared<OrderFlowDetailN> order = orderAt(section);
    // A folded section has no rows but keeps its header, whose tap opens it again. The sum must
    // match the way optionAt splits the rows.
    return foldedSections_.contains(section) ? 0 : order->cart_items.size() + optionsOf(flow_, *order).size();
}

double OrderSettlementViewController::heightForRow(ui::TableView &, ui::IndexPath path)
{
    return optionAt(path) ? OrderOptionCell::Height : SettledItemCell::Height;
}

Ref<ui::TableCell> OrderSettlementViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const Shared<OrderFlowDetailN> order = orderAt(path.section);
    if (const auto option = optionAt(path)) {
        const auto cell = table.reuse<OrderOptionCell>("option");
        cell->show(*option, *order);
        return cell;
    }
    const auto cell = table.reuse<SettledItemCell>("item");
    cell->show(*elementAt(order->cart_items, path.row));
    return cell;
}

Ref<ui::View> OrderSettlementViewController::viewForHeader(ui::TableView &, int section)
{
    // remove returns false for a section that wasn't folded, and then the section is folded.
    const auto toggle = [this, section] {
        if (!foldedSections_.remove(section))
            foldedSections_.insert(section);
        mainTableView_->reload();
    };
    const auto header = make<PendingOrderHeader>(*orderAt(section), section + 1, foldedSections_.contains(section));
    header->on(ui::Tapped, { this, toggle });
    return header;
}

void OrderSettlementViewController::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    // A tap on goods has no option and does nothing more than lose its highlight.
    if (const auto option = optionAt(path))
        choose(*option, *orderAt(path.section));
}
