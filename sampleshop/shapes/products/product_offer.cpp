/*
 * Builds the parts of a product's page that tell prices, promotions, stock and variants. Product
 * and variants share pricesShape, which takes the names of the keys from a PriceNames, so one set
 * of rules serves both. Promotions are divided by who runs them: offerShape lists those of the
 * shop itself, shopPromotionShape gives the first of a merchant. variantsShape puts the variants
 * together with tables of which colour goes with which size.
 */
#include "sampleshop/shapes/products/product_offer.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/products/product.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

namespace {

// Member prices are listed for levels 1 to this one; level 0 stands for a viewer who is not logged
// in.
constexpr int MemberLevels = 3;

// What product and variants call their prices.
struct PriceNames {
    const char *list;
    const char *usual;
    const char *timed;
};
constexpr PriceNames ProductPrices { "original_price", "sale_price", "bd_promo_price" };
constexpr PriceNames VariantPrices { "OriginalPrice", "salePrice", "promoPrice" };
constexpr char PhonePrice[] = "item_mobile_exclusive_price";

// What the viewer pays without a timed sale, and elsewhere than on the phone.
Fen usualPrice(const Viewer &viewer, const Item &item)
{
    // The empty last argument leaves timed sales out, and the member price is taken instead of
    // what pay() would give.
    return Pricing::quote(item, viewer.customer ? viewer.customer->level : 0, {}).member;
}

// The one that "show_price_name" names is what the cart will charge.
Json pricesShape(const Viewer &viewer, const Item &item, const PriceNames &names)
{
    const Quote quote = viewer.quote(item);
    Json shape {
        { "show_price_name", names.usual },
        { names.list, yuanText(quote.list) },
        { names.usual, yuanText(usualPrice(viewer, item)) },
        { "discount", discountText(quote) },
    };
    // Adds a price and makes it the one to show, so the last call decides.
    const auto show = [&](const char *name, Fen price) {
        shape["show_price_name"] = name;
        shape[name] = yuanText(price);
    };
    if (quote.timedSale)
        show(names.timed, quote.sale);
    // This must follow the timed sale, for the phone price wins if a quote has both. With just a
    // timed sale, a product names "bd_promo_price" and a variant "promoPrice".
    if (quote.phone)
        show(PhonePrice, quote.phone);
    return shape;
}

Json giftShape(const Viewer &viewer, const Promotion &promotion, const Item &gift)
{
    const Quote quote = viewer.quote(gift);
    return {
        { "promotion_id", idText(promotion.id) },
        { "gift_id", idText(gift.id()) },
        { "gift_name", gift.product->name },
        { "gift_original_price", yuanText(quote.pay()) }, // Clients show either as what the gift is worth.
        { "gift_sale_price", yuanText(quote.pay()) },
        { "gift_count", 1 },
        { "gift_img_url", viewer.picture(gift) },
        { "stock", stockShape(viewer, gift) },
    };
}

Json promotionShape(const Viewer &viewer, const Promotion &promotion)
{
    return {
        { "promotion_id", idText(promotion.id) },
        { "promotion_type", int(promotion.type) },
        { "promotion_name", promotion.name },
        { "word", promotion.words },
        { "start_date", dateTimeText(promotion.begins) },
        { "end_date", dateTimeText(promotion.ends) },
        { "limit_buy_num", promotion.most },
        { "min_buy_n", promotion.least },
        { "gift_list",
            listOf(promotion.gifts, [&](Id gift) { return giftShape(viewer, promotion, catalogue().item(gift)); }) },
    };
}

bool isOfMerchant(const Promotion *promotion)
{
    return promotion->seller != Seller::Own;
}

Json variantShape(const Viewer &viewer, const Item &item)
{
    Json shape {
        { "prdid", idText(item.product->id) },
        { "itemid", idText(item.id()) },
        { "color", item.variant->colour },
        { "size", item.variant->size },
        { "image", viewer.picture(item) },
        { "points", viewer.quote(item).points() },
    };
    shape.update(pricesShape(viewer, item, VariantPrices));
    return shape;
}

// Goes over all choices, even those that variantsShape leaves out for lack of stock.
Json priceRangesShape(const Viewer &viewer, const Product &product)
{
    Json shape;
    // Writes the least and the greatest of one kind of price. It relies on there being at least
    // one choice, as min and max need a value.
    const auto add = [&](const char *leastKey, const char *mostKey, const auto &priceOf) {
        QList<Fen> prices;
        for (const Item &choice : Item(product).choices())
            prices.append(priceOf(choice));
        shape[leastKey] = yuanText(std::ranges::min(prices));
        shape[mostKey] = yuanText(std::ranges::max(prices));
    };
    add("min_show_price", "max_show_price", [&](const Item &item) { return viewer.quote(item).pay(); });
    add("minVeloraSalePrice", "maxVeloraSalePrice", [&](const Item &item) { return usualPrice(viewer, item); });
    // The quote of the product decides whether these keys appear at all; the sums then come from
    // the quote of each variant.
    if (viewer.quote(product).timedSale)
        add("minPromoPrice", "maxPromoPrice", [&](const Item &item) { return viewer.quote(item).sale; });
    return shape;
}

// Notes that a value of one attribute is offered, and with which value of the other.
void addPairing(Json &shape, const std::string &attribute, const QString &value, const QString &other)
{
    // Empty means that the variant lacks this attribute, so there is nothing to note.
    if (value.isEmpty())
        return;
    // For red M, red L and blue M, "attr1_array" becomes red: [M, L] and blue: [M], and
    // "attr2_array" becomes M: [red, blue] and L: [red].
    Json &others = shape[attribute + "_array"][value.toStdString()];
    // A new key starts as null. Making it an array at once gives a product with colours but no
    // sizes an empty list for each colour.
    if (others.is_null())
        others = Json::array();
    if (!other.isEmpty())
        others.push_back(other);
}

// Filters the product's own list instead of taking the keys of the pairings, and so keeps the
// order the product gives its values.
Json offeredValues(const QStringList &values, const Json &pairings)
{
    QStringList offered = values;
    offered.removeIf([&](const QString &value) { return !pairings.contains(value.toStdString()); });
    return listOf(offered, std::identity());
}

}

Json stockShape(const Viewer &viewer, const Item &item)
{
    // Kept as an int so that the reply says 1 or 0, not true or false.
    const int isInStock = viewer.world.stock(item) > 0;
    return { { "stock_status", isInStock }, { "is_stock", isInStock } };
}

Json offerShape(const Viewer &viewer, const Product &product)
{
    const Quote quote = viewer.quote(product);
    Json shape = pricesShape(viewer, product, ProductPrices);
    addPriceRange(shape, viewer, product);
    shape["product_points"] = quote.points();

    // During a timed sale there are no member prices to show: the flag is 0 and the loop does not
    // start.
    const bool hasMemberPrices = product.hasMemberPrice && !quote.timedSale;
    shape["is_vip_discount"] = int(hasMemberPrices);
    for (int level = 1; hasMemberPrices && level <= MemberLevels; ++level)
        shape["vip_price_" + std::to_string(level)] = yuanText(Pricing::quote(product, level, {}).member);

    QList<const Promotion *> promotions = viewer.world.promotionsOf(product);
    // Those of merchants are left to shopPromotionShape, so that no promotion is told twice.
    promotions.removeIf(isOfMerchant);
    shape["promo_model"]
        = listOf(promotions, [&](const Promotion *promotion) { return promotionShape(viewer, *promotion); });
    return shape;
}

Json shopPromotionShape(const Viewer &viewer, const Product &product)
{
    const QList<const Promotion *> promotions = viewer.world.promotionsOf(product);
    // Just the first that a merchant runs is told. The list has a name of its own because the
    // iterator points into it.
    const auto found = std::ranges::find_if(promotions, isOfMerchant);
    if (found == promotions.end())
        return {};
    const Promotion &promotion = **found;
    // "promotion_name" holds the promotion's words here, whereas promotionShape puts its name
    // there.
    return {
        { "promotion_id", idText(promotion.id) },
        { "promotion_type", int(promotion.type) },
        { "promotion_name", promotion.words },
        { "shop_id", idText(promotion.seller) },
        { "promo_start_date", dateTimeText(promotion.begins) },
        { "promo_end_date", dateTimeText(promotion.ends) },
    };
}

Json variantsShape(const Viewer &viewer, const Product &product)
{
    // A variant says nothing of its stock: clients take one that is missing for sold out.
    QList<Item> offered = Item(product).choices();
    // Variants without stock are dropped only while the product has some. Once it is sold out they
    // all stay, so that the page still has choices to show.
    if (viewer.world.stock(product) > 0)
        offered.removeIf([&](const Item &item) { return viewer.world.stock(item) == 0; });

    Json shape {
        { "attr_count", int(!product.colours.isEmpty()) + int(!product.sizes.isEmpty()) },
        { "attr1_name", product.colours.isEmpty() ? "" : "颜色" },
        { "attr2_name", product.sizes.isEmpty() ? "" : product.sizeName },
        { "attr1_array", Json::object() },
        { "attr2_array", Json::object() },
        { "mainproduct", priceRangesShape(viewer, product) },
        { "product", listOf(offered, [&](const Item &item) { return variantShape(viewer, item); }) },
    };
    // Both directions are noted, so that a client can start from either the colour or the size.
    for (const Item &item : offered) {
        addPairing(shape, "attr1", item.variant->colour, item.variant->size);
        addPairing(shape, "attr2", item.variant->size, item.variant->colour);
    }
    // These read the pairings, so they must come after the loop. A colour whose variants were all
    // dropped has no pairing and disappears here, too.
    shape["attr1"] = offeredValues(product.colours, shape["attr1_array"]);
    shape["attr2"] = offeredValues(product.sizes, shape["attr2_array"]);
    return shape;
}

}
