#pragma once

#include "graphics/text.h"
#include "ui/views/view.h"

namespace ui {

using graphics::bold;
using graphics::Font;
using graphics::LineBreak;
using graphics::StyledText;

// Shows a text. Takes no touches.
class Label : public View {
public:
    explicit Label(QRectF frame = {}, const QString &text = {}, const Font &font = 17, QColor color = Qt::black);

    QString text() const { return text_.text(); }
    void setText(const QString &text);
    void setText(const StyledText &text); // Its parts without font or colour take the label's.
    const Font &font() const { return font_; }
    void setFont(const Font &font);
    QColor textColor() const { return color_; }
    void setTextColor(QColor color, QColor highlighted = {});
    void setTextShadow(QColor color, QPointF offset);
    bool isHighlighted() const { return isHighlighted_; }
    void setHighlighted(bool highlighted); // Shows only if it has a colour for that.

    Qt::Alignment alignment() const { return options_.alignment; }
    void setAlignment(Qt::Alignment alignment); // Left and in the middle at first.
    int lines() const { return options_.lines; }
    void setLines(int most); // 1 at first; 0 for any number.
    void setLineBreak(LineBreak lineBreak);
    void setSmallestFont(double points); // One line shrinks down to this size before it is cut.

    QRectF textFrame() const; // Where the text lies inside the bounds.
    void sizeToFit(); // Several lines break at the present width.

    QStringList readableTexts() const override;

protected:
    // Labels that look alike share a picture: a subclass that draws more adds what decides that to the key.
    Painting painting() const override;
    void paint(QPainter &painter, QSizeF size) override;
    void didResize(QSizeF oldSize) override;

private:
    template <class T>
    void change(T &setting, const T &value);
    StyledText shownText() const;
    QColor highlightColor() const { return isHighlighted_ ? highlightedColor_ : QColor(); }

    StyledText text_;
    Font font_;
    QColor color_;
    QColor highlightedColor_;
    QColor shadowColor_;
    QPointF shadowOffset_;
    graphics::TextOptions options_;
    double smallestFont_ = 0;
    bool isHighlighted_ = false;
};

}
