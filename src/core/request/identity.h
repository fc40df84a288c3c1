#pragma once

#include "base/value.h"

// The addresses and ids that belong to one server. Each is a key of the configuration and of the user defaults.
namespace Prefix {
inline constexpr auto Api = "API_PREFIX";
inline constexpr auto Push = "PUSH_PREFIX";
inline constexpr auto Checkout = "H5_CHECKOUT_PREFIX";
inline constexpr auto Login = "H5_LOGIN_PREFIX";
inline constexpr auto Register = "H5_REGISTER_PREFIX";
inline constexpr auto Shop = "H5_SHOP_PREFIX";
inline constexpr auto IWant = "H5_IWANT_PREFIX";
inline constexpr auto PartnerShopId = "ZUDA_ID";
}

inline constexpr auto serverWasChosen = "server was chosen"; // A notice, without data.

// Who asks, and whom: what requests and signed web addresses are made of. On any thread.
namespace Client {

QString prefix(const char *key); // One of Prefix.
QString apiHost(); // Without its port. What a server has given counts only while this is its host.
QList<Value> servers(); // The prefix list: the configured server, then the others.

QString kind(); // "user_client"
QString version(); // "client_version"
void setVersion(const QString &version); // Until the next launch of a newer client.
QString channel(); // "union_id"
QString build(); // Changes with each release of the program.

QString permanentId(); // Null until the server has issued one.
void setupPermanentId(const Value &reply); // Takes its "permanent_id", if it has one.

qint64 timestamp(); // The device's seconds, not the server's.
QString timeCode(const QString &action, qint64 timestamp); // Signs for this device …
QString timeCode(const QString &action, qint64 timestamp, const QString &subject); // … or for a token.

}

namespace Utilities {

void initializationForiPhone(); // At launch, before the first request.
void setupPrefixsWith(const QString &apiPrefix); // Turns to that server; to the configured one if it is empty.

QString md5(const QString &text); // 32 capital hex digits.
QString vlUniqueIdentifier(); // The device id.

// 1 if the client is older than that version, 0 if it is that one, else -1; also -1 unless both have three numbers.
int compareVersionStr(const QString &version);

}
