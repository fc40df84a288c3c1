#pragma once

#include "base/action.h"
#include "ui/view.h"

namespace ui {

enum Event {
    TouchDown,
    Tapped, // Released inside.
    Changed, // By the user.
};

class Control : public View {
public:
    using View::View;

    void on(Event event, Action<Control &> action); // Several are called in this order.
    void send(Event event);
    bool hears(Event event) const;

    bool isEnabled() const;
    void setEnabled(bool enabled); // A disabled control still takes the touch.
    bool isSelected() const;
    void setSelected(bool selected);
};

}
