/*
 * Checks the customer's coupons, gift cards, balance and points, from opening their links to
 * activating a card. Most tests prepare replies with `shop.on`, open a link as some customer and
 * compare the texts on the screen; a prepared reply is used up once unless `times` says otherwise,
 * and then the shop answers from its own data again. A failure followed by a retry therefore needs
 * only one prepared error. The date rule at the end is checked without any screen.
 */
#include "base/debug.h"
#include "base/notices.h"
#include "core/logs/user_operate_log.h"
#include "features/wallet/coupons/coupon_list_controller.h"
#include "sampleshop/state/account/customer.h"
#include "shell/app_notices.h"
#include "shell/screens.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/image_view.h"

#include <QRegularExpression>

namespace {

struct WalletTest : ShopTest {
    void openAs(const QString &customer, const QString &link)
    {
        logIn(customer);
        open(link);
        waitForReplies();
    }

    // Joins the matching texts in the order they are found, so one comparison checks both which
    // are shown and in what order. A pattern matches anywhere in a text unless it is anchored.
    static QString shown(const QString &pattern) { return texts().filter(QRegularExpression(pattern)).join(' '); }

    static void activateCard(const QString &number, const QString &password)
    {
        // The fields are found by their placeholders.
        typeInto("请输入礼品卡卡号", number);
        typeInto("请输入礼品卡密码(没有密码可不填写)", password);
        tap("激活");
    }
};

TEST_F(WalletTest, usableCouponsComeFirstAndTheMostUrgentOnTop)
{
    // The reply is deliberately out of order. Expected are the usable ones by end date, 2015-01-02
    // before 2015-06-30, then the used and last the expired one. One that ends soon still counts
    // as usable, hence 2.
    shop.on("get_cust_coupon").body(R"({"coupon_list": [
        {"remark": "#old", "flag": "已过期", "end_date": "2013-01-01 00:00:00"},
        {"remark": "#late", "flag": "可用", "end_date": "2015-06-30 23:59:59"},
        {"remark": "#used", "flag": "已使用", "end_date": "2014-01-01 00:00:00"},
        {"remark": "#soon", "flag": "即将到期", "end_date": "2015-01-02 23:59:59"},
        {"remark": "#merchant", "flag": "可用", "name": "0123456789012345678901234567890123456789"}]})");
    openAs("lin", "coupon://");
    EXPECT_EQ(shown("^#|您共有"), "您共有2张Velora礼券可用 #soon #late #used #old");
    EXPECT_TRUE(reads("2015-06-30"));
    tap("店铺礼券");
    EXPECT_EQ(shown("^#|您共有"), "您共有1张店铺礼券可用 #merchant");
}

TEST_F(WalletTest, couponsThatFailToComeAreAskedForAgainButNotAfterAnActivation)
{
    shop.on("get_cust_coupon").error(7, "系统繁忙");
    openAs("lin", "coupon://");
    EXPECT_TRUE(reads("系统繁忙"));
    EXPECT_FALSE(reads("您暂时没有礼券"));
    savePicture("coupons-failed");
    tap("店铺礼券");
    tap("抱歉,载入失败\n请点击屏幕刷新");
    ASSERT_TRUE(comesToRead("您共有1张商家礼券可用"));
    tap("Velora礼券");
    skipTime(3);
    savePicture("coupons");

    tap("激活");
    savePicture("coupon-activation");
    typeInto("请输入礼券卡号", "velora15");
    tap("激活");
    ASSERT_TRUE(comesToRead("激活成功"));
    waitForReplies();
    EXPECT_TRUE(reads("您共有2张Velora礼券可用"));
    // The failed request and its repetition. The activated coupon is counted without the list
    // being asked for a third time.
    EXPECT_EQ(sent("get_cust_coupon").size(), 2);
}

TEST_F(WalletTest, aCouponsButtonLeadsToWhereItCanBeSpent)
{
    // Blank screens that read as their kind and id show where the button leads without loading the
    // real ones.
    screens().couponProducts.make = [](const QString &id) { return blankScreen("offer " + id); };
    screens().shopPreloader.make = [](const QString &id, const LinkData &) { return blankScreen("shop " + id); };
    // A shop id other than 0 leads to the shop, otherwise an apply id leads to its products; with
    // neither, a text says that the coupon holds for everything. A used coupon has no button,
    // which the null stands for.
    const std::pair<const char *, const char *> cases[] = {
        { R"("flag": "可用", "type": "0", "shop_id": "88")", "shop 88" },
        { R"("flag": "即将到期", "type": "1", "shop_id": "0", "apply_id": "501")", "offer 501" },
        { R"("flag": "可用", "type": "0")", "Velora自营商品全场通用" },
        { R"("flag": "已使用", "use_platform": "0")", nullptr },
    };
    for (const auto &[fields, outcome] : cases) {
        // The cases are bare JSON members, so the object opened here is closed by the last piece.
        shop.on("get_cust_coupon").body(QByteArray(R"({"coupon_list": [{"remark": "券", )") + fields + "}]}");
        openAs("lin", "coupon://");
        tap("券");
        EXPECT_TRUE(reads("未获取到正确数据"));
        ASSERT_EQ(reads("查看该礼券支持的商品"), bool(outcome));
        if (outcome) {
            tap("查看该礼券支持的商品");
            EXPECT_TRUE(comesToRead(outcome));
        }
    }

    // No reply is prepared any more, so this shows the coupons the shop itself keeps for the
    // customer.
    openAs("lin", "coupon://");
    tap("店铺礼券");
    tap("晴朗家居满 259 减 30");
    EXPECT_TRUE(reads("进入店铺"));
    savePicture("coupon-detail");
}

TEST_F(WalletTest, giftCardsAreOrderedByStateAndOnlyNothingReadsAsZero)
{
    openAs("lin", "vlmoney://");
    savePicture("gift-cards");
    // Only the usable cards count: 60.00 + 100.00. The 200.00 not yet activated, the frozen 50.00
    // and the expired 0.50 stay out.
    EXPECT_TRUE(reads("您的礼品卡账户可用金额为￥160.00"));
    // The pattern takes a bare ￥0 or an amount with decimals. Only the card with nothing left may
    // read ￥0; the expired one still shows its ￥0.50.
    EXPECT_EQ(shown(R"(^(￥0$|￥\d+\.|可用|未激活$|冻结|已))"),
        "￥60.00 可用 ￥100.00 可用 ￥200.00 未激活 ￥50.00 冻结 ￥0 已用完 ￥0.50 已过期");
    tap("已过期");
    EXPECT_TRUE(reads("￥0.50"));
    EXPECT_FALSE(reads("温馨提示："));
    goBack();
    waitForReplies();

    tap("未激活礼品卡");
    EXPECT_FALSE(reads("可用"));
    tap("未激活");
    EXPECT_TRUE(reads("激活礼品卡请到www.velora.invalid"));
    savePicture("gift-card-detail");
}

TEST_F(WalletTest, anActivatedGiftCardIsListedAndCountedOnTheAccountTab)
{
    openAs("new", "vlmoney://");
    EXPECT_TRUE(reads("您暂时没有礼品卡"));
    savePicture("gift-cards-none");
    tap("激活");
    // Return submits the form as it stands, here without a number.
    ui::Customer::pressKey(Qt::Key_Return);
    EXPECT_TRUE(reads("卡号不能为空"));
    activateCard("6100300001", "13579");
    ASSERT_TRUE(comesToRead("激活失败"));

    // The password field is found by its five masked characters. The added 0 completes the
    // password, and the line break submits it with the number still in place.
    tap("•••••");
    type("0\n");
    ASSERT_TRUE(comesToRead("您的礼品卡账户可用金额为￥50.00"));
    EXPECT_TRUE(reads("可用"));
    EXPECT_FALSE(reads("您暂时没有礼品卡"));
    goBack();
    selectTab(Tab::Account);
    EXPECT_TRUE(comesToRead("50.00"));
}

TEST_F(WalletTest, aCardsPasswordIsNeitherShownNorLogged)
{
    const QString password = "s3cr3t";
    // Verbose output makes the requests appear on stderr, so that there is something to search for
    // the password.
    setVerbose(true);
    // The capture lasts until GetCapturedStderr. The checks in between are all EXPECT, because an
    // ASSERT would leave the test with stderr still captured.
    testing::internal::CaptureStderr();
    openAs("lin", "active_money://");
    activateCard("1", password);
    EXPECT_TRUE(comesToRead("激活失败"));
    EXPECT_EQ(shown(password), "");

    show("older-activation");
    // The number field of this screen is hit by its position, not by a text.
    constexpr QPointF Number(160, 144);
    tapAt(Number);
    type("1\n" + password + '\n');
    EXPECT_TRUE(comesToRead("卡号或密码不正确，或该卡已被激活"));
    EXPECT_EQ(shown(password), "");
    savePicture("settlement-activation");
    // A reply that cannot be parsed is handled differently from a refusal, and the password must
    // stay out of the log there too.
    shop.on("activate_coupon_vlmoney").body("no JSON");
    tap("激活");
    waitForReplies();

    const QString printed = QString::fromStdString(testing::internal::GetCapturedStderr());
    EXPECT_EQ(lastRequest("activate_coupon_vlmoney").value("pwd"), password);
    // Proves that the request was logged at all; without this the next check would also pass on
    // empty output.
    EXPECT_TRUE(printed.contains("activate_coupon_vlmoney"));
    EXPECT_FALSE((printed + UserOperateLog::getUserLogData()).contains(password));
}

TEST_F(WalletTest, anActivationGoesOnAfterALapsedLogin)
{
    // Each way pairs a screen with the texts for its fields, separated by tabs: one field for the
    // coupon, number and password for the gift card.
    const std::pair<std::function<void()>, QString> ways[] = { { [] { open("active_money://"); }, "velora15" },
        { [] { show("older-activation"); }, "6100300001\t135790" } };
    logIn("lin");
    for (const auto &[enter, entry] : ways) {
        enter();
        for (const QString &text : entry.split('\t')) {
            ui::Customer::pressKey(Qt::Key_Tab);
            type(text);
        }
        // This one error makes the app ask for a login. The activation must then succeed without a
        // second tap on the button.
        shop.on("activate_coupon_vlmoney").error(96);
        tap("激活");
        entry == ways[0].second ? typeLogin("lin", "velora1")
                                : typeInto("•••••••", "\n"); // The login remembers the last one.
        EXPECT_TRUE(comesToRead("激活成功"));
        skipTime(3);
    }
}

TEST_F(WalletTest, aGuestLogsInOrLeaves)
{
    for (const char *link : { "vlmoney://", "balance://", "cpoints://" }) {
        SCOPED_TRACE(link);
        open(link);
        ASSERT_TRUE(comesToRead("登录"));
        // Leaving the login also leaves the screen that asked for it, so only the root remains.
        ui::Customer::pressKey(Qt::Key_Escape);
        EXPECT_TRUE(eventually([] { return VLUIUtils::selectedTab()->screens().size() == 1; }));
        skipAnimations();
    }
    open("vlmoney://");
    typeLogin("lin", "velora1");
    EXPECT_TRUE(comesToRead("您的礼品卡账户可用金额为￥160.00"));
}

TEST_F(WalletTest, balanceAndPointsAreShortenedAboveAHundredThousand)
{
    // The limit itself is still written out, and only larger figures are shortened: 123456.78 /
    // 10000 = 12.345678, shown as 12.35万. A negative figure shows nothing.
    const std::array<const char *, 3> cases[] = {
        { "12.5", "¥ 12.50", "当前积分：12.5" },
        { "100000", "¥ 100000.00", "当前积分：100000" },
        { "123456.78", "¥ 12.35万", "当前积分：12.35万" },
        { "-1", "", "" },
    };
    for (const auto &[figure, balance, points] : cases) {
        // Two replies, one for each of the two screens opened below.
        shop.on("get_cust_info").set("/cust_cash", figure).set("/changed_points", figure).times(2);
        openAs("lin", "balance://");
        EXPECT_EQ(shown("^¥"), balance);
        savePicture(QString("balance") + figure);
        openAs("lin", "cpoints://");
        EXPECT_EQ(shown("^当前"), points);
        EXPECT_TRUE(reads("如何获得积分"));
        savePicture(QString("points") + figure);
    }
}

TEST_F(WalletTest, aFigureThatFailsToComeIsNotZeroAndCanBeAskedForAgain)
{
    const std::array<const char *, 3> cases[] = { { "balance://", "帐户余额获取失败，请稍后重试", "¥ 128.50" },
        { "cpoints://", "帐户积分获取失败，请稍后重试", "积分有效期" } };
    for (const auto &[link, failure, content] : cases) {
        shop.on("get_cust_info").error(7);
        openAs("lin", link);
        EXPECT_TRUE(reads(failure));
        // The zero can also be a picture, so the texts alone would not show that it is absent.
        EXPECT_FALSE(frontView([](ui::View &view) {
            const auto *const picture = dynamic_cast<ui::ImageView *>(&view);
            return picture && (picture->image() == ui::Image("0yuan") || picture->image() == ui::Image("0fen"));
        }));
        savePicture("figure-failed");
        skipTime(3);
        tap("刷新一下");
        EXPECT_TRUE(comesToRead(content));
    }
}

}

TEST(CouponDates, theLatestIsTheEndOfTheFifthDayAfter)
{
    // 29 December plus five days is 3 January. The time of day does not matter: one second past
    // midnight still gives the last second of the fifth day.
    EXPECT_EQ(CouponListController::getMaxDateWithDate({ QDate(2014, 12, 29), QTime(0, 0, 1) }),
        QDateTime(QDate(2015, 1, 3), QTime(23, 59, 59)));
}
