/*
 * Converts a request's text parameters into numbers and lists, relying on earlier checks for their
 * form, since text that can't be converted quietly becomes 0.
 */
#include "sampleshop/http/call.h"

namespace sampleshop {

int numberIn(const QString &text)
{
    // Two capped values add up to at most 2,000,000,000, which is below the int limit of
    // 2,147,483,647.
    constexpr qint64 Limit = 1'000'000'000;
    return std::clamp(text.toLongLong(), -Limit, Limit);
}

QStringList Call::texts(const QString &name) const
{
    QStringList values;
    for (const Field &field : request.query + request.form) {
        if (field.name == name)
            values.append(field.value);
    }
    return values;
}

QList<Id> Call::ids(const QString &name) const
{
    QList<Id> ids;
    for (const QString &id : text(name).split(',', Qt::SkipEmptyParts))
        ids.append(id.toLongLong());
    return ids;
}

int Call::number(const QString &name, int fallback) const
{
    return has(name) ? numberIn(text(name)) : fallback;
}

}
