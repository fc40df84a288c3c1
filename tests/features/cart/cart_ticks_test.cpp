/*
 * Checks the rules of CartTicks on a small cart built from JSON, with no screen and no shop. Each
 * table row gives a string of taps or a stored value; the test makes a new CartTicks, applies the
 * row and compares the ticked boxes, the sum or the shops that go to checkout. Ticks for checkout
 * start full and the stored value names the exceptions, while ticks for editing start empty.
 */
#include "features/cart/cart_ticks.h"

#include <gtest/gtest.h>

namespace {

// Shop 1 has 2 × a at 0.10, and b at 20, whose trade-up has sold out; shop 2 has c at 300 with a trade-up at 9.90.
// And x can't be bought.
VLCartInfo sampleCart()
{
    return assembleCartInfo(Value::fromJson(R"({"cartinfo": {"shop": [{"shop_id": "1"}, {"shop_id": "2"}], "products": [
        {"product_id": "a", "shop_id": "1", "product_count": 2, "vip_price": "0.10", "checkable": 1},
        {"product_id": "b", "shop_id": "1", "product_count": 1, "vip_price": "20", "checkable": 1,
            "promotion_type": 28, "gift_list": [{"selected": 1, "gift_exchange_price": "5", "gift_stock": 0}]},
        {"product_id": "c", "shop_id": "2", "product_count": 1, "vip_price": "300", "checkable": 1,
            "promotion_type": 28, "gift_list": [{"selected": 0, "gift_exchange_price": "5", "gift_stock": 3},
                {"selected": 1, "gift_exchange_price": "9.90", "gift_stock": 3}]},
        {"product_id": "x", "shop_id": "2", "product_count": 1, "vip_price": "7", "checkable": 0}]}})"));
}

// Letters are the boxes of products, digits those of shops, "*" is the one for all.
void tapBox(CartTicks &ticks, const VLCartInfo &cart, const QString &box)
{
    // The order of the tests matters: what is neither "*" nor a shop's id is taken as a product. x
    // goes under UnavailableShop, not under the shop_id in its data.
    if (box == "*")
        ticks.selectAllProducts(cart);
    else if (cart.shopDict.contains(box))
        ticks.selectProductsByShop(*cart.shopDict[box]);
    else
        ticks.selectProduct(box == "x" ? CartTicks::UnavailableShop : cart.productDict[box]->shop_id, box);
}

std::string tickedBoxes(const CartTicks &ticks, const VLCartInfo &cart)
{
    QString boxes;
    for (const auto &product : cart.productDict.values())
        boxes += ticks.isTicked(product->shop_id, product->vl_id) ? product->vl_id : "";
    // x is asked about separately, and only when editing, since it can be ticked for deletion but
    // not for checkout.
    boxes += ticks.isForEditing() && ticks.isTicked(CartTicks::UnavailableShop, "x") ? "x" : "";
    for (const auto &shop : cart.shopDict.values())
        boxes += ticks.isShopTicked(*shop) ? shop->shop_id : "";
    return boxes.toStdString() + (ticks.isAllTicked(cart) ? "*" : "");
}

TEST(CartTicks, boxesFollowEachOther)
{
    using enum CartTicks::Purpose;
    // A half-ticked shop is filled by a tap on its box, a full one is cleared: "a1" ends with
    // everything ticked, "1" with shop 1 empty. In the other direction, "*ab" clears all, and
    // ticking both products then ticks shop 1. For editing, "12" is not yet everything because x
    // is still unticked, so "*" needs "12x". For checkout a stored x changes nothing.
    const struct {
        CartTicks::Purpose purpose;
        QString taps;
        const char *ticked;
        const char *stored = "{}";
    } cases[] = {
        { Checkout, "", "abc12*" },
        { Checkout, "", "abc12*", R"({"2": ["x"]})" },
        { Checkout, "a", "bc2" },
        { Checkout, "aa", "abc12*" },
        { Checkout, "a1", "abc12*" },
        { Checkout, "1", "c2" },
        { Checkout, "*", "" },
        { Checkout, "*ab", "ab1" },
        { Checkout, "c*", "abc12*" },
        { Editing, "", "" },
        { Editing, "ab", "ab1" },
        { Editing, "a1", "ab1" },
        { Editing, "11", "" },
        { Editing, "12", "abc12" },
        { Editing, "12x", "abcx12*" },
        { Editing, "a*", "abcx12*" },
        { Editing, "**", "" },
    };
    const VLCartInfo cart = sampleCart();
    for (const auto &[purpose, taps, ticked, stored] : cases) {
        // Taps toggle, so each row needs its own object; ticks left from the row before would turn
        // its result round.
        CartTicks ticks(purpose, Value::fromJson(stored));
        for (const QChar box : taps)
            tapBox(ticks, cart, box);
        EXPECT_EQ(tickedBoxes(ticks, cart), ticked) << taps.toStdString();
    }
}

TEST(CartTicks, theSumHoldsChosenTradeUpsAndLeavesOutWhatIsStoredAsUnticked)
{
    // The full sum is 2 × 0.10 + 20 + 300 + 9.90 = 330.10 for 4 pieces. The 5 of b's trade-up is
    // left out because its stock is 0, and the other 5 because it isn't selected. Without a, 2
    // pieces and 329.90 remain. Unknown ids and values of the wrong shape take nothing off.
    const struct {
        const char *stored;
        // The amounts are in cents; the digit separator only marks where the decimal point would
        // be, so 330'10 is 33010.
        qint64 count, cents;
    } cases[] = {
        { "{}", 4, 330'10 },
        { R"({"1": ["a"]})", 2, 329'90 },
        { R"({"1": ["gone"], "-1": ["x"]})", 4, 330'10 },
        { R"({"1": ["b"], "2": ["b"]})", 2, 290'10 },
        { R"({"1": ["c"], "2": ["c"]})", 2, 0 },
        { R"({"1": "a", "2": [{}]})", 4, 330'10 },
    };
    for (const auto &[stored, count, cents] : cases) {
        const auto sum = CartTicks(CartTicks::Purpose::Checkout, Value::fromJson(stored)).checkableSum(sampleCart());
        EXPECT_EQ(sum.count, count) << stored;
        EXPECT_EQ(sum.price.cents(), cents) << stored;
    }
}

}

TEST(CartTicks, nameTheShopsAndTheProductWithoutItsGiftThatGoToCheckout)
{
    // A shop goes to checkout while at least one of its products is ticked: "a" leaves b for shop
    // 1, "ab" leaves shop 1 out. The product without its gift is named only while it is ticked
    // itself, so "b" silences it and "a" doesn't.
    const struct {
        QString taps, shops, withoutGift;
    } cases[] = { { "", "12", "b" }, { "a", "12", "b" }, { "b", "12", "" }, { "ab", "2", "" }, { "ba", "2", "" },
        { "2", "1", "b" }, { "*", "", "" } };
    VLCartInfo cart = sampleCart();
    // Marks b as the product whose gift has not been chosen.
    cart.unselectGiftProDict.insert("promotion", cart.productDict["b"]);
    for (const auto &[taps, shops, withoutGift] : cases) {
        CartTicks ticks;
        for (const QChar box : taps)
            tapBox(ticks, cart, box);
        EXPECT_EQ(ticks.getCheckoutShops(cart).join(""), shops) << taps.toStdString();
        // The result is dereferenced for each row, so it must not be null even when no product is
        // to be named.
        EXPECT_EQ(ticks.findUnselectGiftProduct(cart)->vl_id, withoutGift) << taps.toStdString();
    }
}
