#include "services/content/nine_nine_news.h"

#include "base/clock.h"
#include "base/user_defaults.h"
#include "core/request/ml_service.h"
#include "core/support/data.h"

static constexpr auto LastCheckKey = "last_update_date"; // In seconds since 1970.

// The channel is restocked at 11 and at 15 o'clock.
bool NineNineNews::isNeedUpdate(const QDateTime &lastCheck, const QDateTime &now)
{
    const int hour = now.time().hour();
    if (!lastCheck.isValid() || lastCheck.date() < now.date())
        return hour > 10;
    const int lastHour = lastCheck.time().hour();
    return lastCheck.date() == now.date() && hour > 11 && lastHour < 15 && (lastHour < 11 || hour > 14);
}

void NineNineNews::check(const QString &pageId, Action<> hasNews)
{
    if (!VLFunction::checkStringValid(pageId))
        return;
    if (const Value isRead = UserDefaults::value(IsReadKey); isRead && !isRead.flag())
        return hasNews();

    const Value lastCheck = UserDefaults::value(LastCheckKey);
    const QDateTime now = Clock::date().toLocalTime();
    if (!isNeedUpdate(lastCheck ? QDateTime::fromSecsSinceEpoch(lastCheck.integer()) : QDateTime(), now))
        return;
    UserDefaults::set(LastCheckKey, now.toSecsSinceEpoch());
    UserDefaults::set(IsReadKey, false);

    const auto didAnswer = [hasNews](const Value &reply) {
        if (reply["errorCode"].integer() == 0 && reply["is_update"].integer() != 0)
            hasNews();
    };
    VLMLService::readWithAction(
        "get_9k9_is_update", { { "page_id", pageId } }, VLMLService::Responder::unowned(didAnswer));
}
