/*
 * Draws a scroll view's two bars and turns its offset into their position and length. A bar is
 * made when its direction first has a range. Between show() and fadeOut() the bars follow each
 * update(); after that, updates leave them alone so that the fade can finish.
 */
#include "ui/scrolling/parts/scroll_parts.h"

#include <cmath>

namespace ui {

namespace {

constexpr double Thickness = 2.5;
constexpr double Margin = 3;
constexpr double ShortestBar = 36;
constexpr double ShortestSqueezedBar = 7;
constexpr double FadeSeconds = 0.25;
constexpr double FadeDelay = 0.3;
const QColor BarColor(0, 0, 0, 90);

}

ScrollView::Indicators::Indicators(ScrollView &view)
    : view_(view)
{
}

void ScrollView::Indicators::setEnabled(bool enabled)
{
    isEnabled_ = enabled;
    if (!enabled)
        fadeOut();
}

void ScrollView::Indicators::show()
{
    areShown_ = isEnabled_;
    update();
}

void ScrollView::Indicators::fadeOut()
{
    // A repeated call must not start the fade again.
    if (!std::exchange(areShown_, false))
        return;
    for (const auto &bar : { across_, down_ }) {
        if (bar)
            animate(FadeSeconds, [&] { bar->setAlpha(0); }, { .delay = FadeDelay });
    }
}

void ScrollView::Indicators::update()
{
    if (!areShown_)
        return;
    withoutAnimation([this] {
        place(across_, Qt::Horizontal);
        place(down_, Qt::Vertical);
    });
}

void ScrollView::Indicators::place(Ref<View> &bar, Qt::Orientation direction)
{
    const ScrollAxis axis = view_.axis(direction);
    if (!axis.hasRange()) {
        if (bar)
            bar->setAlpha(0);
        return;
    }
    if (!bar) {
        bar = make<View>();
        bar->setBackground(BarColor);
        bar->setRadius(Thickness / 2);
        view_.addOrnament(bar, Ornament::OverBounds);
    }

    const double offset = along(direction, view_.contentOffset());
    const double range = axis.most - axis.least;
    const double track = axis.length - 2 * Margin;
    // The bar takes the share of the track that is visible of the content. With a length of 400
    // and a range of 600, the track is 394 and the bar 394 * 400 / 1000 = 157.6.
    const double natural = std::min(track, std::max(track * axis.length / (axis.length + range), ShortestBar));
    // Beyond an end the bar shrinks by the overshoot: 50 points too far leave 107.6, rounded to
    // 108.
    const double length = std::round(std::max(natural - std::abs(offset - axis.clamp(offset)), ShortestSqueezedBar));
    // Rounded to half points. Halfway through that range, with a length of 158, it starts at 3 +
    // 236 / 2 = 121.
    const double start = Margin + std::round((track - length) * (axis.clamp(offset) - axis.least) / range * 2) / 2;

    bar->setAlpha(1);
    if (direction == Qt::Vertical)
        bar->setFrame({ view_.width() - Margin - Thickness, start, Thickness, length });
    else
        bar->setFrame({ start, view_.height() - Margin - Thickness, length, Thickness });
}

}
