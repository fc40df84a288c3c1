#pragma once

#include <QString>

// Takes the links and values of templates apart, and joins them. Null where there is no such part.
namespace TempleteEngine {

QString getProperty(const QString &name, const QString &link); // The first of that name behind "://", as it stands.
QString getHeaderFromLinkURL(const QString &link); // With its "://".
QString combineLinkURLWithHead(const QString &head, const QString &body);
QString headFromString(const QString &value); // Of "cms.ret.0": "cms."

}
