#pragma once

#include "ui/tables/table_view.h"

// The look of the account's tables: blocks of white rows, with gaps of the page's colour between them.
namespace MenuRows {

inline constexpr double GapHeight = 11;

void style(ui::TableView &table);
void styleAsList(ui::TableView &table); // Without blocks: its lines run from edge to edge.
Ref<ui::TableCell> gap(ui::TableView &table);
void addArrow(ui::TableCell &row);

}
