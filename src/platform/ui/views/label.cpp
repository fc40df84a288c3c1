/*
 * Shows styled text by way of a TextLayout. The setters go through change(), which asks for a
 * repaint; painting() and paint() then both start from shownText(), the text with the label's
 * font, shrunk if need be. Whatever alters the pixels must also alter the key in painting(), or
 * labels that differ would share a picture.
 */
#include "ui/views/label.h"

#include "graphics/text_layout.h"

#include <QHash>

#include <cmath>

namespace ui {

Label::Label(QRectF frame, const QString &text, const Font &font, QColor color)
    : View(frame)
    , text_(text)
    , font_(font)
    , color_(color)
{
    setInteractive(false);
}

template <class T>
void Label::change(T &setting, const T &value)
{
    // Setting an equal value costs no repaint, so callers may set everything anew each time.
    if (std::exchange(setting, value) != value)
        requestPaint();
}

void Label::setText(const QString &text)
{
    setText(StyledText(text));
}

void Label::setText(const StyledText &text)
{
    change(text_, text);
}

void Label::setFont(const Font &font)
{
    change(font_, font);
}

void Label::setTextColor(QColor color, QColor highlighted)
{
    change(color_, color);
    change(highlightedColor_, highlighted);
}

void Label::setTextShadow(QColor color, QPointF offset)
{
    change(shadowColor_, color);
    change(shadowOffset_, offset);
}

void Label::setHighlighted(bool highlighted)
{
    change(isHighlighted_, highlighted);
}

void Label::setAlignment(Qt::Alignment alignment)
{
    change(options_.alignment, alignment);
}

void Label::setLines(int most)
{
    change(options_.lines, most);
}

void Label::setLineBreak(LineBreak lineBreak)
{
    change(options_.lineBreak, lineBreak);
}

void Label::setSmallestFont(double points)
{
    change(smallestFont_, points);
}

StyledText Label::shownText() const
{
    constexpr double Step = 0.5;
    StyledText text = text_;
    Font font = font_;
    text.setBase(font, color_);
    // Only a single line shrinks, and a smallest size of 0 turns this off. From 17 points with a
    // smallest of 16 it tries 16.5 and 16, then stops, since 15.5 would be too small.
    while (smallestFont_ > 0 && options_.lines == 1 && font.points - Step >= smallestFont_ && width() > 0
        && graphics::textSize(text).width() > width()) {
        font.points -= Step;
        text.setBase(font, color_);
    }
    return text;
}

QRectF Label::textFrame() const
{
    const graphics::TextLayout layout(shownText(), size(), options_);
    QRectF frame = layout.lines().first().frame;
    for (const auto &line : layout.lines())
        frame |= line.frame;
    return frame.translated(layout.originIn(bounds()));
}

void Label::sizeToFit()
{
    StyledText text = text_;
    text.setBase(font_, color_);
    // Measured in the full font and not by shownText(), so a label that has shrunk can grow back.
    // A single line ignores the present width.
    const QSizeF needed = graphics::textSize(text, { options_.lines == 1 ? 0 : width(), 0 }, options_);
    setSize({ std::ceil(needed.width()), std::ceil(needed.height()) });
}

QStringList Label::readableTexts() const
{
    return text().isEmpty() ? QStringList() : QStringList(text());
}

Painting Label::painting() const
{
    if (text().isEmpty())
        return { .isBlank = true };
    const StyledText text = shownText();
    // The text's key is taken after shrinking. An invalid colour has the rgba of black, so
    // isValid() has to tell the two apart.
    const size_t key = qHashMulti(0, text.key(), options_.alignment.toInt(), options_.lines, int(options_.lineBreak),
        highlightColor().isValid(), highlightColor().rgba(), shadowColor_.isValid(), shadowColor_.rgba(),
        shadowOffset_.x(), shadowOffset_.y());
    // The sum of both shadow distances is enough on whichever side the shadow falls: an offset of
    // (1, -2) adds 3.
    return { .sharedKey = key,
        .overhang = graphics::textOverhang(text, height()) + std::ceil(shadowOffset_.manhattanLength()) };
}

void Label::paint(QPainter &painter, QSizeF size)
{
    const graphics::TextLayout layout(shownText(), size, options_);
    const QPointF origin = layout.originIn({ QPointF(), size });
    // The shadow goes first, to lie under the text.
    if (shadowColor_.isValid())
        layout.draw(painter, origin + shadowOffset_, shadowColor_);
    layout.draw(painter, origin, highlightColor());
}

void Label::didResize(QSizeF)
{
    requestPaint(); // The overhang depends on the size.
}

}
