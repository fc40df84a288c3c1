#include "cms/components/timer_label.h"

#include "kit/palette.h"

static constexpr qint64 Minute = 60;
static constexpr qint64 Hour = 60 * Minute;
static constexpr qint64 Day = 24 * Hour;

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
    for (const double x : { 21, 49 })
        addLabel(x, 6, ":", Navy);
}

void CMSTimerLabel::didChangeWindow()
{
    if (!isInWindow())
        return timer_.stop();
    refreshData();
    timer_.every(1, { this, &CMSTimerLabel::refreshData });
}

void CMSTimerLabel::refreshData()
{
    const qint64 millisecondsLeft = advanceDate_ * 1000 - target_->serverTime().toMSecsSinceEpoch();
    const qint64 seconds = std::max<qint64>(millisecondsLeft / 1000, 0);
    if (textLabel_)
        showWords(seconds);
    else
        showBoxes(seconds);
}

void CMSTimerLabel::showWords(qint64 seconds)
{
    constexpr QColor Scarlet(255, 30, 0);
    const std::pair<qint64, const char *> parts[] = { { seconds / Day, "天" }, { seconds % Day / Hour, "时" },
        { seconds % Hour / Minute, "分" }, { seconds % Minute, "秒" } };
    QList<VLStyleLabel::Run> runs;
    for (const auto &[count, unit] : parts) {
        runs.append({ QString::number(count), Scarlet, 16 });
        runs.append({ unit, Palette::mid, 12 });
    }
    textLabel_->setTextParams(runs);
}

void CMSTimerLabel::showBoxes(qint64 seconds)
{
    const qint64 parts[] = { seconds / Hour, seconds % Hour / Minute, seconds % Minute };
    for (qsizetype place = 0; place < digits_.size(); ++place) {
        const qint64 part = parts[place / 2];
        digits_[place]->setText(QString::number(place % 2 == 0 ? part / 10 : part % 10));
    }
}
