/*
 * Shows recommended products as a grid that loads page by page, with a way back to the screen
 * above. loader_ calls requestPage() with a page number, and the reply comes to pageDidLoad(),
 * which tells the loader whether there is more and then adds the products. Two actions given to
 * the constructor lead back: one for a pull past the top, one for a tap on the grid's top button.
 */
#include "features/home/recommendations/product_recomment_view_controller.h"

#include "features/home/product_table.h"
#include "kit/labels/lined_labels.h"
#include "kit/overlays/empty_view.h"
#include "kit/palette.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"
#include "ui/controls/spinner.h"

static constexpr int PageSize = 20;
// Points past the top beyond which letting go leads back: an offset of -46 does, -45 doesn't.
static constexpr double ReturnPull = 45;

static void openProduct(const CommonProduct &product)
{
    VLUIUtils::actionForLinkURL(
        "product://pid=" + product.vl_id, {}, LogPage::HomeRecommendations, { .extraInfo = product.extraInfo() });
}

// The hint lies above it, where only a pull shows it.
static Ref<ui::View> makeHeader()
{
    const auto header = make<ui::View>(QRectF(0, 0, 320, 32));
    auto &hint = header->add(make<ui::Label>(QRectF(10, -32, 300, 22), "下拉回到首页", 12, Palette::mid));
    hint.setAlignment(Qt::AlignCenter);
    auto &caption = header->add(make<VLSpecialLabel>(QRectF(10, 10, 300, 22), "为你推荐", 13, Palette::mid));
    caption.setAlignment(Qt::AlignCenter);
    caption.setLineSize(0.5);
    return header;
}

// No cover: a pull must lead back meanwhile.
static Waiting spinnerBelowHeader(ui::TableView &table)
{
    return { [&table](ui::View &) {
        const auto spinner = make<ui::Spinner>(QRectF(0, 0, 320, 50));
        spinner->start();
        table.setFooterView(spinner);
        // Undoes the waiting: the spinner leaves the footer.
        return Action<>(&table, [&table] { table.setFooterView(nullptr); });
    } };
}

ProductRecommentViewController::ProductRecommentViewController(Action<> pulledDown, Action<> topTapped)
    : pulledDown_(std::move(pulledDown))
    , products_(make<ProductTable>(ProductTable::ViewType::Grid, Action<const CommonProduct &>(this, openProduct)))
{
    products_->topButton().on(ui::Tapped, { this, [topTapped] { topTapped(); } });
}

ProductRecommentViewController::~ProductRecommentViewController() = default;

void ProductRecommentViewController::scrollToTop()
{
    products_->tableView().setContentOffset({}, ui::Animated::Yes);
}

void ProductRecommentViewController::viewDidLoad()
{
    ui::TableView &table = products_->tableView();
    table.setHeaderView(makeHeader());
    // Even a list shorter than the screen must give way to a pull, or it would offer no pull back
    // to the page above.
    table.setAlwaysBounces(Qt::Vertical);
    table.setDelegate(this);
    fillWith(view(), products_);

    // Covers lie on the table alone: the button above it stays as a way back.
    loader_.setUp(table, { .waiting = spinnerBelowHeader(table), .login = LoaderOptions::Login::Never });
    loader_.loadMoreAtEndOf(table);
    loader_.load();
}

void ProductRecommentViewController::didEndDragging(ui::ScrollView &table, bool)
{
    if (table.contentOffset().y() < -ReturnPull)
        pulledDown_();
}

void ProductRecommentViewController::requestPage(int page)
{
    service_.requestForAdsInHomePage(
        { page, PageSize }, loader_.expect(this, &ProductRecommentViewController::pageDidLoad));
}

void ProductRecommentViewController::pageDidLoad(const VLADList &reply)
{
    // Fewer than 20 products mean the last page; after exactly 40, a third reply with none ends
    // it. This comes before append(), as the footer is made from the loader.
    loader_.setAllLoaded(reply.products.size() < PageSize);
    products_->append(reply.products, listFooter(loader_));
    // Asked of the whole list, so an empty later page doesn't bring up the empty view.
    if (products_->isEmpty())
        VLEmptyView::showFromView(products_->tableView(), "search_emptyResult_flag", "暂时没有推荐的商品");
}
