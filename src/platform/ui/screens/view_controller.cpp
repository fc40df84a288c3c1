/*
 * Loads a screen's view on demand and links the screen to what surrounds it. parent() is the
 * basis: navigationController(), push(), setBarHidden() and outermost() walk outwards with it.
 * Presenting and dismissing start from the outermost container, where coveredBy_ is the sheet
 * lying over it and shownIn_ the sheet it is shown in itself.
 */
#include "ui/screens/view_controller.h"

#include "ui/screens/navigation_controller.h"
#include "ui/screens/parts/modal_sheet.h"
#include "ui/screens/parts/screen_view.h"
#include "ui/views/window.h"

namespace ui {

void View::add(ViewController &screen)
{
    add(Ref(&screen.view()));
}

ViewController::ViewController() = default;
ViewController::~ViewController() = default;

View &ViewController::view()
{
    if (!view_) {
        const Ref<ViewController> keep = this;
        // Set before the hooks run, so that a call to view() from loadView() or viewDidLoad() gets
        // this view and doesn't start loading again.
        view_ = make<ScreenView>(*this);
        // A screen may first load inside someone's animation block; its initial layout must not be
        // animated along with it.
        withoutAnimation([this] {
            addOwnViews(*view_);
            loadView();
            viewDidLoad();
        });
    }
    return *view_;
}

View *ViewController::viewIfLoaded() const
{
    return view_.get();
}

void ViewController::setTitle(const QString &title)
{
    title_ = title;
    item_.setTitle(title);
}

ViewController *ViewController::parent() const
{
    // The direct link comes first. The view tree answers for screens without one: those nested in
    // another screen's view, and popped ones that are still sliding away.
    if (container_)
        return container_.get();
    const ScreenView *const outer = view_ ? ScreenView::around(*view_) : nullptr;
    return outer ? outer->screen() : nullptr;
}

NavigationController *ViewController::navigationController() const
{
    for (ViewController *outer = parent(); outer; outer = outer->parent()) {
        if (auto *const found = dynamic_cast<NavigationController *>(outer))
            return found;
    }
    return nullptr;
}

Responder *ViewController::nextResponder() const
{
    return view_ ? view_->superview() : nullptr;
}

void ViewController::push(const Ref<ViewController> &screen, Animated animated)
{
    NavigationController *const navigation = navigationController();
    // Walks out to the direct child of the navigation controller. A screen nested in that child
    // may push, too, as long as the child is still on the stack.
    for (ViewController *outer = this; navigation && outer; outer = outer->parent()) {
        if (outer->parent() == navigation && outer->isOnStack()) // A late reply to one that slides away opens nothing.
            return navigation->push(screen, animated);
    }
}

void ViewController::leave(Animated animated)
{
    NavigationController *const navigation = navigationController();
    if (navigation && navigation->top() == this)
        navigation->pop(animated);
}

bool ViewController::isBarHidden() const
{
    const NavigationController *const navigation = navigationController();
    return !navigation || navigation->isBarHidden();
}

void ViewController::setBarHidden(bool hidden, Animated animated)
{
    NavigationController *const navigation = navigationController();
    for (const ViewController *screen = this; navigation && screen; screen = screen->parent()) {
        if (screen == navigation->top()) // A late reply to a covered screen must not take another's bar.
            return navigation->setBarHidden(hidden, animated);
    }
}

ViewController &ViewController::outermost() const
{
    auto *outer = const_cast<ViewController *>(this);
    while (ViewController *const next = outer->parent())
        outer = next;
    return *outer;
}

bool ViewController::present(const Ref<ViewController> &screen, Entrance entrance, Action<> done)
{
    ViewController *presenter = &outermost();
    const bool isOnShow
        = presenter->coveredBy_ || presenter->shownIn_ || (presenter->view_ && presenter->view_->isInWindow());
    if (!isOnShow && window().root())
        presenter = window().root(); // A screen that has just left still gets its login.

    const ModalSheet *const sheet = presenter->shownIn_.get();
    if (presenter->coveredBy_ || (sheet && sheet->isClosing()))
        return false;
    // Refuses a null screen, the presenter itself, a screen that a sheet already shows and one
    // that sits inside a container.
    if (!screen || screen == presenter || screen->shownIn_ || screen->parent())
        return false;
    make<ModalSheet>(*presenter, screen, entrance)->open(std::move(done));
    return true;
}

void ViewController::dismiss(Animated animated, Action<> done)
{
    const ViewController &outer = outermost();
    ModalSheet *const over = outer.coveredBy_.get();
    ModalSheet *const own = outer.shownIn_.get();
    // If the sheet above is already closing, this container's own sheet is meant, but it has to
    // wait: it closes once the upper one has gone, and `done` runs after that. If the upper sheet
    // isn't closing, it alone goes.
    if (over && own && over->isClosing())
        over->close(animated, { own, [=] { own->close(animated, done); } });
    else if (over || own)
        (over ? over : own)->close(animated, std::move(done));
    else
        after(0, std::move(done));
}

ViewController *ViewController::presented() const
{
    const ModalSheet *const sheet = outermost().coveredBy_.get();
    return sheet ? &sheet->screen() : nullptr;
}

void ViewController::setAppearHook(void (*hook)(ViewController &))
{
    ScreenView::setAppearHook(hook);
}

}
