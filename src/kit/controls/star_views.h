#pragma once

#include "ui/controls/control.h"
#include "ui/views/image_view.h"

struct StarImages {
    ui::Image highlighted; // Its size is that of every star.
    ui::Image normal;
    ui::Image half = {}; // Without it, half a star shows as an empty one.
};

// A rating of 0 to 5 in stars of the caller's choice. If told to, it lets the customer set it, and says Changed.
class VLStarView : public ui::Control {
public:
    // It takes the width of its stars and, if the frame has no height, theirs.
    VLStarView(QRectF frame, const StarImages &images, double starPoint = 0, double flagWidth = 4);

    double starPoint() const { return starPoint_; }
    void setStarPoint(double rating); // A fraction up to 0.5 shows as half a star, a larger one as a whole.
    void setTouchChangePoint(bool changes) { setInteractive(changes); }

private:
    ui::Painting painting() const override;
    void paint(QPainter &painter, QSizeF size) override;
    void touchBegan(const ui::Touch &touch) override { rateAt(touch); }
    void touchMoved(const ui::Touch &touch) override { rateAt(touch); }
    void rateAt(const ui::Touch &touch);

    const StarImages images_;
    const double flagWidth_; // The gap between two stars.
    double starPoint_ = 0;
};

// The small stars of list rows.
class StarsView : public VLStarView {
public:
    explicit StarsView(QRectF frame = {});

    QSizeF setImages(int fullStars, bool hasHalfStar); // Gives the size that the stars take.
};

namespace UIFactory {

enum class Score { HighIsGood, LowIsGood };
Ref<ui::ImageView> starViewForScore(double score, Score reading = Score::HighIsGood); // Five small stars, whole ones.

}
