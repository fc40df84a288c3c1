/*
 * Works through the wish list of "lin" in the app's own views, while faults set on the shop delay,
 * refuse or cut off its replies. Section 0 of the table holds the wishes and section 1 the row
 * that loads more, so the two row counts tell how much is listed and whether more is to come.
 * Deletions between two pages shift what the shop lists next, and the final counts show that no
 * wish was passed over.
 */
#include "sampleshop/state/account/customer.h"
#include "support/shop_test.h"
#include "swiping.h"
#include "ui/screens/navigation_controller.h"
#include "ui/tables/table_view.h"

namespace {

class WishTest : public ShortShopTest {
protected:
    void openWishes()
    {
        logIn("lin");
        open("wishlist://");
        waitForReplies();
    }

    static ui::TableView &table() { return *findView<ui::TableView>(); }

    static void deleteRow(int row)
    {
        // The rectangle is in the table's coordinates but the drag takes the window's, so a
        // scrolled table would be swiped at the wrong height without the conversion.
        swipeAt(table().convert(table().rectOfRow({ 0, row }).center()).y());
        tap("删除");
    }

    static void loadMore()
    {
        table().scrollRowToMiddle({ 1, 0 }, ui::Animated::No);
        tap("加载更多");
        waitForReplies();
    }
};

}

TEST_F(WishTest, noProductIsSkippedAfterDeletionsOrAFailedPage)
{
    openWishes();
    EXPECT_TRUE(reads("现在有货"));
    skipTime(1);
    savePicture("wishes");
    const auto before = shop.customer("lin").wishes;
    ASSERT_EQ(before.size(), 13);

    // The later deletion is answered first.
    auto late = shop.on("delete_wishlist").hold();
    deleteRow(2);
    ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));
    deleteRow(0);
    // Ten wishes are listed at first. The answered deletion leaves 9 while the held one still has
    // its row, and the release leaves 8.
    ASSERT_TRUE(eventually([] { return table().numberOfRows(0) == 9; }));
    late.release();
    waitForReplies();
    EXPECT_EQ(table().numberOfRows(0), 8);

    shop.on("list_wishlist").error(7, "系统繁忙");
    loadMore();
    EXPECT_TRUE(reads("系统繁忙"));
    savePicture("wishes-more");
    skipTime(3);
    loadMore();
    table().scrollRowToMiddle({ 1, 0 }, ui::Animated::No);
    ui::Customer::drag({ 160, 400 }, { 160, 150 }); // Past the end.
    waitForReplies();
    // 13 wishes less the 2 deleted.
    EXPECT_EQ(table().numberOfRows(0), 11);
    EXPECT_EQ(table().numberOfRows(1), 0);

    table().scrollRowToTop({ 0, 0 }, ui::Animated::No);
    skipTime(3);
    tap("编辑");
    savePicture("wishes-editing");
    tap("完成");
    tap(*table().cellAt({ 0, 1 }));
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 3);
}

TEST_F(WishTest, norAfterADeletionWhoseReplyIsLost)
{
    openWishes();
    shop.on("delete_wishlist").hangUp();
    deleteRow(0);
    waitForReplies();
    skipTime(3);
    while (table().numberOfRows(1) > 0)
        loadMore();
    // The deletion counts although its reply was lost: 13 - 1.
    EXPECT_EQ(table().numberOfRows(0), 12);
}

TEST_F(WishTest, deletingTheLastWishLeavesTheWayToTheShop)
{
    shop.on("list_wishlist").error(7, "系统繁忙");
    // Faults on one request are used up in turn: the first list is refused, and the reload gets
    // this page.
    shop.on("list_wishlist").body(R"({"errorCode":0,"pageinfo":{"total":1,"page_total":1},
        "list":[{"id":1043,"name":"水壶","price":"59.00","stock_quantity":2}]})");
    openWishes();
    EXPECT_TRUE(reads("系统繁忙"));
    tap("抱歉,载入失败\n请点击屏幕刷新");
    EXPECT_TRUE(comesToRead("区域购买"));
    EXPECT_FALSE(reads("加载更多"));

    deleteRow(0);
    EXPECT_TRUE(comesToRead("你还未收藏任何商品"));
    EXPECT_EQ(lastRequest("delete_wishlist").value("product_id"), "1043");
    skipTime(3);
    savePicture("wishes-empty");
    tap("随便逛逛");
    EXPECT_TRUE(ceasesToRead("我的收藏"));
}
