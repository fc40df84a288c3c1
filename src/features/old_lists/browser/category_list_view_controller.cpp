/*
 * Shows one level of the category tree and goes deeper by pushing another controller of the same
 * class, one level higher. The loader calls requestCategories, whose answer goes to dataDidLoad.
 * That makes a table if there are subcategories, and otherwise puts a product list into this same
 * screen. A screen opened for products skips the request.
 */
#include "features/old_lists/browser/category_list_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "features/old_lists/list/product_list_view_controller.h"
#include "kit/view_parts.h"

namespace {

// Gives the label.
ui::Label &addLevelRowParts(ui::View &row, double height)
{
    row.add(make<ui::ImageView>(QRectF(300, (height - 12) / 2, 8, 12), "arrow"));
    UIFactory::addLine(row, height);
    return addLabel(row, { 10, 15, 280, 30 }, {}, ui::bold(16));
}

// The 60 is the same as RowHeight in the controller. The arrow, at (60 - 12) / 2 = 24 from the
// top, and the line are placed by it, so the two must change together.
struct CategoryXLCell : ui::TableCell {
    CategoryXLCell() { setBackground(Palette::page); }

    ui::Label &name = addLevelRowParts(content(), 60);
};

}

CategoryListViewController::CategoryListViewController(const QString &cid, const QString &name, int level, Shows shows)
    : cid_(cid)
    , level_(level)
    , shows_(shows)
{
    setTitle(name);
}

// Defined here because the header just declares ProductListViewController, while its Ref is
// destroyed with this object.
CategoryListViewController::~CategoryListViewController() = default;

void CategoryListViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    if (shows_ == Shows::Products)
        return addProductListViewControllerOnCategoryListView();
    loader_.setUp({ .failure = FailureCover::panel(view().bounds()) });
    loader_.load();
}

void CategoryListViewController::requestCategories()
{
    service_.listCategoryByMerchandise({ cid_ }, loader_.expect(this, &CategoryListViewController::dataDidLoad));
}

void CategoryListViewController::dataDidLoad(const VLCategory &category)
{
    categories_ = category.categories;
    if (categories_.isEmpty())
        return addProductListViewControllerOnCategoryListView();
    const auto table = make<ui::TableView>();
    fillWith(view(), table);
    table->setBackground(Palette::page);
    table->setSeparatorColor(Palette::clear);
    table->setDataSource(this);
}

void CategoryListViewController::addProductListViewControllerOnCategoryListView()
{
    // The list is embedded and not pushed, so the filter button has to go into this screen's own
    // navigation item.
    productListViewController_ = make<ProductListViewController>(
        ProductListViewController::Opening { .title = title(), .query = { cid_ }, .browserLevel = level_ });
    fillWith(view(), &productListViewController_->view());

    const auto btnClick = [this] {
        productListViewController_->scrollToTop();
        productListViewController_->btnClick();
    };
    navigationItem().setRight({ ui::barButton("筛选", { this, btnClick }) });
}

Ref<ui::TableCell> CategoryListViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<CategoryXLCell>("CategoryXLCell");
    cell->name.setText(elementAt(categories_, path.row)->Name);
    return cell;
}

Ref<ui::View> CategoryListViewController::viewForHeader(ui::TableView &table, int)
{
    const auto header = make<ui::Control>(QRectF(0, 0, table.width(), RowHeight));
    header->setBackground({ 249, 238, 196 });
    addLevelRowParts(*header, RowHeight).setText("查看全部" + title() + "商品");
    // It opens the same category again, but Shows::Products skips the subcategories. From level 2
    // the products open at level 3, just as a subcategory would.
    const auto seeAll = [this] { push(make<CategoryListViewController>(cid_, title(), level_ + 1, Shows::Products)); };
    header->on(ui::Tapped, { this, seeAll });
    return header;
}

void CategoryListViewController::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    if (level_ == 2)
        UserOperateLog::addUserOperate(LogPage::CategorySecondLevel, LogEvent::OpenSecondCategory);
    else if (level_ == 3)
        UserOperateLog::addUserOperate(LogPage::CategoryThirdLevel, LogEvent::OpenThirdCategory);
    const auto category = elementAt(categories_, path.row);
    push(make<CategoryListViewController>(category->vl_id, category->Name, level_ + 1));
}
