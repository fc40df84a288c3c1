#include "base/configuration.h"

#include "base/files.h"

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

bool Configuration::overlayFile(const QString &path)
{
    const Value changes = Value::fromJson(Files::read(path));
    overlay(changes);
    return changes.isDictionary();
}
