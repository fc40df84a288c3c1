/*
 * Shows the view of one root screen at the bottom of the window and treats other arriving subviews
 * as possible covers. Arrivals and losses are passed to Covers, which also answers whether
 * something covers the window and runs what waits until nothing does. window() builds the single
 * instance on first use and puts it on the stage.
 */
#include "ui/views/window.h"

#include "base/program.h"
#include "ui/screens/parts/modal_sheet.h"
#include "ui/views/parts/covers.h"
#include "ui/views/parts/stage.h"

namespace ui {

void Window::setRoot(const Ref<ViewController> &screen)
{
    if (screen == root_)
        return;
    // root_ changes before any view does, so didGainSubview() can tell the new root's view from a
    // cover when insert() calls it.
    if (const auto old = std::exchange(root_, screen)) {
        ModalSheet::removeAllOver(*old);
        old->view().removeFromSuperview();
    }
    if (screen) {
        screen->view().setFrame(bounds());
        insert(&screen->view(), 0);
    }
}

bool Window::isCovered() const
{
    return Covers::foremost();
}

void Window::whenUncovered(const Action<> &then)
{
    Covers::shared().whenNone(then);
}

bool Window::isAwaited() const
{
    return Covers::shared().isAwaited();
}

void Window::markAsCover(View &view, Action<> makeWay)
{
    Covers::mark(view, std::move(makeWay));
}

void Window::markAsHovering(View &view)
{
    Covers::markAsHovering(view);
}

void Window::didGainSubview(View &view)
{
    if (root_ && root_->viewIfLoaded() != &view)
        Covers::noteArrival(view);
}

void Window::didLoseSubview()
{
    Covers::shared().didLoseOne();
}

Window &window()
{
    static Window &window = []() -> Window & {
        auto &window = singleInstance<Window>();
        window.setFrame(stage().bounds());
        window.setResizing(FlexibleSize);
        window.setBackground(Qt::white);
        stage().put(&window, Stage::Level::Window);
        // Letting go of the root at this stage also removes the sheets over it.
        Program::atFinish(Program::Stage::Screens, [&window] { window.setRoot(nullptr); });
        return window;
    }();
    return window;
}

}
