/*
 * Keeps magazine issues as folders in the caches and reads their pages back. install() does its
 * work in a temporary folder and moves that into place at the end, so a folder under an issue's
 * date is a finished one. The date becomes part of a path, so every way in checks it with
 * isFreeName() before it touches the disk.
 */
#include "features/magazines/files/issue_files.h"

#include "base/debug.h"
#include "base/files.h"
#include "features/magazines/files/issue_description.h"
#include "features/magazines/files/unzip.h"

#include <QDir>
#include <QFileInfo>
#include <QRegularExpression>
#include <QTemporaryDir>

#include <mutex>

static constexpr auto PageTableName = "/config.plist";
static constexpr qint64 LongestDescription = 1024 * 1024; // Bytes. Parsed, it takes many times that.

// The caches also hold the client's own folders and files, some of which are made only later.
static bool isFreeName(const QString &name)
{
    // One to 64 characters, with no slash, backslash or control character, and no dot at the
    // start. "2014-05-01" passes; "../x" and an empty date do not.
    static const QRegularExpression plain(R"(^[^./\\\p{C}][^/\\\p{C}]{0,63}\z)");
    // Case is ignored, because on some file systems "velora" and "Velora" are the same folder.
    static const QRegularExpression taken(
        R"(^(Velora|QtWebEngine|.*\.(plist|json|jpg|png|temp))\z)", QRegularExpression::CaseInsensitiveOption);
    return name.contains(plain) && !name.contains(taken);
}

static void recordAsSaved(const Magazine &issue)
{
    static std::mutex mutex;
    // Reading, changing and writing the list must be one step, or two workers that finish together
    // would lose one of the entries.
    const std::scoped_lock lock(mutex);
    const QString path = Files::caches() + "/SavedIssues.plist";
    Value saved = Files::readValue(path);
    // The date is the key, so installing an issue again replaces its entry.
    saved.set(issue.publish_date.toUtf8(),
        Value::dictionary({ { "maz_name", issue.maz_name }, { "zip_url", issue.zip_url },
            { "cover_url", issue.cover_url }, { "publish_date", issue.publish_date } }));
    Files::write(path, saved.propertyList());
}

QString IssueFiles::folderOf(const QString &date)
{
    // Without the check an empty date would give the caches folder itself, which install() would
    // then remove.
    return isFreeName(date) ? Files::caches() + '/' + date : QString();
}

bool IssueFiles::isOnDevice(const QString &date)
{
    return isFreeName(date) && Files::exists(folderOf(date));
}

Value IssueFiles::pageTable(const QString &date)
{
    return isFreeName(date) ? Files::readValue(folderOf(date) + PageTableName) : Value();
}

graphics::Image IssueFiles::pageImage(const QString &date, int page)
{
    if (!isFreeName(date))
        return {};
    // At least two digits: page 3 is "big_03.jpg" and page 12 is "big_12.jpg".
    const QString path = folderOf(date) + QString("/bigimages/big_%1.jpg").arg(page, 2, 10, QChar('0'));
    debugLine("读取画报大图:" + path);
    return graphics::Image::decode(Files::read(path));
}

// The shelf takes a folder for a whole issue, so it gets its name last.
bool IssueFiles::install(const Magazine &issue, const QString &archive)
{
    const QString folder = folderOf(issue.publish_date);
    // Deletes itself on each early return. After the rename its old path is gone, and there is
    // nothing left to delete.
    const QTemporaryDir aside(Files::unfinished() + "/issue-XXXXXX");
    if (folder.isNull() || !aside.isValid() || !unzip(archive, aside.path()))
        return false;

    const QString description = aside.filePath("config.ini");
    // The size is checked on the disk, before the text is read into memory.
    if (QFileInfo(description).size() > LongestDescription)
        return false;
    const Value pages = pageTableFrom(Files::read(description));
    if (pages.count() == 0 || !Files::write(aside.path() + PageTableName, pages.propertyList()))
        return false;
    // An old copy has to go first, since rename() does not replace an existing folder. Having none
    // counts as success. It is removed only now, when the new one is complete.
    if (!QDir(folder).removeRecursively() || !QDir().rename(aside.path(), folder))
        return false;
    debugLine("画报plist处理完成");
    // Comes after the rename, so that a failed install adds nothing to the list.
    recordAsSaved(issue);
    return true;
}
