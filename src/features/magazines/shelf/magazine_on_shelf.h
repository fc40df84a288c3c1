#pragma once

#include "base/clock.h"
#include "ui/views/image_view.h"

// The book that stands in for an issue while it opens and closes. Its cover turns about the left edge while all grows
// to the height of the screen. The middle of that edge lies at this view's top left corner.
class MagazineOnShelf : public ui::View {
public:
    static constexpr double Seconds = 1;

    MagazineOnShelf(QRectF frame, const ui::Image &cover);

    void loadCoverAndInsideContentWithIssueName(const QString &date); // The two halves of the first page.
    void startFlipRightToLeft() { flip(Side::Inside); }
    void startFlipLeftToRight() { flip(Side::Cover); }

private:
    enum class Side { Cover, Inside };

    Ref<ui::ImageView> addLayer(QColor color);
    void flip(Side to);
    void pose(Side side);
    void showSide(Side side);

    // From back to front.
    const Ref<ui::ImageView> backCover_, backShadow_, frontCover_, frontShadow_, insideLeft_, insideShadow_;
    Timer halfway_;
};
