/*
 * Drops one flake for each addFlake() call, with random place, size, depth and speed, and closes
 * on a touch or when the timer from fire() runs out. Both ways lead through close(), which reports
 * to the owner a single time.
 */
#include "kit/overlays/snow_view.h"

#include "ui/views/animation.h"
#include "ui/views/image_view.h"

#include <QRandomGenerator>

#include <numbers>

VLSnowView::VLSnowView(QRectF frame, Action<> didClose)
    : View(frame)
    , didClose_(std::move(didClose))
{
    add(make<ui::ImageView>(QRectF(0, 0, 320, 50), "decoration"));
}

void VLSnowView::fire()
{
    disappearTimer_.once(10, { this, &VLSnowView::close });
}

void VLSnowView::stopFire()
{
    disappearTimer_.stop();
}

void VLSnowView::addFlake()
{
    const auto chance = [](int from, int below) -> double { return QRandomGenerator::global()->bounded(from, below); };
    const double left = chance(0, 320);
    // The chance is a double, so the division keeps its fraction: 1 gives 30 points, 9 gives about
    // 16.7, and small flakes are the more frequent.
    const double side = 15 + 15 / chance(1, 10);
    // The 50 keeps the range from being empty when the view has no height.
    const double depth = chance(0, std::max(int(height()), 0) + 50);
    const double seconds = 4 + 4 / chance(1, 100);
    // The sign flips with each flake, so neighbours turn in opposite directions.
    const double turn = 2 * std::numbers::pi * std::exchange(rotationSign_, -rotationSign_);

    const auto flake = make<ui::ImageView>(QRectF(left, 0, side, side), "flake");
    // One place below the top: the hills, added first, stay last in the list and hide where the
    // flakes begin.
    insert(flake, subviews().size() - 1);
    const auto play = [&](const char *name, ui::Property property, const QList<double> &values) {
        ui::play(*flake, name, { property, values, seconds, ui::Curve::EaseIn });
    };
    play("x", ui::Property::X, { left, left });
    play("y", ui::Property::Y, { 20, depth });
    play("fade", ui::Property::Alpha, { 1, 0 });
    play("turn", ui::Property::Turn, { 0, turn, 0 });
}

void VLSnowView::close()
{
    // A touch and the timer can both get here; only the first one passes.
    if (!std::exchange(isAlive_, false))
        return;
    setInteractive(false);
    stopFire();
    didClose_();
}
