#include "ui/overlays/drop_down.h"

#include "ui/touch/keys.h"
#include "ui/views/parts/covers.h"
#include "ui/views/tint.h"

namespace ui {

static void styleAsDropDownRow(Button &row)
{
    row.setFont(14);
    row.setTitleColor(QColor(50, 50, 50));
    row.setBackgroundImage(Image::solid(QColor(217, 217, 217)), Highlighted);
    row.setContentAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    row.setTitleInset({ 10, 0, 0, 0 });
}

DropDown::DropDown(QRectF frame, const QStringList &titles, View &host)
    : Button(frame, titles.value(0))
    , titles_(titles)
    , host_(&host)
{
    styleAsDropDownRow(*this);
}

void DropDown::didTap(QPointF)
{
    View *const host = host_.get();
    if (!host || backdrop_)
        return;
    host->endEditing();

    auto &backdrop = host->add(make<Control>(host->visibleContent()));
    backdrop.setResizing(FlexibleSize);
    backdrop.on(Tapped, { this, &DropDown::close });
    Keys::setRole(backdrop, Keys::Role::Cancel);
    Covers::noteArrival(backdrop);
    backdrop_ = &backdrop;

    const QPointF corner = convert(bounds().bottomLeft(), &backdrop);
    auto &list = backdrop.add(make<View>(QRectF(corner, QSizeF(width(), height() * titles_.size()))));
    list.setBackground(Qt::white);
    list.setBorder(0.5, QColor(220, 220, 220));
    list.setShadow({ { 0, 2 }, 0.15, 4 });
    for (int index = 0; index < titles_.size(); ++index) {
        auto &row = list.add(make<Button>(bounds().translated(0, index * height()), titles_[index]));
        styleAsDropDownRow(row);
        if (index == chosen_)
            row.setTitleColor(tint());
        row.on(Tapped, { this, [this, index] { choose(index); } });
    }
}

void DropDown::choose(int index)
{
    chosen_ = index;
    setTitle(titles_[index]);
    close();
    send(Changed);
}

void DropDown::close()
{
    if (const Ref<View> backdrop = std::exchange(backdrop_, {}).get())
        backdrop->removeFromSuperview();
}

}
