#include "ui/screens/parts/screen_view.h"

#include "device/profile.h"
#include "ui/views/parts/covers.h"

namespace ui {

static void (*appearHook)(ViewController &) = nullptr;

ScreenView::ScreenView(ViewController &screen)
    : View({ QPointF(), device::profile().screen })
    , screen_(&screen)
{
    setResizing(FlexibleSize);
}

ScreenView &ScreenView::of(ViewController &screen)
{
    return static_cast<ScreenView &>(screen.view());
}

ScreenView *ScreenView::around(const View &view)
{
    for (View *outer = view.superview(); outer; outer = outer->superview()) {
        if (auto *const found = dynamic_cast<ScreenView *>(outer))
            return found;
    }
    return nullptr;
}

QList<Ref<ScreenView>> ScreenView::outermostIn(const View &view)
{
    QList<Ref<ScreenView>> found;
    for (const auto &subview : view.subviews()) {
        if (const auto screenView = as<ScreenView>(subview))
            found += screenView;
        else
            found += outermostIn(*subview);
    }
    return found;
}

void ScreenView::setAppearHook(void (*hook)(ViewController &))
{
    appearHook = hook;
}

Responder *ScreenView::nextResponder() const
{
    return screen_ ? screen_.get() : View::nextResponder();
}

void ScreenView::finishArrival()
{
    isArriving_ = false;
    completeAppearing();
}

void ScreenView::beginLeaving()
{
    const Ref<View> keep = this;
    spread(Appearance::Disappearing);
    endEditing(); // The keyboard leaves with the screen, not after it.
}

// What has come over the screen on its way must not lie under the keyboard of a field that the screen begins with.
void ScreenView::leaveFocusToCover()
{
    if (Covers::isOver(*this))
        endEditing();
}

void ScreenView::place(QRectF area)
{
    const auto oldTop = std::exchange(placedTop_, area.top());
    if (!oldTop)
        setFrame(area);
    else if (*oldTop != area.top())
        setFrame({ QPointF(x(), area.top()), frame().bottomRight() });
}

void ScreenView::shake()
{
    if (appearance_ != Appearance::Shown)
        return;
    const auto innerViews = outermostIn(*this); // A screen that the shake opens isn't shaken too.
    if (const Ref<ViewController> screen = screen_.get())
        screen->didShake();
    for (const auto &inner : innerViews)
        inner->shake();
}

void ScreenView::willChangeWindow(bool enters)
{
    if (!enters)
        spread(Appearance::Disappearing);
}

// Even viewWillAppear() waits until here: a screen may push or present in it, and that needs a whole tree.
void ScreenView::didChangeWindow()
{
    if (isInWindow()) {
        enter();
    } else {
        advance(Appearance::Disappearing);
        advance(Appearance::Gone);
    }
}

void ScreenView::enter()
{
    const Ref<View> keep = this;
    ScreenView *const outer = around(*this);
    if (outer && outer->appearance_ == Appearance::Gone) {
        outer->enter();
    } else if (!outer || outer->appearance_ != Appearance::Disappearing) {
        spread(Appearance::Appearing);
        completeAppearing();
    }
}

// Inside a screen that is still on its way, this one arrives together with it.
void ScreenView::completeAppearing()
{
    const ScreenView *const outer = around(*this);
    if (!outer || outer->appearance_ == Appearance::Shown)
        spread(Appearance::Shown);
}

void ScreenView::spread(Appearance next)
{
    const Ref<View> keep = this;
    advance(next);
    for (const auto &inner : outermostIn(*this)) {
        if (appearance_ == next) // Any of these calls may have sent the screen another way.
            inner->spread(next);
    }
}

bool ScreenView::mayBecome(Appearance next) const
{
    switch (appearance_) {
    case Appearance::Gone:
        return next == Appearance::Appearing && isInWindow();
    case Appearance::Appearing:
        return next == Appearance::Disappearing || (next == Appearance::Shown && !isArriving_);
    case Appearance::Shown:
        return next == Appearance::Disappearing;
    case Appearance::Disappearing:
        return next == Appearance::Gone;
    }
    return false;
}

void ScreenView::advance(Appearance next)
{
    if (!mayBecome(next))
        return;
    appearance_ = next;
    const Ref<ViewController> screen = screen_.get();
    if (!screen)
        return;

    switch (next) {
    case Appearance::Appearing:
        if (appearHook)
            appearHook(*screen);
        screen->viewWillAppear();
        return loadContent_();
    case Appearance::Shown:
        screen->viewDidAppear();
        return leaveFocusToCover();
    case Appearance::Disappearing:
        return screen->viewWillDisappear();
    case Appearance::Gone:
        return screen->viewDidDisappear();
    }
}

}
