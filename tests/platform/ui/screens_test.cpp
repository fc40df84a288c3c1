/*
 * Checks the order in which screens hear that they load, come and go, as they are pushed,
 * presented, dismissed and switched by tabs. Screens, the stack, the tabs and note() all write
 * into one list, which heard() returns and empties, so an expectation covers what happened since
 * the last look. The fixture puts a tab bar controller into the window, with a stack in its first
 * tab, and holds the clock. A test therefore sees first what a change does at once, and after
 * settle() what its animation brings.
 */
#include "base/clock.h"
#include "support/customer.h"
#include "support/held_clock.h"
#include "ui/controls/button.h"
#include "ui/entry/focus.h"
#include "ui/entry/text_field.h"
#include "ui/screens/navigation_controller.h"
#include "ui/screens/tab_bar_controller.h"
#include "ui/views/window.h"

#include <gtest/gtest.h>

using namespace ui;

namespace {

// Shared by all the recorders below, so that the order between different screens can be checked
// too.
QStringList calls;

// All that the screens have heard since the last time, in one line.
std::string heard()
{
    return std::exchange(calls, {}).join(", ").toStdString();
}

class Screen : public ViewController {
public:
    explicit Screen(const QString &name) { setTitle(name); }

    std::map<QString, std::function<void()>> at; // What it does in each of its callbacks.

private:
    void viewDidLoad() override { hear("load"); }
    void viewWillAppear() override { hear("comes"); }
    void viewDidAppear() override { hear("came"); }
    void viewWillDisappear() override { hear("goes"); }
    void viewDidDisappear() override { hear("went"); }

    void hear(const QString &call)
    {
        calls += title() + " " + call;
        // The call is written down first, so whatever the work sets off appears after it. Working
        // on a copy keeps the function alive even if the callback replaces or clears it in `at`.
        if (const auto work = at[call])
            work();
    }
};

class Navigation : public NavigationController {
    using NavigationController::NavigationController;
    void didShow(ViewController &screen) override { calls += "shows " + screen.title(); }
};

class Tabs : public TabBarController {
public:
    // The answer to shouldSelect(); false turns a tap on a tab down.
    bool allows = true;

private:
    bool shouldSelect(int index) override
    {
        calls += QString("may %1").arg(index);
        return allows;
    }
    void didSelect(int index) override { calls += QString("selected %1").arg(index); }
};

// Two tabs: a stack with `a` as its root, and `other`.
struct Screens : testing::Test {
    Screens()
    {
        Clock::hold();
        tabs->setScreens({ navigation, other });
    }

    void SetUp() override
    {
        window().setRoot(tabs);
        settle();
        // Kept apart, so that tests begin with an empty list.
        atLaunch = heard();
    }

    // Long enough for the moves used here to end, with their late callbacks.
    static void settle() { Clock::advance(0.5); }
    static Action<> note(const QString &text)
    {
        // The text is captured by value, since the action may run long after the argument is gone.
        return Action<>::unowned([text] { calls += text; });
    }

    // These must stand before `navigation`, whose initializer already uses `a`. They are not const
    // because tests replace or release them.
    Ref<Screen> a = make<Screen>("a"), b = make<Screen>("b"), c = make<Screen>("c"), other = make<Screen>("other");
    const Ref<Navigation> navigation = make<Navigation>(a);
    const Ref<Tabs> tabs = make<Tabs>();
    std::string atLaunch;
};

}

TEST_F(Screens, onlyWhatShowsIsLoaded)
{
    EXPECT_EQ(atLaunch, "a load, a comes, shows a, a came");
    // A tab's screen gets its view when it is first selected, not when it is handed over.
    EXPECT_FALSE(other->viewIfLoaded());
}

TEST_F(Screens, everyChangeHasOneOrder)
{
    // The steps form one chain: each starts where the one before ended. That is why b loads in the
    // first step alone, and why leave() on the root and pop() with nothing above it are silent.
    // Without animation the whole order comes at once, but `done` still waits until later, even
    // when there is nothing to dismiss.
    const struct {
        std::function<void()> change;
        std::string atOnce, later;
    } steps[] = {
        { [&] { a->push(b); }, "b load, a goes, b comes", "a went, b came, shows b" },
        { [&] { b->leave(); }, "b goes, a comes", "b went, a came, shows a" },
        { [&] { a->push(b, Animated::No); }, "a goes, b comes, a went, b came, shows b", "" },
        { [&] { a->leave(); }, "", "" },
        { [&] { navigation->popToRoot(Animated::No); }, "b goes, a comes, b went, a came, shows a", "" },
        { [&] { navigation->pop(); }, "", "" },
        { [&] { tabs->select(1); }, "other load, a goes, other comes, a went, other came", "" },
        { [&] { tabs->select(0); }, "other goes, a comes, other went, a came", "" },
        { [&] { a->present(c, Entrance::FromBelow, note("done")); }, "c load, a goes, c comes",
            "a went, c came, done" },
        { [&] { c->dismiss(Animated::Yes, note("done")); }, "c goes, a comes", "c went, a came, done" },
        { [&] { a->present(c, Entrance::AtOnce, note("done")); }, "a goes, c comes, a went, c came", "done" },
        { [&] { a->dismiss(Animated::No, note("done")); }, "c goes, a comes, c went, a came", "done" },
        { [&] { a->dismiss(Animated::Yes, note("done")); }, "", "done" },
    };
    for (const auto &[change, atOnce, later] : steps) {
        change();
        EXPECT_EQ(heard(), atOnce);
        settle();
        EXPECT_EQ(heard(), later) << "after " << atOnce;
    }
}

TEST_F(Screens, changesInARowAllHappen)
{
    // No time passes between these calls, so a change has to finish the move before it rather than
    // drop it.
    a->push(b);
    b->push(c);
    navigation->pop();
    navigation->pop();
    a->push(c);
    settle();
    EXPECT_EQ(navigation->screens(), (QList<Ref<ViewController>> { a, c }));
    // The filter looks for "b " with a space, which leaves out "shows b". b loads once although it
    // appears twice.
    EXPECT_EQ(
        calls.filter("b ").join(", "), "b load, b comes, b came, b goes, b went, b comes, b came, b goes, b went");
    EXPECT_TRUE(c->view().isInWindow());
    EXPECT_FALSE(a->view().isInWindow());
    EXPECT_TRUE(Customer::reads("c"));
    EXPECT_FALSE(Customer::reads("b"));
}

TEST_F(Screens, aScreenMayMoveOnFromAnyOfItsCallbacks)
{
    for (const Animated animated : { Animated::No, Animated::Yes }) {
        for (const char *call : { "load", "comes", "came" }) {
            SCOPED_TRACE(call);
            // A screen loads only once, so each case needs a new one for its "load" hook to run.
            b = make<Screen>("b");
            b->at[call] = [&] { b->leave(animated); };
            a->push(b, animated);
            Clock::advance(1);
            EXPECT_EQ(navigation->top(), a.get());
            EXPECT_TRUE(a->view().isInWindow() && !b->view().isInWindow());

            b = make<Screen>("b");
            b->at[call] = [&] { b->push(c, animated); };
            a->push(b, animated);
            Clock::advance(1);
            EXPECT_TRUE(heard().ends_with("c came, shows c"));
            // Takes b and c off again, so that the next case starts from the root.
            navigation->popToRoot(Animated::No);

            b = make<Screen>("b");
            b->at[call] = [&] { b->dismiss(animated, note("done")); };
            EXPECT_TRUE(a->present(b, animated == Animated::Yes ? Entrance::Fade : Entrance::AtOnce));
            Clock::advance(1);
            EXPECT_TRUE(heard().ends_with("b went, a came, done"));
            // Just the root's view is left in the window, so no presented screen has stayed
            // behind.
            EXPECT_EQ(window().subviews().size(), 1);
        }
    }
}

TEST_F(Screens, theSecondOfTwoQuickClicksHitsNothingOnTheNextScreenAlsoIfTheProgramStalls)
{
    int hits = 0;
    // Both controls fill their screens, so a second click at the same place would land on the
    // button once b is in front.
    const auto opener = make<Control>(a->view().bounds()), button = make<Control>(a->view().bounds());
    opener->on(Tapped, { a.get(), [&] { a->push(b); } });
    button->on(Tapped, { b.get(), [&] { ++hits; } });
    a->view().add(opener);
    b->view().add(button);
    Customer::tap(*opener);
    stall();
    Clock::advance(Clock::FrameSeconds); // Ends the move.
    ASSERT_EQ(heard(), "b load, a goes, b comes, a went, b came, shows b");
    // Belongs to the first click, although the next screen is already there; the fresh tap below
    // does count.
    Customer::tapAgain();
    EXPECT_EQ(hits, 0);
    Customer::tap(*button);
    EXPECT_EQ(hits, 1);
}

TEST_F(Screens, aPoppedScreenLosesItsParentLastAndIsLetGo)
{
    // Being covered is not being popped: a keeps its parent.
    a->at["went"] = [&] { EXPECT_EQ(a->parent(), navigation.get()); };
    a->push(b, Animated::No);
    a->at.clear();

    // The test gives up its own reference below, so the hooks need a pointer that does not go
    // through `b`.
    Screen *const popped = b.get();
    // At this point the stack has already gone back to a, yet the popped screen still finds its
    // controller. The parent is gone by the time of "went".
    b->at["goes"] = [&] {
        EXPECT_EQ(navigation->top(), a.get());
        EXPECT_EQ(popped->navigationController(), navigation.get());
    };
    b->at["went"] = [&] { EXPECT_FALSE(popped->parent()); };
    const Weak<Screen> weak = std::exchange(b, nullptr);
    popped->leave();
    popped->push(c); // As a late reply would.
    EXPECT_EQ(navigation->top(), a.get());
    // The running move still holds the screen; when it ends, nothing does.
    EXPECT_TRUE(weak);
    settle();
    EXPECT_FALSE(weak);
}

TEST_F(Screens, aDismissedScreenStillHearsDone)
{
    a->present(b, Entrance::AtOnce);
    const Weak<Screen> weak = std::exchange(b, nullptr);
    // The action names the screen itself as its owner, so the screen has to live until `done` has
    // run. By then a must be free to present again.
    weak.get()->dismiss(Animated::No, { weak.get(), [&] { EXPECT_TRUE(a->present(c)); } });
    settle();
    EXPECT_EQ(a->presented(), c.get());
    EXPECT_FALSE(weak);
}

TEST_F(Screens, aLoginAskedForOnAppearingComesOnce)
{
    for (const char *call : { "load", "comes", "came" }) {
        SCOPED_TRACE(call);
        int logins = 0;
        b = make<Screen>("b");
        // present() returns whether it took the screen, so the sum counts how often c really came
        // up.
        b->at[call] = [&] { logins += b->present(c); };
        a->push(b);
        Clock::advance(1);
        EXPECT_TRUE(c->view().isInWindow() && !b->view().isInWindow());
        c->dismiss();
        settle();
        EXPECT_EQ(logins, 1);
        EXPECT_TRUE(heard().ends_with("c went, b came"));
        b->leave(Animated::No);
    }
}

TEST_F(Screens, dismissingTakesAlongWhatLiesAbove)
{
    a->present(make<NavigationController>(b), Entrance::AtOnce);
    // a already presents the stack and refuses a second screen, while b, on top of that stack, may
    // present one.
    EXPECT_FALSE(a->present(c));
    EXPECT_TRUE(b->present(c, Entrance::AtOnce));
    heard();
    a->dismiss();
    settle();
    // b was covered by c, so it has nothing to hear when both go.
    EXPECT_EQ(heard(), "c goes, c went, a comes, a came");
    EXPECT_EQ(window().subviews().size(), 1);
}

TEST_F(Screens, aScreenThatIsDismissedWhileAnotherStillLeavesItFollows)
{
    for (const char *call : { "" /* Meanwhile. */, "comes", "came" }) {
        SCOPED_TRACE(call);
        b = make<Screen>("b");
        a->present(b, Entrance::AtOnce);
        b->present(c, Entrance::AtOnce);
        const auto dismiss = [&] { b->dismiss(Animated::Yes, note("done")); };
        // Set after b has first appeared, so it fires when c uncovers b.
        b->at[call] = dismiss;
        c->dismiss();
        // This case asks while c is still on its way out; the others ask from b's own callbacks.
        if (!*call)
            dismiss();
        Clock::advance(1);
        EXPECT_TRUE(heard().ends_with("b went, a came, done"));
        EXPECT_EQ(window().subviews().size(), 1);
    }
}

TEST_F(Screens, aScreenInsideAnotherFollowsItAndUsesItsStack)
{
    // Adding the screen makes b a child of a, so it finds a's stack when it pushes, and hears its
    // calls after its parent does.
    a->view().add(*b);
    EXPECT_EQ(heard(), "b load, b comes, b came");
    EXPECT_EQ(b->parent(), a.get());
    b->push(c);
    EXPECT_EQ(heard(), "c load, a goes, b goes, c comes");
    settle();
    heard();
    c->leave();
    EXPECT_EQ(heard(), "c goes, a comes, b comes");
    settle();
    EXPECT_EQ(heard(), "c went, a came, b came, shows a");
    b->view().removeFromSuperview();
    EXPECT_EQ(heard(), "b goes, b went");
}

TEST_F(Screens, aStackThatIsNotShowingChangesInSilence)
{
    tabs->select(1);
    heard();
    a->push(b);
    settle();
    // Even loading waits until the tab is selected again.
    EXPECT_EQ(heard(), "");
    tabs->select(0);
    EXPECT_EQ(heard(), "other goes, b load, b comes, shows b, other went, b came");
}

TEST_F(Screens, framesFollowTheBars)
{
    // The window is 320 by 568. The navigation bar takes 64 and the tab bar 49, which leaves 455;
    // with the upper bar hidden it is 519.
    EXPECT_EQ(a->view().frame(), QRectF(0, 64, 320, 455));
    a->setBarHidden(true);
    EXPECT_EQ(a->view().frame(), QRectF(0, 0, 320, 519));

    b->at["load"] = [&] { EXPECT_EQ(b->view().frame(), QRectF(0, 0, 320, 568)); };
    b->at["comes"] = [&] {
        b->setBarHidden(false, Animated::Yes);
        // Moves the tab bar below the window, so b can take all that is left under the navigation
        // bar: 568 - 64 = 504.
        tabs->tabBar().setY(618);
        b->view().setHeight(504);
    };
    a->push(b);
    EXPECT_EQ(a->view().frame(), QRectF(0, 0, 320, 519));
    settle();
    EXPECT_EQ(b->view().frame(), QRectF(0, 64, 320, 504));
    EXPECT_TRUE(navigation->bar().isShowing());

    b->push(c, Animated::No);
    b->setBarHidden(true); // Covered, it has no say.
    EXPECT_EQ(c->view().frame(), QRectF(0, 64, 320, 504));
    navigation->popToRoot();
    // The bar's state belongs to the stack, not to the screen: b brought the bar back, so a now
    // lies below it although a had hidden it.
    EXPECT_EQ(a->view().frame(), QRectF(0, 64, 320, 455));
}

TEST_F(Screens, aPanelHasAStackOfItsOwn)
{
    const auto panel = make<NavigationController>(b);
    panel->setBarHidden(true);
    panel->view().setFrame({ 60, 20, 260, 548 });
    window().add(*panel);
    EXPECT_EQ(b->view().frame(), QRectF(0, 0, 260, 548));

    b->push(c, Animated::No);
    EXPECT_EQ(panel->top(), c.get());
    c->setBarHidden(false);
    // The bar takes 44 here, not the 64 of the stack that fills the window: 548 - 44 = 504.
    EXPECT_EQ(c->view().frame(), QRectF(0, 44, 260, 504));

    heard();
    panel->view().removeFromSuperview();
    EXPECT_EQ(heard(), "c goes, c went");
}

TEST_F(Screens, theAppearHookRunsFirst)
{
    ViewController::setAppearHook([](ViewController &screen) { calls += "hook " + screen.title(); });
    a->push(b);
    // The hook comes after loading and after the old screen's "goes", but before the new screen's
    // own callback.
    EXPECT_EQ(heard(), "b load, a goes, hook b, b comes");
}

TEST_F(Screens, theBarShowsTheTopScreensItem)
{
    const QPointF backButton(15, 42);
    const auto edit = barButton("编辑", note("edit"));
    b->navigationItem().setRight({ edit });
    a->push(b);
    Customer::tap(backButton); // Too early.
    settle();
    heard();

    // Thirty wide characters can't fit, so the title has to be cut short of the button on the
    // right.
    b->setTitle(QString(30, u'长'));
    Customer::tap(*edit);
    EXPECT_EQ(heard(), "edit");
    EXPECT_LT(b->navigationItem().titleView()->frame().right(), edit->x());

    b->navigationItem().setHidesBack(true);
    Customer::tap(backButton);
    EXPECT_EQ(navigation->top(), b.get());
    b->navigationItem().setHidesBack(false);
    Customer::tap(backButton);
    settle();
    // Nothing of b's title or button may be left in the bar.
    EXPECT_EQ(Customer::texts(), QStringList { "a" });
}

TEST_F(Screens, aSwipeFromTheEdgeGoesBack)
{
    // Far but slow goes back, and so does short but fast. Short and slow does not, nor does a
    // swipe that starts at 80, away from the edge, nor one while swiping is off.
    const struct {
        double from, to, seconds;
        bool isOn, pops;
    } cases[] = {
        { 5, 250, 2, true, true },
        { 5, 100, 0.1, true, true },
        { 5, 100, 2, true, false },
        { 80, 300, 0.2, true, false },
        { 5, 250, 0.2, false, false },
    };
    for (const auto &[from, to, seconds, isOn, pops] : cases) {
        SCOPED_TRACE(testing::Message() << from << " to " << to << " in " << seconds);
        a->push(b, Animated::No);
        heard();
        navigation->setSwipesBack(isOn);
        Customer::drag({ from, 300 }, { to, 300 }, seconds);
        settle();
        EXPECT_EQ(heard(), pops ? "b goes, a comes, b went, a came, shows a" : "");
        // Whether or not it went back, the front screen must lie in its place and not where the
        // finger left it.
        EXPECT_EQ(navigation->top()->view().convert(QPointF()), QPointF(0, 64));
    }
}

TEST_F(Screens, escapeGoesBackWhileTheBarIsHiddenUnlessSomethingCoversTheScreen)
{
    a->push(b, Animated::No);
    navigation->setBarHidden(true, Animated::Yes);
    settle();
    const Ref<View> cover = make<View>(window().bounds());
    window().add(cover);
    // The cover takes no keys itself, but what lies under it must not react. Hiding the back
    // button stops the key as well.
    Customer::pressKey(Qt::Key_Escape);
    EXPECT_EQ(navigation->top(), b.get());
    cover->removeFromSuperview();

    b->navigationItem().setHidesBack(true);
    Customer::pressKey(Qt::Key_Escape);
    EXPECT_EQ(navigation->top(), b.get());
    b->navigationItem().setHidesBack(false);
    Customer::pressKey(Qt::Key_Left, Qt::AltModifier);
    EXPECT_EQ(navigation->top(), a.get());
}

TEST_F(Screens, aFieldThatAScreenBeginsWithTakesNoFocusFromWhatHasComeMeanwhile)
{
    TextField &field = b->view().add(make<TextField>(QRectF(10, 100, 200, 30)));
    b->at["came"] = [&] { field.focus(); };
    const Ref<View> cover = make<View>(window().bounds());
    // b is still moving in when the cover arrives, so its field asks for the focus while it is
    // covered.
    a->push(b);
    window().add(cover);
    settle();
    EXPECT_FALSE(Focus::view());

    cover->removeFromSuperview();
    field.focus();
    EXPECT_EQ(Focus::view(), &field);

    const auto panel = make<NavigationController>(c);
    TextField &inPanel = c->view().add(make<TextField>(QRectF(10, 100, 200, 30)));
    c->at["came"] = [&] { inPanel.focus(); };
    window().add(*panel);
    // A panel that lies in front may take the focus, even from a field that has it.
    EXPECT_EQ(Focus::view(), &inPanel);
    panel->view().removeFromSuperview();
}

TEST_F(Screens, onlyTheCustomersTapsOnTabsAreReported)
{
    // The tabs share the width of 320, so x = 240 is the middle of the second.
    const QPointF secondTab(240, 545);
    tabs->allows = false;
    Customer::tap(secondTab);
    EXPECT_EQ(heard(), "may 1");

    tabs->allows = true;
    Customer::tap(secondTab);
    EXPECT_EQ(heard(), "may 1, other load, a goes, other comes, a went, other came, selected 1");
    EXPECT_EQ(other->view().frame(), QRectF(0, 0, 320, 519));
    Customer::tap(secondTab);
    // A tap on the tab already in front is asked about and reported, but no screen comes or goes.
    EXPECT_EQ(heard(), "may 1, selected 1");
}

TEST_F(Screens, aNewRootEndsModalScreens)
{
    a->present(b, Entrance::AtOnce);
    heard();
    window().setRoot(c);
    settle();
    // a stays silent: it was covered by b and is replaced without showing again.
    EXPECT_EQ(heard(), "b goes, b went, c load, c comes, c came");
    EXPECT_EQ(window().subviews().size(), 1);
}

TEST_F(Screens, theWindowLiesOnItsSideWhileALandscapeScreenIsInFront)
{
    const QSizeF upright = window().size();
    const QRectF covered = a->view().frame();
    a->present(b, Entrance::Landscape);
    settle();
    EXPECT_EQ(window().size(), upright.transposed());
    EXPECT_EQ(b->view().size(), upright.transposed());

    b->present(c);
    settle();
    // c is an ordinary screen, so the window stands upright while it is in front and turns back
    // when it leaves.
    EXPECT_EQ(c->view().size(), upright);
    c->dismiss();
    settle();
    EXPECT_EQ(b->view().size(), upright.transposed());

    b->present(c);
    settle();
    a->dismiss(); // Both at once.
    settle();
    EXPECT_EQ(window().size(), upright);
    // The turns must leave no trace in the frame of the screen below.
    EXPECT_EQ(a->view().frame(), covered);
}
