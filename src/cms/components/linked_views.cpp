#include "cms/components/linked_views.h"

#include "core/images/web_image_engine.h"
#include "ui/controls/spinner.h"
#include "ui/views/animation.h"

#include <numbers>

namespace {

// Made when it is first wanted: a page has hundreds of components that never wait.
struct WaitSpinner {
    Ref<ui::Spinner> view;
};

}

void startWait(ui::View &component)
{
    // The attached slot holds one spinner per component, so a second wait starts the same one
    // again.
    Ref<ui::Spinner> &spinner = component.attached<WaitSpinner>().view;
    if (!spinner) {
        const auto style = dynamic_cast<ui::Button *>(&component) ? ui::Spinner::White : ui::Spinner::Grey;
        spinner = make<ui::Spinner>(component.bounds(), style);
        component.add(spinner).setResizing(ui::FlexibleSize);
    }
    spinner->start();
}

void stopWait(ui::View &component)
{
    // A component that never waited has an empty slot, and nothing is added for it.
    if (const Ref<ui::Spinner> spinner = component.attached<WaitSpinner>().view)
        spinner->stop();
}

CMSButton::CMSButton(QRectF frame, const QString &linkURL, Weak<CMSTarget> target)
    : Button(frame)
    , linkURL_(linkURL)
{
    on(ui::Tapped, { this, [this, target] { target->callTargetTrigger(linkURL_); } });
}

void CMSButton::show(const CMSComponent::Picture &picture)
{
    // simplified() turns tabs and line breaks into spaces, and remove() then takes out every
    // space, also those inside the address.
    const QString url = picture.url.simplified().remove(' ');
    // A picture already in memory shows at once; otherwise the named image holds the place until
    // the download calls back.
    const ui::Image known = VLWebImageEngine::imageInMemory(url);
    setBackgroundImage(known ? known : ui::Image(picture.name));
    // With neither address nor name, the backgrounds of the other states are cleared too.
    if (url.isEmpty() && picture.name.isEmpty())
        setStatePhotos({});
    if (!url.isEmpty()) {
        VLWebImageEngine::downloadImageFromUrl(
            url, *this, ui::Normal, this, { this, [this](const ui::Image &image) { setBackgroundImage(image); } });
    }
}

void CMSButton::setStatePhotos(const ui::Image &photoSel, const ui::Image &photoHigh)
{
    setBackgroundImage(photoSel, ui::Selected);
    setBackgroundImage(photoSel, ui::Disabled);
    setBackgroundImage(photoHigh ? photoHigh : photoSel, ui::Highlighted);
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
        // The turn starts before the report, so that a target that calls stopAnimating while it
        // handles the link has the last word.
        startAnimating();
        target->callTargetTrigger(linkURL);
    };
    on(ui::Tapped, { this, report });
}

void CMSActivityButton::startAnimating()
{
    // If a turn is still running, setting the flag is enough: its end sees the flag and goes on.
    // Calling spin here would start a second animation over the first.
    animating_ = true;
    if (!isTurning_)
        spin();
}

void CMSActivityButton::spin()
{
    const auto didTurn = [this](bool finished) {
        // Cleared even when the turn was cut short or the view has left its window, so that a
        // later startAnimating can spin again.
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
