#include "app/monkey/sight.h"
#include "base/clock.h"
#include "sampleshop/state/account/customer.h"
#include "shell/links/routes.h"
#include "shell/login_presenter.h"
#include "support/places.h"
#include "support/shop_test.h"
#include "ui/web/web_page.h"

namespace {

constexpr int Legs = 6; // Each is a test, so that they run side by side.

}

// Goes to every screen, as a guest or as "lin", and comes back by Esc alone.
class TourTest : public UnlaunchedShopTest, public testing::WithParamInterface<std::tuple<bool, int>> {
protected:
    void SetUp() override
    {
        UnlaunchedShopTest::SetUp();
        launch({ .showsHome = true });
        waitForReplies();
        shop.fillCart("lin", { { 1043 }, { 1610 } });
        if (!isGuest())
            logIn("lin");
    }

    static bool isGuest() { return !std::get<0>(GetParam()); }
    static bool isOnThisLeg(qsizetype index) { return index % Legs == std::get<1>(GetParam()); }
    static QString screenName() { return Sight::className(Sight::screen()); }

    static bool comesToRest()
    {
        return eventually([] {
            waitForReplies();
            const auto *const page = findView<ui::WebPage>();
            return (!page || !page->isLoading()) && Sight::spinners().isEmpty();
        });
    }

    void lookAroundAndLeave()
    {
        const QString all = texts().join(" | ");
        EXPECT_FALSE(all.contains("刷新一下") || all.contains("加载失败") || all.contains("载入失败"))
            << qUtf8Printable(all);
        EXPECT_EQ(shop.complaints(), QStringList());
        EXPECT_TRUE(eventually([] {
            if (!Sight::isAtTabs())
                ui::Customer::pressKey(Qt::Key_Escape);
            skipAnimations();
            return Sight::isAtTabs();
        })) << "Esc doesn't leave "
            << qUtf8Printable(screenName());
        VLTabBarController::current()->dismiss(ui::Animated::No);
        VLUIUtils::tabBarSelectIndex(Tab::Home, VLUIUtils::Stack::PopToRoot);
        skipTime(3); // Toasts.
    }
};

TEST_P(TourTest, eachLinkOpensItsScreen)
{
    for (qsizetype index = 0; const Place &place : Places) {
        if (!isOnThisLeg(index++))
            continue;
        SCOPED_TRACE(place.link);
        open(place.link);
        EXPECT_TRUE(comesToRest());
        const auto route = std::ranges::find_if(routes(), [&](const Route &each) { return each.fits(place.link); });
        const bool isAsked = isGuest() && (route->access == Route::LoggedIn || place.asksForLogin);
        EXPECT_EQ(screenName(), QString(isAsked ? "VLLoginVC" : place.screen));
        savePicture(QString("tour-%1-%2").arg(isGuest() ? "guest" : "lin").arg(index));
        lookAroundAndLeave();
    }
}

TEST_P(TourTest, eachUnlinkedScreenShows)
{
    for (qsizetype index = 0; const QString &name : ui::LifeCycle::unlinkedScreens()) {
        if (!isOnThisLeg(index++))
            continue;
        SCOPED_TRACE(qUtf8Printable(name));
        show(name);
        EXPECT_TRUE(comesToRest());
        EXPECT_FALSE(Sight::isAtTabs());
        savePicture(QString("tour-%1-%2").arg(isGuest() ? "guest" : "lin", name));
        lookAroundAndLeave();
    }
}

INSTANTIATE_TEST_SUITE_P(Everywhere, TourTest, testing::Combine(testing::Bool(), testing::Range(0, Legs)));

TEST(Tour, leavesNoRouteOut)
{
    // These open no screen of their own, or need more than a link. Their features test them.
    const QStringList others { "addwish://", "pay_result://", "paycenter://", "update://", "reg://", "addcart://",
        "vlreader://", "itms-apps", "index://", "http://", "share://", "back://", "tel://", "sns_publish://" };
    for (const Route &route : routes()) {
        const bool isVisited = std::ranges::any_of(Places, [&](const Place &place) { return route.fits(place.link); });
        EXPECT_NE(isVisited, others.contains(route.prefixes.first())) << qUtf8Printable(route.prefixes.first());
    }
}
