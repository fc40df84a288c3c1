#pragma once

#include "base/clock.h"
#include "features/settlement/pending_order_rows.h"
#include "features/settlement/settlement_panels.h"
#include "services/trade/check_out_service.h"
#include "shell/loading/loader.h"
#include "shell/loading/sending.h"
#include "ui/tables/table_view.h"

#include <QSet>

class submitOrderNumberCtrler;

// The client's own checkout: a pending order for each shop, which the customer completes in panels and then submits.
// All choices live on the server; this only shows its latest order flow.
class OrderSettlementViewController : public ui::ViewController, public ui::TableDataSource {
public:
    explicit OrderSettlementViewController(const QString &shopId); // "0" or none for all shops.

private:
    void viewDidLoad() override;
    void viewWillAppear() override;
    void viewWillDisappear() override;
    void keyboardWillMove(const Value &keyboard);

    void updateOrderFlow();
    void requestOrderFlow();
    void getOrderFlowDidLoad(const OrderFlowN &reply);
    void orderFlowDidFail();
    void showOrderFlow(const OrderFlowN &flow);
    void showNothingToSettle(const QString &words);
    void showRefusal(int code);
    void leaveStack();

    void chooseAddress();
    void chooseCoupon();
    void chooseInvoice(const OrderFlowDetailN &order);
    void choose(OrderOption option, const OrderFlowDetailN &order);
    void foldAll(bool folds);

    void submitButtonPressed();
    void submit(const QString &password);
    void submitOrderFlowDidLoad(const OrderFlowN &reply);
    void submissionWasRefused(const VLModel &reply);
    void submissionIsInDoubt();

    Shared<OrderFlowDetailN> orderAt(int section) const { return elementAt(flow_.order_list, section); }
    std::optional<OrderOption> optionAt(ui::IndexPath path) const; // None for a row of goods.
    int numberOfSections(ui::TableView &) override { return flow_.order_list.size(); }
    int numberOfRows(ui::TableView &, int section) override;
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    double heightForHeader(ui::TableView &, int) override { return PendingOrderHeader::Height; }
    Ref<ui::View> viewForHeader(ui::TableView &, int section) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    const QString shopId_;
    OrderFlowN flow_;
    QSet<int> foldedSections_;
    std::optional<QStringList> goodsInDoubt_; // Those of a submission that has had no answer.
    bool mayHaveChanged_ = false; // Since the flow that shows has come, without a word about that.
    Weak<submitOrderNumberCtrler> passwordPanel_;
    bool submitsOnceLoaded_ = false; // The panel has been confirmed while the flow was loading behind it.

    VLCheckOutService checkOutService_;
    Loader loader_ { this, &OrderSettlementViewController::requestOrderFlow };
    Sending submission_ { this };
    Timer leavingTimer_;
    const Ref<SettlementPanels> panels_;

    const Ref<ui::View> content_ = make<ui::View>(); // Hidden unless it is the server's latest word.
    const Ref<ui::TableView> mainTableView_ = make<ui::TableView>();
    Ref<ui::View> bar_;
};
