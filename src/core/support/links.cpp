#include "core/support/links.h"

#include "base/text.h"

#include <QUrl>

static QStringList valuesForKey(const QString &key, const QString &pairs)
{
    QStringList values;
    for (const QString &pair : pairs.split('&')) {
        const QStringList halves = pair.split('=');
        if (!key.isEmpty() && halves.size() == 2 && halves[0] == key)
            values.append(halves[1].isNull() ? QString("") : halves[1]);
    }
    return values;
}

static QString queryOf(const QString &url)
{
    return url.section('#', 0, 0).section('?', 1);
}

// A link with raw blanks or Chinese is no address, so a "?" in it is just a letter of some value.
static bool isAddress(const QString &link)
{
    return std::ranges::all_of(link, [](QChar letter) { return letter > u' ' && letter < u'\x7f'; });
}

namespace VLFunction {

QString valueForKeyOfURL(const QString &key, const QString &url)
{
    return valueForKeyOfRequestBody(key, queryOf(url));
}

QString valueForKeyOfRequestBody(const QString &key, const QString &body)
{
    return valuesForKey(key, body).value(0);
}

QString getQueryValueForKey(const QString &key, const QString &url)
{
    // Split first: an escaped "=" belongs to the value.
    for (const QString &value : valuesForKey(escapeValue(key), queryOf(url))) {
        if (const QString plain = unescape(value); !plain.isEmpty())
            return plain;
    }
    return {};
}

QString getProperty(const QString &key, const QString &link)
{
    if (isAddress(link) && !queryOf(link).isEmpty())
        return valueForKeyOfURL(key, link);
    const QStringList values = valuesForKey(key, link.section("://", 1));
    return values.value(values.size() - 1);
}

bool isWebAddress(const QString &link)
{
    return link.startsWith("http://", Qt::CaseInsensitive) || link.startsWith("https://", Qt::CaseInsensitive);
}

QString hostOf(const QString &url)
{
    // As in a browser, a backslash ends the host: "http://other\@shop" leads to the other.
    return isWebAddress(url) ? QUrl(QString(url).replace('\\', '/')).host() : QString();
}

bool isWebAddressOn(const QStringList &hosts, const QString &link)
{
    const QString host = hostOf(link);
    return !host.isEmpty() && hosts.contains(host);
}

}
