/*
 * Builds and runs the narrow panels that come in from the right, on top of VLSlideLayer's shared
 * layer. setUp() gives a screen its size, bar and body; slideIn() opens it, and the back button or
 * close() ends it. The other functions serve screens inside: one tells whether a screen belongs to
 * the panel, one blocks the window during a wait, and one adds rows with a mark to a table.
 */
#include "kit/panels/side_panel.h"

#include "kit/overlays/loading_view.h"
#include "kit/panels/slide_layer.h"
#include "kit/tables/fixed_table.h"
#include "kit/view_parts.h"
#include "ui/touch/keys.h"
#include "ui/views/image_view.h"
#include "ui/views/window.h"

namespace SidePanel {

static ui::Button &addTextButton(ui::View &bar, double x, const Choice &choice)
{
    auto &button = bar.add(make<ui::Button>(QRectF(x, 0, 54, BarHeight), choice.title, 14));
    button.setTitleColor(Palette::ink);
    button.setTitleColor(Palette::teal, ui::Highlighted);
    button.setTitleColor(Palette::soft, ui::Disabled);
    button.on(ui::Tapped, { &button, [action = choice.action] { action(); } });
    return button;
}

static ui::Button &addBackButton(ui::View &bar, ui::ViewController &screen, const QString &image)
{
    const auto goBack = [&screen] {
        const ui::NavigationController *const stack = screen.navigationController();
        // Editing ends first, while the screen is still in place. With one screen in the stack
        // there is nothing to pop, so the whole panel closes.
        screen.view().endEditing();
        stack && stack->screens().size() > 1 ? screen.leave() : close();
    };
    auto &button = bar.add(make<ui::Button>(QRectF(0, 0, BarHeight, BarHeight)));
    button.setImage(image);
    button.on(ui::Tapped, { &screen, goBack });
    return button;
}

Ref<ui::Button> setUp(ui::ViewController &screen, const Ref<ui::View> &body, const Bar &bar)
{
    ui::View &view = screen.view();
    // VLSlideLayer takes the frame of this view for the navigation controller's view, so this
    // width decides how far the panel reaches in.
    view.setSize({ Width, UIFactory::screenHeight() });
    view.setBackground(Palette::page);
    view.add(body).setFrame(view.bounds().adjusted(0, BarHeight, 0, 0));
    body->setResizing(ui::FlexibleHeight);

    auto &top = view.add(make<ui::View>(QRectF(0, 0, Width, BarHeight)));
    top.setBackground(Palette::white);
    // Spans 30 to 240, so its middle is at 135, half of the panel's width. The buttons are added
    // later and lie above it where they overlap.
    addLabel(top, { 30, 0, 210, BarHeight }, bar.title, 16, Palette::black, Qt::AlignHCenter);
    UIFactory::addLine(top, UIFactory::AtBottom);
    ui::Keys::setRole(bar.back.action ? addTextButton(top, 0, bar.back) : addBackButton(top, screen, bar.backImage),
        ui::Keys::Role::Cancel);
    // Starts at 216, so that with its width of 54 it ends at 270, the panel's edge.
    return bar.right.action ? &addTextButton(top, 216, bar.right) : nullptr;
}

void slideIn(const Ref<ui::ViewController> &screen, Action<> closed)
{
    // Passed as `closedAction`, because a `completion` could be replaced by the one close() hands
    // over.
    VLSlideLayer::sharedLayer().callSlideLayerWithViewCtrlor(screen, SlideEdge::Right, { .closedAction = closed });
}

void close(Action<> then)
{
    // A picker in the upper layer goes too; it was opened from the panel.
    VLSlideLayer::upperLayer().closeSlideLayer();
    VLSlideLayer &layer = VLSlideLayer::sharedLayer();
    // Without a panel `then` runs at once. Handed to closeSlideLayer() it would be kept and run
    // when some later panel closes.
    layer.slipPage() ? layer.closeSlideLayer(then) : then();
}

bool holds(const ui::ViewController &screen)
{
    const ui::NavigationController *const stack = VLSlideLayer::sharedLayer().slipNav();
    // The null check matters: with no panel open, a screen outside any navigation controller would
    // otherwise match, null against null.
    return stack && stack == screen.navigationController();
}

Waiting lockingSpinner()
{
    return { [](ui::View &host) {
        const auto shield = make<Overlay>(ui::window().bounds());
        // The shield goes up only while the shared panel is there; elsewhere the spinner works
        // alone.
        if (VLSlideLayer::sharedLayer().slipPage())
            ui::window().cover(shield, {});
        VLLoadingView::showFromView(host);
        // The host is held weakly, as it may be gone when the wait ends. The shield is held
        // strongly and must go in either case, or it would go on covering the window.
        return Action<>::unowned([shield, host = Weak<ui::View>(&host)] {
            if (host)
                VLLoadingView::closeFromView(*host.get());
            shield->removeFromSuperview();
        });
    } };
}

ui::View &addTickRow(FixedTable &table, const TickRow &row)
{
    constexpr double MarkSize = 18;
    const QString image = row.mark == TickRow::Radio ? (row.isTicked ? "radio_select" : "radio_nomal")
                                                     : (row.isTicked ? "select_select" : "select_normal");
    ui::TableCell &cell = table.addRow(row.height, row.tapped, row.deleted);
    cell.setBackground(row.isTicked ? Palette::white : Palette::page);
    // A dimmed row shows no highlight when pressed, but its `tapped` action is still handed to the
    // table.
    cell.setSelectionColor(row.isDimmed ? Palette::clear : Palette::pale);
    UIFactory::addLine(cell, UIFactory::AtBottom).setX(row.lineLeft);

    // In a row 44 high the mark starts at (44 - 18) / 2 = 13. A given 0 counts as a value and puts
    // it at the top.
    const double markTop = row.markTop.value_or((row.height - MarkSize) / 2);
    cell.content().add(make<ui::ImageView>(QRectF(row.markLeft, markTop, MarkSize, MarkSize), image));
    // Set on the content, so the words a caller adds later fade along with the mark.
    cell.content().setAlpha(row.isDimmed ? 0.6 : 1);
    return cell.content();
}

}
