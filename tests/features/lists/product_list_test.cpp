/*
 * Drives product lists as a customer would and checks the screen, the requests the shop received
 * and the operation log. Tests mostly start from a category or search link, wait for the replies,
 * then tap, drag or post a notice. A fault is set on the shop before the step whose reply it
 * should change, and without always() it serves one reply, so a second try meets the shop's
 * ordinary answer. The helpers look the table up anew at each call, and reaching for a tile
 * scrolls the table, which can itself load a further page.
 */
#include "base/clock.h"
#include "base/notices.h"
#include "core/logs/user_operate_log.h"
#include "core/support/views.h"
#include "features/lists/list_header.h"
#include "features/lists/product_list_vc.h"
#include "features/product/header/collect_button.h"
#include "kit/products/product_item_view.h"
#include "kit/products/product_list_cell.h"
#include "sampleshop/state/account/customer.h"
#include "services/content/ads_center.h"
#include "services/search/search_option.h"
#include "shell/screens.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"
#include "ui/tables/table_view.h"

#include <gmock/gmock.h>

using testing::HasSubstr;

namespace {

constexpr auto Apology = "抱歉，没有找到符合条件的商品";

class ProductListTest : public ShopTest {
protected:
    // Returns only after the replies are in, so rows can be read at once. Faults meant for the
    // first page must be set before this call.
    static void openList(const QString &link)
    {
        open(link);
        waitForReplies();
    }

    static ui::TableView &table() { return *findView<ui::TableView>(); }

    // Rows out of sight have no cell to look in, so the row is brought to the middle without
    // animation and laid out before cellAt is asked. The row must exist, since the cell is
    // dereferenced. The column counts the tiles within a row: tileAt(0, 1) is the second tile of
    // the first row. The table stays where this leaves it.
    static Ref<ProductItemView> tileAt(int row, int column = 0)
    {
        table().scrollRowToMiddle({ 0, row }, ui::Animated::No);
        table().layoutNow();
        return VLFunction::findAllSpecifyViewByClass<ProductItemView>(*table().cellAt({ 0, row })).at(column);
    }

    // The point is in the tile's own coordinates and is converted before the tap. It has to move
    // along if the heart's place in the tile changes.
    static void tapHeart(const ProductItemView &tile) { tapAt(tile.convert(QPointF(130, 194))); }

    // A negative distance moves the finger up and so leads further down the list; a positive one
    // leads back. With -200 the finger goes from y 300 to 100 in ten steps of 20. Distances below
    // -300 would take it past the top of the screen.
    static void dragBy(double distance)
    {
        const QPointF start(160, 300);
        ui::Customer::press(start);
        for (int step = 1; step <= 10; ++step) {
            ui::Customer::wait(0.04);
            ui::Customer::move(start + QPointF(0, distance * step / 10));
        }
        // The finger rests before it lifts, so the list stops where the drag left it instead of
        // gliding on.
        ui::Customer::wait(0.3);
        ui::Customer::release();
        skipAnimations();
    }

    static bool isBarHidden() { return VLUIUtils::selectedTab()->isBarHidden(); }
    static std::string logged() { return UserOperateLog::getUserLogData().toStdString(); }
};

}

TEST_F(ProductListTest, sortingAsksOncePerOrderAndThePriceTurnsAtEachTap)
{
    openList("category://cid=1100");
    EXPECT_TRUE(comesToReadPart("潮流女装 共"));
    savePicture("list");

    QStringList orders;
    // Six taps make only five requests: the second tap on 销量 asks for nothing, while the second on
    // 价格 turns price_0 into price_1. With the default_0 of opening, that gives the six orders
    // expected below.
    for (const QString tab : { "销量", "销量", "价格", "价格", "评分", "最新" }) {
        // Leaves the start of the list before each tap. Otherwise the check for row 0 after the
        // loop would hold even if a new order kept the old position.
        tileAt(2);
        tap(tab);
        waitForReplies();
    }
    for (const auto &request : sent("list_category"))
        orders += request.value("sort_type");
    EXPECT_EQ(orders.join(' '), "default_0 sales_1 price_0 price_1 score_1 time_1");
    EXPECT_TRUE(table().cellAt({ 0, 0 })) << "A new order is read from its beginning.";
    EXPECT_THAT(logged(), HasSubstr("[1083][5116]"));
    EXPECT_THAT(logged(), HasSubstr("[tab=价格]"));
}

TEST_F(ProductListTest, draggingLoadsPagesAndMakesRoomUntilTheCustomerTurnsBack)
{
    openList("category://cid=1100");
    dragBy(-200);
    EXPECT_TRUE(isBarHidden());
    EXPECT_FALSE(reads("销量"));
    savePicture("list-collapsed");

    // The bars are hidden at this point. Opening a product must show them, and coming back must
    // hide them again, because the list is still scrolled down.
    tap(*tileAt(1));
    EXPECT_FALSE(isBarHidden()) << "The product's page needs its way back.";
    goBack();
    EXPECT_TRUE(isBarHidden());
    dragBy(60);
    EXPECT_FALSE(isBarHidden());
    EXPECT_TRUE(reads("销量"));

    // How many drags reach the end of the first page depends on the height of its rows, so
    // dragging goes on until the latest request is for page 2.
    EXPECT_TRUE(eventually([&] {
        dragBy(-280);
        return lastRequest("list_category").value("page") == "2";
    }));
    waitForReplies();
    tapPicture("productList_gotoTop");
    EXPECT_FALSE(isBarHidden());
    EXPECT_TRUE(table().cellAt({ 0, 0 }));
}

TEST_F(ProductListTest, keywordsLeadToAnotherSearchAndSlideAwayIfLeftAlone)
{
    // Seven keywords are sent to show that the header takes six: 六 is read below and 七 is not.
    shop.on("all_search").set("/search_relate_keywords", R"(["大衣","二","三","四","五","六","七"])");
    Clock::hold(); // Or a slow machine would see the keywords leave.
    openList("search://key=南枝");
    savePicture("list-header");
    EXPECT_TRUE(reads("您是不是要找："));
    EXPECT_TRUE(reads("六"));
    EXPECT_FALSE(reads("七"));
    // Time is held, so the keywords stay until this step takes it past their delay. The table then
    // stands at 104 although nobody has touched it.
    skipTime(2.1);
    EXPECT_EQ(table().contentOffset().y(), 104);

    tap(*findView<VLProductListShopView>());
    EXPECT_NE(VLUIUtils::selectedTab()->screens().size(), 2);
    goBack();

    // The keywords have slid out above the table's top, so the table goes back to its start before
    // one of them can be tapped.
    table().setContentOffset({});
    tap("大衣");
    EXPECT_TRUE(comesToReadPart("大衣 共"));
    EXPECT_THAT(logged(), HasSubstr("[search://key=大衣][hotkey=大衣]"));

    // The notice changes the search of the list that is already open. Its eight characters are too
    // long for the title, which keeps the first five and adds dots.
    notify(refreshDataNotice, "无线蓝牙降噪耳机");
    EXPECT_TRUE(comesToReadPart("无线蓝牙降... 共"));
}

TEST_F(ProductListTest, findingNothingAndFailingAreDifferentNews)
{
    // This error is spent on the first search. The retry further down reaches the shop's own
    // search, which finds nothing for these words, so the same list shows first a failure and then
    // an apology.
    shop.on("all_search").error(7, "系统繁忙");
    openList("search://key=不存在的东西");
    EXPECT_TRUE(reads("系统繁忙"));
    EXPECT_FALSE(reads(Apology));
    savePicture("list-failed");

    shop.on("list_reco").error(7);
    tap("刷新一下");
    EXPECT_TRUE(comesToRead(Apology));
    EXPECT_TRUE(comesToRead("猜你喜欢")) << "Best sellers stand in for the recommendations.";
    skipTime(2);
    savePicture("list-empty");
    goBack();

    // An empty category apologises too but offers no suggestions, unlike the empty search above.
    shop.on("list_category").body(R"({"errorCode":0,"page":{"total":0},"products":[]})");
    openList("category://cid=1100");
    EXPECT_TRUE(reads(Apology));
    EXPECT_FALSE(reads("猜你喜欢"));
}

TEST_F(ProductListTest, anEmptySearchBringsTheBarsBack)
{
    openList("search://key=南枝");
    dragBy(-200);
    // Without hidden bars to begin with, the checks after the empty result would prove nothing.
    ASSERT_TRUE(isBarHidden());
    notify(refreshDataNotice, "不存在的东西");
    ASSERT_TRUE(comesToRead(Apology));
    EXPECT_FALSE(isBarHidden());
    EXPECT_TRUE(reads("销量"));
    skipTime(2);
    savePicture("list-empty-after-scrolling");
}

TEST_F(ProductListTest, aLaterPageWithoutProductsOnlyEndsTheList)
{
    openList("category://cid=1100");
    // Keeps the whole title, count included, to compare at the end: a reply without a total must
    // not change the one shown.
    const QString title = texts().filter("潮流女装 共").value(0);
    ASSERT_FALSE(title.isEmpty());
    // The second page has neither products nor a page entry, yet it is no error. It must be taken
    // as the end of the list and not as an empty result.
    shop.on("list_category").where("page", "2").body(R"({"errorCode":0})").always();
    EXPECT_TRUE(eventually([&] {
        dragBy(-280);
        return lastRequest("list_category").value("page") == "2";
    }));
    waitForReplies();
    EXPECT_FALSE(reads(Apology));
    // The list must stay where the customer was rather than start over or give way to the apology.
    EXPECT_GT(table().contentOffset().y(), 200);
    dragBy(-280);
    waitForReplies();
    // Page 1 and page 2 make two requests. The further drag just before must not ask for page 2
    // again or go on to page 3.
    EXPECT_EQ(shop.requests("list_category").size(), 2);
    dragBy(60);
    EXPECT_TRUE(reads(title));
}

TEST_F(ShortShopTest, anEmptySearchFitsTheShortScreen)
{
    open("search://key=不存在的东西");
    EXPECT_TRUE(comesToRead(Apology));
    EXPECT_TRUE(comesToRead("猜你喜欢"));
    savePicture("list-empty-short");
}

TEST_F(ProductListTest, anOpenedAdvertIsReportedAndRemembered)
{
    openList("category://cid=1100");
    // The id is read before the tile is opened, to compare with what is reported afterwards.
    const auto advert = tileAt(5);
    const QString adId = advert->info()->ad_id;
    EXPECT_TRUE(reads("热荐"));
    waitForReplies();
    savePicture("list-adverts");
    tap(*tileAt(5));
    ASSERT_TRUE(eventually([&] { return !shop.requests("/ad/click").isEmpty(); }));
    EXPECT_EQ(lastRequest("/ad/click").value("ad_id"), adId);
    // The id of the opened advert follows the bar, so an id of 12 would give a string ending in
    // vlapp_iphone|12.
    EXPECT_EQ(VLAdsCenter::sharedInstance().calculateString(), "&order_follow_source=vlapp_iphone|" + adId);
}

TEST_F(ProductListTest, theHeartAsksForALoginAndFollowsWhatTheShopSays)
{
    openList("category://cid=1100");
    const qint64 id = integerOf(tileAt(0)->info()->vl_id);
    // Nobody is logged in, so this tap brings up the login form. The wish is then carried out
    // without a second tap on the heart.
    tapHeart(*tileAt(0));
    typeLogin("new", "velora1");
    EXPECT_TRUE(comesToRead("加入收藏成功"));
    EXPECT_TRUE(shop.customer("new").wishesFor(id));
    // Goes away from the first row and back, so that the heart must also be right when its row is
    // shown again.
    tileAt(3);
    EXPECT_TRUE(tileAt(0)->favored());

    // Only the first removal fails: the heart stays lit and the message says so. The second
    // succeeds and puts the heart out.
    shop.on("delete_wishlist").error(7);
    for (const bool succeeds : { false, true }) {
        tapHeart(*tileAt(0));
        EXPECT_TRUE(comesToRead(succeeds ? "取消收藏成功" : "取消收藏失败"));
        EXPECT_EQ(tileAt(0)->favored(), !succeeds);
    }

    skipTime(2);
    tapPicture("productList_myfavor");
    EXPECT_TRUE(comesToRead("您还没有收藏任何商品"));
    savePicture("list-no-favourites");
}

TEST_F(ProductListTest, theHeartOutlastsALapsedLoginAndFollowsThatOfTheProductsPage)
{
    logIn("new");
    openList("category://cid=1100");
    // The app believes it is logged in, and only the shop's reply says otherwise. The login must
    // be asked for and the wish sent again.
    shop.on("add_wishlist").error(ErrorCode::LoginNeeded);
    tapHeart(*tileAt(0));
    typeLogin("new", "velora1");
    ASSERT_TRUE(comesToRead("加入收藏成功"));
    EXPECT_TRUE(tileAt(0)->favored());

    skipTime(3);
    tap(*tileAt(0));
    waitForReplies();
    // The product is a favourite by now, so this button takes it off again, and the list has to
    // show that on return.
    tap(*findView<CollectButton>());
    waitForReplies();
    goBack();
    EXPECT_FALSE(tileAt(0)->favored());
}

TEST_F(ProductListTest, theHeartsGoOutWhenSomebodyElseLogsIn)
{
    logIn("lin");
    openList("category://cid=1100");
    ASSERT_TRUE(tileAt(0)->favored());
    shop.on("add_wishlist").error(ErrorCode::LoginNeeded);
    // The other tile of the row is tapped only to bring up a login. The first tile's heart
    // belonged to the former customer and must not stay lit for the new one.
    tapHeart(*tileAt(0, 1));
    typeLogin("new", "velora1");
    ASSERT_TRUE(eventually([] { return findView<ProductItemView>(); }));
    EXPECT_FALSE(tileAt(0)->favored());
}

TEST_F(ProductListTest, theFavouritesPageOnUntilTheyEndAndOpenTheirProducts)
{
    logIn("lin");
    openList("category://cid=1100");
    dragBy(-200);
    // E-books are left out of the favourites, so this first page yields no row at all. The list
    // has to ask for the next page by itself.
    shop.on("list_wishlist").set("/list", R"([{"id":1,"is_ebook":1}])");
    tapPicture("productList_myfavor");
    waitForReplies();
    savePicture("list-favourites");
    EXPECT_TRUE(reads("我的收藏"));
    EXPECT_EQ(table().numberOfRows(0), 3) << "A page of e-books isn't the end.";

    // The first page and at least one more have come already. Two further rounds may bring the
    // requests to three and no higher, so asking stops when the favourites end.
    for (int round = 0; round < 2; ++round) {
        tileAt(1);
        waitForReplies();
    }
    EXPECT_EQ(sent("list_wishlist").size(), 3);

    tap(*tileAt(0));
    EXPECT_THAT(logged(), HasSubstr("[1503][4201]"));
    EXPECT_THAT(logged(), HasSubstr("[source=1083]"));
    EXPECT_FALSE(isBarHidden());
}

TEST_F(ProductListTest, aFailedQueryLeavesNoOldRowsAndCanBeAskedForAgain)
{
    // Each case pairs a query that fails with the text to tap for another try. A tab that failed
    // can be tapped again, although a repeated tap on a loaded tab asks for nothing, and another
    // tab serves as well. The cases share one list, so each starts from the recovery of the one
    // before.
    const struct {
        std::function<void()> query;
        QString retry;
    } cases[] = {
        { [] { tap("销量"); }, "销量" },
        { [] { tap("评分"); }, "最新" },
        { [] { notify(refreshDataNotice, "耳机"); }, "刷新一下" },
        { [] {
             tap("筛选");
             waitForReplies();
             tap("确定");
         },
            "刷新一下" },
    };
    openList("search://key=南枝");
    for (const auto &[query, retry] : cases) {
        shop.on("all_search").error(7, "系统繁忙");
        query();
        ASSERT_TRUE(comesToRead("系统繁忙"));
        shop.clearFaults();
        skipTime(2.5);
        // Rows and count of the earlier result must go, or they would pass for the answer to the
        // failed query.
        EXPECT_FALSE(findView<ProductItemView>());
        EXPECT_TRUE(texts().filter("个结果").isEmpty());
        savePicture("list-query-failed");

        tap(retry);
        waitForReplies();
        EXPECT_TRUE(findView<ProductItemView>());
        EXPECT_FALSE(reads("刷新一下"));
    }
}

TEST_F(ProductListTest, favouritesThatFailToComeCanBeAskedForAgain)
{
    logIn("lin");
    openList("category://cid=1100");
    shop.on("list_wishlist").where("page", "1").error(7);
    tapPicture("productList_myfavor");
    ASSERT_TRUE(comesToRead("刷新一下"));
    skipTime(2.5);
    savePicture("list-favourites-failed");

    // Also when all that has come so far is left out.
    shop.on("list_wishlist").where("page", "1").set("/list", R"([{"id":1,"is_ebook":1}])");
    // The first page now holds only an e-book and the second fails, so no row is there to scroll.
    // The button for more has to remain as the way on.
    shop.on("list_wishlist").where("page", "2").error(7);
    tap("刷新一下");
    tap("加载更多");
    waitForReplies();
    EXPECT_EQ(table().numberOfRows(0), 3);
}

TEST_F(ProductListTest, theTitleCanTakeWordsAndSuggestOthers)
{
    show("list-suggestions");
    waitForReplies();
    EXPECT_TRUE(reads("台灯"));
    EXPECT_THAT(UserOperateLog::getUserLogData().toStdString(), HasSubstr("4602"));
    // The two backspaces remove the two characters of 台灯 before the new word is typed.
    type("\b\b耳机");
    ASSERT_TRUE(comesToRead("蓝牙耳机"));
    savePicture("list-suggestions");
    tap("蓝牙耳机");
    EXPECT_TRUE(comesToReadPart("蓝牙耳机 共"));
    EXPECT_THAT(UserOperateLog::getUserLogData().toStdString(), HasSubstr("suggest="));

    goBack();
    EXPECT_TRUE(comesToReadPart("台灯 共"));
    // The cast to a reference throws if another kind of screen is on top, so a wrong way back ends
    // the test here.
    dynamic_cast<VLProductListVC &>(*VLUIUtils::topScreen()).clearTextAndReSearch();
    skipAnimations();
    // Return after a blank alone must not search. The character typed next does, and the search
    // history below holds it without the blank.
    type(" \n茶\n");
    EXPECT_TRUE(comesToReadPart("茶 共"));
    EXPECT_EQ(SearchOption::searchOptions(), (QStringList { "蓝牙耳机", "茶" }));
}

TEST_F(ProductListTest, hotSearchesTheMoreButtonAndSearchingAnewWorkWhereTheyAreAskedFor)
{
    openList("category://cid=1100");
    auto &list = dynamic_cast<VLProductListVC &>(*VLUIUtils::topScreen());
    const double height = table().contentSize().height();
    list.showLoadMoreView();
    // The event goes straight to the footer, so the button need not be in sight.
    as<ui::Control>(table().footerView())->send(ui::Tapped);
    waitForReplies();
    // Growth by more than one cell's height shows that rows were added and not merely the footer.
    EXPECT_GT(table().contentSize().height(), height + VLProductListCell::Height);
    list.hideLoadMoreView();
    EXPECT_FALSE(table().footerView());

    list.configHotKeywordsViewWithHotKeywords({ "台灯" });
    table().setContentOffset({});
    tap("台灯");
    EXPECT_TRUE(comesToReadPart("台灯 共"));
    // On a category's list a tapped keyword leaves no hotkey entry, whereas on a search list it
    // does.
    EXPECT_THAT(UserOperateLog::getUserLogData().toStdString(), testing::Not(HasSubstr("hotkey=")));

    // Searching anew leaves the list altogether: only the tab's first screen remains.
    list.researchBtnPressed();
    skipAnimations();
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 1);
}
