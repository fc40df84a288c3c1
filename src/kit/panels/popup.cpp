/*
 * Shows a screen's view in a layer over the window, with a veil or a blurred snapshot behind it.
 * The state is attached to the presenter: presenting fills it and fades the layer in, dismissing
 * fades it out and then empties it. A filled state turns further popups away.
 */
#include "kit/panels/popup.h"

#include "kit/overlays/overlay.h"
#include "kit/palette.h"
#include "ui/views/image_view.h"
#include "ui/views/window.h"

namespace VLPop {

namespace {

struct Popup {
    ~Popup() { remove(); }

    void remove()
    {
        // The field is emptied before the views go, so a repeated call finds nothing to do.
        if (const auto view = std::exchange(layer, nullptr)) {
            view->removeSubviews();
            view->removeFromSuperview();
        }
        screen = nullptr;
    }

    Ref<ui::ViewController> screen;
    Ref<ui::View> layer; // Holds the backdrop and the screen's view.
};

void fade(ui::View &layer, double alpha, ui::Animated animated, Action<> done)
{
    constexpr double Seconds = 0.2;
    // The animation's flag is dropped, so `done` doesn't learn whether the fade ran to its end.
    // Without animation, `done` runs before this returns.
    if (animated == ui::Animated::Yes)
        return ui::animate(
            Seconds, [&] { layer.setAlpha(alpha); }, { .done = Action<bool>::unowned([done](bool) { done(); }) });
    layer.setAlpha(alpha);
    done();
}

}

void presentPopupViewController(ui::ViewController &presenter, const Ref<ui::ViewController> &popup, Backdrop backdrop,
    ui::Animated animated, Action<> done)
{
    Popup &state = presenter.attached<Popup>();
    // `done` isn't called in this case.
    if (!popup || state.screen)
        return;
    state.screen = popup;
    const auto layer = make<Overlay>(ui::window().bounds());
    state.layer = layer;

    // The snapshot is taken before the layer enters the window, so the layer isn't in its own
    // backdrop.
    if (backdrop == Backdrop::Blur)
        layer->add(make<ui::ImageView>(layer->bounds(), getBlurredImage(getScreenImage())));
    else
        layer->setBackground(colorWithHex(0xFFFFFF, 0.4));
    // Moves the view below the status bar. dismissPopupViewController() takes the same height off
    // again, so that a screen shown repeatedly doesn't creep downwards.
    popup->view().setY(popup->view().y() + ui::StatusBar::Height);
    layer->add(*popup);
    layer->setAlpha(0);
    const auto makeWay = [&presenter] { dismissPopupViewController(presenter); };
    fade(ui::window().cover(layer, { &presenter, makeWay }), 1, animated, done);
}

void dismissPopupViewController(ui::ViewController &presenter, ui::Animated animated, Action<> done)
{
    const Ref<ui::View> layer = presenter.attached<Popup>().layer;
    if (!layer)
        return done();
    const auto finish = [&presenter, layer = layer.get(), done] {
        Popup &state = presenter.attached<Popup>();
        const auto keep = state.screen; // `done` may be its own.
        // Two dismissals may overlap, and the first to finish may already have led to another
        // popup. The pointer is only compared here, so the later one leaves that popup alone and
        // just calls its `done`.
        if (state.layer == layer) {
            keep->view().setY(keep->view().y() - ui::StatusBar::Height);
            state.remove();
        }
        done();
    };
    fade(*layer, 0, animated, { &presenter, finish });
}

ui::ViewController *popupViewController(ui::ViewController &presenter)
{
    return presenter.attached<Popup>().screen.get();
}

ui::Image getScreenImage()
{
    return ui::window().snapshot();
}

ui::Image getBlurredImage(const ui::Image &image)
{
    return image.blurred(10, {}, 1);
}

}
