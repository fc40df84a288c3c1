/*
 * Tests the channel screens, whose lists are split into tabs or sort orders that each keep their
 * own pages. The tests pull the list up for more, change tabs while a reply is held back, and feed
 * in failed or empty answers. What the list holds is then compared with the sample catalogue, so a
 * page that is skipped, repeated or filed under the wrong tab shows up as a wrong list of links.
 * The last test does the same for a page built of blocks, from its failures to its sharing.
 */
#include "core/logs/user_operate_log.h"
#include "features/sales/channel/mix_table_view.h"
#include "features/sales/channel/mix_tabs.h"
#include "kit/refreshing/refresh_view.h"
#include "sampleshop/catalogue/catalogue.h"
#include "support/shop_test.h"

namespace {

// Two kinds of emptiness: here there's a block without entries, in NoItems there's no block at
// all.
constexpr auto NoEntries = R"({"errorCode":0,"mix_data":[{"type":"pic_list","data":[]}]})";
constexpr auto NoItems = R"({"errorCode":0,"mix_data":[]})";

class Channels : public ShopTest {
protected:
    static MIXTableView &list() { return *findView<MIXTableView>(); }
    // Reads the entries held for the chosen tab, including those scrolled out of view.
    static QStringList shown(const char *key)
    {
        QStringList values;
        for (const Value &entry : list().entries(list().tabIndex()))
            values += entry[key].text();
        return values;
    }
    // The expected links in the catalogue's own order. If the category has fewer than count
    // products, the result is simply shorter.
    static QStringList linksIn(const QString &category, int count)
    {
        QStringList links;
        for (const auto *product : sampleshop::catalogue().productsIn(*sampleshop::catalogue().findCategory(category)))
            links += QString("product://pid=%1").arg(product->id);
        return links.mid(0, count);
    }
    // Goes to the end first, because it's the drag beyond it that asks for the next page.
    static void pullUp()
    {
        list().setContentOffset(list().nearestRest({ 0, 1e6 }));
        ui::Customer::drag({ 160, 480 }, { 160, 180 }, 1);
        skipAnimations();
    }
    static void loadMore()
    {
        pullUp();
        waitForReplies();
        EXPECT_FALSE(isLoadingMore());
    }
    // A list that has no more pages has no RefreshView, which counts as not loading.
    static bool isLoadingMore() { return findView<RefreshView>() && findView<RefreshView>()->isLoading(); }
    static void choose(const QString &title)
    {
        // Back to the top, where the row of tabs is in reach.
        list().setContentOffset({});
        tap(title);
    }
    // Climbs from the label to the button round it, as the mark belongs to the button. If there is
    // no such text or button, the answer is false.
    static bool isMarked(const QString &title)
    {
        ui::View *view = ui::Customer::viewReading(title);
        while (view && !dynamic_cast<ui::Button *>(view))
            view = view->superview();
        return view && static_cast<ui::Button *>(view)->isSelected();
    }
};

TEST_F(Channels, eachTabKeepsItsOwnPicturesThroughFailedAndLatePages)
{
    open("chic://");
    waitForReplies();
    savePicture("channel-pictures");
    // Three ways for the second page to go wrong. None may move the page number on, so the good
    // reply that follows is still page 2.
    for (const char *body : { R"({"errorCode":7})", "no JSON", NoItems }) {
        shop.on("channel").body(body);
        loadMore();
    }
    loadMore();

    auto late = shop.on("channel").where("page_no", "3").hold();
    pullUp();
    ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));
    choose("男装");
    ASSERT_TRUE(eventually([] { return list().tabIndex() == "1"; }));
    late.release();
    waitForReplies();
    EXPECT_FALSE(isLoadingMore());
    // The late third page belongs to the tab just left. Were it added here, there would be more
    // than the six links of one page.
    EXPECT_EQ(shown("link_url"), linksIn("men", 6));

    // Also when the tab that the customer goes to needs no request.
    auto later = shop.on("channel").where("page_no", "2").hold();
    pullUp();
    ASSERT_TRUE(eventually([&] { return later.hits() == 1; }));
    choose("女装");
    later.release();
    waitForReplies();
    EXPECT_TRUE(isMarked("女装"));
    loadMore();
    // Three pages of six: neither the failures nor the dropped late reply left a gap or a
    // repetition.
    EXPECT_EQ(shown("link_url"), linksIn("women", 18));

    choose("男装");
    for (int page = 2; page <= 4; ++page)
        loadMore();
    // Three full pages of six and one more picture.
    EXPECT_EQ(shown("link_url"), linksIn("men", 19));
    EXPECT_FALSE(findView<RefreshView>()); // The last page had one picture.
    choose("女装");
    EXPECT_TRUE(findView<RefreshView>());
}

TEST_F(Channels, aTabThatFailsOrIsEmptyGivesTheMarkBack)
{
    open("chic://");
    waitForReplies();
    for (const char *body : { R"({"errorCode":7})", NoEntries, NoItems }) {
        shop.on("channel").body(body);
        choose("鞋包");
        waitForReplies();
        // The tapped tab is marked at first, but without anything to show it hands the mark back
        // to the tab whose pictures are still there.
        EXPECT_TRUE(isMarked("女装") && !isMarked("鞋包")) << body;
        EXPECT_EQ(shown("link_url"), linksIn("women", 6));
    }
    EXPECT_TRUE(reads("暂无数据"));
    loadMore();
    EXPECT_EQ(shown("link_url"), linksIn("women", 12));
}

TEST_F(Channels, theTabsFloatOnTheWayBackAndBothBarsAgree)
{
    open("chic://");
    waitForReplies();
    list().setContentOffset({ 0, 400 });
    EXPECT_FALSE(reads("美妆"));
    // Ten points back up are enough to bring in the floating tabs, though the row at the top of
    // the list is still far out of view.
    list().setContentOffset({ 0, 390 });
    savePicture("channel-floating");
    tap("美妆");
    waitForReplies();
    list().setContentOffset({});
    // At the top the floating copy must be gone, or the title would be read twice.
    EXPECT_EQ(texts().count("美妆"), 1);
    EXPECT_TRUE(isMarked("美妆"));
    EXPECT_THAT(UserOperateLog::getUserLogData().toStdString(), testing::HasSubstr("source=chic#tab=3"));

    const QPointF secondPoster(160, 330);
    tapAt(secondPoster);
    waitForReplies();
    EXPECT_EQ("product://pid=" + lastRequest("get_product").value("pid"), linksIn("beauty", 1).first());
}

TEST_F(Channels, eachOrderKeepsItsOwnProductsThroughFailedAndLateReplies)
{
    open("go://");
    waitForReplies();
    savePicture("channel-products");
    auto late = shop.on("channel").where("sort", "2").hold();
    choose("折扣");
    ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));
    choose("价格");
    // The late reply is let go after the newer order has taken over, so it can only arrive out of
    // turn.
    ASSERT_TRUE(eventually([] { return list().tabIndex() == "4"; }));
    late.release();
    waitForReplies();

    // A second tap on the price would turn its order round, and the other title would change to
    // another order. Both attempts fail, so the mark, the arrow and the next page must still
    // belong to sort 4.
    for (const QString title : { "价格", "折扣" }) {
        shop.on("channel").status(503);
        choose(title);
        waitForReplies();
        EXPECT_TRUE(isMarked("价格"));
        EXPECT_EQ(
            static_cast<ui::Button *>(ui::Customer::viewReading("价格"))->image(), "bottom_arrow_up_hightlighted");
        loadMore();
        EXPECT_EQ(lastRequest("channel").value("sort"), "4");
    }
    const QStringList prices = shown("sale_price");
    // Compared as numbers, since as text 100 would come before 20.
    EXPECT_TRUE(std::ranges::is_sorted(prices, {}, [](const QString &price) { return price.toDouble(); }));
    QStringList links = shown("link_url");
    EXPECT_EQ(links.removeDuplicates(), 0);
    // The first page of ten and one more after each failed change of order.
    EXPECT_EQ(links.size(), 30);

    choose("默认");
    loadMore();
    EXPECT_EQ(shown("link_url"), linksIn("digital", 20));
    const qsizetype before = sent("channel").size();
    // Tapping the chosen title again switches between its two orders. The third tap returns to one
    // already loaded, hence two requests and not three.
    for (const char *code : { "2", "3", "2" }) {
        choose("折扣");
        waitForReplies();
        EXPECT_EQ(list().tabIndex(), code);
    }
    EXPECT_EQ(sent("channel").size(), before + 2);
}

TEST_F(Channels, aPageOfBlocksComesAtASecondTryAndCanBeShared)
{
    shop.on("channel").error(7);
    open("tone://");
    EXPECT_TRUE(comesToRead("频道"));
    goBack();
    skipTime(2);

    shop.on("channel").body(NoItems);
    open("tone://");
    EXPECT_TRUE(comesToRead("暂无数据"));
    // While there's no content to give the page a title, it falls back on a general one, which is
    // gone as soon as the blocks arrive.
    EXPECT_TRUE(reads("频道"));
    savePicture("channel-empty");

    shop.on("channel").error(7, "频道维护中");
    tap("刷新");
    EXPECT_TRUE(comesToRead("频道维护中"));
    savePicture("channel-failed");
    tap("刷新一下");
    EXPECT_TRUE(comesToRead("给冬天的家调个色"));
    EXPECT_FALSE(reads("频道"));
    savePicture("channel-blocks");
    scrollTo("再窝进沙发");
    savePicture("channel-blocks-end");
    tap(*VLUIUtils::topScreen()->navigationItem().right().first());
    EXPECT_TRUE(comesToRead("分享到"));
}

}
