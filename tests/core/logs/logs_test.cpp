/*
 * Tests two kinds of log. User actions become lines of bracketed fields in log.data, and guarded
 * calls that meet bad values leave records in files of their own kind. The tests write through the
 * public functions, then read the text back, or upload it to the shop server and compare what
 * arrived with what is still there. Files, session and clock are shared by all calls, so each test
 * sets up what it needs before the first line is written.
 */
#include "base/clock.h"
#include "base/files.h"
#include "base/notices.h"
#include "base/threads.h"
#include "core/logs/logger.h"
#include "core/logs/user_operate_log.h"
#include "core/request/identity.h"
#include "core/request/record.h"
#include "core/session/user_info.h"
#include "device/profile.h"
#include "support/service_test.h"

using Logs = ServiceTest;
using VLLogger::LogType;

struct ProductScreen : Object, UserOperateLogPageSource {
    LogPageEntry logPageEntry() const override { return { LogPage::Product, LogEvent(4020), "单品" }; }
};

static QString lastLine()
{
    // The text ends with a line break, so the last section is empty and the last line is the one
    // before it.
    return QString(UserOperateLog::getUserLogData()).section('\n', -2, -2);
}

TEST_F(Logs, operationBecomesALineInTheFile)
{
    Heard<Value> analytics;
    observe(UserOperateLog::analyticsNotice, analytics);
    Clock::hold();
    Clock::setDate(QDateTime({ 2014, 5, 13 }, { 15, 4, 5 }));
    VLUserInfo::sharedUserInfo().custId = "7";
    // %2 must come out as it went in, not as a place to fill. The price 1.26 is rounded to 1.3.
    UserOperateLog::addUserOperate(LogPage::Product, LogEvent::AddToCart, { "1042", "%2", "tab=首页", 1.26 });
    UserOperateLog::addUserOperate(LogPage::Home, LogEvent::Blank);

    // The hour is written on a twelve-hour clock: 15:04:05 becomes 03:04:05.
    const QString start = "[2014-05-13 03:04:05][" + Utilities::vlUniqueIdentifier() + "][7]";
    const QString client = "[iphone][4.8.1][7.0," + device::profile().model + ",640.0,1136.0]";
    // log_data= stands once at the start of the file, not before each line.
    EXPECT_EQ(QString(Files::read(Files::documents() + "/log.data")),
        "log_data=" + start + "[1010][4031]" + client + "[1042][1.3][537-50][%2][tab=首页]\n" + start + "[1002][]"
            + client + "[][0.0][537-50][][]\n");
    // Of the two operations only the first is passed to analytics; the blank event is not.
    EXPECT_EQ(analytics.count(), 1);
    EXPECT_EQ(analytics.next()["event"].text(), "Addtocart");
}

TEST_F(Logs, aLoggedLinkLosesItsSecretsAndStaysInOneLine)
{
    // A session is needed for a token that can be recognised by its value, as in the third case,
    // where no name gives it away.
    logIn("lin");
    const QString token = VLUserInfo::sharedUserInfo().tokenId;
    // Values of token_id, access_token and auth_code turn into a star, even inside an escaped
    // address, while page_code stays. A line break becomes a blank, so a link cannot begin a line
    // of its own.
    const std::pair<QString, QString> cases[] = {
        { "cms://page_id=7#page_code=3", "cms://page_id=7#page_code=3" },
        { "http://a/?token_id=old#id=7", "http://a/?token_id=*#id=7" },
        { "http://a/" + token + "/b", "http://a/*/b" },
        { "share://url=a%3Faccess_token%3Dabc#auth_code=1", "share://url=a%3Faccess_token%3D*#auth_code=*" },
        { "search://key=a\n[forged", "search://key=a [forged" },
    };
    for (const auto &[link, logged] : cases) {
        UserOperateLog::addUserOperate(LogPage::Home, LogEvent::WebPage, { link, link, link });
        // The link fills three fields of the line, and each of them has to be masked.
        EXPECT_EQ(lastLine().count('[' + logged + ']'), 3) << lastLine().toStdString();
    }
}

TEST_F(Logs, uploadRemovesOnlyWhatTheServerHasTaken)
{
    UserOperateLog::addUserOperate(LogPage::Home, LogEvent::Search, { .others = "R&B C++ %41" });
    // Characters with a meaning in a form body, which must arrive as they were written.
    shop.on("parse_client_log").error(7);
    // The first upload is refused and the second is held open, so that a line can be added while
    // it is under way.
    auto slow = shop.on("parse_client_log").hold();
    // Calls upload again and again because the refused attempt has to be followed by a new one.
    ASSERT_TRUE(eventually([&] {
        UserOperateLog::upload();
        return slow.hits() > 0;
    }));
    // Written after the text under way was taken, so this line must outlast the success of that
    // upload.
    UserOperateLog::addUserOperate(LogPage::Home, LogEvent::Barcode);
    slow.release();

    ASSERT_TRUE(eventually([] { return !UserOperateLog::getUserLogData().contains("[4002]"); }));
    // What remains needs the prefix again, or the next upload would not begin as the server
    // expects.
    EXPECT_TRUE(UserOperateLog::getUserLogData().startsWith("log_data=["));
    UserOperateLog::upload();
    ASSERT_TRUE(eventually([] { return UserOperateLog::getUserLogData().isEmpty(); }));

    const QStringList uploads = shop.logs().operations;
    // The refused upload is not counted among the operations.
    ASSERT_EQ(uploads.size(), 2);
    EXPECT_TRUE(uploads[0].contains("[4002]"));
    EXPECT_TRUE(uploads[0].contains("[R&B C++ %41]"));
    EXPECT_TRUE(uploads[1].contains("[4006]"));
}

TEST_F(Logs, operationLogStaysSmallAndWhole)
{
    const QString path = Files::documents() + "/log.data";
    // A line has 1006 bytes, so 3000 of them make about 3 MB. The sixty lines added below bring
    // more than 600,000 bytes.
    const QByteArray line = "[old]" + QByteArray(1000, 'x') + '\n';
    Files::write(path, "log_data=" + line.repeated(3000));
    for (int number = 0; number < 60; ++number)
        UserOperateLog::addUserOperate(LogPage::Home, LogEvent::Search, { QString(10'000, 'y') });

    const QByteArray kept = UserOperateLog::getUserLogData();
    EXPECT_EQ(kept, Files::read(path));
    EXPECT_GT(kept.size(), 500'000);
    EXPECT_LT(kept.size(), 1'100'000);
    // The cut falls between lines: after the prefix comes the year of a complete new line, and the
    // old lines are gone.
    EXPECT_TRUE(kept.startsWith("log_data=[20")) << kept.first(100).toStdString();
    EXPECT_FALSE(kept.contains("old"));
}

TEST_F(Logs, operationLogThatTheServerWouldRefuseIsDropped)
{
    // Lacks the log_data= at the start. One upload must still be enough to empty the log, as
    // otherwise the same text would stand in the way of all later lines.
    Files::write(Files::documents() + "/log.data", "x][lost its beginning]\n");
    UserOperateLog::addUserOperate(LogPage::Home, LogEvent::Search);
    UserOperateLog::upload();
    EXPECT_TRUE(eventually([] { return UserOperateLog::getUserLogData().isEmpty(); }));
    EXPECT_EQ(shop.logs().operations.size(), 1);
}

TEST_F(Logs, screensNameTheirPage)
{
    const auto listed = make<ProductScreen>();
    const auto unlisted = make<Object>();
    EXPECT_EQ(UserOperateLog::getLogPageDataFromClass(listed.get()).curLogPageNum, LogPage::Product);
    // An object that does not implement UserOperateLogPageSource is unlisted, and its page and
    // event are written as 0.
    EXPECT_EQ(UserOperateLog::getLogPageDataFromClass(unlisted.get()).curLogPageNum, LogPage::Unlisted);

    UserOperateLog::pageShow(listed.get());
    EXPECT_TRUE(lastLine().contains("[1010][4020]"));
    UserOperateLog::pageShow(unlisted.get());
    EXPECT_TRUE(lastLine().contains("[0][0][iphone]"));
    UserOperateLog::addLogWithSource(LogPage::TabBar, LogEvent::SelectTab, "tab=首页", listed.get());
    EXPECT_TRUE(lastLine().endsWith("[tab=首页#source=单品]"));
    // Without a source screen the line says 其他 in place of a page title.
    UserOperateLog::addLogWithSource(LogPage::TabBar, LogEvent::SelectTab, "tab=首页", nullptr);
    EXPECT_TRUE(lastLine().endsWith("[tab=首页#source=其他]"));
}

TEST_F(Logs, pushLinkNamesMessageAndTarget)
{
    // tid names the message. The target is taken from a leading pid or from a bare number, so with
    // tid first it stays empty. An unknown scheme leaves the message alone, and a text without a
    // scheme gives nothing.
    const char *cases[][2] = {
        { "product://pid=1042&tid=5", "path=m,5-product,1042" },
        { "product://tid=5&pid=1042", "path=m,5-product," },
        { "product://1042", "path=m,-product,1042" },
        { "search://key=a=b&tid=5", "path=m,5-search," },
        { "unknown://id=1&tid=5", "path=m,5" },
        { "tid=5", "" },
    };
    for (const auto &[link, others] : cases)
        EXPECT_EQ(UserOperateLog::assumbleMsgUserLogOthers(link), others);
}

TEST_F(Logs, guardsCarryOnAndLeaveARecordWithoutValues)
{
    const auto screen = make<ProductScreen>();
    // Each record ends with the build and the class of the top screen, so the finder needs a
    // screen that lives as long as the test.
    FunctionStack::setTopScreenFinder([top = screen.get()] { return top; });
    const QString context = Client::build() + " ProductScreen\n";

    EXPECT_EQ(elementAt(QList { 1, 2, 3 }, 2), 3);
    // Index 3 is one past the end: the result is a default value and one record, while index 2
    // above leaves none.
    EXPECT_EQ(elementAt(QList { 1, 2, 3 }, 3), 0);
    EXPECT_EQ(VLLogger::readLog(LogType::IndexOutOfRange), "Crash_array_outOfRange:" + context);

    Value dictionary = Guarded::dictionary({ { "a", 1 } });
    // One null value is enough to refuse the whole dictionary. The record names the keys but masks
    // the password.
    EXPECT_FALSE(Guarded::dictionary({ { "password", "velora1" }, { "name", QString() } }));
    EXPECT_EQ(VLLogger::readLog(LogType::DictionaryLiteral), "password:*,name:(null)," + context);
    Guarded::setValue(dictionary, {}, "velora1");
    // A null key changes nothing in the dictionary.
    EXPECT_EQ(dictionary.json(), R"({"a":1})");
    EXPECT_EQ(VLLogger::readLog(LogType::NullKey), " value: *" + context);
    EXPECT_FALSE(Guarded::text({}).isNull());
    EXPECT_EQ(VLLogger::readLog(LogType::NullString), context);
}

TEST_F(Logs, guardLogTakesWholeRecordsFromAnyThreadUntilItIsFull)
{
    // With its line break a record has 1000 characters. Eleven workers write 110 of them, and 100
    // are kept. The limit thus counts characters, as 错 takes three bytes in UTF-8.
    const QString record(999, u'错');
    for (int worker = 0; worker < 11; ++worker) {
        onWorkerThread([record] {
            for (int line = 0; line < 10; ++line)
                VLLogger::writeLog(LogType::ScreenFlow, record);
        });
    }
    Threads::waitForWorkers();
    // The workers have to be done before the flush, or records still to come would be missing from
    // the file.
    Files::flush();
    // All records are alike, so the order of the threads does not matter, but one that was torn or
    // mixed with another would show.
    EXPECT_TRUE(QString(Files::read(Files::temporary() + "/LOG_VCFLOW")) == (record + '\n').repeated(100));
}

TEST_F(Logs, guardLogsGoOnceTheServerHasThem)
{
    const QString path = Files::temporary() + "/LOG_ARRAYOUTOFRANGE";
    Files::write(path, "last run\n");
    // This kind of record stays on the device; the server must receive the other file only.
    VLLogger::writeLog(LogType::ScreenFlow, "never sent");
    // The first upload fails and must leave the file for the next try.
    shop.on("parse_error_log").error(7);
    ASSERT_TRUE(eventually([&] {
        VLLogger::uploadLogs();
        return !Files::exists(path);
    }));
    EXPECT_EQ(shop.logs().errors, QStringList { "LOG_ARRAYOUTOFRANGE last run\n" });
}
