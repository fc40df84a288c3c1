/*
 * Turns requests to the chat app into links the device opens, and reads its answers out of the
 * links that come back. Nothing is kept between the two, so a caller matches an answer by its kind
 * and state.
 */
#include "shell/we_chat.h"

#include "base/configuration.h"
#include "core/support/links.h"
#include "device/apps.h"

namespace WeChat {

bool canLogIn()
{
    return device::canOpen("weixin://auth");
}

QString installAddress()
{
    return Configuration::value("store.wechat").text();
}

void sendAuthRequest(const QString &scope, const QString &state)
{
    const QString appId = Configuration::value("wechat.app_id").text();
    device::open("weixin://auth?" + formBody({ { "appid", appId }, { "scope", scope }, { "state", state } }));
}

bool canPay()
{
    return device::canOpen("weixin://pay");
}

void sendPayRequest(const Params &request)
{
    // The parameters go out as the caller gives them; unlike the other two requests, no app id is
    // added.
    device::open("weixin://pay?" + formBody(request));
}

bool canShare()
{
    return device::canOpen("weixin://share");
}

void sendMessage(Scene scene, const Message &message)
{
    const Params params { { "appid", Configuration::value("wechat.app_id").text() }, { "scene", int(scene) },
        { "title", message.title }, { "description", message.description }, { "url", message.webpageUrl } };
    device::open("weixin://share?" + formBody(params) + '#' + message.thumbData.toBase64());
}

Response responseIn(const QString &address)
{
    using enum Response::Kind;
    static const QHash<QString, Response::Kind> kinds { { "pay", Pay }, { "share", Share }, { "auth", Auth } };

    const auto value = [&](const char *key) { return VLFunction::getQueryValueForKey(key, address); };
    // A missing or garbled code would otherwise become 0, which reads as success.
    bool hasCode = false;
    const int errCode = value("errCode").toInt(&hasCode);
    if (!hasCode)
        return {};
    const QString kind = address.section('?', 0, 0).section('/', -1);
    return { kinds.value(kind, Unknown), errCode, value("errStr"), value("state"), value("code") };
}

}
