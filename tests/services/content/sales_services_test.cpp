/*
 * Covers three sales services: channel pages, daily flash prices and outlets. The wire tests pin
 * query, tail and port, above all which empty arguments are left out. The last test walks through
 * the outlets as a customer would, each reply giving the ids for the next request.
 */
#include "services/content/flash_service.h"
#include "services/content/mix_service.h"
#include "services/content/sorvane_service.h"
#include "services/wire_test.h"

// An empty argument leaves its field out, but "0" is a value and is sent as pn=0. A channel
// request without a page number asks for page 1.
TEST_F(WireTest, channelAndFlashPriceRequests)
{
    VLMixService mix;
    VLFlashService flash;
    // clang-format off
    expectSent({
        { [&] { mix.getMixData({ "", "5" }, {}); }, "channel&page_no=1&img_size=b&channel_id=5" },
        { [&] { mix.getMixData({ "-100", {}, "2", "4", 3 }, {}); }, "channel&page_no=3&img_size=b&page_code=-100&sort=4&tab_index=2" },
        { [&] { flash.getFlashPriceList("10", "0", {}); }, "get_daily_flash_price | tail ps=10&pn=0 | port 8282" },
        { [&] { flash.getFlashPriceList("10", "", {}); }, "get_daily_flash_price | tail ps=10 | port 8282" },
    });
    // clang-format on
}

TEST_F(WireTest, outletRequests)
{
    VLSorvaneService outlet;
    // clang-format off
    expectSent({
        { [&] { outlet.getSorvaneCategories({}); }, "get_outlets_categories | port 8283" },
        { [&] { outlet.getSorvaneBrands("7", {}, "5", {}); }, "get_outlets_brands&category_id=7&page_size=5 | port 8283" },
        { [&] { outlet.getSorvaneproducts({ "3" }, {}, "2", "5", {}); }, "get_outlets_products&shop_id=3&page=2&page_size=5 | port 8283" },
        { [&] { outlet.getSorvaneproducts({ "3", "1", "9" }, "b", {}, {}, {}); }, "get_outlets_products&shop_id=3&active_id=1&brand_id=9&img_size=b | port 8283" },
    });
    // clang-format on
    outlet.cancelService();
    // Brands need a category and products need a shop. Without them nothing is sent, so the
    // service, idle since the cancel above, must still be idle.
    outlet.getSorvaneBrands("", "1", "5", {});
    outlet.getSorvaneproducts({ "" }, {}, "1", "5", {});
    EXPECT_FALSE(outlet.isBusy());
}

TEST_F(ServiceTest, outletLeadsFromACategoryOverABrandToItsProducts)
{
    VLSorvaneService outlet;
    const auto all = await<VLSorvaneCategories>([&](auto done) { outlet.getSorvaneCategories(done); });
    const auto sales = await<VLSorvaneBrand>(
        [&](auto done) { outlet.getSorvaneBrands(all.categories.value(0)->category_id, "1", "5", done); });
    // The sale is found by all three ids of the brand together: shop, active and brand.
    const VLSorvaneBrandInfo brand = *sales.brands.value(0);
    const auto sale = await<VLSorvaneProduct>([&](auto done) {
        outlet.getSorvaneproducts({ brand.shop_id, brand.active_id, brand.brand_id }, "b", "1", "5", done);
    });
    EXPECT_EQ(sale.title, "品牌特卖");
    EXPECT_EQ(sale.products.value(0)->vl_id, "1122");
    EXPECT_EQ(sale.products.value(0)->price, "198.00");
    EXPECT_EQ(sale.pageInfo->page_total, "1");
}
