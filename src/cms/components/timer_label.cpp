/*
 * Shows the time left until a fixed moment, as words or as digit boxes. Entering a window
 * refreshes the display at once and starts a one-second timer; leaving it stops the timer. Each
 * refresh works out the time anew from the target's server time, so missed ticks add no error.
 */
#include "cms/components/timer_label.h"

#include "kit/palette.h"

CMSTimerLabel::CMSTimerLabel(QRectF frame, Style style, qint64 advanceDate, Weak<CMSTarget> target)
    : View(frame)
    , advanceDate_(std::clamp<qint64>(advanceDate, 0, std::numeric_limits<quint32>::max()))
    , target_(std::move(target))
{
    setInteractive(false);
    timer_.setRunsWhileDragging(true);
    if (style == Style::Words)
        add(textLabel_ = make<VLStyleLabel>(bounds(), Qt::AlignHCenter));
    else if (style == Style::Boxes)
        addBoxes();
}

void CMSTimerLabel::addBoxes()
{
    constexpr QColor Navy(37, 67, 87);
    const auto addLabel = [this](double x, double width, const QString &text, QColor color) -> ui::Label & {
        ui::Label &label = add(make<ui::Label>(QRectF(x, 0, width, 16), text, 14, color));
        label.setAlignment(Qt::AlignHCenter);
        label.setLineBreak(ui::LineBreak::Clip);
        return label;
    };
    for (const double x : { 0, 11, 28, 39, 56, 67 }) {
        digits_.append(&addLabel(x, 10, "0", Palette::white));
        digits_.last()->setBackground(Navy);
    }
    // Kept out of digits_, which showBoxes() fills by position.
    for (const double x : { 21, 49 })
        addLabel(x, 6, ":", Navy);
}

void CMSTimerLabel::didChangeWindow()
{
    if (!isInWindow())
        return timer_.stop();
    // Without this the boxes would show zeros until the first tick.
    refreshData();
    timer_.every(1, { this, &CMSTimerLabel::refreshData });
}

void CMSTimerLabel::refreshData()
{
    const qint64 millisecondsLeft = advanceDate_ * 1000 - target_->serverTime().toMSecsSinceEpoch();
    const TimeLeft left(millisecondsLeft / 1000);
    if (textLabel_)
        showWords(left);
    else
        showBoxes(left);
}

void CMSTimerLabel::showWords(const TimeLeft &left)
{
    constexpr QColor Scarlet(255, 30, 0);
    const std::pair<qint64, const char *> parts[]
        = { { left.days, "天" }, { left.hours, "时" }, { left.minutes, "分" }, { left.seconds, "秒" } };
    QList<VLStyleLabel::Run> runs;
    for (const auto &[count, unit] : parts) {
        runs.append({ QString::number(count), Scarlet, 16 });
        runs.append({ unit, Palette::mid, 12 });
    }
    textLabel_->setTextParams(runs);
}

void CMSTimerLabel::showBoxes(const TimeLeft &left)
{
    const qint64 parts[] = { left.totalHours(), left.minutes, left.seconds };
    for (qsizetype place = 0; place < digits_.size(); ++place) {
        // Two boxes share a part: with 25 hours left, place 0 shows 2 and place 1 shows 5.
        const qint64 part = parts[place / 2];
        digits_[place]->setText(QString::number(place % 2 == 0 ? part / 10 : part % 10));
    }
}
