#include "base/clock.h"
#include "device/stand_ins.h"
#include "features/shake/shake_result_views.h"
#include "net/reach.h"
#include "sampleshop/state/account/customer.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"

namespace {

constexpr auto Draw = "waggle_draw";
constexpr auto Bind = "waggle_bind_coupon";
constexpr auto NetworkError = "抱歉，您的网络不给力哦，再试试吧";
constexpr QPointF Hand(160, 223);

class ShakeTest : public ShopTest {
protected:
    static void openGame()
    {
        open("shake://");
        ASSERT_TRUE(comesToReadPart("今天还可以摇"));
        skipAnimations();
    }

    static void draw()
    {
        device::StandIns::shake();
        skipTime(0.5);
        waitForReplies();
    }

    static void closeCard()
    {
        skipAnimations();
        ui::Customer::pressKey(Qt::Key_Escape);
        skipAnimations();
    }
};

TEST_F(ShakeTest, thereIsOneDrawAtATime)
{
    openGame();
    savePicture("shake");
    auto reply = shop.on(Draw).hold();
    device::StandIns::shake();
    device::StandIns::shake();
    ASSERT_TRUE(eventually([&] { return reply.hits() == 1; }));
    device::StandIns::shake();
    skipTime(1);
    reply.release();
    ASSERT_TRUE(comesToRead("立即领取"));
    draw();

    EXPECT_EQ(sent(Draw).size(), 1);
    EXPECT_EQ(device::StandIns::record().count("vibration"), 1);
    closeCard();
    EXPECT_TRUE(reads("今天还可以摇 5 次"));
}

TEST_F(ShakeTest, leavingDuringTheSoundSpendsNothingAndTheNextVisitIsAsEver)
{
    openGame();
    Clock::hold();
    device::StandIns::shake();
    ui::Customer::tapPicture("nav_back");
    skipTime(1);
    Clock::resume();
    openGame();
    EXPECT_TRUE(sent(Draw).isEmpty());

    tapAt(Hand);
    EXPECT_TRUE(comesToRead("立即领取"));
    EXPECT_EQ(sent(Draw).size(), 1);
}

TEST_F(ShakeTest, aGuestsCouponWaitsForTheLoginAndIsBoundOnce)
{
    openGame();
    draw();
    savePicture("shake-prize");
    tap("立即领取");
    typeLogin("new", "velora1");
    ASSERT_TRUE(comesToRead("立即领取"));
    waitForReplies();
    skipTime(3);
    EXPECT_TRUE(sent(Bind).isEmpty());

    shop.on(Bind).drop();
    tap("立即领取");
    ASSERT_TRUE(comesToReadPart("礼券可能已经领取"));
    tap("确定");
    shop.on(Bind).error(1, "活动太火爆");
    tap("立即领取");
    tap("再次提交");
    ASSERT_TRUE(comesToRead("活动太火爆"));
    ASSERT_TRUE(ceasesToRead("活动太火爆"));

    const qsizetype before = shop.customer("new").coupons.size();
    shop.on(Bind).error(96);
    tap("立即领取");
    tap("再次提交"); // What became of the first one is still unknown.
    typeInto("•••••••", "\n"); // The login remembers the last one.
    ASSERT_TRUE(comesToRead("领取成功"));
    constexpr QPointF LinkToCoupons(160, 390);
    ui::Customer::tap(LinkToCoupons);
    EXPECT_TRUE(comesToReadPart("摇一摇满 99 减 20"));
    savePicture("shake-coupons");
    EXPECT_EQ(sent(Bind).size(), 4);
    EXPECT_EQ(shop.customer("new").coupons.size(), before + 1);
}

TEST_F(ShakeTest, whoIsLeavingIsNotLedToTheCoupons)
{
    logIn("lin");
    openGame();
    draw();
    Clock::hold();
    tap("立即领取");
    ASSERT_TRUE(eventually([] { return reads("领取成功"); }));
    ui::Customer::wait(0.9);
    ui::Customer::tapPicture("nav_back");
    ui::Customer::wait(0.2);
    Clock::resume();
    waitForReplies();
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 1);
}

TEST_F(ShakeTest, aProductOpensAndAnEnvelopeIsShared)
{
    openGame();
    draw();
    closeCard();
    draw();
    savePicture("shake-product");
    tap("立即查看");
    ASSERT_TRUE(comesToRead("加入购物车"));
    EXPECT_FALSE(texts().filter("珐琅铸铁锅").isEmpty());
    goBack();
    EXPECT_FALSE(reads("立即查看"));

    draw();
    savePicture("shake-envelope");
    tap("分享到微信朋友圈");
    const auto shares = [] { return device::StandIns::record().filter("weixin://share"); };
    ASSERT_TRUE(eventually([&] { return !shares().isEmpty(); }));
    EXPECT_TRUE(shares().first().contains("envelope.html") && shares().first().contains("scene=1"))
        << qPrintable(shares().first().left(200));
}

TEST_F(ShakeTest, aCardKeepsNothingOfThePrizeBefore)
{
    openGame();
    const struct {
        const char *prize;
        QStringList shown, gone;
    } cases[] = {
        { R"("prize_type":"product","title":"一口锅","product_id":1651)", { "一口锅", "立即查看" }, {} },
        { R"("prize_type":"points","title":"十分")", { "十分" }, { "一口锅", "立即查看" } },
        { R"("prize_type":"red_envelope","message_red":"上","message_red_wrap":"下")", { "上", "下" }, { "十分" } },
        { R"("prize_type":"red_envelope","message_red":"新")", { "新" }, { "上", "下" } },
        { R"("message":"没有摇中")", { "没有摇中" }, { "新", "分享给微信好友" } },
    };
    for (const auto &[prize, shown, gone] : cases) {
        shop.on(Draw).body(QByteArray(R"({"errorCode":0,)") + prize + '}');
        draw();
        skipAnimations();
        for (const QString &text : shown + gone)
            EXPECT_EQ(reads(text), shown.contains(text)) << prize << qPrintable(text);
        closeCard();
    }
}

TEST_F(ShakeTest, failuresAreToldAndCanBeGotOver)
{
    net::overrideReach(net::Reach::None);
    open("shake://");
    ASSERT_TRUE(comesToRead("加载失败了!"));
    savePicture("shake-offline");
    net::overrideReach(net::Reach::Wifi);
    draw();
    EXPECT_TRUE(sent(Draw).isEmpty());
    tap("刷新");
    ASSERT_TRUE(comesToRead("今天还可以摇 6 次"));
    EXPECT_FALSE(reads("加载失败了!"));

    shop.on(Draw).status(503);
    draw();
    EXPECT_TRUE(comesToRead("网络异常，没有收到结果"));
    savePicture("shake-failed");
    skipTime(3);
    shop.on(Draw).error(1, "今天的机会用完了");
    draw();
    EXPECT_TRUE(comesToRead("今天的机会用完了"));
    skipTime(3);
    draw();
    EXPECT_TRUE(comesToRead("立即领取"));
}

TEST_F(ShakeTest, theRulesShowOrLeaveByThemselves)
{
    openGame();
    shop.on("list_cms_info").status(503);
    tapPicture("shake_helper");
    ASSERT_TRUE(comesToRead(NetworkError));
    ASSERT_TRUE(comesToRead("今天还可以摇 6 次"));
    tapPicture("shake_helper");
    EXPECT_TRUE(comesToRead("每天可以摇几次？"));
    savePicture("shake-rules");
}

TEST_F(ShakeTest, aRefusalLeavesNoBlankScreen)
{
    shop.on("waggle_get_config").error(1, "活动还没有开始");
    open("shake://");
    waitForReplies();
    skipTime(3);
    savePicture("shake-refused");
    EXPECT_TRUE(reads("活动还没有开始"));
    tap("刷新");
    ASSERT_TRUE(comesToRead("今天还可以摇 6 次"));
    skipAnimations();

    shop.on("list_cms_info").error(1, "规则整理中");
    tapPicture("shake_helper");
    ASSERT_TRUE(comesToRead("规则整理中"));
    EXPECT_TRUE(comesToRead("今天还可以摇 6 次"));
}

TEST_F(ShakeTest, confirmingAndClickingThePictureBothAskForThePrize)
{
    logIn("new");
    openGame();
    draw();
    ASSERT_TRUE(comesToRead("立即领取"));
    for (const auto click :
        { &ShakeResultProductView::confirmButtonClicked, &ShakeResultProductView::productImageViewClicked }) {
        shop.on(Bind).error(1, "活动太火爆");
        auto *const card = findView<ShakeResultProductView>();
        ASSERT_TRUE(card);
        (card->*click)();
        ASSERT_TRUE(comesToRead("活动太火爆"));
        ASSERT_TRUE(ceasesToRead("活动太火爆"));
    }
    EXPECT_EQ(sent(Bind).size(), 2);
}

}
