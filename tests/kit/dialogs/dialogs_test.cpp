/*
 * Drives alerts and action sheets through the window with simulated taps and a clock moved by
 * hand. A test opens a dialog, lets time pass, taps by text or by point, then reads the log filled
 * by noting() and checks whether the window is bare again. Plain calls made while a dialog is up
 * are expected to be dropped, while callAlertWhenFree keeps its text until the window is free.
 */
#include "kit/dialogs/action_sheet.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/overlay_test.h"
#include "ui/entry/text_field.h"
#include "ui/touch/finger.h"

using Alert = OverlayTest;
using ActionSheet = OverlayTest;
using ui::Customer::reads;

TEST_F(Alert, waitsForOneChoiceAndDropsOtherAlertsMeanwhile)
{
    VLAlertView::callAlert("删除", "确定删除吗？", { "确定", noting("confirm") }, { { "返回", noting("back") } });
    VLAlertView::callAlert("第二个", {}, { "好" });
    Clock::advance(3);
    EXPECT_FALSE(reads("第二个"));
    EXPECT_FALSE(screenTakesTaps());
    EXPECT_EQ(frameOf("确定"), frameOf("返回").translated(160, 0));

    // Taken before the first tap, because frameOf() finds the button by its text and the alert may
    // be leaving by the second tap. Two taps with no time between them must still give one
    // "confirm ".
    const QPointF confirm = frameOf("确定").center();
    ui::Customer::tap(confirm);
    tapAndSettle(confirm);
    EXPECT_EQ(heard(), "confirm ");
    EXPECT_TRUE(isWindowBare());
}

TEST_F(Alert, newsWaitInLineUntilTheWindowIsFree)
{
    const auto tell = [](const QString &text) { VLAlertView::callAlertWhenFree({}, text, { "好" }); };
    const auto submit = [tell] {
        // 库存不足 is expected 0.1 + 0.3 seconds after the tap on 提交, without anyone closing 已提交, so
        // the plain alert made here must not get ahead of the line.
        tell("库存不足");
        VLAlertView::callAlert({}, "已提交", { "好" });
    };
    VLAlertView::callAlert({}, "再次提交吗？", { "提交", { screen.get(), submit } }, { { "取消" } });
    settle();
    ui::Customer::tap("提交");
    Clock::advance(0.1);
    tell("付款没有完成");
    EXPECT_FALSE(reads("库存不足"));
    for (const QString text : { "库存不足", "付款没有完成" }) {
        Clock::advance(0.3); // The last one has just gone.
        EXPECT_TRUE(reads(text));
        EXPECT_FALSE(screenTakesTaps());
        ui::Customer::tap("好");
    }
    settle();
    EXPECT_TRUE(isWindowBare());

    VLActionSheet::callWithTitle("添加图片", { { "拍照" } });
    // An open action sheet holds the line back just as an alert does.
    tell("请升级");
    settle();
    EXPECT_FALSE(reads("请升级"));
    tapAndSettle("取消");
    EXPECT_TRUE(reads("请升级"));
}

TEST_F(Alert, newsDontBlurScreensThatMove)
{
    std::optional<ui::Finger::Pause> move(std::in_place);
    VLAlertView::callAlertWhenFree({}, "订单已取消", { "好" });
    settle();
    EXPECT_FALSE(reads("订单已取消"));
    // Ending the pause is enough: the waiting text appears without a second call.
    move.reset();
    settle();
    EXPECT_TRUE(reads("订单已取消"));
}

TEST_F(Alert, takesTheKeysFromAFieldBehindIt)
{
    auto &field = page().add(make<ui::TextField>(QRectF(0, 0, 320, 40)));
    field.focus();
    settle();
    VLAlertView::callAlert({}, "请填写姓名", { "确定", noting("confirm") });
    settle();
    EXPECT_FALSE(field.hasFocus());
    ui::Customer::pressKey(Qt::Key_Return);
    settle();
    EXPECT_EQ(heard(), "confirm ");
}

TEST_F(Alert, keepsAColumnOfButtonsOnScreenUnderAnEndlessMessage)
{
    VLAlertView::callAlert("更新", QString(3000, u'字'), { "确定" }, { { "一" }, { "二", noting("two") } });
    settle();
    // Three buttons stack in rows of 44 with the confirm button last, 2 * 44 = 88 below the first.
    EXPECT_EQ(frameOf("二"), frameOf("一").translated(0, 44));
    EXPECT_EQ(frameOf("确定"), frameOf("一").translated(0, 88));
    EXPECT_TRUE(ui::window().bounds().contains(frameOf("确定")));
    tapAndSettle("二");
    EXPECT_EQ(heard(), "two ");
}

TEST_F(Alert, leavesByItselfWithoutAConfirmButton)
{
    VLAlertView::callAlert({}, "已保存", {}, { { "不会出现" } });
    Clock::advance(1.9);
    EXPECT_TRUE(reads("已保存"));
    EXPECT_FALSE(reads("不会出现"));
    // 1.9 + 0.5 = 2.4 seconds after the call, the message has to be gone.
    settle();
    EXPECT_TRUE(isWindowBare());
}

TEST_F(ActionSheet, closesWithAChoiceWithCancelAndWithATapAboveIt)
{
    // The points 457 and 501 hit the two choices, 546 is the middle of the cancel row (524 + 44 /
    // 2), and 200 lies above the sheet. The last two close it with nothing heard.
    const struct {
        QPointF tap;
        std::string heard;
    } cases[] = { { { 160, 457 }, "camera " }, { { 160, 501 }, "album " }, { { 160, 546 }, "" }, { { 160, 200 }, "" } };
    for (const auto &[tap, expected] : cases) {
        VLActionSheet::callWithTitle("添加图片", { { "拍照", noting("camera") }, { "从相册选择", noting("album") } });
        VLActionSheet::callWithTitle({}, { { "第二个" } });
        settle();
        EXPECT_FALSE(reads("第二个"));
        tapAndSettle("添加图片");
        EXPECT_EQ(frameOf("取消"), QRectF(0, 524, 320, 44));
        tapAndSettle(tap);
        EXPECT_EQ(heard(), expected);
        EXPECT_TRUE(isWindowBare());
    }
}
