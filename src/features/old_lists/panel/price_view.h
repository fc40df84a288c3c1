#pragma once

#include "ui/controls/range_slider.h"

// A price range in steps. Step k stands for price point k, the left end for 0 and the right end for no upper bound.
class PriceView : public ui::View {
public:
    // Hears the low and the high price: "0" for an open end, and both null when there is no limit.
    using Changed = Action<const QString &, const QString &>;

    PriceView(double width, const QStringList &pricePoints, Changed changed);

private:
    void addMark(int step);
    void sliderDidChange();

    const QStringList valueArray_;
    const Changed changed_;
    const Ref<ui::RangeSlider> slider_;
};
