/*
 * Measures text, reads colours and builds small view effects. The line count is derived from two
 * height measurements, and the strike-through from a width measurement. Nothing is kept between
 * calls.
 */
#include "core/support/views.h"

#include "core/support/data.h"
#include "device/profile.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"

namespace VLFunction {

// Stands for "no limit" in the direction that is being measured.
static constexpr double Roomy = 3000;

double getHeightForString(const QString &text, const graphics::Font &font, double width)
{
    return graphics::textSize(text, font, { width, Roomy }).height();
}

double getWidthForString(const QString &text, const graphics::Font &font, double height)
{
    return graphics::textSize(text, font, { Roomy, height }).width();
}

int getLinesForString(const QString &text, const graphics::Font &font, double width)
{
    // Settled before measuring, so that the result for an empty text doesn't depend on the height
    // the layout gives it.
    if (text.isEmpty())
        return text.isNull() ? 0 : 1;
    // The sample mixes Latin and Chinese letters, so that the line height allows for both.
    // Rounding below absorbs small differences: 59 / 20 counts as 3 lines.
    const double lineHeight = getHeightForString("Hello你好", font, Roomy);
    return lineHeight > 0 ? qRound(getHeightForString(text, font, width) / lineHeight) : 0;
}

QColor colorFromHexString(const QString &text)
{
    QByteArray digits = text.toLatin1().replace('#', "");
    if (digits.size() == 3)
        digits = QByteArray(2, digits[0]) + QByteArray(2, digits[1]) + QByteArray(2, digits[2]);
    if (digits.size() == 6)
        digits += "ff";
    // Short forms are widened first: "#f80" becomes "ff8800", then "ff8800ff", which is 255, 136,
    // 0 and opaque. Text without leading hex digits gives 0, transparent black; a value above
    // eight digits is capped to opaque white.
    const auto rgba = quint32(std::min(std::strtoull(digits.constData(), nullptr, 16), 0xffffffffULL));
    return QColor(rgba >> 24, (rgba >> 16) & 0xff, (rgba >> 8) & 0xff, rgba & 0xff);
}

void addLineToLabel(ui::Label &label, QColor color)
{
    if (!checkStringValid(label.text()))
        return;
    QRectF frame = label.frame();
    // The label has to shrink first, because the line takes its length from the new width, plus 3
    // on either side.
    frame.setWidth(getWidthForString(label.text(), label.font(), frame.height()));
    label.setFrame(frame);
    label.add(make<ui::View>(QRectF(-3, frame.height() / 2, frame.width() + 6, 1))).setBackground(color);
}

Ref<ui::ImageView> createBlurView(const ui::View &view)
{
    const auto blur = make<ui::ImageView>(QRectF({}, device::profile().screen));
    // The snapshot is taken now, so later changes in the view don't show in the blurred picture.
    blur->setImage(view.snapshot().blurred(30, QColor::fromRgbF(1, 1, 1, 0.5), 1.8));
    blur->setInteractive(true);
    return blur;
}

}
