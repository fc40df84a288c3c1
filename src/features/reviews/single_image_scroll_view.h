#pragma once

#include "ui/scrolling/scroll_view.h"
#include "ui/views/image_view.h"

// One page of the picture viewer: a picture in the middle, which a double tap or a pinch enlarges.
class SingleImageScrollView : public ui::View, public ui::ScrollDelegate {
public:
    static constexpr double Margin = 10; // Left and right: shows between two pages while they move.

    SingleImageScrollView(QSizeF size, const QString &url, const ui::Image &placeholder);

    const ui::Image &picture() const { return picture_; } // None until it has arrived.
    void toggleZoom(QPointF point);
    void resetZoom() { scrollView_->setZoom(1); }

private:
    void pictureDidLoad(const ui::Image &picture);
    View *viewForZooming(ui::ScrollView &) override { return imageView_.get(); }
    void didZoom(ui::ScrollView &) override { centrePicture(); }
    void centrePicture();

    const Ref<ui::ScrollView> scrollView_;
    const Ref<ui::ImageView> imageView_;
    ui::Image picture_;
};
