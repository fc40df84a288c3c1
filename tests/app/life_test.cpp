/*
 * Checks how the client behaves at launch, on return from the background, around sign-out, and in
 * a few screen helpers, with a shop that can be told to fail or to hold its replies. Tests on
 * LaunchTest prepare the shop and then call launch() themselves, because what they check happens
 * during the launch. Faults and the network must be set before the step that asks for them, and
 * replies are awaited before the result is read.
 */
#include "app/bandwidth.h"
#include "app/login_check.h"
#include "app/pushes.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/notices.h"
#include "base/user_defaults.h"
#include "core/session/user_info.h"
#include "core/support/utilities.h"
#include "device/stand_ins.h"
#include "kit/tab_bar_flag.h"
#include "net/reach.h"
#include "sampleshop/state/account/customer.h"
#include "shell/app_notices.h"
#include "shell/screens.h"
#include "shell/ui_utils.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"

#include <QFileInfo>

using LaunchTest = UnlaunchedShopTest;

static QString badge()
{
    return VLTabBarController::current()->getCartBadge();
}

static void leaveAndReturn()
{
    ui::LifeCycle::enterBackground();
    ui::LifeCycle::enterForeground();
}

TEST_F(LaunchTest, theBadgeCountsTheCartAndWhatLinksAdd)
{
    logIn("new");
    // One product, two pieces: the badge counts pieces, so it must read 2 and not 1.
    shop.fillCart("new", { { 1043, 2 } });
    launch();
    EXPECT_TRUE(eventually([] { return badge() == "2"; }));

    // The failure is used up by the first link, since replies are awaited before the next one
    // opens. The link without a number adds nothing, so only the third counts: 2 + 1 = 3.
    shop.on("add_cart").error(7).once();
    for (const char *link : { "addcart://pid=1043", "addcart://pid=", "addcart://pid=1043" }) {
        open(link);
        waitForReplies();
    }
    EXPECT_TRUE(eventually([] { return badge() == "3"; }));
}

TEST_F(LaunchTest, whatAKilledRunHasLeftGoes)
{
    // The parent of this run's own folder, so that the made-up run lies beside it.
    const QString otherRun = QFileInfo(Files::unfinished()).path() + "/another run";
    Files::write(otherRun + "/issue.zip", "half");
    launch();
    EXPECT_TRUE(eventually([&] { return !QFile::exists(otherRun); }));
}

TEST_F(LaunchTest, aLateCartIsNotCountedForTheNextCustomer)
{
    logIn("new");
    shop.fillCart("new", { { 1043, 7 } });
    auto late = shop.on("list_cart").hold();
    launch();
    // The request must have arrived before the customer changes, or the held reply would not
    // belong to the former one.
    ASSERT_TRUE(eventually([&] { return shop.requests("list_cart").size() == 1; }));

    shop.expireSessions();
    VLUserInfo::sharedUserInfo().clearUserInfo();
    notify(AppNotice::customerDidChange);
    // Now 7 pieces arrive for a customer who has gone, and the badge must stay at 0.
    late.release();
    waitForReplies();
    EXPECT_EQ(badge(), "0");
}

TEST_F(LaunchTest, anOutdatedClientIsSentToTheStoreOnce)
{
    shop.setMinimumVersion("9.0.0");
    device::StandIns::install("itms-apps");
    launch();
    EXPECT_TRUE(comesToRead("升级提示"));
    tap("确定");
    // Joining gives an empty text when nothing was opened, so the check then fails instead of
    // reading a first entry that isn't there.
    EXPECT_TRUE(device::StandIns::record().join("").startsWith("itms-apps://"));

    leaveAndReturn();
    waitForReplies();
    EXPECT_FALSE(reads("升级提示"));
}

TEST_F(ShopTest, aSessionThatTheServerHasEndedIsOverOnReturn)
{
    logIn("lin");
    // Without an answer the client can't know that its session has ended, so the first return must
    // leave the customer logged in.
    shop.on("get_config").drop().always();
    shop.expireSessions();
    leaveAndReturn();
    waitForReplies();
    EXPECT_TRUE(VLUserInfo::sharedUserInfo().isUserLogin());

    shop.clearFaults();
    leaveAndReturn();
    waitForReplies();
    EXPECT_FALSE(VLUserInfo::sharedUserInfo().isUserLogin());
    EXPECT_EQ(VLUserInfo::sharedUserInfo().custId, "0");
    EXPECT_EQ(VLUserInfo::sharedUserInfo().tokenId, ""); // With it the cart would stay closed to the guest.
}

TEST_F(ShopTest, aMobileNetworkBringsSmallPicturesAndExplainsThatOnce)
{
    net::overrideReach(net::Reach::Mobile);
    leaveAndReturn();
    EXPECT_TRUE(Utilities::getSmallImageModelue());
    tap("设置");
    EXPECT_EQ(VLUIUtils::topScreen()->title(), "设置");
    goBack();
    // The settings belong to the account tab, so going back ends there and not at the tab where
    // the message was shown.
    EXPECT_EQ(VLUIUtils::selectedTab(), &VLTabBarController::current()->tab(Tab::Account));
    selectTab(Tab::Home);

    leaveAndReturn();
    skipAnimations();
    EXPECT_FALSE(reads("网络连接超时"));

    // The network is still mobile here: a stored choice outweighs it.
    UserDefaults::set(SmallImagesKey, "NO");
    leaveAndReturn();
    EXPECT_FALSE(Utilities::getSmallImageModelue());
}

TEST_F(ShopTest, allNewsOfAReturnAreTold)
{
    shop.setMinimumVersion("9.0.0");
    net::overrideReach(net::Reach::Mobile);
    ui::LifeCycle::enterBackground();
    ui::LifeCycle::enterForeground(
        { .link = R"(velora://safepay?{"memo":{"ResultStatus":"6001","memo":"用户中途取消","result":""}})",
            .sender = "com.alipay.iphoneclient" });
    waitForReplies();
    // Each message is confirmed before the next is looked for, so one that pushed another aside
    // would be missed here.
    for (const QString text : { "网络连接超时", "用户中途取消", "升级提示" }) {
        EXPECT_TRUE(reads(text));
        tap("确定");
    }
}

TEST_F(ShopTest, theStatusBarCanNameTheNetwork)
{
    const std::pair<net::Reach, QString> cases[] = { { net::Reach::Wifi, "wifi连接!" },
        { net::Reach::Mobile, "网络已连接!" }, { net::Reach::None, "网络无连接，离线数据..." } };
    for (const auto &[reach, text] : cases) {
        net::overrideReach(reach);
        showNetStatus();
        EXPECT_TRUE(comesToRead(text));
    }
}

TEST_F(ShopTest, aRefusedLoginCheckSignsOutEvenIfTheServerFailsTo)
{
    logIn("lin");
    // A reference, so the later checks see the session as it is then.
    const VLUserInfo &session = VLUserInfo::sharedUserInfo();
    const auto check = make<LoginCheck>();
    VLModel reply;
    check->dataDidLoad(reply);
    waitForReplies();
    EXPECT_TRUE(session.isUserLogin());

    auto refusal = shop.on("logout_user").error(7);
    reply.hasError = true;
    check->dataDidLoad(reply);
    // Checked before any reply is awaited: signing out here must not depend on the shop's answer.
    EXPECT_FALSE(session.isUserLogin());
    waitForReplies();
    EXPECT_EQ(refusal.hits(), 1);
    EXPECT_EQ(session.custId, "0");
    EXPECT_EQ(session.tokenId, "");
}

TEST_F(ShopTest, aLateSignOutLeavesTheNextLoginAlone)
{
    logIn("lin");
    const auto check = make<LoginCheck>();
    auto signOut = shop.on("logout_user").error(7);
    VLModel refusal;
    refusal.hasError = true;
    check->dataDidLoad(refusal);
    // The new login comes before the failed sign-out is awaited, and under the same name, so the
    // name can't tell the two sessions apart.
    logIn("lin");
    waitForReplies();
    EXPECT_EQ(signOut.hits(), 1);
    EXPECT_TRUE(VLUserInfo::sharedUserInfo().isUserLogin());
}

TEST_F(ShopTest, noTokenIsSentForPushesWithoutTheTimeToSignItWith)
{
    // Tokens may have been sent before this point, so only the difference counts.
    const qsizetype before = sent("send_token").size();
    auto timeless = shop.on("get_timestamp").remove("/timestamp");
    notify(AppNotice::customerDidChange);
    waitForReplies();
    // Shows that the time was really asked for; otherwise an unchanged count would prove nothing.
    EXPECT_EQ(timeless.hits(), 1);
    EXPECT_EQ(sent("send_token").size(), before);
}

TEST_F(ShopTest, aPushFromTheDeveloperMenuShowsLikeAnyOther)
{
    receivedActionMenuPush(Value::fromJson(R"({"msg_dic": {"aps": {"alert": "今晚八点开抢"}}})"));
    EXPECT_TRUE(comesToRead("今晚八点开抢"));
}

TEST_F(ShopTest, aKeywordIsHandedToTheSearchTabWhateverThatShowed)
{
    // An ampersand separates values in a link, so the second keyword would be cut to "A" if it
    // were passed on unescaped.
    for (const QString keyword : { "台灯", "A&B" }) {
        VLUIUtils::tabBarSelectIndex(Tab::Cart); // A list hides the tab bar.
        VLUIUtils::showSearchResultViewController(keyword);
        skipAnimations();
        waitForReplies();
        EXPECT_EQ(Tab(VLTabBarController::current()->selected()), Tab::Search);
        // The tab's first screen and one list. It holds in the second round too, so lists don't
        // pile up.
        EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 2);
        EXPECT_TRUE(comesToReadPart(keyword + " 共"));
    }
}

TEST_F(ShopTest, theTabBarSlidesAwayOnlyForAScreenOfATab)
{
    const auto screen = blankScreen("一页");
    VLUIUtils::setVlTabBarHidden(*screen, true, 1);
    EXPECT_FALSE(hidesTabBarWhenViewWillAppear(*screen));

    push(screen);
    VLUIUtils::setVlTabBarHidden(*screen, false);
    const double height = screen->view().height();
    // With the clock held, half of the one-second slide can be looked at: the view has its final
    // height at once, 49 more, while what is shown is still between the two.
    Clock::hold();
    VLUIUtils::setVlTabBarHidden(*screen, true, 1);
    Clock::advance(0.5);
    EXPECT_EQ(screen->view().height(), height + 49);
    EXPECT_GT(screen->view().shown().frame.height(), height);
    EXPECT_LT(screen->view().shown().frame.height(), height + 49);
    EXPECT_TRUE(hidesTabBarWhenViewWillAppear(*screen));
}

TEST_F(ShopTest, theTallPhoneIsFast)
{
    EXPECT_TRUE(VLUIUtils::checkIsFastDevice());
}

TEST_F(ShortShopTest, theShortPhoneIsNotFast)
{
    EXPECT_FALSE(VLUIUtils::checkIsFastDevice());
}

TEST(DateElements, comeWithoutLeadingZeros)
{
    using VLUIUtils::DateElement;
    // The position is cast to DateElement, so the list must keep the order of its values. The last
    // position, 6, lies past the six parts of a date and gives an empty text.
    const QStringList elements { "2014", "3", "5", "8", "9", "10", QString() };
    for (int index = 0; index < elements.size(); ++index)
        EXPECT_EQ(VLUIUtils::getElement(DateElement(index), "2014-03-05 08:09:10"), elements[index]);
    EXPECT_EQ(VLUIUtils::getElement(DateElement::Day, "20140305", "yyyyMMdd"), "5");
    // A text that is no date gives null, not a zero or a part of today.
    EXPECT_TRUE(VLUIUtils::getElement(DateElement::Day, "昨天").isNull());
}
