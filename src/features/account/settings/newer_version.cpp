/*
 * Keeps the newest version's number and message in the user defaults, where later callers find
 * them without a new request. checkerUpdate() has to store them before it calls isKnown(), which
 * compares the stored number.
 */
#include "features/account/settings/newer_version.h"

#include "base/configuration.h"
#include "base/user_defaults.h"
#include "core/request/identity.h"
#include "core/session/timestamp_service.h"
#include "device/apps.h"
#include "kit/dialogs/alert_view.h"

static constexpr auto NumberKey = "new_client_version";
static constexpr auto MessageKey = "update_message";

void NewerVersion::checkerUpdate(const VLTimestamp &reply)
{
    UserDefaults::set(NumberKey, reply.version);
    UserDefaults::set(MessageKey, reply.updateMsg);
    if (isKnown()) {
        VLAlertView::callAlert(
            "发现新版本", reply.updateMsg, { "立即升级", Action<>::unowned(jumpToAppStore) }, { { "稍后再说" } });
    }
}

bool NewerVersion::isKnown()
{
    // Compared anew at each call, so a stored number no longer counts as newer once the client has
    // caught up.
    return Utilities::compareVersionStr(number()) > 0;
}

QString NewerVersion::number()
{
    return UserDefaults::value(NumberKey).text();
}

QString NewerVersion::message()
{
    return UserDefaults::value(MessageKey).text();
}

void NewerVersion::jumpToAppStore()
{
    device::open(Configuration::value("store.client").text());
}
