#pragma once

#include "ui/views/label.h"

#include <variant>

// The first lines of a text with colours and fonts for some of its characters. They lie where they would if the whole
// text stood in the middle of the view. White, and takes no touches.
class VLAttrLabel : public ui::View {
public:
    // For the whole text, unless it says where.
    struct Attribute {
        std::variant<QColor, ui::Font> look;
        int from = 0;
        int length = -1;
    };

    // What fits into that width, and "..." behind it unless that is all.
    static QString visibleStringRange(const QString &text, double width, const ui::Font &font);

    explicit VLAttrLabel(QRectF frame = {}, const ui::Font &font = 12, QColor color = Qt::black);

    void setString(const QString &text, const QList<Attribute> &attributes = {}); // Later ones win.
    const ui::StyledText &attrString() const { return attrString_; }
    void clear() { setString({}); }

    void setNumberOfLines(int lines); // 1 at first; 0 draws none.
    void setStrikethrough(bool strikes);
    void setLineSpacing(double spacing); // It moves only the striking line: down by half of it.

    QStringList readableTexts() const override;

private:
    bool showsText() const;
    void paint(QPainter &painter, QSizeF size) override;
    void strike(QPainter &painter, QRectF block) const;

    const ui::Font font_;
    const QColor color_;
    ui::StyledText attrString_;
    int numberOfLines_ = 1;
    double lineSpacing_ = 2;
    bool strikethrough_ = false;
};

using VLMLLabel = VLAttrLabel;
