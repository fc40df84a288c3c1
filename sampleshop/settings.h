#pragma once

#include <QString>

namespace sampleshop {

// What client and shop must agree on: "data/settings.json".
QByteArray settingsFor(const QString &root); // With all addresses beginning so.
QString signingSalt(const QString &userClient);
QString thirdLoginSalt();
QString outsideSetting(const QString &service, const char *name); // What the client is registered with there.
QString weChatPayKey();

}
