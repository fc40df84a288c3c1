// The real client scrolls a category's list through three pages, while those and their pictures come from the sample
// shop. A frame's time is all that the main thread did since the last one.

#include "measure.h"
#include "stage.h"

#include "app/app_delegate.h"
#include "base/clock.h"
#include "core/support/views.h"
#include "shell/links/router.h"
#include "shell/tab_bar_controller.h"
#include "ui/tables/table_view.h"

#include <QApplication>

#include <thread>

namespace {

constexpr auto Link = "category://cid=1300";
constexpr int Rows = 18; // Three pages of ten products and two adverts.
constexpr double Step = 8; // Points a frame.
constexpr int MostFrames = 3000;
constexpr std::chrono::microseconds FrameTime(16'667);

void runFrame(
    Samples &samples, const std::function<void()> &change = [] {})
{
    const auto nextFrame = std::chrono::steady_clock::now() + FrameTime;
    samples.measure([&] {
        change();
        Clock::advance(Clock::FrameSeconds);
        QApplication::processEvents();
    });
    std::this_thread::sleep_until(nextFrame);
}

void rest(double seconds)
{
    Samples unused;
    for (int frame = 0; frame < seconds / Clock::FrameSeconds; ++frame)
        runFrame(unused);
}

bool scrollThroughList()
{
    VLUIUtils::actionForLinkURL(Link);
    rest(1);
    const auto table = VLFunction::findAllSpecifyViewByClass<ui::TableView>(VLUIUtils::topScreen()->view()).first();

    Samples samples;
    const auto scroll = [&] { table->setContentOffset(table->nearestRest(table->contentOffset() + QPointF(0, Step))); };
    for (int frame = 0; frame < MostFrames; ++frame) {
        if (table->cellAt({ 0, Rows })) {
            samples.print("list", QString::asprintf("worst=%.2f frames=%d", samples.percentile(100), frame));
            return true;
        }
        runFrame(samples, scroll);
    }
    std::fputs("The list never reached its third page.\n", stderr);
    return false;
}

}

int main(int argc, char **argv)
{
    const Stage stage(argc, argv);
    ui::LifeCycle::launch(make<vlDemoAppDelegate>(vlDemoAppDelegate::Opening::Skipped));
    Clock::hold();
    rest(1);
    return scrollThroughList() ? 0 : 1;
}
