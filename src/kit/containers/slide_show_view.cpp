/*
 * Shows views one after another on slides_, a layer above a spinner and a waiting text.
 * showSlideView() wraps the view in a slide of its own, places it where startOf() says and
 * animates it home, while the slide before it dims and is then removed. clearContent() empties the
 * layer and fades the spinner and text back in.
 */
#include "kit/containers/slide_show_view.h"

#include "kit/palette.h"
#include "ui/views/animation.h"

static constexpr double SlideSeconds = 0.3;

VLSlideShowView::VLSlideShowView(QRectF frame)
    : View(frame)
    , spinner_(make<ui::Spinner>())
    , waitLabel_(make<ui::Label>(QRectF(), "载入中,请稍候...", ui::bold(16), Palette::mid))
{
    constexpr double TextWidth = 132;
    const double left = (width() - TextWidth) / 2;
    add(spinner_).setFrame({ left - 17, (height() - 25) / 2, 25, 25 });
    // Otherwise the spinner would vanish as soon as it stops, instead of fading out with the text.
    spinner_->setHidesWhenStopped(false);
    spinner_->start();
    add(waitLabel_).setFrame({ left + 10, (height() - 20) / 2, TextWidth, 20 });
    add(slides_).setClips(true);
}

void VLSlideShowView::showSlideView(const Ref<View> &view, SlideType type)
{
    if (!view)
        return;
    stopWaiting();
    showView_ = view;

    // Looked up before the new slide is added, as the last subview would then be the new one.
    if (const QList<Ref<View>> shown = slides_->subviews(); !shown.isEmpty()) {
        View *const last = shown.last().get();
        ui::animate(SlideSeconds, [last] { last->setAlpha(0.3); }, { .done = { last, &View::removeFromSuperview } });
    }
    View &slide = slides_->add(make<View>(QRectF(startOf(type), size())));
    slide.setAlpha(type == SlideType::Fade ? 0 : 1);
    slide.add(view);
    ui::animate(SlideSeconds, [&] {
        slide.setAlpha(1);
        slide.setFrame(bounds());
    });
}

// Where a slide begins, relative to its resting place: in a view 320 wide, FromRight starts at x =
// 320. Fade and AtOnce start at home.
QPointF VLSlideShowView::startOf(SlideType type) const
{
    switch (type) {
    case SlideType::FromBottom:
        return { 0, height() };
    case SlideType::FromTop:
        return { 0, -height() };
    case SlideType::FromLeft:
        return { -width(), 0 };
    case SlideType::FromRight:
        return { width(), 0 };
    default:
        return {};
    }
}

void VLSlideShowView::clearContent()
{
    slides_->removeSubviews();
    startWaiting();
}

void VLSlideShowView::startWaiting()
{
    spinner_->start();
    fadeWaitingTo(1);
}

void VLSlideShowView::stopWaiting()
{
    spinner_->stop();
    fadeWaitingTo(0);
}

void VLSlideShowView::fadeWaitingTo(double alpha)
{
    // Already there, as when one slide follows another: nothing to fade.
    if (spinner_->alpha() == alpha)
        return;
    ui::animate(SlideSeconds, [&] {
        spinner_->setAlpha(alpha);
        waitLabel_->setAlpha(alpha);
    });
}
