#pragma once

#include "sampleshop/checks/parameters.h"

#include <optional>

namespace sampleshop {

struct Refusal {
    int code;
    QString reason;
};

QString md5(const QString &text); // In capitals.

// The signature of the text "action,timestamp,salt,signer". The signer is the device, on the checkout page the token.
QString timeCode(const QString &userClient, const QString &action, const QString &timestamp, const QString &signer);

QString permanentIdOf(const QString &udid);
int versionNumber(const QString &version); // 4.8.1 is 40801. 0 unless it has three numbers.

// Who sends it: kind, version and id of the client.
std::optional<Refusal> checkClient(const Request &request);

// Signature, time and permanent id. The time may be the machine's, or the shop's as the client was told it.
std::optional<Refusal> checkSignature(
    const Request &request, const QString &action, const QString &signer, qint64 shopTime);

// What any request to the API may carry beside its own parameters.
Parameters identityParameters();

// What the client adds to the address of a page that the shop has named to it. A signed page has them by itself.
Parameters clientParameters();

}
