#pragma once

#include "base/action.h"
#include "ui/views/view.h"

namespace ui {

enum Event {
    TouchDown,
    Tapped, // Released inside.
    Changed, // By the user.
};

// A view that takes touches for itself and reports them as events.
class Control : public View {
public:
    using View::View;

    void on(Event event, Action<Control &> action); // Several are called in this order.
    void off(Event event); // Forgets all its actions.
    void send(Event event);
    bool hears(Event event) const;

    // For a button that orders or pays at once: no touch counts until the order has been in sight for a second. Call it
    // whenever the order has come or changed.
    void awaitReading();

    bool isEnabled() const { return isEnabled_; }
    void setEnabled(bool enabled); // A disabled control still takes the touch.
    bool isSelected() const { return isSelected_; }
    void setSelected(bool selected);
    bool isHighlighted() const { return isHighlighted_; }
    void setHighlighted(bool highlighted); // It does so itself while a finger is on it.

protected:
    virtual void stateDidChange() {} // Enabled, selected or highlighted.
    virtual void didTap(QPointF /*point*/) {} // Before Tapped goes out.

    void touchBegan(const Touch &touch) override;
    void touchMoved(const Touch &touch) override;
    void touchEnded(const Touch &touch) override;
    void touchCancelled() override;
    bool keepsTouchFrom(const Gesture &gesture) const override; // A tap is its own, not that of a view around it.

private:
    struct Listener {
        Event event;
        Action<Control &> action;
    };

    void changeState(bool &state, bool value);
    bool isUnder(const Touch &touch) const;

    QList<Listener> listeners_;
    bool isEnabled_ = true;
    bool isSelected_ = false;
    bool isHighlighted_ = false;
    bool isTracking_ = false; // The touch began on it, and it has been enabled ever since.
};

}
