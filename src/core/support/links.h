#pragma once

#include <QStringList>

// By this scheme other programs open the client.
inline constexpr auto OwnScheme = "velora";

// Parameters of links, addresses and bodies. Null if there is none of that name.
// A pair counts only if it has exactly one "=".
namespace VLFunction {

QString valueForKeyOfURL(const QString &key, const QString &url); // The first in the query, still escaped.
QString valueForKeyOfRequestBody(const QString &key, const QString &body); // The first, still escaped.
QString getQueryValueForKey(const QString &key, const QString &url); // The first that isn't empty, unescaped.

// From the query if the link is an address with one, else the last such pair behind "://". Still escaped.
QString getProperty(const QString &key, const QString &link);

bool isWebAddress(const QString &link); // It begins with "http://" or "https://", in any case.
QString hostOf(const QString &url); // In small letters. Empty unless it is a web address.
bool isWebAddressOn(const QStringList &hosts, const QString &link);

}
