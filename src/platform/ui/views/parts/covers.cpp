#include "ui/views/parts/covers.h"

#include "ui/views/parts/stage.h"
#include "ui/views/window.h"

namespace ui {

namespace {

struct Mark {
    Action<> makeWay;
    bool hovers = false;
};

// The time that it takes to read what has come. It passes in steps, of which a stall of the program takes up one or
// two, however long it is: nothing is drawn meanwhile, and the clicks that were made are heard right after it.
struct Arrival {
    int steps = 0;
    Timer timer;
};

void beginArrival(View &view, int stepsToRead, bool (*isInSight)(const View &))
{
    constexpr double StepSeconds = 0.05;
    Arrival &arrival = view.attached<Arrival>();
    const auto step = [&arrival, &view, stepsToRead, isInSight] {
        if (isInSight(view) && ++arrival.steps == stepsToRead)
            arrival.timer.stop();
    };
    arrival.steps = 0;
    arrival.timer.setRunsWhileDragging(true);
    arrival.timer.every(StepSeconds, { &view, step });
}

View *foremostIn(const View &host, const std::function<bool(const View &)> &isInTheWay)
{
    const QList<Ref<View>> views = host.subviews();
    const auto found = std::find_if(views.rbegin(), views.rend(), [&](const auto &view) { return isInTheWay(*view); });
    return found == views.rend() ? nullptr : found->get();
}

bool isAlert(const View &view)
{
    return view.attachedIfAny<Mark>();
}

bool isCover(const View &view)
{
    const Mark *const mark = view.attachedIfAny<Mark>();
    const ViewController *const root = window().root();
    return !view.isHidden() && (mark ? !mark->hovers : !root || root->viewIfLoaded() != &view);
}

}

void Covers::mark(View &view, Action<> makeWay)
{
    view.attached<Mark>() = { .makeWay = std::move(makeWay) };
}

void Covers::markAsHovering(View &view)
{
    view.attached<Mark>() = { .hovers = true };
}

View *Covers::foremost()
{
    View *const alert = foremostIn(stage(), isAlert);
    return alert ? alert : foremostIn(window(), isCover);
}

bool Covers::isOver(const View &view)
{
    const View *const cover = foremost();
    return cover && !view.isInside(*cover);
}

void Covers::noteArrival(View &view)
{
    constexpr int StepsToRead = 8;
    beginArrival(view, StepsToRead, [](const View &) { return true; });
}

void Covers::awaitReading(View &view)
{
    constexpr int StepsToRead = 20;
    beginArrival(view, StepsToRead, [](const View &view) { return view.isShowing() && !isOver(view); });
}

bool Covers::hasJustCome(const View &view)
{
    const Arrival *const arrival = view.attachedIfAny<Arrival>();
    return (arrival && arrival->timer.isActive()) || (view.superview() && hasJustCome(*view.superview()));
}

void Covers::whenNone(const Action<> &then)
{
    if (!foremost())
        return then();
    if (waiting_.isEmpty())
        asked_ = nullptr;
    waiting_.append(then);
    askForemost();
}

// Soon, and not at once: whoever has closed it may have more to do, or to show.
void Covers::didLoseOne()
{
    if (!waiting_.isEmpty())
        next_.once(0, { this, &Covers::askForemost });
}

// One after the other, as a customer would. What is on its way out isn't asked again.
void Covers::askForemost()
{
    while (!waiting_.isEmpty()) {
        const Ref<View> view = foremost();
        if (!view) {
            waiting_.takeFirst()();
            continue;
        }
        if (std::exchange(asked_, view).get() == view.get())
            return;
        if (const Mark *const mark = view->attachedIfAny<Mark>())
            return Action<>(mark->makeWay)(); // A copy: it may take the view away.
        view->removeFromSuperview();
    }
}

}
