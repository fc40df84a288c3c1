#pragma once

#include "sampleshop/http/request.h"

#include <QStringList>

namespace sampleshop {

enum class Kind {
    Text,
    Id, // Digits.
    Ids, // Joined by ",".
    Number, // Whole, maybe negative.
    Money, // Yuan, with two decimals at most.
    Flag, // 0 or 1.
    File, // A part of a multipart form.
};

enum class Place { Query, Body, Either };

// What an action expects. A name that ends in "*" stands for all that begin so; those, and a name that ends in "[]",
// may come several times.
struct Parameter {
    QString name;
    Kind kind = Kind::Text;
    Place place = Place::Query;
    bool isRequired = false;
    bool mayBeRepeated = false;
};
using Parameters = QList<Parameter>;

Parameter required(const QString &name, Kind kind = Kind::Text, Place place = Place::Query); // And not empty.
Parameter optional(const QString &name, Kind kind = Kind::Text, Place place = Place::Query); // Or empty.
Parameters inForm(Parameters parameters); // The same, in the body.

// As a name: any number, which keeps caches from answering.
inline constexpr char CacheBreaker[] = "<number>";

// All that is wrong with the request's parameters. It names no values: they may be passwords.
QStringList checkParameters(const Request &request, const Parameters &expected);

}
