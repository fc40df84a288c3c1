/*
 * Logs customers in and out, registers new ones and fetches summaries of an account. The ways of
 * logging in differ in their parameters but share assembleLogin(), so their callbacks get the same
 * VLUserLogin, checked for a customer id. Registration by number takes signupWith() and then
 * verify(); by email it takes the captcha of signupGet_captcha() and then signupWithEmail().
 */
#include "services/account/user_service.h"

#include "base/text.h"

static constexpr int ThirdLoginPort = 8282;
static constexpr int RegistrationPort = 8283;

// A "yes" that names no customer would begin a session for nobody.
static VLUserLogin assembleLogin(const Value &reply)
{
    VLUserLogin login;
    login.userInfo = recordFrom<VLUserModel>(reply["userinfo"]);
    // loginOrNot is an int outside the TEXT_FIELDS, so it is read on its own.
    login.userInfo.edit().loginOrNot = int(integerOf(Utilities::checkString(reply["userinfo"], "loginOrNot")));
    // The id is trimmed first, so one of mere spaces or " 0 " counts as none. The login then
    // becomes an error, and a callback must look at hasError before it uses userInfo.
    if (const QString id = login.userInfo->custid.trimmed(); id.isEmpty() || id == "0") {
        login.hasError = true;
        login.errorCode = ErrorCode::Unreadable;
    }
    return login;
}

static VLCMSmessage assembleMessageCount(const Value &reply)
{
    VLCMSmessage counts;
    counts.unread = recordsFrom<VLCmessageInfo>(reply["msg_data"]);
    counts.msg_data_count = reply["msg_data_count"].text();
    return counts;
}

void VLUserService::signInForUserEncodePwsAndPost(
    const QString &userName, const QString &password, const CaptchaAnswer &captcha, LoginAction done)
{
    Params params { { "verify", "true" } };
    // A null code becomes an empty text, so the key doesn't go out with a null beside it.
    if (!captcha.key.isEmpty())
        params += Params { { "captcha", captcha.key }, { "code", captcha.code.isNull() ? "" : captcha.code } };

    // The server unescapes the password twice.
    const Params form { { "username", unlessEmpty(userName) }, { "password", unlessEmpty(escapeValue(password)) } };
    // The password has been through escapeValue() once more than the name, for the second
    // unescaping. The '&' stands before the first field, as in "&username=ann".
    asynPost({ .action = "login_user", .params = params, .body = '&' + formBody(form) }, done, assembleLogin);
}

void VLUserService::signInForUser(const QString &userName, const QString &password, LoginAction done)
{
    const Params params { { "username", unlessEmpty(userName) }, { "password", unlessEmpty(password) } };
    asynGet({ "login_user", params }, done, assembleLogin);
}

void VLUserService::signInForH5(LoginAction done)
{
    asynGet({ "login_user" }, done, assembleLogin);
}

void VLUserService::thirdLogin(
    const QString &thirdName, const QString &thirdId, const QString &session, LoginAction done)
{
    const Params params { { "third_name", thirdName }, { "cust_third_id", thirdId }, { "third_session", session } };
    asynGet({ .action = "login_third", .params = params, .port = ThirdLoginPort }, done, assembleLogin);
}

void VLUserService::alipayOAuthWithUserId(const QString &userId, const QString &code, LoginAction done)
{
    asynGet({ "ali_oauth_token", { { "ali_user_id", userId }, { "auth_code", code } } }, done, assembleLogin);
}

void VLUserService::signOutUser(Action<const VLModel &> done)
{
    asynGet({ "logout_user" }, done);
}

void VLUserService::signOutStranger(Action<const VLModel &> done)
{
    asynGet({ "logout_user", { { "unheard", 1 } } }, done);
}

void VLUserService::signupWith(
    const QString &mobile, const QString &password, const QString &contract, Action<const VLModel &> done)
{
    asynGet({ "reg1", { { "mobile", mobile }, { "password", password }, { "contract", contract } } }, done);
}

void VLUserService::verify(
    const QString &mobile, const QString &code, const QString &registerType, Action<const VLModel &> done)
{
    // This has to be the number given to signupWith(), though its parameter has another name here.
    asynGet({ "reg2", { { "mobile_verify", mobile }, { "verify", code }, { "registertype", registerType } } }, done);
}

void VLUserService::signupGet_captcha(Action<const VLCaptcha &> done)
{
    // The captcha_key of this reply goes back as the key in signupWithEmail(), which uses the same
    // port.
    asynGet({ .action = "get_captcha", .port = RegistrationPort }, done);
}

void VLUserService::signupWithEmail(
    const QString &email, const QString &password, const CaptchaAnswer &captcha, Action<const VLModel &> done)
{
    const Params params { { "email", email }, { "password", password }, { "captcha_code", captcha.code },
        { "captcha_key", captcha.key } };
    // A null email drops the whole set, password and captcha too, and the bare action is sent. An
    // empty email still passes all four.
    asynGet({ .action = "reg_email", .params = email.isNull() ? Params() : params, .port = RegistrationPort }, done);
}

void VLUserService::getCustInfo(Action<const VLCustInfo &> done)
{
    asynRead({ "get_cust_info" }, done);
}

void VLUserService::getMyveloraInfo(Action<const VLMyveloraInfo &> done)
{
    asynRead({ "get_myvelora_info", { { "face_img_size", "e" } } }, done);
}

void VLUserService::getCmsMessagecount(Action<const VLCMSmessage &> done)
{
    asynRead({ "get_cms_message_count", { { "pageid", "0" } } }, done, assembleMessageCount);
}
