/*
 * Paints one key as a shadow, a face and a legend, which is the key's text or, where it has none,
 * a drawn sign. Role and look are fixed when the cap is made; only being pressed changes later,
 * and that shows in the face colour alone. Another look therefore needs a new cap.
 */
#include "ui/entry/parts/key_cap.h"

#include "graphics/text.h"
#include "ui/views/tint.h"

#include <QPainter>

namespace ui {

static constexpr double Radius = 5;
static constexpr double ShadowDepth = 1;

static double legendSize(const Key &key)
{
    switch (key.role) {
    case Key::Character:
        return 20;
    case Key::Return:
        return 16;
    case Key::Language:
        return 13;
    default:
        return 15;
    }
}

// Both signs are drawn around 0, 0.
static void drawShiftSign(QPainter &painter, QColor color)
{
    const QPointF head[] = { { -6, 0.5 }, { 0, -5.5 }, { 6, 0.5 } };
    painter.setPen(QPen(color, 1.6, Qt::SolidLine, Qt::FlatCap, Qt::MiterJoin));
    painter.drawPolyline(head, std::size(head));
    painter.drawLine(QPointF(0, -5), QPointF(0, 7));
}

static void drawEraseSign(QPainter &painter, QColor color, QColor ground)
{
    const QPointF outline[] = { { -10, 0 }, { -4, -8.5 }, { 10, -8.5 }, { 10, 8.5 }, { -4, 8.5 } };
    // paint() has left no pen set, so the shape gets no outline; the cross in the face's colour
    // then looks cut out of it.
    painter.setBrush(color);
    painter.drawPolygon(outline, std::size(outline));
    painter.setPen(QPen(ground, 1.3));
    painter.drawLine(QPointF(-1, -3), QPointF(5, 3));
    painter.drawLine(QPointF(-1, 3), QPointF(5, -3));
}

KeyCap::KeyCap(const Key &key, Look look)
    : View(key.frame)
    , key_(key)
    , look_(look)
{
    // Touches are for the panel, which finds the cap by distance, gaps included.
    setInteractive(false);
}

void KeyCap::setPressed(bool pressed)
{
    isPressed_ = pressed;
    requestPaint();
}

Painting KeyCap::painting() const
{
    // Takes in what paint() depends on besides the size; the face colour covers both the tint and
    // the pressed state.
    return { .sharedKey = qHashMulti(1, int(key_.role), key_.text, int(look_), faceColor().rgba()),
        .overhang = ShadowDepth };
}

void KeyCap::paint(QPainter &painter, QSizeF size)
{
    const QRectF face(QPointF(), size);
    painter.setRenderHint(QPainter::Antialiasing);
    painter.setPen(Qt::NoPen);
    painter.setBrush(QColor(136, 138, 142));
    painter.drawRoundedRect(face.translated(0, ShadowDepth), Radius, Radius);
    painter.setBrush(faceColor());
    painter.drawRoundedRect(face, Radius, Radius);

    if (!key_.text.isEmpty()) {
        graphics::drawText(painter, face, key_.text, legendSize(key_), legendColor(), { .alignment = Qt::AlignCenter });
        return;
    }
    painter.translate(face.center());
    if (key_.role == Key::Shift)
        drawShiftSign(painter, legendColor());
    else
        drawEraseSign(painter, legendColor(), faceColor());
}

QColor KeyCap::faceColor() const
{
    if (look_ == Main)
        return isPressed_ ? tint().darker(118) : tint();
    // Pressing swaps the two colours: a Light key turns grey and a Dark one white.
    const bool isLight = (look_ == Light) != isPressed_;
    return isLight ? QColor(Qt::white) : QColor(179, 183, 192);
}

QColor KeyCap::legendColor() const
{
    if (look_ == Main)
        return Qt::white;
    if (look_ == Disabled)
        return { 125, 128, 135 };
    return key_.role == Key::Space ? QColor(100, 100, 100) : QColor(50, 50, 50);
}

}
