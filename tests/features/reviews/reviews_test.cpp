/*
 * Exercises the customer-facing review screens: the filtered list on a product, the full review
 * with its votes and replies, and the photo viewer. Two plain functions are checked directly; the
 * other tests open a screen, act on it by taps, swipes and typing, then compare the text on it
 * with the requests that reached the sample shop. Failures are arranged beforehand through
 * shop.on(), whose answer is used up by one request unless told otherwise, so a second try meets
 * the normal reply. Late replies are held, released and waited for before the screen is judged.
 */
#include "base/clock.h"
#include "base/files.h"
#include "device/stand_ins.h"
#include "features/reviews/comments_view_controller.h"
#include "features/reviews/my_review_detail_vc.h"
#include "features/reviews/review_replies.h"
#include "features/reviews/see_big_image_view_controller.h"
#include "features/reviews/single_comment_cell.h"
#include "features/reviews/single_image_scroll_view.h"
#include "support/shop_test.h"
#include "ui/views/window.h"

#include <QDir>

namespace {

constexpr auto ListAction = "get_product_reviews";

class Reviews : public ShopTest {
protected:
    // Asks the service directly, without a screen, so a test knows the texts to expect. These
    // requests are counted by sent(ListAction) as well.
    VLProductReviewsInfo page(int number, ReviewFilter filter = ReviewFilter::All)
    {
        return await<VLProductReviewsInfo>(
            [&](auto done) { service_.getReviewListByProductId("1201", number, 10, filter, done); });
    }

    // The first page is handed over ready-made, as the product page would do; given an empty one,
    // the screen has to fetch it by itself.
    static void openReviews(const VLProductReviewsInfo &firstPage)
    {
        ProductV2 product;
        product.productInfoNew = recordFrom<ProductInfoNewV2>(Value::dictionary({ { "product_id", "1201" } }));
        push(make<CommentsViewController>(product, firstPage, make<ui::View>(QRectF(0, 0, 320, 59))));
    }

    // A positive distance moves the finger to the right, centred on x = 160: 150 runs from 85 to
    // 235, and -250 from 285 to 35.
    static void swipe(double distance)
    {
        ui::Customer::drag({ 160 - distance / 2, 300 }, { 160 + distance / 2, 300 });
        skipAnimations();
    }

private:
    VLReviewService service_;
};

QString firstText(const VLProductReviewsInfo &page)
{
    return page.reviewList.value(0)->body;
}

}

TEST(ReviewTexts, longNamesAreShortenedAndTimesLeftOut)
{
    // Four characters stay whole, while of five or more the first four are kept and ** is added.
    // The name for users without a nickname is exempt although it has five. The fish takes two
    // UTF-16 units but counts as one character, so the cut comes after it and not through it.
    const std::pair<QString, QString> names[] = { { "山间小屋", "山间小屋" }, { "山间小木屋", "山间小木**" },
        { "无昵称用户", "无昵称用户" }, { "山间小🐟游", "山间小🐟**" } };
    for (const auto &[name, shown] : names)
        EXPECT_EQ(shownReviewerName(name), shown);
    EXPECT_EQ(shownReviewDate("2014-12-18 09:30:00"), "2014-12-18");
    // A text that doesn't begin with a full date is passed through unchanged.
    EXPECT_EQ(shownReviewDate("12-18 9:30"), "12-18 9:30");
}

TEST_F(Reviews, pageOnFromTheProductPagesFirstPageAndRepeatAFailedOne)
{
    const auto first = page(1);
    const auto second = page(2);
    // The two calls of page() are already in this number. It must not grow when the screen opens,
    // which shows that the first page was taken over and not fetched again.
    const auto asked = sent(ListAction).size();
    openReviews(first);
    EXPECT_TRUE(comesToRead("全部(" + first.total_score_count + ")"));
    EXPECT_TRUE(reads(firstText(first)));
    EXPECT_EQ(sent(ListAction).size(), asked);
    savePicture("reviews");

    shop.on(ListAction).error(7, "系统繁忙");
    auto &table = *findView<ui::TableView>();
    // An offset far past the end is brought back to the last one at which the table can rest, so
    // this goes to the bottom.
    table.setContentOffset(table.nearestRest({ 0, 1e6 }));
    tap("加载更多");
    EXPECT_TRUE(comesToRead("系统繁忙"));
    scrollTo(firstText(second));
    // The failed page isn't counted as loaded: the next request is for page 2 again and not for
    // page 3.
    EXPECT_EQ(lastRequest(ListAction).value("page"), "2");
}

TEST_F(Reviews, showOnlyTheFilterChosenLast)
{
    const auto first = page(1);
    const auto middling = page(1, ReviewFilter::Middling);
    openReviews(first);
    swipe(150);
    waitForReplies();
    EXPECT_EQ(lastRequest(ListAction).value("filtertype"), "4");

    auto late = shop.on(ListAction).where("filtertype", "2").hold();
    tap("好评(" + first.total_crazy_count + ")");
    // The request must have reached the shop before the other filter is tapped, or there would be
    // no late reply to overtake the newer choice.
    ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));
    tap("中评(" + first.total_indifferent_count + ")");
    EXPECT_TRUE(comesToRead(firstText(middling)));
    late.release();
    // Gives the late reply time to arrive and do its harm before the list is read again.
    waitForReplies();
    EXPECT_TRUE(reads(firstText(middling)));

    shop.on(ListAction).error(7, "系统繁忙");
    swipe(-150);
    EXPECT_TRUE(comesToRead("系统繁忙"));
    // When the next filter fails, the reviews of the previous one must go, as they would otherwise
    // stand under the wrong heading.
    EXPECT_FALSE(reads(firstText(middling)));
    savePicture("reviews-failed");
}

TEST_F(Reviews, loadTheirFirstPageIfNeedBeAndSayWhenThereAreNone)
{
    shop.on(ListAction).set("/summary/total_score_count", "0").set("/review_list", "[]");
    // With no first page to start from, the request is the screen's own and meets the empty list
    // arranged above.
    openReviews({});
    EXPECT_TRUE(comesToRead("暂无评论"));
    EXPECT_FALSE(reads("全部(0)"));
    savePicture("reviews-none");
}

TEST_F(Reviews, openInFullWithTheirPoints)
{
    const auto first = page(1);
    openReviews(first);
    tap(firstText(first));
    ASSERT_TRUE(comesToRead("已获积分： 30"));
    EXPECT_EQ(lastRequest("get_review_and_feedbacks").value("is_my_review"), "0");
    EXPECT_FALSE(reads("晒图奖励： 20"));
    tap("已获积分： 30");
    // The breakdown of the points is folded away until the line with their sum is tapped.
    EXPECT_TRUE(reads("晒图奖励： 20"));
    savePicture("review-detail");
}

TEST_F(Reviews, photosTurnInACircleZoomAndAreSavedOnceTheyHaveArrived)
{
    const auto first = page(1);
    const QString lastPhoto = first.reviewList[0]->reviewImages[2]["src"].text();
    // Held before the list opens, so that the photo can't arrive early. The shop matches paths,
    // hence its own address is cut from the front of the link.
    auto late = shop.on(lastPhoto.mid(shop.address().size())).hold();
    openReviews(first);
    tap(*dynamic_cast<SingleCommentCell &>(*findView<ui::TableView>()->cellAt({ 0, 0 })).photos().subviews()[2]);
    ASSERT_TRUE(eventually([] { return findView<VLPageScrollView>(); }));
    skipAnimations();
    VLPageScrollView &pager = *findView<VLPageScrollView>();
    // Kept because the same page is examined again after the pager has moved on.
    const auto shown = as<SingleImageScrollView>(pager.currentPage());
    EXPECT_EQ(pager.currentPageIndex(), 2);

    constexpr QPointF SaveButton(293, 546);
    const QDir album(Files::documents() + "/Pictures");
    tapAt(SaveButton);
    EXPECT_TRUE(reads("图片尚未加载完成"));
    late.release();
    ASSERT_TRUE(eventually([&] { return bool(shown->picture()); }));
    tapAt(SaveButton);
    EXPECT_TRUE(comesToRead("图片保存成功"));
    // One file and not two: the tap made before the photo had arrived saved nothing.
    EXPECT_EQ(album.entryList(QDir::Files).size(), 1);
    skipTime(3);
    savePicture("viewer");

    const auto zoomer = as<ui::ScrollView>(shown->subviews().first());
    Clock::hold(); // Two taps are one double tap only if they come quickly.
    constexpr QPointF RightEdge(300, 284), Middle(160, 284);
    ui::Customer::tap(RightEdge);
    ui::Customer::tap(RightEdge);
    Clock::resume();
    skipAnimations();
    EXPECT_EQ(zoomer->zoom(), 4);
    savePicture("viewer-zoomed");
    swipe(-250);
    // From index 2 a swipe to the left leads on to index 0, which closes the circle.
    EXPECT_TRUE(eventually([&] { return pager.currentPageIndex() == 0; }));
    // The page left behind returns to its natural size. The negative offset leaves 124 points free
    // above the picture, so it's centred again.
    EXPECT_EQ(zoomer->zoom(), 1);
    EXPECT_EQ(zoomer->contentOffset(), QPointF(0, -124));

    tapAt(Middle);
    EXPECT_TRUE(comesToRead("商品评论"));
    EXPECT_FALSE(ui::StatusBar::isHidden());
}

TEST_F(Reviews, aProductsPictureCanBeShared)
{
    ProductV2 product;
    product.productInfoNew = recordFrom<ProductInfoNewV2>(Value::dictionary({ { "product_name", "耳机 & 盒" } }));
    ui::window().root()->present(make<SeeBigImageViewController>(QStringList { "" }, 0, ui::Image(), product));
    skipAnimations();
    constexpr QPointF ShareButton(27, 546);
    tapAt(ShareButton);
    EXPECT_TRUE(comesToRead("分享到"));
}

TEST_F(Reviews, askAGuestToLogInBeforeAVote)
{
    show("review-replies");
    ASSERT_TRUE(comesToRead("已获积分： 30"));
    tap("赞");
    EXPECT_TRUE(eventually([] { return VLTabBarController::current()->presented(); }));
    // The vote is held back on the device and not sent to be refused.
    EXPECT_TRUE(sent("add_vote").isEmpty());
}

TEST_F(Reviews, sayWhatHasBecomeOfAVote)
{
    logIn("lin");
    show("review-replies");
    shop.on("add_vote").error(ErrorCode::LoginNeeded);
    tap("赞");
    typeLogin("lin", "velora1");
    // No second tap is needed: the vote that was refused for want of a login is sent again once
    // the customer has logged in.
    EXPECT_TRUE(comesToRead("赞成功"));
    tap("赞");
    EXPECT_TRUE(comesToRead("已经赞过"));
    shop.on("add_vote").hangUp();
    shop.on("add_vote").body("<html>");
    // Three votes have been sent by now: the refused one, its repetition after the login, and the
    // second tap. The dropped connection makes the fourth and the unreadable reply the fifth.
    for (const int votes : { 4, 5 }) {
        tap("赞");
        waitForReplies();
        EXPECT_EQ(sent("add_vote").size(), votes);
        EXPECT_FALSE(reads("已经赞过"));
    }
}

TEST_F(Reviews, takeAReplyOfFiveCharactersAndKeepItsTextAfterAFailure)
{
    logIn("lin");
    show("review-replies");
    ASSERT_TRUE(comesToRead("已获积分： 30"));
    tap("回应");
    type(" \n");
    EXPECT_TRUE(comesToRead("请填写回应内容"));
    // The line break sends the reply. Four characters are one too few, and the text stays in the
    // bar, so the single character typed later makes five.
    type("说得很对\n");
    EXPECT_TRUE(comesToRead("回应内容太短，不少于5个字"));
    savePicture("review-reply-bar");
    const ui::View &bar = *findView<ReviewReplyBar>();
    EXPECT_LT(bar.convert(bar.bounds()).bottom(), ui::window().height() - 200); // Above the keyboard.

    shop.on("add_review_feedback").error(7, "系统繁忙");
    type("啊\n");
    EXPECT_TRUE(comesToRead("系统繁忙"));
    shop.on("add_review_feedback").error(ErrorCode::LoginNeeded);
    tap("回应");
    type("\n");
    typeLogin("lin", "velora1");
    EXPECT_TRUE(comesToRead("回应成功"));
    EXPECT_EQ(lastRequest("add_review_feedback").value("content"), "说得很对啊");
    // The failure, the refusal for want of a login and the repetition after it. The two replies
    // that were objected to never left the device.
    EXPECT_EQ(sent("add_review_feedback").size(), 3);
}

TEST_F(Reviews, listTheirRepliesPageByPageOnlyIfToldTo)
{
    logIn("lin");
    const QString id = page(1).reviewList.first()->review_id;
    // The fixture's own service is private to it, so this test needs another.
    VLReviewService service;
    // Each reply is awaited before the next is sent, which fixes their order. Twelve are enough to
    // need a second page.
    for (int number = 1; number <= 12; ++number)
        await<VLModel>([&](auto done) {
            service.add_review_feedback_actionByReviewID(id, QString("第 %1 条回应").arg(number), done);
        });
    push(make<VLMyReviewDetailVC>(id, ReviewWriter::Anybody));
    ASSERT_TRUE(comesToRead("已获积分： 30"));
    EXPECT_FALSE(findView<VLMyReviewDetailFeedbackCell>());
    goBack();

    show("review-replies");
    // The newest reply comes first, so the oldest is found on the last page.
    ASSERT_TRUE(comesToRead("第 12 条回应"));
    savePicture("review-replies");
    EXPECT_EQ(lastRequest("get_review_and_feedbacks").value("page"), "1");
    scrollTo("第 1 条回应");
    waitForReplies();
    // One request for the review opened without replies, then two for the pages of the other
    // screen.
    EXPECT_EQ(sent("get_review_and_feedbacks").size(), 3);
}
