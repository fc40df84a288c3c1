/*
 * Checks what the message services put on the wire and what they make of the replies. The WireTest
 * table pairs a call with the request it must produce, while the ServiceTest cases let calls run
 * against a shop whose replies can be replaced by action name. Results come back through callbacks
 * that await turns into return values, except for the message centre's announcements, which are
 * observed as notices.
 */
#include "base/notices.h"
#include "services/messages/message_center.h"
#include "services/messages/message_service.h"
#include "services/messages/msg_center_service.h"
#include "services/wire_test.h"

// Ids left out of readMessage go out as 0 rather than being dropped. Personal messages and the
// Personal switch are type 1, and system messages are type 0.
TEST_F(WireTest, messageRequests)
{
    VLMessageService push;
    VLMsgCenterService centre;
    using Kind = VLMsgCenterService::Kind;
    // clang-format off
    expectSent({
        { [&] { push.getMessageSettings({}); }, "get_message_settings" },
        { [&] { push.switchMessage("3", false, {}); }, "switch_message&message_type_id=3&switch=0" },
        { [&] { push.readMessage("3", "4", "5", {}); }, "read_message&message_type_id=3&msg_id=4&relation_id=5" },
        { [&] { push.readMessage("3", {}, {}, {}); }, "read_message&message_type_id=3&msg_id=0&relation_id=0" },
        { [&] { push.getMessageDiscountForPage(2, 10, {}); }, "get_message_discount&page=2&page_size=10" },
        { [&] { centre.getIsNotHaveMsg({}); }, "news_notification_check" },
        { [&] { centre.getMyMessage({}); }, "news_notification_get&type=1" },
        { [&] { centre.getSysMessage({}); }, "news_notification_get&type=0" },
        { [&] { centre.getSettingStatus({}); }, "news_notification_switch&act=get" },
        { [&] { centre.setSettingStatus(false, Kind::Personal, {}); }, "news_notification_switch&act=set&type=1&status=0" },
    });
    // clang-format on
    push.cancelService(); // The replies to the table may still be on their way.
    // Without a message type no request may start, which shows as a service that is not busy. The
    // earlier cancel matters because isBusy would also count calls left from the table.
    push.readMessage({}, "4", "5", Heard<VLModel>());
    EXPECT_FALSE(push.isBusy());
}

TEST_F(ServiceTest, messageCentreJoinsTheServersCategories)
{
    VLMsgCenterService centre;
    // The counts are added across categories, whether they come as numbers or text: 2 + "3" gives
    // 5.
    shop.on("news_notification_check").body(R"({"hasNew": {"a": 2, "b": "3"}})");
    EXPECT_EQ(await<VLHaveMsg>([&](auto done) { centre.getIsNotHaveMsg(done); }).hasNew, 5);

    // The expected order fits ids falling by number: 5000000000, 9, 2. Compared as text, 9 would
    // come first, and the largest id does not fit in 32 bits. The title NO stays text and the
    // entity stays undecoded.
    shop.on("news_notification_get")
        .body(
            R"({"data": {"a": [{"id": "9", "title": "NO"}, {"id": 2, "title": "&#34;"}], "b": [{"id": 5000000000, "title": "A"}]}})");
    QString titles;
    for (const auto &message : await<VLMsgList>([&](auto done) { centre.getMyMessage(done); }).contents)
        titles += message->title;
    EXPECT_EQ(titles, "ANO&#34;");

    // A switch missing from the reply counts as on, so system reads true here.
    shop.on("news_notification_switch").body(R"({"status": {"person": false}})");
    const auto switches = await<VLSetMsg>([&](auto done) { centre.getSettingStatus(done); });
    EXPECT_FALSE(switches.person);
    EXPECT_TRUE(switches.system);
}

TEST_F(ServiceTest, aSwitchedPushTypeReadsBack)
{
    logIn("lin");
    VLMessageService push;
    // The change is awaited before the settings are read, otherwise the two requests could
    // overlap.
    await<VLModel>([&](auto done) { push.switchMessage("2", false, done); });
    const auto settings = await<VLMessageList>([&](auto done) { push.getMessageSettings(done); });
    QString states;
    for (const auto &setting : settings.msgList)
        states += setting->msgID + '=' + setting->state + ' ';
    EXPECT_EQ(states, "1=1 2=0 3=1 4=1 5=1 6=1 ");
}

TEST_F(ServiceTest, unreadCountsAndReadMarksAreAnnounced)
{
    logIn("lin");
    Heard<Value> counts, marks;
    observe(VLMessageCenter::unreadCountsDidLoad, counts);
    observe(VLMessageCenter::messageWasRead, marks);

    VLMessageCenter::refreshCMSUnreadCount();
    EXPECT_EQ(counts.next().json(), R"({"mybenefits://":"1"})");

    // The first read is refused and must not be announced. Since marks.next() takes the earliest
    // notice, finding message 9201 there shows that the refused one left none before it.
    shop.on("read_message").where("message_type_id", "1").error(1, "系统繁忙");
    VLMessageCenter::readMessage("1", "2", "3");
    ASSERT_TRUE(eventually([&] { return shop.requests("read_message").size() == 1; }));
    VLMessageCenter::readMessage("2", "9201", {});
    EXPECT_EQ(marks.next().json(), R"({"message_type_id":"2","msg_id":"9201","relation_id":"0"})");
}
