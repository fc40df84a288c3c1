/*
 * Makes a button with solid pictures as backgrounds, one for the normal state and one for the four
 * others. An invalid colour leaves its states unset.
 */
#include "kit/controls/color_button.h"

Ref<ui::Button> buttonWithColor(QColor color, QColor selColor)
{
    const auto button = make<ui::Button>();
    if (color.isValid())
        button->setBackgroundImage(ui::Image::solid(color));
    if (selColor.isValid()) {
        for (const ui::State state : { ui::Highlighted, ui::Selected, ui::SelectedHighlighted, ui::Disabled })
            button->setBackgroundImage(ui::Image::solid(selColor), state);
    }
    return button;
}
