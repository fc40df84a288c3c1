/*
 * Checks the covers that a view wears while it loads, after it failed, or when it has nothing to
 * show. They are put on and taken off by static calls that name the host view, so the host is the
 * key to whether a cover is already up. Taps then show whether the cover blocks the page and which
 * actions it runs.
 */
#include "core/request/model.h"
#include "kit/overlays/empty_view.h"
#include "kit/overlays/loading_view.h"
#include "kit/overlays/overlay_test.h"
#include "ui/scrolling/scroll_view.h"

using LoadingView = OverlayTest;
using EmptyView = OverlayTest;
using ui::Customer::reads;

TEST_F(LoadingView, coversOnceAndOneCloseUncovers)
{
    VLLoadingView::showFromView(page());
    VLLoadingView::showFromView(page(), VLLoadingView::Ground::Opaque);
    // The first cover stays as it is: later loading calls neither stack nor change its words,
    // which is why one close is enough.
    VLLoadingView::showFromView(page(), "正在加载");
    settle();
    EXPECT_FALSE(reads("正在加载"));
    EXPECT_FALSE(screenTakesTaps());

    VLLoadingView::closeFromView(page());
    settle();
    EXPECT_TRUE(screenTakesTaps());
    EXPECT_TRUE(overlaysOn<VLLoadingView>(page()).isEmpty());
}

TEST_F(LoadingView, comesBackForARequestRightAfterAReply)
{
    VLLoadingView::showFromView(page());
    settle();
    VLLoadingView::closeFromView(page());
    // No time passes after the close, so a cover that is still fading must not count as being up,
    // or this call would be lost.
    VLLoadingView::showFromView(page());
    settle();
    EXPECT_FALSE(screenTakesTaps());
}

TEST_F(LoadingView, saysWhatFailedAndRetriesOnce)
{
    const std::pair<std::function<void()>, QString> cases[] = {
        { [&] { VLLoadingView::showFailure(page(), ErrorCode::NoNetwork, noting("retry")); },
            "网络不太给力,获取数据失败啦." },
        { [&] { VLLoadingView::showFailure(page(), 7, noting("retry")); }, "客户好多哦,忙不过来了..." },
        { [&] { VLLoadingView::showReloadFromView(page(), noting("retry")); }, "加载失败，请点击屏幕重试" },
    };
    for (const auto &[show, text] : cases) {
        // From the second round on, the cover of the round before is still up, so a failure has to
        // replace it.
        show();
        settle();
        EXPECT_TRUE(reads(text));
        ui::Customer::drag({ 100, 100 }, { 100, 200 });
        settle();
        EXPECT_EQ(heard(), "");
        // Each check is also a real tap. The first one retries; the second finds the page still
        // covered and must not retry again.
        EXPECT_FALSE(screenTakesTaps());
        EXPECT_FALSE(screenTakesTaps());
        EXPECT_EQ(heard(), "retry ");
    }
}

TEST_F(LoadingView, mayBeReplacedByItsOwnRetry)
{
    const auto failAgain = [this] { VLLoadingView::showFailure(page(), 7, noting("again")); };
    // The action puts a new cover on the same page while the old one is still handling its tap, so
    // the old one must bear being replaced from inside its own callback.
    VLLoadingView::showReloadFromView(page(), { screen.get(), failAgain });
    settle();
    tapAndSettle("加载失败，请点击屏幕重试");
    tapAndSettle("刷新一下");
    EXPECT_EQ(heard(), "again ");
}

TEST_F(LoadingView, staysInTheMiddleOfAListThatScrollsAndShrinks)
{
    auto &list = page().add(make<ui::ScrollView>(QRectF(0, 0, 320, 400)));
    list.setContentSize({ 320, 2000 });
    list.setContentOffset({ 0, 900 });
    VLLoadingView::showReloadFromView(list, noting("retry"));
    list.setHeight(200);
    list.setContentOffset({ 0, 1000 });
    settle();
    // The list begins at y = 64 and is now 200 high, so its middle is 64 + 100 = 164, however far
    // it has scrolled.
    EXPECT_EQ(frameOf("加载失败，请点击屏幕重试").center(), QPointF(160, 164));
}

TEST_F(EmptyView, offersItsButtonsAndStaysAsItIsUntilClosed)
{
    VLEmptyView::showFromView(page(), {}, "还没有订单", { "去逛逛", noting("left") }, { "我的收藏", noting("right") });
    VLEmptyView::showFromView(page(), {}, "别的话");
    settle();
    EXPECT_FALSE(reads("别的话"));
    // With buttons 120 wide, 37 and 163 leave 37 free on both sides: 163 + 120 = 283 and 320 - 283
    // = 37.
    EXPECT_EQ(frameOf("去逛逛").x(), 37);
    EXPECT_EQ(frameOf("我的收藏").x(), 163);
    tapAndSettle("我的收藏");
    tapAndSettle("去逛逛");
    EXPECT_EQ(heard(), "right left ");

    VLEmptyView::closeFromView(page());
    // The second button has no action and is therefore left out. The remaining one moves to the
    // middle: (320 - 120) / 2 = 100.
    VLEmptyView::showFromView(page(), {}, "别的话", { "去逛逛", noting("left") }, { "没有动作" });
    page().setHeight(200);
    settle();
    EXPECT_FALSE(reads("没有动作"));
    EXPECT_EQ(frameOf("别的话").center(), QPointF(160, 164));
    EXPECT_EQ(frameOf("去逛逛").x(), 100);
}

TEST_F(EmptyView, keepsItsButtonsOffTheEdgeOfALowHost)
{
    page().setHeight(199);
    VLEmptyView::showFromView(page(), ui::Image::solid(Qt::red), "还没有订单", { "去逛逛", noting("go") });
    settle();
    // The host ends at 64 + 199 = 263, and the button has to stop 10 above that.
    EXPECT_EQ(frameOf("去逛逛").bottom(), 64 + 199 - 10);
}

TEST_F(EmptyView, padsItsMessageBetweenPictureAndButton)
{
    // At 14 points a letter, 22 letters take 308 of the 310 available and 23 would take 322, so
    // the second line starts there.
    for (const auto &[letters, lines] : { std::pair { 5, 1 }, { 22, 1 }, { 23, 2 } }) {
        const QString message(letters, u'字');
        // A shown empty view ignores new words, so the last one has to be closed first.
        VLEmptyView::closeFromView(page());
        VLEmptyView::showFromView(page(), ui::Image::solid(Qt::red), message, { "去逛逛", noting("go") });
        settle();
        const double block = 75 + std::ceil(lines * ui::Font(14).lineHeight()) + 2 * 8 + 2;
        const double top = 64 + (page().height() - block) / 2;
        EXPECT_EQ(frameOf(message), QRectF(5, top + 75, 310, block - 75)) << letters;
        EXPECT_EQ(frameOf("去逛逛").top(), top + block + 10) << letters;
    }
}
