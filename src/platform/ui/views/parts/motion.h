#pragma once

#include "ui/views/animation.h"
#include "ui/views/view.h"

#include <array>
#include <map>
#include <optional>

namespace ui {

// One call of animate(), transition() or play(): its span of time, and who hears of its end.
class Run {
public:
    static std::shared_ptr<Run> start(double seconds, const Timing &timing);
    static std::shared_ptr<Run> &current(); // That of the animate() whose changes are being made.

    Run(double seconds, const Timing &timing);

    double progress() const; // Eased, from 0 to 1.
    bool isOver() const;

    // Something that the run moves. Dropped before its time, it makes the run report "not finished".
    class Share {
    public:
        Share(std::shared_ptr<Run> run);
        Share(const Share &) = delete;
        ~Share();
        const Run *operator->() const { return run_.get(); }

    private:
        std::shared_ptr<Run> run_;
    };

private:
    friend class Motion;

    double start_;
    double seconds_;
    Curve curve_;
    Action<bool> done_;
    int shares_ = 0;
    bool wasInterrupted_ = false;
};

// All that makes the picture of one view differ from its model.
class Motion {
public:
    struct Change {
        Transition kind;
        QImage before;
        Run::Share run;
    };

    static Motion &of(View &view);
    static Motion *ifAny(const View &view) { return view.motion_.get(); }
    static void poseWillChange(View &view, const Pose &pose);

    // The steps of a frame.
    static void reportEnded();
    static void endFinished();

    static bool isAnyRunning(); // Something that has an end has yet to reach it, or to say so.

    explicit Motion(View &view);

    Pose shown() const;
    const Change *transition() const { return transition_ && !transition_->run->isOver() ? &*transition_ : nullptr; }
    bool isMoving() const;

    void startTransition(Transition kind, const QImage &before, std::shared_ptr<Run> run);
    void play(const QString &name, const Keyframes &keyframes);
    void stop(const QString &name);
    void interrupt(); // Ends all that has an end.

private:
    enum Aspect { Origin, Size, Scroll, Alpha, Background, Shape, AspectCount };

    // One aspect on its way from what was shown to the model.
    struct Tween {
        Pose from;
        Run::Share run;
    };

    struct Play {
        Keyframes keyframes;
        double start;
        std::optional<Run::Share> run; // None while it repeats or holds.

        double progress() const;
        double value() const;
    };

    static bool differ(Aspect aspect, const Pose &one, const Pose &other);
    static void blend(Aspect aspect, const Pose &from, double progress, Pose &pose);
    void apply(const Play &play, Pose &pose) const;
    void dropFinished();
    bool isEmpty() const { return plays_.empty() && !isMoving(); }
    std::optional<double> secondsToNextChange() const; // Of what repeats.

    View &view_;
    std::array<std::optional<Tween>, AspectCount> tweens_;
    std::map<QString, Play> plays_;
    std::optional<Change> transition_;
};

}
