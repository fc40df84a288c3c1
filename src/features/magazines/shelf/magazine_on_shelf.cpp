/*
 * Builds a book from six image layers and swings its cover open or shut. The constructor poses it
 * closed, loadCoverAndInsideContentWithIssueName() fetches the first spread on a worker, and a
 * flip animates pose() while a timer calls showSide() halfway. Until the spread arrives, the inner
 * pages are plain white.
 */
#include "features/magazines/shelf/magazine_on_shelf.h"

#include "device/profile.h"
#include "features/magazines/files/issue_files.h"
#include "features/magazines/magazine_bar.h"
#include "kit/view_parts.h"
#include "ui/views/animation.h"

#include <numbers>

namespace {

struct Spread {
    ui::Image left; // Mirrored, since it is seen from behind.
    ui::Image right;
};

// Works in pixels, points times the device scale: fits the page into the room, then cuts two
// pieces side by side from its left edge, each half of MagazineSize wide.
Spread firstSpreadOf(const QString &date, QSizeF room)
{
    const double scale = device::profile().scale;
    const QSize half = (QSizeF(MagazineSize.width() / 2, MagazineSize.height()) * scale).toSize();
    const ui::Image page = IssueFiles::pageImage(date, 1);
    const ui::Image fitted = page.resized(page.size().scaled(room * scale, Qt::KeepAspectRatio));
    return { fitted.cropped({ QPoint(), half }).mirrored(), fitted.cropped({ QPoint(half.width(), 0), half }) };
}

}

MagazineOnShelf::MagazineOnShelf(QRectF frame, const ui::Image &cover)
    : View(frame)
    , backCover_(addLayer(Palette::white))
    , backShadow_(addLayer(Palette::black))
    , frontCover_(addLayer(Palette::clear))
    , frontShadow_(addLayer(Palette::black))
    , insideLeft_(addLayer(Palette::white))
    , insideShadow_(addLayer(Palette::black))
{
    frontCover_->setImage(cover);
    pose(Side::Cover);
    showSide(Side::Cover);
}

// Each layer lands on top of those before it, so the order of the members is the stacking order.
// The anchor makes the left edge the hinge.
Ref<ui::ImageView> MagazineOnShelf::addLayer(QColor color)
{
    auto &layer = add(make<ui::ImageView>(bounds()));
    layer.setBackground(color);
    layer.setAnchor({ 0, 0.5 });
    layer.setPosition({ 0, 0 });
    return &layer;
}

void MagazineOnShelf::loadCoverAndInsideContentWithIssueName(const QString &date)
{
    const QSizeF room(UIFactory::screenHeight() + 20, MagazineSize.height());
    const auto show = [this](const Spread &spread) {
        insideLeft_->setImage(spread.left);
        backCover_->setImage(spread.right);
    };
    inBackground([date, room] { return firstSpreadOf(date, room); }, { this, show });
}

// Halfway the cover is seen from its edge, and its other side takes over.
void MagazineOnShelf::flip(Side to)
{
    ui::animate(Seconds, [&] { pose(to); }, { .curve = ui::Curve::Linear });
    halfway_.once(Seconds / 2, { this, [this, to] { showSide(to); } });
}

void MagazineOnShelf::pose(Side side)
{
    const bool isOpen = side == Side::Inside;
    // A book a quarter as high as MagazineSize grows 4 times.
    const double zoomScale = isOpen ? MagazineSize.height() / height() : 1;
    for (const auto &layer : { backCover_, backShadow_ })
        layer->setTransform({ .scale = zoomScale });
    for (const auto &layer : { frontCover_, frontShadow_, insideLeft_, insideShadow_ })
        layer->setTransform({ .turnY = isOpen ? -std::numbers::pi : 0, .scale = zoomScale });
    backShadow_->setAlpha(isOpen ? 0 : 0.7);
    // These two shades meet at 0.5 halfway, so the change of sides brings no jump in darkness.
    frontShadow_->setAlpha(isOpen ? 1 : 0);
    insideShadow_->setAlpha(isOpen ? 0 : 1);
}

// Both sides share one place and turn, with the inside on top, so a visible inside would cover the
// front.
void MagazineOnShelf::showSide(Side side)
{
    for (const auto &layer : { frontCover_, frontShadow_ })
        layer->setHidden(side != Side::Cover);
    for (const auto &layer : { insideLeft_, insideShadow_ })
        layer->setHidden(side != Side::Inside);
}
