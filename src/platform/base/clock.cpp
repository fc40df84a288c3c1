#include "base/clock.h"

#include "base/program.h"
#include "base/threads.h"

#include <QElapsedTimer>
#include <QTimer>

#include <atomic>
#include <cmath>
#include <map>
#include <optional>

// A planned call, of a timer or of after().
struct Alarm {
    using Turn = std::pair<double, quint64>; // When it is due, and its number among all starts.

    Action<> tick;
    double interval = 0; // 0 for a single call.
    bool runsWhileDragging = false;
    std::optional<Turn> turn = {};
};

namespace {

constexpr double Tolerance = 1e-6; // Sixty frames of 1/60 s must reach a timer of one second.

// In milliseconds, and apart from the timeline, because workers ask for the date too.
std::atomic<qint64> dateOffset = 0;
std::atomic<qint64> heldDate = 0;

class Timeline {
public:
    static Timeline &shared()
    {
        static auto *const timeline = new Timeline;
        return *timeline;
    }

    double now() const { return held_.value_or(frameTime_.value_or(runningTime())); }

    void setDate(const QDateTime &date)
    {
        dateOffset = date.toMSecsSinceEpoch() - QDateTime::currentMSecsSinceEpoch();
        if (held_)
            heldDate = date.toMSecsSinceEpoch();
    }

    bool isHeld() const { return held_.has_value(); }

    void hold()
    {
        held_ = now();
        setDate(Clock::date());
        planWakeUp();
    }

    void resume()
    {
        offset_ += now() - runningTime();
        held_.reset();
        setDate(Clock::date());
        heldDate = 0;
        planWakeUp();
    }

    void advance(double seconds)
    {
        if (!held_)
            hold();
        const double end = *held_ + seconds;
        do {
            const double next = std::min(*held_ + Clock::FrameSeconds, end);
            heldDate += std::llround(next * 1000) - std::llround(*held_ * 1000);
            held_ = next;
            Threads::deliverToMainThread();
            tick(true);
        } while (*held_ < end - Tolerance);
    }

    void plan(const std::shared_ptr<Alarm> &alarm, double due)
    {
        // A time that is no number would equal every other one in the map.
        alarm->turn = { std::isnan(due) ? now() : due, ++starts_ };
        alarms_.emplace(*alarm->turn, alarm);
        planWakeUp();
    }

    void cancel(Alarm &alarm)
    {
        if (const auto turn = std::exchange(alarm.turn, std::nullopt))
            alarms_.erase(*turn);
    }

    void setFrameSteps(void (*before)(), void (*after)())
    {
        beforeTimers_ = before;
        afterTimers_ = after;
    }

    void requestFrame()
    {
        if (!std::exchange(wantsFrame_, true))
            planWakeUp();
    }

    void setDragging(bool dragging)
    {
        isDragging_ = dragging;
        planWakeUp();
    }

    void planWakeUp()
    {
        if (frameTime_ || !wakeUp_)
            return; // Planned when the tick ends.
        const auto alarm = firstAlarm(starts_);
        std::optional<double> due = alarm ? std::optional(alarm->turn->first) : std::nullopt;
        if (wantsFrame_)
            due = std::min(due.value_or(nextFrame_), nextFrame_);

        if (held_ || !due)
            wakeUp_->stop();
        else
            wakeUp_->start(int(std::clamp(std::ceil((*due - now()) * 1000), 0.0, 86'400'000.0)));
    }

private:
    Timeline()
    {
        Q_ASSERT(isMainThread());
        elapsed_.start();
        wakeUp_->setSingleShot(true);
        wakeUp_->setTimerType(Qt::PreciseTimer);
        wakeUp_->callOnTimeout([this] { tick(now() >= nextFrame_); });
        Program::atFinish(Program::Stage::Disk, [this] { wakeUp_.reset(); });
    }

    double runningTime() const { return elapsed_.nsecsElapsed() / 1e9 + offset_; }

    // The next one that may run, among those started up to `lastStart`.
    std::shared_ptr<Alarm> firstAlarm(quint64 lastStart) const
    {
        for (const auto &[turn, alarm] : alarms_) {
            if (turn.second <= lastStart && (!isDragging_ || alarm->runsWhileDragging))
                return alarm;
        }
        return nullptr;
    }

    void tick(bool mayDrawFrame)
    {
        if (frameTime_)
            return; // A callback runs an event loop of its own.
        frameTime_ = now();

        if (mayDrawFrame && wantsFrame_ && beforeTimers_)
            beforeTimers_();
        runDueAlarms();
        if (mayDrawFrame && std::exchange(wantsFrame_, false)) {
            // Frames keep their beat, but don't catch up after a pause.
            const bool isOnBeat = now() - nextFrame_ < Clock::FrameSeconds;
            nextFrame_ = (isOnBeat && !held_ ? nextFrame_ : now()) + Clock::FrameSeconds;
            if (afterTimers_)
                afterTimers_();
        }

        frameTime_.reset();
        planWakeUp();
    }

    void runDueAlarms()
    {
        const quint64 lastStart = starts_; // What a callback starts waits for the next tick.
        while (const auto alarm = firstAlarm(lastStart)) {
            const double due = alarm->turn->first;
            if (due > now() + Tolerance)
                break;
            cancel(*alarm);
            if (alarm->interval > 0 && alarm->tick) {
                const double missed = std::floor(std::max(0.0, now() - due) / alarm->interval);
                plan(alarm, due + (missed + 1) * alarm->interval);
            }
            alarm->tick();
        }
    }

    QElapsedTimer elapsed_;
    double offset_ = 0;
    std::optional<double> held_;
    std::optional<double> frameTime_; // Time stands still during a tick.

    std::map<Alarm::Turn, std::shared_ptr<Alarm>> alarms_;
    quint64 starts_ = 0;
    bool isDragging_ = false;

    void (*beforeTimers_)() = nullptr;
    void (*afterTimers_)() = nullptr;
    bool wantsFrame_ = false;
    double nextFrame_ = 0;
    std::unique_ptr<QTimer> wakeUp_ = std::make_unique<QTimer>();
};

}

double Clock::now()
{
    return Timeline::shared().now();
}

QDateTime Clock::date()
{
    const qint64 held = heldDate;
    return QDateTime::fromMSecsSinceEpoch(held ? held : QDateTime::currentMSecsSinceEpoch() + dateOffset);
}

void Clock::hold()
{
    Timeline::shared().hold();
}

bool Clock::isHeld()
{
    return Timeline::shared().isHeld();
}

void Clock::advance(double seconds)
{
    Timeline::shared().advance(seconds);
}

void Clock::setDate(const QDateTime &date)
{
    Timeline::shared().setDate(date);
}

void Clock::resume()
{
    Timeline::shared().resume();
}

void Clock::setFrameSteps(void (*beforeTimers)(), void (*afterTimers)())
{
    Timeline::shared().setFrameSteps(beforeTimers, afterTimers);
}

void Clock::requestFrame()
{
    Timeline::shared().requestFrame();
}

void Clock::setDragging(bool dragging)
{
    Timeline::shared().setDragging(dragging);
}

void after(double seconds, Action<> action)
{
    Timeline::shared().plan(std::make_shared<Alarm>(std::move(action)), Clock::now() + seconds);
}

Timer::~Timer()
{
    stop();
}

void Timer::once(double seconds, Action<> tick)
{
    start(seconds, 0, std::move(tick));
}

void Timer::every(double seconds, Action<> tick)
{
    start(seconds, std::max(0.001, seconds), std::move(tick));
}

void Timer::start(double seconds, double interval, Action<> tick)
{
    stop();
    alarm_ = std::make_shared<Alarm>(std::move(tick), interval, runsWhileDragging_);
    Timeline::shared().plan(alarm_, Clock::now() + seconds);
}

void Timer::stop()
{
    if (const auto alarm = std::exchange(alarm_, nullptr))
        Timeline::shared().cancel(*alarm);
}

bool Timer::isActive() const
{
    return alarm_ && alarm_->turn;
}

void Timer::fire()
{
    if (isActive())
        alarm_->tick();
}

void Timer::setRunsWhileDragging(bool runs)
{
    runsWhileDragging_ = runs;
    if (alarm_) {
        alarm_->runsWhileDragging = runs;
        Timeline::shared().planWakeUp();
    }
}
