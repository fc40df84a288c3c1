/*
 * Guards changes to an account's password, payment password and mobile number by proofs of
 * identity. A code is sent to a contact and redeemed by checkCode, which stores it as checked;
 * later actions accept the same recipient and code again until it runs out or is cleared. Some
 * actions take the payment password instead. Two counts limit guessing: judgeGuess demands a
 * captcha after some wrong proofs, while passesBlindTry, which has no captcha to ask for, shuts
 * completely. Passing checkPaymentPassword or setting a new payment password opens it again.
 */
#include "sampleshop/actions/action.h"
#include "sampleshop/json.h"
#include "sampleshop/state/account/registration.h"
#include "sampleshop/state/world.h"

// The security centre. A customer first shows who they are, and hands that proof in again with the change.

namespace sampleshop {

constexpr int ImageCaptchaNeeded = 111;
constexpr int ProofsWithoutCaptcha = 3;
constexpr int BlindTries = 5;
constexpr int NewMobileCode = 1; // The "verify_type" of an SMS to a number that is to be bound.

static constexpr char WrongCode[] = "验证码错误或已过期";
static constexpr char WrongPaymentPassword[] = "支付密码错误";
static constexpr char Unproven[] = "身份验证已失效，请重新验证";

// Other than the bound one, which is a way of its own.
static QStringList orderMobilesOf(const Customer &customer)
{
    // Each number appears once, in the order in which the orders first name it.
    QStringList mobiles;
    for (const Order &order : customer.orders) {
        if (!order.address.mobile.isEmpty() && !mobiles.contains(order.address.mobile))
            mobiles.append(order.address.mobile);
    }
    mobiles.removeAll(customer.phone);
    return mobiles;
}

static QStringList contactsOf(const Customer &customer)
{
    QStringList contacts = orderMobilesOf(customer) << customer.phone << customer.email;
    // A phone or an email that is not set is empty and must not count as a contact, or an empty
    // recipient would be accepted as one.
    contacts.removeAll("");
    return contacts;
}

static QString recipientIn(const Call &call)
{
    // If both are sent the email wins. The check of a code and the change that relies on it must
    // name the same recipient.
    return call.has("email") ? call.text("email") : call.text("mobile");
}

static bool isPaymentPassword(const Customer &customer, const QString &password)
{
    // An unset payment password is stored as an empty text, so without the first test an empty
    // guess would match it.
    return !password.isEmpty() && password == customer.security.paymentPassword;
}

static bool isOutOfBlindTries(const Customer &customer)
{
    return customer.security.wrongBlindTries >= BlindTries;
}

// Where no captcha can be demanded. After some wrong tries even the right one fails, until it has passed the check
// that has a captcha, or has been set anew by a code.
static bool passesBlindTry(Customer &customer, const QString &password)
{
    // A missing password is no try and is not counted. With five wrong tries behind, the password
    // is not even compared, so the sixth fails though it may be right.
    if (password.isEmpty() || isOutOfBlindTries(customer))
        return false;
    const bool isRight = isPaymentPassword(customer, password);
    int &wrongTries = customer.security.wrongBlindTries;
    wrongTries = isRight ? 0 : wrongTries + 1;
    return isRight;
}

static bool hasCheckedCode(World &world, const Call &call)
{
    // The names follow the order of the members of the stored proof. An empty code there means
    // that nothing has been checked, or that the proof was used up.
    const auto &[recipient, code, time] = world.customer(call).security.checked;
    return !code.isEmpty() && recipient == recipientIn(call) && code == call.text("vcode")
        && world.now() - time <= Codes::Lifetime;
}

static bool hasProof(World &world, const Call &call)
{
    // The code is looked at first, so a call with a valid one does not spend a blind try on a
    // payment password sent along.
    return hasCheckedCode(world, call) || passesBlindTry(world.customer(call), call.text("payment_password"));
}

// For whatever could be guessed: after some wrong tries, each further one must come with a captcha.
static Reply judgeGuess(World &world, const Call &call, const char *objection, const std::function<bool()> &isRight)
{
    // One count serves codes, payment passwords and the binding of a number, so switching between
    // them does not win further tries without a captcha.
    int &wrongProofs = world.customer(call).security.wrongProofs;
    const QString key = call.text("captcha_key");
    if (wrongProofs >= ProofsWithoutCaptcha && !world.codes.solvesCaptcha(key, call.text("captcha_code")))
        return Reply::error(ImageCaptchaNeeded, "请输入图形验证码");
    // The callback may redeem a code or change the account, so it runs once at most, and only
    // after any captcha that is due has been solved.
    if (!isRight()) {
        ++wrongProofs;
        return Reply::refuse(objection);
    }
    wrongProofs = 0;
    world.codes.dropCaptcha(key);
    return Reply::ok();
}

static Reply getContacts(World &world, const Call &call)
{
    const Customer &customer = world.customer(call);
    return Reply::ok({ { "email", customer.email }, { "mobile_phone", customer.phone },
        { "order_tels", listOf(orderMobilesOf(customer), std::identity()) } });
}

static Reply isPaymentPasswordSet(World &world, const Call &call)
{
    return Reply::ok({ { "PaymentPassIsset_flg", !world.customer(call).security.paymentPassword.isEmpty() } });
}

static Reply sendCode(World &world, const Call &call)
{
    const QString recipient = recipientIn(call);
    // A number that is to be bound cannot be among the contacts yet. It has to be well formed and
    // free instead. For all other purposes a code goes only to a contact the customer already has.
    if (call.has("mobile") && call.number("verify_type") == NewMobileCode) {
        if (!isMobileNumber(recipient))
            return Reply::refuse("手机号码格式不正确");
        if (world.findCustomer(recipient))
            return Reply::refuse("该手机号已被绑定");
    } else if (!contactsOf(world.customer(call)).contains(recipient)) {
        return Reply::refuse("不能用这种方式验证身份");
    }
    world.codes.send(recipient, world.now());
    return Reply::ok();
}

static Reply checkCode(World &world, const Call &call)
{
    return judgeGuess(world, call, WrongCode, [&] {
        Customer &customer = world.customer(call);
        const QString recipient = recipientIn(call);
        // The contact is checked here too, because a code sent to a number about to be bound says
        // nothing about who the customer is. If redeeming fails, an earlier proof stays in place,
        // so sending the same right code twice passes both times while it lasts.
        if (contactsOf(customer).contains(recipient) && world.codes.redeem(recipient, call.text("vcode"), world.now()))
            customer.security.checked = { recipient, call.text("vcode"), world.now() };
        return hasCheckedCode(world, call);
    });
}

static Reply checkPaymentPassword(World &world, const Call &call)
{
    return judgeGuess(world, call, WrongPaymentPassword, [&] {
        Customer &customer = world.customer(call);
        // The password is compared directly and not by passesBlindTry, which would refuse it after
        // too many wrong tries. This is the way out of that state.
        if (!isPaymentPassword(customer, call.text("payment_password")))
            return false;
        customer.security.wrongBlindTries = 0;
        return true;
    });
}

static Reply takePaymentPassword(Customer &customer, const QString &password)
{
    const QString objection = objectionToPassword(password);
    if (objection.isNull())
        customer.security = { .paymentPassword = password };
    return Reply::okUnless(objection);
}

static Reply setPaymentPassword(World &world, const Call &call)
{
    // Only a code will do here, since this is the way for those who have forgotten the payment
    // password.
    if (!hasCheckedCode(world, call))
        return Reply::refuse(Unproven);
    return takePaymentPassword(world.customer(call), call.text("password"));
}

static Reply changePaymentPassword(World &world, const Call &call)
{
    Customer &customer = world.customer(call);
    if (!passesBlindTry(customer, call.text("old_password")))
        return Reply::refuse(isOutOfBlindTries(customer) ? "错误次数过多，请通过“忘记支付密码”重设" : "原支付密码错误");
    return takePaymentPassword(customer, call.text("new_password"));
}

static Reply bindMobile(World &world, const Call &call)
{
    Customer &customer = world.customer(call);
    const QString mobile = call.text("new_mobile");
    // A customer without any contact, such as one from outside, has nowhere to receive a code and
    // may bind a first number without a proof.
    if (!contactsOf(customer).isEmpty() && !hasProof(world, call))
        return Reply::refuse(Unproven);
    // The number was free when its code was sent, but someone else may have bound it since.
    if (world.findCustomer(mobile))
        return Reply::refuse("该手机号已被绑定");
    return judgeGuess(world, call, WrongCode, [&] {
        if (!world.codes.redeem(mobile, call.text("new_vcode"), world.now()))
            return false;
        // Those who registered by mobile have the number as their name, while any other name
        // stays. The comparison needs the old number, so it must come before the phone is
        // replaced.
        if (customer.name == customer.phone) // The old number must not log in any more.
            customer.name = mobile;
        customer.phone = mobile;
        // The proof may rest on the number just given up, so it ends here.
        customer.security.checked = {};
        return true;
    });
}

// Whoever knew the old password is logged out everywhere else.
static Reply resetPassword(World &world, const Call &call)
{
    if (!hasProof(world, call))
        return Reply::refuse(Unproven);
    // A refused password leaves a checked code valid, so the customer need not ask for another
    // one.
    if (const QString objection = objectionToPassword(call.text("password")); !objection.isNull())
        return Reply::refuse(objection);
    Customer &customer = world.customer(call);
    customer.password = call.text("password");
    // A checked code serves for one change only.
    customer.security.checked = {};
    world.expireSessions(customer, &call);
    return Reply::ok();
}

static const Parameters verifyType { required("verify_type", Kind::Number) };
static const Parameters imageCaptcha { optional("captcha_code"), optional("captcha_key") };
// All are optional because a code with its recipient or the payment password is enough; hasProof
// decides whether what came suffices.
static const Parameters anyProof { optional("email"), optional("mobile"), optional("vcode"),
    optional("payment_password", Kind::Text, Place::Body) };

static const Area security {
    { "get_user_tels_and_email", Method::Get, {}, Login::Needed, getContacts },
    { "get_payment_password_isset", Method::Get, {}, Login::Needed, isPaymentPasswordSet },
    { "loginapi_send_sms_vcode", Method::Get, Parameters { required("mobile") } + verifyType, Login::Needed, sendCode },
    { "loginapi_send_email_vcode", Method::Get, Parameters { required("email") } + verifyType, Login::Needed,
        sendCode },
    { "loginapi_check_sms_vcode", Method::Get,
        Parameters { required("mobile"), required("vcode") } + verifyType + imageCaptcha, Login::Needed, checkCode },
    { "loginapi_check_email_vcode", Method::Get,
        Parameters { required("email"), required("vcode") } + verifyType + imageCaptcha, Login::Needed, checkCode },
    { "check_payment_password", Method::Post,
        Parameters { required("payment_password", Kind::Text, Place::Body) } + verifyType + imageCaptcha, Login::Needed,
        checkPaymentPassword },
    { "set_payment_password", Method::Get,
        { optional("mobile"), optional("email"), required("password"), required("vcode") }, Login::Needed,
        setPaymentPassword },
    { "change_payment_password", Method::Get, { required("old_password"), required("new_password") }, Login::Needed,
        changePaymentPassword },
    { "account_bind_mobile", Method::Either,
        Parameters { required("new_mobile"), required("new_vcode") } + imageCaptcha + anyProof, Login::Needed,
        bindMobile },
    { "account_reset_password", Method::Post, Parameters { required("password", Kind::Text, Place::Body) } + anyProof,
        Login::Needed, resetPassword },
};

}
