/*
 * Declares a view for plain or styled text whose font, colours, shadow, alignment, number of lines
 * and line breaking can be changed later.
 */
#pragma once

#include "graphics/text.h"
#include "ui/view.h"

namespace ui {

using graphics::bold;
using graphics::Font;
using graphics::LineBreak;
using graphics::StyledText;

// Takes no touches.
class Label : public View {
public:
    explicit Label(QRectF frame = {}, const QString &text = {}, const Font &font = 17, QColor color = Qt::black);

    QString text() const;
    void setText(const QString &text);
    void setText(const StyledText &text);
    const Font &font() const;
    void setFont(const Font &font);
    // If left out, `highlighted` is an invalid QColor, which differs from every real colour, black
    // included.
    void setTextColor(QColor color, QColor highlighted = {});
    void setTextShadow(QColor color, QPointF offset);
    void setAlignment(Qt::Alignment alignment); // Left and in the middle at first.
    void setLines(int most); // 1 at first; 0 for any number.
    void setLineBreak(LineBreak lineBreak);
    void sizeToFit();
};

}
