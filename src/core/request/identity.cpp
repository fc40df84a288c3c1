/*
 * Answers who this client is and which servers it talks to, mostly from values kept in the user
 * defaults and read anew at each call. initializationForiPhone() prepares them: it drops prefixes
 * that came from another server configuration, chooses a server, and then settles version, channel
 * and kind. setupPrefixsWith() can also switch servers by itself and announces the choice with a
 * notice. timeCode() hashes a request's action and time with a salt and an id.
 */
#include "core/request/identity.h"

#include "base/clock.h"
#include "base/configuration.h"
#include "base/notices.h"
#include "base/user_defaults.h"
#include "core/support/links.h"
#include "device/profile.h"

#include <QCryptographicHash>

namespace {

constexpr auto KindKey = "user_client";
constexpr auto VersionKey = "client_version";
constexpr auto ChannelKey = "client_union";
constexpr auto DeviceIdKey = "UDID_KEY";
constexpr auto PermanentIdKey = "PermanentID";
constexpr auto ServersKey = "configured_servers";

constexpr const char *PrefixKeys[] = { Prefix::Api, Prefix::Push, Prefix::Checkout, Prefix::Login, Prefix::Register,
    Prefix::Shop, Prefix::IWant, Prefix::PartnerShopId };

QString stored(const char *key)
{
    return UserDefaults::value(key).text();
}

void storeIfAbsent(const char *key, const Value &value)
{
    if (!UserDefaults::value(key))
        UserDefaults::set(key, value);
}

// A stored choice of server holds only among the servers that it was made from.
void forgetPrefixesOfOtherConfiguration()
{
    // The digest covers the whole list, so changing one entry, or just their order, makes all
    // stored prefixes go.
    const QString digest = Utilities::md5(Value::list(Client::servers()).json());
    if (stored(ServersKey) == digest)
        return;
    for (const char *key : PrefixKeys)
        UserDefaults::set(key, {});
    // Stored last: if the run breaks off before this, the next start clears the prefixes again.
    UserDefaults::set(ServersKey, digest);
}

std::optional<qint64> versionWeight(const QString &version)
{
    const QStringList numbers = version.split('.');
    if (numbers.size() < 3)
        return {};
    const auto number = [&](int index) { return qint64(int(integerOf(numbers[index]))); };
    // "5.3.12" weighs 50312. The order holds as long as the second and third numbers stay below
    // 100; a fourth number is ignored.
    return number(0) * 10000 + number(1) * 100 + number(2);
}

}

namespace Client {

QString prefix(const char *key)
{
    return stored(key);
}

QString apiHost()
{
    return VLFunction::hostOf(prefix(Prefix::Api));
}

QList<Value> servers()
{
    // The main server comes first, and setupPrefixsWith() falls back on that place.
    return QList { Configuration::value("server") } + Configuration::value("other_servers").elements();
}

QString kind()
{
    return stored(KindKey);
}

QString version()
{
    return stored(VersionKey);
}

void setVersion(const QString &version)
{
    UserDefaults::set(VersionKey, version);
}

QString channel()
{
    return stored(ChannelKey);
}

QString build()
{
    return Configuration::value("application.build").text();
}

QString permanentId()
{
    const QString id = stored(PermanentIdKey);
    // A stored id of a single character counts as none.
    return id.size() > 1 ? id : QString();
}

void setupPermanentId(const Value &reply)
{
    if (const QString id = reply["permanent_id"].text(); !id.isEmpty())
        UserDefaults::set(PermanentIdKey, id);
}

qint64 timestamp()
{
    return Clock::date().toSecsSinceEpoch();
}

QString timeCode(const QString &action, qint64 timestamp)
{
    return timeCode(action, timestamp, Utilities::vlUniqueIdentifier());
}

QString timeCode(const QString &action, qint64 timestamp, const QString &subject)
{
    // Any kind other than "ipad" takes the iPhone salt.
    const QString salt = Configuration::value(kind() == "ipad" ? "salts.ipad" : "salts.iphone").text();
    return Utilities::md5(QStringList { action, QString::number(timestamp), salt, subject }.join(','));
}

}

namespace Utilities {

void initializationForiPhone()
{
    // Has to come before the next step, which would otherwise read the old prefix and choose it
    // again.
    forgetPrefixesOfOtherConfiguration();
    setupPrefixsWith(stored(Prefix::Api));

    const QString version = Configuration::value("application.version").text();
    // A higher stored version stays. The first test is needed because compareVersionStr() gives -1
    // while there is no version of its own to compare.
    if (Client::version().isNull() || compareVersionStr(version) > 0)
        UserDefaults::set(VersionKey, version);
    storeIfAbsent(ChannelKey, Configuration::value("application.union"));
    storeIfAbsent(KindKey, "iphone");
}

void setupPrefixsWith(const QString &apiPrefix)
{
    const QList<Value> servers = Client::servers();
    const Value chosen = apiPrefix.isEmpty() ? servers.first()[Prefix::Api] : Value(apiPrefix);
    UserDefaults::set(Prefix::Api, chosen);

    const auto server = std::ranges::find(servers, chosen, [](const Value &entry) { return entry[Prefix::Api]; });
    for (const char *key : PrefixKeys) {
        // An address outside the list is stored as the API prefix alone, and the other prefixes
        // keep their values. So does a prefix that the chosen server doesn't name.
        if (const Value value = server == servers.end() ? Value() : (*server)[key])
            UserDefaults::set(key, value);
    }
    // Comes after all prefixes are stored, so that listeners read the new set.
    notify(serverWasChosen);
}

QString md5(const QString &text)
{
    return QCryptographicHash::hash(text.toUtf8(), QCryptographicHash::Md5).toHex().toUpper();
}

QString vlUniqueIdentifier()
{
    QString id = stored(DeviceIdKey);
    if (id.isEmpty()) {
        // Computed once and then kept, so the id stays the same even if the device's number should
        // change.
        id = md5(Configuration::value("application.identifier").text() + device::profile().number);
        UserDefaults::set(DeviceIdKey, id);
    }
    return id;
}

int compareVersionStr(const QString &version)
{
    const auto own = versionWeight(Client::version());
    const auto other = versionWeight(version);
    // A version with fewer than three numbers, on either side, ends here too and so never counts
    // as newer. With 5.3.12 stored, "5.4.0" gives 1, since 50312 is less than 50400.
    if (!own || !other || *own > *other)
        return -1;
    return *own < *other ? 1 : 0;
}

}
