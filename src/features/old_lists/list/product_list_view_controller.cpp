/*
 * Shows an older product list with its header, sort bar, brands and side panel. A new sorting,
 * shop type, brand, filter or category goes into query_ and then through reloadAfter, which has
 * the loader ask for the first page. pageDidLoad puts the answer into category_, and
 * reloadTableViewHeardView builds the header and the rows from it. The side panel's filter comes
 * by a request of its own, sent along with a first page while needsFilter_ is set. lastChange_ is
 * empty until the customer changes something, and decides how products are merged and how the
 * header scrolls.
 */
#include "features/old_lists/list/product_list_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "features/old_lists/list/search_result_view_controller.h"
#include "kit/overlays/toast.h"
#include "kit/products/product_list_cell.h"
#include "kit/products/search_result_product_cell.h"
#include "kit/view_parts.h"
#include "shell/screens.h"

using UserOperateLog::addUserOperate;

ProductListViewController::ProductListViewController(const Opening &opening)
    : query_(opening.query)
    , isImageModel_(opening.isImageModel)
    , browserLevel_(opening.browserLevel)
{
    setTitle(opening.title);
}

void ProductListViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWith(view(), listArea_);
    fillWith(*listArea_, table_);
    // The table stays hidden until pageDidLoad has the first page, as it has no header or products
    // to show before.
    table_->setHidden(true);
    table_->setBackground(Palette::page);
    table_->setSeparatorColor(Palette::clear);
    table_->setDataSource(this);
    table_->setDelegate(this);
    cateVC_->addTo(view());

    loader_.setUp(*listArea_, { .didChange = { this, [this] { footer_->setWaiting(loader_.isLoading()); } } });
    loader_.load();
}

// Asking

void ProductListViewController::askForProducts(const Merchandise &merchandise, Loader &loader)
{
    listService_.listCategoryByMerchandise(
        merchandise, loader.expect<VLCategory>({ this, &ProductListViewController::pageDidLoad }));
}

void ProductListViewController::askForFilter(
    VLFilterService &service, const Merchandise &merchandise, Action<const VLFilter &> done)
{
    service.listFilterByMerchandise(merchandise, std::move(done));
}

// Tells whether the first page of this very query is being loaded. Both queries are compared as
// the form bodies they would send for page 1, so what is not sent makes no difference.
bool ProductListViewController::isUnderWay(const ParamObj &query) const
{
    const auto sent = [](const ParamObj &asked) { return formBody(asked.generateParams(1).params()); };
    return loader_.isLoadingFirstPage() && sent(query) == sent(query_);
}

// The change is recorded before loading, because pageDidLoad and scrollHeaderAway read it when the
// answer is there. The brands are closed as they belong to the list that is about to go.
void ProductListViewController::reloadAfter(Change change)
{
    lastChange_ = change;
    dismissAllPopTipViews();
    loader_.load();
}

// A filter that has failed is asked for again with the next list.
void ProductListViewController::requestPage(int page)
{
    askForProducts(query_.generateParams(page), loader_);
    if (page == 1 && needsFilter_ && !filterService_.isBusy()) {
        // Only the category and the sorting go along, without the customer's choices, so the
        // panel's filter is not narrowed by what has been chosen so far.
        const Merchandise unnarrowed = ParamObj { query_.cid, query_.strSortType }.generateParams(page);
        askForFilter(filterService_, unnarrowed, { this, &ProductListViewController::filterDidLoad });
    }
}

void ProductListViewController::pageDidLoad(const ProductListPage &page)
{
    loader_.setPageCount(integerOf(page.pageInfo->page_total));
    // A later page is added to the products and just the rows are renewed. The header and the
    // scroll position stay as they are.
    if (!loader_.isFirstPage()) {
        category_.products += page.products;
        return showRows();
    }

    category_ = page;
    // After a new sorting the sorted products come first: with A and B in products and C in
    // cms_products the list is A, B, C. In the other cases it is C, A, B. A new sorting also
    // leaves the filter button and the panel's categories alone.
    if (lastChange_ == Change::Order) {
        category_.products += page.cms_products;
    } else {
        category_.products = page.cms_products + page.products;
        showFilterButton(flagOf(page.is_filter));
        if (!keepsPanelCategories_)
            cateVC_->setWcategory(page);
    }
    table_->setHidden(false);
    reloadTableViewHeardView();
}

void ProductListViewController::filterDidLoad(const VLFilter &filter)
{
    if (filter.hasError)
        return VLToast::showToast(filter.getErrorMsg());
    needsFilter_ = false;
    cateVC_->setFilter(filter);
}

// Showing

void ProductListViewController::showFilterButton(bool isOffered)
{
    if (!isOffered)
        return navigationItem().setRight({});
    const auto button = make<ui::Button>(QRectF(0, 0, 44, 44));
    button->setImage("shai");
    button->setImageInset({ 20, 0, 0, 0 });
    button->on(ui::Tapped, { this, &ProductListViewController::btnClick });
    navigationItem().setRight({ button });
}

OldListHeader::Words ProductListViewController::headerWords()
{
    QStringList words;
    for (const auto &word : category_.category_hot_keywords)
        words.append(word->keywords);
    return { "热搜商品", words, { this, &ProductListViewController::openHotKeyword } };
}

void ProductListViewController::reloadTableViewHeardView()
{
    const ShopType type = query_.choices.shop_type;
    // The type All is marked as current only once the customer has pressed a shop type. Until then
    // no tab is, and All can be pressed too.
    const OldListHeader::Bar bar {
        .current = hasPressedShopType_ || type != ShopType::All ? std::optional(type) : std::nullopt,
        .isImageModel = isImageModel_,
        .chooseShopType = { this, &ProductListViewController::chooseShopType },
        .changeImageModel = { this, &ProductListViewController::changeImageModel },
    };
    table_->setHeaderView(make<OldListHeader>(headerWords(), bar));
    sortBar_->updateSortButtons(category_.sort_types, query_.strSortType, isImageModel_);
    // The order matters: showRows measures the header that has just been set, and scrollHeaderAway
    // needs the inset from showRows to have room to scroll.
    showRows();
    scrollHeaderAway();
}

void ProductListViewController::showRows()
{
    footer_->setTitle(isImageModel_ ? "加载更多" : "正在加载");
    table_->setFooterView(loader_.hasMore() ? footer_ : nullptr);
    table_->reload();

    // However few the rows are, the header can leave.
    const double belowHeader = table_->contentSize().height() - table_->headerView()->height();
    // With a table 500 high, a header of 161 and a content of 400, there are 239 below the header
    // and the inset is 261. The furthest offset is then 400 + 261 - 500 = 161, just the header's
    // height. Longer lists get 0.
    table_->setContentInset({ 0, 0, 0, std::max(table_->height() - belowHeader, 0.0) });
}

// At first the shop types show for a moment.
void ProductListViewController::scrollHeaderAway()
{
    const double height = table_->headerView()->height();
    // With a header of 161 the first offset is 115, which leaves the bar of 46 in view, and two
    // seconds later the table moves on to 161. After a change it goes to 161 at once.
    table_->setContentOffset({ 0, lastChange_ ? height : height - OldListHeader::BarHeight });
    headerScroll_.stop();
    if (!lastChange_)
        headerScroll_.once(2, { this, [this, height] { table_->setContentOffset({ 0, height }, ui::Animated::Yes); } });
}

void ProductListViewController::scrollToTop()
{
    headerScroll_.stop();
    table_->setContentOffset({}, ui::Animated::Yes);
}

int ProductListViewController::numberOfRows(ui::TableView &, int)
{
    // In the plain list an empty result still has one row, which cellForRow fills with the message
    // that nothing was found.
    return isImageModel_ ? VLProductListCell::rowsFor(category_.products) : std::max<int>(category_.products.size(), 1);
}

double ProductListViewController::heightForRow(ui::TableView &, ui::IndexPath)
{
    if (category_.products.isEmpty())
        return table_->height() - VLSegmentController::Height;
    return isImageModel_ ? VLProductListCell::Height : SearchResultProductCell::Height;
}

Ref<ui::TableCell> ProductListViewController::cellForRow(ui::TableView &, ui::IndexPath path)
{
    if (isImageModel_) {
        const auto pair = table_->reuse<VLWishListCell>("pair"); // Its cards have no hearts.
        pair->updateView(category_.products, path.row, this);
        return pair;
    }
    if (category_.products.isEmpty()) {
        const auto blank = make<ui::TableCell>();
        blank->setBackground(Palette::clear);
        blank->setInteractive(false);
        const QRectF frame(0, 0, table_->width(), heightForRow(*table_, path));
        addLabel(blank->content(), frame, "没有符合的商品", 16, Palette::mid, Qt::AlignHCenter);
        return blank;
    }
    const auto row = table_->reuse<SearchResultProductCell>("row");
    row->setSelectionColor(Palette::page);
    row->show(*elementAt(category_.products, path.row));
    return row;
}

// What the customer does

void ProductListViewController::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    table_->deselectRow(path);
    // Among the image tiles a tap comes through productItemViewDidSelected instead. An empty list
    // is left out because its one row has no product behind it.
    if (!isImageModel_ && !category_.products.isEmpty())
        push(screens().product(elementAt(category_.products, path.row)->vl_id));
}

void ProductListViewController::productItemViewDidSelected(ProductItemView &tile)
{
    push(screens().product(tile.info()->vl_id));
}

void ProductListViewController::willBeginDragging(ui::ScrollView &)
{
    // Otherwise the timed scroll could move the table while the customer is dragging it.
    headerScroll_.stop();
    dismissAllPopTipViews();
}

void ProductListViewController::didEndDecelerating(ui::ScrollView &)
{
    // More is loaded once the lower edge is within the height of header and footer from the end.
    // With a table of 500, a header of 126, a footer of 44 and a content of 2000, that is past an
    // offset of 1330.
    const double reach = table_->height() + table_->headerView()->height() + footer_->height();
    if (table_->contentOffset().y() > table_->contentSize().height() - reach)
        loader_.loadMore();
}

void ProductListViewController::openHotKeyword(int index)
{
    addUserOperate(LogPage::CategoryProducts, LogEvent::HotKeyword);
    dismissAllPopTipViews();
    push(make<SearchResultViewController>(elementAt(category_.category_hot_keywords, index)->keywords));
}

void ProductListViewController::chooseShopType(ShopType type)
{
    addUserOperate(LogPage::CategoryProducts, LogEvent::ChooseShopType);
    hasPressedShopType_ = true;
    query_.choices.shop_type = type;
    reloadAfter(Change::Query);
}

void ProductListViewController::logSortBar() const
{
    addUserOperate(
        browserLevel_ == 3 ? LogPage::CategorySecondLevel : LogPage::CategoryThirdLevel, LogEvent::ChangeSorting);
}

void ProductListViewController::valueDidChange(const QString &sortCode)
{
    logSortBar();
    query_.strSortType = sortCode;
    reloadAfter(Change::Order);
}

void ProductListViewController::didPressBrand()
{
    logSortBar();
    if (brandDropDown_)
        return dismissAllPopTipViews();
    if (category_.brands.isEmpty())
        return VLToast::showToast("暂无品牌信息", 3);

    headerScroll_.stop();
    table_->setContentOffset(table_->contentOffset()); // The bar must stay where the brands hang from it.
    QStringList names;
    for (const auto &brand : category_.brands)
        names.append(brand->Name);
    QRectF frame = listArea_->bounds();
    // The bar's lower edge is converted into the coordinates of listArea_, where the panel is
    // added, so the brands start right below the bar wherever the table has scrolled.
    frame.setTop(sortBar_->convert(sortBar_->bounds(), listArea_.get()).bottom());
    brandDropDown_ = make<BrandDropDown>(frame, names, Action<int>(this, &ProductListViewController::chooseBrand),
        Action<>(this, &ProductListViewController::dismissAllPopTipViews));
    listArea_->add(brandDropDown_).setAlpha(0);
    ui::animate(0.1, [this] { brandDropDown_->setAlpha(1); });
}

void ProductListViewController::chooseBrand(int index)
{
    query_.choices.brandid = elementAt(category_.brands, index)->vl_id;
    reloadAfter(Change::Query);
}

void ProductListViewController::dismissAllPopTipViews()
{
    // The member is emptied first, so a second call does nothing. The local Ref holds the view
    // while it is being removed, which matters when the call comes from a tap on the view itself.
    if (const auto dropDown = std::exchange(brandDropDown_, nullptr))
        dropDown->removeFromSuperview();
}

void ProductListViewController::changeImageModel()
{
    if (browserLevel_ == 2 || browserLevel_ == 3) {
        addUserOperate(
            browserLevel_ == 2 ? LogPage::CategorySecondLevel : LogPage::CategoryThirdLevel, LogEvent::ChangeListMode);
    }
    dismissAllPopTipViews();
    isImageModel_ = !isImageModel_;
    // The mode counts as a change if there was none before, so the header leaves at once and not
    // after two seconds. An earlier change stays recorded. Nothing is loaded: the same products
    // are drawn in the other form.
    lastChange_ = lastChange_.value_or(Change::Query);
    const auto flip = isImageModel_ ? ui::Transition::FlipFromLeft : ui::Transition::FlipFromRight;
    ui::transition(*listArea_, flip, 1, [this] { reloadTableViewHeardView(); });
}

// The side panel

void ProductListViewController::btnClick()
{
    addUserOperate(LogPage::CategoryThirdLevel, LogEvent::OpenSidePanel);
    dismissAllPopTipViews();
    cateVC_->raise();
}

void ProductListViewController::reloadProductWithSelect(const FilterChoices &choices)
{
    cateVC_->hide();
    // The next answer then leaves the panel's categories as they are, though the list itself is
    // replaced.
    keepsPanelCategories_ = true;
    query_.choices = choices;
    reloadAfter(Change::Query);
}

void ProductListViewController::clearChoices(ParamObj &query) const
{
    // Just the cid is kept, so the sorting is dropped together with the choices.
    query = { query.cid };
}

void ProductListViewController::didClearChoices()
{
    // The clearing is tried on a copy, so that query_ stays untouched when the same first page is
    // already on its way.
    ParamObj cleared = query_;
    clearChoices(cleared);
    if (isUnderWay(cleared))
        return;
    keepsPanelCategories_ = true;
    query_ = cleared;
    reloadAfter(Change::Query);
}

void ProductListViewController::selectWcategoryId(const QString &categoryId)
{
    if (isUnderWay({ categoryId }))
        return;
    keepsPanelCategories_ = false;
    query_ = { categoryId };
    needsFilter_ = true;
    // A request still running is for the last category. It is cancelled before reloadAfter,
    // because requestPage asks for no filter while the service is busy.
    filterService_.cancelService();
    cateVC_->setFilter({}); // Its rows were those of the last category.
    reloadAfter(Change::Query);
}
