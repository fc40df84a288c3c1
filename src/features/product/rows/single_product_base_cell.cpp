/*
 * Gives the rows of the product page their common building blocks: lines of text, badges,
 * paragraphs and the arrow. The helpers measure a text first and make a label with a fitting
 * frame, and those for text and badges return it so that a caller can place the next piece behind
 * it. Only addParagraph() changes the row's height.
 */
#include "features/product/rows/single_product_base_cell.h"

#include "core/support/views.h"
#include "ui/views/image_view.h"

#include <cmath>

static constexpr QColor BadgeColor { 255, 156, 0 };

ui::Label &SingleProductBaseCell::addText(const ui::StyledText &text, QPointF start, double room)
{
    const QSizeF size = graphics::textSize(text);
    // Rounds up to an even height, so that half of it is whole and the text doesn't start on a
    // fraction: 16.7 becomes 2 * 9 = 18, and around a middle of 20 the top lies at 11.
    const double height = 2 * std::ceil(size.height() / 2);
    const QRectF frame(start.x(), start.y() - height / 2, std::min(room, std::ceil(size.width())), height);
    ui::Label &label = content().add(make<ui::Label>(frame));
    label.setText(text);
    return label;
}

ui::Label &SingleProductBaseCell::addText(
    const QString &text, QPointF start, const ui::Font &font, QColor color, double room)
{
    ui::StyledText styled;
    styled.append(text, font, color);
    return addText(styled, start, room);
}

ui::Label &SingleProductBaseCell::addBadge(const QString &caption, QPointF start)
{
    const ui::Font font = 11;
    // The extra 8 leaves 4 on either side of the centred caption.
    const double width = std::ceil(graphics::textSize(caption, font).width()) + 8;
    ui::Label &badge
        = content().add(make<ui::Label>(QRectF(start.x(), start.y() - 8, width, 16), caption, font, BadgeColor));
    badge.setAlignment(Qt::AlignCenter);
    badge.setBorder(1, BadgeColor);
    badge.setRadius(2);
    // A badge without a caption is hidden but keeps its frame, so text can still be placed behind
    // it.
    badge.setHidden(caption.isEmpty());
    return badge;
}

void SingleProductBaseCell::addParagraph(const QString &text, double x, double width)
{
    constexpr double Padding = 27;
    // Size and width must be the same here as in the label below, or the height wouldn't fit the
    // text.
    const double textHeight = std::ceil(VLFunction::getHeightForString(text, 14, width));
    content().add(make<ui::Label>(QRectF(x, Padding / 2, width, textHeight), text, 14, Palette::ink)).setLines(0);
    // Half of the padding lies above the text and half below: a text 60 high asks for a row of 87.
    // A short one keeps the standard height.
    setHeight(std::max(StandardHeight, textHeight + Padding));
}

void SingleProductBaseCell::addArrow()
{
    setAccessory(make<ui::ImageView>(QRectF(), "cart_arrow"));
}

ui::StyledText captioned(const QString &caption, const QString &value, QColor color)
{
    ui::StyledText text;
    text.append(caption + ' ', 12, Palette::mid);
    text.append(value, 12, color);
    return text;
}

ui::StyledText struckPrice(const QString &caption, const QString &price, QColor color)
{
    ui::StyledText text = captioned(caption, price, color);
    // Strikes from where the price begins. A caption of 2 characters, the space and a price of 5
    // make 8, and 8 - 5 = 3 leaves the caption and the space as they are.
    text.strikeThrough(text.text().size() - price.size());
    return text;
}

BasicCell::BasicCell(const QString &title)
{
    addText(title, { Margin, Middle });
    addArrow();
}

SeparatorCell::SeparatorCell()
{
    setHeight(11);
    setBackground(Palette::gridGround);
}
