#include "kit/controls/rounded_button.h"

#include "kit/controls/color_button.h"
#include "kit/palette.h"

Ref<ui::Button> roundedButton(QRectF frame, const QString &title, const RoundedLook &look)
{
    const auto button = buttonWithColor(look.ground, look.pressed);
    button->setBackgroundImage(ui::Image::solid(Palette::soft), ui::Disabled);
    button->setFrame(frame);
    button->setTitle(title);
    button->setFont(look.fontSize);
    button->setRadius(look.radius);
    button->setClips(true);
    return button;
}
