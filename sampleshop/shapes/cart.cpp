/*
 * Describes a cart as JSON: totals, sellers, lines and how far its spending promotions have got.
 * Both public functions start from totalsShape() and build lines with entryShape(), which takes
 * prices from the viewer and stock from the world, then adds promotion and gifts. The full cart
 * lists sellers and lines side by side, while the answer to a change nests the lines under their
 * seller. Nothing here alters the cart.
 */
#include "sampleshop/shapes/cart.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

// Leaves out the fen if there are none: 8000 becomes "80", while 8050 goes to yuanText().
static QString roundYuanText(Fen amount)
{
    return amount % 100 == 0 ? QString::number(amount / 100) : yuanText(amount);
}

// "数码满 500 减 80，还差 72 元"
static QString progressText(const Spending &spending)
{
    const Promotion &promotion = *spending.promotion;
    // With a first tier at 50000 fen and 42800 spent, nothing is saved yet and 7200 fen, "72", are
    // missing. Needs at least one tier. Both texts go into one arg() call, so that a "%2" in the
    // promotion's name isn't filled in.
    if (spending.saving() > 0)
        return QString("%1，结算时减 %2 元").arg(promotion.name, roundYuanText(spending.saving()));
    return QString("%1，还差 %2 元").arg(promotion.name, roundYuanText(promotion.tiers.first().spend - spending.spent));
}

static Json spendingShape(const Spending &spending)
{
    const Promotion &promotion = *spending.promotion;
    Json shape {
        { "promotion_id", idText(promotion.id) },
        { "promotion_type", int(promotion.type) },
        { "shop_id", idText(promotion.seller) },
        { "promo_msg", progressText(spending) },
    };
    // Tiers are numbered from 1 in the keys: full1 and dis1, then full2 and dis2. Only the second
    // line counts up, so a pair shares its number.
    for (int place = 1; const Promotion::Tier &tier : promotion.tiers) {
        shape["full" + std::to_string(place)] = yuanText(tier.spend);
        shape["dis" + std::to_string(place++)] = yuanText(tier.save);
    }
    return shape;
}

// Gifts of choice go under keys of their own. A trade-up is offered once per line, other gifts
// once per piece: 3 pieces bring a gift_count of 3.
static Json giftShape(const Viewer &viewer, const Promotion &promotion, const CartLine &line, const Item &gift)
{
    const bool isOfChoice = promotion.type == Promotion::Type::GiftOfChoice;
    const Quote quote = viewer.quote(gift);
    return {
        { isOfChoice ? "g_p_id" : "gift_id", idText(gift.id()) },
        { isOfChoice ? "g_p_name" : "gift_name", gift.product->name },
        { isOfChoice ? "g_o_price" : "gift_original_price", yuanText(quote.pay()) },
        { isOfChoice ? "g_s_price" : "gift_sale_price", yuanText(quote.pay()) },
        { "gift_exchange_price", yuanText(promotion.giftPrice) },
        { "image_url", viewer.picture(gift) },
        { "gift_stock", viewer.world.stock(gift) },
        { "gift_count", promotion.type == Promotion::Type::TradeUp ? 1 : line.count },
        { "selected", int(line.gift == gift.id()) },
    };
}

static void addPromotion(Json &shape, const Viewer &viewer, const CartLine &line, const Product &product)
{
    // A gift promotion hides a spend-and-save one, as the entry has room for a single promotion.
    // With neither, id and type are 0, and "promotion" and "gift_list" stay out.
    const Promotion *promotion = giftPromotionOf(viewer.world, product);
    if (!promotion)
        promotion = spendAndSaveOf(viewer.world, product);
    shape["promotion_id"] = idText(promotion ? promotion->id : 0);
    shape["promotion_type"] = promotion ? int(promotion->type) : 0;
    if (!promotion)
        return;
    shape["promotion"] = { { "promotion_name", promotion->name }, { "word", promotion->words } };
    shape["gift_list"] = listOf(
        promotion->gifts, [&](Id gift) { return giftShape(viewer, *promotion, line, catalogue().item(gift)); });
}

static Json attributesShape(const Item &item)
{
    Json attributes = Json::array();
    const auto add = [&](const QString &name, const QString &value) {
        // A variant may lack a colour or a size; the list then has one entry fewer, and without a
        // variant it is empty.
        if (!value.isEmpty())
            attributes.push_back({ { "attr_name", name }, { "self_attr_value_name", value } });
    };
    if (item.variant) {
        add("颜色", item.variant->colour);
        add(item.product->sizeName, item.variant->size);
    }
    return attributes;
}

static QString changeText(const Viewer &viewer, const CartLine &line, const Item &item)
{
    if (item.product->isEbook())
        return "电子书请在阅读器中购买";
    // Only the first change that applies is told: 3 wanted with 2 in stock gives "库存仅剩 2 件", even
    // if the price fell too. A price that rose gives an empty text.
    if (const int stock = viewer.world.stock(item); stock < line.count)
        return stock == 0 ? "暂时缺货" : QString("库存仅剩 %1 件").arg(stock);
    const Fen fall = line.priceWhenAdded - viewer.quote(item).pay();
    return fall > 0 ? QString("比加入时降价 %1 元").arg(yuanText(fall)) : "";
}

static Json entryShape(const Viewer &viewer, const CartLine &line)
{
    const Item item = catalogue().item(line.item);
    const Product &product = *item.product;
    const Quote quote = viewer.quote(item);
    Json shape {
        { "product_id", idText(item.id()) },
        { "main_product_id", idText(item.variant ? product.id : 0) },
        { "product_name", product.name },
        { "image_url", viewer.picture(item) },
        { "shop_id", idText(product.seller->id) },
        { "category_path", product.category->path },
        { "product_count", line.count },
        { "checkable", int(viewer.world.stock(item) > 0) },
        { "is_ebook", int(product.isEbook()) },
        { "pre_sale", int(product.isPresale) },
        { "original_price", yuanText(quote.list) },
        { "sale_price", yuanText(quote.sale) },
        { "vip_price", yuanText(quote.member) },
        { "mobile_exclusive_price", quote.phone ? yuanText(quote.phone) : "0" },
        { "product_points", quote.points() },
        { "cart_change", changeText(viewer, line, item) },
        { "prod_sale_attrib", attributesShape(item) },
    };
    addPromotion(shape, viewer, line, product);
    return shape;
}

// In the order of the catalogue, so that the shop's own goods come first.
static QList<const Seller *> sellersIn(const Cart &cart)
{
    QList<const Seller *> sellers;
    for (const Seller &seller : catalogue().sellers) {
        // Compares addresses, so sellerOf must yield pointers into catalogue().sellers. A seller
        // with several lines still appears once.
        if (std::ranges::count(cart.lines, &seller, sellerOf) > 0)
            sellers.append(&seller);
    }
    return sellers;
}

static Json sellerShape(const Seller *seller)
{
    return { { "shop_id", idText(seller->id) }, { "shop_name", seller->name },
        { "shop_type", int(seller->id != Seller::Own) }, { "status", 1 } };
}

static Json totalsShape(const Viewer &viewer, const Cart &cart)
{
    Fen total = 0;
    for (const CartLine &line : cart.lines) {
        // Lines that aren't available add nothing to the price, while the product count is taken
        // from the cart as it is. Savings from promotions aren't deducted in this sum.
        if (const Item item = catalogue().item(line.item); isAvailable(viewer.world, item))
            total += viewer.quote(item).pay() * line.count;
    }
    return { { "total_product_count", cart.count() }, { "total_product_price", yuanText(total) } };
}

Json cartShape(const Viewer &viewer, const Cart &cart)
{
    Json shape = totalsShape(viewer, cart);
    shape["yb_order"] = "";
    shape["cartinfo"] = {
        { "promo", { { "collect", listOf(spendingsOf(viewer.world, viewer.customer, cart.lines), spendingShape) } } },
        { "shop", listOf(sellersIn(cart), sellerShape) },
        { "products", listOf(cart.lines, [&](const CartLine &line) { return entryShape(viewer, line); }) },
    };
    return shape;
}

Json shortCartShape(const Viewer &viewer, const Cart &cart, int addedCount)
{
    Json shape = totalsShape(viewer, cart);
    shape["change_num"] = addedCount;
    shape["statusCode"] = 0;
    shape["cartinfo"] = listOf(sellersIn(cart), [&](const Seller *seller) {
        Json shop = sellerShape(seller);
        for (const CartLine &line : cart.lines) {
            // push_back creates the array at the first line, and sellersIn() lists a seller only
            // if there is one, so no shop lacks "products".
            if (sellerOf(line) == seller)
                shop["products"].push_back(entryShape(viewer, line));
        }
        return shop;
    });
    return shape;
}

}
