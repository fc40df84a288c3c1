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

QByteArray settingsFor(const QString &root)
{
    return QByteArray::fromStdString(settings().dump(4) + '\n')
        .replace("{root}", root.toUtf8().replace(OutsideHost, ShopHost))
        .replace("{outside}", root.toUtf8().replace(ShopHost, OutsideHost));
}

QString signingSalt(const QString &userClient)
{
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
