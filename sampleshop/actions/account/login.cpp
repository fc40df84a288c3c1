/*
 * Logs customers in by password, by an outside account or by a session they already have,
 * registers new ones, and answers with summaries of the account. The ways of logging in end in
 * userReply, which shapes the customer together with a token; welcome first opens a new session to
 * get that token. Captchas are made here as a key and an address, while their pictures are served
 * by a route of their own, which looks the text up by the key. Wrong passwords are counted by
 * device, and the count decides when a captcha is demanded.
 */
#include "artwork/artwork.h"
#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/routes.h"
#include "sampleshop/settings.h"
#include "sampleshop/shapes/viewer.h"
#include "sampleshop/state/account/registration.h"
#include "sampleshop/state/guarded_world.h"

#include <QBuffer>
#include <QCryptographicHash>
#include <QRegularExpression>

// Logging in and out, registering, captchas, and the summaries of an account.

namespace sampleshop {

constexpr int CaptchaNeeded = 45;
constexpr int CaptchaWrong = 46;
// The first three wrong passwords need no captcha, so the fourth try is the first to need one.
constexpr int TriesWithoutCaptcha = 3;

// The form of this address has to agree with the route of serveCaptcha and with the way it cuts
// the key out of the path.
static QString captchaAddress(const Call &call, const QString &key)
{
    return call.root() + "/captcha/" + key + ".png";
}

static Reply serveCaptcha(const Visit &visit)
{
    // For "/captcha/abc.png" the part from the second slash on is "abc.png", and what stands
    // before its first dot is the key "abc".
    const QString key = visit.request.path.section('/', 2).section('.', 0, 0);
    // The world is needed only to look up the text. The picture is drawn after the callback has
    // returned.
    const QString text = visit.world.with([&](World &world) { return world.codes.captchaText(key); });
    if (text.isNull())
        return Reply::failure(404);

    QString layers = R"(box #f3f5f9 ; path #b4bcc8 "M0 21 C25 2 50 32 80 9 V10.2 C50 33.2 25 3.2 0 22.2 Z")";
    const QStringList colours { "#e6413a", "#2f6fd0", "#1f9d6b", "#8a4fd0" };
    for (int place = 0; place < text.size(); ++place) {
        // All four values go into one call of arg, which fills the places in a single pass, so a
        // percent sign in a value would not be taken for another place. Characters stand 17 apart,
        // at 14, 31, 48 and so on. The turn lies between -20 and 20 and depends on the character
        // alone: "7" has code 55, 55 * 7 % 41 is 16, and the turn is -4.
        layers += QString(R"( ; text "%1" %2 20b at=%3,15 turn=%4)")
                      .arg(text.mid(place, 1), colours[place % colours.size()], QString::number(14 + 17 * place),
                          QString::number(text[place].unicode() * 7 % 41 - 20));
    }
    QBuffer bytes;
    artwork::render({ layers, { 80, 30 } }, { 160, 60 }).save(&bytes, "PNG");
    Reply reply = Reply::file(bytes.data(), "image/png");
    reply.headers["Cache-Control"] = "no-store"; // Its text changes after a wrong answer.
    return reply;
}

static const Route captchas("/captcha/", serveCaptcha);

static Reply getCaptcha(World &world, const Call &call)
{
    const QString key = world.codes.newCaptcha();
    return Reply::ok({ { "captcha_key", key }, { "captcha_url", captchaAddress(call, key) } });
}

// An avatar is the id of a product, whose picture is shown in the size the call asks for. An
// avatar of 0 means none and gives an empty address.
static QString faceOf(World &world, const Call &call, const Customer &customer)
{
    Viewer viewer(world, call);
    viewer.pictureSize = call.text("face_img_size");
    return customer.avatar ? viewer.picture(catalogue().item(customer.avatar)) : "";
}

static Reply userReply(World &world, const Call &call, Customer &customer, const QString &token)
{
    const Json user {
        { "custid", idText(customer.id) },
        { "nickname", customer.nickname },
        { "viptype", customer.level },
        { "email", customer.email },
        { "phone", customer.phone },
        { "cust_img", faceOf(world, call, customer) },
        { "mvl_code", "V" + idText(customer.id) },
        { "token_id", token },
    };
    Json fields { { "userinfo", user } };
    addReward(fields, customer, FirstStep::Login);
    return Reply::ok(fields);
}

static Reply welcome(World &world, const Call &call, Customer &customer)
{
    // The session belongs to the customer and the device together.
    return userReply(world, call, customer, world.logIn(customer, call.udid()));
}

static Reply logInByPassword(World &world, const Call &call)
{
    // The count belongs to the device and not to the name, so trying other names does not start it
    // anew.
    Device &device = world.devices[call.udid()];
    const QString key = call.text("captcha");
    if (device.wrongPasswords >= TriesWithoutCaptcha) {
        // No captcha is known by this key, as when the client has not been asked for one yet. The
        // new key travels in the place of the error message, with the address of its picture
        // beside it.
        if (world.codes.captchaText(key).isNull()) {
            const QString fresh = world.codes.newCaptcha();
            return Reply::error(CaptchaNeeded, fresh, { { "url", captchaAddress(call, fresh) } });
        }
        if (!world.codes.solvesCaptcha(key, call.text("code")))
            return Reply::error(CaptchaWrong, "验证码错误");
    }
    // After the usual decoding, a posted password may still read "a%2Bb", which here becomes
    // "a+b".
    QString password = call.text("password");
    if (call.request.method == "POST") // There it is escaped twice.
        password = QString::fromUtf8(QByteArray::fromPercentEncoding(password.toUtf8()));
    Customer *customer = world.findCustomer(call.text("username"));
    // Customers from outside have no password, so an empty one must fail before the comparison, or
    // it would match theirs. An unknown name and a wrong password get the same answer, which does
    // not tell whether the name exists.
    if (!customer || password.isEmpty() || customer->password != password) {
        ++device.wrongPasswords;
        return Reply::refuse("用户名或密码错误");
    }
    device.wrongPasswords = 0;
    world.codes.dropCaptcha(key);
    return welcome(world, call, *customer);
}

// As a GET without a name it asks who has logged in on the web page.
static Reply loginUser(World &world, const Call &call)
{
    if (call.request.method == "POST" || call.has("username"))
        return logInByPassword(world, call);
    // This opens no new session: the reply repeats the token the call came with.
    Customer *customer = world.caller(call);
    return customer ? userReply(world, call, *customer, call.token()) : Reply::error(Code::LoginNeeded, "请先登录");
}

// An outside account is a customer without a password, made at its first login.
static Reply welcomeOutsider(World &world, const Call &call, const QString &name)
{
    Customer *known = world.findCustomer(name);
    return welcome(world, call, known ? *known : world.addCustomer({ .name = name }));
}

static Reply loginThird(World &world, const Call &call)
{
    const QString id = call.text("cust_third_id");
    const QByteArray proof = QCryptographicHash::hash((id + ',' + thirdLoginSalt()).toUtf8(), QCryptographicHash::Md5);
    if (call.text("third_session") != proof.toHex())
        return Reply::refuse("授权验证失败，请重新登录");
    return welcomeOutsider(world, call, call.text("third_name") + ':' + id);
}

static Reply aliOauthToken(World &world, const Call &call)
{
    const QString name = "alipay:" + call.text("ali_user_id");
    // The code is redeemed for this very name, so the name must be built the same way wherever
    // such a code is given out.
    if (!world.codes.redeem(name, call.text("auth_code"), world.now()))
        return Reply::refuse("授权已失效，请重新登录");
    return welcomeOutsider(world, call, name);
}

static Reply logoutUser(World &world, const Call &call)
{
    world.logOut(call);
    return Reply::ok();
}

static Reply registerByMobile(World &world, const Call &call)
{
    // The second step sends no password, so the one given here has to be kept until the
    // activation.
    return Reply::okUnless(askForActivation(world, call.text("mobile"), call.text("password")));
}

static Reply activateMobile(World &world, const Call &call)
{
    return Reply::okUnless(activate(world, call.text("mobile_verify"), call.text("verify")));
}

static Reply registerByEmail(World &world, const Call &call)
{
    static const QRegularExpression pattern(R"(^[^@\s]+@[^@\s]+\.[^@\s]+\z)");
    const QString email = call.text("email");
    if (!world.codes.solvesCaptcha(call.text("captcha_key"), call.text("captcha_code")))
        return Reply::error(CaptchaWrong, "验证码错误");
    if (!email.contains(pattern))
        return Reply::refuse("邮箱格式不正确");
    if (const QString objection = objectionToAccount(world, email, call.text("password")); !objection.isNull())
        return Reply::refuse(objection);
    // The captcha is dropped only once nothing can be refused any more. A customer whose address
    // or password was refused can correct it without solving another captcha.
    world.codes.dropCaptcha(call.text("captcha_key"));
    world.addCustomer({ .name = email, .password = call.text("password"), .email = email });
    return Reply::ok();
}

static Reply getCustInfo(World &world, const Call &call)
{
    const Customer &customer = world.customer(call);
    const Json earning { { "k", "如何获得积分" },
        { "v", "每消费 1 元可得 1 积分。收到商品后写一篇评论，还能再得积分，附上照片得的更多。" } };
    return Reply::ok({ { "cust_id", idText(customer.id) }, { "cust_cash", yuanText(customer.cash) },
        { "changed_points", customer.points }, { "jf_info", { { "jf_pay", earning } } } });
}

static Reply getMyveloraInfo(World &world, const Call &call)
{
    const Customer &customer = world.customer(call);
    // Coupons are counted by whether they can be used at this moment, so the number can change
    // without any action of the customer.
    const auto isUsable = [&](const Coupon &coupon) { return coupon.isUsableAt(world.now()); };
    return Reply::ok({
        { "nickname", customer.nickname },
        { "face_url", faceOf(world, call, customer) },
        { "viptype", customer.level },
        { "changed_points", customer.points },
        { "user_vlmoney", yuanText(giftMoneyOf(customer, world.now())) },
        { "cust_cash", yuanText(customer.cash) },
        { "valid_coupon_count", std::ranges::count_if(customer.coupons, isUsable) },
    });
}

// The name and the password are looked for in either place because login_user takes both GET and
// POST.
static const Area login {
    { "login_user", Method::Either,
        { optional("verify"), optional("captcha"), optional("code"), optional("username", Kind::Text, Place::Either),
            optional("password", Kind::Text, Place::Either) },
        Login::Optional, loginUser },
    { "login_third", Method::Get, { required("third_name"), required("cust_third_id"), required("third_session") },
        Login::Optional, loginThird },
    { "ali_oauth_token", Method::Get, { required("ali_user_id"), required("auth_code") }, Login::Optional,
        aliOauthToken },
    { "logout_user", Method::Get, { optional("unheard", Kind::Flag) }, Login::Optional, logoutUser },
    { "get_captcha", Method::Get, {}, Login::Optional, getCaptcha },
    { "reg1", Method::Get, { required("mobile"), required("password"), required("contract", Kind::Flag) },
        Login::Optional, registerByMobile },
    { "reg2", Method::Get, { required("mobile_verify"), required("verify"), required("registertype", Kind::Number) },
        Login::Optional, activateMobile },
    { "reg_email", Method::Get,
        { required("email"), required("password"), optional("captcha_code"), optional("captcha_key") }, Login::Optional,
        registerByEmail },
    { "get_cust_info", Method::Get, {}, Login::Needed, getCustInfo },
    { "get_myvelora_info", Method::Get, { optional("face_img_size") }, Login::Needed, getMyveloraInfo },
};

}
