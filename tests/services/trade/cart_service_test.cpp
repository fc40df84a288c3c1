/*
 * Pins the cart service from both ends: the text of each request, and the cart built from the
 * reply. The request test compares strings under WireTest. The CartService tests mostly fetch a
 * cart from the test shop, through list() or as rows, and compare its shops, promotion groups,
 * gifts and totals; the price test parses literal JSON instead. A test that fills a customer's
 * cart logs in under the same name. Totals are compared in cents.
 */
#include "services/trade/cart_service.h"

#include "sampleshop/state/account/customer.h"
#include "services/trade/cart_v2.h"
#include "services/wire_test.h"

// Makes a promotion with nothing but a type and gifts, each gift parsed from a record that holds
// just its id. Without ids the gift list stays empty, which the request test uses for a promotion
// that offers nothing.
static Shared<PromoModelV2> promotion(const QString &type, const QStringList &giftIds = {})
{
    const auto promotion = Shared<PromoModelV2>::create();
    promotion.edit().promotion_type = type;
    for (const QString &id : giftIds)
        promotion.edit().gift_list.append(
            recordFrom<GiftExchangeProductInProductPage>(Value::dictionary({ { "gift_id", id } })));
    return promotion;
}

TEST_F(WireTest, cartRequests)
{
    VLCartService cart;
    // Wraps one call that adds product 7 twice. The promotions and the gift are captured by value
    // because the call runs after this lambda has returned; the cart is captured by reference and
    // must outlive the table.
    const auto adding = [&](Records<PromoModelV2> promotions, QString giftId) {
        return [=, &cart] { cart.addCartWithitemId("7", promotions, giftId, 2, {}); };
    };
    // The gift rows show when "-gift" follows "7.2". A type 3 promotion with the single gift 4
    // sends 4 even though 5 was asked for; with gifts 4 and 5 the asked 5 goes out, and an empty
    // choice adds none. Type 28 and type 3 with one gift each also add none unless one is chosen.
    // Type 30 adds none, whatever it lists.
    expectSent({
        { [&] { cart.listCart({}); }, "list_cart | tail img_size=l" },
        { [&] { cart.listCartV2Sync("0", {}); }, "list_cart&sync_case=0 | tail img_size=l" },
        { [&] { cart.checkIfNeedSyncCart({}); }, "list_cart&sync_case=4" },
        { [&] { cart.addCart("7.2,8.1", {}); }, "add_cart&product_id=7.2,8.1" },
        { [&] { cart.addCart({}, {}); }, "add_cart" },
        { adding({}, "5"), "add_cart&product_id=7.2" },
        { adding({ promotion("30", { "4" }) }, "5"), "add_cart&product_id=7.2" },
        { adding({ promotion("5"), promotion("3", { "4" }) }, "5"), "add_cart&product_id=7.2-4" },
        { adding({ promotion("3", { "4", "5" }) }, "5"), "add_cart&product_id=7.2-5" },
        { adding({ promotion("3", { "4", "5" }) }, ""), "add_cart&product_id=7.2" },
        { adding({ promotion("28", { "6" }), promotion("3", { "4" }) }, {}), "add_cart&product_id=7.2" },
        { adding({ promotion("28", { "6" }) }, "6"), "add_cart&product_id=7.2-6" },
        { [&] {
             // Each list is numbered from 0 on its own, so one shop id can stand beside two
             // products. The brackets go out as %5B and %5D.
             cart.multi_update_cart({ "7", "8" }, { "0" }, { "2", "3" }, {});
         },
            "multi_update_cart&product_id%5B0%5D=7&product_id%5B1%5D=8&shop_id%5B0%5D=0&count%5B0%5D=2&count%5B1%5D="
            "3" },
        { [&] { cart.addGift("5", "7", {}); }, "add_gift_cart&product_id=7&gift_id=5" },
        { [&] { cart.delProduct("7", {}); }, "delete_cart&product_id=7" },
        { [&] {
             cart.deleteCartMulti({ "7", "8" }, {});
         },
            "delete_cart_multi&product_ids=7,8 | port 8282" },
        { [&] {
             cart.addWishlistMulti({ "7", "8" }, {});
         },
            "add_wishlist_multi&wish_pids=7,8" },
        { [&] { cart.cartUncheckItems({}, {}); }, "cart_uncheck_items&product_ids= | port 8282" },
        { [&] { cart.instantBuyWithitemId("7", "", 2, {}); }, "one_click_buying&product_id=7&count=2" },
        { [&] { cart.instantBuyWithitemId("7", "5", 2, {}); }, "one_click_buying&product_id=7&count=2&gift_id=5" },
        { [&] { cart.getPromoProductListByPromoID("9", 2, 10, {}); }, "get_promo_by_id&pm_id=9&page=2&pagesize=10" },
    });
}

class CartService : public ServiceTest {
protected:
    // Sends a new request each time, so a change made in the shop or by another call shows only in
    // a cart fetched afterwards.
    VLCartInfo list()
    {
        return await<VLCartInfo>([&](auto done) { service.listCart(done); });
    }

    VLCartService service;
};

// "0:1043 321:1202,1207": each group's key and products.
static QString groupsOf(const VLShopInfo &shop)
{
    QStringList groups;
    // Keys come in the order in which they were filed, not sorted: the first test expects 321
    // before 0.
    for (const QString &key : shop.collectDict.keys())
        groups.append(key + ':' + shop.collectDict[key]->productDict.keys().join(','));
    return groups.join(' ');
}

TEST_F(CartService, filesProductsUnderShopsAndPromotions)
{
    logIn("new");
    // An entry is a product id, then its count, then a gift; the count is one where it is left
    // out.
    shop.fillCart("new", { { 1202 }, { 1043, 2 }, { 1209 }, { 1302 }, { 1502 }, { 1509 }, { 1718 }, { 1441 } });
    const VLCartInfo cart = list();

    EXPECT_EQ(cart.shopDict.keys().join(' '), "0 6666"); // Shop 2003 has nothing that can be bought.
    // 1202 and 1209 share promotion 321 and so one group, although 1043 lies between them in the
    // cart. 1043 falls under key 0, while 1302 and 1502 get groups keyed by their own ids.
    EXPECT_EQ(groupsOf(*cart.shopDict["0"]), "321:1202,1209 0:1043 1302:1302 1502:1502");
    EXPECT_EQ(cart.uncheckableProDict.keys().join(' '), "1718 1441");
    EXPECT_EQ(cart.zudaProductArray.join(' '), "1509");
    // The missing amount follows from the group: 169 for 1202 and 99 for 1209 make 268, and 500 -
    // 268 = 232.
    EXPECT_EQ(cart.promationDict["321"]->promo_msg, "数码满 500 减 80，还差 232 元");

    const auto &groups = cart.shopDict["0"]->collectDict;
    EXPECT_EQ(groups["321"]->collectType, CollectType::Collect);
    EXPECT_EQ(groups["1302"]->collectType, CollectType::GiftOrTradeUp);
    EXPECT_EQ(groups["1502"]->collectType, CollectType::FixedGifts);
    EXPECT_EQ(groups["1502"]->productDict["1502"], cart.productDict["1502"]);
    EXPECT_EQ(cart.productDict["1502"]->gift_list[0]["gift_id"].text(), "1909");

    // Units are counted, not lines: six products can be bought and 1043 is there twice, which
    // makes seven. 1718 and 1441 add nothing to the count, the points or the total.
    EXPECT_EQ(cart.checkableCount, 7);
    EXPECT_EQ(cart.checkablePoint, 169 + 2 * 79 + 99 + 799 + 248 + 79);
    EXPECT_EQ(cart.checkableTotalPrice.cents(), 1552'00);
}

TEST_F(CartService, knowsWhichGiftsAreChosen)
{
    // The text reads product.count-gift, with commas between products: three of 104201 without a
    // gift, and two of 1302 with 1908. The change of 5 is the sum of both counts.
    const auto added = await<Cart>([&](auto done) { service.addCart("104201.3,1302.2-1908", done); });
    EXPECT_EQ(added.change_num, "5");
    EXPECT_EQ(added.cartinfo.value(0)->products.size(), 2);

    VLCartInfo cart = list();
    const auto choice = [&](const QString &id) { return cart.shopDict["0"]->collectDict[id]->promotionType; };
    // Only the promotion still waiting for a choice is listed here; it goes away once addGift has
    // named 1907 for 104201.
    EXPECT_EQ(cart.unselectGiftProDict.keys().join(' '), "311");
    EXPECT_EQ(cart.productDict["104201"]->prod_sale_attrib_string, "白 / S");
    EXPECT_EQ(cart.productDict["104201"]->hasName_prod_sale_attrib_string, "颜色：白    尺码：S    ");
    EXPECT_EQ(choice("1302")->exch_product->gift_id, "1908");
    EXPECT_EQ(choice("1302")->exch_product->gift_count, "1");

    await<VLModel>([&](auto done) { service.addGift("1907", "104201", done); });
    // The reply is made to say one gift, yet three are expected below, as many as the units of
    // 104201. The trade-up gift of 1302 keeps its count of 1 although two were bought.
    shop.on("list_cart").set("/cartinfo/products/0/gift_list/0/gift_count", "1");
    cart = list();
    EXPECT_TRUE(cart.unselectGiftProDict.isEmpty());
    EXPECT_EQ(choice("104201")->gift_product->g_p_id, "1907");
    EXPECT_EQ(choice("104201")->gift_product->gift_count, "3");
    EXPECT_EQ(choice("104201")->gift_product->mp_id, "104201");
}

TEST_F(CartService, chargesThePhonePriceOnlyWhereItIsLower)
{
    // The phone price counts only when it is above zero and below the 66.10 of vip_price: 59 gives
    // 3 * 59 = 177.00 and drops the change note. Zero, a negative, null and the higher 69 all fall
    // back to 3 * 66.10 = 198.30 and keep the note.
    const struct {
        QByteArray phonePrice;
        QString realPrice;
        QString change;
        qint64 total;
    } cases[] = {
        { "59", "59", "", 177'00 },
        { "0", "66.10", "已降价", 198'30 },
        { "69", "66.10", "已降价", 198'30 },
        { "-1", "66.10", "已降价", 198'30 },
        { "null", "66.10", "已降价", 198'30 },
    };
    for (const auto &[phonePrice, realPrice, change, total] : cases) {
        // Its shop is missing, too: it counts all the same.
        const VLCartInfo cart = assembleCartInfo(Value::fromJson(R"({"cartinfo":{"products":[{"product_id":7,
            "checkable":1,"product_count":3,"sale_price":"69","vip_price":"66.10","cart_change":"已降价",
            "mobile_exclusive_price":)"
            + phonePrice + "}]}}"));
        EXPECT_EQ(cart.productDict["7"]->real_price, realPrice) << phonePrice.data();
        EXPECT_EQ(cart.productDict["7"]->cart_change, change) << phonePrice.data();
        EXPECT_EQ(cart.checkableTotalPrice.cents(), total) << phonePrice.data();
    }
}

TEST_F(CartService, laysTheCartOutInRows)
{
    logIn("new");
    shop.fillCart("new", { { 1202 }, { 1043 }, { 104201, 1, 1907 }, { 1209 }, { 1509 } });
    // Sold out only after it was put in the cart: 1509 keeps its row, but shop 6666 drops out of
    // checkableDict and its price out of the total.
    shop.setStock(1509, 0);
    const auto cart = await<CartV2>([&](auto done) { service.listCartRows(done); });

    QStringList rows; // What it shows, then type and colour.
    for (const CartRow &row : cart.cartInfoDict["0"]->products + cart.cartInfoDict["6666"]->products) {
        // A product row has an empty promotion id and a promotion row an empty product id, so
        // joining the two gives whichever the row shows.
        const QString shown = row.gift ? "gift" : row.product->vl_id + row.promotion->promotion_id;
        rows.append(QString("%1:%2%3").arg(shown).arg(row.cellType).arg(row.cellColor));
    }
    // A gift's row comes right after its product, and the row of promotion 321 after the last
    // product of its group.
    EXPECT_EQ(rows.join(' '), "1043:31 104201:00 gift:10 1202:01 1209:11 321:01 1509:30");
    EXPECT_EQ(cart.zudaProductArray.join(' '), "1509");
    EXPECT_EQ(cart.checkableDict.keys().join(' '), "0");
    // 1202, 1043 and 1209 come to 169 + 79 + 99 = 347, and 104201 brings the other 59.
    EXPECT_EQ(cart.checkableTotalPrice.cents(), 406'00);
}

TEST_F(CartService, listsTheProductsOfAPromotion)
{
    const auto page
        = await<PromoProductList>([&](auto done) { service.getPromoProductListByPromoID("321", 1, 10, done); });
    EXPECT_EQ(page.promoDetail->promotion_name, "数码满 500 减 80");
    // Four pages of ten mean 31 to 40 products, so the first page has to be full.
    EXPECT_EQ(page.pageInfo->pages_num, "4");
    ASSERT_EQ(page.productsArray.size(), 10);
    EXPECT_EQ(page.productsArray[0]->rangePrice->maxSalePrice, "359.00");
}
