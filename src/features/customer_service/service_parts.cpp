/*
 * Builds the pressable rows and separator lines of the customer service screens, and turns a date
 * as sent into the pattern asked for.
 */
#include "features/customer_service/service_parts.h"

#include "base/text.h"
#include "kit/palette.h"
#include "services/messages/pocket_cs_service.h"
#include "ui/views/image_view.h"
#include "ui/views/window.h"

ui::Button &addRowButton(ui::View &host, QRectF frame, Action<> tapped)
{
    auto &button = host.add(make<ui::Button>(frame));
    button.setFont(14);
    button.setTitleColor(Palette::ink);
    button.setBackgroundImage(ui::Image::solid(Palette::pressed), ui::Highlighted);
    button.on(ui::Tapped, { &button, [tapped] { tapped(); } });
    return button;
}

ui::View &addClosingLine(ui::View &host, double y)
{
    // The width is the window's, not the host's, so in a narrower host the line runs past the
    // edge.
    return host.add(make<ui::ImageView>(QRectF(0, y, ui::window().width(), 1), "close_line"));
}

QString feedbackDateText(const QString &asSent, const QString &pattern)
{
    return dateText(dateFrom(asSent, VLFeedbackMessage::DatePattern), pattern);
}
