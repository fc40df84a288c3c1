#include "app/monkey/sight.h"
#include "base/clock.h"
#include "core/session/user_info.h"
#include "device/profile.h"
#include "net/reach.h"
#include "sampleshop/pages/checkout_view.h"
#include "sampleshop/state/account/customer.h"
#include "shell/developer/action_menu.h"
#include "support/places.h"
#include "support/shop_test.h"
#include "ui/entry/focus.h"
#include "ui/screens/navigation_controller.h"
#include "ui/touch/finger.h"
#include "ui/views/window.h"
#include "ui/web/web_page.h"

#include <QRandomGenerator>

#include <iostream>

namespace Customer = ui::Customer;

namespace {

constexpr int StepsInARound = 16;
constexpr QPointF BackButton(22, 42);
constexpr QPointF LeftEdge(3, 250); // A drag from here swipes back.
constexpr double DeveloperColumnWidth = 60; // Its rows leave the shop, or end the program.

const QStringList Typings = { "南枝\n", "书", "1", "0", "99999999999", "13800138000", "a&b=%1 #+", " ", "😀", "\n",
    "\b\b\b\b", QString(200, u'长') };

// The way to a paid order is too long to be found by chance.
const QStringList WaysOn
    = { "立即购买", "加入购物车", "结算", "确定", "支付", "付款", "保存", "删除", "编辑", "刷新一下" };

QString screenName()
{
    return Sight::className(Sight::screen());
}

int setting(const char *name, int usual)
{
    return qEnvironmentVariableIsSet(name) ? qEnvironmentVariableIntValue(name) : usual;
}

}

// Uses the whole client at random, in rounds. A round begins at a link, an unlinked screen or a tab, and the shop may
// be ill during it. Afterwards the shop is well: then all waiting must end, trying again must work, and taps must lead
// back to the tabs.
//
// Each step is printed before it is taken, so that a crash leaves its story too. The clock is held, replies are awaited
// or held, and the shop is ill for whole steps, so a seed takes the same way again, however busy the machine is.
// VELORA_MONKEY_SEED and VELORA_MONKEY_ROUNDS send it elsewhere and further; odd seeds get the short screen,
// multiples of 3 the pop-ups of the home page, and multiples of 5 the web login.
// VELORA_MONKEY_LINK makes all rounds begin at one screen.
class MonkeyTest : public UnlaunchedShopTest {
protected:
    void SetUp() override;
    void TearDown() override;

    void beginRound();
    void step();
    void healShop();
    testing::AssertionResult waitingEnds();
    testing::AssertionResult retryWorks();
    testing::AssertionResult findsWayBack();
    QStringList screensNeverFreed() const;

private:
    int below(int limit) { return dice_.bounded(limit); }
    bool oneIn(int cases) { return below(cases) == 0; }
    template <class T>
    T oneOf(const QList<T> &choices)
    {
        return choices[below(choices.size())];
    }
    QPointF anywhere() { return QPoint { below(ui::window().width()), below(ui::window().height()) }; }

    static void say(const QString &what);
    static void escape();
    static void touch(const Sight::Spot &spot);
    static void drag(QPointF from, QPointF way);
    static QList<Sight::Spot> spotsBeginning(const QStringList &words);

    QStringList beginnings() const;
    void act();
    void touchOneOf(const QList<Sight::Spot> &spots);
    void drag();
    void clickIn(ui::WebPage &page);
    void write();
    void upsetShop();
    void letTimePass();
    void awaitPage();

    const int seed_ = setting("VELORA_MONKEY_SEED", 2);
    QRandomGenerator dice_ { quint32(seed_) };
    bool holdsReplies_ = false;
    int illSteps_ = 0; // That are still to come.
    Weak<ui::ViewController> neededLogin_;
    QList<Weak<ui::ViewController>> visited_;
};

void MonkeyTest::SetUp()
{
    std::cout << "VELORA_MONKEY_SEED=" << seed_ << std::endl;
    if (seed_ % 2 != 0)
        device::setScreen({ 320, 480 });
    shop.useWebLogin(seed_ % 5 == 0);
    shop.offerPopUps(seed_ % 3 == 0);
    ASSERT_NO_FATAL_FAILURE(UnlaunchedShopTest::SetUp());
    shop.fillCart("lin", { { 1043, 2 }, { 104201, 1 }, { 1302, 1 }, { 1401, 1 }, { 1502, 1 }, { 1601, 1 } });
    Clock::hold();
    const QDateTime morning(QDate::currentDate(), QTime(10, 30)); // Timed sales depend on the hour.
    Clock::setDate(morning);
    shop.setClock(morning.toSecsSinceEpoch());
    launch({ .showsHome = true });
    letTimePass();
}

void MonkeyTest::TearDown()
{
    UnlaunchedShopTest::TearDown();
    if (HasFailure()) {
        std::cout << "To see it again: VELORA_MONKEY_SEED=" << seed_ << std::endl;
        savePicture("monkey");
    }
}

void MonkeyTest::say(const QString &what)
{
    std::cout << qUtf8Printable(screenName() + ": " + what.left(60).simplified()) << std::endl;
}

QStringList MonkeyTest::beginnings() const
{
    QStringList all { "index://", "share://title=T&link=L&icon=Icon.png", "sns_publish://type=1&topic_id=84",
        "addcart://pid=1043", shop.address("/m/read.php?pid=1441"), payLink(shop.orders("lin").last()) };
    all.removeAll(QString()); // That order has been paid.
    for (const Place &place : Places)
        all += place.link;
    return all + ui::LifeCycle::unlinkedScreens();
}

void MonkeyTest::beginRound()
{
    if (!VLUserInfo::sharedUserInfo().isUserLogin() && oneIn(2)) {
        say("is logged in");
        logIn("lin");
    }
    if (oneIn(3))
        upsetShop();
    const QString onlyLink = qEnvironmentVariable("VELORA_MONKEY_LINK");
    if (onlyLink.isEmpty() && oneIn(3)) {
        const int tab = below(VLTabBarController::current()->screens().size());
        say(QString("begins at tab %1").arg(tab));
        selectTab(Tab(tab));
    } else {
        const QString link = onlyLink.isEmpty() ? oneOf(beginnings()) : onlyLink;
        say("begins at " + QString(link).remove(shop.address()));
        if (link.contains("://"))
            open(link);
        else
            show(link);
    }
    letTimePass();
}

void MonkeyTest::step()
{
    if (illSteps_ > 0 && --illSteps_ == 0)
        healShop();
    else if (oneIn(8))
        upsetShop();
    visited_.append(&Sight::screen());
    act();
    letTimePass();
}

void MonkeyTest::act()
{
    const int roll = below(100);
    if (ui::Focus::view() && oneIn(2)) {
        write();
    } else if (auto *const page = findView<ui::WebPage>(); page && oneIn(2)) {
        clickIn(*page);
    } else if (const auto ways = spotsBeginning(WaysOn); !ways.isEmpty() && oneIn(5)) {
        touchOneOf(ways);
    } else if (roll < 35) {
        touchOneOf(Sight::texts());
    } else if (roll < 65) {
        touchOneOf(Sight::controls());
    } else if (roll < 73) {
        touchOneOf({});
    } else if (roll < 92) {
        drag();
    } else if (roll < 97) {
        touch({ "back", BackButton });
    } else if (roll < 99) {
        say("waits");
        Customer::wait(3);
    } else {
        say("looks at another program");
        ui::LifeCycle::enterBackground();
        ui::LifeCycle::enterForeground();
    }
}

void MonkeyTest::escape()
{
    say("presses Esc");
    Customer::pressKey(Qt::Key_Escape);
}

void MonkeyTest::touch(const Sight::Spot &spot)
{
    if (spot.point.x() <= DeveloperColumnWidth && findView<ActionMenu>())
        return escape();
    say(QString("taps %1,%2 %3").arg(spot.point.x()).arg(spot.point.y()).arg(spot.name));
    Customer::tap(spot.point);
}

void MonkeyTest::touchOneOf(const QList<Sight::Spot> &spots)
{
    const Sight::Spot spot = spots.isEmpty() ? Sight::Spot { "blindly", anywhere() } : oneOf(spots);
    touch(spot);
    if (oneIn(6)) { // An impatient finger comes down again before anything has ended.
        Customer::wait(0.05);
        touch(oneIn(2) ? spot : Sight::Spot { "hastily", anywhere() });
    }
}

QList<Sight::Spot> MonkeyTest::spotsBeginning(const QStringList &words)
{
    QList<Sight::Spot> spots = Sight::texts();
    spots.removeIf([&](const Sight::Spot &spot) {
        return std::ranges::none_of(words, [&](const QString &word) { return spot.name.startsWith(word); });
    });
    return spots;
}

void MonkeyTest::drag()
{
    const QPointF from = oneIn(8) ? LeftEdge : anywhere();
    const QPointF way = oneOf<QPointF>({ { 0, -350 }, { 0, -350 }, { 0, 250 }, { -200, 0 }, { 200, 0 }, { 60, 40 } });
    drag(from, way);
}

void MonkeyTest::drag(QPointF from, QPointF way)
{
    say(QString("drags from %1,%2 by %3,%4").arg(from.x()).arg(from.y()).arg(way.x()).arg(way.y()));
    Customer::drag(from, from + way);
}

// What a page offers can't be seen from outside.
void MonkeyTest::clickIn(ui::WebPage &page)
{
    const int choice = below(1000);
    say(QString("clicks choice %1 in the page").arg(choice));
    page.run(QString(R"({
        const all = [...document.querySelectorAll('a, button, label')].filter(each => each.getClientRects().length);
        all[%1 % 3 ? %1 % all.length : all.length - 1]?.click(); })")
                 .arg(choice));
}

void MonkeyTest::write()
{
    if (reads("手机号/邮箱/昵称") && oneIn(2)) {
        say("types a true login");
        Customer::tapText("手机号/邮箱/昵称");
        if (ui::Focus::view())
            Customer::type("lin\nvelora1\n");
        return;
    }
    const QString text = oneOf(Typings);
    say("types " + text);
    Customer::type(text);
}

void MonkeyTest::upsetShop()
{
    const QString target = oneIn(6) ? "/" : "/index.php";
    const QList<std::pair<QString, std::function<void()>>> ills = {
        { "refuses", [&] { shop.on(target).error(7, "系统繁忙").always(); } },
        { "refuses without a word", [&] { shop.on(target).error(1).always(); } },
        { "answers with nothing", [&] { shop.on(target).body(R"({"errorCode":0})").always(); } },
        { "doubts the time", [&] { shop.on(target).error(95).always(); } },
        { "is overloaded", [&] { shop.on(target).status(503).always(); } },
        { "cuts replies", [&] { shop.on(target).cut(20).always(); } },
        { "drops connections", [&] { shop.on(target).drop().always(); } },
        { "forgets all logins", [&] { shop.expireSessions(); } },
        { "is out of reach", [] { net::overrideReach(net::Reach::None); } },
        { "holds its replies",
            [&] {
                shop.on("/index.php").hold().always();
                holdsReplies_ = true;
            } },
    };
    healShop();
    illSteps_ = 1 + below(4);
    const auto [name, fallIll] = oneOf(ills);
    say("the shop " + name);
    fallIll();
}

void MonkeyTest::healShop()
{
    shop.clearFaults();
    net::overrideReach(net::Reach::Wifi);
    holdsReplies_ = false;
    illSteps_ = 0;
    letTimePass();
}

void MonkeyTest::letTimePass()
{
    for (int times = 0; times < 2; ++times) { // Again for what the screens that have just appeared ask.
        if (holdsReplies_) {
            sent();
            skipAnimations();
        } else {
            waitForReplies();
        }
        awaitPage();
    }
}

// A page keeps its own time. It is at rest when it neither loads nor waits for the shop, has been drawn since the last
// touch, and reads the same three times.
void MonkeyTest::awaitPage()
{
    constexpr auto BeginDrawing = R"({
        const drawn = () => window.isDrawn = true;
        window.isDrawn = false;
        requestAnimationFrame(() => requestAnimationFrame(drawn));
        setTimeout(drawn, 500); })"; // A page that is covered isn't drawn.
    constexpr auto IsQuiet = R"(document.readyState == 'complete' && window.isDrawn !== false
        && [...document.querySelectorAll('.waiting')].every(each => each.hidden))";
    constexpr int QuietAnswers = 3;

    const auto answer = std::make_shared<QString>();
    Weak<ui::WebPage> asked;
    QStringList read;
    int quiet = 0;
    if (auto *const page = findView<ui::WebPage>())
        page->run(BeginDrawing);
    EXPECT_TRUE(eventually([&] {
        auto *const page = findView<ui::WebPage>();
        if (!page)
            return true;
        if (page->isLoading()) {
            asked = nullptr; // It will never answer.
            return false;
        }
        if (asked.get() == page) {
            if (answer->isNull())
                return false;
            const QStringList before = std::exchange(read, page->readableTexts());
            quiet = *answer == "true" && read == before ? quiet + 1 : 0;
        }
        answer->clear();
        asked = page;
        page->run(IsQuiet, Action<const QString &>::unowned([answer](const QString &text) { *answer = text; }));
        return quiet >= QuietAnswers;
    })) << "A web page never comes to rest";
}

testing::AssertionResult MonkeyTest::waitingEnds()
{
    constexpr int LongestTimer = 10; // Seconds. Beyond that only a web page can still be on its way.
    int waited = 0;
    const auto isOver = [&] {
        letTimePass();
        if (Sight::spinners().isEmpty() && !ui::Finger::isPaused())
            return true;
        if (waited++ < LongestTimer)
            Customer::wait(1);
        return false;
    };
    if (eventually(isOver))
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << qUtf8Printable(
               QString("%1 waits for ever: %2").arg(screenName(), Sight::spinners().join("; ")));
}

testing::AssertionResult MonkeyTest::retryWorks()
{
    constexpr int MostCovers = 3; // Parts of a screen can fail each by itself.
    const QStringList offers = { "刷新一下", "加载失败，请点击", "加载失败，点击" };
    const Weak<ui::ViewController> screen = &Sight::screen();
    for (int covers = 0; !spotsBeginning(offers).isEmpty() && neededLogin_.get() != screen.get(); ++covers) {
        if (covers == MostCovers)
            return testing::AssertionFailure() << qUtf8Printable(screenName()) << " fails though the shop is well";
        Customer::wait(0.5);
        touch(spotsBeginning(offers).value(0));
        if (auto ends = waitingEnds(); !ends)
            return ends;
        if (&Sight::screen() != screen.get())
            neededLogin_ = screen; // If that is given up, the screen may fail again.
    }
    return testing::AssertionSuccess();
}

// Each screen that comes to light on the way is looked at, too: its reply may have come while it was covered.
testing::AssertionResult MonkeyTest::findsWayBack()
{
    constexpr int MostTaps = 100;
    for (int taps = 0; taps < MostTaps; ++taps) {
        if (auto ends = waitingEnds(); !ends)
            return ends;
        if (auto works = retryWorks(); !works)
            return works;
        if (Sight::isAtTabs())
            return testing::AssertionSuccess();
        const auto exits = spotsBeginning({ "取消", "确定", "关闭", "完成", "知道了", "返回", "Velora画报" });
        auto *const page = findView<ui::WebPage>();
        const bool lacksBar = VLUIUtils::selectedTab()->isBarHidden();
        if (taps % 11 == 10)
            touchOneOf(Sight::controls());
        else if (taps % 7 == 6)
            escape(); // Taps also what shows nothing, such as the place beside a panel.
        else if (page && taps % 4 == 3)
            clickIn(*page);
        else if (lacksBar ? !oneIn(3) : oneIn(6)) // A list that has been scrolled has put its bar away.
            drag(LeftEdge, { 250, 0 });
        else if (!exits.isEmpty() && oneIn(2))
            touch(oneOf(exits));
        else
            touch({ "back", BackButton });
        Customer::wait(0.5); // Or two taps would make a double one.
    }
    return testing::AssertionFailure() << qUtf8Printable(
               QString("No way back from %1, where touches go to %2, among: %3")
                   .arg(screenName(), Sight::nameAt(BackButton), texts().join(" | ")));
}

// The leak check misses those that a single instance or a timer can still reach.
QStringList MonkeyTest::screensNeverFreed() const
{
    QStringList names;
    for (const auto &screen : visited_) {
        if (screen && !screen.get()->parent())
            names.append(Sight::className(*screen.get()));
    }
    names.removeDuplicates();
    return names;
}

TEST_F(MonkeyTest, nothingCrashesOrSticksWhateverTheCustomerAndTheShopDo)
{
    const int rounds = setting("VELORA_MONKEY_ROUNDS", 6);
    for (int round = 0; round < rounds && !HasFailure() && shop.complaints().isEmpty(); ++round) {
        beginRound();
        for (int count = 0; count < StepsInARound && shop.complaints().isEmpty(); ++count)
            step();
        healShop();
        ASSERT_TRUE(findsWayBack());
    }
    skipTime(5);
    EXPECT_EQ(screensNeverFreed(), QStringList());
}
