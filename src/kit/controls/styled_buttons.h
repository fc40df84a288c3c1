#pragma once

#include "ui/controls/button.h"

// The shop's standard buttons.
namespace UIFactory {

using Tapped = Action<ui::Control &>;
enum class TitleColor { Dark, Light };

Ref<ui::Button> superNewButtonWithTitle(const QString &title, Tapped tapped, QRectF frame, const ui::Image &image,
    const ui::Image &imagePressed, TitleColor titleColor);
Ref<ui::Button> NewButtonWithTitle(
    const QString &title, Tapped tapped, QRectF frame, QColor background, TitleColor titleColor); // In a grey frame.

// These are as wide as their titles need.
Ref<ui::Button> getOrangeButton(const QString &title, Tapped tapped, QPointF origin = {});
Ref<ui::Button> getNormalButton(const QString &title, Tapped tapped, QPointF origin = {});
Ref<ui::Button> orangeNaviButtonForTitle(const QString &title, Tapped tapped);
Ref<ui::Button> orangeNaviButtonForImage(const ui::Image &image, Tapped tapped); // Spare.

// These have no frame yet.
// Spare.
Ref<ui::Button> getButton(const ui::Image &image, const ui::Image &highlightedImage, int leftCap = 12, int topCap = 9);
Ref<ui::Button> orangeDefaultButton(Tapped tapped);
Ref<ui::Button> bigOrangeButtonForTitle(const QString &title, Tapped tapped);

}
