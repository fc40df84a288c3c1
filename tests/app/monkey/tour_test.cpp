/*
 * Four tours that between them open the known places, the screens without a link, the shop's
 * content and the web pages that take several steps to reach. Each test goes through its whole
 * list and takes only the entries whose index falls on its leg, so the legs of a group cover the
 * list together without overlap. Most of them end with the links that replies have brought on the
 * way.
 */
#include "app/monkey/tour.h"

#include "app/monkey/sight.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/state/account/questions.h"
#include "sampleshop/state/world.h"
#include "shell/screens.h"
#include "shell/share/share_center.h"
#include "support/places.h"
#include "ui/web/web_page.h"

using sampleshop::World;

class PlacesTour : public Tour {};
INSTANTIATE_TEST_SUITE_P(Tour, PlacesTour, testing::ValuesIn(Leg::all(8, 8)));

TEST_P(PlacesTour, eachLinkOpensItsScreen)
{
    // The index has to advance for every place, taken or not, or the legs would count differently.
    // With eight legs, number 3 opens places 3, 11, 19 and so on.
    for (qsizetype index = 0; const Place &place : Places) {
        if (isOnThisLeg(index++))
            visit(place.link);
    }
    followServedLinks();
}

class UnlinkedTour : public Tour {};
INSTANTIATE_TEST_SUITE_P(Tour, UnlinkedTour, testing::ValuesIn(Leg::all(3, 3)));

TEST_P(UnlinkedTour, eachScreenShows)
{
    // No table says what these screens look like, so it is enough that something has opened over
    // the tabs.
    const auto expectAScreen = [] { EXPECT_FALSE(Sight::isAtTabs()); };
    for (qsizetype index = 0; const QString &name : ui::LifeCycle::unlinkedScreens()) {
        if (isOnThisLeg(index++))
            visit(name, std::bind(show, name), expectAScreen);
    }
    followServedLinks();
}

class ContentTour : public Tour {};
INSTANTIATE_TEST_SUITE_P(Tour, ContentTour, testing::ValuesIn(Leg::all(4, 4)));

TEST_P(ContentTour, theLinksOfPagesCategoriesTabsAndMessagesLeadOn)
{
    constexpr auto ClubsOwnPage = "cmsbaseview://3501"; // The club has a screen for it; no other can show it.
    // The index is counted before the link is compared, so the page that is left out still uses up
    // its number in every leg.
    for (qsizetype index = 0; const QString &link : composedLinks()) {
        if (isOnThisLeg(index++) && link != ClubsOwnPage)
            follow(link);
    }
    // These replies are only fetched. Their links are followed at the end, by the leg that asked
    // for them.
    for (qsizetype index = 0; const sampleshop::Category &category : sampleshop::catalogue().categories) {
        if (isOnThisLeg(index++))
            ask(category.parent ? "list_category_3st" : "list_category_2st", { { "cid", category.id } });
    }
    // Shared out by the number of the tab itself, not by its position in this list.
    for (const Tab tab : { Tab::Search, Tab::Category, Tab::Cart, Tab::Account }) {
        if (isOnThisLeg(int(tab)))
            visit(QString("tab-%1").arg(int(tab)), [&] { selectTab(tab); });
    }
    if (isOnThisLeg(0)) {
        // The question is answered before the messages are asked for, so that the replies below
        // contain the answer.
        shop.withWorld([](World &world) { // Its message has a link of another kind.
            sampleshop::Customer &lin = *world.findCustomer("lin");
            answerQuestion(world, lin, lin.questions.front(), world.now());
        });
        ask("news_notification_get", { { "type", 0 } });
        ask("news_notification_get", { { "type", 1 } });
        ask("get_cms_message_count", { { "pageid", -1000 } });
    }
    followServedLinks();
}

// The web pages that take more than a link to come to.
class WebTour : public Tour {
protected:
    struct Page {
        const char *text; // By which it is known.
        Way way;
    };

    QList<Page> pagesForAnybody()
    {
        const auto share = [](ShareType type) {
            return [type] { open(QString("share://type=%1&title=T&link=L&icon=Icon.png").arg(int(type))); };
        };
        return {
            { "拒绝", share(ShareType::SinaWeibo) }, { "发送给朋友", share(ShareType::WeChatChat) },
            { "注册新用户", [] { VLTabBarController::current()->present(screens().webLogin({})); } },
            { "店铺", [] { open("shop_activity://id=9"); } }, // It is closed.
        };
    }

    QList<Page> pagesForCustomers()
    {
        // Both run after order(): the last order is the one just made, and the first trade is the
        // only one.
        const auto cancel
            = [](World &world, sampleshop::Customer &lin) { cancelOrder(world, lin, lin.orders.last().id); };
        const auto pay = [](World &world, sampleshop::Customer &) { payTrade(world, world.trades.begin()->second); };
        return {
            { "提交订单", [this] { checkOut(); } },
            { "订单已提交，等待付款", [this] { comeBackToOrder([](World &, sampleshop::Customer &) {}); } },
            { "订单已取消", [=, this] { comeBackToOrder(cancel); } },
            { "订单已付款", [=, this] { comeBackToOrder(pay); } },
            { "支付成功", [this] { payWith("演示支付"); } },
            { "模拟失败", [this] { payWith("支付宝"); } },
            { "确认付款", [this] { payWith("微信支付"); } },
            { "重新支付", [this] { letPaymentLapse(); } },
        };
    }

private:
    void checkOut()
    {
        // Filled on every call, since a way is run again whenever the tour has to get back to its
        // page.
        shop.fillCart("lin", { { 1043 } });
        push(screens().settlement("0"));
    }

    void order()
    {
        // Older trades are dropped, so that the one which the new order brings is the only one.
        shop.withWorld([](World &world) { world.trades.clear(); });
        checkOut();
        tapInPage("提交订单");
        ASSERT_TRUE(comesToRead("立即支付"));
    }

    // Changes the order in the shop while the client shows the payment, then goes back, so that
    // the page has to notice what happened behind its back.
    void comeBackToOrder(void (*meanwhile)(World &, sampleshop::Customer &))
    {
        order();
        shop.withWorld([&](World &world) { meanwhile(world, *world.findCustomer("lin")); });
        goBack();
    }

    void payWith(const QString &way)
    {
        order();
        tapInPage(way);
        tapInPage("立即支付");
    }

    void letPaymentLapse()
    {
        order();
        // The trade vanishes while its page is open, and only the reload makes the client find
        // out.
        shop.withWorld([](World &world) { world.trades.clear(); });
        findView<ui::WebPage>()->reload();
    }
};
// A guest has four pages, all on one leg. Customers have twelve on five legs: number 0 takes 0, 5
// and 10.
INSTANTIATE_TEST_SUITE_P(Tour, WebTour, testing::ValuesIn(Leg::all(1, 5)));

TEST_P(WebTour, theLinksOfEachPageLeadOn)
{
    const QList<Page> pages = isGuest() ? pagesForAnybody() : pagesForCustomers() + pagesForAnybody();
    for (qsizetype index = 0; const Page &page : pages) {
        if (isOnThisLeg(index++)) {
            // Waits for the page's text as part of the way, so that each return to the page waits
            // for it too.
            visit(page.text, [&] {
                page.way();
                ASSERT_TRUE(comesToRead(page.text));
            });
        }
    }
}
