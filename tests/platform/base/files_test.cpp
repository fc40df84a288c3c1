/*
 * Checks reading and writing of files, at once and in the background, and what builds on it: user
 * defaults, configuration overlays and, apart from these, debug output. Later changes must show in
 * every read straight away, although they reach the disk afterwards and in order. Files::flush()
 * and Program::finish() wait for them, and only then does a look at the disk itself say anything.
 */
#include "base/files.h"

#include "base/clock.h"
#include "base/configuration.h"
#include "base/debug.h"
#include "base/program.h"
#include "base/threads.h"
#include "base/user_defaults.h"

#include <QFile>
#include <gmock/gmock.h>

#include <csignal>
#include <sys/resource.h>

namespace {

// Reads through Qt alone, so that neither a queued change nor a copy in memory can hide what the
// disk holds. A file that can't be opened reads as "missing".
QByteArray onDisk(const QString &path)
{
    QFile file(path);
    return file.open(QIODevice::ReadOnly) ? file.readAll() : "missing";
}

TEST(Files, areWrittenForTheOwnerOnly)
{
    const QString path = Files::documents() + "/new/folder/file";
    EXPECT_TRUE(Files::read(path).isNull());
    // The folders on the way don't exist yet and are made by the write.
    ASSERT_TRUE(Files::write(path, "secret"));
    EXPECT_EQ(Files::read(path), "secret");
    EXPECT_FALSE(QFile::permissions(path) & (QFile::ReadGroup | QFile::ReadOther));
    // Fails because the path leads through a file, where a folder would be needed.
    EXPECT_FALSE(Files::write(path + "/below", "x"));
}

TEST(Files, whatWasReadAheadNeedsNoDiskUnlessItHasChanged)
{
    const auto path = [](const char *name) { return Files::documents() + '/' + name; };
    for (const char *name : { "kept", "written", "queued", "removed" })
        Files::write(path(name), "old");
    Files::readAhead();
    // The copies are made by workers. Without this wait the file removed next might not have been
    // read yet.
    Threads::waitForWorkers();

    // Removed behind the back of Files, so the old text can only come from the copy. That copy
    // serves a single read; the second goes to the disk and finds nothing.
    QFile::remove(path("kept"));
    Files::write(path("written"), "new");
    Files::writeLater(path("queued"), "new");
    Files::removeLater(path("removed"));
    Files::flush();
    EXPECT_EQ(Files::read(path("kept")), "old");
    EXPECT_TRUE(Files::read(path("kept")).isNull()) << "The copy has served, and takes no more memory";
    // Changes that went through Files must do away with the copy, or the old text would be read
    // here.
    EXPECT_EQ(Files::read(path("written")), "new");
    EXPECT_EQ(Files::read(path("queued")), "new");
    EXPECT_TRUE(Files::read(path("removed")).isNull());
}

TEST(Files, aWriteThatIsCutOffLeavesTheOldFile)
{
    const QString path = Files::documents() + "/file";
    ASSERT_TRUE(Files::write(path, "old"));

    // Going over the size limit normally ends the process by this signal. Ignored, it lets the
    // write fail with an error instead.
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit usual;
    getrlimit(RLIMIT_FSIZE, &usual);
    for (const int size : { 200, 200'000 }) { // Within Qt's buffer, and beyond it.
        // A limit of 100 bytes plays the full disk. The hard limit stays as it was, since
        // otherwise the usual one could not be set again.
        const rlimit fullDisk { 100, usual.rlim_max };
        setrlimit(RLIMIT_FSIZE, &fullDisk);
        const bool isWritten = Files::write(path, QByteArray(size, 'x'));
        // The append would start within the limit and break off beyond it, so what it has written
        // must be taken back as well.
        Files::appendLater(path, QByteArray(size, 'x'));
        Files::flush();
        // Comes before the checks, as the limit holds for everything this process writes.
        setrlimit(RLIMIT_FSIZE, &usual);
        EXPECT_FALSE(isWritten);
        EXPECT_EQ(onDisk(path), "old");
    }
}

TEST(Files, laterChangesAreSeenAtOnceAndLandInOrder)
{
    const QString folder = Files::caches() + "/folder";
    // Begins with the folder's name but lies beside it, so removing the folder must not touch it.
    Files::writeLater(folder + "2", "neighbour");
    for (int round = 0; round < 50; ++round) {
        Files::writeLater(folder + "/old", "old");
        Files::removeLater(folder);
        Files::writeLater(folder + "/new", "early");
        // The doubled slash names the same file, so the round's number replaces "early".
        Files::writeLater(folder + "//new", QByteArray::number(round));
        ASSERT_FALSE(Files::exists(folder + "/old"));
        ASSERT_EQ(Files::read(folder + "/new"), QByteArray::number(round));
        ASSERT_EQ(Files::read(folder + "2"), "neighbour");
    }
    Program::finish();
    // Each round removes the folder after "old" was written, so just the last "new" is left, from
    // round 49.
    EXPECT_EQ(onDisk(folder + "/old"), "missing");
    EXPECT_EQ(onDisk(folder + "/new"), "49");
}

TEST(Files, whatIsAppendedLaterFollowsWhatIsThere)
{
    const QString path = Files::documents() + "/new/file";
    // Each round ends with a removal, so the next "1" starts a new file. The write of "3" replaces
    // "12", and "4" then follows it to give "34".
    for (int round = 0; round < 50; ++round) {
        Files::appendLater(path, "1");
        Files::appendLater(path, "2");
        ASSERT_EQ(Files::read(path), "12");
        Files::writeLater(path, "3");
        Files::appendLater(path, "4");
        ASSERT_EQ(Files::read(path), "34");
        Files::appendLater(path, "5");
        Files::removeLater(path);
        ASSERT_FALSE(Files::exists(path));
    }
}

TEST(Files, aDirectWriteIsNotOvertaken)
{
    const QString path = Files::documents() + "/file";
    // Keeps the workers busy, so that "first" is likely to be still waiting when the direct write
    // comes. It must not land on top of "second" later.
    for (int index = 0; index < 20; ++index)
        Files::writeLater(path + QString::number(index), "busy");
    Files::writeLater(path, "first");
    ASSERT_TRUE(Files::write(path, "second"));
    Files::flush();
    EXPECT_EQ(onDisk(path), "second");
}

TEST(Files, resourcesStayInTheirFolder)
{
    EXPECT_FALSE(Files::resource("configuration.json").isNull());
    // An empty name and paths that lead out of the folder give the same null as a missing file.
    for (const char *name : { "missing.png", "", "../CMakeCache.txt", "../CMakeLists.txt" })
        EXPECT_TRUE(Files::resource(name).isNull()) << name;
}

QString defaultsPath()
{
    return Files::documents() + "/user_defaults.json";
}

TEST(UserDefaults, areReadAtStartAndWrittenASecondAfterAChange)
{
    Clock::hold();
    const QByteArray before = R"({"seen":false,"old":1})";
    // The file must be there before the defaults are first asked for a value.
    Files::write(defaultsPath(), before);
    EXPECT_EQ(UserDefaults::value("seen"), false);
    EXPECT_TRUE(UserDefaults::value("other").isAbsent());

    // Setting an absent value removes the key. "a.b" is stored as one key, not as a path.
    UserDefaults::set("old", {});
    UserDefaults::set("a.b", Value::list({ nullptr }));
    // The file is still the old one at 0.9 seconds and the new one at 1.1, with both changes in a
    // single write.
    Clock::advance(0.9);
    EXPECT_EQ(Files::read(defaultsPath()), before);
    Clock::advance(0.2);
    EXPECT_EQ(Files::read(defaultsPath()), R"({"seen":false,"a.b":[null]})");
}

TEST(UserDefaults, survivesABrokenFileAndIsWrittenOnRequestAndAtTheEnd)
{
    // A file that can't be parsed counts as empty, so the new count ends up as the only key.
    Files::write(defaultsPath(), "{\"cut");
    UserDefaults::set("count", 1);
    UserDefaults::flush();
    EXPECT_EQ(onDisk(defaultsPath()), R"({"count":1})");
    UserDefaults::set("count", 2);
    Program::finish();
    EXPECT_EQ(onDisk(defaultsPath()), R"({"count":2})");
}

TEST(Configuration, overlaysMergeDictionariesAndReplaceTheRest)
{
    // Lists aren't merged: [3] takes the place of [1,2], while the other keys of "device" stay.
    Configuration::overlay(Value::fromJson(R"({"device":{"list":[1,2]}})"));
    const QString path = Files::temporary() + "/overlay.json";
    Files::write(path, R"({"device":{"list":[3]}})");
    EXPECT_EQ(Configuration::overlayFile(path), "");

    const std::pair<QByteArray, QString> broken[] = { { "[]", "it holds no JSON dictionary" },
        { "", "it is empty, or can't be read" }, { "{\n  \"名\": nope\n}", "line 2, column 9: illegal value" },
        { R"({"device":{"list":[4],"model":5}})", R"("device.model" must be a text, but is a number)" },
        { R"({"server":"http://a"})", R"("server" must be a dictionary, but is a text)" } };
    for (const auto &[json, problem] : broken) {
        Files::write(path, json);
        EXPECT_EQ(Configuration::overlayFile(path), problem);
    }

    // A refused overlay changes nothing, not even its good parts: the list [4] came with a wrong
    // "model", and [3] still stands.
    EXPECT_EQ(Configuration::value("device.list").json(), "[3]");
    EXPECT_TRUE(Configuration::value("device.model").isText());
}

TEST(Debug, printsThreeLinesOnlyWhenAsked)
{
    testing::internal::CaptureStderr();
    debugLine("quiet");
    setVerbose(true);
    // The "%s" must come out as it is, which shows that the text isn't used as a format. The
    // pattern also has to match the whole output, so a printed "quiet" would fail it.
    debugLine("100%s");
    EXPECT_THAT(testing::internal::GetCapturedStderr(),
        testing::MatchesRegex("<files_test.cpp : [0-9]+> [^\n]*TestBody[^\n]*\n100%s\n-------\n"));
}

}
