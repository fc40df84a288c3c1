/*
 * A strip that takes no touches and rebuilds its subviews at each change of style, starting with
 * the bare spinner.
 */
#include "kit/tables/tiles_footer.h"

#include "kit/view_parts.h"
#include "ui/controls/spinner.h"

TilesFooter::TilesFooter(double width)
    : View({ 0, 0, width, Height })
{
    setInteractive(false);
    setStyle(Plain);
}

void TilesFooter::setStyle(Style style)
{
    constexpr double Gap = 10;
    constexpr double SpinnerSide = 20;
    constexpr double LineWidth = 85;
    removeSubviews();
    if (style == Plain)
        return addSpinner(bounds());
    if (style == Loading) {
        // Half of spinner and gap, 15, centres the whole group. In a width of 320, words 100 wide
        // run from 125 to 225 and the spinner starts at 95, so the middle stays at 160.
        const QRectF words = addWords("正在玩命加载中...", (SpinnerSide + Gap) / 2);
        return addSpinner({ words.left() - Gap - SpinnerSide, 0, SpinnerSide, Height });
    }
    const QRectF words = addWords("亲, 已经翻到家咯...", 0);
    for (const double left : { words.left() - Gap - LineWidth, words.right() + Gap })
        addBox(*this, { left, Height / 2, LineWidth, 1 }, Palette::grey(230));
}

QRectF TilesFooter::addWords(const QString &text, double shift)
{
    constexpr double FontSize = 14;
    const double textWidth = std::ceil(graphics::textSize(text, FontSize).width());
    const QRectF frame((width() - textWidth) / 2 + shift, 0, textWidth, Height);
    return addLabel(*this, frame, text, FontSize, Palette::mid).frame();
}

void TilesFooter::addSpinner(QRectF frame)
{
    add(make<ui::Spinner>(frame)).start();
}
