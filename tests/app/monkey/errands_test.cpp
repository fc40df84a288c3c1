/*
 * Follows links one after another from the same screen and checks what each brings about: a
 * screen, a link handed to another program, a fuller cart, or nothing at all. The table from
 * errands() is built once, before the loop, but its checks look at the client only when they are
 * called. The loop therefore has to renew stateBefore ahead of each link. Finally each route must
 * have been taken by an errand or a place.
 */
#include "app/monkey/tour.h"
#include "base/configuration.h"
#include "base/text.h"
#include "device/stand_ins.h"
#include "sampleshop/pages/checkout_view.h"
#include "sampleshop/state/account/customer.h"
#include "shell/links/router.h"
#include "shell/links/routes.h"
#include "support/places.h"

// The links that open no screen of their own, or need more than a place can say.
class ErrandsTour : public Tour {
protected:
    struct Errand {
        QString link;
        std::function<bool()> isDone;
    };

    static constexpr auto Start = "AboutViewController";

    QList<Errand> errands()
    {
        // The inner lambda copies its arguments, because it runs long after this call has
        // returned.
        const auto shows
            = [](QString name, QString text) { return [=] { return screenName() == name && reads(text); }; };
        const auto handsOver = [](QString link) {
            return [=] { return screenName() == Start && device::StandIns::record().endsWith(link); };
        };
        const auto doesNothing = [this] { return state() == stateBefore; };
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
            { "paycenter://", doesNothing },
            { payLink(shop.orders("lin").last()),
                shows(isGuest() ? "VLLoginVC" : "PayCenterViewController", isGuest() ? "登录" : "订单 8021457736") },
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

    // All that a link could change.
    QStringList state() const
    {
        // The first text is the clock, which could move on between two looks and pass for a
        // change. There must be at least one text to drop.
        const QStringList belowTheClock = texts().sliced(1);
        return QStringList { screenName(), QString::number(shop.customer("lin").wishes.size()) } + belowTheClock
            + device::StandIns::record();
    }

    QStringList stateBefore;
};

INSTANTIATE_TEST_SUITE_P(Tour, ErrandsTour, testing::ValuesIn(Leg::all(1, 1)));

TEST_P(ErrandsTour, eachOtherLinkDoesItsErrand)
{
    // The reader is not installed yet, so within the loop its link must end at the address from
    // store.reader.
    device::StandIns::install("itms-apps");
    QSet<const Route *> taken;
    for (const Errand &errand : errands()) {
        SCOPED_TRACE(qUtf8Printable(errand.link));
        selectTab(Tab::Account);
        open("about://");
        waitForReplies();
        stateBefore = state();
        VLUIUtils::actionForLinkURL(errand.link);
        expectAllWell();
        EXPECT_TRUE(eventually(errand.isDone)) << qUtf8Printable(screenName() + ": " + texts().join(" | "));
        leave();
        taken.insert(routeOf(errand.link));
    }

    device::StandIns::install("vlreader");
    open("vlreader://book=1");
    // Once the reader is installed it is opened itself, and the book is not passed on.
    EXPECT_EQ(device::StandIns::record().last(), "vlreader://");

    for (const Place &place : Places)
        taken.insert(routeOf(place.link));
    // Routes are compared by address, so this must stay a reference: a copy would never be found
    // in the set.
    for (const Route &route : routes())
        EXPECT_TRUE(taken.contains(&route)) << qUtf8Printable(route.prefixes.first()) << " has no place and no errand";
}
