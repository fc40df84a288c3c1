// Scrolls the sample shop's home page up and down, with all its pictures loaded.

#include "measure.h"
#include "stage.h"

#include "app/app_delegate.h"
#include "base/clock.h"
#include "base/threads.h"
#include "cms/components/scroll_view.h"
#include "core/support/views.h"
#include "ui/views/window.h"

#include <QApplication>
#include <QThread>

namespace {

// Launches the client, waits until loading has died down, then times 2,000 frames of moving the
// page by 7 points each.
constexpr int Frames = 2000;
constexpr double Step = 7;

void letItLoad()
{
    // Wants 50 idle checks in a row, about half a second. Any activity starts the count again, as
    // one reply can lead to further requests.
    for (int quiet = 0; quiet < 50; quiet = net::isBusy() || Threads::isBusy() ? 0 : quiet + 1) {
        QCoreApplication::processEvents();
        QThread::msleep(10);
    }
}

Samples scroll(ui::ScrollView &page)
{
    const double way = page.contentSize().height() - page.height();
    Samples samples;
    for (int frame = 1; frame <= Frames; ++frame) {
        samples.measure([&] {
            // Turns steady progress into up and down: with a way of 1,000, frame 143 is at 1,001,
            // whose remainder of -999 gives 999.
            page.setContentOffset({ 0, std::abs(std::remainder(frame * Step, 2 * way)) });
            Clock::advance(Clock::FrameSeconds);
            QApplication::processEvents();
        });
    }
    return samples;
}

}

int main(int argc, char **argv)
{
    const Stage stage(argc, argv);
    ui::LifeCycle::launch(make<vlDemoAppDelegate>(vlDemoAppDelegate::Opening::Skipped));
    letItLoad();
    CMSScrollView *const page = VLFunction::findAllSpecifyViewByClass<CMSScrollView>(ui::window()).value(0).get();
    if (!page)
        qFatal("The home page hasn't loaded.");

    Clock::hold();
    scroll(page->scrollView()).print("home");
}
