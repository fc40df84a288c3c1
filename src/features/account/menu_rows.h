#pragma once

#include "ui/table_view.h"

// What the account tab and the settings share: blocks of white rows, with gaps of the page's colour between them.
namespace MenuRows {

inline constexpr double GapHeight = 11;

void style(ui::TableView &table);
Ref<ui::TableCell> gap(ui::TableView &table);
void addArrow(ui::TableCell &row);

}
