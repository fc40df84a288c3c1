#pragma once

#include "cms/target.h"
#include "cms/templates/component.h"
#include "core/images/url_image_view.h"
#include "kit/controls/brand_view.h"

// A picture at the top of a page that is higher than its place: pulling the page down reveals the rest.
class CMSBrandView : public ui::View, public VLURLImageViewDelegate {
public:
    using Position = BrandBand::Position;

    CMSBrandView(QRectF frame, Position position, const QString &linkURL, Weak<CMSTarget> target);

    void show(const CMSComponent::Picture &picture);
    void fixBrandPosition(double pulled); // How far the page is pulled down.

private:
    void setBrand(const ui::Image &image);
    void vlURLImageViewDidLoad(VLURLImageView &, const ui::Image &image) override { setBrand(image); }
    void vlURLImageViewDidTap(VLURLImageView &, QPointF, const ui::Image &) override;

    const Ref<VLURLImageView> brandView_ = make<VLURLImageView>(bounds());
    const double restHeight_;
    const Position position_;
    const Weak<CMSTarget> target_;
};
