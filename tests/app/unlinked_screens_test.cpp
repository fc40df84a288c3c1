/*
 * Checks that screens no link leads to close again when the shop's reply lacks their data, or
 * offer a retry if only the review's text is missing.
 */
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"

using UnlinkedScreen = ShopTest;

TEST_F(UnlinkedScreen, staysAwayWhenTheShopAnswersWithoutItsData)
{
    const std::pair<const char *, const char *> cases[] = { { "buy-together", "get_product" },
        { "book-review", "get_product" }, { "review-replies", "get_product_reviews" } };
    logIn("lin");
    for (const auto &[screen, action] : cases) {
        shop.on(action).body(R"({"errorCode":0})");
        show(screen);
        EXPECT_TRUE(comesToRead("加载失败，请稍后重试")) << screen;
        EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 1) << screen;
        // The message could otherwise outlast this round and pass for that of the next.
        skipTime(3);
    }
}

TEST_F(UnlinkedScreen, offersARetryForAReviewThatComesWithoutItsText)
{
    shop.on("get_review_and_feedbacks").body(R"({"errorCode":0})");
    show("review-replies");
    tap("加载失败，请点击屏幕重试");
    EXPECT_TRUE(comesToRead("已获积分： 30"));
}
