/*
 * Shows a progress overlay and puts a named image in place of its picture. The light variants
 * build on the dark ones and change the finished overlay, so all four share showMark(). Each
 * returns the overlay that is already showing, and no delay is set here: the caller must arrange
 * its end.
 */
#include "kit/overlays/progress_marks.h"

#include "ui/views/image_view.h"

static ui::ProgressOverlay &showMark(ui::View &host, const ui::Image &mark, const QString &text)
{
    ui::ProgressOverlay &overlay = ui::ProgressOverlay::show(host, text);
    overlay.setPicture(make<ui::ImageView>(QRectF(), mark));
    return overlay;
}

ui::ProgressOverlay &showWarningAddedTo(ui::View &host, const QString &text)
{
    return showMark(host, "VLWarning", text);
}

ui::ProgressOverlay &showCheckmarkAddedTo(ui::View &host, const QString &text)
{
    return showMark(host, "VLCheckmark", text);
}

ui::ProgressOverlay &showLightWarningAddedTo(ui::View &host, const QString &text)
{
    ui::ProgressOverlay &overlay = showWarningAddedTo(host, text);
    overlay.makeLight();
    return overlay;
}

ui::ProgressOverlay &showLightCheckmarkAddedTo(ui::View &host, const QString &text)
{
    ui::ProgressOverlay &overlay = showCheckmarkAddedTo(host, text);
    overlay.makeLight();
    return overlay;
}
