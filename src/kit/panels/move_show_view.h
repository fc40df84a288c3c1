#pragma once

#include "base/action.h"
#include "kit/overlays/overlay.h"

namespace ui {
class PanGesture;
}

class VLMoveShowView;

enum class SlideEdge { Top = 0, Bottom = 1, Left = 2, Right = 3 };

// Posted when a tap beside a panel closes it.
inline constexpr char MoveShowViewDidClose[] = "lib notification vlmoveshowview did close";

struct VLMoveShowDelegate {
    virtual ~VLMoveShowDelegate() = default;
    virtual void vlMoveShowViewWillShow(VLMoveShowView &) {}
    virtual void vlMoveShowViewDidShow(VLMoveShowView &) {} // Also when it has slid back after a drag.
    virtual void vlMoveShowViewWillClose(VLMoveShowView &) {}
    virtual void vlMoveShowViewDidClose(VLMoveShowView &) {} // It has left the window, and has let go of its content.
    virtual void vlMoveShowViewChangeShowPercent(VLMoveShowView &, double /*share*/) {} // 0 is hidden, 1 shown.
};

// A white canvas that slides in from an edge. A tap beside it closes it, and at the right edge so does a drag.
// Screens get one through VLSlideLayer.
class VLMoveShowView : public Overlay {
public:
    VLMoveShowView(QRectF frame, SlideEdge edge, const Ref<ui::View> &content);

    ui::View &canvasView() const { return *canvas_; }
    ui::View &contentView() const { return *content_; }
    void setContentView(const Ref<ui::View> &content); // It decides how far the canvas reaches in, and fills it.

    void setDelegate(Weak<VLMoveShowDelegate> delegate) { delegate_ = std::move(delegate); }
    void setLockBlank(bool locks) { lockBlank_ = locks; } // Neither a tap nor a drag closes it.
    void setPanEnabled(bool enabled) { panEnabled_ = enabled; }
    void setUseBackGround(bool dims) { dimming_->setHidden(!dims); }

    void callInWindow();
    void close();

private:
    QRectF shownRect() const;
    QRectF hiddenRect() const;
    void slideIn();
    void didClose();
    void didTap(QPointF point) override;
    void didPan(ui::PanGesture &pan);
    bool closesAtSpeed(double speed) const;
    void handleShowPercent(double share);

    const SlideEdge edge_;
    const Ref<ui::View> dimming_ = make<ui::View>(bounds());
    const Ref<ui::View> canvas_ = make<ui::View>();
    Ref<ui::View> content_;
    QSizeF contentSize_;
    Weak<VLMoveShowDelegate> delegate_;
    bool isOpen_ = false; // From callInWindow() until close().
    bool lockBlank_ = false;
    bool panEnabled_ = true;
};
