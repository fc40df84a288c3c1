#pragma once

#include "base/clock.h"
#include "ui/views/view.h"

// Shows one of several lines, the last one first. From time to time the next slides in and pushes it out.
class SlidingLines : public ui::View {
public:
    // Each line has the frame in which it shows. It comes and goes by `travel`.
    SlidingLines(QRectF frame, const QList<Ref<View>> &lines, QPointF travel, double seconds);

    qsizetype shownIndex() const { return shownIndex_; } // Changes at the end of a slide. -1 without lines.
    void setRunsWhileDragging(bool runs) { timer_.setRunsWhileDragging(runs); }

private:
    void slide();

    const QList<Ref<View>> lines_;
    const QPointF travel_;
    qsizetype shownIndex_;
    Timer timer_;
};
