#include "base/configuration.h"

#include "base/files.h"

#include <QJsonDocument>

#include <mutex>

namespace {

struct Settings {
    std::mutex mutex;
    Value all = Value::fromJson(Files::read(Files::resource("configuration.json")));
};

Settings &settings()
{
    static auto *const settings = new Settings;
    return *settings;
}

Value merged(Value below, const Value &above)
{
    if (!below.isDictionary() || !above.isDictionary())
        return above;
    for (const auto &[key, value] : above.entries())
        below.set(key, merged(below[key], value));
    return below;
}

QString kindOf(const Value &value)
{
    if (value.isDictionary() || value.isList())
        return value.isList() ? "a list" : "a dictionary";
    if (value.isNumber())
        return value.isFlag() ? "true or false" : "a number";
    return value.isText() ? "a text" : QString();
}

QString wrongKind(const Value &below, const Value &above, const QString &path)
{
    if (!kindOf(below).isEmpty() && !kindOf(above).isEmpty() && kindOf(below) != kindOf(above))
        return QString("\"%1\" must be %2, but is %3").arg(path, kindOf(below), kindOf(above));
    for (const auto &[key, value] : above.entries()) {
        const QString inner = (path.isEmpty() ? path : path + '.') + QString::fromUtf8(key);
        if (const QString problem = wrongKind(below[key], value, inner); !problem.isEmpty())
            return problem;
    }
    return {};
}

// Our own reader is quicker, but doesn't say where it stopped.
QString syntaxProblem(const QByteArray &json)
{
    QJsonParseError error;
    QJsonDocument::fromJson(json, &error);
    if (error.error == QJsonParseError::NoError)
        return "it holds no JSON dictionary";
    const QString before = QString::fromUtf8(json.left(std::max(0, error.offset - 1)));
    return QString("line %1, column %2: %3")
        .arg(before.count('\n') + 1)
        .arg(before.size() - before.lastIndexOf('\n'))
        .arg(error.errorString());
}

}

Value Configuration::value(const QString &path)
{
    const std::scoped_lock lock(settings().mutex);
    return settings().all.at(path);
}

void Configuration::overlay(const Value &changes)
{
    const std::scoped_lock lock(settings().mutex);
    if (changes.isDictionary())
        settings().all = merged(settings().all, changes);
}

QString Configuration::overlayFile(const QString &path)
{
    const QByteArray json = Files::read(path);
    if (json.isEmpty())
        return "it is empty, or can't be read";
    const Value changes = Value::fromJson(json);
    if (!changes.isDictionary())
        return syntaxProblem(json);

    std::unique_lock lock(settings().mutex);
    const QString problem = wrongKind(settings().all, changes, {});
    lock.unlock();
    if (problem.isEmpty())
        overlay(changes);
    return problem;
}
