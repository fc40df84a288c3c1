#pragma once

#include <QList>
#include <QMap>
#include <QString>

namespace sampleshop {

// One server plays the shop and all outside sites. Their names tell them apart.
inline constexpr char ShopHost[] = "127.0.0.1";
inline constexpr char OutsideHost[] = "localhost";

// One parameter of a query or form, unescaped once.
struct Field {
    QString name;
    QString value;
};

struct Upload {
    QString name; // Of the form field.
    QString fileName;
    QString type;
    QByteArray bytes;
};

// A request as it came over the wire, and taken apart.
struct Request {
    QString method;
    QString address; // Path and query, byte for byte.
    QByteArray body; // Byte for byte, also that of a multipart form.
    QMap<QString, QString> headers; // Names in small letters.
    QString path;
    QList<Field> query; // In their order.
    QList<Field> form;
    QList<Upload> files;

    // From the query, or else from the form.
    bool has(const QString &name) const;
    QString value(const QString &name) const;

    QString action() const { return value("action"); }
    QString root() const { return "http://" + headers["host"]; } // The shop as the client reaches it.
    bool isOutside() const { return headers["host"].section(':', 0, 0) == OutsideHost; }
    bool isFor(const QString &target) const; // An action's name, a path, or a folder such as "/img/".
};

QList<Field> parseFields(const QByteArray &text); // "a=1&b=2". A name ends at the first "=".
const Field *findField(const QList<Field> &fields, const QString &name);

}
