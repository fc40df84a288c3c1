#pragma once

#include "base/action.h"
#include "core/images/url_image_view.h"

// The rules of a picture that is higher than the band in which it shows.
namespace BrandBand {

enum class Position { Top = 0, Middle = 1, Bottom = 2 }; // The part of the picture that shows at rest.

QRectF frameFor(QRectF band, const ui::Image &picture); // As wide as the band. It grows upwards.
double pictureTop(Position position, double hiddenHeight); // Inside that frame.

}

// A picture at the top of a scroll view. Pulling that down reveals more of it, and stops at the picture's own height.
class VLBrandView : public ui::View, public VLURLImageViewDelegate {
public:
    VLBrandView(QRectF frame, BrandBand::Position position, Action<> tapped = {});

    void setBrandURL(const QString &url); // Spare.
    void setBrand(const ui::Image &image); // None: as at first.
    VLURLImageView &brandView() const { return *brandView_; }

private:
    void adjustBrandPosition(double visibleHeight);
    void superviewDidScroll() override;
    void vlURLImageViewDidLoad(VLURLImageView &, const ui::Image &image) override { setBrand(image); }
    void vlURLImageViewDidTap(VLURLImageView &, QPointF, const ui::Image &) override { tapped_(); }

    const QRectF initRect_;
    const BrandBand::Position position_;
    const Action<> tapped_;
    const Ref<VLURLImageView> brandView_ = make<VLURLImageView>(bounds());
};
