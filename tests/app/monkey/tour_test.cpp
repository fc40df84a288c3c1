#include "app/monkey/tour.h"

#include "app/monkey/sight.h"
#include "base/configuration.h"
#include "device/stand_ins.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/pages/checkout_view.h"
#include "sampleshop/state/account/questions.h"
#include "sampleshop/state/world.h"
#include "shell/links/router.h"
#include "shell/links/routes.h"
#include "shell/screens.h"
#include "support/places.h"
#include "ui/web/web_page.h"

using sampleshop::World;

INSTANTIATE_TEST_SUITE_P(Everywhere, TourTest, testing::Combine(testing::Bool(), testing::Range(0, TourTest::Legs)));

TEST_P(TourTest, eachLinkOpensItsScreen)
{
    for (const Place &place : Places) {
        if (isOnThisLeg(routeOf(place.link) - routes().data()))
            visit(place.link);
    }
    followServedLinks();
}

TEST_P(TourTest, eachUnlinkedScreenShows)
{
    for (qsizetype index = 0; const QString &name : ui::LifeCycle::unlinkedScreens()) {
        if (isOnThisLeg(index++))
            visit(
                name, [&] { show(name); }, [] { EXPECT_FALSE(Sight::isAtTabs()); });
    }
    followServedLinks();
}

TEST_P(TourTest, allThatTheShopComposesLeadsOn)
{
    constexpr auto ClubsOwnPage = "cmsbaseview://3501"; // The club has a screen for it; no other can show it.
    for (qsizetype index = 0; const QString &link : composedLinks()) {
        if (isOnThisLeg(index++) && link != ClubsOwnPage)
            follow(link);
    }
    for (qsizetype index = 0; const sampleshop::Category &category : sampleshop::catalogue().categories) {
        if (isOnThisLeg(index++))
            ask(category.parent ? "list_category_3st" : "list_category_2st", { { "cid", category.id } });
    }
    for (const Tab tab : { Tab::Search, Tab::Category, Tab::Cart, Tab::Account }) {
        if (isOnThisLeg(int(tab)))
            visit(QString("tab-%1").arg(int(tab)), [&] { selectTab(tab); });
    }
    if (isOnThisLeg(0)) {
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

TEST_P(TourTest, thePagesThatNoLinkOpensLeadOn)
{
    const auto checkOut = [this] {
        shop.fillCart("lin", { { 1043 } });
        push(screens().settlement("0"));
    };
    const auto order = [&] {
        checkOut();
        tapInPage("提交订单");
        ASSERT_TRUE(comesToRead("立即支付"));
    };
    const auto payWith = [&](const QString &way) {
        order();
        tapInPage(way);
        tapInPage("立即支付");
    };
    const auto comeBackToOrder = [&](const std::function<void(World &, sampleshop::Customer &)> &meanwhile) {
        order();
        shop.withWorld([&](World &world) { meanwhile(world, *world.findCustomer("lin")); });
        goBack();
    };
    const auto cancel = [](World &world, sampleshop::Customer &lin) { cancelOrder(world, lin, lin.orders.last().id); };
    const auto share = [](int type) { open(QString("share://type=%1&title=T&link=L&icon=Icon.png").arg(type)); };

    const struct {
        const char *text; // By which the page is known.
        bool isForGuests;
        Way way;
    } pages[] = {
        { "提交订单", false, checkOut },
        { "订单已提交，等待付款", false, [&] { comeBackToOrder([](auto &, auto &) {}); } },
        { "订单已取消", false, [&] { comeBackToOrder(cancel); } },
        { "订单已付款", false,
            [&] {
                payWith("演示支付");
                ASSERT_TRUE(comesToRead("支付成功"));
                goBack();
            } },
        { "支付成功", false, [&] { payWith("演示支付"); } },
        { "模拟失败", false, [&] { payWith("支付宝"); } },
        { "确认付款", false, [&] { payWith("微信支付"); } },
        { "重新支付", false,
            [&] {
                order();
                shop.withWorld([](World &world) { world.trades.clear(); });
                findView<ui::WebPage>()->reload();
            } },
        { "拒绝", true, [&] { share(0); } },
        { "发送给朋友", true, [&] { share(2); } },
        { "注册新用户", true, [] { VLTabBarController::current()->present(screens().webLogin({})); } },
        { "店铺", true, [] { open("shop_activity://id=9"); } },
    };
    for (qsizetype index = 0; const auto &page : pages) {
        if (isOnThisLeg(index++) && (page.isForGuests || !isGuest())) {
            visit(page.text, [&] {
                page.way();
                ASSERT_TRUE(comesToRead(page.text));
            });
        }
    }
}

// The links that open no screen of their own, or need more than a place can say.
class ErrandTest : public TourTest {
protected:
    struct Errand {
        QString link;
        std::function<bool()> isDone;
        LinkData data = {};
    };

    static constexpr auto Start = "AboutViewController";

    QList<Errand> errands()
    {
        const auto shows
            = [](QString name, QString text) { return [=] { return screenName() == name && reads(text); }; };
        const auto handsOver = [](QString link) {
            return [=] { return screenName() == Start && device::StandIns::record().endsWith(link); };
        };
        const auto doesNothing = [this] { return screenName() == Start && !hasAsked(); };
        const auto setting = [](const char *key) { return Configuration::value(key).text(); };
        const QString appInStore = setting("store.host") + "/app/1";
        const auto hasAddedOne = [this] {
            return screenName() == Start && lastRequest("add_cart").value("product_id") == "1601"
                && !VLTabBarController::current()->getCartBadge().isEmpty();
        };

        return {
            { "addwish://pid=1043", doesNothing },
            { "reg://", doesNothing },
            { "pay_result://result=1", doesNothing }, // Anybody could claim that.
            { "pay_result://result=1", shows("PayCenterViewController", "支付成功"), { .isOwnPayResult = true } },
            { "pay_result://result=0", shows("PayCenterViewController", "支付没有完成"), { .isOwnPayResult = true } },
            { "paycenter://", doesNothing },
            { payLink(shop.orders("lin").last()),
                shows("PayCenterViewController", isGuest() ? "重试" : "订单 8021457736") },
            { "addcart://pid=1601", hasAddedOne },
            { "update://", handsOver(setting("store.client")) },
            { "vlreader://book=1", handsOver(setting("store.reader")) },
            { "itms-apps://" + appInStore, handsOver("itms-apps://" + appInStore) },
            { "https://" + appInStore, handsOver("https://" + appInStore) },
            { "tel://400100", [] { return device::StandIns::record().endsWith("tel://400100"); } },
            { shop.address("/m/read.php?pid=1441"), shows("VLWebViewController", "试读到此结束") },
            { "share://title=T&link=L&icon=" + escapeValue(shop.address("/img/1043_1_s.jpg")), shows(Start, "分享到") },
            { "sns_publish://type=1&topic_id=84", [] { return reads("拍照"); } },
            { "sns_publish://type=2&topic_id=84", doesNothing },
            { "back://", [] { return screenName() == "MyVeloraTableViewController"; } },
            { "index://", [] { return screenName() == "HomeViewController"; } },
        };
    }

    bool hasAsked() const { return shop.requests("/index.php").size() > requestsBefore; }

    qsizetype requestsBefore = 0;
};

INSTANTIATE_TEST_SUITE_P(Everywhere, ErrandTest, testing::Combine(testing::Bool(), testing::Values(0)));

TEST_P(ErrandTest, eachOtherLinkDoesItsErrand)
{
    device::StandIns::install("itms-apps");
    QSet<const Route *> taken;
    for (const Errand &errand : errands()) {
        SCOPED_TRACE(qUtf8Printable(errand.link));
        selectTab(Tab::Account);
        open("about://");
        waitForReplies();
        requestsBefore = shop.requests("/index.php").size();
        VLUIUtils::actionForLinkURL(errand.link, errand.data);
        expectAllWell();
        EXPECT_TRUE(eventually(errand.isDone)) << qUtf8Printable(screenName() + ": " + texts().join(" | "));
        leave();
        taken.insert(routeOf(errand.link));
    }

    for (const Place &place : Places)
        taken.insert(routeOf(place.link));
    for (const Route &route : routes())
        EXPECT_TRUE(taken.contains(&route)) << qUtf8Printable(route.prefixes.first()) << " has no place and no errand";
}
