/*
 * Checks that an issue's archive is installed whole or leaves no trace, and how config.ini becomes
 * a table of pages. The date names the issue's folder in the caches, so unfit dates are tried as
 * well as unfit archives. Each refusal is judged by comparing a list of the files and folders
 * around the caches with the one taken before.
 */
#include "features/magazines/files/issue_files.h"

#include "base/files.h"
#include "features/magazines/files/issue_description.h"
#include "sampleshop/catalogue/archive.h"

#include <QDirIterator>
#include <gtest/gtest.h>

namespace {

using sampleshop::zipOf;

// A row needs a second child to count as a page; with <a/> alone the archive is refused.
const QByteArray OnePage = "<m><row><a/><b/></row></m>";

bool install(const QByteArray &archive, const QString &date = "2014-12-01")
{
    const QString path = Files::temporary() + "/issue.zip";
    Files::write(path, archive);
    return IssueFiles::install({ .maz_name = "冬", .publish_date = date }, path);
}

QStringList allInHome()
{
    QStringList paths;
    const auto kinds = QDir::AllEntries | QDir::Hidden | QDir::NoDotAndDotDot;
    // The walk starts one folder above the caches and includes hidden entries, so a file that
    // escapes with ../ is seen too.
    for (QDirIterator entries(Files::caches() + "/..", kinds, QDirIterator::Subdirectories); entries.hasNext();)
        paths += entries.next();
    // QDirIterator promises no order, and these lists are compared as they stand.
    paths.sort();
    return paths;
}

TEST(IssueFiles, anArchiveOrADateThatIsUnfitLeavesNothing)
{
    const QByteArray good = zipOf({ { "config.ini", OnePage }, { "bigimages/big_01.jpg", "picture" } });
    const auto with = [](const QByteArray &name) { return zipOf({ { "config.ini", OnePage }, { name, "x" } }); };
    Files::write(Files::caches() + "/Velora/kept", "x");
    EXPECT_FALSE(install("none"));
    // Taken after one failed try, so that whatever trying creates by itself is already in it.
    const QStringList before = allInHome();

    QByteArray shorterThanSaid = good;
    // A ZIP entry's unpacked size is at offset 22 of its local header and 24 of its central one.
    // Both now say 100 for the last entry, which is more than it holds.
    for (const qsizetype size : { good.lastIndexOf("PK\3\4") + 22, good.lastIndexOf("PK\1\2") + 24 })
        shorterThanSaid[size] = 100;
    const QByteArray swelling = "<!DOCTYPE m [<!ENTITY e 'long'>]><row><a/><b/><c/><d/><i><p>&e;&e;</p></i></row>";
    QList<sampleshop::ArchivedFile> crowd(2001, { "empty", "" });
    crowd[0] = { "config.ini", OnePage };

    // A local header has 30 fixed bytes, then the 10 of "config.ini", so this is the fourth byte
    // of the data. Changing two bytes there keeps every length right.
    const int inFirstEntry = 30 + 10 + 3;
    for (const QByteArray &archive : { good.chopped(30), good.left(60), QByteArray(good).replace(inFirstEntry, 2, "??"),
             with("../out"), with("a/../../out"), with("..\\out"), with((Files::caches() + "/out").toUtf8()),
             shorterThanSaid, zipOf(crowd), zipOf({ { "config.ini", swelling } }),
             zipOf({ { "config.ini", OnePage + QByteArray(1 << 20, ' ') } }), zipOf({ { "other", "x" } }),
             zipOf({ { "config.ini", "<m><row>" } }), zipOf({ { "config.ini", "<m><row><a/></row></m>" } }) }) {
        EXPECT_FALSE(install(archive)) << archive.left(200).toPercentEncoding().data();
        EXPECT_EQ(allInHome(), before);
    }
    for (const char *date :
        { "..", ".", "", "../out", "a/b", "/tmp", "Velora", "velora", "SavedIssues.plist", "home_page.json" }) {
        EXPECT_FALSE(install(good, date)) << date;
        // The folder Velora does exist by now, yet it must not pass for an issue.
        EXPECT_FALSE(IssueFiles::isOnDevice(date)) << date;
        EXPECT_EQ(allInHome(), before);
    }

    EXPECT_TRUE(install(good) && install(good, "2015-01"));
    EXPECT_EQ(Files::read(Files::caches() + "/2014-12-01/bigimages/big_01.jpg"), "picture");
    EXPECT_EQ(IssueFiles::pageTable("2014-12-01").count(), 1);
    const Value saved = Files::readValue(Files::caches() + "/SavedIssues.plist");
    // The second installation must add to the saved list: one half of this text comes from each
    // issue.
    EXPECT_EQ(saved["2014-12-01"]["maz_name"].text() + saved["2015-01"]["publish_date"].text(), "冬2015-01");
}

TEST(IssueFiles, rowsBecomePagesAndTheirLaterChildrenHotSpots)
{
    // The first row has one child and gives no page. Hot-spots start at the fifth child, where a
    // comment counts and white space does not: a, b, comment, d, then both <i>. Of two equal
    // fields the later wins, hence pid 7.
    const Value pages = pageTableFrom(R"(<m>
        <row><a/></row>
        <part><row><a/><b/><c/><d/></row></part>
        <row> <a/><b/><!-- counts --><d/> <i><pid>1</pid><pid>7</pid></i> <i><px>2.5</px></i> </row></m>)");
    EXPECT_EQ(pages.json(), R"([{"items":[]},{"items":[{"pid":"7"},{"px":"2.5"}]}])");
}

TEST(IssueFiles, aDescriptionLoadsNothingFromOutside)
{
    const QByteArray folder = "file://" + Files::documents().toUtf8();
    Files::write(Files::documents() + "/secret", "hidden");
    Files::write(Files::documents() + "/words.dtd", "<!ENTITY e 'hidden'>");
    // Three ways to reach a file: an entity, an outside DTD, and a parameter entity that pulls one
    // in.
    const QList<QByteArray> declarations { "[<!ENTITY e SYSTEM '" + folder + "/secret'>]",
        "SYSTEM '" + folder + "/words.dtd'", "[<!ENTITY % p SYSTEM '" + folder + "/words.dtd'> %p;]" };
    for (const QByteArray &declaration : declarations) {
        const Value pages
            = pageTableFrom("<!DOCTYPE m " + declaration + "><m><row><a/><b/><c/><d/><i><pid>&e;</pid></i></row></m>");
        EXPECT_FALSE(pages.json().contains("hidden")) << declaration.data();
    }
}

}
