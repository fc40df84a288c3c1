#pragma once

#include "base/action.h"
#include "ui/tables/table_cell.h"

#include <QList>

#include <any>
#include <typeinfo>

// A cell class that can show a row's data. setCellData() sets every part, and the height of the cell or its content.
// One whose rows are all alike says `static constexpr double Height` instead, and is never made just for measuring.
template <class Cell, class Data>
concept CellFor
    = std::derived_from<Cell, ui::TableCell> && requires(Cell &cell, const Data &data) { cell.setCellData(data); };

// A value together with the cell class that shows it and what a tap on it does.
struct TableRow {
    template <class Data>
    using Tap = std::type_identity_t<Action<const Data &>>;

    template <class Cell, class Data>
        requires CellFor<Cell, Data>
    static TableRow of(const Data &data, const Tap<Data> &tapped = {})
    {
        TableRow row;
        row.data = data;
        row.kind = typeid(Cell).name();
        row.makeCell = [] { return Ref<ui::TableCell>(make<Cell>()); };
        row.fill = [](ui::TableCell &cell, const std::any &data) {
            static_cast<Cell &>(cell).setCellData(std::any_cast<const Data &>(data));
        };
        if constexpr (requires { Cell::Height; })
            row.fixedHeight = Cell::Height;
        row.tapped = [tapped](const std::any &data) { tapped(std::any_cast<const Data &>(data)); };
        return row;
    }

    template <class Cell, class Data>
    static QList<TableRow> listOf(const QList<Data> &list, const Tap<Data> &tapped = {})
    {
        QList<TableRow> rows;
        for (const Data &data : list)
            rows.append(of<Cell>(data, tapped));
        return rows;
    }

    std::any data;
    const char *kind = nullptr;
    Ref<ui::TableCell> (*makeCell)() = nullptr;
    void (*fill)(ui::TableCell &, const std::any &) = nullptr;
    std::optional<double> fixedHeight;
    std::function<void(const std::any &)> tapped;
};
