/*
 * Checks by counting red pixels that a progress bar fills the right share of its width.
 */
#include "ui/controls/progress_bar.h"

#include <gtest/gtest.h>

TEST(ProgressBar, fillsItsShareWhateverItIsGiven)
{
    const auto bar = make<ui::ProgressBar>(QRectF(0, 0, 50, ui::ProgressBar::Height));
    bar->setColor(Qt::red);
    // Values beyond 0 to 1 are cut to that range, and NAN counts as 0.
    const std::pair<double, double> cases[] = { { 0.25, 0.25 }, { 7, 1 }, { -1, 0 }, { NAN, 0 } };
    for (const auto &[given, share] : cases) {
        bar->setProgress(given);
        // Widening afterwards shows that the fill follows.
        bar->setWidth(bar->width() + 50);
        const QImage pixels = bar->snapshot().pixels();
        int filled = 0;
        for (int x = 0; x < pixels.width(); ++x)
            filled += pixels.pixelColor(x, 0) == Qt::red;
        EXPECT_EQ(filled, share * pixels.width()) << given;
    }
}
