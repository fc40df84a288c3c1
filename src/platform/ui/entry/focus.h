#pragma once

#include "base/object.h"

#include <QVariant>

class QInputMethodEvent;
class QKeyEvent;

namespace ui {

class View;

// A view that takes the desktop's keys and input method: a text field, a web page.
struct KeyTarget {
    virtual ~KeyTarget() = default;
    virtual void keyEvent(QKeyEvent &) {} // Presses and releases.
    virtual void inputMethodEvent(QInputMethodEvent &) {}
    virtual QVariant inputMethodQuery(Qt::InputMethodQuery) { return {}; } // Rectangles in points of the window.
    virtual bool isComposing() const { return false; } // The input method has a word under way.
    virtual void didLoseFocus() {}
    virtual const View *standsInFor() const { return nullptr; } // On the keyboard: the field whose accessory it is in.
};

// Who gets the keys. A view loses the focus when it leaves the window.
namespace Focus {

View *view();
Weak<KeyTarget> target();

void give(View &view, Weak<KeyTarget> target); // The one who had it hears didLoseFocus() first.
void clear();

// A notice without data: the focus has moved, or whoever has it says that its caret has.
inline constexpr auto didChange = "ui focus did change";

}

}
