#include "device/keychain.h"

#include "base/files.h"
#include "device/desktop.h"

#include <qt6keychain/keychain.h>

namespace device::Keychain {

static constexpr auto Service = "Velora";

// What this run has saved. It answers before the store does, which may be slow, locked or missing.
static QHash<QString, Value> &saved()
{
    Q_ASSERT(isMainThread());
    static auto *const saved = new QHash<QString, Value>;
    return *saved;
}

static bool usesStore()
{
    return hasDesktop() && !Files::hasOwnHome();
}

// Jobs run one after the other and delete themselves.
static void start(QKeychain::Job *job, const QString &key)
{
    job->setInsecureFallback(false);
    job->setKey(key);
    job->start();
}

void load(const QString &key, Action<const Value &> loaded)
{
    if (!usesStore() || saved().contains(key))
        return onMainThread([key, loaded] { loaded(saved().value(key)); });

    auto *job = new QKeychain::ReadPasswordJob(Service);
    QObject::connect(job, &QKeychain::Job::finished, job,
        [job, key, loaded] { loaded(saved().value(key, Value::fromJson(job->textData().toUtf8()))); });
    start(job, key);
}

void save(const QString &key, const Value &value)
{
    saved().insert(key, value);
    if (!usesStore())
        return;
    if (value.isAbsent())
        return start(new QKeychain::DeletePasswordJob(Service), key);

    auto *job = new QKeychain::WritePasswordJob(Service);
    job->setTextData(QString::fromUtf8(value.json()));
    start(job, key);
}

}
