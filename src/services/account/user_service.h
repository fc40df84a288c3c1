#pragma once

#include "core/request/old_service.h"
#include "services/account/user_records.h"

// What the customer has read in a captcha's picture, and which one it was.
struct CaptchaAnswer {
    QString key;
    QString code;
};

// Logging in and out, registering, and the summaries of an account. It leaves the session to its callers.
class VLUserService : public VLOldService {
public:
    using LoginAction = Action<const VLUserLogin &>;

    // The captcha is sent only if it has a key.
    void signInForUserEncodePwsAndPost(
        const QString &userName, const QString &password, const CaptchaAnswer &captcha, LoginAction done);
    void signInForUser(const QString &userName, const QString &password, LoginAction done); // In the address.
    void signInForH5(LoginAction done); // Asks whose the session's token is.
    void thirdLogin(const QString &thirdName, const QString &thirdId, const QString &session, LoginAction done);
    void alipayOAuthWithUserId(const QString &userId, const QString &code, LoginAction done);
    void signOutUser(Action<const VLModel &> done);

    // By mobile number: the first has a code sent to it, the second hands that in.
    void signupWith(
        const QString &mobile, const QString &password, const QString &contract, Action<const VLModel &> done);
    void verify(const QString &mobile, const QString &code, const QString &registerType, Action<const VLModel &> done);

    void signupGet_captcha(Action<const VLCaptcha &> done);
    void signupWithEmail(
        const QString &email, const QString &password, const CaptchaAnswer &captcha, Action<const VLModel &> done);

    void getCustInfo(Action<const VLCustInfo &> done);
    void getMyveloraInfo(Action<const VLMyveloraInfo &> done);
    void getCmsMessagecount(Action<const VLCMSmessage &> done);
};
