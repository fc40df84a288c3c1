#pragma once

#include "ui/views/view.h"

namespace ui {

// Shows a picture. Takes no touches until told to.
class ImageView : public View {
public:
    enum Fit {
        Stretch,
        Whole, // As large as fits, in its own proportions.
        Center, // In its own size, even if that sticks out.
        Fill, // Covers the view in its own proportions; the rest is cut off.
    };

    explicit ImageView(QRectF frame = {}, const Image &image = {}); // Without a size it takes the picture's.

    Image image() const { return image_; }
    virtual void setImage(const Image &image); // Every change comes through here.
    Image highlightedImage() const { return highlightedImage_; }
    void setHighlightedImage(const Image &image);
    bool isHighlighted() const { return isHighlighted_; }
    void setHighlighted(bool highlighted); // Shows only if it has a picture for that.
    Fit fit() const { return fit_; }
    void setFit(Fit fit);

    QRectF imageFrame() const; // Where the picture lies inside the bounds.

protected:
    // Views that look alike share a picture: a subclass that draws more adds what decides that to the key.
    Painting painting() const override;
    void paint(QPainter &painter, QSizeF size) override;
    void didResize(QSizeF oldSize) override;

private:
    const Image &shownImage() const { return isHighlighted_ && highlightedImage_ ? highlightedImage_ : image_; }
    QRectF imageFrameIn(QSizeF size) const;

    Image image_;
    Image highlightedImage_;
    Fit fit_ = Stretch;
    bool isHighlighted_ = false;
};

}
