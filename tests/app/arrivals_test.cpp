/*
 * Checks what links, pushes and answers from other apps may do to a running or starting client.
 * Most tests send something through sendLink or sendPush and then look at the depth of the
 * selected tab's stack, the selected tab or the text on the screen. Since replies and animations
 * take time, they wait or skip before they judge. The last test sends random input and only asks
 * that the client survives it.
 */
#include "app/outside_links.h"
#include "base/notices.h"
#include "base/text.h"
#include "core/session/user_info.h"
#include "device/stand_ins.h"
#include "sampleshop/state/logs.h"
#include "shell/app_notices.h"
#include "shell/screens.h"
#include "shell/we_chat.h"
#include "support/codes.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"

#include <random>

using ArrivalTest = UnlaunchedShopTest;
using device::StandIns::sendLink;
using device::StandIns::sendPush;

// 1 means that only the tab's first screen is there. Needs a launched client, as there is no
// selected tab before.
static qsizetype depth()
{
    return VLUIUtils::selectedTab()->screens().size();
}

TEST(OutsideLink, isReadFromTheClientsOwnAddressOrTakenAsItIs)
{
    // In the client's own address the first "//" after the scheme becomes "://" and a second one
    // ends the link. Without any "//", or with broken escapes, the link is empty. A foreign
    // address stays as it is, escapes included, except that unionid is taken out.
    const struct {
        QString address, link, unionId;
    } cases[] = {
        { "velora://product//pid=123&unionid=abc", "product://pid=123", "abc" },
        { "velora://search%2F%2Fkey%3D%E4%B9%A6", "search://key=书", "" },
        { "velora://shop//id=5//x", "shop://id=5", "" },
        { "velora://product", "", "" },
        { "velora://%zz//x", "", "" },
        { "velora://", "", "" },
        { "https://a.example//b?c=%26&unionid=7", "https://a.example//b?c=%26", "7" },
    };
    for (const auto &[address, link, unionId] : cases) {
        EXPECT_EQ(OutsideLink::from(address).link, link);
        EXPECT_EQ(OutsideLink::from(address).unionId, unionId) << qPrintable(address);
    }
}

TEST_F(ArrivalTest, aPushThatStartsTheClientOpensItsScreen)
{
    // The push is part of the launch itself, so its page opens at once: depth 2, and no banner
    // with the alert's text.
    launch({ .arrival = { .push = Value::fromJson(R"({"aps":{"alert":"看看","goto_page":"about://"}})") } });
    waitForReplies();
    EXPECT_EQ(depth(), 2);
    EXPECT_FALSE(reads("看看"));
}

TEST_F(ShopTest, noLinkOrPushOpensAnUnlinkedScreen)
{
    logIn("lin");
    for (const QString &name : ui::LifeCycle::unlinkedScreens()) {
        // Four spellings of each name, each both opened from inside and sent from outside. The
        // push after them names the screen directly.
        for (const QString &link : { name, name + "://", "show://" + name, "velora://show//" + name }) {
            open(link);
            sendLink(link, {});
        }
        sendPush(Value::dictionary({ { "screen", name } }));
        skipAnimations();
        EXPECT_EQ(depth(), 1) << qPrintable(name);
    }
    // An unknown name has to say so, rather than stay silent.
    show("nothing-of-the-kind");
    EXPECT_TRUE(comesToRead("没有这个页面"));
}

TEST_F(ShopTest, aPushWaitsInABannerWhileTheCustomerShops)
{
    sendPush(Value::fromJson(R"({"goto_page":"about://","aps":{"alert":"您的包裹已发出","goto_page":"index://"}})"));
    EXPECT_TRUE(comesToRead("Velora网"));
    savePicture("push");
    // Still 1 while the banner shows: only the tap opens the page.
    EXPECT_EQ(depth(), 1);
    tap("您的包裹已发出");
    EXPECT_EQ(depth(), 2);
}

TEST_F(ShopTest, anOutsideLinkOpensOnTheHomeTabAndNamesItsChannel)
{
    // Leaves the home tab at depth 2 before the customer moves to the cart.
    open("about://");
    VLUIUtils::tabBarSelectIndex(Tab::Cart); // That screen hides the tab bar.
    sendLink("velora://nothing", "browser");
    // A link that names no known page must not even change the tab.
    EXPECT_EQ(Tab(VLTabBarController::current()->selected()), Tab::Cart);

    sendLink("velora://about//&unionid=abc", "browser");
    waitForReplies();
    EXPECT_EQ(Tab(VLTabBarController::current()->selected()), Tab::Home);
    // The home tab already had two screens, so 2 and not 3 shows that the link didn't pile a page
    // on top of them.
    EXPECT_EQ(depth(), 2);
    EXPECT_EQ(shop.logs().channels, QStringList { "abc" });

    sendLink("velora://pay_result//result=1", "browser");
    EXPECT_EQ(depth(), 2);
}

TEST_F(ShopTest, aPanelGivesWayToALinkOrAPush)
{
    open("share://title=a&link=b");
    ASSERT_TRUE(comesToRead("分享到"));
    sendLink("velora://about//", "browser");
    EXPECT_TRUE(ceasesToRead("分享到"));

    open("share://title=a&link=b");
    ASSERT_TRUE(comesToRead("分享到"));
    sendPush(Value::fromJson(R"({"goto_page":"setting://","aps":{"alert":"看看"}})"));
    tap("看看");
    EXPECT_TRUE(ceasesToRead("分享到"));
    // The link left the first screen and one page; the push adds its page to those, hence 3.
    EXPECT_EQ(depth(), 3);
}

TEST_F(ShopTest, nobodyFromOutsideCanClaimAPaymentOrReachTheDesktop)
{
    logIn("lin");
    // The first six must open nothing. The last two only look like the store's address: in one its
    // name is just the beginning of a longer host, in the other it stands before the "@" as a user
    // name. They open as one web page.
    const struct {
        QString link;
        int screens = 0; // What isn't the store's is a web page like any other.
    } cases[] = {
        { "pay_result://result=1" },
        { "\nPAY_Result://result=1" },
        { "file:///etc/passwd" },
        { "mailto:a@b.invalid" },
        { "weixin://pay?prepayid=1" },
        { "loginsuccess://custid=1&token_id=x" },
        { "https://store.velora.invalid.other.invalid/app/1", 1 },
        { "http://store.velora.invalid@127.0.0.1:1/app/1", 1 },
    };
    const std::function<void(const QString &)> doors[] = {
        [](const QString &link) { sendLink(link, "browser"); },
        [](QString link) { sendLink("velora://" + escapeValue(link.replace("://", "//")), "browser"); },
        [](const QString &link) {
            ui::LifeCycle::enterBackground();
            ui::LifeCycle::enterForeground({ .push = Value::dictionary({ { "goto_page", link } }) });
        },
    };
    const QString customer = VLUserInfo::sharedUserInfo().custId;
    for (const auto &[link, screens] : cases) {
        for (const auto &send : doors) {
            send(link);
            skipAnimations();
            EXPECT_EQ(depth(), 1 + screens) << qPrintable(link);
            // Back to one screen, so that each of the 24 rounds counts from the same depth.
            VLUIUtils::selectedTab()->popToRoot(ui::Animated::No);
        }
    }
    // Checked once at the end, for all rounds together.
    EXPECT_EQ(device::StandIns::record(), QStringList());
    EXPECT_EQ(VLUserInfo::sharedUserInfo().custId, customer);
}

TEST_F(ShopTest, theWalletsLoginSaysWhenItFailsAndNeverReplacesAnother)
{
    const QString answer = walletLoginLink(shop);
    shop.on("ali_oauth_token").error(7, "系统繁忙");
    sendLink(answer, "com.alipay.iphoneclient");
    EXPECT_TRUE(comesToRead("系统繁忙"));

    // Holds the second reply back, which leaves time for another login in between.
    auto late = shop.on("ali_oauth_token").hold();
    sendLink(answer, "com.alipay.iphoneclient");
    // The failed request above counts as the first, so 2 means that the held one is under way.
    ASSERT_TRUE(eventually([&] { return shop.requests("ali_oauth_token").size() == 2; }));
    logIn("lin");
    const QString lin = VLUserInfo::sharedUserInfo().custId;
    late.release();
    EXPECT_TRUE(ceasesToRead("支付宝账号登录中..."));
    // The late reply has arrived by now, and the customer who logged in meanwhile is still there.
    EXPECT_EQ(VLUserInfo::sharedUserInfo().custId, lin);
}

TEST_F(ShopTest, theChatAppsAnswerToAShareIsHandedOn)
{
    QList<qint64> heard;
    const auto listener = make<Object>();
    observe(AppNotice::weChatDidShare, { listener.get(), [&](const Value &code) { heard += code.integer(); } });

    sendLink("velora://wechat/share?errCode=-2", WeChat::Sender);
    sendLink("velora://wechat/share?errCode=", WeChat::Sender); // Must not read as 0, "done".
    sendLink("velora://wechat/share?errCode=0", "browser");
    // Of the three links only the first counts: the second has no readable code, and the third
    // doesn't come from the chat app.
    EXPECT_EQ(heard, QList<qint64> { -2 });
}

TEST_F(ShopTest, noTextFromOutsideCrashesTheClient)
{
    // Fragments that are awkward alone or together: separators, a cut escape, the first byte of a
    // longer UTF-8 character, half a surrogate pair, a number too big for 64 bits and a very long
    // text.
    const QStringList pieces { "velora://", "//", "://", "?", "&", "=", "%", "%00", "%E4", "\n", "..", "书",
        QString(QChar(0xd800)), "wechat/auth", "wechat/pay", "errCode=0", "code=", "&unionid=", "alipay_user_id=1",
        "auth_code=", "product", "back", "login", "addcart", "pid=", "99999999999999999999", QString(3000, 'x') };
    const QStringList senders { "", "browser", WeChat::Sender, "com.alipay.iphoneclient" };
    // A fixed seed, so each run throws the same numbers.
    std::mt19937 dice(1);
    const auto anyText = [&] {
        QString text;
        // From none to six pieces, so empty text occurs too.
        for (int count = dice() % 7; count > 0; --count)
            text += pieces[dice() % pieces.size()];
        return text;
    };
    const auto anyValue = [&] {
        // Text in two cases of six; otherwise a number, null, a list or a dictionary where text is
        // expected.
        return QList<Value> { anyText(), anyText(), 7, nullptr, Value::list({ 1 }), Value::dictionary() }[dice() % 6];
    };
    for (int round = 0; round < 200; ++round) {
        if (dice() % 20 == 0)
            ui::LifeCycle::enterBackground();
        const Value aps = Value::dictionary({ { "alert", anyValue() }, { "sound", anyValue() } });
        // About one push in four has something other than the usual dictionary under "aps", or
        // none at all.
        sendPush(Value::dictionary({ { "goto_page", anyValue() }, { "aps", dice() % 4 ? aps : anyValue() } }));
        sendLink(anyText(), senders[dice() % senders.size()]);
        // Lets each round's work begin before the next arrives; all 200 take about four seconds.
        ui::Customer::wait(0.02);
    }
    waitForReplies();
    shop.takeComplaints(); // About ids that are none.
}
