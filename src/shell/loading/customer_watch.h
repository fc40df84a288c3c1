#pragma once

#include "base/action.h"

#include <QString>

class Loader;
namespace ui {
class ViewController;
}

// A member of a screen that is for anybody and has some marks or rows of one customer's own. It clears these when that
// customer goes, also while the screen waits on another tab. A screen that is a customer's own needs none: it goes,
// too.
//
//     void Screen::viewDidLoad() { customerWatch_.start(*this, loader_, { this, &Screen::clearRows }); }
//     void Screen::viewWillAppear() { if (customerWatch_.takeChange()) loader_.load(); }
class CustomerWatch {
public:
    // `forget` runs at a logout and at somebody else's login, but not when the same customer logs in again.
    void start(ui::ViewController &screen, Action<> forget);

    // The loader also drops its content and what is under way. It loads anew at once only if that is waited for.
    void start(ui::ViewController &screen, Loader &loader, Action<> forget);

    bool takeChange() { return std::exchange(hasChanged_, false); } // Whether the screen has been blank since.

private:
    QString customer_;
    bool hasChanged_ = false;
};
