#pragma once

#include "core/request/service_call.h"

// Talking to the chat app, by links. It answers by opening "velora://wechat/<kind>?errCode=0&…", with these further
// parameters: for "pay" errStr, for "share" none, for "auth" state and code.
namespace WeChat {

inline constexpr auto Sender = "com.tencent.xin";
inline constexpr auto LoginState = "velora_weixin_login"; // Comes back with the answer to our own login request.
inline constexpr int Cancelled = -2;

bool canLogIn();
QString installAddress();
void sendAuthRequest(const QString &scope, const QString &state);

bool canPay();
void sendPayRequest(const Params &request);

enum class Scene { Chat = 0, Timeline = 1 };

// A web page, as a card.
struct Message {
    QString title;
    QString description;
    QString webpageUrl;
    QByteArray thumbData; // A JPEG, or empty.
};

bool canShare();
void sendMessage(Scene scene, const Message &message); // The picture travels behind the link's "#", as Base64.

struct Response {
    enum class Kind { Unknown, Pay, Share, Auth };

    Kind kind = Kind::Unknown;
    int errCode = 0;
    QString errStr = {};
    QString state = {};
    QString code = {};
};

Response responseIn(const QString &address); // Unknown also without a readable error code.

}
