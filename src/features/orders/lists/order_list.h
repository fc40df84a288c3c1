#pragma once

#include "features/orders/order_actions.h"
#include "features/orders/order_rules.h"
#include "ui/tables/table_view.h"

Ref<ui::TableView> makeOrderTable(); // Grey, without lines, and as high as what it lies in.

// Goods orders in a table, a section for each parent order. The three lists differ only in their header rows.
class OrderList : public Object, public ui::TableDataSource {
public:
    using Groups = QList<Records<VLNormalOrderItem>>;

    struct HeaderRows {
        double height;
        std::function<Ref<ui::TableCell>(ui::TableView &, const VLNormalOrderItem &header)> cell;
    };

    OrderList(const Ref<OrderActions> &actions, HeaderRows headers);

    const Ref<ui::TableView> &table() const { return table_; }
    const Groups &groups() const { return groups_; }
    void setGroups(const Groups &groups);

private:
    Shared<VLNormalOrderItem> orderAt(ui::IndexPath path) const;
    bool isLast(int section) const { return section == groups_.size() - 1; }
    void buttonPressed(OrderButton button, const VLNormalOrderItem &order);

    int numberOfSections(ui::TableView &) override { return groups_.size(); }
    int numberOfRows(ui::TableView &, int section) override { return groups_.value(section).size(); }
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    double heightForFooter(ui::TableView &, int section) override { return isLast(section) ? 0 : 10; }
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;

    const Ref<OrderActions> actions_;
    const HeaderRows headers_;
    Groups groups_;
    const Ref<ui::TableView> table_ = makeOrderTable();
};
