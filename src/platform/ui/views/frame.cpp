/*
 * Runs both ends of each frame for the clock. request() asks the clock for a frame, which calls
 * start() and later finish(); there the tickers tick, layout settles, and the flattened stage goes
 * to the canvas, whose difference from the last list reaches the presenter. All functions share
 * one FrameLoop, made on first use.
 */
#include "ui/views/frame.h"

#include "base/clock.h"
#include "base/notices.h"
#include "ui/views/parts/canvas.h"
#include "ui/views/parts/flattener.h"
#include "ui/views/parts/motion.h"
#include "ui/views/parts/settler.h"
#include "ui/views/parts/stage.h"

namespace ui {

namespace {

struct FrameLoop {
    static FrameLoop &shared()
    {
        // Never deleted, so it is still there for whatever runs while the program exits.
        static auto *const loop = new FrameLoop;
        return *loop;
    }

    FrameLoop()
    {
        // The steps look the loop up when they run: shared() called in here would enter its own
        // unfinished initialisation.
        Clock::setFrameSteps([] { shared().start(); }, [] { shared().finish(); });
    }

    void start()
    {
        // Emptied first, so an action that calls atNextStart() waits for the next frame and
        // doesn't grow the list being walked.
        for (const auto &action : std::exchange(atStart, {}))
            action();
    }

    void finish()
    {
        ++count;
        Motion::reportEnded();
        runTickers();
        Frame::settle();
        if (present)
            paint();
        Motion::endFinished();
    }

    void runTickers()
    {
        // A copy, as a tick may start another ticker; the lock keeps an action alive that stops
        // its own ticker.
        for (const auto &ticker : std::vector(tickers)) {
            if (const auto tick = ticker.lock())
                (*tick)();
        }
        std::erase_if(tickers, [](const auto &ticker) { return ticker.expired() || !*ticker.lock(); });
        if (!tickers.empty())
            Clock::requestFrame();
    }

    void paint()
    {
        const Flattener flattener(scale);
        canvas.letGo();
        const Frame::Change change = canvas.show(flattener.pixelSize(stage()), flattener.items(stage()));
        if (!change.moved.isEmpty() || !change.stale.isEmpty())
            present(change);
    }

    std::vector<Action<>> atStart;
    std::vector<std::weak_ptr<Action<>>> tickers;
    Action<const Frame::Change &> present;
    Canvas canvas;
    double scale = 2;
    quint64 count = 0;
};

}

void FrameTicker::start(Action<> tick)
{
    tick_ = std::make_shared<Action<>>(std::move(tick));
    FrameLoop::shared().tickers.push_back(tick_);
    Frame::request();
}

void FrameTicker::stop()
{
    tick_.reset();
}

void Frame::request()
{
    // Makes sure that the clock has its steps before it is asked for a frame.
    FrameLoop::shared();
    Clock::requestFrame();
}

void Frame::atNextStart(Action<> action)
{
    FrameLoop::shared().atStart.push_back(std::move(action));
    request();
}

void Frame::settle()
{
    Settler::settleStage();
}

quint64 Frame::count()
{
    return FrameLoop::shared().count;
}

void Frame::setPresenter(Action<const Frame::Change &> present)
{
    FrameLoop::shared().present = std::move(present);
    // Makes the next change cover the whole window, as a new presenter has shown nothing yet.
    FrameLoop::shared().canvas.forget();
    request();
}

double Frame::scale()
{
    return FrameLoop::shared().scale;
}

void Frame::setScale(double scale)
{
    if (std::exchange(FrameLoop::shared().scale, scale) != scale)
        notify(scaleDidChange);
    request();
}

QSize Frame::pixelSize()
{
    return FrameLoop::shared().canvas.size();
}

void Frame::paint(QPainter &painter, const QRegion &pixels)
{
    FrameLoop::shared().canvas.paint(painter, pixels);
}

}
