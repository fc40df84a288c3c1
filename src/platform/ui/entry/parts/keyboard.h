#pragma once

#include "ui/entry/text_field.h"

// The painted keyboard at the bottom of the stage. For the layer itself: others hear keyboardWillMove.
namespace ui::Keyboard {

inline constexpr double Height = 216;

struct Style {
    TextField::Keys keys = TextField::Keys::Text;
    TextField::ReturnKey returnKey = TextField::ReturnKey::Return;
    bool canReturn = true;

    bool operator==(const Style &) const = default;
};

// Shows it for the view that has the focus, or changes it. It leaves when the focus does.
void request(const Style &style, const Ref<View> &accessory = {});

View *ownerOfAccessoryAround(const View &view); // Who has put it on the keyboard. Null for all other views.

}
