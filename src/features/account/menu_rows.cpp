/*
 * Gives tables of the account screens their shared colours, separators, gap rows and arrows.
 */
#include "features/account/menu_rows.h"

#include "kit/palette.h"
#include "ui/views/image_view.h"

void MenuRows::style(ui::TableView &table)
{
    table.setResizing(ui::FlexibleSize);
    table.setBackground(Palette::page);
    table.setSeparatorColor(Palette::rowLine);
    table.setFooterView(make<ui::View>()); // No lines below the last row.
}

void MenuRows::styleAsList(ui::TableView &table)
{
    // Must come first, because the lines below replace the separator colour it sets.
    style(table);
    table.setSeparatorColor(Palette::line);
    table.setSeparatorInset(0);
}

Ref<ui::TableCell> MenuRows::gap(ui::TableView &table)
{
    return table.reuse<ui::TableCell>("SeparatorCell", [](ui::TableCell &cell) {
        cell.setBackground(Palette::page);
        // A gap is an ordinary row to the table, so without this a tap would show on it.
        cell.setSelectionColor(Palette::clear);
        cell.setSeparatorInset(0);
    });
}

void MenuRows::addArrow(ui::TableCell &row)
{
    row.setAccessory(make<ui::ImageView>(QRectF(), "cart_arrow"));
}
