#pragma once

#include "base/action.h"
#include "core/images/url_image_view.h"
#include "ui/scrolling/scroll_view.h"

// Remote pictures edge to edge, in a row that scrolls freely.
class VLImageScrollView : public ui::View, public VLURLImageViewDelegate {
public:
    using Tapped = Action<int /*index*/, const ui::Image &>; // No picture, if it has yet to arrive.

    explicit VLImageScrollView(QRectF frame, Tapped tapped = {});

    // These two count from the next refresh.
    void setImageSize(QSizeF size) { imageSize_ = size; } // Spare. At first squares as high as the view.
    void setBSelectEffect(bool darkens) { bSelectEffect_ = darkens; }

    void refreshImagesForURLs(const QStringList &urls);
    ui::ScrollView &scrollView() const { return *scrollView_; }

private:
    void vlURLImageViewDidTap(VLURLImageView &view, QPointF, const ui::Image &image) override;

    const Tapped tapped_;
    const Ref<ui::ScrollView> scrollView_ = make<ui::ScrollView>(bounds());
    QSizeF imageSize_ { height(), height() };
    bool bSelectEffect_ = false;
};
