#include "base/user_defaults.h"
#include "core/session/user_info.h"
#include "core/support/utilities.h"
#include "device/stand_ins.h"
#include "net/reach.h"
#include "sampleshop/state/customer.h"
#include "shell/app_notices.h"
#include "support/shop_test.h"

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
    shop.fillCart("new", { { 1043, 2 } });
    launch();
    EXPECT_TRUE(eventually([] { return badge() == "2"; }));

    shop.on("add_cart").error(7).once();
    for (const char *link : { "addcart://pid=1043", "addcart://pid=", "addcart://pid=1043" })
        open(link);
    waitForReplies();
    EXPECT_EQ(badge(), "3");
}

TEST_F(LaunchTest, anOutdatedClientIsSentToTheStoreOnce)
{
    shop.setMinimumVersion("9.0.0");
    device::StandIns::install("itms-apps");
    launch();
    EXPECT_TRUE(comesToRead("升级提示"));
    tap("确定");
    EXPECT_TRUE(device::StandIns::record().join("").startsWith("itms-apps://"));

    leaveAndReturn();
    waitForReplies();
    EXPECT_FALSE(reads("升级提示"));
}

TEST_F(ShopTest, aSessionThatTheServerHasEndedIsOverOnReturn)
{
    logIn("lin");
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
}

TEST_F(ShopTest, aMobileNetworkBringsSmallPicturesAndExplainsThatOnce)
{
    net::overrideReach(net::Reach::Mobile);
    leaveAndReturn();
    EXPECT_TRUE(Utilities::getSmallImageModelue());
    tap("设置");
    EXPECT_EQ(VLUIUtils::topScreen()->title(), "设置");
    goBack();
    EXPECT_EQ(VLUIUtils::selectedTab(), &VLTabBarController::current()->tab(Tab::Account));
    selectTab(Tab::Home);

    leaveAndReturn();
    skipAnimations();
    EXPECT_FALSE(reads("网络连接超时"));

    UserDefaults::set(SmallImagesKey, "NO");
    leaveAndReturn();
    EXPECT_FALSE(Utilities::getSmallImageModelue());
}
