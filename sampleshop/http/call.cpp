#include "sampleshop/http/call.h"

namespace sampleshop {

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
    constexpr qint64 Limit = 1'000'000'000; // Leaves room to add two of them.
    return has(name) ? std::clamp(text(name).toLongLong(), -Limit, Limit) : fallback;
}

}
