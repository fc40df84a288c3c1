/*
 * Collects the first IPv4 address of each interface that is up, in Qt's order, and picks the
 * second one.
 */
#include "net/own_address.h"

#include <QNetworkInterface>

namespace net {

QString ownAddress()
{
    const auto isIPv4
        = [](const QNetworkAddressEntry &entry) { return entry.ip().protocol() == QHostAddress::IPv4Protocol; };
    QStringList addresses;
    for (const QNetworkInterface &interface : QNetworkInterface::allInterfaces()) {
        const QList<QNetworkAddressEntry> entries = interface.addressEntries();
        const auto first = std::ranges::find_if(entries, isIPv4);
        // An interface without IPv4 is skipped, so it doesn't count towards the second place.
        if (first != entries.end() && interface.flags().testFlag(QNetworkInterface::IsUp))
            addresses.append(first->ip().toString());
    }
    return addresses.value(1);
}

}
