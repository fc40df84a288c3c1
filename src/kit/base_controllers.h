#pragma once

#include "kit/view_parts.h"
#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

using VLBaseUIViewController = ui::ViewController;

// A screen that is one table and its data source. It is empty until a subclass fills it.
class VLBaseTableViewController : public VLBaseUIViewController, public ui::TableDataSource {
public:
    explicit VLBaseTableViewController(ui::TableView::Style style = ui::TableView::Plain)
        : tableView_(make<ui::TableView>(QRectF(), style))
    {
    }

    ui::TableView &tableView() const { return *tableView_; }

protected:
    int numberOfSections(ui::TableView &) override { return 0; }

private:
    void loadView() final
    {
        tableView_->setDataSource(this);
        fillWith(view(), tableView_);
    }

    const Ref<ui::TableView> tableView_;
};
