#include "kit/controls/star_views.h"

#include <algorithm>
#include <cmath>

static constexpr int StarCount = 5;

// A score that is no number counts as none.
static double withinScale(double rating)
{
    return rating > 0 ? std::min<double>(rating, StarCount) : 0;
}

static int halvesShownFor(double rating)
{
    return int(std::ceil(rating * 2));
}

VLStarView::VLStarView(QRectF frame, const StarImages &images, double starPoint, double flagWidth)
    : Control(frame)
    , images_(images)
    , flagWidth_(flagWidth)
    , starPoint_(withinScale(starPoint))
{
    const QSizeF star = images.highlighted.size();
    setSize({ StarCount * star.width() + (StarCount - 1) * flagWidth, height() > 0 ? height() : star.height() });
    setInteractive(false);
}

void VLStarView::setStarPoint(double rating)
{
    starPoint_ = withinScale(rating);
    requestPaint();
}

ui::Painting VLStarView::painting() const
{
    return { .sharedKey = qHashMulti(0, images_.highlighted.key(), images_.normal.key(), images_.half.key(), flagWidth_,
                 halvesShownFor(starPoint_)) };
}

void VLStarView::paint(QPainter &painter, QSizeF size)
{
    const QSizeF star = images_.highlighted.size();
    const ui::Image &half = images_.half ? images_.half : images_.normal;
    for (int place = 0; place < StarCount; ++place) {
        const int halves = halvesShownFor(starPoint_) - 2 * place;
        const ui::Image &image = halves > 1 ? images_.highlighted : halves == 1 ? half : images_.normal;
        const QPointF corner(place * (star.width() + flagWidth_), (size.height() - star.height()) / 2);
        image.draw(painter, { corner, star });
    }
}

void VLStarView::rateAt(const ui::Touch &touch)
{
    constexpr double Lead = 0.7; // A star lights up once the finger has covered the first 0.3 of it.
    const double rating = withinScale(std::trunc(touch.in(*this).x() / width() * StarCount + Lead));
    if (rating == starPoint_)
        return;
    setStarPoint(rating);
    send(ui::Changed);
}

StarsView::StarsView(QRectF frame)
    : VLStarView(frame, { .highlighted = "ping-1", .normal = "pingh-3", .half = "pinh-2" }, 0, 0)
{
}

QSizeF StarsView::setImages(int fullStars, bool hasHalfStar)
{
    setStarPoint(std::max(fullStars, 0) + (hasHalfStar ? 0.5 : 0));
    return { 60, 12 };
}

namespace UIFactory {

Ref<ui::ImageView> starViewForScore(double score, Score reading)
{
    constexpr int Stars = 5;
    const double earned = reading == Score::HighIsGood ? score : Stars + 1 - score;
    const auto draw = [earned](QPainter &painter, QSizeF) {
        for (int star = 0; star < Stars; ++star)
            ui::Image(earned >= star + 1 ? "colorStar" : "grayStar").draw(painter, QRectF(15 * star, 0, 10, 10));
    };
    return make<ui::ImageView>(QRectF(), ui::Image::drawn({ 75, 10 }, draw));
}

}
