#include "features/cart/promotions/promotion_lists.h"

#include "core/images/image_view.h"
#include "core/support/data.h"
#include "kit/products/price_text.h"
#include "kit/refreshing/load_more.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "services/trade/cart_service.h"
#include "shell/links/router.h"
#include "shell/loading/loader.h"
#include "ui/controls/spinner.h"
#include "ui/tables/table_view.h"
#include "ui/views/image_view.h"

namespace {

constexpr int PageSize = 10;

class PromoProductCell : public ui::TableCell {
public:
    static constexpr double Height = 88;

    PromoProductCell()
    {
        content().add(picture_).setFit(ui::ImageView::Whole);
        content().add(name_).setLines(0);
        content().add(price_);
        UIFactory::addLine(*this, Height);
    }

    void setPromoProduct(const PromoProduct &product, const QString &price)
    {
        picture_->setImageURL(product.image_url);
        name_->setText(product.product_name);
        price_->setText(price);
    }

private:
    const Ref<VLImageView> picture_ = make<VLImageView>(QRectF(10, 12, 64, 64));
    const Ref<ui::Label> name_ = make<ui::Label>(QRectF(84, 7, 226, 46), "", 14, Palette::ink);
    const Ref<ui::Label> price_ = make<ui::Label>(QRectF(84, 55, 224, 21), "", 14, Palette::red);
};

// The last row, while there are further pages.
struct LoadMoreRow {
    Ref<ui::TableCell> cell;
    std::function<void(bool)> showLoading;
};

LoadMoreRow plainLoadMoreRow()
{
    const auto cell = make<LoadMoreCell>();
    return { cell, [cell](bool isLoading) { isLoading ? cell->showLoadingStatus() : cell->showEndLoadingStatus(); } };
}

LoadMoreRow spinningLoadMoreRow()
{
    const auto cell = make<ui::TableCell>();
    const auto spinner = make<ui::Spinner>(QRectF(34, 34, 20, 20));
    const auto label = make<ui::Label>(QRectF(80, 32, 160, 20), "", ui::bold(16), Palette::mid);
    cell->content().add(spinner);
    cell->content().add(label).setAlignment(Qt::AlignCenter);
    const auto showLoading = [spinner, label](bool isLoading) {
        label->setText(isLoading ? "正在加载" : "加载更多");
        isLoading ? spinner->start() : spinner->stop();
    };
    return { cell, showLoading };
}

// Fills a screen, and loads the next page when it is pulled beyond its end.
class PromotionTable : public ui::TableView, public ui::TableDataSource, public ui::ScrollDelegate {
public:
    struct Options {
        QString promotionId;
        QString (*priceOf)(const PromoProduct &);
        LoadMoreRow loadMoreRow;
        bool tapLoadsMore = false;
        QString sourceID = {}; // For the log of taps.
        LogPage logPage = LogPage::None;
    };

    PromotionTable(ui::ViewController &screen, const Options &options);

private:
    void getProductList(int page);
    void getListDidLoad(const PromoProductList &reply);
    bool isLoadMore(ui::IndexPath path) const { return path.row >= products_.size(); }

    int numberOfRows(TableView &, int) override { return products_.size() + loader_.hasMore(); }
    double heightForRow(TableView &, ui::IndexPath) override { return PromoProductCell::Height; }
    Ref<ui::TableCell> cellForRow(TableView &, ui::IndexPath path) override;
    void didSelectRow(TableView &, ui::IndexPath path) override;
    void willBeginDecelerating(ScrollView &) override;

    const Options options_;
    const Action<const QString &> setTitle_;
    Records<PromoProduct> products_;
    VLCartService service_;
    Loader loader_ { this, &PromotionTable::getProductList };
};

PromotionTable::PromotionTable(ui::ViewController &screen, const Options &options)
    : TableView(screen.view().bounds())
    , options_(options)
    , setTitle_(&screen, &ui::ViewController::setTitle)
{
    setResizing(ui::FlexibleSize);
    setBackground(Palette::page);
    setSeparatorColor(Palette::clear);
    setDataSource(this);
    setDelegate(this);
    options_.loadMoreRow.cell->setBackground(Palette::clear);
    loader_.setUp({ .toast = LoaderOptions::Toast::Always,
        .didChange = { this, [this] { options_.loadMoreRow.showLoading(loader_.isLoading()); } } });
    loader_.load();
}

void PromotionTable::getProductList(int page)
{
    service_.getPromoProductListByPromoID(
        options_.promotionId, page, PageSize, loader_.expect(this, &PromotionTable::getListDidLoad));
}

void PromotionTable::getListDidLoad(const PromoProductList &reply)
{
    products_ += reply.productsArray;
    loader_.setPageCount(integerOf(reply.pageInfo->pages_num));
    setTitle_(reply.promoDetail->promotion_name);
    reload();
}

Ref<ui::TableCell> PromotionTable::cellForRow(TableView &, ui::IndexPath path)
{
    if (isLoadMore(path))
        return options_.loadMoreRow.cell;
    const PromoProduct &product = *products_[path.row];
    const auto cell = reuse<PromoProductCell>("product");
    cell->setPromoProduct(product, options_.priceOf(product));
    return cell;
}

void PromotionTable::didSelectRow(TableView &, ui::IndexPath path)
{
    deselectRow(path);
    if (!isLoadMore(path)) {
        const QString link = "product://pid=" + products_[path.row]->product_id;
        VLUIUtils::actionForLinkURL(link, options_.sourceID, options_.logPage);
    } else if (options_.tapLoadsMore) {
        loader_.loadMore();
    }
}

void PromotionTable::willBeginDecelerating(ScrollView &)
{
    if (contentOffset().y() > contentSize().height() - height())
        loader_.loadMore();
}

}

PromoProductListController::PromoProductListController(const QString &promotionId)
    : promotionId_(promotionId)
{
}

void PromoProductListController::viewDidLoad()
{
    const auto priceOf = [](const PromoProduct &product) { return priceText(product.sale_price, product.rangePrice); };
    view().add(make<PromotionTable>(*this, PromotionTable::Options { promotionId_, priceOf, spinningLoadMoreRow() }));
}

NormalPromotionViewController::NormalPromotionViewController(const QString &promotionId, const QString &productId)
    : promotionId_(promotionId)
    , productId_(productId)
{
    setHidesTabBarWhenViewWillAppear(*this);
}

void NormalPromotionViewController::viewDidLoad()
{
    const auto priceOf = [](const PromoProduct &product) {
        return VLFunction::checkStringValid(product.sale_price) ? spacedPriceText(product.sale_price) : QString();
    };
    view().add(make<PromotionTable>(*this,
        PromotionTable::Options { .promotionId = promotionId_,
            .priceOf = priceOf,
            .loadMoreRow = plainLoadMoreRow(),
            .tapLoadsMore = true,
            .sourceID = productId_,
            .logPage = LogPage::Product }));
}
