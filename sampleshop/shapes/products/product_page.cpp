/*
 * Puts together the page of one product. productPageShape starts with what each product has, its
 * information and two lists of companions, and then adds parts for a merchant, a promotion,
 * variants or a publication only where they apply. The item chosen decides the pictures, while
 * ids, prices and stock are those of the product as a whole.
 */
#include "sampleshop/shapes/products/product_page.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/catalogue/covers.h"
#include "sampleshop/catalogue/dice.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/products/product.h"
#include "sampleshop/shapes/products/product_offer.h"
#include "sampleshop/shapes/publication.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

constexpr int CompanionCount = 8;
constexpr int OutletType = 88;

// The numbers go out as "support_seven_days", so they are part of the reply and must not be
// renumbered.
enum class Returns { Refused = 0, Accepted = 1, Unmentioned = 2 };

QList<const Product *> companionsOf(const World &world, const Product &product, const char *purpose, int count)
{
    QList<const Product *> others = catalogue().productsIn(product.category->top());
    // The product itself is known by its address, so the caller must pass the catalogue's own
    // object and not a copy.
    others.removeIf([&](const Product *other) { return other == &product || other->isEbook(); });
    QList<const Product *> chosen;
    // Each product drawn leaves the list, in stock or not. So none is chosen twice, and the loop
    // ends even when fewer than count are in stock; the result is then shorter.
    for (Dice dice(product.id, purpose); chosen.size() < count && !others.isEmpty();) {
        if (const Product *other = others.takeAt(dice.between(0, others.size() - 1)); world.stock(*other) > 0)
            chosen.append(other);
    }
    return chosen;
}

static Json picturesShape(Viewer viewer, const Item &item, const QString &size)
{
    // The viewer is passed by value, so this size does not reach the caller's other pictures.
    viewer.pictureSize = size;
    Json pictures = Json::array();
    for (int view = 1; view <= Covers::ViewCount; ++view)
        pictures.push_back(viewer.picture(item, view));
    return pictures;
}

static Json categoryLevelShape(const Category *category)
{
    return { { "category_id", idText(category->id) }, { "path_name", category->name },
        { "category_path", category->path } };
}

static Json categoryInfoShape(const Category &category)
{
    Json shape = categoryLevelShape(&category);
    // Names the top category first, then the product's own.
    shape["full_categorys"] = listOf(QList { &category.top(), &category }, categoryLevelShape);
    return shape;
}

static Returns returnsOf(const Product &product)
{
    if (product.isEbook())
        return Returns::Unmentioned;
    // Food is told by its top category, baby milk by its own key. Ebooks have left above, whatever
    // their category.
    const bool isEaten = product.category->top().key == "food" || product.category->key == "baby-milk";
    return isEaten ? Returns::Refused : Returns::Accepted;
}

static Json productInfoShape(const Viewer &viewer, const Item &item)
{
    const Product &product = *item.product;
    const Ratings ratings = viewer.world.ratings(product);
    // Both ids are that of the product, even when the item is one of its variants; variantsShape
    // gives the ids of the items.
    Json shape {
        { "product_id", idText(product.id) },
        { "main_product_id", idText(product.id) },
        { "product_name", product.name },
        { "brand", product.brand->name },
        { "abstract", product.description().join("") },
        { "product_type", product.isOutlet ? OutletType : 0 },
        { "img_path", viewer.picture(item) },
        { "images", picturesShape(viewer, item, "w") },
        { "images_big", picturesShape(viewer, item, "e") },
        { "share_url", viewer.root + "/m/product.php?pid=" + idText(product.id) },
        { "category_id", idText(product.category->id) },
        { "category_info", categoryInfoShape(*product.category) },
        { "shop_id", idText(product.seller->id) },
        { "template_id", idText(product.seller->id) },
        { "stars", starsShape(ratings) },
        { "total_review_count", ratings.count() },
        { "comm_info", { { "total_review_count", ratings.count() } } },
        { "collection_num", product.wished },
        { "stock_info", stockShape(viewer, product) },
        { "pre_sale", int(product.isPresale) },
        { "is_pub_product", int(product.isPublication()) },
        { "is_ebook", int(product.isEbook()) },
        { "has_ebook", int(product.ebook != 0) },
        { "is_yb_product", 0 },
        { "is_show_arrive", int(!product.isEbook()) },
        { "is_support_mobile_buying", 1 },
        { "support_seven_days", int(returnsOf(product)) },
    };
    // Merged into the same object instead of nested, so a key that offerShape also uses would
    // replace the one above.
    shape.update(offerShape(viewer, product));
    if (product.isPublication())
        shape.update(publicationShape(viewer, product));
    // Reckoned anew for each reply: asked on the 5th, it names 10:00 on the 8th.
    if (product.isOutlet) // The outlet's round is always about to end.
        shape["outlets"] = { { "end_time", dateText(viewer.world.now() + 3 * Day) + " 10:00:00" } };
    return shape;
}

static Json shopInfoShape(const Seller &seller)
{
    return { { "shop_id", idText(seller.id) }, { "shop_name", seller.name }, { "location", seller.city },
        { "area", "所在地：" + seller.city }, { "delivery_address", seller.city }, { "promo_msg", seller.about } };
}

Json productPageShape(const Viewer &viewer, const Item &item)
{
    const Product &product = *item.product;
    // The purpose goes into the dice along with the product's id, so each of the two lists has a
    // draw of its own.
    const auto companions = [&](const char *purpose) {
        return productShapes(viewer, companionsOf(viewer.world, product, purpose, CompanionCount));
    };
    Json page {
        { "product_info_new", productInfoShape(viewer, item) },
        { "also_buys", { { "products", companions("also bought") } } },
        { "also_views", companions("also viewed") },
    };
    // The shop itself is a seller as well, but has no merchant's details to show.
    if (product.seller->id != Seller::Own)
        page["shop_info"] = shopInfoShape(*product.seller);
    // Null says that no merchant's promotion was found; the key is then left out instead of sent
    // as null.
    if (const Json promotion = shopPromotionShape(viewer, product); !promotion.is_null())
        page["shop_promo"] = promotion;
    // Without variants there is nothing to choose, and the page has no "product_attr".
    if (!product.variants.isEmpty())
        page["product_attr"] = variantsShape(viewer, product);
    if (product.isPublication())
        page["product_desc"] = blurbsShape(viewer, product);
    return page;
}

}
