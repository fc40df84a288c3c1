#include "sampleshop/json.h"
#include "sampleshop/pages/page.h"
#include "sampleshop/routes.h"
#include "sampleshop/state/account/registration.h"
#include "sampleshop/state/guarded_world.h"

// The web login and registration. Their pages hand the new session to the client in a link.

namespace sampleshop {

static constexpr auto CloseLink = "loginback://";

static QString successLink(World &world, Customer &customer, const Request &request)
{
    return "loginsuccess://sessionID=" + world.logIn(customer, request.value("udid"));
}

// There is no chat service to ask, so its code is a name, and each name an account.
static QString logInByWeChat(World &world, const Request &request)
{
    const QString nickname = request.value("weixin_token");
    const QString name = "weixin:" + nickname;
    Customer *const known = world.findCustomer(name);
    return successLink(world, known ? *known : world.addCustomer({ .name = name }), request)
        + "&type=2&nickname=" + nickname.toUtf8().toPercentEncoding() + "&headimgurl=";
}

static Reply loginPage(const Visit &visit)
{
    const Request &request = visit.request;
    const QString link = request.has("weixin_token")
        ? visit.world.with([&](World &world) { return logInByWeChat(world, request); })
        : QString();
    return pageReply(
        { "登录", Html::from("login", { { "udid", request.value("udid") }, { "link", link } }), CloseLink });
}

static Reply makeSession(const Visit &visit)
{
    return visit.world.with([&request = visit.request](World &world) {
        Customer *const customer = world.findCustomer(request.value("username").trimmed());
        const QString password = request.value("password");
        if (!customer || password.isEmpty() || customer->password != password)
            return Reply::refuse("用户名或密码错误");
        return Reply::ok({ { "link", successLink(world, *customer, request) } });
    });
}

static Reply registrationPage(const Visit &visit)
{
    return pageReply(
        { "注册", livePart(Html::from("register", { { "udid", visit.request.value("udid") } })), CloseLink });
}

static Reply takeRegistrationStep(const Visit &visit)
{
    return visit.world.with([&request = visit.request](World &world) {
        const QString mobile = request.value("mobile").trimmed();
        if (request.value("step") == "send") {
            const QString objection = askForActivation(world, mobile, request.value("password"));
            return objection.isNull() ? Reply::ok({ { "news", "激活码已发送" } }) : Reply::refuse(objection);
        }
        if (const QString objection = activate(world, mobile, request.value("code").trimmed()); !objection.isNull())
            return Reply::refuse(objection);
        return Reply::ok({ { "link", successLink(world, *world.findCustomer(mobile), request) + "&isregister=1" } });
    });
}

static const Parameters loginCaller { required("sid"), required("burl"), required("client_version"), required("udid"),
    required("appkey", Kind::Number) };

static const Route loginRoutes[] {
    { "/account/login.html", loginPage, loginCaller + Parameters { optional("weixin_token") } },
    { "/account/session", makeSession, inForm({ required("udid"), optional("username"), optional("password") }) },
    { "/account/register.html", registrationPage, loginCaller },
    { "/account/register", takeRegistrationStep,
        inForm({ required("udid"), optional("mobile"), optional("password"), optional("code"), optional("step") }) },
};

}
