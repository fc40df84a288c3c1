/*
 * Lays out one event of a parcel: its time, description and warehouse below each other, beside a
 * vertical line with a dot. Each text starts where the one above ended. The row's height follows
 * from the last text and must be set before the time line is drawn, which is measured from it.
 */
#include "features/orders/parcels/expr_order_list_view.h"

#include "features/orders/order_style.h"
#include "ui/views/image_view.h"

#include <cmath>

using namespace OrderStyle;

static constexpr double TextLeft = 43;
static constexpr double TextWidth = 272;
static constexpr QColor LineColor = Palette::grey(230);

ExprOrderListView::ExprOrderListView(const VLExpressDetail &event, Place place)
{
    setBackground(Palette::page);
    addLabel(*this, { TextLeft, 5, TextWidth, 20 }, event.time, 12);
    const double descriptionBottom = addText(withoutNulls(event.desc), 25, 55);
    setSize({ Width, addText(withoutNulls(event.warehouse), descriptionBottom, 20) + 10 });
    addTimeLine(place);
}

double ExprOrderListView::addText(const QString &text, double y, double greatestHeight)
{
    // Rounding up keeps the last line from being clipped by a fraction. With a limit of 55, a
    // description that starts at 25 ends at 80 at the latest.
    const double height = std::ceil(graphics::textSize(text, 12, { TextWidth, greatestHeight }).height());
    addLabel(*this, { TextLeft, y, TextWidth, height }, text, 12).setLines(0);
    return y + height;
}

void ExprOrderListView::addTimeLine(Place place)
{
    const QRectF dot(14.5, height() / 2 - 9, 18, 18);
    const double x = dot.center().x() - 0.5;
    addBox(*this, { x, 0, 1, dot.top() }, LineColor);
    add(make<ui::ImageView>(dot, place.isNewest ? "select_select" : "select_noexpress"));
    // The two pieces reach the row's edges, so the lines of stacked rows join. At a height of 100
    // they run from 0 to 41 and from 59 to 100.
    addBox(*this, { x, dot.bottom(), 1, height() - dot.bottom() }, LineColor);

    const double left = place.isOldest ? 0 : TextLeft;
    addBox(*this, { left, height() - 1, Width - left, 1 }, LineColor);
}
