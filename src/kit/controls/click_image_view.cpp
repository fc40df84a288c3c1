/*
 * Builds a picture view that carries a type and the address of a large picture for its owner, and
 * hands itself to the owner's action when touched.
 */
#include "kit/controls/click_image_view.h"

VLClickImageView::VLClickImageView(QRectF frame, int type)
    : VLURLImageView(frame)
    , type_(type)
{
}

// The type stays 0 here.
Ref<VLClickImageView> VLClickImageView::imageWithFrame(
    QRectF frame, const QString &url, const ui::Image &first, const QString &bigImage)
{
    const auto view = make<VLClickImageView>(frame);
    view->setBShowSpinner(true);
    view->setImg(bigImage);
    view->load(url.isEmpty() ? QString() : url, first); // Only a null address loads nothing.
    return view;
}

void VLClickImageView::touchEnded(const ui::Touch &)
{
    clicked_(*this);
}
