/*
 * Builds a bar of fixed height whose left end holds a running spinner, a blank image view or
 * nothing, depending on the type.
 */
#include "kit/overlays/toast_bar.h"

#include "kit/view_parts.h"
#include "ui/controls/spinner.h"
#include "ui/views/window.h"

ui::Image VLToastBar::toastImageForType(Type type)
{
    switch (type) {
    case Type::Warning:
        return "toast_warning";
    case Type::Success:
        return "toast_success";
    case Type::Failure:
        return "toast_fail";
    // Text and Waiting get an empty image, which callers can test for.
    default:
        return {};
    }
}

VLToastBar::VLToastBar(Type type, const QString &text)
    : View({ 0, ui::StatusBar::Height, ui::window().width(), 43 })
{
    constexpr QRectF Icon(10, 9, 25, 25);
    setBackground(Palette::page);
    // Only the last three types set imageView_; for the others imageView() returns null.
    if (type == Type::Waiting)
        add(make<ui::Spinner>(Icon)).start();
    else if (type != Type::Text)
        add(imageView_ = make<ui::ImageView>(Icon));
    // Beside an icon, which ends at 35, the words start at 40.
    const QRectF words = type == Type::Text ? QRectF(0, 11, 300, 20) : QRectF(40, 11, 270, 20);
    addLabel(*this, words, text, 14, Palette::dark, Qt::AlignHCenter);
}
