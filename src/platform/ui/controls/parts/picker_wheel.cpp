/*
 * Shows a scrolling column of titles with a few labels that are used again and again. The scroll
 * offset divided by the row height is the row in the middle. Drags, glides, wheel turns and taps
 * all end in choose(), which scrolls to the row and reports it if it is new; select() does the
 * same silently. place() must give the size and row height before rows can be seen.
 */
#include "ui/controls/parts/picker_wheel.h"

#include "base/clock.h"

namespace ui {

static constexpr double MiddleFontSize = 17;
static constexpr double OuterFontSize = 15;
static constexpr double LeastFontSize = 11;
static constexpr double Padding = 4;
static constexpr double CatchSpeed = 150; // Points per second.

// Rows pale with their distance from the middle, counted in rows.
static double alphaAt(double distance)
{
    // Both parts meet at 0.5 for a distance of 1. Two rows away gives 0.25, three or more give 0.
    return distance < 1 ? 1 - distance / 2 : std::max(0.0, 0.75 - distance / 4);
}

static double fittingFontSize(const QString &title, double wanted, double width)
{
    const double needed = graphics::textSize(title, wanted).width();
    // A title that needs 120 at size 17 but has 100 gets floor(14.17) = 14. It never goes below
    // 11, even if the title is still too wide.
    return needed <= width ? wanted : std::max(LeastFontSize, std::floor(wanted * width / needed));
}

PickerWheel::PickerWheel(Action<int> didChoose)
    : didChoose_(didChoose)
{
    setDelegate(this);
    setIndicators(false);
    setAlwaysBounces(Qt::Vertical);
    addTap(*this, { this, &PickerWheel::didTap });
}

void PickerWheel::place(QRectF newFrame, double rowHeight)
{
    // Picker places its wheels at every layout, and going on would rebuild the labels each time.
    if (newFrame == frame() && rowHeight == rowHeight_)
        return;
    rowHeight_ = rowHeight;
    setFrame(newFrame);
    removeSubviews();
    labels_.clear();
    // One more than fits, as rows are cut at both edges: 216 / 40 + 1 = 6.4 gives 7 labels.
    while (labels_.size() < height() / rowHeight + 1) {
        labels_.append(make<Label>(QRectF(), "", OuterFontSize, QColor(50, 50, 50)));
        add(labels_.last()).setAlignment(Qt::AlignCenter);
    }
    refill();
}

void PickerWheel::setTitles(const QStringList &titles)
{
    titles_ = titles;
    refill();
}

void PickerWheel::select(int row, Animated animated)
{
    // The order of the bounds matters: with no titles the upper one is −1 and wins, which marks an
    // empty wheel.
    selected_ = std::min<int>(std::max(row, 0), titles_.size() - 1);
    setContentOffset({ 0, std::max(selected_, 0) * rowHeight_ }, animated);
}

// A glide creeps on for a second or two, while a customer already takes the middle row for chosen.
void PickerWheel::didScroll(ScrollView &)
{
    showRows();
    const double distance = std::abs(contentOffset().y() - std::exchange(lastOffset_, contentOffset().y()));
    const double seconds = Clock::now() - std::exchange(lastMoveTime_, Clock::now());
    // At 60 moves a second, a glide of less than 2.5 points per move is caught and brought to the
    // nearest row.
    if (isDecelerating() && distance < CatchSpeed * seconds)
        choose(rowInMiddle());
}

void PickerWheel::didEndDragging(ScrollView &, bool willDecelerate)
{
    if (!willDecelerate)
        choose(rowInMiddle());
}

// A notch is one row, or some rows could not be reached.
void PickerWheel::wheelDidTurn(QPointF, QPointF distance, Finger::Wheel kind)
{
    wheelRows_ -= kind == Finger::Wheel::Notched ? qBound(-1.0, distance.y(), 1.0) : distance.y() / rowHeight_;
    const int rows = int(wheelRows_);
    // The fraction is kept for the next turn. A touchpad distance of 60 with rows of 40 gives
    // −1.5: one row back now, −0.5 left over.
    wheelRows_ -= rows;
    if (rows != 0)
        choose(selected_ + rows);
}

void PickerWheel::didTap(TapGesture &tap)
{
    // Row 0 has its middle at half the height, so with height 216 and rows of 40 a tap at y 190
    // means 82 / 40, row 2.
    const int row = qRound((tap.in(*this).y() - height() / 2) / rowHeight_);
    if (row >= 0 && row < titles_.size())
        choose(row);
}

int PickerWheel::rowInMiddle() const
{
    return qRound(contentOffset().y() / rowHeight_);
}

void PickerWheel::choose(int row)
{
    const int before = selected_;
    select(row, Animated::Yes);
    if (selected_ != before)
        didChoose_(selected_);
}

void PickerWheel::refill()
{
    // Leaves just enough to scroll that the last row can reach the middle: 5 rows of 40 give
    // offsets from 0 to 160.
    setContentSize({ width(), height() + std::max<int>(titles_.size() - 1, 0) * rowHeight_ });
    select(selected_, Animated::No);
    showRows();
}

void PickerWheel::showRows()
{
    const int first = std::max(0, qRound((contentOffset().y() - height() / 2) / rowHeight_));
    // A label that takes over a far row has to jump there, not slide across the wheel.
    withoutAnimation([&] {
        for (int row = first; row < first + labels_.size(); ++row)
            showRow(*labels_[row % labels_.size()], row);
    });
}

void PickerWheel::showRow(Label &label, int row)
{
    const double distance = std::abs(row - contentOffset().y() / rowHeight_);
    // Beyond the last title this is empty, so spare labels show nothing.
    const QString title = titles_.value(row);
    label.setFrame({ Padding, (height() - rowHeight_) / 2 + row * rowHeight_, width() - 2 * Padding, rowHeight_ });
    label.setText(title);
    label.setFont(fittingFontSize(title, distance < 0.5 ? MiddleFontSize : OuterFontSize, label.width()));
    label.setAlpha(alphaAt(distance));
}

}
