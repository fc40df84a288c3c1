#include "kit/view_parts.h"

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
