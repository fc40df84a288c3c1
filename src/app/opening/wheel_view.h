#pragma once

#include "ui/controls/button.h"
#include "ui/touch/finger.h"
#include "ui/views/image_view.h"

namespace ui {
class PanGesture;
}

// The intro: four pages on a wheel, a quarter turn apart. Any swipe turns it by one page, and so does a burst of the
// mouse's wheel. The last has the way out.
class VLWheelView : public ui::View, public ui::Finger::WheelTarget {
public:
    VLWheelView(QRectF frame, Action<> finished);

    int currentIndex() const { return index_; }

private:
    void prepareBlur();
    void didPan(ui::PanGesture &pan);
    bool takesWheel(QPointF) const override { return true; }
    void wheelDidTurn(QPointF inWindow, QPointF distance, ui::Finger::Wheel kind) override;
    void showTurn(int towards, double share); // On the way from the current page to that one.
    void turnTo(int index);
    void didTurn(bool finished);
    void setExitAlpha(double alpha);

    static constexpr QRectF Ground { 0, 0, 320, 568 };
    static constexpr double Radius = 610.25;

    const Ref<ui::ImageView> background_ = make<ui::ImageView>(Ground);
    const Ref<ui::ImageView> blur_ = make<ui::ImageView>(Ground);
    const Ref<ui::ImageView> mask_ = make<ui::ImageView>(Ground);
    const Ref<ui::View> circle_ = make<ui::View>(QRectF(334, 334, 551, 551));
    const Ref<ui::ImageView> wheel_ = make<ui::ImageView>(QRectF(0, 0, 2 * Radius, 2 * Radius), "VLIntroWheel");
    const Ref<ui::ImageView> enterPicture_ = make<ui::ImageView>(QRectF(0, height() - 77, 320, 85), "VLIntroEnter");
    const Ref<ui::Button> skipButton_ = make<ui::Button>(QRectF(200, height() - 58, 90, 50));
    QList<ui::Image> blurArr_;
    int index_ = 0;
    double lastWheelStep_ = -1;
};
