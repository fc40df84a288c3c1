/*
 * Cuts links and dotted values behind their first mark, and keeps the mark with the head.
 * getProperty() uses that head to find where the pairs start.
 */
#include "cms/templates/link_parts.h"

#include <QStringList>

namespace TempleteEngine {

static QString textThrough(const QString &text, const QString &mark)
{
    const qsizetype place = text.indexOf(mark);
    return place < 0 ? QString() : text.first(place + mark.size());
}

QString getProperty(const QString &name, const QString &link)
{
    const QString head = getHeaderFromLinkURL(link);
    if (name.isEmpty() || head.isNull())
        return {};
    for (const QString &pair : link.sliced(head.size()).split('&')) {
        if (pair.startsWith(name + '='))
            return pair.sliced(name.size() + 1);
    }
    return {};
}

QString getHeaderFromLinkURL(const QString &link)
{
    return textThrough(link, "://");
}

QString combineLinkURLWithHead(const QString &head, const QString &body)
{
    return head.isNull() ? QString() : QString(head + body);
}

QString headFromString(const QString &value)
{
    return textThrough(value, ".");
}

}
