/*
 * Turns pages of ranked products into one growing table. viewDidLoad starts the loader, which
 * calls the subclass's requestPage; the reply comes back through expectRanks or expectChart. The
 * two differ in the shape of the reply and in how the loader learns where the list ends. Both
 * paths finish in append, which replaces or lengthens the products and reloads the table.
 */
#include "features/sales/ranks/rank_lists.h"

#include "features/sales/ranks/rank_cells.h"
#include "kit/overlays/empty_view.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"

static Shared<CommonProduct> productOfRank(const BangTopListItem &item)
{
    CommonProduct product;
    product.vl_id = item.pid;
    product.name = item.name;
    product.img_url = item.img_url.isEmpty() ? item.image_url : item.img_url;
    product.price = item.vlprice;
    product.rangePrice = item.rangePrice;
    product.total_review_count = item.totalreview;

    // Rounds to half stars: a score of 4.3 doubles to 8.6 and rounds to 9, which makes 4 full
    // stars and a half one. Scores outside 0 to 5 are held to that range first.
    const int halfStars = qRound(2 * std::clamp(realOf(item.score), 0.0, 5.0));
    product.stars = Shared<CommonStar>::create();
    product.stars.edit().full_star = QString::number(halfStars / 2);
    product.stars.edit().has_half_star = QString::number(halfStars % 2);
    return Shared<CommonProduct>::create(product);
}

RankListController::RankListController(const QString &title)
{
    setTitle(title);
}

void RankListController::viewDidLoad()
{
    fillWith(view(), table_);
    table_->setDataSource(this);
    table_->setSeparatorColor(Palette::clear);
    loader_.loadMoreAtEndOf(*table_);
    loader_.load();
}

Action<const ProductRanks &> RankListController::expectRanks()
{
    return loader_.expect(this, &RankListController::ranksDidLoad);
}

Action<const Bang2nd &> RankListController::expectChart()
{
    return loader_.expect(this, &RankListController::chartDidLoad);
}

void RankListController::ranksDidLoad(const ProductRanks &reply)
{
    Records<CommonProduct> products;
    for (const Shared<BangTopListItem> &item : reply.list)
        products.append(productOfRank(*item));
    // An empty page sets the count to 0, whatever pageInfo claims. This comes before append, which
    // asks the loader for its footer.
    loader_.setPageCount(products.isEmpty() ? 0 : integerOf(reply.pageInfo->page_total));
    append(products);
}

// It doesn't say how many pages there are.
void RankListController::chartDidLoad(const Bang2nd &reply)
{
    // An empty page is the only sign of the end, so it takes one request past the last filled page
    // to learn it.
    loader_.setAllLoaded(reply.list.isEmpty());
    append(reply.list);
}

void RankListController::append(const Records<CommonProduct> &products)
{
    // The first page replaces what an earlier load left; later ones go at the end, which keeps the
    // order of places.
    products_ = loader_.isFirstPage() ? products : products_ + products;
    table_->setFooterView(loader_.moreFooter());
    table_->reload();
    if (products_.isEmpty())
        VLEmptyView::showFromView(view(), "search_emptyResult_flag", "榜单还没有揭晓");
}

double RankListController::heightForRow(ui::TableView &, ui::IndexPath)
{
    return RankedProductCell::Height;
}

Ref<ui::TableCell> RankListController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<RankedProductCell>("product");
    // Rows run on across pages: with 20 products to a page, the first of page 2 is row 20 and
    // shows place 21.
    cell->show(*products_[path.row], path.row + 1);
    return cell;
}

void RankListController::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    VLUIUtils::actionForLinkURL("product://pid=" + products_[path.row]->vl_id);
}

ListBestSellController::ListBestSellController()
    : RankListController("畅销榜")
{
}

ListNewHotController::ListNewHotController()
    : RankListController("新书榜")
{
}

List5ViewController::List5ViewController()
    : RankListController("五星榜")
{
}

VLBangSecondViewController::VLBangSecondViewController(const QString &type, const QString &title)
    : RankListController(title)
    , type_(type)
{
}
