/*
 * Lets a keyboard work the views much as a finger or wheel would. press() gives keys to text that
 * is being composed first, then looks for cancelling, then serves the focused view or, without
 * one, searches and scrolls. Candidates are gathered from front to back and mostly count only
 * where a hit test reaches them. Views take part through roles, through the actions attached by
 * onCancel() and onTurn(), or as a Finder that names a place itself.
 */
#include "ui/touch/keys.h"

#include "base/clock.h"
#include "ui/controls/control.h"
#include "ui/entry/focus.h"
#include "ui/entry/parts/keyboard.h"
#include "ui/screens/navigation_controller.h"
#include "ui/screens/parts/navigation_bar.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/touch/finger.h"
#include "ui/views/frame.h"
#include "ui/views/parts/stage.h"
#include "ui/views/window.h"

#include <QKeyEvent>

namespace ui::Keys {
namespace {

constexpr double ArrowPoints = 40;
// Less than a whole page, so that some of the old content stays in sight: a view 600 high moves by
// 510.
constexpr double PageShare = 0.85;
// How long a finder may keep silent before the search goes on without it.
constexpr double FinderSeconds = 0.5;

struct Cancel {
    Action<> action;
};

// Hears 1 for the right arrow and -1 for the left one, the opposite sign of the wheel's direction.
struct Turn {
    Action<int> action;
};

void collect(View &view, const std::function<bool(View &)> &fits, QList<Ref<View>> &found)
{
    // A hidden view takes everything inside it out of the search.
    if (view.isHidden())
        return;
    // Prepending reverses the walk: a view A with the subviews B and C gives C, B, A.
    if (fits(view))
        found.prepend(&view);
    for (const Ref<View> &subview : view.subviews())
        collect(*subview, fits, found);
}

// From front to back.
QList<Ref<View>> viewsThat(const std::function<bool(View &)> &fits)
{
    Frame::settle();
    QList<Ref<View>> found;
    collect(stage(), fits, found);
    return found;
}

bool hasRole(const View &view, Role role)
{
    const auto *const roles = view.attachedIfAny<QList<Role>>();
    return roles && roles->contains(role);
}

QRectF placeOf(const View &view)
{
    return view.convert(view.visibleContent());
}

// A point of the view at which the hit test of `root` finds what `isHit` wants. The middle is tried first.
std::optional<QPointF> pointWhere(const View &view, View &root, const std::function<bool(View *)> &isHit)
{
    // The grid starts 4 points inside the left and bottom edges and goes upwards. A place of 100
    // by 50 gets the columns 4, 28, 52 and 76 in the rows 46 and 22. One no higher than 4 is tried
    // only in its middle.
    constexpr double Edge = 4, Step = 24;
    // What reaches beyond the stage can't be tapped, so only the part on it is searched.
    const QRectF place = placeOf(view) & stage().bounds();
    if (place.isEmpty())
        return {};
    if (isHit(root.hitTest(place.center())))
        return place.center();
    for (double y = place.bottom() - Edge; y > place.top(); y -= Step) {
        for (double x = place.left() + Edge; x < place.right(); x += Step) {
            if (isHit(root.hitTest({ x, y })))
                return QPointF(x, y);
        }
    }
    return {};
}

// A hit on anything inside the view counts too, so a view that is covered by its own subviews is
// still reachable.
std::optional<QPointF> pointInside(const View &view, View &root = stage())
{
    return pointWhere(view, root, [&](View *hit) { return hit && hit->isInside(view); });
}

void tapAt(QPointF point)
{
    // A key must not disturb a touch that is under way, nor a screen transition.
    if (Finger::isDown() || Finger::isPaused())
        return;
    Finger::press(point);
    Finger::release(point);
}

// Accessory admits only views that lie in a keyboard accessory with an owner.
enum class Among { All, Accessory };

// True for what is inside a bar at any depth, but not for the bar itself.
bool liesInNavigationBar(const View &view)
{
    const View *const outer = view.superview();
    return outer && (dynamic_cast<const NavigationBar *>(outer) || liesInNavigationBar(*outer));
}

// A bar lies in front of its screen, but what is open inside the screen closes first.
bool tapForemost(Role role, Among among = Among::All)
{
    const auto cancelOf = [&](View &view) { return role == Role::Cancel ? view.attachedIfAny<Cancel>() : nullptr; };
    const auto fits = [&](View &view) {
        return (hasRole(view, role) || cancelOf(view))
            && (among == Among::All || Keyboard::ownerOfAccessoryAround(view));
    };
    QList<Ref<View>> views = viewsThat(fits);
    // Stable, so that both groups stay ordered from front to back.
    std::ranges::stable_partition(views, [](const Ref<View> &view) { return !liesInNavigationBar(*view); });
    for (const Ref<View> &view : views) {
        // An attached action is preferred to a tap, but it also needs a point that can be reached,
        // so a covered view doesn't answer.
        if (const Cancel *const cancel = cancelOf(*view); cancel && pointInside(*view)) {
            // While touches are blocked the action is skipped, yet the key counts as used:
            // returning false would send the caller on to its fallback.
            if (!Finger::isDown() && !Finger::isPaused())
                Action<>(cancel->action)(); // A copy: it may take the view away.
            return true;
        }
        // Stricter than pointInside(): the tap must land on the view itself, not on a subview that
        // would take it.
        if (const auto point = pointWhere(*view, stage(), [&](View *hit) { return hit == view.get(); })) {
            tapAt(*point);
            return true;
        }
    }
    return false;
}

// A bar that has slid away takes its buttons along, but a finger can still swipe back.
void tapCancelOfHiddenBar()
{
    // The view of a navigation controller is told by its next responder.
    const auto stackOf = [](View &view) { return dynamic_cast<NavigationController *>(view.nextResponder()); };
    const auto lacksBar
        = [&](View &view) { return stackOf(view) && stackOf(view)->isBarHidden() && pointInside(view); };
    if (Finger::isDown() || Finger::isPaused())
        return;
    for (const Ref<View> &view : viewsThat(lacksBar)) {
        const auto cancels = [](View &view) { return hasRole(view, Role::Cancel); };
        QList<Ref<View>> buttons;
        // Starts with the parts of the bar, since collect() would find nothing if the bar itself
        // were hidden.
        for (const Ref<View> &part : stackOf(*view)->bar().subviews())
            collect(*part, cancels, buttons);
        // Sent straight to the button, because a tap can't reach it where it is. Without a button,
        // the next stack is tried.
        if (const Ref<Control> button = as<Control>(buttons.value(0)))
            return button->send(Tapped);
    }
}

// Lets the foremost finder name a place, and does `otherwise` if it has none or keeps silent.
class Search : public Object {
public:
    void begin(Role role, std::function<void()> otherwise)
    {
        // Enter, Tab and the cancelling keys share one Search, so while a finder is being waited
        // for, further ones are dropped.
        if (patience_.isActive())
            return;
        const auto isFinder = [](View &view) { return dynamic_cast<Finder *>(&view) && pointInside(view); };
        const Ref<View> finder = viewsThat(isFinder).value(0);
        if (!finder)
            return otherwise();

        // The finder and the timer both call this, and only the first call counts. Search 5 finds
        // 5, raises number_ to 6 and goes on; the later call still carries 5 and returns.
        const auto end
            = [this, otherwise, number = ++number_, asked = Weak<View>(finder)](std::optional<QPointF> place) {
                  if (number != number_)
                      return;
                  ++number_;
                  patience_.stop();
                  // By now the finder may be gone or covered. Its place is tapped only if the
                  // finder itself would still be hit there.
                  if (place && asked && stage().hitTest(*place) == asked.get())
                      tapAt(*place);
                  else
                      otherwise();
              };
        // Started before the question is asked, because a finder that answers at once must find
        // the timer to stop.
        patience_.once(FinderSeconds, { this, [end] { end({}); } });
        dynamic_cast<Finder &>(*finder).findPlaceOf(role, { this, end });
    }

private:
    Timer patience_;
    int number_ = 0;
};

ScrollView *scrollViewAround(const View &view)
{
    for (View *outer = view.superview(); outer; outer = outer->superview()) {
        if (auto *const scrollView = dynamic_cast<ScrollView *>(outer))
            return scrollView;
    }
    return nullptr;
}

// The keyboard is no obstacle, and neither is having to scroll down or up.
bool canReachField(const View &field)
{
    // The test starts at the window and not at the stage, which leaves out what lies beside the
    // window.
    if (pointInside(field, window()))
        return true;
    const ScrollView *const list = scrollViewAround(field);
    if (!list || !list->isScrollable())
        return false;
    // The field must be wholly out of the list's sight but share some of its width. If the list
    // spans 0 to 320, a field below it from 20 to 300 passes, and one from 340 to 600 doesn't. A
    // field that is partly in sight and still can't be hit is covered by something, so scrolling
    // is no help.
    const QRectF sight = placeOf(*list), place = placeOf(field);
    return !sight.intersects(place) && place.left() < sight.right() && place.right() > sight.left()
        && pointInside(*list, window());
}

// So that typing replaces it, as in a web page.
void selectOneLineOfText()
{
    QKeyEvent selectAll(QEvent::KeyPress, Qt::Key_A, Qt::ControlModifier);
    // Multi-line text is left unselected, or the next key would replace all of it.
    if (!(Focus::target()->inputMethodQuery(Qt::ImHints).toInt() & Qt::ImhMultiLine))
        Focus::target()->keyEvent(selectAll);
}

void focusNextField(int step)
{
    if (!pointInside(window()))
        return; // An alert lies over it.
    const auto isField = [](View &view) {
        const auto *const field = dynamic_cast<TextField *>(&view);
        return field && field->isEnabled() && canReachField(view);
    };
    QList<Ref<View>> fields = viewsThat(isField);
    if (fields.isEmpty())
        return;
    // Reading order: by rows, then from the left. Rounding puts middles of 99.8 and 100.2 into the
    // same row.
    std::ranges::sort(fields, {}, [](const Ref<View> &field) {
        return std::pair(std::round(placeOf(*field).center().y()), placeOf(*field).x());
    });
    // This is -1 if no listed field has the focus. With three fields, a step forward then gives
    // (-1 + 1 + 3) % 3 = 0, the first. A step back counts from 0 and gives 2, the last. The same
    // remainder wraps around at both ends.
    const qsizetype current = fields.indexOf(Ref<View>(Focus::view()));
    const qsizetype from = current < 0 && step < 0 ? 0 : current;
    const Ref<TextField> next = as<TextField>(fields[(from + step + fields.size()) % fields.size()]);
    // First, as before a tap: its screen may then lift it further, above the keyboard.
    if (ScrollView *const list = scrollViewAround(*next); list && list->isScrollable())
        list->scrollToShow(next->convert(next->bounds(), list), Animated::Yes);
    next->focus();
    // If the field didn't take the focus, the selection would go to whatever has it.
    if (next->hasFocus())
        selectOneLineOfText();
}

// Moves the largest thing in reach that goes this way: a list, and not the banner in it.
void move(QPointF direction, bool byPage)
{
    if (Finger::isDown() || Finger::isPaused())
        return;
    // Only the left and right arrows turn; up and down leave an attached Turn alone.
    const auto turnOf = [&](View &view) { return direction.x() != 0 ? view.attachedIfAny<Turn>() : nullptr; };
    const auto moves = [&](View &view) {
        const auto *const target = dynamic_cast<Finger::WheelTarget *>(&view);
        return (turnOf(view) || (target && target->takesWheel(direction * ArrowPoints))) && pointInside(view);
    };
    // Only the part on the stage counts, so a large view that is mostly outside doesn't win by its
    // full size.
    const auto area = [](const Ref<View> &view) {
        const QRectF place = placeOf(*view) & stage().bounds();
        return place.width() * place.height();
    };
    const QList<Ref<View>> views = viewsThat(moves);
    if (views.isEmpty())
        return;
    // Among equal areas the first wins, which is the foremost.
    const Ref<View> view = std::ranges::max(views, {}, area);
    if (const Turn *const turn = turnOf(*view))
        return turn->action(direction.x() > 0 ? -1 : 1);
    const double points = byPage ? view->height() * PageShare : ArrowPoints;
    // The point exists, since `moves` admitted only views that have one.
    dynamic_cast<Finger::WheelTarget &>(*view).wheelDidTurn(
        *pointInside(*view), direction * points, Finger::Wheel::Notched);
}

bool isEnter(const QKeyEvent &event)
{
    return event.key() == Qt::Key_Return || event.key() == Qt::Key_Enter;
}

int tabStep(const QKeyEvent &event)
{
    // Qt reports Shift+Tab as Backtab on many platforms, so both forms count as a step back. Other
    // keys give 0.
    const bool isBack = event.key() == Qt::Key_Backtab || event.modifiers() & Qt::ShiftModifier;
    return event.key() != Qt::Key_Tab && event.key() != Qt::Key_Backtab ? 0 : isBack ? -1 : 1;
}

void pressWhileEditing(QKeyEvent &event)
{
    // Held by a Ref because handling the key may take the field away.
    const Ref<TextField> field = dynamic_cast<TextField *>(Focus::view());
    if (field && tabStep(event) != 0)
        return focusNextField(tabStep(event));
    // A confirming button in the accessory takes Enter before the text can.
    if (isEnter(event) && tapForemost(Role::Confirm, Among::Accessory))
        return;
    Focus::target()->keyEvent(event);
    // The focus is checked again, as the key may already have moved it.
    if (isEnter(event) && field && field->hasFocus() && field->hasNumberPad())
        field->endEditing(); // A number pad has no key that would.
}

void pressWithoutFocus(const QKeyEvent &event)
{
    // Holding Enter down confirms only once, while Tab and the arrows may repeat.
    if (isEnter(event) && !event.isAutoRepeat())
        singleInstance<Search>().begin(Role::Confirm, [] { tapForemost(Role::Confirm); });
    if (const int step = tabStep(event))
        singleInstance<Search>().begin(Role::Field, [step] { focusNextField(step); });

    const struct {
        Qt::Key key;
        QPointF direction; // As the wheel's.
        bool byPage;
    } moves[] = { { Qt::Key_Left, { 1, 0 }, false }, { Qt::Key_Right, { -1, 0 }, false },
        { Qt::Key_Up, { 0, 1 }, false }, { Qt::Key_Down, { 0, -1 }, false }, { Qt::Key_PageUp, { 0, 1 }, true },
        { Qt::Key_PageDown, { 0, -1 }, true } };
    for (const auto &[key, direction, byPage] : moves) {
        if (event.key() == key)
            move(direction, byPage);
    }
}

}

// A view has one such action, and setting another replaces it. It needs no Role::Cancel besides.
void onCancel(View &view, Action<> cancel)
{
    view.attached<Cancel>().action = std::move(cancel);
}

void onTurn(View &view, Action<int> turn)
{
    view.attached<Turn>().action = std::move(turn);
}

void press(QKeyEvent &event)
{
    // Alt must be the only modifier. When a cancelling key repeats, none of the branches below
    // takes it unless text is being composed, so holding Escape doesn't close one screen after
    // another.
    const bool cancels
        = event.key() == Qt::Key_Escape || (event.key() == Qt::Key_Left && event.modifiers() == Qt::AltModifier);
    // Comes first, because Escape and Enter belong to the input method until the composed text is
    // settled.
    if (Focus::target()->isComposing())
        Focus::target()->keyEvent(event);
    else if (cancels && !event.isAutoRepeat())
        cancel();
    else if (!cancels && Focus::view())
        pressWhileEditing(event);
    else if (!cancels)
        pressWithoutFocus(event);
}

void cancel()
{
    const auto goBack = [] {
        if (!tapForemost(Role::Cancel))
            tapCancelOfHiddenBar();
    };
    // With a focus, the key goes to a cancelling view in the accessory or else just ends the
    // editing. Leaving the screen takes another press.
    if (!Focus::view())
        singleInstance<Search>().begin(Role::Cancel, goBack);
    else if (!tapForemost(Role::Cancel, Among::Accessory))
        Focus::clear();
}

}
