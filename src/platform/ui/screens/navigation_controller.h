#pragma once

#include "ui/screens/view_controller.h"

namespace ui {

class Button;
class NavigationBar;
class ScreenSlot;
class SwipeBack;

// A stack of screens, of which the top one shows, under a bar with its title and buttons.
class NavigationController : public ViewController {
public:
    explicit NavigationController(const Ref<ViewController> &root = {});
    ~NavigationController() override;

    QList<Ref<ViewController>> screens() const { return screens_; } // The root first.
    ViewController *top() const;

    void push(const Ref<ViewController> &screen, Animated animated = Animated::Yes) override;
    virtual void pop(Animated animated = Animated::Yes); // The root stays.
    virtual void popTo(ViewController &screen, Animated animated = Animated::Yes);
    virtual void popToRoot(Animated animated = Animated::Yes);
    void removeCovered(ViewController &screen); // Going back then skips it. Not the root, and not the top.

    View &bar(); // 44 high; its ground also reaches under the status bar.
    bool isBarHidden() const override { return isBarHidden_; }
    void setBarHidden(bool hidden, Animated animated = Animated::No) override;
    void makeWay() override; // The root knows what its cancel button does.
    void setBackImage(const Image &image);
    void setSwipesBack(bool swipes);

protected:
    virtual void willShow(ViewController &, Animated) {} // Before the new top screen is placed and told.
    virtual void didShow(ViewController &) {} // After each change of the top screen.

private:
    void addOwnViews(View &view) final;
    void popDownTo(qsizetype count, Animated animated);
    void prepare(ViewController &screen, Animated animated);
    void place(ViewController &screen);
    void placeBar();
    double barBottom() const;

    QList<Ref<ViewController>> screens_;
    const Ref<ScreenSlot> slot_;
    const Ref<NavigationBar> bar_;
    const Ref<SwipeBack> swipeBack_;
    bool isBarHidden_ = false;
};

// Words for a NavigationItem, as wide as they are. Esc taps "取消", "关闭" and "返回".
Ref<Button> barButton(const QString &title, Action<> tapped);

}
