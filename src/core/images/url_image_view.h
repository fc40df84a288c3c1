#pragma once

#include "ui/views/image_view.h"

namespace ui {
class Button;
class Spinner;
}

class VLURLImageView;

struct VLURLImageViewDelegate {
    virtual ~VLURLImageViewDelegate() = default;

    virtual void vlURLImageViewDidLoad(VLURLImageView &, const ui::Image &) {}
    virtual void vlURLImageViewDidTap(VLURLImageView &, QPointF /*point*/, const ui::Image &) {}
    virtual void vlURLImageViewDidTouchBegain(VLURLImageView &) {}
    virtual void vlURLImageViewDidTouchEnd(VLURLImageView &) {} // Before the tap; not after a cancelled touch.
};

// The remote picture of a banner, or any other that can be tapped. It keeps its touches from the views around it.
class VLURLImageView : public ui::ImageView {
public:
    explicit VLURLImageView(QRectF frame = {});
    ~VLURLImageView() override;

    // One that takes no touches, and shows `first` and a spinner until its picture comes.
    static Ref<VLURLImageView> imageWithFrame(QRectF frame, const QString &url = {}, const ui::Image &first = {});

    void startLoading(const QString &url); // The old picture goes at once.
    void updateLayer(const ui::Image &image);
    ui::Image photo() const { return image(); }

    void setDelegate(Weak<VLURLImageViewDelegate> delegate) { delegate_ = std::move(delegate); }
    void setBShowSpinner(bool shows) { bShowSpinner_ = shows; } // From the next load on.
    void setBRoundRect(bool rounds) { bRoundRect_ = rounds; } // From the next picture on.
    void setBSelectEffect(bool darkens); // While pressed. Then the delegate hears only of taps, all at 0, 0.

    // For the owner, who gets this view back with each tap.
    const QString &tagString() const { return tagString_; }
    void setTagString(const QString &tag) { tagString_ = tag; }
    const QString &linkURL() const { return linkURL_; }
    void setLinkURL(const QString &link) { linkURL_ = link; }

protected:
    void load(QString url, const ui::Image &placeholder);

    void touchBegan(const ui::Touch &touch) override;
    void touchMoved(const ui::Touch &) override {}
    void touchEnded(const ui::Touch &touch) override;

private:
    void didLoad(const ui::Image &image);
    void tapActionAtPoint(QPointF point);

    const Ref<ui::Spinner> spinner_;
    Ref<ui::Button> selectOverlay_;
    Weak<VLURLImageViewDelegate> delegate_;
    QString tagString_;
    QString linkURL_;
    bool bShowSpinner_ = false;
    bool bRoundRect_ = false;
};
