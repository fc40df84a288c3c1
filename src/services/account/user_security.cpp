/*
 * Sends the requests around codes, payment passwords and proofs of identity. Small helpers turn a
 * CaptchaAnswer or an IdentityProof into parameters; the public methods join these to their own
 * and pass the call, with the caller's callback, to asynRead, asynGet or asynPost. Nothing is
 * remembered between calls, so whoever has had a code checked must hand it in again, inside the
 * proof, with the request that it is to prove.
 */
#include "services/account/user_service.h"

// The requests of VLUserService that guard an account.

static VLUserContacts assembleContacts(const Value &reply)
{
    VLUserContacts contacts;
    contacts.email = reply["email"].text();
    contacts.mobile_phone = reply["mobile_phone"].text();
    for (const Value &number : reply["order_tels"].elements())
        contacts.order_tels.append(number.text());
    return contacts;
}

static VLPaymentPasswordState assemblePaymentPasswordState(const Value &reply)
{
    VLPaymentPasswordState state;
    state.PaymentPassIsset_flg = reply["PaymentPassIsset_flg"].flag();
    return state;
}

static Params captchaOfCheck(const CaptchaAnswer &captcha)
{
    // The test is for null, not for empty: an empty code still sends both parameters. The code is
    // put in small letters, the key goes as it is.
    if (captcha.code.isNull())
        return {};
    return { { "captcha_code", captcha.code.toLower() }, { "captcha_key", captcha.key } };
}

// Empty for a proof by payment password, which travels in the body.
static Params proofByCode(const IdentityProof &proof)
{
    // The email wins if both are filled. The code isn't lowered here, so the caller must already
    // hold it in the form in which it was checked.
    if (!proof.email.isEmpty())
        return { { "email", proof.email }, { "vcode", proof.code } };
    if (!proof.mobile.isEmpty())
        return { { "mobile", proof.mobile }, { "vcode", proof.code } };
    return {};
}

void VLUserService::checkIfSetPaymentPassword(Action<const VLPaymentPasswordState &> done)
{
    asynRead({ "get_payment_password_isset" }, done, assemblePaymentPasswordState);
}

void VLUserService::getUserTelsAndEmail(Action<const VLUserContacts &> done)
{
    asynRead({ "get_user_tels_and_email" }, done, assembleContacts);
}

void VLUserService::sendSMSverifyCode(const QString &mobile, CodePurpose purpose, Done done)
{
    // Identity goes out as 11 and NewMobile as 1. checkSMSVerifyCode() asks with 11, so a code for
    // a new number is handed to bindMobile() instead.
    asynGet({ "loginapi_send_sms_vcode", { { "mobile", mobile }, { "verify_type", int(purpose) } } }, done);
}

void VLUserService::sendEmailVerifyCode(const QString &email, Done done)
{
    asynGet({ "loginapi_send_email_vcode", { { "email", email }, { "verify_type", 1 } } }, done);
}

void VLUserService::checkSMSVerifyCode(
    const QString &code, const QString &mobile, const CaptchaAnswer &captcha, Done done)
{
    const Params params { { "mobile", mobile }, { "vcode", code.toLower() },
        { "verify_type", int(CodePurpose::Identity) } };
    asynGet({ "loginapi_check_sms_vcode", params + captchaOfCheck(captcha) }, done);
}

void VLUserService::checkEmailVerifyCode(
    const QString &code, const QString &email, const CaptchaAnswer &captcha, Done done)
{
    const Params params { { "email", email }, { "vcode", code.toLower() }, { "verify_type", 1 } };
    asynGet({ "loginapi_check_email_vcode", params + captchaOfCheck(captcha) }, done);
}

void VLUserService::checkPaymentPassword(const QString &password, const CaptchaAnswer &captcha, Done done)
{
    asynPost({ .action = "check_payment_password",
                 .params = Params { { "verify_type", 1 } } + captchaOfCheck(captcha),
                 .body = formBody({ { "payment_password", password } }) },
        done);
}

void VLUserService::setPaymentPassword(const QString &password, const IdentityProof &proof, Done done)
{
    // Unlike in proofByCode(), the number wins over the email here. A payment password in the
    // proof isn't looked at.
    const Param recipient = proof.mobile.isEmpty() ? Param("email", proof.email) : Param("mobile", proof.mobile);
    asynGet({ "set_payment_password", { recipient, { "password", password }, { "vcode", proof.code } } }, done);
}

void VLUserService::changePaymentPasswordWithOldPassword(
    const QString &oldPassword, const QString &newPassword, Done done)
{
    asynGet({ "change_payment_password", { { "old_password", oldPassword }, { "new_password", newPassword } } }, done);
}

void VLUserService::bindMobile(
    const QString &mobile, const QString &smsCode, const CaptchaAnswer &captcha, const IdentityProof &proof, Done done)
{
    ServiceCall call { "account_bind_mobile", { { "new_mobile", mobile }, { "new_vcode", smsCode } } };
    // Unlike captchaOfCheck(), this leaves out an empty code too, and sends a filled one without
    // lowering it.
    if (!captcha.code.isEmpty())
        call.params += Params { { "captcha_code", captcha.code }, { "captcha_key", captcha.key } };
    const Params byCode = proofByCode(proof);
    call.params += byCode;
    // A code, or no proof at all, makes a GET. Only a payment password without a code goes on to
    // the POST below, which keeps it out of the parameters.
    if (!byCode.isEmpty() || proof.paymentPassword.isEmpty())
        return asynGet(call, done);
    call.body = formBody({ { "payment_password", proof.paymentPassword } });
    asynPost(call, done);
}

void VLUserService::resetPassword(const QString &password, const IdentityProof &proof, Done done)
{
    // A code takes precedence: with one, payment_password is a null text even if the proof holds
    // both. The new password travels in the body either way.
    const Params byCode = proofByCode(proof);
    const Params form { { "password", password },
        { "payment_password", byCode.isEmpty() ? proof.paymentPassword : QString() } };
    asynPost({ .action = "account_reset_password", .params = byCode, .body = formBody(form) }, done);
}
