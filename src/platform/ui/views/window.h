#pragma once

#include "ui/screens/view_controller.h"

namespace ui {

// There is one. Overlays are its subviews, above all screens.
class Window : public View {
public:
    ViewController *root() const { return root_.get(); }
    void setRoot(const Ref<ViewController> &screen); // What the old one presents goes with it.

    // What lies over the screens gives way when something else must come in sight, such as a push that was tapped. What
    // is only added is taken away then. These two are for all that can say it better:
    // `makeWay` does what its cancel button would. If it is empty, the other waits until this has gone by itself: it
    // must be read, or tells the outcome of what is under way.
    template <std::derived_from<View> T>
    T &cover(const Ref<T> &view, Action<> makeWay)
    {
        markAsCover(*view, std::move(makeWay));
        return add(view);
    }
    // A toast, a card: it leaves the screen in sight and in use.
    template <std::derived_from<View> T>
    T &hover(const Ref<T> &view)
    {
        markAsHovering(*view);
        return add(view);
    }

    bool isCovered() const; // By more than what hovers.
    void whenUncovered(const Action<> &then); // At once, or after all that covers it has given way or gone.
    bool isAwaited() const; // Something will open as soon as nothing covers the screens.

private:
    static void markAsCover(View &view, Action<> makeWay);
    static void markAsHovering(View &view);
    void didGainSubview(View &view) override;
    void didLoseSubview() override;

    Ref<ViewController> root_;
};

Window &window();

namespace StatusBar {

inline constexpr double Height = 20;

enum class Style { Dark, Light }; // Of its marks; it has no ground of its own.

bool isHidden();
void setHidden(bool hidden);
void setStyle(Style style);
void setBusy(bool busy); // The activity spinner. Isn't counted.
void say(const QString &text, double seconds); // One line, in place of the marks.

}

}
