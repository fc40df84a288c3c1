/*
 * Keeps the settings in one dictionary in memory and saves it as a JSON file a little after a
 * change. One store, made at first use, serves all threads under a mutex. The first change starts
 * a timer, and what follows before the save goes into the same write. The store also saves at the
 * end of the program.
 */
#include "base/user_defaults.h"

#include "base/clock.h"
#include "base/files.h"
#include "base/program.h"

#include <mutex>

namespace {

constexpr double SaveDelay = 1;

// Kept as JSON, which can hold null and any character; a property list can't.
class Store {
public:
    static Store &shared()
    {
        static auto *const store = new Store;
        return *store;
    }

    Value value(const QByteArray &key)
    {
        const std::scoped_lock lock(mutex_);
        return values_[key];
    }

    void set(const QByteArray &key, const Value &value)
    {
        const std::scoped_lock lock(mutex_);
        values_.set(key, value);
        // onMainThread() only queues the work, so save() doesn't meet the mutex that is held here.
        if (!std::exchange(isChanged_, true))
            onMainThread([this] { after(SaveDelay, Action<>::unowned([this] { save(); })); });
    }

    void save()
    {
        const std::scoped_lock lock(mutex_);
        // The timer, flush() and the end of the program may all come here; without a new change
        // they write nothing.
        if (std::exchange(isChanged_, false))
            Files::writeLater(path_, values_.json());
    }

private:
    Store()
    {
        // This stage comes after the workers have finished, so their last changes are included.
        Program::atFinish(Program::Stage::Settings, [this] { save(); });
    }

    std::mutex mutex_;
    const QString path_ = Files::documents() + "/user_defaults.json";
    // Needs path_, so it must be declared after it. If the text is no JSON, this is absent and
    // becomes a dictionary with the first set().
    Value values_ = Value::fromJson(Files::read(path_));
    bool isChanged_ = false;
};

}

Value UserDefaults::value(const QString &key)
{
    return Store::shared().value(key.toUtf8());
}

void UserDefaults::set(const QString &key, const Value &value)
{
    Store::shared().set(key.toUtf8(), value);
}

void UserDefaults::flush()
{
    Store::shared().save();
    Files::flush();
}
