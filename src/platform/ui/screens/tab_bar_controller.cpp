/*
 * Keeps a list of screens, shows the selected one through a slot and keeps the bar's highlight in
 * step. A tap passes shouldSelect(), select() and didSelect() in that order, while a direct
 * select() skips both hooks. The slot calls place() for a screen that is about to show, so its
 * area follows the bar's state at that moment.
 */
#include "ui/screens/tab_bar_controller.h"

#include "ui/screens/navigation_controller.h"
#include "ui/screens/parts/screen_slot.h"
#include "ui/screens/parts/screen_view.h"
#include "ui/screens/parts/tab_bar.h"

namespace ui {

TabBarController::TabBarController()
    : slot_(make<ScreenSlot>(ScreenSlot::Callbacks {
        .willShow = { this, [this](ViewController &screen, Animated) { place(screen); } },
    }))
    , bar_(make<TabBar>(Action<int>(this, &TabBarController::tabWasTapped)))
{
}

TabBarController::~TabBarController() = default;

void TabBarController::addOwnViews(View &view)
{
    slot_->fill(*this);
    bar_->setFrame({ 0, view.height() - TabBar::Height, view.width(), TabBar::Height });
    view.add(bar_);
}

void TabBarController::setScreens(const QList<Ref<ViewController>> &screens)
{
    const auto old = std::exchange(screens_, screens);
    // Null entries go, and later ones move up: of { a, null, b }, b ends up at index 1.
    screens_.removeAll(Ref<ViewController>());
    // Old links are cleared before new ones are set, so a screen in both lists stays linked.
    for (const auto &screen : old)
        screen->container_ = nullptr;
    for (const auto &screen : screens_)
        screen->container_ = this;

    selected_ = 0;
    bar_->setCount(screens_.size());
    bar_->select(selected_);
    slot_->show(selectedScreen(), ScreenSlot::Change::AtOnce);
}

ViewController *TabBarController::selectedScreen() const
{
    // With no screens, value() yields a null Ref and the result is null.
    return screens_.value(selected_).get();
}

void TabBarController::select(int index)
{
    if (index < 0 || index >= screens_.size())
        return;
    const Ref<ViewController> keep = this;
    selected_ = index;
    bar_->select(index);
    slot_->show(selectedScreen(), ScreenSlot::Change::AtOnce);
}

View &TabBarController::tabBar()
{
    return *bar_;
}

void TabBarController::setTab(int index, const Image &image, const Image &selectedImage, QMarginsF inset)
{
    bar_->setTab(index, image, selectedImage, inset);
}

void TabBarController::tabWasTapped(int index)
{
    if (!shouldSelect(index))
        return;
    select(index);
    didSelect(index);
}

// A navigation controller reaches under the bar, since some of its screens will take the bar's room.
void TabBarController::place(ViewController &screen)
{
    QRectF area = view().bounds();
    // The minimum keeps a bar that lies below the bottom edge from enlarging the area.
    if (!dynamic_cast<NavigationController *>(&screen) && !bar_->isHidden())
        area.setBottom(std::min(area.bottom(), bar_->y()));
    ScreenView::of(screen).place(area);
}

}
