/*
 * Keeps screens in stack_, the root first, with their views on top of each other in its own view.
 * Presenting raises a new view from below the bottom edge and, once it has arrived, didPresent()
 * drops the screens that the deal method names. Dismissing sinks the upper views and drops them
 * afterwards. isActioning_ is set from the start of either movement to its end and turns away
 * further orders.
 */
#include "kit/containers/up_nav_controller.h"

#include "kit/palette.h"

static constexpr double RiseSeconds = 0.5;

VLUpNavController::VLUpNavController(const Ref<ViewController> &root, QRectF frame)
    : firstFrame_(frame)
{
    if (root)
        stack_.append(root);
}

void VLUpNavController::loadView()
{
    view().setBackground(Palette::clear);
    view().setFrame(firstFrame_);
    if (ViewController *const root = rootViewCtrlor()) {
        root->view().setFrame(view().bounds());
        view().add(*root);
    }
}

void VLUpNavController::presentViewController(const Ref<ViewController> &screen, DealMethod dealMethod)
{
    if (!screen || isActioning_ || stack_.contains(screen))
        return;
    isActioning_ = true;
    screen->view().setFrame(view().bounds().translated(0, view().height()));
    view().add(*screen);

    // Comes before the append, so last() is still the screen being covered: it goes to half, those
    // below it to nothing.
    ui::animate(0.4, [this] {
        for (const auto &lower : stack_)
            lower->view().setAlpha(lower == stack_.last() ? 0.5 : 0);
    });
    stack_.append(screen);
    ui::animate(RiseSeconds, [&] { screen->view().setY(0); },
        { .done = { this, [this, dealMethod] { didPresent(dealMethod); } } });
}

void VLUpNavController::didPresent(DealMethod dealMethod)
{
    isActioning_ = false;
    for (const auto &screen : stack_)
        screen->view().setAlpha(1);
    // The index of the new screen. With root, A and B, DropPrevious removes A. With root and A it
    // removes nothing. DropAll takes the root too, so the new screen becomes the root.
    const qsizetype top = stack_.size() - 1;
    if (dealMethod == DealMethod::DropAll)
        drop(0, top);
    else if (dealMethod == DealMethod::DropPrevious && top >= 2)
        drop(top - 1, top);
}

// `count` is how many screens stay, from the root up. A stack of one is left alone, so the root
// can't be dismissed.
void VLUpNavController::dismissDownTo(qsizetype count)
{
    if (isActioning_ || stack_.size() < 2)
        return;
    isActioning_ = true;
    const auto sink = [&] {
        for (const auto &screen : stack_.sliced(count))
            screen->view().setY(view().height());
    };
    const auto didSink = [this, count] {
        isActioning_ = false;
        drop(count, stack_.size());
    };
    ui::animate(RiseSeconds, sink, { .done = { this, didSink } });
}

// Drops the screens from `from` up to, but not including, `to`. The list holds them until their
// views are off, the topmost first.
void VLUpNavController::drop(qsizetype from, qsizetype to)
{
    QList<Ref<ViewController>> dropped = stack_.sliced(from, to - from);
    stack_.remove(from, to - from);
    while (!dropped.isEmpty())
        dropped.takeLast()->view().removeFromSuperview();
}

void VLUpNavController::fixUpNavFrame(QRectF frame)
{
    view().setFrame(frame);
    view().setBackground(Palette::white);
    if (ViewController *const root = rootViewCtrlor())
        root->view().setFrame(view().bounds());
}

void VLUpNavController::moveWithOffset(QPointF offset, ui::Animated animated)
{
    const auto move = [&] { view().setFrame(view().frame().translated(offset)); };
    if (animated == ui::Animated::Yes)
        ui::animate(0.3, move);
    else
        move();
}
