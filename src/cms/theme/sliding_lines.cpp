/*
 * Adds all lines at once and hides all but the shown one. A timer starts each slide, and
 * shownIndex_ moves on only when the animation is done, so until then it names the outgoing line.
 */
#include "cms/theme/sliding_lines.h"

#include "ui/views/animation.h"

static constexpr double SlideSeconds = 0.5;

SlidingLines::SlidingLines(QRectF frame, const QList<Ref<View>> &lines, QPointF travel, double seconds)
    : View(frame)
    , lines_(lines)
    , travel_(travel)
    , shownIndex_(lines.size() - 1)
{
    setClips(true);
    setInteractive(false);
    for (const Ref<View> &line : lines_)
        add(line).setHidden(line != lines_.last());
    // A single line has nowhere to go, and without lines slide() would divide by zero.
    if (lines_.size() > 1)
        timer_.every(seconds, { this, &SlidingLines::slide });
}

void SlidingLines::slide()
{
    if (!isShowing())
        return;
    // With three lines the first slide goes from 2 to (2 + 1) % 3 = 0.
    const qsizetype next = (shownIndex_ + 1) % lines_.size();
    View &outgoing = *lines_[shownIndex_];
    View &incoming = *lines_[next];
    // Put at its starting place before it is unhidden. This also clears the shift left from its
    // last exit.
    incoming.setTransform({ .shift = -travel_ });
    incoming.setHidden(false);

    const auto move = [&] {
        incoming.setTransform({});
        outgoing.setTransform({ .shift = travel_ });
    };
    const auto didMove = [this, next] { lines_[std::exchange(shownIndex_, next)]->setHidden(true); };
    ui::animate(SlideSeconds, move, { .done = { this, didMove } });
}
