/*
 * Types, taps and goes back through the search tab, the search opened from a list and the category
 * tab. Finding puts blank pages in place of the result lists, so a test learns from a title which
 * filter was handed over. Replies to suggestions are held back to let typing overtake them. The
 * history test works on SearchOption alone.
 */
#include "base/notices.h"
#include "core/images/image_view.h"
#include "services/search/product_filter.h"
#include "services/search/search_option.h"
#include "shell/screens.h"
#include "support/shop_test.h"
#include "ui/entry/focus.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/window.h"

namespace {

constexpr auto Placeholder = "搜索商品、品牌";

// In place of the lists stands a page whose title says what they were asked for.
class Finding : public ShopTest {
protected:
    void SetUp() override
    {
        ShopTest::SetUp();
        // Square brackets mark a search for words and angle ones the list of a category, so a
        // title also tells which way was taken: [耳机|1300] against <连衣裙|1102>.
        screens().searchResults.make = [](const VLProductFilter &filter) {
            return blankScreen(QString("[%1|%2]").arg(filter.keyWord, filter.categoryId));
        };
        screens().categoryProducts.make = [](const VLProductFilter &filter) {
            return blankScreen(QString("<%1|%2>").arg(filter.categoryName, filter.categoryId));
        };
    }
    static void expectListAndGoBack(const QString &title)
    {
        EXPECT_EQ(VLUIUtils::topScreen()->title(), title);
        goBack();
    }
};

TEST_F(Finding, wordsAreSearchedAsTypedAndRemembered)
{
    selectTab(Tab::Search);
    for (const QString typed : { "a&b=c", "100%", "&", "T 恤" }) {
        // The space in front must be trimmed away, while the one within "T 恤" stays. The line
        // break sends the search.
        typeInto(Placeholder, ' ' + typed + '\n');
        expectListAndGoBack('[' + typed + "|]");
    }
    tap("100%");
    expectListAndGoBack("[100%|]");
    tap("保温杯");
    expectListAndGoBack("[保温杯|]");
    tap("羊毛大衣");
    expectListAndGoBack("<|1100>");
    // The latest word stands last. Tapping 100% again moved it behind "T 恤" instead of adding it
    // twice, and 羊毛大衣 is absent because it led to a category.
    EXPECT_EQ(SearchOption::searchOptions(), (QStringList { "a&b=c", "&", "T 恤", "100%", "保温杯" }));
    savePicture("search");

    scrollTo("清空搜索历史");
    tap("清空搜索历史");
    EXPECT_TRUE(comesToRead("还没有搜索记录"));
    EXPECT_TRUE(SearchOption::searchOptions().isEmpty());
}

TEST_F(Finding, suggestionsBelongToTheLatestText)
{
    selectTab(Tab::Search);
    auto older = shop.on("suggest").where("key", "大").hold();
    typeInto(Placeholder, "大");
    // The request for 大 must have reached the shop before the text changes, or there would be no
    // older reply to come late.
    ASSERT_TRUE(eventually([&] { return older.hits() == 1; }));
    // The backspace removes 大, so the field holds just 耳机.
    type("\b耳机");
    ASSERT_TRUE(comesToRead("蓝牙耳机"));
    older.release();
    waitForReplies();
    EXPECT_FALSE(reads("大衣"));
    savePicture("search-hints");

    tap("在「手机数码」中搜索“耳机”");
    expectListAndGoBack("[耳机|1300]");
    typeInto(Placeholder, "降噪");
    tap("降噪耳机");
    expectListAndGoBack("[降噪耳机|]");

    typeInto(Placeholder, "茶");
    tap("取消");
    EXPECT_TRUE(comesToRead("热门搜索"));
    EXPECT_FALSE(reads("取消"));
}

TEST_F(Finding, whatIsOnOfferFollowsTheTypedText)
{
    selectTab(Tab::Search);
    auto late = shop.on("suggest").always().hold();
    typeInto(Placeholder, "erji");
    // This line is built from the typed text and needs no reply.
    EXPECT_TRUE(reads("搜索“erji”"));
    late.release();
    late.end();
    waitForReplies();

    // The new hold keeps the suggestions for "erjiezi" away, so what can be tapped joins the new
    // text to the categories found for "erji".
    late = shop.on("suggest").always().hold();
    type("ezi");
    tap("在「手机数码」中搜索“erjiezi”"); // The categories are still those of the earlier text.
    expectListAndGoBack("[erjiezi|1300]");
}

TEST_F(Finding, aSearchFromAListGoesBackToIt)
{
    const auto list = blankScreen("list");
    QString heard;
    // The notice hands the new words to the list that is already open; no second list is pushed.
    observe(refreshDataNotice, { list.get(), [&](const Value &keyword) { heard = keyword.text(); } });
    push(list);
    shop.on("list_cms_info").error(7);
    push(screens().searchFromList("耳机"));
    ASSERT_TRUE(comesToRead("加载失败，点击重试"));
    savePicture("search-from-list");
    tap("加载失败，点击重试");
    EXPECT_TRUE(comesToRead("保温杯"));
    // The field begins with 耳机, so typing adds to it.
    type(" Pro\n");
    EXPECT_EQ(heard, "耳机 Pro");
    EXPECT_EQ(VLUIUtils::topScreen(), list.get());
}

TEST_F(Finding, noKeyboardRisesOverAPanel)
{
    // Covers the search with a page, runs the given step, goes back and tells whether a field has
    // the focus again.
    const auto comesBack = [](const std::function<void()> &beforeThat) {
        push(blankScreen("result"));
        beforeThat();
        VLUIUtils::selectedTab()->pop(ui::Animated::No);
        return ui::Focus::view() != nullptr;
    };
    push(screens().searchFromList(""));
    EXPECT_TRUE(comesBack([] {}));
    // This case comes last, for nothing takes the covering view away again.
    EXPECT_FALSE(comesBack([] { ui::window().cover(make<ui::View>(), {}); }));
}

TEST_F(Finding, categoriesLeadToLists)
{
    shop.on("list_category_1st").error(7);
    selectTab(Tab::Category);
    waitForReplies();
    EXPECT_FALSE(reads("潮流女装"));
    savePicture("category-failed");
    tap("刷新一下");
    tap("连衣裙");
    expectListAndGoBack("<连衣裙|1102>");
    savePicture("category");

    tap("手机数码");
    ASSERT_TRUE(comesToRead("音箱"));
    // A picture view without an image is still loading; the screenshot waits until none is left in
    // front.
    const auto isBlankPicture = [](ui::View &view) {
        const auto *const picture = dynamic_cast<VLImageView *>(&view);
        return picture && !picture->image();
    };
    EXPECT_TRUE(eventually([&] { return !frontView(isBlankPicture); }));
    savePicture("category-digital");
    scrollTo("蓝牙耳机");
    tap("蓝牙耳机");
    // This entry searches for its words within category 1300, where 连衣裙 above opened a category's
    // list.
    expectListAndGoBack("[蓝牙耳机|1300]");

    // One dropped connection must not keep the category's contents from appearing.
    shop.on("list_category_3st").drop();
    tap("家用电器");
    EXPECT_TRUE(comesToRead("电水壶"));
    tap("全部");
    expectListAndGoBack("<家用电器|1400>");

    tap(Placeholder);
    type("茶\n");
    expectListAndGoBack("[茶|]");
    tap("取消");
    // Cancelling the search returns to the category chosen before it.
    EXPECT_TRUE(comesToRead("电水壶"));
}

TEST(SearchHistory, keepsTheLatestFifty)
{
    for (int word = 0; word <= 50; ++word)
        SearchOption::SaveSearchOption(QString::number(word));
    SearchOption::SaveSearchOption("1");
    const QStringList words = SearchOption::searchOptions();
    EXPECT_EQ(words.size(), 50);
    // Of the 51 words 0 to 50, the 0 falls out. Saving 1 again moves it to the end, which leaves 2
    // first and 1 last: "21".
    EXPECT_EQ(words.first() + words.last(), "21");
}

}
