#pragma once

#include "graphics/text.h"
#include "ui/controls/control.h"

#include <QMarginsF>

#include <array>

namespace ui {

using graphics::Font;

enum State { Normal, Highlighted, Selected, SelectedHighlighted, Disabled };

// A background picture, a picture and a title, each by state. A state without a setting of its own looks as in Normal.
class Button : public Control {
public:
    explicit Button(QRectF frame = {}, const QString &title = {}, const Font &font = 15);

    State state() const;

    // The getters give what the present state shows.
    QString title() const;
    void setTitle(const QString &title, State state = Normal);
    QColor titleColor() const;
    void setTitleColor(QColor color, State state = Normal); // White at first.
    void setTitleShadow(QColor color, QPointF offset);
    const Font &font() const { return font_; }
    void setFont(const Font &font);
    Image image() const;
    void setImage(const Image &image, State state = Normal); // Left of the title.
    Image backgroundImage() const;
    void setBackgroundImage(const Image &image, State state = Normal);
    void setDarkensWhenPressed(bool darkens); // Pictures that have none for the pressed state. On at first.

    // Picture and title are aligned as a pair, in the middle at first. Then each is moved by its own inset.
    void setContentAlignment(Qt::Alignment alignment);
    void setTitleInset(QMarginsF inset);
    void setImageInset(QMarginsF inset);

    QRectF imageFrame() const { return placesIn(size()).image; }
    QRectF titleFrame() const { return placesIn(size()).title; }
    void sizeToFit();

    QStringList readableTexts() const override;

protected:
    // Buttons that look alike share a picture: a subclass that draws more adds what decides that to the key.
    Painting painting() const override;
    void paint(QPainter &painter, QSizeF size) override;
    void didResize(QSizeF oldSize) override;
    void stateDidChange() override;

private:
    struct Look {
        QString title; // Null: not set.
        QColor titleColor;
        Image image;
        Image background;
    };

    struct Places {
        QRectF image;
        QRectF title;
    };

    Places placesIn(QSizeF size) const;
    graphics::StyledText styledTitle() const;
    graphics::TextOptions titleOptions() const;
    bool darkens(const Image &ofState) const;

    std::array<Look, Disabled + 1> looks_;
    Font font_;
    QColor shadowColor_;
    QPointF shadowOffset_;
    Qt::Alignment alignment_;
    QMarginsF titleInset_;
    QMarginsF imageInset_;
    bool darkensWhenPressed_ = true;
};

}
