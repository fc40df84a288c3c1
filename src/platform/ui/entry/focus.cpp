/*
 * Holds the view that has the keys and the target that hears them, both weakly, and tells the
 * loser before didChange goes out.
 */
#include "ui/entry/focus.h"

#include "base/notices.h"
#include "ui/views/view.h"

namespace ui::Focus {

static Weak<View> focusedView;
static Weak<KeyTarget> focusedTarget;

View *view()
{
    return focusedView.get();
}

Weak<KeyTarget> target()
{
    return focusedTarget;
}

static void takeAway()
{
    // Emptied before the call, so that didLoseFocus() already finds nobody focused and may give
    // the focus on itself.
    focusedView = nullptr;
    std::exchange(focusedTarget, nullptr)->didLoseFocus();
}

void give(View &view, Weak<KeyTarget> target)
{
    if (focusedView.get() == &view)
        return;
    const Ref<View> keep = &view;
    takeAway();
    if (focusedView.get() != &view)
        takeAway(); // Whoever lost it may have passed it on to a third one.
    focusedView = &view;
    focusedTarget = std::move(target);
    notify(didChange);
}

void clear()
{
    if (!focusedView)
        return;
    takeAway();
    notify(didChange);
}

}
