/*
 * Lays out a toolbar with a back button on the left, which runs the given action, and a title
 * centred in the bar.
 */
#include "features/magazines/magazine_bar.h"

#include "kit/view_parts.h"
#include "ui/controls/button.h"
#include "ui/touch/keys.h"

MagazineBar::MagazineBar(double width, const QString &title, const QString &backTitle, Action<> back)
    : Toolbar({ 0, 0, width, 47 })
{
    const double backWidth = std::max(65.0, graphics::textSize(backTitle, 12).width() + 20);
    auto &button = add(make<ui::Button>(QRectF(12, 9, backWidth, 29), backTitle, 12));
    ui::Keys::setRole(button, ui::Keys::Role::Cancel).setBackgroundImage("MBack");
    button.setTitleColor(Palette::ink);
    button.setTitleInset({ 5, 0, 0, 0 }); // Clear of the tip.
    button.on(ui::Tapped, { this, [back] { back(); } });

    // 95 is kept free on both sides, which centres the title and clears a back button up to 83
    // wide.
    addLabel(*this, { 95, 9.5, width - 190, 28 }, title, ui::bold(24), Palette::white, Qt::AlignCenter)
        .setTextShadow(Palette::ink, { 0, -2 });
}
