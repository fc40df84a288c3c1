/*
 * Keeps one toast per view by hiding the view's progress overlays before it shows a new one;
 * without a view, the window is the host.
 */
#include "kit/overlays/pad_toast.h"

#include "ui/overlays/progress_overlay.h"
#include "ui/views/image_view.h"
#include "ui/views/window.h"

namespace VLPadToast {

static ui::View &hostFor(ui::View *view)
{
    return view ? *view : ui::window();
}

void showToast(Type type, const QString &text, const Options &options)
{
    closeToast(options.view);
    ui::ProgressOverlay &overlay = ui::ProgressOverlay::show(hostFor(options.view), text);
    overlay.setOpacity(0.5);
    // Waiting and Text both have no mark: Waiting keeps the picture the overlay came with, Text
    // has it taken away.
    if (const ui::Image mark = VLToastBar::toastImageForType(type))
        overlay.setPicture(make<ui::ImageView>(QRectF(), mark));
    else if (type != Type::Waiting)
        overlay.setPicture(nullptr);
    // UntilClosed is 0, so by default no timer is set and closeToast() has to end it.
    if (options.closeAfterDelay > 0)
        overlay.hideAfter(options.closeAfterDelay);
    overlay.setInteractive(options.mask);
}

void closeToast(ui::View *view)
{
    ui::ProgressOverlay::hideAll(hostFor(view));
}

}
