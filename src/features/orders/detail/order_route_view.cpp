/*
 * Draws the stages of an order as a row of dots with captions, joined by lines, that scrolls
 * sideways. The constructor asks how many stages are reached and derives from that number both the
 * colour of each dot and how far each line is filled.
 */
#include "features/orders/detail/order_route_view.h"

#include "features/orders/order_style.h"
#include "ui/scrolling/scroll_view.h"

using namespace OrderStyle;

static constexpr double StageWidth = 82;
static constexpr double DotSize = 9;
static constexpr QColor Reached { 255, 156, 0 };

static Ref<ui::View> stageView(const Value &stage, bool isReached)
{
    const auto view = make<ui::View>(QRectF(0, 0, StageWidth, VLOrderRouteView::Height));
    ui::View &dot = addBox(*view, { 0, 0, DotSize, DotSize }, isReached ? Reached : Palette::rowLine);
    dot.setRadius(DotSize / 2);
    if (!isReached)
        dot.setBorder(0.5, Palette::grey(199));
    addLabel(*view, { 0, 16, 70, 15 }, stage["desc"].text(), 11, Palette::dark);
    addLabel(*view, { 0, 31, 70, 30 }, stage["time_point"].text(), 11, Palette::dark).setLines(2);
    return view;
}

static void addLineToNext(ui::View &stage, double travelled)
{
    constexpr double Length = StageWidth - DotSize;
    addBox(stage, { DotSize, 4.25, Length, 0.5 }, Palette::grey(225));
    if (travelled > 0)
        addBox(stage, { DotSize, 4.25, Length * travelled, 0.5 }, Reached);
}

VLOrderRouteView::VLOrderRouteView(QRectF frame, const QList<Value> &routeInfo)
    : View(frame)
{
    setClips(true);
    ui::ScrollView &strip = add(make<ui::ScrollView>(bounds().adjusted(Margin, 0, -Margin, 0)));
    // The strip is inset by the margin but doesn't clip, so scrolled stages stay visible up to the
    // edges of this view, which does.
    strip.setClips(false);
    strip.setIndicators(false);
    strip.setContentSize({ routeInfo.size() * StageWidth, Height });

    const int reached = reachedStages(routeInfo);
    for (int index = 0; index < routeInfo.size(); ++index) {
        ui::View &stage = strip.add(stageView(routeInfo[index], index < reached));
        stage.setX(index * StageWidth);
        // With two of four stages reached, the first line is full, the second half full and the
        // third grey. The last stage has no line.
        if (index + 1 < routeInfo.size())
            addLineToNext(stage, index + 1 < reached ? 1 : index < reached ? 0.5 : 0);
    }
}
