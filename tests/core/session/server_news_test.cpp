/*
 * Checks what the client learns from the server in passing: switches, the permanent id, a demand
 * to update, changed regions and the time. The shop's replies are scripted, the code under test
 * stores what it accepts in settings, session or clock offset, and some of it is announced by
 * notices. What is stored outlasts a reply, so the later steps of a test rest on the earlier ones
 * and cannot be reordered freely.
 */
#include "base/clock.h"
#include "base/configuration.h"
#include "base/notices.h"
#include "base/user_defaults.h"
#include "core/request/identity.h"
#include "core/session/config_service.h"
#include "core/session/message_center.h"
#include "core/session/server_time_helper.h"
#include "core/session/timestamp_service.h"
#include "core/session/user_info.h"
#include "support/service_test.h"

using ServerNews = ServiceTest;

TEST_F(ServerNews, switchesAreStoredAndAnnouncedOnce)
{
    Heard<Value> notices;
    observe(VLMessageCenter::configDidLoad, notices);
    shop.on("get_config").body(R"({"voice_search":"1","h5_login_status":"1","home_pop_div":"2"})").always();
    VLMessageCenter::getConfig();
    // Asks again at once; the two calls together may cause only one notice, which the count
    // further down confirms.
    VLMessageCenter::getConfig();
    EXPECT_EQ(notices.next()["home_pop_div"].text(), "2");
    EXPECT_TRUE(UserDefaults::value(VLMessageCenter::VoiceSearchKey).flag());

    // The earlier reply was set to stay in force and has to go before another can take effect.
    shop.clearFaults();
    shop.on("get_config").error(7).always();
    VLMessageCenter::getConfig();
    sent();
    // A refused request announces nothing and leaves the stored switches as they were.
    EXPECT_EQ(notices.count(), 1);
    EXPECT_EQ(VLUserInfo::sharedUserInfo().h5LoginStatus, 1);

    shop.clearFaults();
    shop.on("get_config").body(R"({"voice_search":null,"home_pop_div":null})").always();
    VLMessageCenter::getConfig();
    notices.next();
    // The three switches differ when their value goes missing: null turns voice search off, null
    // leaves the stored home_pop_div at "2", and an absent h5_login_status counts as 0.
    EXPECT_FALSE(UserDefaults::value(VLMessageCenter::VoiceSearchKey).flag());
    EXPECT_EQ(UserDefaults::value(VLMessageCenter::RecommendationKey).text(), "2");
    EXPECT_EQ(VLUserInfo::sharedUserInfo().h5LoginStatus, 0);
}

TEST_F(ServerNews, salesChannelIsReported)
{
    VLConfigService().sendUnionId("P-1");
    EXPECT_TRUE(eventually([&] { return shop.logs().channels == QStringList { "P-1" }; }));
}

TEST_F(ServerNews, everybodyWhoAsksTheTimeGetsAnAnswer)
{
    // Five callers meet two good replies, one without a time, one refusal and one broken server: 2
    // readings and 3 times NoTimeStamp. Only the counts are compared, since the order of the
    // answers is not fixed.
    shop.on("get_time").body(R"({"timestamp":"1400000000"})").times(2);
    shop.on("get_time").body("{}");
    shop.on("get_time").error(ErrorCode::BadTime);
    shop.on("get_time").status(500);
    QList<double> readings;
    for (int caller = 0; caller < 5; ++caller)
        VLMessageCenter::getTimeStamp(Action<double>::unowned([&](double time) { readings.append(time); }));

    ASSERT_TRUE(eventually([&] { return readings.size() == 5; }));
    EXPECT_EQ(readings.count(1400000000), 2);
    EXPECT_EQ(readings.count(VLMessageCenter::NoTimeStamp), 3);
}

TEST_F(ServerNews, launchBringsThePermanentIdOrTheDemandToUpdate)
{
    VLTimestampService service;
    Heard<VLTimestamp> replies;
    Heard<Value> demands;
    observe(forceToUpdateNotice, demands);

    service.getTimestampForLauch(replies);
    const QString issued = replies.next().permanent_id;
    EXPECT_FALSE(issued.isEmpty());
    // Changes one field of the shop's usual reply. The caller sees the "0", but it must not
    // replace the permanent id issued before.
    shop.on("/push.php").set("/permanent_id", R"("0")");
    service.getPushTimestamp(replies);
    EXPECT_EQ(replies.next().permanent_id, "0");
    EXPECT_EQ(Client::permanentId(), issued);

    shop.setMinimumVersion("5.0.0");
    service.getTimestampForLauch(replies);
    demands.next();
    // Still two replies: the demand to update goes out as a notice, and the caller hears nothing.
    EXPECT_EQ(replies.count(), 2);

    // With an alternative service configured, the caller gets the refusal as an answer with
    // TooOld.
    Configuration::overlay(Value::dictionary({ { "alternative_service", shop.address() } }));
    service.getTimestampForLauch(replies);
    EXPECT_EQ(replies.next().errorCode, ErrorCode::TooOld);
}

TEST_F(ServerNews, changedRegionsAreListed)
{
    VLTimestampService service;
    shop.on("get_time").set("/address_result", R"([{"id":111,"name":"北京","action":"add"}])");
    const auto reply = await<VLTimestamp>([&](auto done) { service.checkUpdate({}, done); });

    // Sent although the caller passes nothing, so that the server has a state to compare with.
    EXPECT_EQ(lastRequest("get_time").value("address_check"), "20111201");
    ASSERT_EQ(reply.address_result.size(), 1);
    EXPECT_EQ(reply.address_result[0]->vl_id, "111");
    EXPECT_EQ(reply.address_result[0]->action, "add");
}

TEST_F(ServerNews, serverClockTakesOnlyLikelyReadings)
{
    Clock::hold();
    const qint64 now = Client::timestamp();
    // The device clock is held, so the difference to now is just the correction taken from the
    // server.
    const auto secondsAhead = [&] { return VLServerTimeHelper::serverTime().toSecsSinceEpoch() - now; };
    const auto script = [&](const Value &time) {
        return shop.on("get_time").body(Value::dictionary({ { "timestamp", time } }).json());
    };

    script(now + 3600);
    // Until the first reading arrives, the server time equals the device time.
    EXPECT_EQ(secondsAhead(), 0);
    ASSERT_TRUE(eventually([] { return VLServerTimeHelper::share().didGetServerTime(); }));
    EXPECT_EQ(secondsAhead(), 3600);

    // The same address is sent again only when the earlier reading has been dealt with.
    for (const Value &unlikely : { Value(now + 3601), Value(), Value(nullptr) })
        script(unlikely);
    // One hour ahead was accepted, but 3601 seconds, a missing time and null are not. This reading
    // is 25 hours behind and counts as likely. It is held back so that the offset can be checked
    // after the unlikely ones and before it takes effect.
    auto fast = script(now - 90000).hold().always();
    ASSERT_TRUE(eventually([&] {
        notify(VLServerTimeHelper::syncNotice);
        return fast.hits() > 0;
    }));
    EXPECT_EQ(secondsAhead(), 3600);

    fast.release();
    EXPECT_TRUE(eventually([&] { return secondsAhead() == -90000; }));
}
