/*
 * Builds the parts of the login forms: an underlined field, a captcha picture and a button with a
 * turning ring. Most of the logic is in CaptchaView, where load() takes a new address, refresh()
 * fetches it again, and didLoad() decides what a failure means.
 */
#include "features/login/login_form.h"

#include "kit/palette.h"
#include "ui/views/animation.h"

#include <numbers>

FormField::FormField(QRectF frame, const QString &placeholder)
    : TextField(frame)
{
    setPlaceholder(placeholder);
    setFont(14);
    setTextColor(Palette::ink);
    setClearButton(true);
    add(bottomline_).setFrame({ 0, height() - 0.5, width(), 0.5 });
    setMark(Mark::None);
}

void FormField::setMark(Mark mark)
{
    bottomline_->setBackground(
        mark == Mark::Faulty ? Palette::orange : Palette::grey(mark == Mark::Edited ? 156 : 235));
}

// Adds 40 to the width for the reload button, so a picture of 110 makes a view of 150. The
// button's and spinner's initialisers read picture_ and reloadButton_, which fixes the order of
// the members.
CaptchaView::CaptchaView(QPointF origin, QSizeF pictureSize)
    : View({ origin, pictureSize + QSizeF(40, 0) })
    , picture_(make<ui::ImageView>(QRectF({}, pictureSize)))
{
    add(picture_).setBorder(0.5, Palette::grey(225));
    add(reloadButton_).setImage(ui::Image("refresh").tinted(Palette::mid));
    reloadButton_->on(ui::Tapped, { this, &CaptchaView::refresh });
    add(spinner_);
}

void CaptchaView::load(const QString &url)
{
    url_ = url;
    // A new address starts afresh: if its first picture fails, no further captcha is requested
    // without a tap.
    wasShown_ = false;
    fetch();
}

void CaptchaView::fetch()
{
    download_ = net::send({ url_ }, { this, &CaptchaView::didLoad });
    setLoading(true);
}

void CaptchaView::refresh()
{
    // An empty address means that didLoad() has given the old one up, or that none has come yet.
    if (url_.isEmpty() && asksForNew_)
        asksForNew_();
    else if (!download_)
        fetch();
}

void CaptchaView::didLoad(const net::Response &response)
{
    // A failed response is decoded as empty data and so ends like an unreadable picture.
    const ui::Image picture = ui::Image::decode(response.isOk() ? response.body : QByteArray());
    picture_->setImage(picture ? picture : "NeedRefresh");
    // Before asksForNew_, which may start the spinner again.
    setLoading(false);

    // The shop may have forgotten this one. A new one that doesn't come either waits for a tap.
    const bool wasShown = std::exchange(wasShown_, bool(picture));
    if (!picture && asksForNew_) {
        // With the address gone, the next tap asks for a new captcha. If a picture had shown
        // before, that happens at once. Without asksForNew_ the address is kept and tried again.
        url_.clear();
        if (wasShown)
            asksForNew_();
    }
}

void CaptchaView::setLoading(bool loading)
{
    reloadButton_->setHidden(loading);
    loading ? spinner_->start() : spinner_->stop();
}

SubmitButton::SubmitButton()
    : Button({ 0, 0, Side, Side })
{
    setImage("login_btn_enable");
    setImage("login_btn_Highlighted", ui::Highlighted);
    setImage("login_btn_disable", ui::Disabled);
    add(ring_).setHidden(true);
}

void SubmitButton::setWaiting(bool waiting)
{
    ring_->setHidden(!waiting);
    // Stops the animation as well as hiding the ring, since it would repeat without end.
    if (!waiting)
        return ui::stop(*ring_, "turn");
    ui::play(*ring_, "turn",
        { .property = ui::Property::Turn, .values = { 0, 2 * std::numbers::pi }, .seconds = 2, .repeats = true });
}
