/*
 * Runs a sheet that slides up over a dimmed background, with a table of categories at the left and
 * the filter panel partly over it. addTo must come first, as it makes the filterStack_ that later
 * moves need; raise and hide then move the sheet. Whether the view is interactive is the one
 * record of the sheet being up. setWcategory refills the table from a page, and a tapped category
 * goes to the delegate by its id.
 */
#include "features/old_lists/panel/wc_grid_view_controller.h"

#include "kit/view_parts.h"
#include "services/search/product_list_page.h"
#include "ui/touch/gesture.h"
#include "ui/touch/keys.h"

static constexpr double SheetTop = 52; // Below the navigation bar.
static constexpr double SheetSeconds = 0.5;
static constexpr double FilterWidth = 250;
// Here the filter covers 70 to 320 and leaves a strip of the categories to be seen. At FilterAside
// it starts where the category table ends.
static constexpr double FilterAtLeft = 70;
static constexpr double FilterAside = 250;

void WCGridViewController::addTo(ui::View &host)
{
    fillWith(host, &view());
    view().setClips(true);
    view().setInteractive(false);

    fillWith(view(), dimming_);
    dimming_->setBackground(Palette::black);
    dimming_->setAlpha(0);
    ui::Keys::setRole(*dimming_, ui::Keys::Role::Cancel);
    ui::addTap(*dimming_, { this, &WCGridViewController::hide });

    view().add(sheet_).setFrame({ 0, SheetTop, view().width(), view().height() - SheetTop });
    sheet_->setResizing(ui::FlexibleHeight);
    sheet_->setHidden(true);
    // The categories go in before the filter, which overlaps their table and has to lie on top of
    // it.
    addCategories();
    filterStack_ = filterPanel_->embedIn(*sheet_, { FilterAside, 0, FilterWidth, sheet_->height() });
    ui::addSwipe(*sheet_, ui::SwipeGesture::Left, { this, [this] { moveFilterTo(FilterAtLeft); } });
    ui::addSwipe(*sheet_, ui::SwipeGesture::Right, { this, [this] { moveFilterTo(FilterAside); } });
}

void WCGridViewController::addCategories()
{
    constexpr double HeadingHeight = 44;
    sheet_->setBackground(Palette::mist);
    addLabel(*sheet_, { 8, 0, 60, HeadingHeight }, "分类", 14);
    UIFactory::addLine(*sheet_, HeadingHeight);
    sheet_->add(table_).setFrame({ 0, HeadingHeight, FilterAside, sheet_->height() - HeadingHeight });
    table_->setResizing(ui::FlexibleHeight);
    table_->setBackground(Palette::mist);
    table_->setSeparatorColor(Palette::clear);
    table_->setDataSource(this);
}

void WCGridViewController::raise()
{
    // A second call while the sheet is up does nothing; otherwise the sheet would jump down and
    // rise again.
    if (view().isInteractive())
        return;
    view().setInteractive(true);
    view().bringToFront();
    sheet_->setHidden(false);
    // Shifted by its own height, the sheet starts just under the view's lower edge. In a view 568
    // high it is 516 high, and its top moves from 52 to 568.
    sheet_->setTransform({ .shift = { 0, sheet_->height() } });
    const auto rise = [this] {
        dimming_->setAlpha(0.3);
        sheet_->setTransform({});
    };
    // The filter slides over the categories after the sheet has arrived.
    ui::animate(SheetSeconds, rise, { .done = { this, [this] { moveFilterTo(FilterAtLeft); } } });
}

void WCGridViewController::hide()
{
    view().setInteractive(false);
    const auto sink = [this] {
        dimming_->setAlpha(0);
        sheet_->setTransform({ .shift = { 0, sheet_->height() } });
    };
    // The flag is read again when the sheet is down: if raise() was called during the half second,
    // the sheet must stay visible.
    ui::animate(SheetSeconds, sink, { .done = { this, [this] { sheet_->setHidden(!view().isInteractive()); } } });
}

void WCGridViewController::moveFilterTo(double x)
{
    ui::animate(0.25, [&] { filterStack_->view().setX(x); });
}

void WCGridViewController::setWcategory(const ProductListPage &page)
{
    categories_.clear();
    // Parents step in one by one, the current category follows one deeper, and its subcategories
    // share the next depth. Two parents get 0 and 1, the current category 2 and the others 3;
    // without a current category the others get 2.
    int depth = 0;
    for (const auto &parent : page.parrentCat)
        categories_.append({ parent->vl_id, parent->Name, depth++ });
    if (page.currentCat)
        categories_.append({ page.currentCat->vl_id, page.currentCat->Name, depth++, true });
    for (const auto &category : page.categories)
        categories_.append({ category->vl_id, category->Name, depth });
    table_->reload();
}

Ref<ui::TableCell> WCGridViewController::cellForRow(ui::TableView &, ui::IndexPath path)
{
    const Category &category = categories_[path.row];
    const auto cell = make<ui::TableCell>();
    cell->setBackground(Palette::mist);
    // A category at depth 3 is indented by 8 + 6 * 3 = 26.
    const QRectF frame(8 + 6 * category.depth, 0, 200, ui::TableCell::StandardHeight);
    addLabel(cell->content(), frame, category.name, 12, category.isCurrent ? Palette::red : Palette::dark);
    UIFactory::addLine(cell->content(), ui::TableCell::StandardHeight);
    return cell;
}

void WCGridViewController::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    table_->deselectRow(path);
    moveFilterTo(FilterAtLeft);
    delegate_->selectWcategoryId(elementAt(categories_, path.row).id);
}
