#pragma once

#include "sampleshop/http/request.h"
#include "sampleshop/units.h"

namespace sampleshop {

int numberIn(const QString &text); // Capped, with room to add two of them.

// A request that has passed its checks, read by kind. What is absent or empty reads as the fallback.
class Call {
public:
    explicit Call(const Request &request)
        : request(request)
    {
    }

    bool has(const QString &name) const { return !text(name).isEmpty(); }
    QString text(const QString &name) const { return request.value(name); }
    QStringList texts(const QString &name) const; // Of a parameter that may come several times.
    Id id(const QString &name) const { return text(name).toLongLong(); }
    QList<Id> ids(const QString &name) const;
    int number(const QString &name, int fallback = 0) const;
    Fen money(const QString &name) const { return fenOf(text(name).toDouble()); }
    bool flag(const QString &name) const { return text(name) == "1"; }

    QString udid() const { return text("udid"); }
    QString token() const { return text("token_id"); }
    QString root() const { return request.root(); }

    const Request &request;
};

}
