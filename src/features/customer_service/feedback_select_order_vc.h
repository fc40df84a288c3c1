/*
 * Offers the customer's orders in a table and holds the callback that hears which one was picked.
 * The loader asks for orders through getOrderList, page by page. The table reads its sections and
 * rows straight from orderList_, so its shape follows that list alone.
 */
#pragma once

#include "services/trade/order_service.h"
#include "shell/loading/loader.h"
#include "ui/controls/button.h"
#include "ui/tables/table_view.h"

// Lets the customer pick the order that a question is about.
class VLFeedbackSelectOrderVC : public ui::ViewController, public ui::TableDataSource {
public:
    explicit VLFeedbackSelectOrderVC(Action<const QString & /*parent order*/> finishedSelectOrder);

private:
    void viewDidLoad() override;
    void getOrderList(int page);
    void listDidLoad(const VLNormalOrderInfos &reply);
    void okButtonPressed();

    int numberOfSections(ui::TableView &) override { return orderList_.size(); }
    int numberOfRows(ui::TableView &, int section) override { return elementAt(orderList_, section).size(); }
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    Action<const QString &> finishedSelectOrder_;
    const Ref<ui::TableView> tableView_ = make<ui::TableView>();
    Ref<ui::Button> okButton_;
    // One inner list to a section: lists of 2 and 3 items make two sections, with 2 and 3 rows.
    QList<Records<VLNormalOrderItem>> orderList_;
    QString selectOrderId_;

    VLOrderService listService_;
    // Declared last, so it is destroyed first, while the members above still exist.
    Loader loader_ { this, &VLFeedbackSelectOrderVC::getOrderList };
};
