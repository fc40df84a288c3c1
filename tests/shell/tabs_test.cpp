/*
 * These tests drive the tabbed shell the way a customer would, with taps and drags at window
 * coordinates, and then compare what is shown with what is expected. The fixture holds the clock,
 * so an animation moves on only when a test calls settle or a gesture spends time of its own.
 */
#include "base/notices.h"
#include "core/logs/user_operate_log.h"
#include "kit/tab_bar_flag.h"
#include "shell/login_presenter.h"
#include "shell/navigation_controller.h"
#include "shell/shell_test.h"
#include "support/customer.h"

#include <gmock/gmock.h>

using namespace VLUIUtils;

namespace {

struct TabsTest : ShellTest {
    // Tabs are 64 wide, so their middles lie at 32, 96, 160 and so on. A height of 545 falls
    // inside the bar, which fills 519 to 568.
    static void tapTab(Tab tab) { ui::Customer::tap(QPointF(32 + 64 * int(tab), 545)); }
    static bool showsTabBar() { return tabs().tabBar().y() < ui::window().height(); }
};

TEST_F(TabsTest, theBadgeCountsUpToNinetyNine)
{
    const struct {
        // Expected sums start from the limited count: 120 shows as 99+, and taking one away gives
        // 98, not 119.
        QString set, added, shown;
    } cases[] = { { "5", "", "5" }, { "5", "2", "7" }, { "-3", "", "0" }, { "abc", "2", "2" }, { "120", "", "99+" },
        { "120", "-1", "98" } };
    for (const auto &[set, added, shown] : cases) {
        setCartBadge(set);
        if (!added.isEmpty())
            addProductsToCart(added);
        EXPECT_EQ(tabs().getCartBadge(), shown);
        // A count of zero is kept as "0" but must not be readable on the screen.
        EXPECT_EQ(ui::Customer::reads(shown), shown != "0");
    }
}

TEST_F(TabsTest, eachScreenDecidesWhetherTheTabBarShows)
{
    // Thirteen characters are too long for the title, which is expected to keep eleven and an
    // ellipsis.
    const auto product = blankScreen("一二三四五六七八九十一二三");
    setHidesTabBarWhenViewWillAppear(*product);
    selectedTab()->push(product);
    settle();
    EXPECT_FALSE(showsTabBar());
    EXPECT_EQ(product->view().frame(), QRectF(0, 64, 320, 504));
    EXPECT_TRUE(ui::Customer::reads("一二三四五六七八九十一…"));

    tabs().present(make<VLNavigationController>(blankScreen("modal")));
    settle();
    EXPECT_FALSE(showsTabBar());
    tabs().dismiss();
    settle();

    selectedTab()->push(blankScreen("list"));
    settle();
    EXPECT_TRUE(showsTabBar());
    EXPECT_EQ(topScreen()->view().frame(), QRectF(0, 64, 320, 455));
    // No settle follows, so the bar must be gone as soon as the pop returns.
    selectedTab()->pop();
    EXPECT_FALSE(showsTabBar());
}

TEST_F(TabsTest, tappingHomeAgainGoesBackToItsRootAndThenToItsTop)
{
    int tapsAtRoot = 0;
    observe(VLTabBarController::homeTappedAgainNotice, { slider.get(), [&] { ++tapsAtRoot; } });
    selectedTab()->push(blankScreen("list"), ui::Animated::No);
    tapTab(Tab::Home);
    settle();
    EXPECT_EQ(topTitle(), "首页");
    EXPECT_EQ(tapsAtRoot, 0);
    tapTab(Tab::Home);
    EXPECT_EQ(tapsAtRoot, 1);

    tapTab(Tab::Cart);
    EXPECT_EQ(topTitle(), "购物车");
    EXPECT_TRUE(UserOperateLog::getUserLogData().contains("[1506][5123]"));
}

TEST_F(TabsTest, givingUpALoginThatAScreenAskedForAsItAppearedLeavesThatScreen)
{
    struct Orders : ui::ViewController {
        void viewWillAppear() override
        {
            showloginViewControllerSuccess({}, { this, [this] { leave(); } });
        }
    };
    selectedTab()->push(make<Orders>());
    // This has to stop the test, because endLogin calls a completion that is stored only when the
    // login screen is made.
    ASSERT_TRUE(tabs().presented());
    endLogin(false);
    EXPECT_FALSE(tabs().presented());
    EXPECT_EQ(topTitle(), "首页");
}

TEST_F(TabsTest, theRootSlidesAsideOnlyOnceThereIsSomethingBehindIt)
{
    using State = VLSliderViewController::State;
    const auto dragBy = [](double distance) {
        ui::Customer::drag({ 100, 300 }, { 100 + distance, 300 }, 2);
        settle();
    };
    dragBy(200);
    EXPECT_EQ(tabs().view().convert(QPointF()).x(), 0);

    slider->setLeftRearViewController(blankScreen("left"));
    slider->setSliderEnbled(true);
    dragBy(60);
    EXPECT_EQ(slider->currentState(), State::Closed);
    dragBy(120);
    EXPECT_EQ(tabs().view().convert(QPointF()).x(), 270);
    // The root has moved 270 of 320 to the right, so x = 300 still hits it.
    constexpr QPointF RootsEdge(300, 300); // What still shows of it.
    ui::Customer::tap(RootsEdge);
    settle();
    EXPECT_EQ(slider->currentState(), State::Closed);
    EXPECT_TRUE(tabs().view().isInteractive());
}

}
