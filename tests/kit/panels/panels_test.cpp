/*
 * Checks three ways of laying something over a screen: a panel that slides in from an edge, a
 * sheet that is pushed but looks presented, and a popup tied to its presenter. Tests open one,
 * leave it by tap, drag, call or loss of its owner, and compare the log of callbacks with what is
 * left in the window. The sliding panel is one shared layer, so a second call meets whatever the
 * first one left open.
 */
#include "base/notices.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/overlay_test.h"
#include "kit/panels/fake_present_view_controller.h"
#include "kit/panels/popup.h"
#include "kit/panels/slide_layer.h"
#include "ui/entry/text_field.h"
#include "ui/scrolling/scroll_view.h"

using FakePresent = OverlayTest;
using Popup = OverlayTest;
using namespace ui::Customer;

namespace {

class SlideLayer : public OverlayTest {
protected:
    void open(SlideEdge edge, const SlideOptions &options = {})
    {
        // The layer stretches the view along its edge, for example to 260 by 548 on the right, so
        // the size is set again before each opening.
        content->setSize({ 260, 200 });
        layer.callSlideLayerWithView(content, edge, options);
    }

    VLSlideLayer &layer = VLSlideLayer::sharedLayer();
    const Ref<ui::ScrollView> content = make<ui::ScrollView>();
};

}

TEST_F(SlideLayer, comesFromEachEdgeAndClosesOnATapBesideIt)
{
    const struct {
        SlideEdge edge;
        QRectF limit, shown;
        QPointF blank;
    } cases[] = {
        { SlideEdge::Top, {}, { 0, 20, 320, 200 }, { 160, 400 } },
        { SlideEdge::Bottom, {}, { 0, 368, 320, 200 }, { 160, 100 } },
        { SlideEdge::Left, {}, { 0, 20, 260, 548 }, { 300, 100 } },
        { SlideEdge::Right, {}, { 60, 20, 260, 548 }, { 20, 100 } },
        { SlideEdge::Top, { 0, 64, 320, 504 }, { 0, 64, 320, 200 }, { 160, 400 } },
    };
    // The notice is observed once for all rounds. Registering it inside the loop would give more
    // than one "blank " from the second round on.
    observe(MoveShowViewDidClose, { screen.get(), [note = noting("blank")] { note(); } });
    // With an empty limit the panel uses the window below y = 20: a bottom panel starts at 568 -
    // 200 = 368 and a right one at 320 - 260 = 60. With a limit it stays inside that rectangle and
    // gets no blur.
    for (const auto &[edge, limit, shown, blank] : cases) {
        open(edge, { .limitRect = limit, .completion = noting("completion"), .closedAction = noting("closed") });
        // Dropped while the first panel is up, together with its callback.
        layer.callSlideLayerWithView(make<ui::View>(), edge, { .closedAction = noting("dropped") });
        settle();
        EXPECT_EQ(content->convert(content->bounds()), shown);
        EXPECT_EQ(overlaysOn<VLEffectView>(ui::window()).size(), limit.isNull() ? 1 : 0);
        tapAndSettle(shown.center());
        EXPECT_EQ(heard(), "");
        tapAndSettle(blank);
        // The order is part of the check: the notice of the tap, then the completion, then the
        // closed action.
        EXPECT_EQ(heard(), "blank completion closed ");
        EXPECT_TRUE(isWindowBare());
    }
}

TEST_F(SlideLayer, closesWhenDraggedFarOrFastEnoughUnlessLocked)
{
    // A drag of 40 in half a second is too short and 60 is enough. 48 closes when it is quick: 48
    // / 0.033 is about 1450 points a second, against 80 for the first case. A drag away from the
    // edge does not close, and lockBlank stops drags as well as taps.
    const struct {
        double distance, seconds;
        SlideOptions options;
        bool closes;
    } cases[] = {
        { 40, 0.5, {}, false },
        { 60, 0.5, {}, true },
        { 48, 0.033, {}, true },
        { -60, 0.5, {}, false },
        { 150, 0.5, { .lockPan = true }, false },
        { 150, 0.5, { .lockBlank = true }, false },
    };
    content->setContentSize({ 260, 2000 }); // A list in the panel leaves sideways drags to it.
    for (const auto &[distance, seconds, options, closes] : cases) {
        open(SlideEdge::Right, options);
        settle();
        drag({ 150, 300 }, { 150 + distance, 300 }, seconds);
        settle();
        EXPECT_EQ(isWindowBare(), closes) << distance;
        if (!closes) {
            // A panel that was not dragged far enough has to slide back to its place.
            EXPECT_EQ(content->convert(content->bounds()).x(), 60) << distance;
        }
        // Also called when the drag has already closed the panel, so it must do no harm then.
        layer.closeSlideLayer();
        settle();
    }
}

TEST_F(SlideLayer, staysWhenLockedOrWhenTheSecondOfTwoClicksHitsIt)
{
    constexpr QPointF BesideIt(20, 100);
    tap(BesideIt);
    open(SlideEdge::Right);
    Clock::advance(0.1);
    // The second click lands on the blank 0.1 seconds after the panel was opened and must not
    // close it, as it belongs to the click before.
    ui::Customer::tapAgain();
    settle();
    // Has to stop the test if it fails, because the page is used on the next line.
    ASSERT_TRUE(layer.slipPage());
    layer.slipPage()->setLockBlank(true);
    tapAndSettle(BesideIt);
    EXPECT_TRUE(layer.slipPage());
}

TEST_F(SlideLayer, letsACloseCallbackOpenTheNextPanelWithItsOwnCallbacks)
{
    const auto openNext
        = [this] { open(SlideEdge::Bottom, { .completion = noting("second"), .closedAction = noting("closed2") }); };
    open(SlideEdge::Right, { .completion = noting("replaced"), .closedAction = noting("closed1") });
    // The action given here takes the place of the completion "replaced". It runs before the
    // closed action and opens the next panel, so the layer must still run "closed1" afterwards and
    // not the callback that the new panel has just brought.
    layer.closeSlideLayer({ screen.get(), openNext }); // Before it has arrived.
    // The panel is already leaving, so this call must neither run the callbacks again nor close
    // the panel opened by them.
    layer.closeSlideLayer();
    Clock::advance(1);
    EXPECT_EQ(heard(), "closed1 ");
    EXPECT_TRUE(content->isInWindow());

    layer.closeSlideLayer();
    settle();
    EXPECT_EQ(heard(), "second closed2 ");
    EXPECT_TRUE(isWindowBare());
}

TEST_F(SlideLayer, keepsItsBlurWhenAnAlertOverItGoes)
{
    open(SlideEdge::Right);
    VLAlertView::callAlert({}, "库存不足", { "好" });
    settle();
    tapAndSettle("好");
    // The alert must take away its own blur and leave the panel's: none or two would both be
    // wrong.
    EXPECT_EQ(overlaysOn<VLEffectView>(ui::window()).size(), 1);
}

TEST_F(SlideLayer, takesTheKeyboardFromAFieldBehindIt)
{
    auto &field = page().add(make<ui::TextField>(QRectF(0, 0, 320, 40)));
    field.focus();
    settle();
    open(SlideEdge::Bottom);
    settle();
    EXPECT_FALSE(field.hasFocus());
}

TEST_F(SlideLayer, givesAScreenItsOwnNavigationAndKeepsItForItsCallback)
{
    auto filter = make<ui::ViewController>();
    filter->view().setWidth(270);
    const Weak<ui::ViewController> known = filter;
    layer.callSlideLayerWithViewCtrlor(filter, SlideEdge::Right);
    settle();
    // A screen 270 wide starts at 320 - 270 = 50.
    EXPECT_EQ(filter->view().convert(filter->view().bounds()), QRectF(50, 20, 270, 548));
    filter->push(make<ui::ViewController>());
    settle();
    // The push goes to the panel's own navigation, and the screen behind keeps its single entry.
    EXPECT_EQ(layer.slipNav()->screens().size(), 2);
    EXPECT_EQ(navigation->screens().size(), 1);

    layer.closeSlideLayer({ filter.get(), [note = noting("own")] { note(); } });
    // From here on the layer has to keep the screen alive until the callback bound to it has run,
    // and then let go, which the weak reference shows.
    filter = nullptr;
    settle();
    EXPECT_EQ(heard(), "own ");
    EXPECT_FALSE(known);
}

TEST_F(FakePresent, givesTheBarBackHoweverItLeaves)
{
    static constexpr QPointF AboveIt(160, 40);
    // The third way goes past the sheet's own closing: the navigation pops it directly, and the
    // bar has to come back all the same.
    const std::function<void()> ways[] = {
        [] { tap("关闭"); },
        [] { tap(AboveIt); },
        [&] { navigation->pop(ui::Animated::No); },
    };
    const auto sheet = make<VLFakePresentViewController>();
    for (const auto &leave : ways) {
        // The same sheet is shown in each round, so it must be fit for use again after any of
        // these exits.
        sheet->showFrom(*screen);
        settle();
        EXPECT_TRUE(navigation->isBarHidden());
        EXPECT_EQ(frameOf("关闭").y(), 71);
        leave();
        settle();
        EXPECT_EQ(navigation->top(), screen.get());
        EXPECT_FALSE(navigation->isBarHidden());
        // The page must get back its old frame below the bar, not one that reaches up into the
        // bar's place.
        EXPECT_EQ(page().frame(), QRectF(0, 64, 320, 504));
    }
}

TEST_F(Popup, blocksTheScreenUntilItIsDismissedOrItsPresenterEnds)
{
    auto presenter = make<ui::ViewController>();
    const auto popup = make<ui::ViewController>();
    popup->view().setFrame({ 20, 100, 280, 200 });
    VLPop::presentPopupViewController(*presenter, popup, VLPop::Backdrop::Blur, ui::Animated::Yes, noting("shown"));
    // Dropped with its callback, since this presenter already has a popup.
    VLPop::presentPopupViewController(
        *presenter, make<ui::ViewController>(), VLPop::Backdrop::Veil, ui::Animated::No, noting("dropped"));
    settle();
    EXPECT_FALSE(screenTakesTaps());
    VLPop::dismissPopupViewController(*presenter, ui::Animated::Yes, noting("gone"));
    settle();
    EXPECT_EQ(heard(), "shown gone ");
    EXPECT_TRUE(isWindowBare());

    VLPop::presentPopupViewController(*presenter, popup);
    // The popup asked for y = 100 and stands 20 lower. As this is its second showing, 120 also
    // proves that the 20 is not added again, which would give 140.
    EXPECT_EQ(popup->view().frame(), QRectF(20, 120, 280, 200));
    // Without a dismissal and without time passing, the end of the presenter has to clear the
    // window.
    presenter = nullptr;
    EXPECT_TRUE(isWindowBare());
}

TEST_F(SlideLayer, namesWhatItShows)
{
    EXPECT_FALSE(layer.visibleSlideLayer());
    const auto view = make<ui::View>(QRectF(0, 0, 200, 200));
    layer.callSlideLayerWithView(view, SlideEdge::Right);
    settle();
    EXPECT_EQ(layer.visibleSlideLayer(), view.get());
    layer.closeSlideLayer();
    settle();
    const auto inner = make<ui::ViewController>();
    layer.callSlideLayerWithViewCtrlor(inner, SlideEdge::Right);
    // Names the screen that was handed in and not the navigation around it, even before the panel
    // has arrived.
    EXPECT_EQ(layer.visibleSlideLayer(), inner.get());
}
