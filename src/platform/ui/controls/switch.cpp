/*
 * Shows an on/off state as a knob in a coloured track, which fills the right part of the control.
 * A tap flips it with animation and sends Changed; setOn() is silent.
 */
#include "ui/controls/switch.h"

#include "ui/views/animation.h"

namespace ui {

static constexpr QSizeF Size(79, 27);
static constexpr QRectF Track(33, 0, 46, 27);
static constexpr QRectF Knob(2, 2, 23, 23);
static constexpr QColor OnColor(63, 185, 124);
static constexpr QColor OffColor(220, 220, 220);

Switch::Switch(QPointF place)
    : Control({ place, Size })
    , track_(make<View>(Track))
    , knob_(make<View>(Knob))
{
    track_->setRadius(Track.height() / 2);
    knob_->setRadius(Knob.height() / 2);
    knob_->setBackground(Qt::white);
    track_->add(knob_);
    addOrnament(track_, Ornament::UnderSubviews);
    setOn(false);
}

void Switch::setOn(bool on)
{
    isOn_ = on;
    track_->setBackground(on ? OnColor : OffColor);
    // On puts the knob at 46 − 25 = 21, which leaves the same gap of 2 as off.
    knob_->setX(on ? Track.width() - Knob.right() : Knob.x());
}

void Switch::didTap(QPointF)
{
    animate(0.2, [this] { setOn(!isOn_); });
    send(Changed);
}

void Switch::stateDidChange()
{
    track_->setAlpha(isEnabled() ? 1 : 0.5);
}

}
