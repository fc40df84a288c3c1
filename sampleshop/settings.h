#pragma once

#include <QString>

namespace sampleshop {

// What client and shop must agree on: "data/settings.json".
QByteArray settingsFor(const QString &root); // With all addresses beginning so.
QString signingSalt(const QString &userClient);
QString thirdLoginSalt();
QString outsideRoot(const QString &root); // The same server under another host name, as which it plays other firms.
QString outsideSetting(const QString &service, const char *name); // What the client is registered with there.
QString weChatPayKey();

}
