#include "kit/tables/fixed_table.h"

#include "kit/palette.h"

FixedTable::FixedTable()
{
    setBackground(Palette::page);
    setSeparatorColor(Palette::clear);
    setDataSource(this);
}

ui::TableCell &FixedTable::addRow(double height, Action<> tapped, Action<> deleted)
{
    const auto cell = make<ui::TableCell>();
    cell->setSize({ width(), height });
    cell->setBackground(Palette::clear);
    rows_.append({ cell, height, std::move(tapped), std::move(deleted) });
    return *cell;
}

void FixedTable::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    deselectRow(path);
    rows_.value(path.row).tapped();
}
