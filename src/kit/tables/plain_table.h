#pragma once

#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

// For a screen that is one list, in its viewDidLoad(): the table takes all of it, and the tab bar goes.
void fillWithTable(ui::ViewController &screen, const Ref<ui::TableView> &table, Weak<ui::TableDataSource> source);
