#pragma once

#include "kit/palette.h"
#include "ui/tables/table_cell.h"
#include "ui/views/label.h"

// A row of the product page. It lays itself out and takes its height when it is made, and is never reused.
class SingleProductBaseCell : public ui::TableCell {
public:
    static constexpr double Margin = 15;

protected:
    static constexpr double Middle = StandardHeight / 2;

    // These begin at x, have their middle at y, and are as wide as their text, up to `room`.
    ui::Label &addText(const ui::StyledText &text, QPointF start, double room = 290);
    ui::Label &addText(
        const QString &text, QPointF start, const ui::Font &font = 14, QColor color = Palette::ink, double room = 290);
    ui::Label &addBadge(const QString &caption, QPointF start = { Margin, Middle });

    void addParagraph(const QString &text, double x, double width); // The row becomes as high as it needs.
    void addArrow();

    static double behind(const ui::View &view, double gap) { return view.frame().right() + gap; }
};

// A grey caption and a value, as in "定价: ¥ 45.00".
ui::StyledText captioned(const QString &caption, const QString &value, QColor color = Palette::dark);
ui::StyledText struckPrice(const QString &caption, const QString &price, QColor color = Palette::dark);

class BasicCell : public SingleProductBaseCell {
public:
    explicit BasicCell(const QString &title);
};

class SeparatorCell : public SingleProductBaseCell {
public:
    SeparatorCell();
};
