/*
 * Lays a cover over the window, flies the picture from the thumbnail to a square as wide as the
 * window, then presents the viewer behind the cover and fades the cover away.
 */
#include "features/reviews/see_big_image_segue.h"

#include "kit/overlays/overlay.h"
#include "kit/palette.h"
#include "ui/views/image_view.h"
#include "ui/views/window.h"

static constexpr double ZoomSeconds = 0.4;
static constexpr double HandOverSeconds = 0.2;

void zoomInto(const Ref<ui::ViewController> &viewer, ui::ViewController &from, const ui::View &thumbnail,
    const ui::Image &picture)
{
    ui::Window &window = ui::window();
    Overlay &cover = window.cover(make<Overlay>(window.bounds()), {});
    ui::ImageView &flying = cover.add(make<ui::ImageView>(thumbnail.convert(thumbnail.visibleContent()), picture));
    flying.setFit(ui::ImageView::Whole);

    // Holds the viewer until the flight ends, but the screen only weakly: if that has gone or left
    // the window, the cover just fades.
    const auto handOver = [viewer, source = Weak<ui::ViewController>(&from), cover = &cover] {
        if (ui::ViewController *const screen = source.get(); screen && screen->view().isInWindow())
            screen->present(viewer, ui::Entrance::AtOnce);
        cover->bringToFront();
        fadeAway(*cover, HandOverSeconds);
    };
    const double side = window.width();
    const auto grow = [&] {
        cover.setBackground(Palette::black);
        // In a window of 320 by 568 the square lies at y = 124, where the viewer's own page
        // centres its picture.
        flying.setFrame({ 0, (window.height() - side) / 2, side, side });
    };
    ui::animate(ZoomSeconds, grow, { .done = { &cover, handOver } });
}
