/*
 * Makes labels with the shop's usual look, and works out how high a field must be for a text of a
 * given width.
 */
#include "kit/labels/styled_labels.h"

#include <cmath>

namespace UIFactory {

Ref<ui::Label> commonUILabelWithTitle(
    const QString &title, QRectF frame, QColor textColor, Qt::Alignment alignment, const ui::Font &font)
{
    const auto label = make<ui::Label>(frame, title, font, textColor);
    label->setAlignment(alignment);
    return label;
}

Ref<ui::Label> getVerticallyAlignedLabelWithTitle(
    const QString &title, QRectF frame, int numberOfLines, const ui::Font &font)
{
    const auto label = commonUILabelWithTitle(title, frame, Palette::black, Qt::AlignLeft | Qt::AlignTop, font);
    label->setLines(numberOfLines);
    return label;
}

double GetTextViewHeightForString(const QString &text, const ui::Font &font, double width)
{
    constexpr QSizeF Margin { 5, 8 };
    if (text.isEmpty())
        return 0;
    // A width of 210 leaves 200 for the words. If they measure 33.2 in height, that is rounded up
    // to 34, and the margins above and below make it 50.
    return std::ceil(graphics::textSize(text, font, { width - 2 * Margin.width(), 0 }).height()) + 2 * Margin.height();
}

}
