#pragma once

#include "app/monkey/served_links.h"
#include "core/request/service_call.h"
#include "support/shop_test.h"

struct Route;

// A tour has legs. Each is a test, so that they run side by side.
struct Leg {
    static std::vector<Leg> all(int asGuest, int asLin);

    bool isGuest;
    int number;
    int count;
};
void PrintTo(const Leg &leg, std::ostream *out);

// Goes to screens as a guest or as "lin", and from each on to wherever the shop's replies and web pages lead. All must
// load without a failure, a refusal or a complaint, and Esc alone must lead back.
class Tour : public UnlaunchedShopTest, public testing::WithParamInterface<Leg> {
protected:
    using Way = std::function<void()>; // From the tabs to a screen.

    void SetUp() override;

    static bool isGuest() { return GetParam().isGuest; }
    static bool isOnThisLeg(qsizetype index) { return index % GetParam().count == GetParam().number; }
    static QString screenName();
    static const Route *routeOf(const QString &link); // Null if there is none.

    void visit(const QString &link); // It must open the screen of its place, or that of a place on the same route.
    void visit(const QString &name, const Way &way, const std::function<void()> &check = {});
    void expectAllWell();
    void leave();

    void ask(const QString &action, const Params &params = {}); // For a reply that only taps would bring.
    void follow(const QString &link); // Unless it is a place.
    void followServedLinks(); // Those that the shop's replies have brought since the last time.

    // Those of all the pages that the shop composes. Every leg knows them from its start, and takes none for new.
    const QStringList &composedLinks() const { return composedLinks_; }

private:
    static bool comesToRest();
    static testing::AssertionResult showsScreenOf(const QString &link);
    static QStringList linksInPage();
    static void clickInPage(qsizetype index);

    QList<qsizetype> chooseForClicking(const QStringList &links);
    void followLinksInPage(const Way &way);
    void expectClickLeadsOn(const QString &link, qsizetype index);
    std::optional<bool> existsInShop(const QString &link);

    ServedLinks served_;
    QStringList composedLinks_;
    QSet<QString> clicked_;
};
