/*
 * Shows author names in a table, one to a row, and opens a screen of works for the tapped name.
 * The row index is used directly as the index into the names, both when a cell is filled and when
 * a row is tapped.
 */
#include "features/product/details/author_list_table_view_controller.h"

#include "features/product/details/author_more_works_view_controller.h"
#include "kit/palette.h"
#include "kit/tables/plain_table.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"

namespace {

struct AuthorListCell : ui::TableCell {
    AuthorListCell()
    {
        content().add(nameLabel);
        setAccessory(make<ui::ImageView>(QRectF(), "cart_arrow"));
    }

    const Ref<ui::Label> nameLabel = make<ui::Label>(QRectF(15, 0, 270, StandardHeight), "", 14, Palette::ink);
};

}

AuthorListTableViewController::AuthorListTableViewController(const QStringList &authors, const QString &productId)
    : authorList_(authors)
    , productId_(productId)
{
}

void AuthorListTableViewController::viewDidLoad()
{
    setTitle("作者");
    fillWithTable(*this, make<ui::TableView>(), this);
}

// Cells are reused, so the name is set on each call; the arrow is the same for all rows and is set
// once in the cell's constructor.
Ref<ui::TableCell> AuthorListTableViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<AuthorListCell>("AuthorListCell");
    cell->nameLabel->setText(elementAt(authorList_, path.row));
    return cell;
}

void AuthorListTableViewController::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    // Clears the selection before the push, so the row is not still marked when the customer comes
    // back.
    table.deselectRow(path);
    push(make<AuthorMoreWorksViewController>(elementAt(authorList_, path.row), productId_));
}
