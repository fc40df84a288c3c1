#pragma once

#include "kit/tables/fixed_table.h"
#include "services/trade/order_service.h"
#include "shell/loading/sending.h"
#include "ui/entry/text_field.h"
#include "ui/screens/view_controller.h"

// The panel that changes the invoice title of an unpaid order. The content stays: the server lists contents only for an
// order that is being settled.
class InvoiceModifyViewController : public ui::ViewController, public ui::TextDelegate {
public:
    explicit InvoiceModifyViewController(const OrderDetailInfo &order);

private:
    void viewDidLoad() override;
    void didPressReturn(ui::TextField &) override { view().endEditing(); }
    void saveInvoice();

    const QString order_id_;
    const QString invoiceContent_;
    VLOrderService saveInvoiceService_;
    Sending saving_ { this, { .waiting = Waiting::mask("保存中..."), .isHarmlessTwice = true } };
    const Ref<FixedTable> mainTableView_ = make<FixedTable>();
    const Ref<ui::TextField> titleField_ = make<ui::TextField>(QRectF(12, 10, 240, 35));
};
