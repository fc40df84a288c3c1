/*
 * Puts the settlement of a single shop on screen, for the shop id fixed at construction. The
 * loader is bound to requestOrderFlow; getOrderFlowDidLoad and submitOrderFlowDidLoad take an
 * OrderFlow reply, and order() reads the one held in currentOrderFlow_. The panels follow the
 * screen's visibility: they reload if outdated when it is about to appear and close when it is
 * about to disappear. Return in a text field ends editing and does not submit.
 */
#pragma once

#include "features/settlement/settlement_panels.h"
#include "kit/palette.h"
#include "kit/tables/fixed_table.h"
#include "services/trade/check_out_service.h"
#include "shell/loading/loader.h"
#include "shell/loading/sending.h"
#include "ui/entry/text_field.h"

// The older settlement, of one shop.
class CheckoutViewController : public ui::ViewController, public ui::TextDelegate {
public:
    explicit CheckoutViewController(const QString &shopId);

private:
    void viewDidLoad() override;
    void viewWillAppear() override { panels_->reloadIfOutdated(); }
    void viewWillDisappear() override { panels_->close(); }
    void keyboardWillMove(const Value &keyboard);
    void didPressReturn(ui::TextField &) override { view().endEditing(); }

    void update();
    void requestOrderFlow();
    void getOrderFlowDidLoad(const OrderFlow &reply);
    void showRefusal(int code);
    void warnOfLackingGoods();

    void showRows();
    void addHeading(double height, const QString &title, const QString &remark = {});
    void addRow(const QString &text, Action<> tapped = {}, QColor color = Palette::ink);
    void addAddress();
    void addDelivery();
    void addCouponAndGiftCard();
    void addInvoice();
    void addNote();
    void addPasswordFooter();

    void submitOrder();
    void submitOrderFlowDidLoad(const OrderFlow &reply);
    void submissionWasRefused(const VLModel &reply);
    void submissionIsInDoubt();

    // Dereferences the reply's orderFlow, so call it only once currentOrderFlow_ holds a reply
    // that carries one.
    const OrderFlowDetail &order() const { return *currentOrderFlow_.orderFlow; }

    const QString shopId_;
    OrderFlow currentOrderFlow_;
    VLCheckOutService checkOutService_;
    Loader loader_ { this, &CheckoutViewController::requestOrderFlow };
    Sending submission_ { this };
    bool mayHaveChanged_ = false; // Since the flow that shows was submitted in vain, without a word about that.
    const Ref<SettlementPanels> panels_;

    const Ref<FixedTable> mainTableView_ = make<FixedTable>();
    const Ref<ui::TextField> passwordField_ = make<ui::TextField>(QRectF(10, 35, 300, 40));
};
