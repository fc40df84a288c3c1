#pragma once

#include "base/clock.h"
#include "ui/views/label.h"

// A span of time as a countdown shows it. What has passed is all zeros.
struct TimeLeft {
    explicit TimeLeft(qint64 totalSeconds);

    qint64 totalHours() const { return days * 24 + hours; }

    qint64 days, hours, minutes, seconds;
};

// Counts down to a date from its first showing on. It has a clock of its own, which each tick moves by one step.
class VLTimerLabel : public ui::View {
public:
    struct Settings {
        QDateTime advanceDate = {};
        double serverTimestamp = 0; // Where its clock begins. 0: at the device's time.
        QString headText = {};
        QString tailText = {};
        double timerDuration = 60;
    };

    VLTimerLabel(QRectF frame, const Settings &settings);

    ui::Label &textLabel() const { return *textLabel_; }
    Settings &settings() { return settings_; } // Changes show with the next tick, or refreshText().
    void refreshText();

private:
    void display() override;
    void tick();

    Settings settings_;
    const Ref<ui::Label> textLabel_ = make<ui::Label>(bounds());
    Timer timer_;
};
