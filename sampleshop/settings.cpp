/*
 * Serves the values that client and shop share, read once from a JSON file, and switches addresses
 * between the shop's host name and the outside one. settingsFor() fills in the addresses at each
 * request; the other lookups pick out single values.
 */
#include "sampleshop/settings.h"

#include "sampleshop/data_files.h"
#include "sampleshop/json.h"
#include "sampleshop/routes.h"

namespace sampleshop {

static const Json &settings()
{
    static const Json settings = dataJson("settings.json");
    return settings;
}

QString outsideRoot(const QString &root)
{
    return QString(root).replace(ShopHost, OutsideHost);
}

QByteArray settingsFor(const QString &root)
{
    // The root may come in under either host name: {root} gets the shop's, {outside} the other.
    return QByteArray::fromStdString(settings().dump(4) + '\n')
        .replace("{root}", root.toUtf8().replace(OutsideHost, ShopHost))
        .replace("{outside}", outsideRoot(root).toUtf8());
}

QString signingSalt(const QString &userClient)
{
    // Every client name but exactly "ipad" gets the iPhone salt.
    return settings().at("salts").at(userClient == "ipad" ? "ipad" : "iphone").get<QString>();
}

QString thirdLoginSalt()
{
    return settings().at("salts").at("third_login").get<QString>();
}

QString outsideSetting(const QString &service, const char *name)
{
    return settings().at("outside").at(service.toStdString()).at(name).get<QString>();
}

QString weChatPayKey()
{
    return settings().at("wechat").at("pay_key").get<QString>();
}

// By this a starter recognises a shop that is already running.
static const Route route("/settings", [](const Visit &visit) { return Reply { settingsFor(visit.request.root()) }; });

}
