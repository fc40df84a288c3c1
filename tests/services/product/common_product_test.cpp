/*
 * Checks how products are read from replies that name the same facts differently, and how
 * malformed parts are treated. Values are built from JSON and handed straight to the parser,
 * without a service. The last test turns an advert into a product and back into the information a
 * link carries.
 */
#include "services/product/common_product.h"

#include <gtest/gtest.h>

TEST(CommonProduct, readsEachSpellingOfItsKeys)
{
    // The four entries must give identical products. In the third, product_id 123 wins over id 9,
    // and in the fourth an empty sale_price does not displace the price of 59. Numbers become
    // text.
    const auto products = productsFrom(Value::fromJson(R"([
        {"id": "123", "name": "A", "price": 59, "img_url": "u", "productpoints": 5},
        {"product_id": 123, "product_name": "A", "sale_price": "59", "image_url": "u", "product_points": "5"},
        {"id": "9", "product_id": "123", "ProductName": "A", "vlprice": "59", "img_url": "u", "productpoints": 5},
        {"ID": "123", "productName": "A", "price": "59", "sale_price": "", "img_url": "u", "productpoints": 5}])"));
    ASSERT_EQ(products.size(), 4);
    for (const auto &product : products) {
        EXPECT_EQ(
            QStringList({ product->vl_id, product->name, product->price, product->img_url, product->productpoints }),
            QStringList({ "123", "A", "59", "u", "5" }));
    }
}

TEST(CommonProduct, takesEntriesStarsAndRangesOnlyFromDictionaries)
{
    // Of five entries the text, the null and the nested list are dropped, leaving two. Stars given
    // as text and a range given as a list yield null records, and the number 1 does not count as
    // true for is_ads.
    const auto products = productsFrom(Value::fromJson(R"([
        {"stars": {"full_star": 4, "has_half_star": true}, "range_price": {"minSalePrice": 10, "maxSalePrice": 20}},
        "7", null, [{"id": 1}],
        {"stars": "4", "range_price": [], "is_ads": 1}])"));
    ASSERT_EQ(products.size(), 2);
    EXPECT_EQ(products[0]->stars->full_star, "4");
    EXPECT_EQ(products[0]->stars->has_half_star, "1");
    EXPECT_EQ(products[0]->rangePrice->maxSalePrice, "20");
    EXPECT_FALSE(products[1]->stars);
    EXPECT_FALSE(products[1]->rangePrice);
    EXPECT_FALSE(products[1]->is_ads);
}

TEST(CommonProduct, anAdvertSurvivesItsWayThroughALink)
{
    const Value info = Value::fromJson(R"({"is_ads": true, "product_id": "5", "ad_id": "7", "callback_url": "c"})");
    EXPECT_EQ(CommonProduct::generateFromExtraInfo(info).extraInfo(), info);

    // Without one of these three keys there is no advert to pass on, so extraInfo is absent
    // altogether. The change is made to a copy, which leaves info whole for the next round.
    for (const char *needed : { "product_id", "ad_id", "callback_url" }) {
        Value incomplete = info;
        incomplete.set(needed, {});
        EXPECT_TRUE(CommonProduct::generateFromExtraInfo(incomplete).extraInfo().isAbsent()) << needed;
    }
}
