/*
 * Puts the factory's buttons, star scores, lines and toolbar on one gallery page, each sample
 * under a caption. The static page object registers itself while the program starts, but its
 * function runs only once the page's screen appears, so no view is made before that. rowOf() sets
 * views side by side, and addSample() stacks the rows.
 */
#include "gallery.h"

#include "kit/controls/color_button.h"
#include "kit/controls/star_views.h"
#include "kit/controls/styled_buttons.h"
#include "kit/controls/toolbar.h"
#include "kit/view_parts.h"

using namespace UIFactory;

static Ref<ui::View> rowOf(const QList<Ref<ui::View>> &views)
{
    // The first view gives the row its height, so the list must not be empty, and a higher view
    // further on would reach out of the row.
    const auto row = make<ui::View>(QRectF(0, 0, 320, views.first()->height()));
    double x = 10;
    for (const auto &view : views) {
        row->add(view).setX(x);
        // Leaves gaps of 10: a view 110 wide at 10 puts the next one at 130.
        x += view->width() + 10;
    }
    return row;
}

static Ref<ui::View> colorButton(const QString &title, bool isEnabled)
{
    const auto button = buttonWithColor(Palette::red, Palette::soft);
    button->setSize({ 110, 36 });
    button->setTitle(title);
    button->setEnabled(isEnabled);
    return button;
}

static const GalleryPage factory("factory", [](ui::ViewController &screen) {
    addSample(screen, "Orange, normal, in a bar",
        rowOf(
            { getOrangeButton("去结算", {}), getNormalButton("查看物流", {}), orangeNaviButtonForTitle("完成", {}) }));

    const auto big = bigOrangeButtonForTitle("提交订单", {});
    big->setSize({ 300, 39 });
    addSample(screen, "Big", rowOf({ big }));

    const QRectF frame(0, 0, 110, 32);
    addSample(screen, "In a frame",
        rowOf({ NewButtonWithTitle("星空灰", {}, frame, Palette::white, TitleColor::Dark),
            NewButtonWithTitle("珊瑚红", {}, frame, Palette::red, TitleColor::Light) }));
    addSample(screen, "On a colour, and disabled", rowOf({ colorButton("确定", true), colorButton("确定", false) }));
    addSample(
        screen, "Scores 0, 3.9 and 5", rowOf({ starViewForScore(0), starViewForScore(3.9), starViewForScore(5) }));

    const auto lines = make<ui::View>(QRectF(0, 0, 320, 20));
    addLine(*lines, 0);
    addLine2(*lines, AtBottom);
    addSample(screen, "Lines", lines);
    addSample(screen, "Toolbar", make<Toolbar>(QRectF(0, 0, 320, 44)));
});
