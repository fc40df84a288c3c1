/*
 * Shows a row of product tiles that scrolls sideways. Being put into a superview starts a request
 * for recommendations; if that fails, best-sellers are asked for, and either reply becomes a list
 * of Recommendation for configView. A tap on a tile opens the product and logs the tap.
 */
#include "cms/recommendations/guess_you_like_view.h"

#include "cms/recommendations/tile_view.h"
#include "core/logs/user_operate_log.h"
#include "core/support/money.h"
#include "kit/palette.h"
#include "shell/links/router.h"
#include "ui/views/label.h"

static constexpr int ProductCount = 10;
static constexpr QSizeF TileSize(70, 88);
static constexpr double TileGap = 5;

VLGuessYouLikeView::VLGuessYouLikeView(QRectF frame, LogPage pagenumber)
    : View(frame)
    , pagenumber_(pagenumber)
{
    setBackground(Palette::page);
    add(make<ui::Label>(QRectF(15, 0, 290, 18), "猜你喜欢", 12, Palette::dark));
    add(productScrollView_).setIndicators(false);
}

void VLGuessYouLikeView::refreshData()
{
    service_.cancelService();
    service_.listReco(1, ProductCount, { this, &VLGuessYouLikeView::RecoDataDidLoad });
}

void VLGuessYouLikeView::willMoveTo(View *superview)
{
    // There is no superview when the strip is being taken out, and then nothing is loaded.
    if (superview)
        refreshData();
}

void VLGuessYouLikeView::touchEnded(const ui::Touch &)
{
    // Lets a touch try again after a failed or empty load, but not while a request is running.
    if (productScrollView_->subviews().isEmpty() && !service_.isBusy())
        refreshData();
}

void VLGuessYouLikeView::RecoDataDidLoad(const Reco &reply)
{
    // Only an error brings in the best-sellers; a good reply without products leaves the strip
    // empty.
    if (reply.hasError)
        service_.listProductBestsellpage(1, ProductCount, { this, &VLGuessYouLikeView::ProductBestsellDidLoad });
    else
        configView(recommendationsIn(reply));
}

void VLGuessYouLikeView::ProductBestsellDidLoad(const ProductBestsell &reply)
{
    // If this fails too, the tiles already there stay.
    if (!reply.hasError)
        configView(recommendationsIn(reply));
}

void VLGuessYouLikeView::configView(const QList<Recommendation> &products)
{
    productScrollView_->removeSubviews();
    double x = 0;
    for (const Recommendation &product : products) {
        auto &tile = productScrollView_->add(make<CMSTileView>(QRectF({ x, 0 }, TileSize)));
        tile.imgView().setHeight(tile.width());
        tile.imgView().setBackground(Palette::page);
        tile.imgView().setImageURL(product.picture);
        tile.add(
            make<ui::Label>(QRectF(0, 75, 70, 13), " " + moneyText(product.price, Yuan::Spaced), 12, Palette::red));
        // The product is captured by value, as the list is gone by the time of a tap.
        tile.on(ui::Tapped, { this, [this, product] { open(product); } });
        x += TileSize.width() + TileGap;
    }
    // The last gap doesn't count: ten tiles give 10 * 75 - 5 = 745. With no products x - TileGap
    // is -5, hence the lower bound of 0.
    productScrollView_->setContentSize({ std::max(x - TileGap, 0.0), TileSize.height() });
}

void VLGuessYouLikeView::open(const Recommendation &product)
{
    VLUIUtils::showViewControllerByCMSlink("product://pid=" + product.productId, { .extraInfo = product.extraInfo });
    UserOperateLog::addUserOperate(pagenumber_, LogEvent::RecommendedProduct);
}
