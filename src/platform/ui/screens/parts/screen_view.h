#pragma once

#include "ui/screens/view_controller.h"

#include <optional>

namespace ui {

// The root view of a screen. It tells the screen of appearing and disappearing as it enters and leaves the window,
// always in one order and outer screens first. Containers only stretch these steps over a movement.
class ScreenView : public View {
public:
    explicit ScreenView(ViewController &screen);

    static ScreenView &of(ViewController &screen); // Loads it.
    static ScreenView *around(const View &view);
    static QList<Ref<ScreenView>> outermostIn(const View &view);
    static void setAppearHook(void (*hook)(ViewController &));

    ViewController *screen() const { return screen_.get(); } // Null once the view has outlived it.
    Responder *nextResponder() const override;

    void beginArrival() { isArriving_ = true; } // Before it enters the window: viewDidAppear() waits for the next.
    void finishArrival();
    void beginLeaving(); // viewWillDisappear() at once. The caller must take it out of the window later.
    void setContentLoader(Action<> load) { loadContent_ = std::move(load); } // Runs after each viewWillAppear().

    // The first time it takes the whole area. Later only its top edge follows, and only if the area's has moved.
    void place(QRectF area);

    void shake(); // This screen and those in it.

private:
    enum class Appearance { Gone, Appearing, Shown, Disappearing };

    void willChangeWindow(bool enters) override;
    void didChangeWindow() override;

    void enter();
    void completeAppearing();
    void spread(Appearance next);
    void advance(Appearance next);
    bool mayBecome(Appearance next) const;
    void leaveFocusToCover();

    const Weak<ViewController> screen_;
    Appearance appearance_ = Appearance::Gone;
    bool isArriving_ = false;
    std::optional<double> placedTop_;
    Action<> loadContent_;
};

}
