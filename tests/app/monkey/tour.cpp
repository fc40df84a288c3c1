/*
 * Drives the client through a tour: a way leads from the tabs to a screen, the screen must come to
 * rest without a failure, the links of its web page are clicked, and Esc leads back to the tabs.
 * Links that the shop's replies bring are collected meanwhile by served_ and followed later, until
 * no new ones turn up. A link is either looked up in the shop's own data, where there would be too
 * many to open, or opened and compared with the table of places. The clicked kinds are remembered
 * for the whole test, which is also what brings the clicking to an end.
 */
#include "app/monkey/tour.h"

#include "app/monkey/sight.h"
#include "base/clock.h"
#include "base/text.h"
#include "core/support/links.h"
#include "device/stand_ins.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/catalogue/club.h"
#include "sampleshop/catalogue/composed_pages.h"
#include "sampleshop/search/selection.h"
#include "sampleshop/state/account/customer.h"
#include "shell/links/link_syntax.h"
#include "shell/links/routes.h"
#include "support/places.h"
#include "ui/views/window.h"
#include "ui/web/web_page.h"

#include <QUrl>

#include <iostream>

static net::Response fetch(const QString &address)
{
    // Declared outside the call, so that the transfer is held until the reply is there.
    net::Pending transfer;
    return await<net::Response>([&](auto done) { transfer = net::send({ address }, done); });
}

static bool isPlace(const QString &link)
{
    return std::ranges::any_of(Places, [&](const Place &place) { return link == place.link; });
}

std::vector<Leg> Leg::all(int asGuest, int asLin)
{
    // Guests and customers are numbered and counted apart, so each group shares out the whole work
    // among itself. With all(1, 5), the one guest leg takes every index, while number 2 of the
    // others takes 2, 7, 12 and so on.
    std::vector<Leg> legs;
    for (int number = 0; number < asGuest; ++number)
        legs.push_back({ true, number, asGuest });
    for (int number = 0; number < asLin; ++number)
        legs.push_back({ false, number, asLin });
    return legs;
}

void PrintTo(const Leg &leg, std::ostream *out)
{
    *out << (leg.isGuest ? "guest_" : "lin_") << leg.number;
}

void Tour::SetUp()
{
    ASSERT_NO_FATAL_FAILURE(UnlaunchedShopTest::SetUp());
    // Before the launch, so that the links in the replies to the launch are kept too.
    served_.listenTo(shop);
    launch({ .showsHome = true });
    waitForReplies();
    shop.fillCart("lin", { { 1043 }, { 1610 } });
    if (!isGuest())
        logIn("lin");

    // Fetched by each leg, though it follows only its share. Taking the links here keeps
    // followServedLinks() from visiting all of them in every leg. They are sorted because
    // isOnThisLeg() goes by index: the legs run apart, and must agree on the order whatever order
    // the replies came in.
    for (const sampleshop::Id id : sampleshop::composedPageIds())
        ask("list_cms_info", { { "pageid", id } });
    composedLinks_ = served_.takeNew();
    composedLinks_.sort();
}

QString Tour::screenName()
{
    return Sight::className(Sight::screen());
}

const Route *Tour::routeOf(const QString &link)
{
    // Routes match the routed form of a link, not the link as it is written. The first that fits
    // wins.
    const QString routed = VLUIUtils::routedForm(link);
    const auto route = std::ranges::find_if(routes(), [&](const Route &each) { return each.fits(routed); });
    return route == routes().end() ? nullptr : &*route;
}

bool Tour::comesToRest()
{
    const auto hasPageLoaded = [] {
        const auto *const page = findView<ui::WebPage>();
        return !page || !page->isLoading();
    };
    // The page is looked at twice, since a reply that is waited for may itself make the page load.
    // Then this try fails, and a later one has to find everything quiet at once.
    return eventually([&] {
        if (!hasPageLoaded())
            return false;
        waitForReplies();
        return hasPageLoaded() && Sight::spinners().isEmpty();
    });
}

testing::AssertionResult Tour::showsScreenOf(const QString &link)
{
    const Route *const route = routeOf(link);
    QStringList expected;
    // A link that is itself a place may only lead to the screen of its own row. Any other may lead
    // to the screen of any place on its route, so several names can be right. For a guest, the
    // login takes the place of each screen that needs one.
    for (const Place &place : Places) {
        if (isPlace(link) ? link == place.link : routeOf(place.link) == route)
            expected
                += isGuest() && (route->access == Route::LoggedIn || place.asksForLogin) ? "VLLoginVC" : place.screen;
    }
    if (expected.contains(screenName()))
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << qUtf8Printable(
               QString("%1 leads to %2, not to one of: %3").arg(link, screenName(), expected.join(", ")));
}

void Tour::visit(const QString &link)
{
    visit(
        link, [&] { open(link); }, [&] { EXPECT_TRUE(showsScreenOf(link)); });
}

void Tour::visit(const QString &name, const Way &way, const std::function<void()> &check)
{
    SCOPED_TRACE(qUtf8Printable(name));
    std::cout << qUtf8Printable(name) << std::endl;
    // The way starts at the tabs and must bear being run again, as followLinksInPage() does so
    // whenever it has lost the page. The picture is taken before that, because the clicks may end
    // on quite another screen.
    way();
    expectAllWell();
    if (check)
        check();
    savePicture(QString("tour-%1-%2").arg(isGuest() ? "guest" : "lin", QString(name).remove("//")));
    followLinksInPage(way);
    leave();
}

void Tour::expectAllWell()
{
    // First of all, or the texts and complaints would be read while replies are still under way.
    EXPECT_TRUE(comesToRest());
    const QString all = texts().join(" | ");
    EXPECT_FALSE(all.contains("刷新一下") || all.contains("加载失败") || all.contains("载入失败"))
        << qUtf8Printable(all);
    EXPECT_EQ(served_.takeRefusals(), QStringList());
    EXPECT_EQ(shop.takeComplaints(), QStringList());
}

void Tour::leave()
{
    // One Esc for each try, and none once the tabs show, so several layers are left one by one.
    EXPECT_TRUE(eventually([] {
        if (!Sight::isAtTabs())
            ui::Customer::pressKey(Qt::Key_Escape);
        skipAnimations();
        return Sight::isAtTabs();
    })) << "Esc doesn't leave "
        << qUtf8Printable(screenName());
    // Also after Esc has failed: that is only an EXPECT, and the next visit still has to start
    // from a clean Home tab.
    VLTabBarController::current()->dismiss(ui::Animated::No);
    VLUIUtils::tabBarSelectIndex(Tab::Home, VLUIUtils::Stack::PopToRoot);
    skipTime(3); // Toasts.
    shop.setClock(Clock::date().toSecsSinceEpoch()); // Or all that was skipped would add up to a wrong time.
}

void Tour::ask(const QString &action, const Params &params)
{
    // Sent past the client's screens, straight to the shop. What counts is that served_ reads the
    // reply along.
    EXPECT_TRUE(fetch(signedAddress({ action, params })).isOk());
}

void Tour::follow(const QString &link)
{
    // Three cases: true and false are an answer about the link, and it is not opened. Without an
    // answer it is opened, unless it is a place.
    if (const std::optional<bool> exists = existsInShop(link))
        EXPECT_TRUE(*exists) << qUtf8Printable(link) << " is dead";
    else if (!isPlace(link))
        visit(link);
}

void Tour::followServedLinks()
{
    // Each visit can bring replies with further links, so this goes on until a whole round has
    // brought none. The last check is for requests made outside a visit, such as those of ask().
    for (QStringList links = served_.takeNew(); !links.isEmpty(); links = served_.takeNew()) {
        for (const QString &link : std::as_const(links))
            follow(link);
    }
    expectAllWell();
}

// For the links of which there are hundreds, and for addresses; nothing for others. The places open some of each kind.
std::optional<bool> Tour::existsInShop(const QString &link)
{
    using namespace sampleshop;
    const QString scheme = link.section(':', 0, 0);
    const auto value = [&](const char *key) { return unescape(VLFunction::getProperty(key, link)); };

    if (scheme == "product")
        return catalogue().findItem(value("pid").toLongLong()).has_value();
    if (scheme == "local_coupon")
        return club().findOffer(value("apply_id").toLongLong()) != nullptr;
    if (scheme == "category" || scheme == "search" || scheme == "shop_category") {
        const auto category = categoryNamed(value("cid"));
        // A search needs its "key" and a category its "cid"; only "shop_category" may go without.
        // Then the category must also hold at least one product that matches the key, or the link
        // would open an empty list.
        const bool isWhole = !value(scheme == "search" ? "key" : "cid").isEmpty() || scheme == "shop_category";
        return isWhole && category && !within(*category, findProducts(value("key"))).isEmpty();
    }
    // The comparison with true also turns down a link that existsInShop() has no answer for. An
    // icon may be missing, but one that is given must exist.
    if (scheme == "share")
        return existsInShop(value("link")) == true && (value("icon").isEmpty() || existsInShop(value("icon")) == true);
    if (VLFunction::isWebAddress(link)) // What is only handed to friends may lie on a host that nobody has.
        return QUrl(link).host().endsWith(".invalid") || fetch(link).isOk();
    return {};
}

// As they are written, hidden ones too.
QStringList Tour::linksInPage()
{
    auto *const page = findView<ui::WebPage>();
    if (!page || page->url().isEmpty())
        return {};
    const QString list = await<QString>([&](auto done) {
        page->run("[...document.querySelectorAll('a[href]')].map(each => each.getAttribute('href'))", done);
    });
    QStringList links;
    for (const Value &link : Value::fromJson(list.toUtf8()).elements())
        links += link.text();
    return links;
}

// The click comes after the answer, since it may end the page.
void Tour::clickInPage(qsizetype index)
{
    const QString script = QString("setTimeout(() => document.querySelectorAll('a[href]')[%1].click())").arg(index);
    await<QString>([&](auto done) { findView<ui::WebPage>()->run(script, done); });
}

// Of those that the shop can vouch for, one of each kind. None comes twice for one kind of screen.
QList<qsizetype> Tour::chooseForClicking(const QStringList &links)
{
    QList<qsizetype> chosen;
    for (qsizetype index = 0; index < links.size(); ++index) {
        const QString &link = links[index];
        // Web addresses are left without an answer, so that they are told apart by their whole
        // text and not by kind.
        const std::optional<bool> exists = VLFunction::isWebAddress(link) ? std::nullopt : existsInShop(link);
        EXPECT_TRUE(exists.value_or(true)) << qUtf8Printable(link) << " is dead";
        if (const QString kind = screenName() + ' ' + (exists ? link.section('=', 0, 0) : link);
            !clicked_.contains(kind)) {
            clicked_.insert(kind);
            chosen.append(index);
        }
    }
    return chosen;
}

// Each screen takes the links of its page in its own way, so they are clicked there. Ends anywhere.
void Tour::followLinksInPage(const Way &way)
{
    const QStringList links = linksInPage();
    // Weak, because a click may close the screen along with its page.
    Weak<ui::WebPage> page = findView<ui::WebPage>();
    const auto isInFront = [&] {
        const ui::View *const hit = ui::window().hitTest(ui::window().bounds().center());
        return page && hit && hit->isInside(*page.get());
    };

    for (const qsizetype index : chooseForClicking(links)) {
        const QString &link = links[index];
        SCOPED_TRACE(qUtf8Printable("A click on " + link));
        std::cout << "    " << qUtf8Printable(link) << std::endl;

        if (page && !isInFront()) { // Much quicker than to open the page anew.
            ui::Customer::pressKey(Qt::Key_Escape);
            skipAnimations();
            ASSERT_TRUE(comesToRest());
        }
        // Looked up afresh, as the page may have changed since the links were listed. Without the
        // page or the link, everything is left and the way is gone again.
        qsizetype indexNow = isInFront() ? linksInPage().indexOf(link) : -1;
        if (indexNow < 0) {
            leave();
            way();
            ASSERT_TRUE(comesToRest());
            page = findView<ui::WebPage>();
            indexNow = index; // Its text may have changed: it may name a new order.
        }

        expectClickLeadsOn(link, indexNow);
        expectAllWell();
        // The click has led to another page in the same view, whose links are followed in turn.
        // Its way is the old one plus this click. This ends because chooseForClicking() notes a
        // kind before it is clicked, and never gives it out again.
        if (isInFront()) {
            followLinksInPage([&] {
                way();
                ASSERT_TRUE(comesToRest());
                expectClickLeadsOn(link, index);
            });
        }
    }
}

void Tour::expectClickLeadsOn(const QString &link, qsizetype index)
{
    // All of this is noted before the click, for the outcomes compare with it. If the screen is
    // gone afterwards, the weak pointer is null and so differs from the one in front.
    const Weak<ui::ViewController> screen = &Sight::screen();
    const Weak<ui::WebPage> page = findView<ui::WebPage>();
    const QString address = page.get()->url();
    // Pictures don't count: one that arrives late would look as if the click had done something.
    const auto requestCount = [this] { return shop.requests().size() - shop.requests("/img/").size(); };
    const qsizetype requestsBefore = requestCount();

    using Outcome = std::function<bool()>;
    const Outcome hasLeft = [&] { return screen.get() != &Sight::screen(); };
    // The same view shows another address, or has asked the shop for something, as a script does
    // that stays on its page.
    const Outcome hasTurned
        = [&] { return page && !hasLeft() && (page.get()->url() != address || requestCount() > requestsBefore); };
    const auto shows = [](const char *name) { return [name] { return screenName() == name; }; };
    const auto says = [](const char *text) { return [text] { return reads(text); }; };

    // By their beginnings: the links that mean something only in a page, or that have no place.
    const std::pair<QString, Outcome> outcomes[] = {
        { "back://", Sight::isAtTabs },
        { "index://", Sight::isAtTabs },
        { "loginback://", Sight::isAtTabs },
        { "velora://velora_index", Sight::isAtTabs },
        { "velora://", [&] { return !page; } }, // An app's answer.
        { "loginthird://", says("允许 Velora 使用你的微信帐号？") },
        { "paycenter://", shows("PayCenterViewController") },
        { "restart://", says("还需支付") },
        { "shop_category_list://", shows("ShopCateViewController") },
        { "share://", says("分享到") },
        { "sns_publish://", says("拍照") },
        { "mailto:", [&] { return !device::StandIns::record().filter(link).isEmpty(); } },
        { "http", hasTurned },
        { "", link.contains("://") ? [&] { return (hasLeft() || hasTurned()) && showsScreenOf(link); } : hasTurned },
    };
    const auto outcome = std::ranges::find_if(outcomes, [&](const auto &row) { return link.startsWith(row.first); });

    clickInPage(index);
    EXPECT_TRUE(eventually(outcome->second))
        << qUtf8Printable(QString("It has led to %1: %2").arg(screenName(), texts().join(" | ")));
}
