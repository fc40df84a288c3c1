#pragma once

#include "features/lottery/betting/ticket_order.h"
#include "ui/tables/table_view.h"

// Confirms a bet, offers to pay it, and leads on to its detail or to the next bet.
class SuccessLottyViewController : public ui::ViewController, public ui::TableDataSource {
public:
    explicit SuccessLottyViewController(const QString &orderId);

private:
    enum Row { Summary, Detail, BetAgain, RowCount };

    void viewDidLoad() override;
    void viewWillAppear() override { order_.update(); }
    void showOrder();
    void addSummary(ui::View &row);

    int numberOfRows(ui::TableView &, int) override { return RowCount; }
    double heightForRow(ui::TableView &, ui::IndexPath path) override { return path.row == Summary ? 190 : 45; }
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    bool shouldHighlight(ui::TableView &, ui::IndexPath path) override { return path.row != Summary; }
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    const Ref<ui::TableView> table_ = make<ui::TableView>();
    const Ref<ui::View> reminder_ = make<ui::View>(); // That it must still be paid.
    TicketOrder order_;
};
