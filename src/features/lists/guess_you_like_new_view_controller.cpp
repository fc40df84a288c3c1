/*
 * Fills a horizontal strip with product tiles. Recommendations are asked for first, and best
 * sellers only if that reply has no products. Both replies end in addProduct, which places a tile
 * after those already there and makes the view visible, so with two empty replies it stays hidden.
 */
#include "features/lists/guess_you_like_new_view_controller.h"

#include "core/images/image_view.h"
#include "kit/palette.h"
#include "kit/products/price_text.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"
#include "ui/controls/control.h"
#include "ui/views/label.h"

static constexpr int ProductCount = 10;
static constexpr double Gap = 10;
static constexpr double PictureSide = 86;

void GuessYouLikeNewViewController::viewDidLoad()
{
    view().setHeight(Height);
    view().setBackground(Palette::white);
    view().setHidden(true);
    addBox(view(), { 10, 10, 3, 14 }, Palette::red);
    view().add(make<ui::Label>(QRectF(18, 7, 200, 20), "猜你喜欢", ui::bold(15), Palette::ink));
    view().add(strip_).setIndicators(false);
    // The count comes second here but first in listBestsell.
    service_.listReco(1, ProductCount, { this, &GuessYouLikeNewViewController::recommendationsDidLoad });
}

void GuessYouLikeNewViewController::recommendationsDidLoad(const Reco &reply)
{
    // The loop below then has nothing to add, so the two kinds never mix.
    if (reply.products.isEmpty())
        service_.listBestsell(ProductCount, 1, { this, &GuessYouLikeNewViewController::bestSellersDidLoad });
    for (const auto &product : reply.products)
        addProduct(product->vl_id, product->img_url, product->name, priceText(product->price, product->rangePrice));
}

void GuessYouLikeNewViewController::bestSellersDidLoad(const ProductRanks &reply)
{
    for (const auto &product : reply.list)
        addProduct(product->pid, product->img_url, product->name, priceText(product->vlprice, product->rangePrice));
}

void GuessYouLikeNewViewController::addProduct(
    const QString &id, const QString &picture, const QString &name, const QString &price)
{
    // The number of tiles gives the place: the first lies at 10, the third at 10 + 2 * 96 = 202.
    // This holds only while the strip contains nothing but tiles.
    const double x = Gap + strip_->subviews().size() * (PictureSide + Gap);
    auto &tile = strip_->add(make<ui::Control>(QRectF(x, 0, PictureSide, strip_->height())));
    tile.add(make<VLImageView>(QRectF(0, 0, PictureSide, PictureSide))).setImageURL(picture);
    tile.add(make<ui::Label>(QRectF(0, 89, PictureSide, 27), name, 11, Palette::ink)).setLines(2);
    tile.add(make<ui::Label>(QRectF(0, 117, PictureSide, 16), price, 12, Palette::red)).setSmallestFont(9);
    tile.on(ui::Tapped, { this, [id] { VLUIUtils::actionForLinkURL("product://pid=" + id); } });
    // Grows with each tile; ten of them end at 960 and make the content 970 wide.
    strip_->setContentSize({ tile.frame().right() + Gap, strip_->height() });
    view().setHidden(false);
}
