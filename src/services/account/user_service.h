#pragma once

#include "core/request/old_service.h"
#include "services/account/user_records.h"

// What the customer has read in a captcha's picture, and which one it was.
struct CaptchaAnswer {
    QString key;
    QString code;
};

// How the customer has shown who they are: by a code that went to an address or a number, or by the payment password.
// Only one of these is filled.
struct IdentityProof {
    QString email = {};
    QString mobile = {};
    QString code = {}; // In small letters, as it was checked.
    QString paymentPassword = {};
};

// Logging in and out, registering, an account's summaries and its security. It leaves the session to its callers.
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
    void signOutStranger(Action<const VLModel &> done); // Whose login this client has never heard of.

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

    using Done = Action<const VLModel &>;
    enum class CodePurpose { Identity = 11, NewMobile = 1 };

    void checkIfSetPaymentPassword(Action<const VLPaymentPasswordState &> done);
    void getUserTelsAndEmail(Action<const VLUserContacts &> done);
    void sendSMSverifyCode(const QString &mobile, CodePurpose purpose, Done done);
    void sendEmailVerifyCode(const QString &email, Done done);

    // These and bindMobile() may be answered with ImageCaptchaNeeded. A captcha with a null code isn't sent.
    void checkSMSVerifyCode(const QString &code, const QString &mobile, const CaptchaAnswer &captcha, Done done);
    void checkEmailVerifyCode(const QString &code, const QString &email, const CaptchaAnswer &captcha, Done done);
    void checkPaymentPassword(const QString &password, const CaptchaAnswer &captcha, Done done);

    void setPaymentPassword(const QString &password, const IdentityProof &proof, Done done); // By a code.
    void changePaymentPasswordWithOldPassword(const QString &oldPassword, const QString &newPassword, Done done);
    void bindMobile(const QString &mobile, const QString &smsCode, const CaptchaAnswer &captcha,
        const IdentityProof &proof, Done done); // An account without any way to prove itself needs no proof.
    void resetPassword(const QString &password, const IdentityProof &proof, Done done);
};
