/*
 * Builds the pieces that the settlement's screens share: texts with one coloured part, labels,
 * paragraphs and tappable strips. Text is coloured first and then handed to a label. Most builders
 * add to a host view and return what they have added, so that the caller can go on setting it up.
 */
#include "features/settlement/settlement_style.h"

#include "kit/controls/color_button.h"
#include "ui/views/image_view.h"

#include <cmath>

namespace SettlementStyle {

ui::StyledText marked(const QString &text, const QString &part, QColor color)
{
    ui::StyledText styled(text);
    // indexOf finds an empty part at 0, hence the second test. A part that is missing leaves the
    // text in one colour.
    if (const int from = text.indexOf(part); from >= 0 && !part.isEmpty())
        styled.setColor(color, from, part.size());
    return styled;
}

ui::StyledText markedWithin(const QString &before, const QString &part, const QString &after, QColor color)
{
    ui::StyledText styled(before + part + after);
    // Goes by position, because a search for "1" could hit a "1" in the text before it.
    styled.setColor(color, before.size(), part.size());
    return styled;
}

ui::Label &addStyledLabel(ui::View &host, QRectF frame, const ui::StyledText &text, const ui::Font &font, QColor color,
    Qt::Alignment alignment)
{
    ui::Label &label = addLabel(host, frame, {}, font, color, alignment);
    label.setText(text);
    return label;
}

double paragraphHeight(const QString &text, const ui::Font &font, double width)
{
    // Rounded up, or a fraction of a point could cost the last line.
    return text.isEmpty() ? 0 : std::ceil(graphics::textSize(text, font, { width, 0 }).height());
}

ui::Label &addParagraph(
    ui::View &host, QPointF origin, double width, const ui::StyledText &text, const ui::Font &font, QColor color)
{
    const QRectF frame(origin, QSizeF(width, paragraphHeight(text.text(), font, width)));
    ui::Label &label = addStyledLabel(host, frame, text, font, color);
    label.setLines(0);
    return label;
}

void addArrow(ui::View &host, double left)
{
    host.add(make<ui::ImageView>(QRectF(left, (host.height() - 12) / 2, 8, 12), "arrow"));
}

ui::Button &addLinkStrip(ui::View &host, QRectF frame, Action<> tapped, QColor pressed)
{
    ui::Button &strip = host.add(buttonWithColor(Palette::white, pressed));
    // The frame comes before the arrow, which is centred by the strip's height at that moment: 45
    // puts it at 16.5.
    strip.setFrame(frame);
    strip.on(ui::Tapped, { &strip, [tapped] { tapped(); } });
    addArrow(strip);
    UIFactory::addLine(strip, UIFactory::AtBottom);
    return strip;
}

}
