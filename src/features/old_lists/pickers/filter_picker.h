#pragma once

#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

// What the two pickers share: one table, and "取消". They are presented inside a navigation controller.
class FilterPicker : public ui::ViewController, public ui::TableDataSource {
protected:
    void viewDidLoad() override;

    bool close(); // False if it is closing already: then there is nothing left to confirm.
    ui::TableView &table() const { return *table_; }

private:
    bool isClosing_ = false;
    const Ref<ui::TableView> table_ = make<ui::TableView>();
};
