/*
 * Lists a shop's categories in one table and slides a second one, with the subcategories of the
 * tapped category, in from the right. This controller answers for both tables, so the callbacks
 * first ask isLeft which one is calling. A tap on a subcategory, or on a category that has none,
 * pushes its product list; other categories open the right table. The open row, the title and the
 * right table's position change together when it opens or closes.
 */
#include "features/shops/shop_cate_view_controller.h"

#include "features/shops/shop_products_view_controller.h"
#include "kit/tables/plain_table.h"
#include "kit/view_parts.h"
#include "ui/touch/gesture.h"
#include "ui/views/image_view.h"

static constexpr auto CategoriesTitle = "商品分类";
static constexpr double RightTableWidth = 210;
static constexpr double RightTableSeconds = 0.25;

namespace {

class ShopCategoryLeftCell : public ui::TableCell {
public:
    ShopCategoryLeftCell()
    {
        setBackground(Palette::clear);
        content().add(make<ui::ImageView>(QRectF(298, 15.5, 7, 13), "arrow"));
        UIFactory::addLine(content(), StandardHeight);
    }

    ui::Label &name = addLabel(content(), { 10, 12, 280, 20 }, {}, 14, Palette::dark);
};

class ShopCategoryRightCell : public ui::TableCell {
public:
    ShopCategoryRightCell() { addBox(content(), { 0, 43.5, RightTableWidth, 0.5 }, Palette::grey(230)); }

    ui::Label &name = addLabel(content(), { 10, 12, RightTableWidth - 20, 20 }, {}, ui::bold(13), Palette::mid);
};

// Serves both cell classes, as each has a label called name, and takes top-level categories too,
// since they convert to StoreSubcats. A reused cell still shows its former row, so the text is set
// on every call.
template <class Cell>
Ref<Cell> cellNaming(const StoreSubcats &category, ui::TableView &table)
{
    const auto cell = table.reuse<Cell>("category");
    cell->name.setText(category.Name);
    return cell;
}

}

ShopCateViewController::ShopCateViewController(const Records<Storecategorite> &categories)
    : categories_(categories)
{
    setTitle(CategoriesTitle);
}

void ShopCateViewController::viewDidLoad()
{
    fillWithTable(*this, leftTable_, this);
    leftTable_->setBackground(Palette::page);
    leftTable_->setSeparatorColor(Palette::clear);

    // The right table waits at x = view width, just outside the view. Clipping keeps it from being
    // drawn there.
    view().setClips(true);
    view().add(rightTable_).setFrame({ view().width(), 0, RightTableWidth, view().height() });
    rightTable_->setResizing(ui::FlexibleHeight);
    rightTable_->setBackground(Palette::white);
    rightTable_->setBorder(0.5, Palette::grey(230));
    rightTable_->setSeparatorColor(Palette::clear);
    rightTable_->setDataSource(this);
    ui::addSwipe(*rightTable_, ui::SwipeGesture::Right, { this, &ShopCateViewController::hideRightTableView });
}

int ShopCateViewController::numberOfRows(ui::TableView &table, int)
{
    return isLeft(table) ? categories_.size() : curSubCates_.size();
}

Ref<ui::TableCell> ShopCateViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    if (!isLeft(table))
        return cellNaming<ShopCategoryRightCell>(*elementAt(curSubCates_, path.row), table);
    const auto cell = cellNaming<ShopCategoryLeftCell>(*elementAt(categories_, path.row), table);
    // Both colours are set, as a reused cell may still be red from another row. An empty openRow_
    // equals no row number, so with the right table closed each name is dark.
    cell->name.setTextColor(path.row == openRow_ ? Palette::red : Palette::dark);
    return cell;
}

void ShopCateViewController::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    if (!isLeft(table))
        return openProducts(*elementAt(curSubCates_, path.row));
    const auto category = elementAt(categories_, path.row);
    if (category->sub_cats.isEmpty())
        openProducts(*category);
    else
        showRightTableView(path.row);
}

// The row must exist in categories_. Rows and open row are set before the reloads, which read
// them. In a view 320 wide the table moves from x = 320 to 320 - 210 = 110, and another category
// picked while it is open just replaces its rows.
void ShopCateViewController::showRightTableView(int row)
{
    const Storecategorite &category = *categories_[row];
    openRow_ = row;
    curSubCates_ = category.sub_cats;
    leftTable_->reload();
    rightTable_->reload();
    setTitle(category.Name);
    ui::animate(RightTableSeconds, [this] { rightTable_->setX(view().width() - RightTableWidth); });
}

// curSubCates_ is kept, so the right table still has its rows while it slides out.
void ShopCateViewController::hideRightTableView()
{
    setTitle(CategoriesTitle);
    openRow_.reset();
    leftTable_->reload();
    ui::animate(RightTableSeconds, [this] { rightTable_->setX(view().width()); });
}

void ShopCateViewController::openProducts(const StoreSubcats &category)
{
    push(make<ShopProductsViewController>(category.shopID, ShopListing::category(category.Category, category.Name)));
}
