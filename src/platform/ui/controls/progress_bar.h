#pragma once

#include "ui/views/animation.h"
#include "ui/views/view.h"

namespace ui {

// A thin line that fills from the left. Its background is the empty part. Takes no touches.
class ProgressBar : public View {
public:
    static constexpr double Height = 2;

    explicit ProgressBar(QRectF frame = {});

    double progress() const { return progress_; }
    void setProgress(double progress, Animated animated = Animated::No); // Kept between 0 and 1.
    void setColor(QColor color) { fill_->setBackground(color); } // The tint at first.

private:
    void didResize(QSizeF) override { placeFill(); }
    void placeFill();

    const Ref<View> fill_ = make<View>();
    double progress_ = 0;
};

}
