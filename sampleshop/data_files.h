#pragma once

#include "sampleshop/json_fwd.h"
#include "sampleshop/units.h"

#include <QStringList>

namespace sampleshop {

// The files in "data". The shop can't do without them: one that is missing or broken ends the program, with its name.
QByteArray dataFile(const QString &name);
Json dataJson(const QString &name);

// The fields of one of their lines. What is left out reads as nothing, or as the fallback.
QString textAt(const Json &line, const char *key, const QString &fallback = {});
QStringList wordsAt(const Json &line, const char *key); // "S M L"
qint64 numberAt(const Json &line, const char *key, qint64 fallback = 0);
Fen moneyAt(const Json &line, const char *key); // Written in yuan.
bool flagAt(const Json &line, const char *key);
const Json &listAt(const Json &line, const char *key);
QList<Id> idsAt(const Json &line, const char *key);

}
