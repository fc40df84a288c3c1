/*
 * Writes a product as an entry of a list, in a long form and a short one with other keys. Both
 * take their prices from the viewer's quote, so the same product can read differently for another
 * viewer. Parts that depend on the product, such as a price range or the data of a publication,
 * are added afterwards and are otherwise left out.
 */
#include "sampleshop/shapes/products/product.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

Json starsShape(const Ratings &ratings)
{
    // The cast cuts off the fraction, and whatever is cut off shows as a half star: 4.3 gives 4
    // and a half, 4.0 just 4.
    const int full = int(ratings.score());
    return { { "full_star", full }, { "has_half_star", int(ratings.score() > full) } };
}

QString discountText(const Quote &quote)
{
    return QString::number(quote.discount(), 'f', 1);
}

void addPriceRange(Json &shape, const Viewer &viewer, const Item &item)
{
    QList<Fen> prices;
    // There must be at least one choice, as minmax has no answer for an empty list. A single one
    // gives equal ends, and so no range.
    for (const Item &choice : item.choices())
        prices.append(viewer.quote(choice).pay());
    if (const auto [least, most] = std::ranges::minmax(prices); least != most)
        shape["range_price"] = { { "minSalePrice", yuanText(least) }, { "maxSalePrice", yuanText(most) } };
}

static void addPublication(Json &shape, const Viewer &viewer, const Product &product)
{
    shape["authorname"] = product.author;
    shape["publisher"] = product.brand->name;
    shape["is_has_ebook"] = int(product.ebook != 0);
    shape["show_ebook_flag"] = int(product.ebook != 0);
    // An ebook names itself, another publication its electronic edition. So an ebook has these two
    // keys even where its flags above are 0.
    if (const Id ebook = product.isEbook() ? product.id : product.ebook) {
        shape["ebook_product_id"] = idText(ebook);
        shape["ebook_vl_price"] = yuanText(viewer.quote(catalogue().item(ebook)).pay());
    }
}

// The words in the corner of a product's picture.
static QString badgeOf(const Product &product, const Quote &quote)
{
    // The order of the cases is their rank: a product in a timed sale that is also from the outlet
    // shows the timed sale.
    if (quote.timedSale)
        return "限时 " + discountText(quote) + " 折";
    if (product.isOutlet)
        return "清仓 " + discountText(quote) + " 折";
    if (quote.phone)
        return "手机专享";
    return product.isPresale ? "预售" : "";
}

Json productShape(const Viewer &viewer, const Item &item)
{
    const Product &product = *item.product;
    // Quoted once for the whole entry, so that price, discount and badge agree.
    const Quote quote = viewer.quote(item);
    const Ratings ratings = viewer.world.ratings(product);
    const QList<const Promotion *> promotions = viewer.world.promotionsOf(product);
    Json shape {
        { "id", idText(item.id()) },
        { "name", product.name },
        { "image_url", viewer.picture(item) },
        { "price", yuanText(quote.pay()) },
        { "original_price", yuanText(quote.list) },
        { "market_price", yuanText(quote.list) },
        { "mobile_exclusive_price", quote.phone ? yuanText(quote.phone) : "0" },
        { "is_phone_price", int(quote.phone != 0) },
        { "discount", discountText(quote) },
        { "discount_icon_title", badgeOf(product, quote) },
        { "promotype", promotions.isEmpty() ? 0 : int(promotions.first()->type) },
        { "stock", int(viewer.world.stock(item) > 0) },
        { "pre_sale", int(product.isPresale) },
        { "score", ratings.score() },
        { "stars", starsShape(ratings) },
        { "total_review_count", ratings.count() },
        { "shop_id", idText(product.seller->id) },
        { "show_velorasale", int(product.seller->id == Seller::Own) },
        { "category_id", idText(product.category->id) },
        { "category_path", product.category->path },
        { "is_ebook", int(product.isEbook()) },
        { "fav_cnt", product.wished },
        { "is_wished", int(viewer.customer && viewer.customer->wishesFor(product.id)) },
    };
    addPriceRange(shape, viewer, item);
    if (product.isPublication())
        addPublication(shape, viewer, product);
    return shape;
}

Json productShapes(const Viewer &viewer, const QList<const Product *> &products)
{
    // Each product is turned into an item here, without a variant being chosen by the caller.
    return listOf(products, [&](const Product *product) { return productShape(viewer, *product); });
}

// What is to be paid is called "sale_price" here and "price" in the long form; "original_price" is
// the list price in both.
Json shortProductShape(const Viewer &viewer, const Item &item)
{
    const Quote quote = viewer.quote(item);
    Json shape {
        { "product_id", idText(item.id()) },
        { "product_name", item.product->name },
        { "image_url", viewer.picture(item) },
        { "sale_price", yuanText(quote.pay()) },
        { "original_price", yuanText(quote.list) },
    };
    addPriceRange(shape, viewer, item);
    return shape;
}

}
