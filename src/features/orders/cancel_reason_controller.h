/*
 * Declares a form that is its own table source, scroll delegate and text delegate, so that rows,
 * keyboard and free text can act on one selection. Rows are counted from the reasons at hand,
 * which are empty until the service replies. Code that changes reasons_ must therefore set the
 * selection anew, since the last row moves.
 */
#pragma once

#include "base/clock.h"
#include "services/trade/order_service.h"
#include "shell/loading/sending.h"
#include "ui/entry/text_field.h"
#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

// Asks why an order was cancelled: one of the shop's reasons, or the customer's own words.
class CancelReasonController : public ui::ViewController,
                               public ui::TableDataSource,
                               public ui::ScrollDelegate,
                               public ui::TextDelegate {
public:
    explicit CancelReasonController(const QString &orderID);

private:
    static constexpr int NoticeRow = 0; // The shop's reasons follow, then "其他".

    void viewDidLoad() override;
    Ref<ui::View> makeFooter();
    void reasonsDidLoad(const OrderCancelReason &reply);
    // Also right before the reasons arrive: with none, it is row 1.
    int otherRow() const { return reasons_.size() + 1; }
    void select(int row);
    void moveTable(double y);

    void submit();
    void didSubmit();

    int numberOfRows(ui::TableView &, int) override { return otherRow() + 1; }
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;
    // Dragging closes the keyboard, which in turn lowers the table through didEndEditing().
    void willBeginDragging(ui::ScrollView &) override { view().endEditing(); }

    void didBeginEditing(ui::TextField &) override;
    void didChangeText(ui::TextField &) override;
    void didPressReturn(ui::TextField &) override { submit(); }
    void didEndEditing(ui::TextField &) override { moveTable(0); }

    const QString orderID_;
    QStringList reasons_;
    // Not an index into reasons_, which is one less.
    int selectedReason_ = NoticeRow; // A row; the notice stands for none.
    Sending submitting_ { this };
    VLOrderService service_;
    Timer leaving_;

    const Ref<ui::TableView> mainTableView_ = make<ui::TableView>();
    // Sits in the footer and not in a cell, so the reloads made by select() don't replace it or
    // its text.
    const Ref<ui::TextField> reasonField_ = make<ui::TextField>(QRectF(15, 0, 290, 35));
};
