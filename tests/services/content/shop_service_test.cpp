/*
 * Pins the requests of the shop service, reads a shop's home page from the sample shop and checks
 * the address of its web page. That address is built without a request, from the shop's id, the
 * identity of the client and the stored PermanentID.
 */
#include "services/content/shop_service.h"

#include "base/user_defaults.h"
#include "core/request/identity.h"
#include "services/wire_test.h"

#include <QUrlQuery>

TEST_F(WireTest, shopService)
{
    VLShopService s;
    expectSent({
        { [&] { s.getShopShowtype("7", 1, {}); }, "get_mixshop_show_type&shop_id=7&type=1 | port 9091" },
        { [&] { s.getShopHome("7", {}); }, "shop_main&shop_id=7&img_size=h | port 8286" },
        { [&] { s.getShopProfile("7", {}); }, "shop_main&shop_id=7" },
        { [&] { s.getShopScroll("7", {}); }, "shop_scroll&shop_id=7" },
        { [&] {
             s.searchInShop("7", 2, 10, { "3", "a&b", "sale" }, {});
         },
            "shop_search&shop_id=7&page_no=2&page_size=10&category_id=3&keyword=a%26b&sort_type=sale" },
        { [&] { s.searchInShop("7", 1, 10, {}, {}); }, "shop_search&shop_id=7&page_no=1&page_size=10" },
    });
}

TEST_F(ServiceTest, aShopsCategoriesEndAtWhatIsNoCategory)
{
    VLShopService service;
    const auto home = [&] { return await<VLShopstore>([&](auto done) { service.getShopHome("2001", done); }); };
    const VLShopstore whole = home();
    EXPECT_EQ(whole.shop_name, "晴朗家居旗舰店");
    ASSERT_EQ(whole.categories.size(), 2);
    // The sub-category carries the id of the shop it belongs to.
    EXPECT_EQ(elementAt(whole.categories[0]->sub_cats, 0)->shopID, "2001");

    // Reading stops at the text "b", so the valid "c" behind it is lost too and one category
    // remains.
    shop.on("shop_main").set("/categories", R"([{"Name": "a"}, "b", {"Name": "c"}])");
    EXPECT_EQ(home().categories.size(), 1);
}

TEST_F(ServiceTest, theAddressOfAWebShopBeginsWithItsEscapedId)
{
    const auto keys = [] {
        // Collects the names of the query's fields in their order, leaving out values such as the
        // time that differ from run to run.
        QStringList all;
        for (const auto &item : QUrlQuery(QUrl(VLShopService::getShopHTML("7"))).queryItems())
            all.append(item.first);
        return all.join(' ');
    };
    const QString always = "shop_id user_client client_version udid time_code timestamp union_id";
    // A PermanentID of "1" adds no field, whereas "12" adds permanent_id at the end.
    UserDefaults::set("PermanentID", "1");
    EXPECT_EQ(keys(), always);
    UserDefaults::set("PermanentID", "12");
    EXPECT_EQ(keys(), always + " permanent_id");

    EXPECT_TRUE(VLShopService::getShopHTML("7&a=#").startsWith(shop.address("/m/shop.php?shop_id=7%26a%3D%23&")));
    // Without an id there is no address at all.
    EXPECT_EQ(VLShopService::getShopHTML(""), "");
}
