#include "ui/views/animation.h"

#include "ui/views/parts/motion.h"
#include "ui/views/view.h"

#include <QScopedValueRollback>

#include <cmath>
#include <numbers>

namespace ui {

void animate(double seconds, const std::function<void()> &changes, const Timing &timing)
{
    const QScopedValueRollback inside(Run::current(), Run::start(seconds, timing));
    changes();
}

void withoutAnimation(const std::function<void()> &changes)
{
    const QScopedValueRollback<std::shared_ptr<Run>> outside(Run::current(), nullptr);
    changes();
}

double ease(Curve curve, double progress)
{
    const double quarterTurn = std::clamp(progress, 0.0, 1.0) * std::numbers::pi / 2;
    switch (curve) {
    case Curve::EaseInOut:
        return (1 - std::cos(2 * quarterTurn)) / 2;
    case Curve::EaseOut:
        return std::sin(quarterTurn);
    case Curve::EaseIn:
        return 1 - std::cos(quarterTurn);
    case Curve::Linear:
        break;
    }
    return std::clamp(progress, 0.0, 1.0);
}

void transition(View &view, Transition kind, double seconds, const std::function<void()> &changes, Action<> done)
{
    const Ref<View> keep = &view;
    const Image before = view.isShowing() ? view.snapshot() : Image();
    withoutAnimation(changes);

    auto run = Run::start(seconds, { .done = Action<bool>::unowned([done](bool) { done(); }) });
    if (before && view.isInWindow())
        Motion::of(view).startTransition(kind, before.pixels(), std::move(run));
}

void play(View &view, const QString &name, const Keyframes &keyframes)
{
    Motion::of(view).play(name, keyframes);
}

void stop(View &view, const QString &name)
{
    if (Motion *motion = Motion::ifAny(view))
        motion->stop(name);
}

bool isAnimating(const View &view)
{
    const Motion *motion = Motion::ifAny(view);
    return motion && motion->isMoving();
}

}
