/*
 * Checks how long toasts stay, what they block and where they stand. A plain toast lets touches
 * through and a mask toast does not, and closeToast() takes masks before plain toasts. When an
 * alert, a failure cover or a view given to keepClearOf() is up, the toast has to move off the
 * window's centre so that both can be read.
 */
#include "kit/overlays/toast.h"

#include "core/request/model.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/overlay_test.h"
#include "kit/refreshing/reload_covers.h"
#include "kit/waiting/covers.h"
#include "ui/views/label.h"

using Toast = OverlayTest;
using ui::Customer::reads;

TEST_F(Toast, replacesTheLastOneLetsTouchesThroughAndLeavesInItsOwnTime)
{
    VLToast::showToast("第一条");
    Clock::advance(1.5);
    VLToast::showToast("第二条");
    EXPECT_FALSE(reads("第一条"));
    EXPECT_TRUE(screenTakesTaps());
    // With the 0.5 of the tap check, the second toast is now 1.5 seconds old and the first would
    // be 3, so the first one's timer must not take the second away.
    Clock::advance(1);
    EXPECT_TRUE(reads("第二条"));
    Clock::advance(1);
    EXPECT_TRUE(isWindowBare());
}

TEST_F(Toast, showsAllOfALongMessageInsideTheWindow)
{
    const struct {
        int letters, lines;
    } cases[] = { { 5, 1 }, { 20, 2 }, { 21, 2 }, { 39, 2 }, { 90, 5 } };
    for (const auto &[letters, lines] : cases) {
        const QString text(letters, u'字');
        VLToast::showToast(text);
        settle();
        const QRectF frame = frameOf(text);
        // Measured at the width the toast really got, so a label too low for its own text fails.
        // 39 letters on 2 lines need one line of at least 20, which is 280 points at 14 each.
        const double needed = graphics::textSize(text, 14, { frame.width(), 0 }).height();
        EXPECT_EQ(needed / ui::Font(14).lineHeight(), lines) << letters;
        EXPECT_GE(frame.height(), needed) << letters;
        EXPECT_TRUE(ui::window().bounds().contains(frame)) << letters;
    }
}

TEST_F(Toast, oneCloseFreesTheWindowWhateverElseIsUp)
{
    VLToast::showToast("请留意", VLToast::UntilClosed);
    VLToast::showMaskToast("正在加载");
    VLToast::showMaskToast("正在提交");
    Clock::advance(5);
    EXPECT_FALSE(screenTakesTaps());

    // One call removes both masks, and the plain toast below them stays until the next call.
    VLToast::closeToast();
    settle();
    EXPECT_TRUE(screenTakesTaps());
    EXPECT_TRUE(reads("请留意"));

    VLToast::closeToast();
    settle();
    EXPECT_TRUE(isWindowBare());
}

TEST_F(Toast, leavesWhatAFailureCoverSaysReadable)
{
    // A cover look is a function that adds a view to the host and returns the action that takes it
    // off again.
    const auto tableCover = [](ui::View &host, const VLModel &, Action<> retry) {
        return Action<>(&host.add(make<VLTRefreshCoverView>(host.bounds(), retry)), &ui::View::removeFromSuperview);
    };
    const std::pair<FailureCover, QString> cases[] = {
        { FailureCover::picture(), "刷新一下" },
        { FailureCover::line(), "加载失败，请点击屏幕重试" },
        { FailureCover::panel(), "抱歉,载入失败\n请点击屏幕刷新" },
        { { tableCover }, "抱歉，数据载入失败\n请点击屏幕刷新" },
    };
    // The middle of the page is now 64 + 455 / 2 = 291.5, close to the window's 284 where the
    // toast stands at first.
    page().setHeight(455); // Above the tab bar.
    for (const auto &[look, words] : cases) {
        ShownCover cover;
        VLToast::showToast("网络错误");
        settle();
        EXPECT_EQ(frameOf("网络错误").center(), ui::window().bounds().center());

        cover.show(look, page(), {}, noting("retry"));
        settle();
        // The text's own frame is compared, because a label can be larger than the words in it.
        const auto &label = dynamic_cast<const ui::Label &>(*ui::Customer::viewReading(words));
        EXPECT_GT(frameOf("网络错误").top(), label.convert(label.textFrame()).bottom()) << qPrintable(words);
        EXPECT_TRUE(ui::window().bounds().contains(frameOf("网络错误")));
    }
}

TEST_F(Toast, leavesAnAlertReadable)
{
    VLAlertView::callAlert("没有收到结果", "订单可能已经提交", { "确定" });
    VLToast::showToast("没有可结算的商品");
    settle();
    EXPECT_GT(frameOf("没有可结算的商品").top(), frameOf("确定").bottom());
}

TEST_F(Toast, stepsAboveWhatLeavesNoRoomBelow)
{
    // The view ends at 530 and leaves 568 - 530 = 38 below it, too little for the toast, which
    // then has to end above 230.
    VLToast::keepClearOf(ui::window().add(make<ui::View>(QRectF(50, 230, 220, 300))));
    VLToast::showToast("网络错误");
    settle();
    EXPECT_LT(frameOf("网络错误").bottom(), 230);
}
