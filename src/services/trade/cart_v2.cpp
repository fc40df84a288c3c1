/*
 * Turns the reply for the cart into table rows by shop, and gathers sums and id lists on the way.
 * Each product with a shop is first added to the sums and then becomes a plain row, a pair of rows
 * with its gift, or a member of a promotion's group. The groups are held back until all products
 * are read and then go below the other rows of their shop. Colours come last, as they depend on
 * the final order of the rows.
 */
#include "services/trade/cart_v2.h"

#include "core/support/money.h"
#include "graphics/text.h"
#include "services/trade/cart_product.h"

using namespace CartProduct;

namespace Height {
// AroundMessage isn't a whole row's height: collectRows() adds it to the measured height of the
// text.
constexpr double Plain = 95, Opening = 90, Following = 85, ChosenGift = 130, OpenGift = 40, AroundMessage = 20;
}

static void addToSums(CartV2 &cart, const CommonProduct &product)
{
    cart.cartRelationDict[product.shop_id].append(product.vl_id);
    if (isOfPartner(product))
        cart.zudaProductArray.append(product.vl_id);
    // What can't be ticked is already in the lists above, but must not reach the count or the
    // total.
    if (!isCheckable(product))
        return;
    const qint64 count = countOf(product.product_count);
    cart.checkableDict[product.shop_id].append(product.vl_id);
    // This price leaves out a chosen trade-up, which sumOf() includes below, so the total can
    // differ from the sum of these prices.
    cart.checkableProDict[product.vl_id] = { product.product_count, Money::fromYuan(product.vip_price) * count };
    cart.checkableCount += count;
    cart.checkableTotalPrice += sumOf(product);
}

// Creates the shop's entry on first use, so a shop without products gets none. The reference leads
// into the cart itself; what is appended to it needn't be stored back.
static QList<CartRow> &rowsOf(CartV2 &cart, const QString &shopId, const Value &shops)
{
    if (!cart.cartInfoDict.contains(shopId)) {
        CartShopRows shop;
        for (const Value &entry : shops.elements()) {
            // Ids are compared as numbers. If no entry matches, the shop still gets its rows, with
            // `shop_info` left unset.
            if (entry["shop_id"].integer() == integerOf(shopId))
                shop.shop_info = entry;
        }
        cart.cartInfoDict.insert(shopId, Shared<CartShopRows>::create(shop));
    }
    return cart.cartInfoDict[shopId].edit().products;
}

static QList<CartRow> giftRows(const Shared<CommonProduct> &product)
{
    // The result is used unchecked, so this is only for products that bringsSomethingAlong() has
    // accepted.
    const Shared<PromotionType> gift = choiceOf(*product);
    const bool isChosen = gift->gift_product || gift->exch_product;
    return { { .product = product, .cellHeight = Height::Opening },
        { .gift = gift,
            .cellType = isChosen ? CartRow::Following : CartRow::Opening,
            .cellHeight = isChosen ? Height::ChosenGift : Height::OpenGift } };
}

static QList<CartRow> collectRows(const Shared<PromoCollectV2> &promotion, const Records<CommonProduct> &products)
{
    QList<CartRow> rows;
    for (const auto &product : products) {
        // The first product opens the group and the others follow: three products get the heights
        // 90, 85 and 85.
        rows.append({ .product = product,
            .cellType = rows.isEmpty() ? CartRow::Opening : CartRow::Following,
            .cellHeight = rows.isEmpty() ? Height::Opening : Height::Following });
    }
    const QSizeF message = graphics::textSize(promotion->promo_msg, graphics::bold(14), { 240, 100 });
    rows.append({ .promotion = promotion, .cellHeight = Height::AroundMessage + message.height() });
    return rows;
}

static void colourGroups(CartV2 &cart)
{
    int colour = 0;
    for (const auto &shop : cart.cartInfoDict.values()) {
        for (CartRow &row : shop.edit().products) {
            // Gift and message rows have no product and keep the colour of their group. A plain
            // row, a product with its gift, and a group of two with its message get 1, then 0 0,
            // then 1 1 1. The colour runs on from shop to shop.
            if (row.product && row.cellType != CartRow::Following)
                colour = 1 - colour;
            row.cellColor = colour;
        }
    }
}

CartV2 assembleCartV2(const Value &reply)
{
    CartV2 cart;
    Utilities::setValueForModel(cart, reply);
    const Value content = reply["cartinfo"];
    const RecordDict<PromoCollectV2> promotions = assemblePromotionDict(content["promo"]);
    cart.promotion = promotions.values();

    QMap<QString, Records<CommonProduct>> collected; // By promotion; they come after a shop's other rows.
    for (const auto &product : recordsFrom(content["products"], CartProduct::from)) {
        // Such a product has no shop to be listed under. It is skipped before addToSums(), so that
        // the sums match the rows.
        if (product->shop_id.isNull())
            continue;
        addToSums(cart, *product);
        QList<CartRow> &rows = rowsOf(cart, product->shop_id, content["shop"]);
        // This is asked first, so a product with a gift of its own stays out of its promotion's
        // group.
        if (bringsSomethingAlong(*product))
            rows += giftRows(product);
        else if (isCollected(*product, promotions))
            collected[product->promotion_id].append(product);
        else
            rows.append({ .product = product, .cellType = CartRow::Plain, .cellHeight = Height::Plain });
    }
    // Groups come in the order of their promotion ids, not of the products. No group is empty,
    // since a key only arises when a product is appended, so first() is allowed.
    for (const auto &[id, products] : collected.asKeyValueRange())
        rowsOf(cart, products.first()->shop_id, content["shop"]) += collectRows(promotions[id], products);
    colourGroups(cart);
    return cart;
}
