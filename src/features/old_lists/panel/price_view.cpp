/*
 * Draws a range slider with a mark and a price over its inner steps, and turns the places of its
 * two ends into a low and a high price. Prices are looked up by step, and the changed action hears
 * the result whenever the slider moves.
 */
#include "features/old_lists/panel/price_view.h"

#include "kit/view_parts.h"

static constexpr double PriceLabelWidth = 40;
static constexpr double PriceLabelRise = 30;

PriceView::PriceView(double width, const QStringList &pricePoints, Changed changed)
    : View({ 0, 0, width, 90 })
    , valueArray_(pricePoints)
    , changed_(std::move(changed))
    , slider_(make<ui::RangeSlider>(QRectF(5, 55, width - 10, 9)))
{
    // Three price points give steps 0 to 3. Steps 1 and 2 get marks, and step 3, the open right
    // end, lies past the last index of valueArray_.
    slider_->setSteps(pricePoints.size());
    slider_->on(ui::Changed, { this, &PriceView::sliderDidChange });

    const double y = slider_->y() - PriceLabelRise;
    addLabel(*this, { slider_->x() - 8, y, PriceLabelWidth, 10 }, "0", 12, Palette::dark, Qt::AlignHCenter);
    addLabel(*this, { slider_->frame().right() - 18, y, PriceLabelWidth, 10 }, "∞", 12, Palette::dark);
    for (int step = 1; step < slider_->steps(); ++step)
        addMark(step);
    add(slider_);
    UIFactory::addLine(*this, height());
}

// Where there are many steps, the words shrink to the room between two marks.
void PriceView::addMark(int step)
{
    constexpr double MarkHeight = 16;
    const double x = slider_->x() + slider_->xOfStep(step);
    // The first gap stands for all of them. With a gap of 24 the label is 24 wide instead of 40
    // and starts 10 to the left of its mark.
    const double room = std::min(PriceLabelWidth, slider_->xOfStep(1) - slider_->xOfStep(0));
    // "100.00" is shown as "100", while "99.50" stays as it is.
    const QString price = QString(valueArray_[step]).remove(".00");
    const QRectF frame(x + 2 - room / 2, slider_->y() - PriceLabelRise, room, 10);
    addBox(*this, { x, slider_->y() - MarkHeight, 1, MarkHeight }, Palette::grey(230));
    addLabel(*this, frame, price + "￥", 12, Palette::dark, Qt::AlignHCenter).setSmallestFont(7);
}

void PriceView::sliderDidChange()
{
    const auto isAtEnd = [this](int step) { return step == 0 || step == slider_->steps(); };
    // The ends must be caught before the lookup, since the last step has no entry in valueArray_.
    const auto priceAt = [&](int step) { return isAtEnd(step) ? "0" : valueArray_[step]; };
    // With the points 0, 100 and 300, steps 1 and 3 give "100" and "0", while steps 0 and 3 give
    // two null strings.
    if (isAtEnd(slider_->lowerStep()) && isAtEnd(slider_->upperStep()))
        changed_({}, {});
    else
        changed_(priceAt(slider_->lowerStep()), priceAt(slider_->upperStep()));
}
