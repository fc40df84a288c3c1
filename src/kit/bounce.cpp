/*
 * Moves the view to its goal at once, then plays a list of positions over it that starts at the
 * old place and swings in on the goal.
 */
#include "kit/bounce.h"

#include "ui/views/animation.h"

#include <cmath>
#include <numbers>

namespace UIFactory {

// A swing that dies away to a hundredth, and crosses the goal once for each bounce.
static void playBounce(ui::View &view, ui::Property property, double from, double to, int bounces, double seconds)
{
    constexpr int Steps = 120;
    QList<double> values;
    for (int step = 0; step <= Steps; ++step) {
        const double time = double(step) / Steps;
        // Runs from 1 at the old place to 0 at the goal. With 2 bounces the cosine is zero at
        // times 0.2, 0.6 and 1: two crossings, then rest.
        const double swing = std::pow(0.01, time) * std::cos((bounces + 0.5) * std::numbers::pi * time);
        values.append(to + (from - to) * swing);
    }
    ui::play(view, "bounce", { .property = property, .values = values, .seconds = seconds });
}

void setVerticalBounceFor(ui::View &view, double toY, int bounces, double seconds)
{
    // Read before the move, which overwrites it.
    const QPointF from = view.position();
    view.setPosition({ from.x(), toY });
    playBounce(view, ui::Property::Y, from.y(), toY, bounces, seconds);
}

void setHorizonBounceFor(ui::View &view, double toX, int bounces, double seconds)
{
    const QPointF from = view.position();
    view.setPosition({ toX, from.y() });
    playBounce(view, ui::Property::X, from.x(), toX, bounces, seconds);
}

}
