/*
 * Builds a side panel with a field for the invoice title and, where the order has one, a ticked
 * row for the invoice content. The field starts with the order's present title. Saving checks that
 * a title is there, sends it together with the unchanged content and closes the panel once the
 * request succeeds.
 */
#include "features/orders/detail/invoice_modify_view_controller.h"

#include "kit/overlays/toast.h"
#include "kit/panels/side_panel.h"
#include "kit/view_parts.h"

InvoiceModifyViewController::InvoiceModifyViewController(const OrderDetailInfo &order)
    : order_id_(order.OrderId)
    , invoiceContent_(order.InvoiceContent)
{
    titleField_->setText(order.InvoiceTitle);
}

void InvoiceModifyViewController::viewDidLoad()
{
    SidePanel::setUp(*this, mainTableView_,
        { "修改发票信息", { "保存", { this, &InvoiceModifyViewController::saveInvoice } }, "cart_close_icon" });

    ui::TableCell &header = mainTableView_->addRow(55);
    header.setBackground(Palette::white);
    header.add(titleField_).setBorder(1, Palette::line);
    titleField_->setInset({ 10, 0, 10, 0 });
    titleField_->setFont(14);
    titleField_->setTextColor(Palette::ink);
    titleField_->setPlaceholder("请输入发票抬头");
    titleField_->setClearButton(true);
    titleField_->setReturnKey(ui::TextField::ReturnKey::Done);
    titleField_->setDelegate(this);

    // A single space counts as no content and gets no row.
    if (!invoiceContent_.isEmpty() && invoiceContent_ != " ") {
        // There is nothing else to choose, so the tick stays and a tap just ends the editing.
        ui::View &row = SidePanel::addTickRow(*mainTableView_,
            { .height = 40, .isTicked = true, .tapped = { this, [this] { view().endEditing(); } }, .markLeft = 30 });
        addLabel(row, { 55, 0, 200, 40 }, invoiceContent_, 13, Palette::dark);
    }
    mainTableView_->reload();
}

void InvoiceModifyViewController::saveInvoice()
{
    view().endEditing();
    ReceiverOrder change;
    change.order_id = order_id_;
    change.invoice_title = titleField_->text();
    change.invoice_content = invoiceContent_;
    // An empty title stops here, before anything is sent, and the panel stays open for another
    // try.
    if (change.invoice_title.isEmpty())
        return VLToast::showToast("请输入发票抬头");
    const auto didSave = [](const VLModel &) { SidePanel::close(); };
    saving_.send(Action<const VLModel &>::unowned(didSave), &VLOrderService::ReceiverupdateOrder, change);
}
