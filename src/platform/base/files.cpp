#include "base/files.h"

#include "base/action.h"
#include "base/debug.h"
#include "base/program.h"
#include "base/threads.h"

#include <QDir>
#include <QSaveFile>
#include <QStandardPaths>

#include <deque>
#include <mutex>
#include <optional>

namespace {

QString home;

QString folder(const QString &nameAtHome, const QString &pathOnDesktop)
{
    const QString path = home.isEmpty() ? pathOnDesktop : home + '/' + nameAtHome;
    QDir().mkpath(path);
    return path;
}

QString desktopFolder(QStandardPaths::StandardLocation location)
{
    return QStandardPaths::writableLocation(location) + "/velora";
}

bool replaceFile(const QString &path, const QByteArray &bytes)
{
    QSaveFile file(path);
    // commit() overlooks a failure of its own last write, hence flush().
    return !path.isEmpty() && QDir().mkpath(QFileInfo(path).path()) && file.open(QIODevice::WriteOnly)
        && file.setPermissions(QFile::ReadOwner | QFile::WriteOwner) && file.write(bytes) == bytes.size()
        && file.flush() && file.commit();
}

struct Change {
    QString path;
    std::optional<QByteArray> bytes; // None for a removal.

    bool affects(const QString &other) const { return other == path || (!bytes && other.startsWith(path + '/')); }

    bool apply() const
    {
        if (bytes)
            return replaceFile(path, *bytes);
        const QFileInfo file(path);
        if (file.isDir() && !file.isSymLink())
            return QDir(path).removeRecursively();
        return QFile::remove(path) || !file.exists();
    }
};

// The changes that the disk hasn't seen yet, oldest first.
class Backlog {
public:
    static Backlog &shared()
    {
        static auto *const backlog = new Backlog;
        return *backlog;
    }

    void add(const QString &path, const std::optional<QByteArray> &bytes)
    {
        if (path.isEmpty())
            return; // Qt would take it for the current folder.
        const Change change { QDir::cleanPath(path), bytes };
        const std::scoped_lock lock(mutex_);
        if (changes_.size() > 1 && changes_.back().path == change.path && changes_.back().bytes)
            changes_.pop_back(); // Outdated before its turn came.
        changes_.push_back(change);
        if (changes_.size() == 1)
            onWorkerThread([this] { flush(); });
    }

    std::optional<Change> lastChangeOf(const QString &path)
    {
        const QString clean = QDir::cleanPath(path);
        const std::scoped_lock lock(mutex_);
        const auto found = std::find_if(
            changes_.rbegin(), changes_.rend(), [&](const Change &change) { return change.affects(clean); });
        return found == changes_.rend() ? std::nullopt : std::optional(*found);
    }

    void flush()
    {
        const std::scoped_lock disk(diskMutex_);
        std::unique_lock lock(mutex_);
        while (!changes_.empty()) {
            const Change change = changes_.front(); // It stays there for readers until it is done.
            lock.unlock();
            if (!change.apply())
                debugLine("Cannot change " + change.path);
            lock.lock();
            changes_.pop_front();
        }
    }

private:
    Backlog() { Program::atFinish(Program::Stage::Disk, Threads::waitForWorkers); }

    std::mutex mutex_;
    std::mutex diskMutex_; // Held by the one thread that works through the changes.
    std::deque<Change> changes_;
};

}

void Files::setHome(const QString &folder)
{
    home = folder.isEmpty() ? folder : QDir(folder).absolutePath();
}

bool Files::hasOwnHome()
{
    return !home.isEmpty();
}

QString Files::documents()
{
    return folder("Documents", desktopFolder(QStandardPaths::GenericDataLocation));
}

QString Files::caches()
{
    return folder("Caches", desktopFolder(QStandardPaths::GenericCacheLocation) + "/caches");
}

QString Files::temporary()
{
    // Not the system's folder, which other users can write to.
    return folder("tmp", desktopFolder(QStandardPaths::GenericCacheLocation) + "/tmp");
}

QString Files::resource(const QString &name)
{
    // Qt tells the program's folder only once there is an application, and settings are read before that.
    static const QString resources
        = QDir::cleanPath(QFileInfo(QFile::symLinkTarget("/proc/self/exe")).path() + "/../resources") + '/';
    const QString path = QDir::cleanPath(resources + name);
    return path.startsWith(resources) && QFile::exists(path) ? path : QString(); // Names may come from a server.
}

bool Files::exists(const QString &path)
{
    const auto change = Backlog::shared().lastChangeOf(path);
    return change ? change->bytes.has_value() : QFile::exists(path);
}

QByteArray Files::read(const QString &path)
{
    if (const auto change = Backlog::shared().lastChangeOf(path))
        return change->bytes.value_or(QByteArray());
    QFile file(path);
    if (path.isEmpty() || !file.open(QIODevice::ReadOnly))
        return {};
    const QByteArray bytes = file.readAll();
    if (file.error() != QFile::NoError)
        return {};
    return bytes.isNull() ? QByteArray("") : bytes;
}

bool Files::write(const QString &path, const QByteArray &bytes)
{
    if (Backlog::shared().lastChangeOf(path))
        flush(); // The older change must not land on top of this one.
    return replaceFile(path, bytes);
}

void Files::writeLater(const QString &path, const QByteArray &bytes)
{
    Backlog::shared().add(path, bytes.isNull() ? QByteArray("") : bytes);
}

void Files::removeLater(const QString &path)
{
    Backlog::shared().add(path, std::nullopt);
}

void Files::flush()
{
    Backlog::shared().flush();
}

Value Files::readValue(const QString &path)
{
    return Value::fromPropertyList(read(path));
}

void Files::writeValue(const QString &path, const Value &value)
{
    writeLater(path, value.propertyList());
}
