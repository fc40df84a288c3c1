#include "base/files.h"

#include "base/action.h"
#include "base/debug.h"
#include "base/program.h"
#include "base/threads.h"

#include <QDir>
#include <QDirIterator>
#include <QSaveFile>
#include <QStandardPaths>
#include <QUuid>

#include <deque>
#include <map>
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

bool appendToFile(const QString &path, const QByteArray &bytes)
{
    QFile file(path);
    if (!QDir().mkpath(QFileInfo(path).path())
        || !file.open(QIODevice::Append | QIODevice::Unbuffered, QFile::ReadOwner | QFile::WriteOwner))
        return false;
    const qint64 end = file.size();
    return file.write(bytes) == bytes.size() || (file.resize(end), false);
}

bool removeFileOrFolder(const QString &path)
{
    const QFileInfo file(path);
    if (file.isDir() && !file.isSymLink())
        return QDir(path).removeRecursively();
    return QFile::remove(path) || !file.exists();
}

struct Change {
    enum Kind { Write, Append, Remove };

    QString path;
    Kind kind;
    QByteArray bytes = {};

    bool affects(const QString &other) const
    {
        return other == path || (kind == Remove && other.startsWith(path + '/'));
    }

    bool apply() const
    {
        return kind == Write ? replaceFile(path, bytes)
            : kind == Append ? appendToFile(path, bytes)
                             : removeFileOrFolder(path);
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

    void add(const QString &path, Change::Kind kind, const QByteArray &bytes = {})
    {
        if (path.isEmpty())
            return; // Qt would take it for the current folder.
        const Change change { QDir::cleanPath(path), kind, bytes };
        const std::scoped_lock lock(mutex_);
        // The first one may be on its way to the disk already.
        if (changes_.size() > 1 && changes_.back().path == change.path && changes_.back().kind != Change::Remove) {
            if (kind == Change::Append) {
                changes_.back().bytes += bytes;
                return;
            }
            changes_.pop_back(); // Outdated before its turn came.
        }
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

// Files that were read before anybody asked. Each serves one reading, unless the file changes before that.
class ReadAhead {
public:
    static ReadAhead &shared()
    {
        static auto *const readAhead = new ReadAhead;
        return *readAhead;
    }

    void read(const QString &path)
    {
        std::unique_lock lock(mutex_);
        copies_[path] = {}; // A change takes this mark away, and so tells that the bytes may be outdated.
        lock.unlock();
        const QByteArray bytes = Files::read(path);
        lock.lock();
        if (const auto mark = copies_.find(path); mark != copies_.end())
            mark->second = bytes;
    }

    QByteArray take(const QString &path) // Null if there is no copy.
    {
        const std::scoped_lock lock(mutex_);
        const auto copy = copies_.find(QDir::cleanPath(path));
        return copy == copies_.end() || copy->second.isNull() ? QByteArray() : copies_.extract(copy).mapped();
    }

    void forget(const QString &fileOrFolder)
    {
        const Change removal { QDir::cleanPath(fileOrFolder), Change::Remove };
        const std::scoped_lock lock(mutex_);
        std::erase_if(copies_, [&](const auto &copy) { return removal.affects(copy.first); });
    }

private:
    std::mutex mutex_;
    std::map<QString, QByteArray> copies_;
};

const QString &resourcesFolder()
{
    // Qt tells the program's folder only once there is an application, and settings are read before that.
    static const QString folder
        = QDir::cleanPath(QFileInfo(QFile::symLinkTarget("/proc/self/exe")).path() + "/../resources") + '/';
    return folder;
}

void readSmallFiles(const QString &folder, QDirIterator::IteratorFlags depth)
{
    constexpr qint64 Small = 64 * 1024;
    for (QDirIterator files(folder, QDir::Files, depth); files.hasNext();) {
        if (const QFileInfo file = files.nextFileInfo(); file.size() <= Small)
            ReadAhead::shared().read(QDir::cleanPath(file.filePath()));
    }
}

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

static QDir unfinishedOfAllRuns()
{
    return Files::temporary() + "/unfinished";
}

static QString nameOfThisRun()
{
    static const QString name = QUuid::createUuid().toString(QUuid::Id128);
    return name;
}

QString Files::unfinished()
{
    const QDir all = unfinishedOfAllRuns();
    all.mkpath(nameOfThisRun());
    return all.filePath(nameOfThisRun());
}

QString Files::resource(const QString &name)
{
    const QString &resources = resourcesFolder();
    const QString path = QDir::cleanPath(resources + name);
    return path.startsWith(resources) && QFile::exists(path) ? path : QString(); // Names may come from a server.
}

bool Files::exists(const QString &path)
{
    const auto change = Backlog::shared().lastChangeOf(path);
    return change ? change->kind != Change::Remove : QFile::exists(path);
}

QByteArray Files::read(const QString &path)
{
    if (const auto change = Backlog::shared().lastChangeOf(path)) {
        if (change->kind != Change::Append)
            return change->bytes;
        flush(); // The rest of the file is on the disk only.
    }
    if (const QByteArray copy = ReadAhead::shared().take(path); !copy.isNull())
        return copy;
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
    const bool isWritten = replaceFile(path, bytes);
    ReadAhead::shared().forget(path);
    return isWritten;
}

void Files::readAhead()
{
    onWorkerThread([] {
        readSmallFiles(documents(), QDirIterator::NoIteratorFlags);
        readSmallFiles(resourcesFolder(), QDirIterator::Subdirectories);
    });
}

void Files::writeLater(const QString &path, const QByteArray &bytes)
{
    Backlog::shared().add(path, Change::Write, bytes.isNull() ? QByteArray("") : bytes);
    ReadAhead::shared().forget(path);
}

void Files::appendLater(const QString &path, const QByteArray &bytes)
{
    Backlog::shared().add(path, Change::Append, bytes);
    ReadAhead::shared().forget(path);
}

void Files::removeLater(const QString &path)
{
    Backlog::shared().add(path, Change::Remove);
    ReadAhead::shared().forget(path);
}

void Files::removeUnfinished()
{
    onWorkerThread([] {
        const QDir all = unfinishedOfAllRuns();
        for (const QString &run : all.entryList(QDir::Dirs | QDir::NoDotAndDotDot)) {
            if (run != nameOfThisRun())
                QDir(all.filePath(run)).removeRecursively();
        }
    });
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
