/*
 * Paints the first lines of a styled text and, if asked, a strike through each of them. The
 * setters store what they get and request a repaint. paint() measures the whole text at the view's
 * width, centres that block and draws from its top, and strike() finds the single lines again by
 * measuring ever more of them.
 */
#include "kit/labels/attr_label.h"

#include "base/text.h"
#include "core/support/data.h"
#include "kit/palette.h"

#include <QPainter>

static graphics::TextOptions firstLines(int count)
{
    return { .alignment = Qt::AlignLeft | Qt::AlignTop, .lines = count, .lineBreak = ui::LineBreak::Words };
}

QString VLAttrLabel::visibleStringRange(const QString &text, double width, const ui::Font &font)
{
    // Adds one character at a time until the text is too wide, then goes back by one. The dots are
    // not part of the measured width. An empty text skips the loop and comes back as it is.
    for (qsizetype length = 1; length <= text.size(); ++length) {
        if (graphics::textSize(leadingCharacters(text, length), font).width() > width)
            return leadingCharacters(text, length - 1) + "...";
    }
    return text;
}

VLAttrLabel::VLAttrLabel(QRectF frame, const ui::Font &font, QColor color)
    : View(frame)
    , font_(font)
    , color_(color)
{
    setBackground(Palette::white);
    setInteractive(false);
}

void VLAttrLabel::setString(const QString &text, const QList<Attribute> &attributes)
{
    attrString_ = ui::StyledText(text, font_, color_);
    for (const Attribute &attribute : attributes) {
        // The variant has two alternatives, so what is no colour must be a font.
        if (const auto *color = std::get_if<QColor>(&attribute.look))
            attrString_.setColor(*color, attribute.from, attribute.length);
        else
            attrString_.setFont(std::get<ui::Font>(attribute.look), attribute.from, attribute.length);
    }
    requestPaint();
}

void VLAttrLabel::setNumberOfLines(int lines)
{
    numberOfLines_ = lines;
    requestPaint();
}

void VLAttrLabel::setStrikethrough(bool strikes)
{
    strikethrough_ = strikes;
    requestPaint();
}

void VLAttrLabel::setLineSpacing(double spacing)
{
    lineSpacing_ = spacing;
    requestPaint();
}

bool VLAttrLabel::showsText() const
{
    return numberOfLines_ > 0 && VLFunction::checkStringValid(attrString_.text());
}

QStringList VLAttrLabel::readableTexts() const
{
    return showsText() ? QStringList(attrString_.text()) : QStringList();
}

void VLAttrLabel::paint(QPainter &painter, QSizeF size)
{
    if (!showsText())
        return;
    const QSizeF whole = graphics::textSize(attrString_, { size.width(), 0 });
    // In a view 40 high, a text of 60 in all begins at -10, and one of 20 at 10, however few lines
    // are drawn.
    const QRectF block(QPointF(0, (size.height() - whole.height()) / 2), whole);
    graphics::drawText(
        painter, { 0, block.top(), size.width(), whole.height() }, attrString_, firstLines(numberOfLines_));
    if (strikethrough_)
        strike(painter, block);
}

void VLAttrLabel::strike(QPainter &painter, QRectF block) const
{
    const double ascentShare = font_.ascent() / font_.lineHeight();
    double top = 0;
    // The first `lines` lines less those before give the height of one line: totals of 15 and 32
    // make the second 17 high, from 15 on. The loop also ends when the text has fewer lines than
    // allowed, as top then reaches the block's height.
    for (int lines = 1; lines <= numberOfLines_ && top < block.height(); ++lines) {
        const double bottom = graphics::textSize(attrString_, { width(), 0 }, firstLines(lines)).height();
        const double lineHeight = bottom - top;
        if (lineHeight <= 0)
            return;
        const double baseline = block.top() + top + lineHeight * ascentShare;
        const double lift = (lineHeight - lineSpacing_ - 6) / 2;
        painter.fillRect(QRectF(0, baseline - lift - 0.5, block.width(), 1), color_);
        top = bottom;
    }
}
