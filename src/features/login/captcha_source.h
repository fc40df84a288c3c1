#pragma once

#include "features/login/login_form.h"
#include "kit/waiting/asking.h"
#include "services/account/user_service.h"

// Fetches captchas for a view, for the requests that don't bring their own. A failure is silent: the view's button
// tries again.
class CaptchaSource : public Object {
public:
    explicit CaptchaSource(const Ref<CaptchaView> &view);

    void getCaptcha(); // A new one.
    const QString &key() const { return key_; } // Of the one that shows. Null before the first.

private:
    void captchaDataDidLoad(const VLCaptcha &reply);

    const Ref<CaptchaView> view_;
    VLUserService service_;
    Asking asking_;
    QString key_;
};
