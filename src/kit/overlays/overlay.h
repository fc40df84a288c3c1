#pragma once

#include "ui/views/view.h"

// What lies over a screen. It keeps all touches from what is below, and tells a tap from the rest.
class Overlay : public ui::View {
public:
    static constexpr double FadeSeconds = 0.25;

    using View::View;

protected:
    virtual void didTap(QPointF /*point*/) {}

private:
    void touchBegan(const ui::Touch &touch) override;
    void touchMoved(const ui::Touch &) override {}
    void touchEnded(const ui::Touch &touch) override;
    void touchCancelled() override {}
    bool keepsTouchFrom(const ui::Gesture &gesture) const override;

    QPointF pressedAt_;
};

// Overlays are found again by their kind, so that callers needn't keep them. Only direct subviews count.
template <std::derived_from<ui::View> Kind>
QList<Ref<Kind>> overlaysOn(const ui::View &host)
{
    QList<Ref<Kind>> found;
    for (const Ref<ui::View> &view : host.subviews()) {
        if (const Ref<Kind> overlay = as<Kind>(view))
            found.append(overlay);
    }
    return found;
}

void fadeIn(ui::View &view, double seconds = Overlay::FadeSeconds);
void fadeAway(ui::View &view, double seconds = Overlay::FadeSeconds); // Then it leaves its superview.
