#pragma once

#include "ui/touch/gesture.h"
#include "ui/views/animation.h"
#include "ui/views/view.h"

// The body of a row that slides to the left and uncovers a strip of buttons.
class VLCellSwipedContainer : public ui::View, public ui::GestureDelegate {
public:
    explicit VLCellSwipedContainer(QRectF frame = {});

    Ref<View> contentView() const { return contentView_; }
    void setContentView(const Ref<View> &view); // Fills the container.
    Ref<View> bottomView() const { return bottomView_; }
    void setBottomView(const Ref<View> &view); // Its width says how far the container opens.
    void setSwipedEnable(bool enabled) { swipedEnable_ = enabled; }

    bool editing() const { return editing_; } // It is open.
    void setContainerEditing(bool editing, ui::Animated animated); // Tells nobody.
    void onSwiped(Action<bool> swiped) { swiped_ = std::move(swiped); } // After each swipe, with editing().

private:
    bool gestureShouldBegin(ui::Gesture &) override;
    void handlePan(ui::PanGesture &pan);
    void follow(double step);
    void settle(double velocity);
    void slide(bool opens, double seconds);
    double openX() const { return bottomView_ ? -bottomView_->width() : 0; }

    const Ref<View> topContainer_ = make<View>(bounds());
    const Ref<ui::PanGesture> pan_;
    Ref<View> contentView_;
    Ref<View> bottomView_;
    Action<bool> swiped_;
    double lastX_ = 0;
    bool swipedEnable_ = true;
    bool editing_ = false;
};
