#pragma once

#include "kit/overlays/overlay.h"
#include "ui/controls/spinner.h"
#include "ui/views/image_view.h"

// One picture on black, over the whole window. It grows out of its thumbnail, and a tap sends it back there.
class VLPhotoView : public Overlay {
public:
    enum class Indicator { No, Yes }; // A spinner until the picture comes.

    // The thumbnail's rectangle counts in the window.
    static void showImageWithUrl(const QString &url, Indicator indicator, QRectF fromRect);
    static void showImage(const ui::Image &image, QRectF fromRect);

    explicit VLPhotoView(QRectF fromRect);

private:
    void grow();
    void shrink();
    void didTap(QPointF) override { shrink(); }

    const QRectF originalRect_;
    const Ref<ui::ImageView> imageView_ = make<ui::ImageView>(bounds());
    const Ref<ui::Spinner> indicator_ = make<ui::Spinner>(bounds(), ui::Spinner::LargeWhite);
};
