/*
 * Makes plain views and, but for the table background, adds them to a host in the same call.
 * Labels, boxes and lines come back as references, so the caller can adjust them further. Both
 * separators take their frames from one shared calculation.
 */
#include "kit/view_parts.h"

#include "device/profile.h"
#include "ui/views/image_view.h"
#include "ui/views/window.h"

void fillWith(ui::View &host, const Ref<ui::View> &part)
{
    part->setFrame(host.bounds());
    part->setResizing(ui::FlexibleSize);
    host.add(part);
}

ui::Label &addLabel(
    ui::View &host, QRectF frame, const QString &text, const ui::Font &font, QColor color, Qt::Alignment alignment)
{
    ui::Label &label = host.add(make<ui::Label>(frame, text, font, color));
    label.setAlignment(alignment);
    return label;
}

ui::View &addBox(ui::View &host, QRectF frame, QColor color)
{
    ui::View &box = host.add(make<ui::View>(frame));
    box.setBackground(color);
    box.setInteractive(false);
    return box;
}

namespace UIFactory {

double screenHeight()
{
    return device::profile().screen.height() - ui::StatusBar::Height;
}

static QRectF lineFrame(const ui::View &view, double y, double thickness)
{
    // In a view 100 high, a thickness of 0.5 puts the top at 99.5 for AtBottom and at 43.5 for a
    // `y` of 44. The height is read now, so the view needs its frame before a line at the bottom
    // is added.
    const double top = y == 0 ? 0 : (y < 0 ? view.height() : y) - thickness;
    return { 0, top, ui::window().width(), thickness };
}

ui::View &addLine(ui::View &view, double y)
{
    ui::View &line = view.add(make<ui::View>(lineFrame(view, y, 0.5)));
    line.setBackground(Palette::line);
    line.setInteractive(false);
    return line;
}

ui::View &addLine2(ui::View &view, double y)
{
    return view.add(make<ui::ImageView>(lineFrame(view, y, 2), "black_line"));
}

Ref<ui::View> grayTableBackgroundView()
{
    const auto view = make<ui::View>();
    view->setBackground(Palette::page);
    return view;
}

}
