#include "cms/components/linked_views.h"

#include "core/images/web_image_engine.h"
#include "ui/views/animation.h"

#include <numbers>

CMSButton::CMSButton(QRectF frame, const QString &linkURL, Weak<CMSTarget> target)
    : Button(frame)
    , linkURL_(linkURL)
{
    on(ui::Tapped, { this, [this, target] { target->callTargetTrigger(linkURL_); } });
}

void CMSButton::show(const CMSComponent::Picture &picture)
{
    const QString url = picture.url.simplified().remove(' ');
    const ui::Image known = VLWebImageEngine::imageInMemory(url);
    setBackgroundImage(known ? known : ui::Image(picture.name));
    if (!url.isEmpty()) {
        VLWebImageEngine::downloadImageFromUrl(
            url, *this, ui::Normal, this, { this, [this](const ui::Image &image) { setBackgroundImage(image); } });
    }
}

CMSImageView::CMSImageView(QRectF frame, const QString &linkURL, Weak<CMSTarget> target)
    : VLURLImageView(frame)
    , target_(std::move(target))
{
    setLinkURL(linkURL);
    setDelegate(this);
}

void CMSImageView::show(const CMSComponent::Picture &picture)
{
    if (picture.url.isEmpty())
        updateLayer(picture.name);
    else
        load(picture.url, picture.name);
}

void CMSImageView::vlURLImageViewDidTap(VLURLImageView &, QPointF, const ui::Image &)
{
    target_->callTargetTrigger(linkURL());
}

CMSActivityButton::CMSActivityButton(QRectF frame, const QString &linkURL, Weak<CMSTarget> target)
    : Button(frame)
{
    const auto report = [this, linkURL, target] {
        if (linkURL.isEmpty() || !target)
            return;
        startAnimating();
        target->callTargetTrigger(linkURL);
    };
    on(ui::Tapped, { this, report });
}

void CMSActivityButton::startAnimating()
{
    animating_ = true;
    if (!isTurning_)
        spin();
}

void CMSActivityButton::spin()
{
    const auto didTurn = [this](bool finished) {
        isTurning_ = false;
        if (finished && animating_ && isInWindow())
            spin();
    };
    isTurning_ = true;
    ui::play(*this, "spinAnimation",
        { .property = ui::Property::Turn,
            .values = { 0, 2 * std::numbers::pi },
            .seconds = 1,
            .done = { this, didTurn } });
}
