#pragma once

#include "ui/views/animation.h"
#include "ui/views/view.h"

namespace ui {

class ModalSheet;
class NavigationController;
class ScreenView;

// What the navigation bar shows for a screen.
class NavigationItem {
public:
    void setTitle(const QString &title); // Replaces the title view.
    Ref<View> titleView() const { return titleView_; }
    void setTitleView(const Ref<View> &view); // In the middle, as far as the buttons leave room.
    QList<Ref<View>> left() const { return left_; }
    QList<Ref<View>> right() const { return right_; }
    void setLeft(const QList<Ref<View>> &views); // In place of the back button.
    void setRight(const QList<Ref<View>> &views); // From the edge inwards.
    void setHidesBack(bool hides);

    static void setTitleMaker(Ref<View> (*makeView)(const QString &title)); // For all screens.

private:
    friend class NavigationBar;

    Ref<View> titleView_;
    QList<Ref<View>> left_;
    QList<Ref<View>> right_;
    bool hidesBack_ = false;
    Action<> didChange_;
};

// The last comes at once, and turns the phone on its side for as long as the screen shows.
enum class Entrance { FromBelow, Fade, AtOnce, Landscape };

// A screen, or a container of screens.
class ViewController : public Responder {
public:
    ViewController();
    ~ViewController() override;

    View &view(); // Loads it when first asked. Not in constructors: the overrides aren't there yet.
    View *viewIfLoaded() const;

    const QString &title() const { return title_; }
    void setTitle(const QString &title); // The item's, too.
    NavigationItem &navigationItem() { return item_; }

    // The screen or container around this one, found through the view tree. A popped screen keeps it until it is out of
    // sight; a reply that comes meanwhile asks isOnStack().
    ViewController *parent() const;
    bool isOnStack() const { return bool(container_); } // False as soon as it is popped.
    NavigationController *navigationController() const;
    Responder *nextResponder() const override;

    // These reach the nearest navigation controller. Without one, nothing happens.
    virtual void push(const Ref<ViewController> &screen, Animated animated = Animated::Yes);
    void leave(Animated animated = Animated::Yes); // Pops this screen if it is on top.
    virtual bool isBarHidden() const;
    virtual void setBarHidden(bool hidden, Animated animated = Animated::No);

    // On the outermost container, over everything. False, and nothing happens, while that presents or dismisses
    // another.
    bool present(const Ref<ViewController> &screen, Entrance entrance = Entrance::FromBelow, Action<> done = {});
    // What the outermost container presents; else, or if that is leaving already, the container itself. `done` also
    // runs if there was nothing.
    void dismiss(Animated animated = Animated::Yes, Action<> done = {});
    ViewController *presented() const; // By the outermost container.
    virtual void makeWay() { dismiss(); } // Something else must come in sight: leaves as its cancel button would.

    static void setAppearHook(void (*hook)(ViewController &)); // Runs before every viewWillAppear().

protected:
    virtual void loadView() {} // The view is there, blank and as large as the screen.
    virtual void viewDidLoad() {}
    virtual void viewWillAppear() {}
    virtual void viewDidAppear() {}
    virtual void viewWillDisappear() {}
    virtual void viewDidDisappear() {}
    virtual void didShake() {} // Reaches the visible screen.

private:
    friend class ModalSheet;
    friend class NavigationController;
    friend class ScreenView;
    friend class TabBarController;

    virtual void addOwnViews(View &) {} // For the layer's containers, whose subclasses needn't call loadView().
    ViewController &outermost() const;

    Ref<ScreenView> view_;
    QString title_;
    NavigationItem item_;
    Weak<ViewController> container_;
    Weak<ModalSheet> coveredBy_;
    Weak<ModalSheet> shownIn_;
};

}
