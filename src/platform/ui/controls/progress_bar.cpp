/*
 * Draws progress as a child view whose width is that share of the bar, placed again at each change
 * or resize.
 */
#include "ui/controls/progress_bar.h"

#include "ui/views/tint.h"

namespace ui {

static constexpr double FillSeconds = 0.25;

ProgressBar::ProgressBar(QRectF frame)
    : View(frame)
{
    setInteractive(false);
    setBackground(QColor(220, 220, 220));
    setColor(tint());
    addOrnament(fill_, Ornament::UnderSubviews);
    placeFill();
}

void ProgressBar::setProgress(double progress, Animated animated)
{
    progress_ = progress > 0 ? std::min(progress, 1.0) : 0; // Also for the result of 0 ÷ 0.
    // Only the frame is animated; progress() gives the new value at once.
    if (animated == Animated::Yes)
        animate(FillSeconds, [this] { placeFill(); }, { .curve = Curve::EaseOut });
    else
        placeFill();
}

void ProgressBar::placeFill()
{
    fill_->setFrame({ 0, 0, width() * progress_, height() });
}

}
