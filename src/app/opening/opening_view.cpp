/*
 * Runs the launch overlay on timers. The splash goes up at once, the intro slips in beneath it if
 * this version still needs one, and later the splash turns away. Splash and intro leave through
 * remove(), in either order of finishing, and the last to go takes the overlay with it and posts
 * the notice.
 */
#include "app/opening/opening_view.h"

#include "app/opening/splash_picture.h"
#include "app/opening/wheel_view.h"
#include "base/notices.h"
#include "base/user_defaults.h"
#include "core/request/identity.h"
#include "shell/app_notices.h"
#include "ui/views/animation.h"
#include "ui/web/web_page.h"

#include <numbers>

static constexpr double IntroDelay = 0.5; // The wheel is costly to paint, and the first frame shows only the splash.
static constexpr double EngineDelay = 1; // Nobody can touch anything yet, and home has been built.
static constexpr double SplashSeconds = 3;
static constexpr double PageTurnSeconds = 0.75;

OpeningView::OpeningView(QRectF frame)
    : View(frame)
{
    after(IntroDelay, { this, &OpeningView::loadIntroView });
    after(EngineDelay, { this, ui::WebPage::startEngine });
    pageTurnEffect();
}

ui::View *OpeningView::hitTest(QPointF point)
{
    View *const hit = View::hitTest(point);
    // A touch that meets no part falls through to what lies below the overlay.
    return hit == this ? nullptr : hit;
}

void OpeningView::loadIntroView()
{
    // Without the intro the splash is the sole part, and its removal ends the opening.
    if (Utilities::compareVersionStr(UserDefaults::value(IntroducedVersionKey).text()) >= 0)
        return;
    wheelIntroView_ = make<VLWheelView>(bounds(), Action<>(this, &OpeningView::introViewFinishShowing));
    // Index 0 is the bottom, so the splash still covers it.
    insert(wheelIntroView_, 0);
}

void OpeningView::introViewFinishShowing()
{
    // Stored at the end of the intro, so a launch that is broken off before leaves the old value.
    UserDefaults::set(IntroducedVersionKey, Client::version());
    // A second tap during the fade would start another removal, and by then wheelIntroView_ may be
    // null.
    wheelIntroView_->setInteractive(false);
    // The exchange empties the member, while its temporary result keeps the view alive until
    // remove() returns.
    ui::animate(0.5, [this] { wheelIntroView_->setAlpha(0); },
        { .done = { this, [this] { remove(*std::exchange(wheelIntroView_, nullptr)); } } });
}

void OpeningView::pageTurnEffect()
{
    defaultImage_->setImage(SplashPicture::bundled());
    defaultImage_->setFit(ui::ImageView::Fill);
    defaultImage_->setInteractive(true); // Nobody shall tap what they can't see.
    // Anchor and position both name the bottom left corner, so the picture stays in place but
    // turns about its left edge.
    defaultImage_->setAnchor({ 0, 1 });
    defaultImage_->setPosition({ 0, height() });
    add(defaultImage_);

    // The bundled picture is up already and stays if nothing usable is stored.
    SplashPicture::loadStored({ this, [this](const ui::Image &picture) {
                                   if (picture)
                                       defaultImage_->setImage(picture);
                               } });
    after(SplashSeconds, { this, &OpeningView::turnPage });
}

void OpeningView::turnPage()
{
    defaultImage_->setTransform({ .perspective = -0.001 });
    // A quarter turn leaves the picture edge on, thus out of sight, when it is removed.
    ui::play(*defaultImage_, "flip",
        { .property = ui::Property::TurnY,
            .values = { 0, -std::numbers::pi / 2 },
            .seconds = PageTurnSeconds,
            .holds = true,
            .done = { this, [this] { remove(*defaultImage_); } } });
}

void OpeningView::remove(View &part)
{
    part.removeFromSuperview();
    // The intro comes after 0.5 seconds and the splash goes after 3.75 at the earliest, so the
    // overlay isn't found empty before the intro had its chance.
    if (!subviews().isEmpty())
        return;
    removeFromSuperview();
    notify(AppNotice::openingDidEnd);
}
