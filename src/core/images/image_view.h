#pragma once

#include "ui/views/image_view.h"

struct ImageLoading;

// The remote picture of a row or a tile. It shows only what it was given last, whenever earlier downloads end.
class VLImageView : public ui::ImageView {
public:
    using ImageView::ImageView;

    // An address whose last part names a picture of the program shows that one, without a download.
    void setImageURL(const QString &url);
    void setImageURLWithIndicator(const QString &url); // With a spinner until it comes.

    void setCategoryImagePath(const QString &url); // Always downloads, behind the categories' placeholder.
    void downloadImage(const QString &url); // Spare. Always downloads.
    const QString &imgSrc() const { return imgSrc_; } // The address last asked for.

    void setImage(const ui::Image &image) override; // Also ends a download: set placeholders before the address.
    void setAnimatedUpdate(bool fades) { animatedUpdate_ = fades; } // Each new picture fades in.
    // Spare. Removed at the next setImage().
    void setDefaultImage(const Ref<ui::View> &cover) { defaultImage_ = cover; }

private:
    void load(const QString &url, const ImageLoading &loading);
    bool showOwnPicture(const QString &url);

    QString imgSrc_;
    Weak<ui::View> defaultImage_;
    bool animatedUpdate_ = false;
};
