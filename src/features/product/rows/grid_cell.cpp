/*
 * Lays out one recommendation as a two-column grid. The constructor trims the product list and
 * settles the row's height from what is left, so the height is known before a single tile exists.
 * The tiles are built later, in display(), from the same trimmed list. A tap on a tile comes back
 * through the delegate and leaves as a product link that also carries the page's own product id.
 */
#include "features/product/rows/grid_cell.h"

#include "features/product/product_marks.h"
#include "shell/links/router.h"

static constexpr double HeadHeight = 47;
static constexpr double GridLineHeight = 215;
static constexpr double FootHeight = 10;

QString GridCell::headingOf(RowKind kind)
{
    return kind == RowKind::AlsoBuy ? "猜你喜欢" : kind == RowKind::BookHotSale ? "热卖商品" : "同类图书排行榜";
}

GridCell::GridCell(RowKind kind, const ProductPageContent &page)
    : kind_(kind)
    , mainProductId_(page.info().product_id)
    , products_(kind == RowKind::AlsoBuy     ? page.alsoBought
              : kind == RowKind::BookHotSale ? page.hotBooks
                                             : page.sameKindBooks)
{
    // Only whole lines, except that a book's page shows even a single product.
    const bool isOfBook = isAnyBook(page.product);
    const qsizetype most = isOfBook ? 4 : 8;
    // On a page that isn't a book's, 7 products become 6 and a single one becomes none; on a
    // book's page 5 become 4, while 1 stays.
    if (products_.size() > 1 || !isOfBook)
        products_.resize(std::min(most, products_.size() / 2 * 2));
    if (products_.isEmpty()) {
        setHeight(0);
        return;
    }
    const bool hasFoot = isOfBook || products_.size() == most;
    // Lines are rounded up for the sake of a book's single product: (1 + 1) / 2 is 1 line, so the
    // row is 47 + 215 + 10 = 272 high.
    setHeight(HeadHeight + (products_.size() + 1) / 2 * GridLineHeight + (hasFoot ? FootHeight : 0));

    addText(headingOf(kind), { Margin, Middle }, ui::bold(15));
    if (kind != RowKind::BookHotSale)
        content().add(make<ui::ImageView>(QRectF(width() - Margin - 7, Middle - 6.5, 7, 13), "cart_arrow"));
}

void GridCell::display()
{
    ui::View &ground = content().add(make<ui::View>(bounds().adjusted(0, StandardHeight, 0, 0)));
    ground.setBackground(Palette::gridGround);
    for (int index = 0; index < products_.size(); ++index) {
        // Relative to the ground below the heading: index 3 stands in the right column of the
        // second line, at (165, 221).
        const QPointF origin(index % 2 ? 165 : 10, 6 + index / 2 * GridLineHeight);
        ProductItemView &tile = ground.add(make<ProductItemView>(origin, ProductItemView::Style::WishList));
        tile.setInfo(products_[index]);
        tile.setDelegate(this);
        if (kind_ == RowKind::SameKindBooks)
            tile.add(make<RankBadge>()).setRank(index + 1);
    }
}

void GridCell::productItemViewDidSelected(ProductItemView &tile)
{
    const LinkData data { .logOthers = kind_ == RowKind::SameKindBooks ? "area=samebang" : "area=alsobuy",
        .extraInfo = tile.info()->extraInfo() };
    VLUIUtils::actionForLinkURL("product://pid=" + tile.info()->vl_id, mainProductId_, LogPage::Product, data);
}
