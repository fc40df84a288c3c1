#pragma once

#include "graphics/text.h"
#include "ui/views/view.h"

namespace ui {
class ImageView;
class Label;
}

namespace VLFunction {

// Depth first, and not inside those that it has found.
template <std::derived_from<ui::View> Kind>
QList<Ref<Kind>> findAllSpecifyViewByClass(const ui::View &view)
{
    QList<Ref<Kind>> found;
    for (const Ref<ui::View> &subview : view.subviews()) {
        if (const Ref<Kind> match = as<Kind>(subview))
            found.append(match);
        else
            found += findAllSpecifyViewByClass<Kind>(*subview);
    }
    return found;
}

double getHeightForString(const QString &text, const graphics::Font &font, double width);
double getWidthForString(const QString &text, const graphics::Font &font, double height);
int getLinesForString(const QString &text, const graphics::Font &font, double width); // 0 if null, 1 if empty.

QColor colorFromHexString(const QString &text); // "#RGB", "#RRGGBB" or "#RRGGBBAA"; the "#" may be missing.

void addLineToLabel(ui::Label &label, QColor color); // Spare. Narrows the label to its text and strikes that through.
Ref<ui::ImageView> createBlurView(const ui::View &view); // As large as the screen; swallows touches.

}
