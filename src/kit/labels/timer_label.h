#pragma once

#include "core/session/server_clock.h"
#include "ui/views/label.h"

// A span of time as a countdown shows it. What has passed is all zeros.
struct TimeLeft {
    explicit TimeLeft(qint64 totalSeconds);

    qint64 totalHours() const { return days * 24 + hours; }

    qint64 days, hours, minutes, seconds;
};

// Counts down to a date, by the server's clock.
class VLTimerLabel : public ui::View {
public:
    struct Settings {
        QDateTime advanceDate = {};
        double serverTimestamp = 0; // What that clock says at the first showing. 0: the device's time.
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
    Settings settings_;
    std::optional<ServerClock> clock_;
    const Ref<ui::Label> textLabel_ = make<ui::Label>(bounds());
    Timer timer_;
};
