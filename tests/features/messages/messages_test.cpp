/*
 * Follows messages, push switches, discounts and feedback through the screens, mostly from their
 * links or from rows of the settings. Where the order of events matters, a reply is held,
 * something else is done meanwhile, and the reply is released. Who is logged in is kept in the
 * shared VLUserInfo, which some tests set directly. The outcome is read from the screen, from the
 * requests sent and from the customer's record in the shop.
 */
#include "base/notices.h"
#include "core/session/user_info.h"
#include "features/messages/message_views.h"
#include "sampleshop/state/world.h"
#include "shell/app_notices.h"
#include "shell/links/router.h"
#include "support/shop_test.h"
#include "ui/controls/switch.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/image_view.h"

namespace {

struct MessagesTest : ShopTest {
    void SetUp() override
    {
        ShopTest::SetUp();
        // The session object is shared, so a value set by one test could otherwise reach the next.
        VLUserInfo::sharedUserInfo().h5LoginStatus = 0;
    }

    static bool showsPicture(const char *name)
    {
        return frontView([&](ui::View &view) {
            const auto *const picture = dynamic_cast<ui::ImageView *>(&view);
            return picture && picture->image() == ui::Image(name);
        });
    }

    static ui::Switch &switchOf(const QString &title)
    {
        EXPECT_TRUE(comesToRead(title));
        // Climbs from the label to the cell around it, whose accessory is the switch. An accessory
        // of another kind makes the cast throw std::bad_cast, and a label outside any cell ends at
        // the throw below.
        for (ui::View *view = ui::Customer::viewReading(title); view; view = view->superview()) {
            if (const auto *const row = dynamic_cast<ui::TableCell *>(view))
                return dynamic_cast<ui::Switch &>(*row->accessory());
        }
        throw std::runtime_error("No such row");
    }

    static void openFromSettings(const QString &row)
    {
        open("setting://");
        tap(row);
    }

    static QString topTitle() { return VLUIUtils::selectedTab()->top()->title(); }
};

}

TEST(MessageDates, areThoseOfTheShopsTimeZone)
{
    // At UTC+8 this is 00:30 on 20 December, so a day counted in UTC would call the 19th today. A
    // later date reads 今天 as well, yesterday starts one second after its midnight, and text that
    // is no date gives nothing.
    const QDateTime now({ 2014, 12, 19 }, { 16, 30 }, Qt::UTC); // Half past midnight of the 20th there.
    const std::pair<const char *, const char *> cases[] = {
        { "2014-12-21 08:00:00", "今天 08:00" },
        { "2014-12-20 00:00:00", "今天 00:00" },
        { "2014-12-19 23:59:59", "昨天 23:59" },
        { "2014-12-19 00:00:01", "昨天 00:00" },
        { "2014-12-19 00:00:00", "2014-12-19 00:00" },
        { "soon", "" },
    };
    for (const auto &[sent, shown] : cases)
        EXPECT_EQ(MsgSectionHeadView::getDate(sent, now), shown) << sent;
}

TEST_F(MessagesTest, aReusedRowShowsALongTextAsANewOneDoes)
{
    VLMsg brief, lengthy;
    brief.content = "短";
    lengthy.content = QString(51, u'长');
    const auto reused = make<SysMsgCell>();
    const auto fresh = make<SysMsgCell>();
    reused->setContent(brief);
    // Both cells go through the same steps, so the only difference is the short text that one of
    // them held before. Its layout must not remain.
    for (const auto &cell : { reused, fresh }) {
        cell->setFrame({ 0, 0, 320, SysMsgCell::heightFor(lengthy) });
        cell->setContent(lengthy);
        EXPECT_EQ(cell->content().subviews().last()->height(), 55);
    }
}

TEST_F(MessagesTest, aGuestReadsSystemMessagesAndIsAskedToLogInForTheOthers)
{
    // The option puts a mark on 我的消息. It has to survive a login that was declined and go when the
    // messages have been read.
    VLUIUtils::actionForLinkURL("msgcenter://", { .hasMyMessages = true });
    ASSERT_TRUE(comesToRead("人气耳机降价了"));
    savePicture("messages");
    tap("人气耳机降价了");
    EXPECT_TRUE(comesToReadPart("H7"));
    EXPECT_NE(topTitle(), "消息中心");
    goBack();

    tap("我的消息");
    tap("取消");
    // Declining leads back to the system messages instead of an empty tab.
    EXPECT_TRUE(comesToRead("冬装上新"));
    EXPECT_TRUE(showsPicture("kefu_tishi"));

    tap("我的消息");
    typeLogin("lin", "velora1");
    EXPECT_TRUE(comesToReadPart("包裹已经发货"));
    EXPECT_FALSE(showsPicture("kefu_tishi"));
    savePicture("my-messages");
}

TEST_F(MessagesTest, messagesThatCouldNotBeReadOfferARetryAndALoginThatWasDeclinedComesAgain)
{
    logIn("lin");
    shop.on("news_notification_get").error(1, "系统繁忙");
    open("msgcenter://");
    ASSERT_TRUE(comesToRead("刷新一下"));
    savePicture("messages-failed");
    skipTime(1.5);
    tap("刷新一下");
    ASSERT_TRUE(comesToRead("冬装上新"));

    // The shop forgets the login while the client still believes in it, so the login appears
    // because the request is refused.
    shop.expireSessions();
    tap("我的消息");
    // Holding this reply keeps the client in its wrong belief while the second tap is made. That
    // tap must still end at a login, not at a blank page.
    auto whoIsLoggedIn = shop.on("get_config").hold();
    tap("取消");
    ASSERT_TRUE(comesToRead("冬装上新"));
    tap("我的消息"); // Before the client knows that he is a guest now.
    whoIsLoggedIn.release();
    ASSERT_TRUE(comesToRead("登录"));
    waitForReplies();
    savePicture("messages-login");
    typeLogin("lin", "velora1");
    EXPECT_TRUE(comesToReadPart("包裹已经发货"));
}

TEST_F(MessagesTest, aGuestWhoLogsInGetsWhatWasAskedFor)
{
    const std::pair<std::function<void()>, const char *> cases[] = {
        { [] { openFromSettings("推送设置"); }, "客服回复" },
        { [] { openFromSettings("我的优惠"); }, "商品已到货" },
        { [] { open("fb_init://id=1"); }, "您好，有什么可以帮您？" },
        { [] { open("fb://id=6001&tid=3"); }, "可以，新的锅盖明天寄出。" },
    };
    // Each way in needs a customer, and the login must go on to the very thing that was asked for,
    // with its parameters.
    for (const auto &[enter, words] : cases) {
        // The round before has logged in, so the shared session is made a guest's again by hand.
        VLUserInfo::sharedUserInfo().loginState = "0";
        VLUserInfo::sharedUserInfo().custId = "0";
        VLKeyChain::save({}); // Or the login would come filled in.
        enter();
        typeLogin("lin", "velora1");
        ASSERT_TRUE(comesToRead(words));
        waitForReplies();
        skipTime(3);
        // Back to the first screen of the tab, so that the next round does not start on top of
        // this one.
        while (VLUIUtils::selectedTab()->screens().size() > 1)
            goBack();
    }
}

TEST_F(MessagesTest, aRefusedSwitchGoesBackAlsoWhenAnotherWasChangedMeanwhile)
{
    logIn("lin");
    openFromSettings("推送设置");
    auto refusal = shop.on("switch_message").error(1, "系统繁忙").hold();
    tap(switchOf("订单状态提醒"));
    // The refusal must have caught the first switch before the second is touched, or it could
    // answer the wrong request.
    ASSERT_TRUE(eventually([&] { return refusal.hits() == 1; }));
    tap(switchOf("客服回复"));
    ASSERT_TRUE(eventually([&] { return shop.customer("lin").mailbox.muted.size() == 1; }));
    refusal.release();
    EXPECT_TRUE(comesToRead("系统繁忙"));
    waitForReplies();
    // Only the refused switch goes back. Restoring a copy of all settings from before the first
    // tap would turn the second one on again.
    EXPECT_TRUE(switchOf("订单状态提醒").isOn());
    EXPECT_FALSE(switchOf("客服回复").isOn());
    savePicture("push-settings");
}

TEST_F(MessagesTest, switchesThatCouldNotBeReadOfferARetry)
{
    logIn("lin");
    open("msgcenter://");
    // The connection is dropped when the settings are read. No switch may show then, since its
    // position would be made up.
    shop.on("news_notification_switch").drop();
    tap(*VLUIUtils::selectedTab()->top()->navigationItem().right().first());
    ASSERT_TRUE(comesToRead("刷新一下"));
    EXPECT_FALSE(findView<ui::Switch>());
    tap("刷新一下");
    tap(switchOf("我的消息"));
    waitForReplies();
    EXPECT_FALSE(shop.customer("lin").mailbox.wantsPersonal);

    // Reading and changing these switches use the same request, so this error now answers the
    // change.
    shop.on("news_notification_switch").error(1, "设置失败");
    tap(switchOf("系统消息"));
    EXPECT_TRUE(comesToRead("设置失败"));
    EXPECT_TRUE(switchOf("系统消息").isOn());
}

TEST_F(MessagesTest, discountsSayWhatHasChangedAndAreMarkedRead)
{
    logIn("lin");
    // The saving shown is added_price less new_price: 100 - 79.5 = 20.50.
    shop.on("get_message_discount")
        .set("/discount_list/0/message_type_id", "5")
        .set("/discount_list/0/added_price", "100")
        .set("/discount_list/0/new_price", "79.5");
    openFromSettings("我的优惠");
    ASSERT_TRUE(comesToRead("已优惠¥ 20.50"));
    savePicture("discounts");
    scrollTo("商品已到货");
    tap("商品已到货");
    waitForReplies();
    EXPECT_EQ(lastRequest("read_message").value("message_type_id"), "4");
    goBack();
    waitForReplies();
    tap("商品已到货");
    waitForReplies();
    // The message was marked as read on the first visit, so the second tap opens it without
    // telling the shop again.
    EXPECT_EQ(sent("read_message").size(), 1);
}

TEST_F(MessagesTest, comingBackToTheDiscountsDropsAPageUnderWay)
{
    logIn("lin");
    // Two pages of one product each. The first does not fill the screen, so the second is asked
    // for without scrolling.
    const auto page = [](const char *name) {
        return QString(
            R"({"pagedata": {"page_count": 2}, "discount_list": [{"product_name": "%1", "relation_id": 1043}]})")
            .arg(name)
            .toUtf8();
    };
    shop.on("get_message_discount").where("page", "1").body(page("first"));
    auto late = shop.on("get_message_discount").where("page", "2").body(page("late")).hold();
    openFromSettings("我的优惠");
    ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));
    tap("first");
    // Coming back loads the list anew, and this empty reply is what it gets.
    shop.on("get_message_discount").body("{}");
    goBack();
    ASSERT_TRUE(comesToRead("暂无优惠信息"));
    // The old second page arrives after the new, empty list. Appending it would put "late" under a
    // list it does not belong to.
    late.release();
    waitForReplies();
    EXPECT_FALSE(reads("late") || reads("first"));
}

TEST_F(MessagesTest, aLoginGivenUpLeavesTheDiscountsForGood)
{
    openFromSettings("我的优惠");
    tap("取消");
    EXPECT_TRUE(comesToRead("清除缓存"));
    // Time for a second login to appear, which it must not.
    skipTime(1);
    EXPECT_FALSE(reads("取消"));
    EXPECT_EQ(topTitle(), "设置");
}

TEST_F(MessagesTest, feedbackGoesOutOnceWithoutItsSpacesAndCanBeRepeatedAfterAFailure)
{
    open("feedback://");
    tap("配送服务");
    savePicture("feedback-kinds");
    tap("故障报错");
    // The backspace removes the "a" and leaves a single space, which counts as no content.
    typeInto("请写下您的意见或建议", "a\b ");
    tap("提交");
    EXPECT_TRUE(comesToRead("反馈内容不能为空"));
    skipTime(2);

    // The field is found by the text in it, which is now that space.
    tap(" ");
    type("a b\nc&");
    savePicture("feedback");
    auto refusal = shop.on("add_feedback").error(1).hold();
    // The second tap comes while the first request is held, and must not send another.
    tap("提交");
    tap("提交");
    refusal.release();
    EXPECT_TRUE(comesToRead("抱歉，提交失败，再试试吧。"));
    waitForReplies();
    EXPECT_EQ(sent("add_feedback").size(), 1);

    tap("提交");
    tap("好的");
    EXPECT_TRUE(ceasesToRead("意见反馈"));
    // From here on this name hides the helper sent() used above.
    const sampleshop::Request sent = lastRequest("add_feedback");
    // Spaces and line breaks are taken out before sending, so " a b" and "c&" on two lines become
    // abc&.
    EXPECT_TRUE(sent.value("content").startsWith("IPHONE_") && sent.value("content").endsWith("_abc&"));
    EXPECT_EQ(sent.value("feedback_type"), "2");
}

TEST_F(MessagesTest, feedbackKnowsHowToReachACustomer)
{
    // A phone number of "0" counts as none. The address is used in its place with loginType "0"
    // but not with "1", and a guest sees the hint even if the session still holds a number.
    const struct {
        const char *loginState, *phone, *loginType, *shown;
    } cases[] = {
        { "1", "13812345678", "1", "13812345678" },
        { "1", "0", "0", "lin@example.com" },
        { "1", "0", "1", "手机号或邮箱（选填）" },
        { "0", "13812345678", "0", "手机号或邮箱（选填）" },
    };
    VLUserInfo &session = VLUserInfo::sharedUserInfo();
    session.email = "lin@example.com";
    for (const auto &each : cases) {
        session.loginState = each.loginState;
        session.phone = each.phone;
        session.loginType = each.loginType;
        open("feedback://");
        EXPECT_TRUE(comesToRead(each.shown));
        goBack();
    }
}
