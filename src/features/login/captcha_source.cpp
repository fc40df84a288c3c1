/*
 * Asks the service for a captcha and hands its address to the view, which fetches the picture. The
 * view calls back here when it has no address left.
 */
#include "features/login/captcha_source.h"

CaptchaSource::CaptchaSource(const Ref<CaptchaView> &view)
    : view_(view)
{
    view->onMissingAddress({ this, &CaptchaSource::getCaptcha });
}

void CaptchaSource::getCaptcha()
{
    view_->setLoading(true);
    // Nothing is sent when begin() yields no callback.
    if (const auto done = asking_.begin(*view_, Waiting::none(), this, &CaptchaSource::captchaDataDidLoad))
        service_.signupGet_captcha(done);
}

void CaptchaSource::captchaDataDidLoad(const VLCaptcha &reply)
{
    if (reply.hasError)
        return view_->setLoading(false);
    // Key and picture change together; an error leaves both as they were.
    key_ = reply.captcha_key;
    view_->load(reply.captcha_url);
}
