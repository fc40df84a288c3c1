/*
 * Checks how a login is written to disk, read again and taken over from older files. Each new
 * VLUserInfo stands for a launch of the app that reads what the previous one left. Writing may be
 * delayed, so tests flush or wait before they look at a file. Passwords go to the key chain and
 * not into the session file.
 */
#include "core/session/user_info.h"

#include "base/files.h"
#include "base/user_defaults.h"
#include "core/request/identity.h"
#include "support/service_test.h"

#include <QDir>

static QString sessionPath()
{
    return Files::documents() + "/VLUserInfo.plist";
}

static QString olderPath()
{
    return Files::documents() + "/userInfo.plist";
}

TEST(Session, survivesARestartInAFileForItsOwnerOnly)
{
    const auto session = make<VLUserInfo>();
    EXPECT_FALSE(session->isUserLogin());
    session->loginState = "1";
    session->nickName = "小林 <&>";
    session->email = "lin@velora.test";
    session->tokenId = "T1";
    session->h5LoginStatus = 0;
    session->saveUserInfo();
    Files::flush();
    EXPECT_FALSE(QFile::permissions(sessionPath()) & (QFile::ReadGroup | QFile::ReadOther));

    const auto restarted = make<VLUserInfo>();
    EXPECT_TRUE(restarted->isUserLogin());
    EXPECT_EQ(restarted->nickName, "小林 <&>");
    // The status was 0 when the session was saved and is 1 after the restart, so it is not carried
    // over with the login.
    EXPECT_EQ(restarted->h5LoginStatus, 1);

    restarted->clearUserInfo();
    const auto loggedOut = make<VLUserInfo>();
    EXPECT_FALSE(loggedOut->isUserLogin());
    EXPECT_EQ(loggedOut->tokenId, "");
    EXPECT_EQ(loggedOut->loginType, "");
    // Logging out empties the token and login type but keeps the e-mail address.
    EXPECT_EQ(loggedOut->email, "lin@velora.test");
}

TEST(Session, olderFilesAreTakenOverOnce)
{
    // Older files are lists with fixed positions or dictionaries with names. The last row is a
    // short list without a password, so it expects the one that the row before left in the key
    // chain; the order of the rows matters.
    const struct {
        const char *older;
        QString custId;
        QString password;
    } cases[] = {
        { R"(["", "1", "7", "林", "2", "e", "p", "m", "", "first secret", "lin"])", "7", "first secret" },
        { R"({"loginOrNot":1,"custid":8,"nickname":"林","account":"lin","password":"second secret"})", "8",
            "second secret" },
        { R"(["", "1", "9", "林"])", "9", "second secret" },
    };
    for (const auto &[older, custId, password] : cases) {
        SCOPED_TRACE(older);
        // A session file left by the previous row would count as the current one and hide the
        // older file.
        Files::removeLater(sessionPath());
        Files::writeValue(olderPath(), Value::fromJson(older));
        make<VLUserInfo>();
        // The older file goes only after the takeover, so its absence means that the next launch
        // can rely on the new file.
        ASSERT_TRUE(eventually([] { return !Files::exists(olderPath()); }));

        const auto restarted = make<VLUserInfo>();
        EXPECT_TRUE(restarted->isUserLogin());
        EXPECT_EQ(restarted->custId, custId);
        EXPECT_EQ(restarted->nickName, "林");
        EXPECT_FALSE(Files::read(sessionPath()).contains("secret"));
        const auto login = await<SavedLogin>(VLKeyChain::load);
        EXPECT_EQ(login.userName, "lin");
        EXPECT_EQ(login.password, password);
    }
}

TEST(Session, olderFileStaysIfTheNewOneCannotBeWritten)
{
    // A folder in the place of the file makes writing fail. The login is still usable in memory,
    // but the older file is then its only copy on disk.
    QDir().mkpath(sessionPath());
    Files::writeValue(olderPath(), Value::list({ "", "1", "7" }));
    EXPECT_EQ(make<VLUserInfo>()->custId, "7");
    // Gives a mistaken removal time to happen before the check.
    runFor(0.2);
    EXPECT_TRUE(Files::exists(olderPath()));
}

TEST(Session, olderDeliveryCityMovesIntoTheSettings)
{
    const QString path = Files::caches() + "/CityId.plist";
    Files::writeValue(path, Value::fromJson(R"([{"area":"北京","city_ID":"111"}])"));
    make<VLUserInfo>();
    EXPECT_EQ(UserDefaults::value(SendAreaKey).text(), "北京");
    EXPECT_EQ(UserDefaults::value(SendCityIdKey).text(), "111");
    // Checked without waiting, so the file has to be gone when the constructor returns.
    EXPECT_FALSE(Files::exists(path));
}

TEST(Session, countsOnlyAtTheHostThatItCameFrom)
{
    // Names no host, as an older file would, so the first launch ties the session to a.test.
    Files::writeValue(sessionPath(), Value::dictionary({ { "LOGIN_STATE", "1" }, { "TOKEN_ID", "T1" } }));
    Files::flush();
    // Only the host counts, regardless of scheme, port, path and case. The name a.test.b.test
    // merely begins alike and gets nothing. The last launch shows that visits to other hosts leave
    // the stored session intact.
    const std::pair<const char *, const char *> launches[] = {
        { "http://a.test:82/index.php", "T1" }, // An older file adopts it.
        { "https://A.test/other.php", "T1" },
        { "http://b.test:82/index.php", "" },
        { "http://a.test.b.test/index.php", "" },
        { "http://a.test/index.php", "T1" },
    };
    for (const auto &[server, token] : launches) {
        Utilities::setupPrefixsWith(server);
        const auto session = make<VLUserInfo>();
        EXPECT_EQ(session->tokenId, token) << server;
        EXPECT_EQ(session->isUserLogin(), *token != 0) << server;
        // The host adopted by this launch has to be on disk before the next one reads the file.
        Files::flush();
    }
}
