#include "ui/screens/navigation_controller.h"

#include "device/profile.h"
#include "ui/screens/parts/navigation_bar.h"
#include "ui/screens/parts/screen_slot.h"
#include "ui/screens/parts/screen_view.h"
#include "ui/screens/parts/swipe_back.h"
#include "ui/screens/tab_bar_controller.h"
#include "ui/views/window.h"

namespace ui {

static constexpr double BarSeconds = 0.2;

NavigationController::NavigationController(const Ref<ViewController> &root)
    : slot_(make<ScreenSlot>(ScreenSlot::Callbacks {
        .willShow = { this, &NavigationController::prepare },
        .didShow = { this, &NavigationController::didShow },
    }))
    , bar_(make<NavigationBar>(Action<>(this, [this] { pop(); })))
    , swipeBack_(make<SwipeBack>(*this, *slot_))
{
    NavigationController::push(root, Animated::No);
}

NavigationController::~NavigationController() = default;

void NavigationController::addOwnViews(View &view)
{
    slot_->fill(*this);
    view.add(bar_);
    swipeBack_->watch(view);
    placeBar();
}

ViewController *NavigationController::top() const
{
    return screens_.isEmpty() ? nullptr : screens_.last().get();
}

void NavigationController::push(const Ref<ViewController> &screen, Animated animated)
{
    const Ref<ViewController> keep = this;
    slot_->finishChange();
    if (!screen || screens_.contains(screen))
        return;
    screens_ += screen;
    screen->container_ = this;
    slot_->show(screen, animated == Animated::Yes ? ScreenSlot::Change::Push : ScreenSlot::Change::AtOnce);
}

void NavigationController::pop(Animated animated)
{
    popDownTo(screens_.size() - 1, animated);
}

void NavigationController::popTo(ViewController &screen, Animated animated)
{
    popDownTo(screens_.indexOf(Ref(&screen)) + 1, animated);
}

void NavigationController::popToRoot(Animated animated)
{
    popDownTo(1, animated);
}

void NavigationController::removeCovered(ViewController &screen)
{
    const qsizetype index = screens_.indexOf(Ref(&screen));
    if (index < 1 || &screen == top())
        return;
    screen.container_ = nullptr;
    screens_.removeAt(index);
}

void NavigationController::popDownTo(qsizetype count, Animated animated)
{
    if (count < 1 || count >= screens_.size())
        return;
    const Ref<ViewController> keep = this;
    slot_->finishChange();

    const auto popped = screens_.mid(count);
    if (popped.isEmpty())
        return; // The screen that has just appeared has left by itself.
    screens_.resize(count);
    for (const auto &screen : popped)
        screen->container_ = nullptr;
    slot_->show(top(), animated == Animated::Yes ? ScreenSlot::Change::Pop : ScreenSlot::Change::AtOnce);
}

void NavigationController::prepare(ViewController &screen, Animated animated)
{
    willShow(screen, animated);
    placeBar();
    bar_->show(screen, screens_.first() != &screen, animated);
    place(screen);
}

void NavigationController::place(ViewController &screen)
{
    QRectF area = view().bounds();
    area.setTop(barBottom());
    if (auto *const tabs = dynamic_cast<TabBarController *>(parent()); tabs && !tabs->tabBar().isHidden())
        area.setBottom(std::min(area.bottom(), tabs->tabBar().y()));
    ScreenView::of(screen).place(area);
}

void NavigationController::placeBar()
{
    bar_->setFrame({ 0, barBottom() - NavigationBar::Height, view().width(), NavigationBar::Height });
}

// In a panel, the bar needs no room for the status bar.
double NavigationController::barBottom() const
{
    if (isBarHidden_)
        return 0;
    const bool fillsWindow = viewIfLoaded()->height() >= device::profile().screen.height();
    return NavigationBar::Height + (fillsWindow ? StatusBar::Height : 0);
}

View &NavigationController::bar()
{
    return *bar_;
}

void NavigationController::setBarHidden(bool hidden, Animated animated)
{
    if (std::exchange(isBarHidden_, hidden) == hidden)
        return;
    if (!viewIfLoaded())
        return bar_->setHidden(hidden);

    const auto move = [this] {
        placeBar();
        if (ViewController *const screen = slot_->shown())
            place(*screen);
    };
    if (animated == Animated::Yes && bar_->isInWindow()) {
        bar_->setHidden(false);
        animate(BarSeconds, move, { .done = { this, [this](bool finished) {
                                                 if (finished || !isAnimating(*bar_))
                                                     bar_->setHidden(isBarHidden_);
                                             } } });
    } else {
        bar_->setHidden(hidden);
        withoutAnimation(move);
    }
}

void NavigationController::makeWay()
{
    screens_.isEmpty() ? dismiss() : screens_.first()->makeWay();
}

void NavigationController::setBackImage(const Image &image)
{
    bar_->setBackImage(image);
}

void NavigationController::setSwipesBack(bool swipes)
{
    swipeBack_->setEnabled(swipes);
}

}
