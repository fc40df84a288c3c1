#pragma once

#include "base/action.h"
#include "core/images/url_image_view.h"

// A picture, own or remote, that tells its owner when a touch on it ends, wherever that is.
class VLClickImageView : public VLURLImageView {
public:
    explicit VLClickImageView(QRectF frame = {}, int type = 0);

    // Shows `first` and a spinner until its picture comes.
    static Ref<VLClickImageView> imageWithFrame(
        QRectF frame, const QString &url, const ui::Image &first, const QString &bigImage = {});

    void addTarget(Action<VLClickImageView &> clicked) { clicked_ = std::move(clicked); } // Replaces the last one.

    // For the owner.
    int type() const { return type_; }
    void setType(int type) { type_ = type; } // Spare.
    const QString &img() const { return img_; } // The address of the large picture.
    void setImg(const QString &url) { img_ = url; }

private:
    void touchBegan(const ui::Touch &) override {}
    void touchEnded(const ui::Touch &) override;
    void touchCancelled() override {}

    int type_;
    QString img_;
    Action<VLClickImageView &> clicked_;
};
