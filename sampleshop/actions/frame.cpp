/*
 * Answers the client's housekeeping requests and records what it reports about itself. The
 * switches, versions and times are read from World, while the lapse flag and the push token are
 * kept per device under its udid, and the reports are appended to the world's logs. The two time
 * requests share timeAndVersion: get_time can add the changes of regions, and get_timestamp turns
 * away clients that are too old.
 */
#include "sampleshop/actions/action.h"
#include "sampleshop/checks/identity.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/region.h"
#include "sampleshop/state/world.h"

// What the client asks whatever the customer does: switches, the time, its push token, its logs.

namespace sampleshop {

static Reply getConfig(World &world, const Call &call)
{
    world.devices[call.udid()].hasLapsed = false; // The reply tells the client, who goes on as a guest.
    // Switches go out as 1 or 0 rather than as booleans. A caller who is not logged in gets 0 as
    // "login_status".
    return Reply::ok({
        { "login_status", world.caller(call) ? 1 : 0 },
        { "h5_login_status", world.usesWebLogin ? 1 : 0 },
        { "voice_search", 1 },
        { "home_pop_div", world.offersPopUps ? 1 : 0 },
        { "umtrace", 0 },
        { "verify_by_paypassword", 1 },
    });
}

static Json timeAndVersion(const World &world, const Call &call)
{
    // Both versions are turned into numbers first, because as text "4.10" would come before "4.9".
    // An outdated client still gets its full reply here, with a message added.
    const bool isOld = versionNumber(call.text("client_version")) < versionNumber(world.newestVersion);
    return {
        { "timestamp", QString::number(world.now()) },
        { "permanent_id", permanentIdOf(call.udid()) },
        { "version", world.newestVersion },
        { "updateMsg", isOld ? "新版本更快更稳定，建议立即更新" : "" },
        { "updateUrl", "" },
        { "category_check", "0" },
    };
}

// Clients send a day, "20111201", or seconds that the shop gave them, or their own date and time without leading zeros.
// Of that only the year can be read; a change that comes twice does no harm.
static Time timeOfCheck(const QString &text)
{
    // Tells dates from seconds by their first digits. Seconds begin with "20" only from 2000000000
    // on, which is in May 2033. Text that is no number becomes 0, the start of 1970.
    if (!text.startsWith("20"))
        return text.toLongLong();
    // "20111201" is read as 1 December 2011, whereas "2012-3-5 9:07", with its 13 characters,
    // becomes 1 January 2012. Rounding down to the start of the year can repeat changes but not
    // miss any.
    const QDate day = text.size() == 8 ? QDate::fromString(text, "yyyyMMdd") : QDate(text.left(4).toInt(), 1, 1);
    // The day starts at midnight in the server's local time zone.
    return day.startOfDay().toSecsSinceEpoch();
}

static Reply getTime(World &world, const Call &call)
{
    // "address_result" is added only if the client asked for it; otherwise the key is absent and
    // not empty.
    Json reply = timeAndVersion(world, call);
    if (call.has("address_check"))
        reply["address_result"]
            = listOf(world.regions.changesSince(timeOfCheck(call.text("address_check"))), regionChangeShape);
    return Reply::ok(reply);
}

static Reply getTimestamp(World &world, const Call &call)
{
    // This limit is apart from the newest version: below the minimum a client is refused, between
    // the two it is merely advised to update.
    if (versionNumber(call.text("client_version")) < versionNumber(world.minimumVersion))
        return Reply::error(Code::TooOld, "当前版本过低，请升级后使用");
    return Reply::ok(timeAndVersion(world, call));
}

static Reply sendToken(World &world, const Call &call)
{
    Device &device = world.devices[call.udid()];
    // The token and the customer are stored as a pair for the device, and a later call replaces
    // both, for instance when someone else logs in on it.
    device.pushToken = call.text("device_token");
    device.pushCustomer = call.id("user_id");
    return Reply::ok();
}

static Reply appArouse(World &world, const Call &call)
{
    world.logs.channels.append(call.text("arouse_union_id"));
    return Reply::ok();
}

static Reply parseClientLog(World &world, const Call &call)
{
    world.logs.operations.append(call.text("log_data"));
    return Reply::ok();
}

static Reply parseErrorLog(World &world, const Call &call)
{
    world.logs.errors.append(call.text("url"));
    return Reply::ok();
}

// Entries that name no signature rule or path take the defaults of an action. The token is
// accepted under the push path alone, the timestamp under both.
static const Area frame {
    { "get_config", Method::Get, {}, Login::Optional, getConfig },
    { "get_time", Method::Get, { optional("address_check") }, Login::Optional, getTime, Signature::Optional },
    { "get_timestamp", Method::Get, { optional("idfa"), optional("idfv") }, Login::Optional, getTimestamp,
        Signature::Optional, { Path::Api, Path::Push } },
    { "send_token", Method::Get, { required("app_id"), required("user_id", Kind::Id), required("device_token") },
        Login::Optional, sendToken, Signature::Needed, { Path::Push } },
    { "app_arouse", Method::Get, { required("arouse_union_id") }, Login::Optional, appArouse },
    { "parse_client_log", Method::Post, { required("log_data", Kind::Text, Place::Body) }, Login::Optional,
        parseClientLog },
    { "parse_error_log", Method::Post, { required("url", Kind::Text, Place::Body) }, Login::Optional, parseErrorLog },
};

}
