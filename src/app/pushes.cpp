#include "app/pushes.h"

#include "base/notices.h"
#include "base/user_defaults.h"
#include "core/logs/user_operate_log.h"
#include "core/request/identity.h"
#include "core/session/user_info.h"
#include "kit/audio_player.h"
#include "services/messages/message_center.h"
#include "shell/app_notices.h"
#include "shell/links/router.h"
#include "shell/shop_banner.h"
#include "ui/screens/application.h"

static constexpr auto TokenKey = "deviceToken";
static constexpr int ShortestToken = 10;

PushRegistration::PushRegistration()
{
    observe(AppNotice::customerDidChange, { this, &PushRegistration::sendTokenToServer });
}

void PushRegistration::setToken(const QByteArray &token)
{
    UserDefaults::set(TokenKey, QString(token.toHex()));
    sendTokenToServer();
}

void PushRegistration::sendTokenToServer()
{
    pushTimestampService_.cancelService();
    pushTimestampService_.getPushTimestamp({ this, &PushRegistration::pushTimestampDidLoad });
}

void PushRegistration::pushTimestampDidLoad(const VLTimestamp &reply)
{
    const QString token = UserDefaults::value(TokenKey).text();
    const QString device = Utilities::vlUniqueIdentifier();
    if (reply.hasError || reply.timestamp.isNull() || token.size() < ShortestToken || device.contains('-'))
        return;

    const Params params { { "action", "send_token" }, { "app_id", QString("iphone" + Client::version()) },
        { "user_id", VLUserInfo::sharedUserInfo().custId }, { "device_token", token }, { "user_client", "iphone" },
        { "client_version", Client::version() }, { "udid", device }, { "timestamp", reply.timestamp },
        { "time_code", Client::timeCode("send_token", integerOf(reply.timestamp)) } };
    sendTokenService_.sentTokenTo(Client::prefix(Prefix::Push) + '?' + formBody(params), {});
}

static void jumpToPushPage(const QString &link)
{
    UserOperateLog::addUserOperate(LogPage::Home, LogEvent::PushOpened);
    VLUIUtils::actionForLinkURL(link, {}, LogPage::PushMessage);
}

static void playSound(const QString &fileName)
{
    const QStringList parts = fileName.split('.');
    if (parts.size() != 2 || !AudioPlayer::hasAudio(parts[0], parts[1]))
        return;
    AudioPlayer::sharedAudioPlayer().setAudio(parts[0], parts[1]);
    AudioPlayer::sharedAudioPlayer().play();
}

void receivePush(const Value &payload)
{
    const Value aps = payload["aps"];
    const QString link = (payload["goto_page"] ? payload : aps)["goto_page"].text();
    UserOperateLog::addUserOperate(LogPage::Home, LogEvent::PushArrived);
    notify(VLMessageCenter::messageWasRead);

    if (!link.isNull()) {
        if (!ui::isActive())
            return jumpToPushPage(link);
        playSound(aps["sound"].text());
    }
    if (const QString alert = aps["alert"].text(); !alert.isNull())
        showShopBanner(alert, Action<>::unowned([link] { jumpToPushPage(link); }));
}

void receivedActionMenuPush(const Value &notice)
{
    if (const Value payload = notice["msg_dic"]; payload.isDictionary())
        receivePush(payload);
}
