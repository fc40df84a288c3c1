#include "features/shake/shake_notice.h"

#include "ui/overlays/progress_overlay.h"
#include "ui/views/image_view.h"

void showCustomNotifyInfoAlert(ui::View &host, const QString &text, double seconds)
{
    auto &notice = ui::ProgressOverlay::show(host, text);
    notice.setPicture(make<ui::ImageView>(QRectF(0, 0, 50, 50), "shake_custom_alert"));
    notice.hideAfter(seconds);
    notice.setInteractive(true); // Or a prize could be claimed again before the game leaves for it.
}
