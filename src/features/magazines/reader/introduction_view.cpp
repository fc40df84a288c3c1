/*
 * Lays a hint picture on a dimmed ground over a host view, fades it in, and fades it out again on
 * a tap.
 */
#include "features/magazines/reader/introduction_view.h"

#include "kit/palette.h"
#include "ui/touch/keys.h"
#include "ui/views/animation.h"
#include "ui/views/image_view.h"

static constexpr double IntroductionFadeSeconds = 1.5;

void IntroductionView::showYourself(ui::View &host)
{
    auto &view = host.add(make<IntroductionView>(host.bounds()));
    ui::animate(IntroductionFadeSeconds, [&view] { view.setAlpha(1); });
}

IntroductionView::IntroductionView(QRectF frame)
    : Control(frame)
{
    // Starts unseen, so that showYourself() has something to fade in from.
    setAlpha(0);
    ui::Keys::setRole(*this, ui::Keys::Role::Cancel);
    setBackground(colorWithHex(0, 0.3));
    add(make<ui::ImageView>(QRectF(), "huabaoxingongneng")).setPosition(bounds().center());
}

void IntroductionView::didTap(QPointF)
{
    // Removed only once the fade is over, or it would vanish at once.
    ui::animate(IntroductionFadeSeconds, [this] { setAlpha(0); }, { .done = { this, &View::removeFromSuperview } });
}
