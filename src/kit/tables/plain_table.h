#pragma once

#include "ui/table_view.h"
#include "ui/view_controller.h"

// For a screen that is one list, in its viewDidLoad(): the table takes all of it, and the tab bar goes.
void fillWithTable(ui::ViewController &screen, const Ref<ui::TableView> &table, Weak<ui::TableDataSource> source);
