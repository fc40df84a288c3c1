#pragma once

#include "ui/screens/view_controller.h"

#include <QMarginsF>

namespace ui {

class ScreenSlot;
class TabBar;

// Screens side by side, of which one shows, and a bar at the bottom that chooses it.
class TabBarController : public ViewController {
public:
    TabBarController();
    ~TabBarController() override;

    QList<Ref<ViewController>> screens() const { return screens_; }
    void setScreens(const QList<Ref<ViewController>> &screens); // Selects the first. Each loads when it first shows.
    int selected() const { return selected_; }
    ViewController *selectedScreen() const;
    void select(int index);

    View &tabBar();
    // A picture's middle lies 7 points above the bar's; `inset` moves it.
    void setTab(int index, const Image &image, const Image &selectedImage, QMarginsF inset = {});

protected:
    // For the customer's taps only.
    virtual bool shouldSelect(int /*index*/) { return true; } // Also asked for the selected tab.
    virtual void didSelect(int /*index*/) {}

private:
    void addOwnViews(View &view) final;
    void tabWasTapped(int index);
    void place(ViewController &screen);

    QList<Ref<ViewController>> screens_;
    int selected_ = 0;
    const Ref<ScreenSlot> slot_;
    const Ref<TabBar> bar_;
};

}
