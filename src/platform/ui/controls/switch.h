#pragma once

#include "ui/controls/control.h"

namespace ui {

// On or off. A tap throws it, and says Changed.
class Switch : public Control {
public:
    explicit Switch(QPointF place = {}); // 79×27 points; the track lies at the right end.

    bool isOn() const { return isOn_; }
    void setOn(bool on);

protected:
    void didTap(QPointF point) override;
    void stateDidChange() override;

private:
    const Ref<View> track_;
    const Ref<View> knob_;
    bool isOn_ = false;
};

}
