/*
 * Walks the view tree in rounds, running the hooks of flagged views, until a round runs none or
 * the limit is reached. A hook may flag views that were already passed, which the next round picks
 * up. flag() asks for a frame, and settleStage() does the work for the whole stage.
 */
#include "ui/views/parts/settler.h"

#include "ui/views/animation.h"
#include "ui/views/frame.h"
#include "ui/views/parts/stage.h"

#include <QScopedValueRollback>

namespace ui {

static constexpr int MostRounds = 10;

static bool isFlagged = false;
static bool isSettlingStage = false;
static const View *displaying = nullptr;

void Settler::flag()
{
    isFlagged = true;
    if (!isSettlingStage)
        Frame::request();
}

void Settler::settleStage()
{
    if (!isFlagged)
        return;
    const QScopedValueRollback settling(isSettlingStage, true);
    settle(stage());
    // Lowered last, since hooks raise it again while settling.
    isFlagged = false;
}

void Settler::settle(View &view)
{
    withoutAnimation([&] { repeat(view, Hooks::LayoutAndDisplay); });
}

void Settler::layOut(View &view)
{
    repeat(view, Hooks::Layout);
}

bool Settler::isDisplaying(const View &view)
{
    return displaying == &view;
}

void Settler::repeat(View &view, Hooks hooks)
{
    // A hook might let go of the last other reference.
    const Ref<View> keep = &view;
    for (int round = 0; round < MostRounds; ++round) {
        if (!visit(view, hooks))
            return;
    }
    qWarning("Views keep asking for layout or display: given up after %d rounds.", MostRounds);
}

bool Settler::visit(View &view, Hooks hooks)
{
    bool didRun = false;
    const auto layOutIfFlagged = [&] {
        // Lowered before the call, so that a request made inside layout() survives for another
        // round.
        if (std::exchange(view.needsLayout_, false)) {
            view.layout();
            didRun = true;
        }
    };

    layOutIfFlagged();
    // An empty or unseen view keeps its flag until it can be displayed.
    if (hooks == Hooks::LayoutAndDisplay && view.needsDisplay_ && !view.size().isEmpty() && view.isShowing()) {
        view.needsDisplay_ = false;
        didRun = true;
        {
            const QScopedValueRollback<const View *> inside(displaying, &view);
            view.display();
        }
        layOutIfFlagged(); // It may have resized itself.
    }
    for (const auto &child : view.children()) {
        // A hook may have moved or hidden the child meanwhile.
        if (child->superview_ == &view && !child->isHidden_)
            didRun |= visit(*child, hooks);
    }
    return didRun;
}

}
