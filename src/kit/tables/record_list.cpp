#include "kit/tables/record_list.h"

#include "kit/view_parts.h"
#include "ui/views/image_view.h"

ui::View &EmptyNote::addTo(ui::View &host) const
{
    const double width = host.width();
    ui::View &note = host.add(make<ui::View>(QRectF(0, host.height() / 2 - 65, width, 90)));
    note.setResizing(ui::FlexibleTop | ui::FlexibleBottom);
    note.setInteractive(false);
    note.setHidden(true);

    note.add(make<ui::ImageView>(QRectF(QPointF((width - pictureSize.width()) / 2, 0), pictureSize), picture));
    const double top = pictureSize.height() + 10;
    addLabel(note, { 0, top, width, 14 }, caption, 14, Palette::mid, Qt::AlignHCenter);
    addLabel(note, { 0, top + 24, width, 12 }, detail, 12, Palette::mid, Qt::AlignHCenter);
    return note;
}
