#include "base/notices.h"

#include <map>
#include <vector>

using Observer = Action<const Value &>;
using Observers = std::vector<std::shared_ptr<Observer>>;

static Observers &observersOf(const char *name)
{
    Q_ASSERT(isMainThread());
    static auto *const observers = new std::map<std::string, Observers>;
    return (*observers)[name];
}

void observe(const char *name, Observer observer)
{
    Observers &observers = observersOf(name);
    std::erase_if(observers, [](const auto &known) { return !*known; });
    observers.push_back(std::make_shared<Observer>(std::move(observer)));
}

void stopObserving(const char *name, const Object &observer)
{
    // Emptied rather than erased, so that a notice under way passes it by too.
    for (const auto &known : Observers(observersOf(name))) {
        if (known->belongsTo(observer))
            *known = {};
    }
}

void notify(const char *name, const Value &data)
{
    const Value kept = data; // An observer may destroy whoever holds it.
    for (const auto &observer : Observers(observersOf(name)))
        (*observer)(kept);
}
