#include "kit/labels/timer_label.h"

TimeLeft::TimeLeft(qint64 totalSeconds)
{
    const qint64 left = std::max<qint64>(totalSeconds, 0);
    days = left / (24 * 3600);
    hours = left / 3600 % 24;
    minutes = left / 60 % 60;
    seconds = left % 60;
}

VLTimerLabel::VLTimerLabel(QRectF frame, const Settings &settings)
    : View(frame)
    , settings_(settings)
{
    add(textLabel_).setResizing(ui::FlexibleSize);
}

void VLTimerLabel::display()
{
    refreshText();
    if (!timer_.isActive() && settings_.timerDuration > 0)
        timer_.every(settings_.timerDuration, { this, &VLTimerLabel::tick });
}

void VLTimerLabel::tick()
{
    settings_.serverTimestamp += settings_.timerDuration;
    refreshText();
}

void VLTimerLabel::refreshText()
{
    if (settings_.serverTimestamp <= 0)
        settings_.serverTimestamp = Clock::date().toMSecsSinceEpoch() / 1000.0;
    const double end = settings_.advanceDate.isValid() ? settings_.advanceDate.toMSecsSinceEpoch() / 1000.0 : 0;
    const TimeLeft left(qint64(std::max(end - settings_.serverTimestamp, 0.0)));
    const QString count
        = QString("%1天%2小时%3分%4秒").arg(left.days).arg(left.hours).arg(left.minutes).arg(left.seconds);
    textLabel_->setText(settings_.headText + count + settings_.tailText);
}
