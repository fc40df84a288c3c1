/*
 * Checks the offers bought together with a product: the totals, the selection and recovery from a
 * failed load. openOffers scripts three offers and pushes a new screen, while the selection
 * belongs to the fixture and is shared by each screen it opens.
 */
#include "features/product/together/partner_view_controller.h"
#include "support/shop_test.h"

namespace {

class Together : public ShopTest {
protected:
    void openOffers()
    {
        // The very large price beside one of 0.10 shows whether the cents survive the addition.
        shop.on("list_buytogether").set("/products", R"([
            {"id": "1602", "name": "甲", "price": "0.10", "original_price": "12.50", "total_review_count": 7},
            {"id": "1603", "name": "乙", "price": "167772.17", "original_price": "0.20"},
            {"id": "1604", "name": "丙", "price": "5.00"}])");
        ProductV2 product;
        product.productInfoNew = recordFrom<ProductInfoNewV2>(
            Value::dictionary({ { "product_id", "1601" }, { "sale_price", "20.00" }, { "original_price", "30.00" } }));
        push(make<PartnerViewController>(product, selection));
        ASSERT_TRUE(comesToRead("甲"));
    }

    static void tick(const QString &name) { tapPicture("select_normal", name); }
    static void untick(const QString &name) { tapPicture("select_select", name); }

    const Shared<PartnerSelection> selection = Shared<PartnerSelection>::create();
};

}

TEST_F(Together, theTotalsFollowTheSelectionWhichOutlivesTheScreen)
{
    openOffers();
    tick("乙");
    tick("甲");
    // With the product itself there are three: list prices 30.00 + 0.20 + 12.50 = 42.70, sale
    // prices 20.00 + 167772.17 + 0.10 = 167792.27.
    EXPECT_TRUE(reads("3") && reads("42.70") && reads("¥ 167792.27"));
    // Kept in the order of ticking, not of the list.
    EXPECT_EQ(selection->partnerArray, QStringList({ "1603", "1602" }));
    untick("乙");
    ASSERT_EQ(selection->partnerDescriptionParams.size(), 2);
    EXPECT_EQ(selection->partnerDescriptionParams[0].text, "2件组合购买 总价 ");

    goBack();
    openOffers();
    EXPECT_TRUE(reads("2") && reads("42.50") && reads("¥ 20.10"));
    untick("甲");
    EXPECT_TRUE(reads("1") && reads("30.00"));
    tick("丙"); // It has no list price.
    // Its sale price of 5.00 counts in both sums.
    EXPECT_TRUE(reads("35.00") && reads("¥ 25.00"));
    untick("丙");
    EXPECT_TRUE(selection->partnerDescriptionParams.isEmpty());
}

TEST_F(Together, aFailureLeavesTheProductAndARowOpensItsOwn)
{
    shop.on("list_buytogether").error(7, "系统繁忙");
    show("buy-together");
    EXPECT_TRUE(comesToRead("系统繁忙"));
    // The product's own price stays although the offers failed.
    EXPECT_TRUE(reads("¥ 159.00"));
    skipTime(3);
    savePicture("buy-together-failed");
    tap("抱歉,载入失败\n请点击屏幕刷新");
    EXPECT_TRUE(comesToRead("¥ 79.00"));
    savePicture("buy-together");
    openOffers();
    tap("甲");
    // The page's text comes from product 1602, not from the name in the row.
    EXPECT_TRUE(comesToReadPart("卧室床头灯"));
}
