/*
 * Draws one of two images, placed by the fit. Setters ask for a repaint, painting() then describes
 * the result by a key, and paint() draws it in the size it is given.
 */
#include "ui/views/image_view.h"

#include <QHash>

#include <cmath>

namespace ui {

ImageView::ImageView(QRectF frame, const Image &image)
    : View(frame.isNull() ? QRectF(frame.topLeft(), image.size()) : frame)
    , image_(image)
{
    setInteractive(false);
}

void ImageView::setImage(const Image &image)
{
    if (std::exchange(image_, image) != image)
        requestPaint();
}

void ImageView::setHighlightedImage(const Image &image)
{
    highlightedImage_ = image;
    requestPaint();
}

void ImageView::setHighlighted(bool highlighted)
{
    // Without a highlighted image both states look the same, so nothing is repainted.
    if (std::exchange(isHighlighted_, highlighted) != highlighted && highlightedImage_)
        requestPaint();
}

void ImageView::setFit(Fit fit)
{
    fit_ = fit;
    requestPaint();
}

QRectF ImageView::imageFrame() const
{
    return imageFrameIn(size());
}

QRectF ImageView::imageFrameIn(QSizeF size) const
{
    // Whole and Fill start from the image's own size and scale it; Center keeps it.
    QRectF frame({}, fit_ == Stretch ? size : shownImage().size());
    if (shownImage() && (fit_ == Whole || fit_ == Fill))
        frame.setSize(frame.size().scaled(size, fit_ == Whole ? Qt::KeepAspectRatio : Qt::KeepAspectRatioByExpanding));
    frame.moveCenter({ size.width() / 2, size.height() / 2 });
    return frame;
}

Painting ImageView::painting() const
{
    if (!shownImage())
        return { .isBlank = true };
    // An image 100 by 40 centred in a view of 60 by 60 starts at x = -20, so the overhang is 20.
    const QPointF corner = fit_ == Center ? imageFrame().topLeft() : QPointF();
    return { .sharedKey = qHashMulti(0, shownImage().key(), int(fit_)),
        .overhang = std::ceil(std::max({ 0.0, -corner.x(), -corner.y() })) };
}

void ImageView::paint(QPainter &painter, QSizeF size)
{
    shownImage().draw(painter, imageFrameIn(size));
}

void ImageView::didResize(QSizeF)
{
    if (fit_ == Center)
        requestPaint(); // The overhang depends on the size.
}

}
