/*
 * Reads the shop's data files and picks typed fields out of their JSON objects. The readers go
 * through fieldAt(), which tells an absent field (null, so the fallback applies) from one that is
 * there. A field of an unsuitable type isn't treated as absent: its conversion throws, and nothing
 * here catches that.
 */
#include "sampleshop/data_files.h"

#include "sampleshop/json.h"

#include <QCoreApplication>
#include <QFile>

namespace sampleshop {

QByteArray dataFile(const QString &name)
{
    // Relative to the program's own folder, so the working directory doesn't matter.
    QFile file(QCoreApplication::applicationDirPath() + "/../sampleshop/data/" + name);
    if (!file.open(QIODevice::ReadOnly))
        qFatal("Can't read %s", qPrintable(file.fileName()));
    return file.readAll();
}

Json dataJson(const QString &name)
{
    try {
        return parseJson(dataFile(name));
    } catch (const Json::exception &error) {
        // qFatal() doesn't return, so no value is needed after it.
        qFatal("%s: %s", qPrintable(name), error.what());
    }
}

static const Json *fieldAt(const Json &line, std::string_view key)
{
    for (const auto &[name, value] : line.get_ref<const Json::object_t &>()) {
        if (name == key)
            return &value;
    }
    // A pointer that is found leads into the line itself and is good for as long as the line is.
    return nullptr;
}

QString textAt(const Json &line, const char *key, const QString &fallback)
{
    const Json *field = fieldAt(line, key);
    return field ? field->get<QString>() : fallback;
}

QStringList wordsAt(const Json &line, const char *key)
{
    return textAt(line, key).split(' ', Qt::SkipEmptyParts);
}

qint64 numberAt(const Json &line, const char *key, qint64 fallback)
{
    const Json *field = fieldAt(line, key);
    return field ? field->get<qint64>() : fallback;
}

Fen moneyAt(const Json &line, const char *key)
{
    const Json *field = fieldAt(line, key);
    return field ? fenOf(field->get<double>()) : 0;
}

bool flagAt(const Json &line, const char *key)
{
    const Json *field = fieldAt(line, key);
    return field && field->get<bool>();
}

const Json &listAt(const Json &line, const char *key)
{
    // Static, because the caller gets a reference that must outlive this call.
    static const Json empty = Json::array();
    const Json *field = fieldAt(line, key);
    return field ? *field : empty;
}

QList<Id> idsAt(const Json &line, const char *key)
{
    QList<Id> ids;
    for (const Json &id : listAt(line, key))
        ids.append(id.get<Id>());
    return ids;
}

}
