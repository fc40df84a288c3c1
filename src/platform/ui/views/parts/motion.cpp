/*
 * Works out what a view shows while that differs from its model. The model takes a new pose at
 * once; poseWillChange() keeps the old look of each changed aspect as a tween, and shown() blends
 * from there to the model and lays the plays on top. Runs and moving views are listed in one
 * shared ledger. endFinished() clears out what is over and decides when the next frame is due, and
 * reportEnded() later tells the callers.
 */
#include "ui/views/parts/motion.h"

#include "base/clock.h"
#include "ui/views/frame.h"

#include <cmath>

namespace ui {

namespace {

constexpr double Tolerance = 1e-6;

struct Ledger {
    std::vector<std::shared_ptr<Run>> running;
    std::vector<std::shared_ptr<Run>> ended; // Their callers hear of it in the next frame.
    std::vector<Weak<View>> moving;
    Timer nextStep;
};

Ledger &ledger()
{
    static auto *const ledger = new Ledger;
    return *ledger;
}

template <class T>
T mix(const T &from, const T &to, double progress)
{
    return from + (to - from) * progress;
}

// A transparent end takes the colour of the other one, or the way would lead through grey.
QColor mix(QColor from, QColor to, double progress)
{
    // Transparent black to opaque white gives white with alpha 128 at the halfway point.
    const QColor start = from.alpha() ? from : to;
    const QColor end = to.alpha() ? to : from;
    const auto channel = [&](int one, int other) { return qRound(mix<double>(one, other, progress)); };
    return { channel(start.red(), end.red()), channel(start.green(), end.green()), channel(start.blue(), end.blue()),
        channel(from.alpha(), to.alpha()) };
}

Transform mix(const Transform &from, const Transform &to, double progress)
{
    // Perspective isn't blended: the start's stays in use if the end has none, so a view turning
    // back to flat keeps its depth on the way.
    return { mix(from.turnX, to.turnX, progress), mix(from.turnY, to.turnY, progress),
        mix(from.turn, to.turn, progress), mix(from.scale, to.scale, progress), mix(from.shift, to.shift, progress),
        to.perspective ? to.perspective : from.perspective };
}

}

Run::Run(double seconds, const Timing &timing)
    : start_(Clock::now() + timing.delay)
    , seconds_(std::max(0.0, seconds))
    , curve_(timing.curve)
    , done_(timing.done)
{
}

std::shared_ptr<Run> Run::start(double seconds, const Timing &timing)
{
    Frame::request();
    return ledger().running.emplace_back(std::make_shared<Run>(seconds, timing));
}

std::shared_ptr<Run> &Run::current()
{
    static std::shared_ptr<Run> run;
    return run;
}

double Run::progress() const
{
    if (isOver())
        return 1;
    // A run of zero seconds never gets to the division: as long as it isn't over, it is still in
    // its delay.
    return Clock::now() <= start_ ? 0 : ease(curve_, (Clock::now() - start_) / seconds_);
}

bool Run::isOver() const
{
    return Clock::now() >= start_ + seconds_ - Tolerance;
}

Run::Share::Share(std::shared_ptr<Run> run)
    : run_(std::move(run))
{
    ++run_->shares_;
}

Run::Share::~Share()
{
    // Losing one of several shares marks the run, but it goes on for the others and reports false
    // at its end. With no share left, endFinished() ends it early.
    --run_->shares_;
    // Setting a thing twice within one animate() interrupts nothing.
    if (run_ != current() && !run_->isOver())
        run_->wasInterrupted_ = true;
}

Motion::Motion(View &view)
    : view_(view)
{
}

Motion &Motion::of(View &view)
{
    // endFinished() uses motion_ of the views in `moving` without a check, so both are set up
    // together here and given up together there.
    if (!view.motion_) {
        view.motion_ = std::make_unique<Motion>(view);
        ledger().moving.emplace_back(&view);
    }
    Frame::request();
    return *view.motion_;
}

bool Motion::differ(Aspect aspect, const Pose &one, const Pose &other)
{
    // At progress 0 blend() copies just this aspect from `other`, so poses that differ in alpha
    // alone differ for Alpha and not for Origin.
    Pose mixed = one;
    blend(aspect, other, 0, mixed);
    return mixed != one;
}

void Motion::blend(Aspect aspect, const Pose &from, double progress, Pose &pose)
{
    // `pose` comes in as the end and leaves as the mixture. At 0 the start is passed on untouched,
    // since mix() would give a transparent start the colour of the end, and differ() would see a
    // change.
    const auto mixed = [&](const auto &start, const auto &end) { return progress ? mix(start, end, progress) : start; };
    switch (aspect) {
    case Origin:
        return pose.frame.moveTopLeft(mixed(from.frame.topLeft(), pose.frame.topLeft()));
    case Size:
        return pose.frame.setSize(mixed(from.frame.size(), pose.frame.size()));
    case Scroll:
        pose.scroll = mixed(from.scroll, pose.scroll);
        return;
    case Alpha:
        pose.alpha = mixed(from.alpha, pose.alpha);
        return;
    case Background:
        pose.background = mixed(from.background, pose.background);
        return;
    case Shape:
        pose.transform = mixed(from.transform, pose.transform);
        return;
    case AspectCount:
        return;
    }
}

// Has to run before view.pose_ is replaced, as it compares the two and starts from what the old
// one shows. A fade from 0 to 1 that is turned back at 0.5 goes on from 0.5 without a jump.
// Outside an animation the changed aspects lose their tweens and show the model at once.
void Motion::poseWillChange(View &view, const Pose &pose)
{
    const bool animates = Run::current() && view.isInWindow();
    if (!animates && !view.motion_)
        return;

    Motion &motion = of(view);
    // Taken before the loop, because each tween that is reset changes what shown() returns.
    const Pose from = motion.shown();
    for (int aspect = 0; aspect < AspectCount; ++aspect) {
        if (!differ(Aspect(aspect), view.pose_, pose))
            continue;
        motion.tweens_[aspect].reset();
        if (animates)
            motion.tweens_[aspect].emplace(from, Run::current());
    }
}

Pose Motion::shown() const
{
    Pose pose = view_.pose_;
    for (int aspect = 0; aspect < AspectCount; ++aspect) {
        if (const auto &tween = tweens_[aspect]; tween && !tween->run->isOver())
            blend(Aspect(aspect), tween->from, tween->run->progress(), pose);
    }
    // Plays set their property outright, so they win over tweens, and of two on one property the
    // later name wins. One that is over but not yet dropped counts only if it holds.
    for (const auto &[name, play] : plays_) {
        if (!play.run || !(*play.run)->isOver() || play.keyframes.holds)
            apply(play, pose);
    }
    return pose;
}

double Motion::Play::progress() const
{
    if (!keyframes.repeats)
        return run ? (*run)->progress() : 1;
    return ease(keyframes.curve, std::fmod((Clock::now() - start) / keyframes.seconds, 1));
}

double Motion::Play::value() const
{
    const QList<double> &values = keyframes.values;
    const double place = progress() * (values.size() - 1);
    // Values 0, 10, 30 at progress 0.75 give place 1.5: halfway from 10 to 30, so 20, or 10 with
    // steps. The tolerance keeps a place just short of a whole number from showing the previous
    // step.
    const qsizetype before = std::min(qsizetype(place + Tolerance), values.size() - 1);
    if (keyframes.steps || before == values.size() - 1)
        return values[before];
    return mix(values[before], values[before + 1], place - before);
}

void Motion::apply(const Play &play, Pose &pose) const
{
    const double value = play.value();
    switch (play.keyframes.property) {
    case Property::X:
        // The value places the anchor, not the edge. Tweens have been applied by now, so the
        // anchor follows the size being shown.
        return pose.frame.moveLeft(value - view_.anchorIn(pose.frame.size()).x());
    case Property::Y:
        return pose.frame.moveTop(value - view_.anchorIn(pose.frame.size()).y());
    case Property::Turn:
        pose.transform.turn = value;
        return;
    case Property::TurnY:
        pose.transform.turnY = value;
        return;
    case Property::Scale:
        pose.transform.scale = value;
        return;
    case Property::Alpha:
        pose.alpha = qBound(0.0, value, 1.0);
        return;
    }
}

bool Motion::isMoving() const
{
    return transition_ || std::ranges::any_of(tweens_, [](const auto &tween) { return tween.has_value(); })
        || std::ranges::any_of(
            plays_, [](const auto &play) { return play.second.run || play.second.keyframes.repeats; });
}

void Motion::startTransition(Transition kind, const QImage &before, std::shared_ptr<Run> run)
{
    transition_.emplace(kind, before, std::move(run));
}

void Motion::play(const QString &name, const Keyframes &keyframes)
{
    Q_ASSERT(!keyframes.values.isEmpty());
    stop(name);
    Play &play = plays_.try_emplace(name, keyframes, Clock::now()).first->second;
    // Progress of a repeating play divides by its seconds, so one without length plays once
    // instead.
    play.keyframes.repeats = keyframes.repeats && keyframes.seconds > 0;
    if (!play.keyframes.repeats)
        play.run.emplace(Run::start(keyframes.seconds, { .curve = keyframes.curve, .done = keyframes.done }));
}

void Motion::stop(const QString &name)
{
    const auto stopped = plays_.extract(name);
    if (!stopped)
        return;
    // A repeating play has no run to report its end, so one of zero length carries the "not
    // finished". For others, dropping the share marks their run.
    if (const Keyframes &keyframes = stopped.mapped().keyframes; keyframes.repeats)
        Run::start(0, { .done = keyframes.done })->wasInterrupted_ = true;
    Frame::request();
}

void Motion::interrupt()
{
    for (auto &tween : tweens_)
        tween.reset();
    transition_.reset();
    std::erase_if(plays_, [](const auto &play) { return play.second.run.has_value(); });
}

void Motion::dropFinished()
{
    for (auto &tween : tweens_) {
        if (tween && tween->run->isOver())
            tween.reset();
    }
    if (!transition())
        transition_.reset();

    const auto isOver = [](const Play &play) { return play.run && (*play.run)->isOver(); };
    // Has to come before the erasing: without its run a holding play no longer counts as over, and
    // its progress stays at 1, the last value.
    for (auto &[name, play] : plays_) {
        if (isOver(play) && play.keyframes.holds)
            play.run.reset();
    }
    std::erase_if(plays_, [&](const auto &play) { return isOver(play.second); });
}

std::optional<double> Motion::secondsToNextChange() const
{
    std::optional<double> soonest;
    for (const auto &[name, play] : plays_) {
        const Keyframes &keyframes = play.keyframes;
        if (!keyframes.repeats || !view_.isShowing())
            continue;
        const double step = keyframes.seconds / std::max<qsizetype>(1, keyframes.values.size() - 1);
        // Five values in 1 second make steps of 0.25, so 0.6 seconds after the start the next is
        // 0.15 away. Without steps every frame differs, and the wait is 0.
        const double wait = keyframes.steps ? step - std::fmod(Clock::now() - play.start, step) : 0;
        soonest = std::min(wait, soonest.value_or(wait));
    }
    return soonest;
}

bool Motion::isAnyRunning()
{
    return !ledger().running.empty() || !ledger().ended.empty();
}

void Motion::reportEnded()
{
    // The list is emptied first, so a callback can start or end runs without disturbing this loop.
    for (const auto &run : std::exchange(ledger().ended, {}))
        run->done_(!run->wasInterrupted_);
}

void Motion::endFinished()
{
    Ledger &all = ledger();
    std::optional<double> wait;
    std::erase_if(all.moving, [&](const Weak<View> &weakView) {
        View *view = weakView.get();
        if (!view)
            return true;
        view->motion_->dropFinished();
        if (const auto seconds = view->motion_->secondsToNextChange())
            wait = std::min(*seconds, wait.value_or(*seconds));
        if (view->motion_->isEmpty())
            view->motion_.reset();
        return !view->motion_;
    });
    std::erase_if(all.running, [&](const std::shared_ptr<Run> &run) {
        // Having no shares isn't enough to end a run: one that never moved anything still lasts
        // its full time before it reports.
        const bool hasEnded = run->isOver() || (run->wasInterrupted_ && run->shares_ == 0);
        if (hasEnded && run->done_)
            all.ended.push_back(run);
        return hasEnded;
    });

    all.nextStep.stop();
    // If only stepped plays are left, the timer sleeps until the next step instead of asking for
    // frames that would all look alike.
    if (!all.running.empty() || !all.ended.empty() || (wait && *wait < Clock::FrameSeconds)) {
        Frame::request();
    } else if (wait) {
        all.nextStep.setRunsWhileDragging(true);
        all.nextStep.once(*wait, Action<>::unowned(Frame::request));
    }
}

}
