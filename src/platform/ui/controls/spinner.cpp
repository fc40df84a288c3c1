/*
 * Draws a wheel of fading spokes and turns it by moving the darkest one on. start() only asks for
 * a display; display() then starts the timer, and each step() asks for a new painting. When the
 * spinner is out of sight, step() stops the timer, and the next display() starts it again.
 */
#include "ui/controls/spinner.h"

#include <QHash>
#include <QPainter>

#include <cmath>

namespace ui {

static constexpr int Spokes = 12;
static constexpr double SecondsForATurn = 1;

static double diameterOf(Spinner::Style style)
{
    return style == Spinner::LargeWhite ? 37 : 20;
}

Spinner::Spinner(QRectF frame, Style style)
    : View(frame.isNull() ? QRectF(frame.x(), frame.y(), diameterOf(style), diameterOf(style)) : frame)
    , style_(style)
    , color_(style == Grey ? QColor(110, 110, 110) : QColor(Qt::white))
{
    setInteractive(false);
    // Fits hidesWhenStopped_, which is on at first, as nothing spins yet.
    setHidden(true);
    timer_.setRunsWhileDragging(true);
}

void Spinner::start()
{
    isSpinning_ = true;
    if (hidesWhenStopped_)
        setHidden(false);
    requestDisplay();
}

void Spinner::stop()
{
    isSpinning_ = false;
    timer_.stop();
    if (hidesWhenStopped_)
        setHidden(true);
}

void Spinner::setColor(QColor color)
{
    color_ = color;
    requestPaint();
}

void Spinner::setHidesWhenStopped(bool hides)
{
    hidesWhenStopped_ = hides;
    setHidden(hides && !isSpinning_);
}

void Spinner::display()
{
    // display() may come again while the timer runs, and must not start it anew.
    if (isSpinning_ && !timer_.isActive())
        timer_.every(SecondsForATurn / Spokes, { this, &Spinner::step });
}

void Spinner::step()
{
    if (!isShowing()) {
        timer_.stop();
        requestDisplay(); // Comes when it shows again.
        return;
    }
    darkestSpoke_ = (darkestSpoke_ + 1) % Spokes;
    requestPaint();
}

Painting Spinner::painting() const
{
    // A wheel of 37 in a frame of 20 × 20 is 17 too large, so the picture sticks out by 9 on each
    // side.
    const double excess = std::max(0.0, diameterOf(style_) - std::min(width(), height()));
    return { .sharedKey = qHashMulti(1, int(style_), color_.rgb(), darkestSpoke_), .overhang = std::ceil(excess / 2) };
}

void Spinner::didResize(QSizeF)
{
    requestPaint(); // The overhang depends on the size.
}

void Spinner::paint(QPainter &painter, QSizeF size)
{
    constexpr double FaintestAlpha = 0.2;
    const double radius = diameterOf(style_) / 2;
    // Points up from the middle: at radius 10 it is 1.8 wide and runs from 10 to 4.8 above it.
    const QRectF spoke(-0.09 * radius, -radius, 0.18 * radius, 0.52 * radius);
    QColor color = color_;

    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.translate(size.width() / 2, size.height() / 2);
    painter.rotate(360.0 * darkestSpoke_ / Spokes);
    for (int age = 0; age < Spokes; ++age) {
        // Age 0 is opaque and age 11 has an alpha of 0.2, with even steps between.
        color.setAlphaF(1 - (1 - FaintestAlpha) * age / (Spokes - 1));
        painter.setBrush(color);
        painter.drawRoundedRect(spoke, spoke.width() / 2, spoke.width() / 2);
        // Goes back against the turn, so that the older, paler spokes trail the darkest.
        painter.rotate(-360.0 / Spokes);
    }
}

}
