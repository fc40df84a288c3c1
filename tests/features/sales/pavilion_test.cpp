/*
 * Tests the search within a themed hall of the shop, reached by the button at the right of its
 * title bar. Category, price limit and words are set separately and go out together in one
 * request, sent when the words are confirmed.
 */
#include "kit/panels/slide_layer.h"
#include "support/shop_test.h"
#include "ui/entry/text_field.h"
#include "ui/screens/navigation_controller.h"

namespace {

class Pavilion : public ShopTest {
protected:
    static void openSearch()
    {
        open("guan://page_id=3020");
        ASSERT_TRUE(comesToRead("衣橱馆"));
        savePicture("pavilion");
        tap(*VLUIUtils::topScreen()->navigationItem().right().first());
    }
    static bool readsPart(const QString &part) { return !texts().filter(part).isEmpty(); }
};

TEST_F(Pavilion, aSearchIsNarrowedByCategoryPriceAndWords)
{
    openSearch();
    tap("女装");
    savePicture("pavilion-search");
    tap("男装");
    EXPECT_FALSE(reads("鞋靴箱包"));

    type("100% 棉");
    tap("筛选");
    waitForReplies();
    scrollTo("元");
    tap(*findView<ui::TextField>()); // The highest price.
    type("70");
    // Ends the typing first, so that the price is complete when the panel is confirmed.
    VLSlideLayer::sharedLayer().slipPage()->endEditing();
    tap("确定");
    waitForReplies();
    // Choosing a category or a price doesn't search by itself.
    EXPECT_TRUE(sent("all_search").isEmpty());

    // Brings the cursor back from the panel to the words, which are still there.
    tap("100% 棉");
    type("\n");
    waitForReplies();
    const auto sent = lastRequest("all_search");
    EXPECT_EQ(
        QStringList({ sent.value("keyword"), sent.value("cid"), sent.value("highp") }).join('|'), "100% 棉|1200|70");
    savePicture("pavilion-results");
    for (const char *found : { "纯棉圆领短袖", "山野印花", "纯棉口袋" })
        EXPECT_TRUE(readsPart(found)) << found;
    for (const char *other : { "重磅纯棉", "纯棉落肩" }) // Too dear; for women.
        EXPECT_FALSE(readsPart(other)) << other;

    goBack();
    EXPECT_TRUE(reads("男装") && reads("请输入"));
    typeInto("请输入", " a&b \n");
    waitForReplies();
    // The ampersand and the outer blanks are dropped, while the limit on the price outlasts the
    // new search.
    EXPECT_EQ(lastRequest("all_search").value("keyword"), "ab");
    EXPECT_EQ(lastRequest("all_search").value("highp"), "70");
}

TEST_F(Pavilion, withoutCategoriesItSearchesEverywhereButNeverForNothing)
{
    shop.on("list_cms_info").where("pageid", "3020").remove("/ret/0/content/value");
    openSearch();
    // Nothing is left of this once it's cleaned, so no request may go out. The three backspaces
    // then remove its three characters.
    type(" & \n");
    type("\b\b\b台灯\n");
    waitForReplies();
    ASSERT_EQ(sent("all_search").size(), 1);
    EXPECT_EQ(lastRequest("all_search").value("keyword"), "台灯");

    goBack();
    tapPicture("nav_back");
    EXPECT_TRUE(reads("衣橱馆"));
}

}
