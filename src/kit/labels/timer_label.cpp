/*
 * Splits a span of seconds into days, hours, minutes and seconds, and keeps a label showing what
 * is left until a date. The first display starts a repeating timer, and each tick reckons the rest
 * anew from the clock instead of counting down, so a late tick adds no error.
 */
#include "kit/labels/timer_label.h"

TimeLeft::TimeLeft(qint64 totalSeconds)
{
    const qint64 left = std::max<qint64>(totalSeconds, 0);
    // 93784 seconds give 1 day, 2 hours, 3 minutes and 4 seconds.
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
    // A duration of 0 or less starts no timer, and a further display doesn't start a second one.
    if (!timer_.isActive() && settings_.timerDuration > 0)
        timer_.every(settings_.timerDuration, { this, &VLTimerLabel::refreshText });
}

void VLTimerLabel::refreshText()
{
    // Made once, at the first refresh, so a later change of serverTimestamp has no effect.
    if (!clock_)
        clock_ = settings_.serverTimestamp > 0 ? ServerClock(settings_.serverTimestamp) : ServerClock();
    const QDateTime &end = settings_.advanceDate;
    const TimeLeft left(clock_->secondsUntil(end.isValid() ? end.toSecsSinceEpoch() : 0)); // No date is long past.
    const QString count
        = QString("%1天%2小时%3分%4秒").arg(left.days).arg(left.hours).arg(left.minutes).arg(left.seconds);
    textLabel_->setText(settings_.headText + count + settings_.tailText);
}
