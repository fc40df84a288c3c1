/*
 * Checks the composed pages, their components and the adverts beside them. Replies are fetched as
 * a client would, and addresses found in them are fetched in turn, the pictures to see that they
 * exist and an advert's callback to see its click counted. The components are instead shaped
 * directly from a small page written in the test, so that their number and paging are known.
 */
#include "sampleshop/catalogue/composed_pages.h"
#include "sampleshop/shapes/page.h"
#include "sampleshop/shop_fixture.h"
#include "sampleshop/state/world.h"

#include <QRegularExpression>

namespace sampleshop {

TEST_F(Shop, everyPageIsServedWithAllItsPictures)
{
    // Stops at a backslash too, because a picture inside HTML is followed by an escaped quote in
    // the JSON text.
    static const QRegularExpression picture(R"(/img/[^"'\\]+)");
    // Pages share pictures, and a set has each fetched once.
    QSet<QString> pictures;
    for (const Id id : composedPageIds()) {
        const Json reply = get("list_cms_info", "get_screen=1&pageid=" + idText(id));
        EXPECT_FALSE(reply.at("ret").empty());
        for (const auto &match : picture.globalMatch(QString::fromUtf8(bytesOf(reply))))
            pictures.insert(match.captured());
    }
    // Without this a pattern that finds nothing would let the loop below pass.
    EXPECT_FALSE(pictures.isEmpty());
    for (const QString &path : pictures)
        EXPECT_EQ(fetch(path).status, 200) << path.toStdString();
    expectCodes({ { "list_cms_info", "pageid=-77", 1 } });
}

TEST_F(Shop, componentsComeInPagesAndWithTheShopsPrices)
{
    // One component of each sort: a price within HTML, a product with a name of its own, and a
    // list of three products in pages of two.
    const Json page = parseJson(R"({"id": 7, "components": [
        {"kind": 4, "value": {"html": "{price:1201} 元"}},
        {"kind": 46, "value": [{"product": 1201, "product_name": "耳机"}]},
        {"kind": 12, "products": [1042, 1043, 1107], "page_size": 2}]})");
    const Request request;
    shop.withWorld([&](World &world) {
        const Viewer viewer(world, Call(request));
        const Json first = componentsShape(viewer, page, 1, 0);
        EXPECT_EQ(first[0]["content"]["value"]["html"], "299.00 元");
        EXPECT_EQ(column(first[1]["content"]["value"], "sale_price"), "299.00");
        // The price is filled in from the shop, but the name written in the page is kept.
        EXPECT_EQ(column(first[1]["content"]["value"], "product_name"), "耳机");
        EXPECT_EQ(first[2]["page_count"], 2);

        // The second page brings just the list that goes on, with the one product left over after
        // 1042 and 1043.
        const Json second = componentsShape(viewer, page, 2, 0);
        ASSERT_EQ(second.size(), 1);
        EXPECT_EQ(column(second[0]["content"]["value"], "product_id"), "1107");
    });
}

TEST_F(Shop, advertsFitTheirPlaceAndCountTheirClicks)
{
    EXPECT_TRUE(get("ad_cpc", "position=200&refer=appSearch&keyword=没有这个")["products"].empty());
    // "naifen" is the first word in Latin letters and must find adverts as well.
    for (const QString word : { "奶粉", "naifen", "无线耳机" }) {
        // The large page size is there to get the results together, so that an advert repeating
        // one of them is noticed.
        const Json found = get("all_search", "pagesize=200&keyword=" + word)["products"];
        const Json beside = get("ad_cpc", "position=200&refer=appSearch&keyword=" + word)["products"];
        ASSERT_EQ(beside.size(), 2) << word.toStdString();
        for (const Json &advert : beside)
            EXPECT_THAT(column(found, "id"), testing::Not(testing::HasSubstr(advert["id"].get<std::string>())));
    }
    // Ten are asked for, but the place holds two.
    const Json adverts = get("ad_cpc", "position=201&extra=1501&refer=appCategory&pagesize=10")["products"];
    ASSERT_EQ(adverts.size(), 2);
    EXPECT_TRUE(adverts[0].contains("publisher"));
    EXPECT_NE(adverts[0]["category_id"], "1501");

    // fetch wants a path, while the callback is a full address, so the shop's part is cut off.
    fetch(adverts[0]["callback_url"].get<QString>().remove(shop.address()));
    const Id id = adverts[0]["ad_id"].get<QString>().toLongLong();
    shop.withWorld([&](World &world) { EXPECT_EQ(world.advertClicks[id], 1); });

    const std::string alsoBought = column(get("get_product_alsobuy_and_adlist", "product_id=1201")["products"], "id");
    // Some id with "12" in it must be there, but not the product itself.
    EXPECT_THAT(alsoBought, testing::AllOf(testing::HasSubstr("12"), testing::Not(testing::HasSubstr("1201"))));
}

}
