/*
 * Gives overlay tests a window with one navigation controller and one screen, and a clock that
 * stands still unless a test moves it. Taps go in through the window, actions write words into a
 * log, and tests compare that log and the frames.
 */
#pragma once

#include "base/clock.h"
#include "support/customer.h"
#include "ui/controls/button.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/window.h"

#include <gmock/gmock.h>

// A screen that is one large button, so that a test sees whether a touch gets through to it.
class OverlayTest : public testing::Test {
protected:
    OverlayTest()
    {
        Clock::hold();
        ui::window().setRoot(navigation);
        page().add(make<ui::Button>(page().bounds())).on(ui::Tapped, { screen.get(), [this] { ++tapsOnScreen_; } });
        settle();
    }

    ui::View &page() { return screen->view(); }
    static void settle() { Clock::advance(0.5); } // Fades end, and the next tap is a single one.
    static bool isWindowBare() { return ui::window().subviews().size() == 1; }

    Action<> noting(const std::string &word)
    {
        return { screen.get(), [this, word] { heard_ += word + " "; } };
    }
    // Reading empties the log, so the next call returns just what came after it.
    std::string heard() { return std::exchange(heard_, {}); }

    bool screenTakesTaps()
    {
        // The check is a real tap at (10, 100), so it may also close or trigger an overlay lying
        // there.
        const int before = tapsOnScreen_;
        tapAndSettle(QPointF(10, 100));
        return tapsOnScreen_ > before;
    }

    static void tapAndSettle(const auto &where)
    {
        ui::Customer::tap(where);
        settle();
    }

    static QRectF frameOf(const QString &text)
    {
        const ui::View *const view = ui::Customer::viewReading(text);
        // In window coordinates, or an empty rectangle if no view reads the text.
        return view ? view->convert(view->bounds()) : QRectF();
    }

    // Must stay declared before navigation, which is built from it.
    const Ref<ui::ViewController> screen = make<ui::ViewController>();
    const Ref<ui::NavigationController> navigation = make<ui::NavigationController>(screen);

private:
    std::string heard_;
    int tapsOnScreen_ = 0;
};
