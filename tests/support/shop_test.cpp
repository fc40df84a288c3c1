/*
 * Drives the client as a customer would, by taps, typing and drags in its window and by scripts in
 * its web pages. Steps that need something on the screen poll for it with comesTrue(), act, and
 * then let endStep() run the animations out. Waiting for replies is a matter of its own:
 * comesToRest() wants several quiet turns of network and workers in a row. A step that can't be
 * done throws through fail(), while the reading checks return an assertion result; both list the
 * texts that show at that moment.
 */
#include "support/shop_test.h"

#include "app/app_delegate.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/threads.h"
#include "core/session/user_info.h"
#include "device/profile.h"
#include "shell/links/router.h"
#include "shell/screens.h"
#include "support/codes.h"
#include "support/held_clock.h"
#include "ui/screens/navigation_controller.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/views/frame.h"
#include "ui/views/parts/motion.h"
#include "ui/views/parts/stage.h"
#include "ui/views/window.h"
#include "ui/web/web_page.h"

#include <QDeadlineTimer>
#include <QElapsedTimer>

namespace Customer = ui::Customer;

namespace {

// In the client's seconds. An animation that never ends costs a step this much and no more; the
// step then goes on without failing.
constexpr double LongestAnimation = 3;

[[noreturn]] void fail(const QString &what)
{
    throw std::runtime_error(QString("%1 among: %2").arg(what, Customer::texts().join(" | ")).toStdString());
}

bool isMoving()
{
    ui::Frame::settle();
    return ui::Motion::isAnyRunning() || ui::Finger::isPaused();
}

testing::AssertionResult verdict(bool holds, const char *complaint, const QString &text)
{
    if (holds)
        return testing::AssertionSuccess();
    return testing::AssertionFailure() << complaint << " \"" << qUtf8Printable(text)
                                       << "\" among: " << qUtf8Printable(Customer::texts().join(" | "));
}

// While a test waits, the client's time follows the real one in short steps, and for `mostSeconds` in all. So a slow
// machine is no slow network, and no stall swallows a toast.
class WaitingClock {
public:
    // An infinite `mostSeconds` sets no limit, as it stays infinite whatever is taken off.
    WaitingClock(double longestStep, double mostSeconds)
        : longestStep_(longestStep)
        , secondsLeft_(mostSeconds)
    {
        sinceStep_.start();
    }

    void keepUp()
    {
        const double passed = sinceStep_.elapsed() / 1000.0;
        // Where an outer scope holds the clock already, as withInstantReplies() does, time is left
        // to that scope.
        if (clock_.wasHeld() || secondsLeft_ <= 0 || passed < Clock::FrameSeconds)
            return;
        const double step = std::min(passed, longestStep_);
        secondsLeft_ -= step;
        // Starting anew drops what the step didn't use: with a longest step of 0.2, a stall of 3
        // seconds moves the client by 0.2 and the other 2.8 are never made up.
        sinceStep_.start();
        Clock::advance(step);
    }

private:
    const HeldClock clock_;
    const double longestStep_;
    double secondsLeft_;
    QElapsedTimer sinceStep_;
};

// Looks before each step of time, so that what shows only briefly isn't missed.
bool comesTrue(const std::function<bool()> &condition)
{
    WaitingClock clock(0.2, qInf());
    return eventually([&] {
        if (condition())
            return true;
        // Animations get three frames a turn, however little real time has passed; at rest, the
        // client's time keeps to the real pace, so that timers don't run ahead of the network.
        if (isMoving())
            Customer::wait(3 * Clock::FrameSeconds);
        else
            clock.keepUp();
        return false;
    });
}

// A reply passes from the network to a worker, and from there to the main thread, which may ask for more.
bool comesToRest(double seconds)
{
    constexpr int QuietTurns = 4;
    int quiet = 0;
    WaitingClock clock(Clock::FrameSeconds, 0.25);
    const auto isAtRest = [&] {
        clock.keepUp();
        ui::Frame::settle();
        // The quiet turns must follow each other, since between network and worker a reply can be
        // in neither for a moment.
        quiet = net::isBusy() || Threads::isBusy() ? 0 : quiet + 1;
        return quiet >= QuietTurns;
    };
    return eventually(isAtRest, seconds);
}

// Looks depth first and from the last subview to the first, which takes later ones as lying in
// front. So a fitting child wins over its fitting parent, and a hidden view rules out all that is
// in it.
ui::View *frontViewIn(ui::View &view, const std::function<bool(ui::View &)> &fits)
{
    if (view.isHidden())
        return nullptr;
    const auto subviews = view.subviews();
    for (auto subview = subviews.rbegin(); subview != subviews.rend(); ++subview) {
        if (ui::View *const found = frontViewIn(**subview, fits))
            return found;
    }
    return fits(view) ? &view : nullptr;
}

// Runs the script in the front page again and again, until it answers "done". It gets the texts as `args`.
void doInPage(const QString &script, const QStringList &texts)
{
    // The texts go in as a JSON array, so quotes and line breaks in them can't break the script.
    // One arg() call fills both places, which leaves a "%1" within a text as it is.
    const QString call = QString("(args => { if (document.readyState != 'complete') return; %1 })(%2)")
                             .arg(script, QString::fromUtf8(Value::list({ texts.begin(), texts.end() }).json()));
    // Without a value, a call is out; with one, its answer is here. It starts with a value so that
    // the first turn may ask. Shared, as a page may still answer after this function has ended.
    const auto answer = std::make_shared<std::optional<QString>>("");
    Weak<ui::View> asked;
    QDeadlineTimer patience;
    const auto isDone = [&] {
        if (*answer == "done")
            return true;
        // A page that is being replaced never answers, or loses what was done in it.
        const auto isPage = [](auto &view) { return dynamic_cast<ui::WebPage *>(&view); };
        auto *const page = dynamic_cast<ui::WebPage *>(frontViewIn(ui::window(), isPage));
        // Asks anew only if the last answer wasn't "done", another page has come to the front, or
        // ten seconds went by in silence. Asking on every turn would run the script several times
        // before the first answer, and so click more than once.
        if (page && !page->isLoading() && (answer->has_value() || asked.get() != page || patience.hasExpired())) {
            answer->reset();
            asked = page;
            patience.setRemainingTime(10'000);
            page->run(call, Action<const QString &>::unowned([answer](const QString &text) { *answer = text; }));
        }
        return false;
    };
    // The first text names the element in the message, so `texts` must not be empty.
    if (!comesTrue(isDone))
        fail(QString("No \"%1\" in a page").arg(texts.first()));
}

// Climbs from the view at the window's centre to the root and keeps the innermost scroll view
// whose content is higher than itself. One that only scrolls sideways is passed over. Null if
// nothing there scrolls down.
ui::ScrollView *listInTheMiddle()
{
    ui::ScrollView *list = nullptr;
    for (ui::View *view = ui::window().hitTest(ui::window().bounds().center()); view; view = view->superview()) {
        auto *const scroller = dynamic_cast<ui::ScrollView *>(view);
        if (!list && scroller && scroller->contentSize().height() > scroller->height())
            list = scroller;
    }
    return list;
}

}

void UnlaunchedShopTest::launch(const Start &start)
{
    using enum vlDemoAppDelegate::Opening;
    const auto application = make<vlDemoAppDelegate>(start.showsOpening ? Shown : Skipped);
    // Has to come before the launch, which then finds the blank screen's maker in place.
    if (!start.showsHome)
        screens().home.make = [] { return blankScreen("首页"); };
    ui::LifeCycle::launch(application, start.arrival);
    ui::Frame::settle();
}

testing::AssertionResult UnlaunchedShopTest::comesToRead(const QString &text)
{
    return verdict(comesTrue([&] { return reads(text); }), "No", text);
}

testing::AssertionResult UnlaunchedShopTest::comesToReadPart(const QString &part)
{
    // The part is compared with regard to upper and lower case.
    return verdict(comesTrue([&] { return !texts().filter(part).isEmpty(); }), "Nothing with", part);
}

testing::AssertionResult UnlaunchedShopTest::ceasesToRead(const QString &text)
{
    // Holds at once if the text hasn't appeared yet, so a test that wants to see it go must first
    // wait for it to come.
    return verdict(comesTrue([&] { return !reads(text); }), "Still", text);
}

void UnlaunchedShopTest::open(const QString &link)
{
    skipAnimations();
    VLUIUtils::actionForLinkURL(link);
    endStep();
}

void UnlaunchedShopTest::show(const QString &unlinkedScreen)
{
    skipAnimations();
    ui::LifeCycle::enterForeground({ .screen = unlinkedScreen });
    endStep();
}

void UnlaunchedShopTest::push(const Ref<ui::ViewController> &screen)
{
    skipAnimations();
    VLUIUtils::selectedTab()->push(screen);
    endStep();
}

void UnlaunchedShopTest::selectTab(Tab tab)
{
    skipAnimations();
    VLTabBarController &tabs = *VLTabBarController::current();
    const QRectF bar = tabs.tabBar().frame();
    if (!bar.intersects(ui::window().bounds()))
        fail("No tab bar");
    // Aims at the middle of the tab: with 4 tabs in a bar 320 wide, the tab of value 1 is tapped
    // at 1.5 * 320 / 4 = 120.
    tapAt({ (int(tab) + 0.5) * bar.width() / tabs.screens().size(), bar.center().y() });
}

void UnlaunchedShopTest::goBack()
{
    skipAnimations();
    // A presented screen is asked about first, as it counts whatever the selected tab does with
    // its own bar.
    if (VLTabBarController::current()->presented() || !VLUIUtils::selectedTab()->isBarHidden())
        return tapAt({ 22, 42 });
    VLUIUtils::selectedTab()->pop();
    endStep();
}

void UnlaunchedShopTest::tap(const QString &text, const QString &beside)
{
    awaitToTap(text, [&] { return Customer::viewReading(text, beside); });
    // Looks the text up once more, because the animations that awaitToTap() has run out may have
    // moved it.
    Customer::tapText(text, beside);
    endStep();
}

void UnlaunchedShopTest::tapPicture(const QString &name, const QString &beside)
{
    awaitToTap(name, [&] { return Customer::viewShowing(name, beside); });
    Customer::tapPicture(name, beside);
    endStep();
}

void UnlaunchedShopTest::tap(const ui::View &view)
{
    // Before the middle is worked out: a view that still slides would be gone from that point by
    // the time of the tap.
    skipAnimations();
    tapAt(Customer::middleOf(view));
}

void UnlaunchedShopTest::tapBesidePanel()
{
    tapAt({ 10, 300 });
}

void UnlaunchedShopTest::tapAt(QPointF point)
{
    skipAnimations();
    Customer::tap(point);
    endStep();
}

void UnlaunchedShopTest::type(const QString &text)
{
    Customer::type(text);
    endStep();
}

void UnlaunchedShopTest::typeInto(const QString &placeholder, const QString &text)
{
    // The tap chooses the field, since type() itself names none.
    tap(placeholder);
    type(text);
}

void UnlaunchedShopTest::scrollTo(const QString &text)
{
    waitForReplies(); // What comes later may push the text out of sight again.
    const QPointF middle = ui::window().bounds().center();
    const auto isInReach = [&] {
        skipAnimations();
        const ui::View *const view = Customer::viewReading(text);
        ui::ScrollView *const list = listInTheMiddle();
        // The text may be in the list already but above or below the part that shows, so the list
        // is moved to it, without an animation that would have to be waited for.
        if (view && list && view->isInside(*list))
            list->scrollToShow(view->convert(view->bounds(), list), ui::Animated::No);
        // Without a list there is nothing to drag, and the next turn looks again; the list may
        // still be on its way.
        if (view || !list)
            return bool(view);

        // The finger rests before it lets go, so that the list doesn't glide past the text.
        Customer::press(middle);
        // The distances count from the start and don't add up: the finger ends 200 points above
        // the middle, not 320.
        for (const double distance : { 20, 100, 200 }) {
            Customer::wait(Clock::FrameSeconds);
            Customer::move(middle - QPointF(0, distance));
        }
        Customer::wait(0.2);
        Customer::release();
        if (list->isDecelerating())
            Customer::wait(1);
        // Even if the drag has brought the text up, the next turn finds it. In between,
        // eventually() lets events run, so that a further page of the list can arrive.
        return false;
    };
    if (!eventually(isInReach))
        fail(QString("No \"%1\" to scroll to").arg(text));
}

void UnlaunchedShopTest::typeLogin(const QString &name, const QString &password)
{
    constexpr auto NameField = "手机号/邮箱/昵称";
    // The session's status tells which login is in use; the two need different steps, as a page's
    // fields aren't views.
    if (VLUserInfo::sharedUserInfo().h5LoginStatus == 1) {
        typeInPage(NameField, name);
        typeInPage("密码", password);
        tapInPage("登录");
    } else {
        // All goes in as one stream of keys: the first return leads from the name to the password,
        // the second sends the login.
        typeInto(NameField, name + '\n' + password + '\n');
    }
}

void UnlaunchedShopTest::registerOnPage(const QString &mobile)
{
    tapInPage("注册新用户");
    typeInPage("手机号", mobile);
    typeInPage("密码：6-20个字符", "velora1");
    tapInPage("获取激活码");
    // The page's notice shows that the shop has dealt with the request, so there is a code to read
    // below.
    ASSERT_TRUE(comesToRead("激活码已发送"));
    typeInPage("激活码", codeSentTo(shop, mobile));
    tapInPage("完成注册");
    ASSERT_TRUE(comesToRead("恭喜注册成功"));
}

// The click waits for the answer: it may end the page.
void UnlaunchedShopTest::tapInPage(const QString &text)
{
    // In document order an element follows its ancestors, so the reversed list meets the innermost
    // one first: of a link around a span with the same text, the span is clicked, and the click
    // bubbles up to the link. `value` serves buttons that are inputs and have no inner text.
    doInPage(R"(
        const shown = [...document.body.querySelectorAll('*')].filter(each => each.getClientRects().length);
        const element = shown.reverse().find(each => (each.innerText || each.value || '').trim() == args[0]);
        if (!element) return;
        setTimeout(() => element.click());
        return 'done';)",
        { text });
}

void UnlaunchedShopTest::typeInPage(const QString &placeholder, const QString &text)
{
    // Setting `value` from a script raises no event, so the one that typing would cause is sent by
    // hand; else the page's listeners would miss the text. It replaces what the field held.
    doInPage(R"(
        const field = [...document.querySelectorAll('input, textarea')].find(each => each.placeholder == args[0]);
        if (!field) return;
        field.value = args[1];
        field.dispatchEvent(new Event('input', { bubbles: true }));
        return 'done';)",
        { placeholder, text });
}

// The engine asks about a foreign link only once the script has answered.
void UnlaunchedShopTest::leadPage(ui::WebPage &page, const QString &link)
{
    // Events run during the wait, and following the link may close the page's screen; this keeps
    // the page alive until the end.
    const Ref<ui::WebPage> keep = &page;
    // The second script does nothing but answer. Its answer shows that the engine has got past the
    // first one.
    for (const QString &script : { "location.href = '" + link + "'", QString("0") }) {
        const auto hasAnswered = std::make_shared<bool>();
        page.run(script, Action<const QString &>::unowned([hasAnswered](auto &) { *hasAnswered = true; }));
        // A page that has begun to load may never answer the old script, so that counts too.
        if (!eventually([&] { return *hasAnswered || page.isLoading(); }))
            fail("The page doesn't answer");
    }
}

ui::View *UnlaunchedShopTest::frontView(const std::function<bool(ui::View &)> &fits)
{
    ui::Frame::settle();
    return frontViewIn(ui::window(), fits);
}

void UnlaunchedShopTest::withInstantReplies(const std::function<void()> &step)
{
    constexpr double QuickestReply = 0.1;
    skipAnimations();
    // Held to the end of this method, so that comesToRest() moves no time and the transition
    // stands still while the replies come in.
    const HeldClock clock;
    // Keeps endStep() from running out what the step has started. Animations from before a tap are
    // still skipped, as the taps see to that themselves.
    stepsSkipAnimations_ = false;
    step();
    stepsSkipAnimations_ = true;
    // Asked right after the step, as the requests will have ended by the time of the check below.
    const bool asksShop = net::isBusy();
    // Takes the transition a little way in, so that the replies meet it neither at its start nor
    // at its end.
    Customer::wait(QuickestReply);
    if (!comesToRest(patience()))
        fail("A request never ended");
    // Guards the test's meaning: without a request, or with all motion over, the replies would
    // have met a screen at rest and shown nothing about transitions.
    if (!asksShop || !isMoving())
        fail("No reply has come during a transition");
    skipAnimations();
}

void UnlaunchedShopTest::endStep()
{
    if (stepsSkipAnimations_)
        skipAnimations();
}

// Looks twice: once to find the thing, and again after the animations, because what showed may
// have been on its way out. If it has gone, the waiting goes on.
void UnlaunchedShopTest::awaitToTap(const QString &what, const std::function<bool()> &shows)
{
    const auto isReady = [&] {
        if (!shows())
            return false;
        skipAnimations();
        return shows();
    };
    if (!comesTrue(isReady))
        fail(QString("No \"%1\" to tap").arg(what));
}

void UnlaunchedShopTest::skipAnimations()
{
    constexpr int QuietFrames = 3; // A transition reports its end a frame later, and that may start the next.
    // Even at rest, three frames pass. Any motion sets the count back, so a chain of transitions
    // is followed to its last one.
    for (int frames = 0, quiet = 0; quiet < QuietFrames && frames * Clock::FrameSeconds < LongestAnimation; ++frames) {
        Customer::wait(Clock::FrameSeconds);
        quiet = isMoving() ? 0 : quiet + 1;
    }
}

void UnlaunchedShopTest::skipTime(double seconds)
{
    Customer::wait(seconds);
    skipAnimations();
}

void UnlaunchedShopTest::waitForReplies()
{
    if (!comesToRest(patience()))
        fail("A request never ended");
    skipAnimations();
}

void UnlaunchedShopTest::savePicture(const QString &name)
{
    const QString folder = qEnvironmentVariable("VELORA_PICTURES");
    if (folder.isEmpty())
        return;
    for (int round = 0; round < 3; ++round) { // What has arrived may ask for pictures, a moment later.
        // The result isn't asked for: a request that takes longer doesn't fail the test, and the
        // picture is taken as things stand.
        comesToRest(3);
        Customer::wait(0.3);
        skipAnimations();
    }
    if (findView<ui::WebPage>())
        runFor(1.5); // The engine doesn't say when it has drawn the last of a page.
    Files::write(folder + '/' + name + ".png", ui::stage().snapshot().png());
}

void ShopTest::SetUp()
{
    // A fatal failure leaves only the method it happens in. Without this check, the client would
    // be launched without its shop.
    ASSERT_NO_FATAL_FAILURE(UnlaunchedShopTest::SetUp());
    launch();
    skipTime(1); // The push token comes a moment later, and is registered.
    waitForReplies();
}

void ShortShopTest::SetUp()
{
    // Before the launch in ShopTest::SetUp(), so that the client starts on the small screen.
    device::setScreen({ 320, 480 });
    ShopTest::SetUp();
}
