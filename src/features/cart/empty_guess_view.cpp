#include "features/cart/empty_guess_view.h"

#include "cms/recommendations/tile_view.h"
#include "kit/overlays/empty_view.h"
#include "kit/overlays/overlay.h"
#include "kit/palette.h"
#include "kit/products/price_text.h"
#include "shell/links/router.h"
#include "ui/views/label.h"

static constexpr double TileGap = 10;
static constexpr double TileTextsHeight = 54;

ADGuessYouLike::ADGuessYouLike(QRectF frame)
    : View(frame)
{
    setBackground(Palette::page);
    add(make<ui::Label>(QRectF(15, 0, 290, 18), "猜你喜欢", 12, Palette::dark));
    add(scrollView_).setIndicators(false);
    adsService_.requestForAdsInGuessYouLike(
        { .page = 1, .pageSize = 10 }, { this, &ADGuessYouLike::GuessYouLikeDidLoad });
}

void ADGuessYouLike::GuessYouLikeDidLoad(const VLADList &reply)
{
    if (reply.hasError || reply.products.isEmpty())
        return removeFromSuperview();
    productList_ = reply.products;
    showTiles();
}

void ADGuessYouLike::setProductNumber(int number)
{
    constexpr int Most = 6; // Narrower tiles have no room for a price.
    productNumber_ = number > 0 ? std::min(number, Most) : UsualProductNumber;
    showTiles();
}

void ADGuessYouLike::showTiles()
{
    const double side = (scrollView_->width() + TileGap) / productNumber_ - TileGap;
    scrollView_->removeSubviews();
    double x = 0;
    for (const auto &product : std::as_const(productList_)) {
        addTile(*product, x, side);
        x += side + TileGap;
    }
    scrollView_->setContentSize({ std::max(x - TileGap, 0.0), side + TileTextsHeight });
}

void ADGuessYouLike::addTile(const CommonProduct &product, double x, double side)
{
    auto &tile = scrollView_->add(make<CMSTileView>(QRectF(x, 0, side, side + TileTextsHeight)));
    tile.imgView().setHeight(side);
    tile.imgView().setBackground(Palette::page);
    tile.imgView().setImageURL(product.img_url);
    if (product.is_phone_price == "1")
        tile.add(make<ui::ImageView>(QRectF(0, side - 18, 56, 18), "zhuanxiang"));
    tile.add(make<ui::Label>(QRectF(0, side + 5, side, 30), product.name, 12, Palette::ink)).setLines(2);
    tile.add(make<ui::Label>(QRectF(0, side + 35, side, 15), " " + spacedPriceText(product.price), 12, Palette::red));

    const auto open = [id = product.vl_id, advert = product.extraInfo()] {
        VLUIUtils::actionForLinkURL("product://pid=" + id, { .extraInfo = advert });
    };
    tile.on(ui::Tapped, { this, open });
}

// One that is fading away doesn't count.
static Ref<VLEmptyGuessView> shownOn(const ui::View &host)
{
    const auto all = overlaysOn<VLEmptyGuessView>(host);
    return !all.isEmpty() && all.last()->alpha() > 0 ? all.last() : nullptr;
}

void VLEmptyGuessView::showFromView(
    View &host, const ui::Image &image, const QString &message, const Choice &left, const Choice &right)
{
    if (shownOn(host))
        return;
    auto &view = host.add(make<VLEmptyGuessView>(host.bounds()));
    const double stripY = view.height() - ADGuessYouLike::Height;

    auto &contentView = view.add(make<View>(QRectF(0, 0, view.width(), stripY)));
    contentView.setResizing(ui::FlexibleSize);
    VLEmptyView::showFromView(contentView, image, message, left, right);

    auto &guessView = view.add(make<ADGuessYouLike>(QRectF(0, stripY, view.width(), ADGuessYouLike::Height)));
    guessView.setResizing(ui::FlexibleTop | ui::FlexibleWidth);
    fadeIn(guessView);
}

void VLEmptyGuessView::closeFromView(View &host)
{
    if (const auto view = shownOn(host))
        fadeAway(*view);
}
