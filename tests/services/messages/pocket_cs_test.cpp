/*
 * Covers customer service questions from the request to the messages that could not be sent. A
 * table fixes the requests, a canned reply shows how a question's messages are unpacked, and a
 * fixture drives the shared store of unsent messages. That store numbers messages per question,
 * keeps photos as files in a folder, and is reloaded to imitate a restart of the program.
 */
#include "base/files.h"
#include "services/messages/faild_feedback_center.h"
#include "services/wire_test.h"

#include <QDir>

// A new question is sent with its feedback type, a further message with the id of the question.
// Text travels as an encoded form field with content_type 1, while a photo is the bare POST body
// with content_type 2 and goes to port 8281.
TEST_F(WireTest, customerServiceRequests)
{
    VLPocketCSService service;
    const auto text = VLPocketCSService::Post::text("a&b+5%", "T");
    // clang-format off
    expectSent({
        { [&] { service.isHaveUnreadFeedback("7", {}); }, "is_have_unread_feedback&cust_id=7" },
        { [&] { service.getFeedbacklist(2, 10, {}); }, "get_user_feedback_list&page=2&pagesize=10" },
        { [&] { service.getFeedbackType("3", {}); }, "get_feedback_type&feedback_type_id=3" },
        { [&] { service.getFeedbackDetail("9", 1, 10, {}); }, "get_user_feedback_detail&user_feedback_id=9&page=1&pagesize=10" },
        { [&] { service.createFeedback("3", text, {}); },
            "user_publish_feedback&feedback_type_id=3&content_type=1&time=T | POST content=a%26b%2B5%25" },
        { [&] { service.publishFeedback("9", VLPocketCSService::Post::photo("bytes", "T"), {}); },
            "user_publish_feedback&user_feedback_id=9&content_type=2&time=T | port 8281 | POST bytes" },
        { [&] { service.chooseRelationId("9", "8021457736", {}); }, "user_choose_relation_id&user_feedback_id=9&relation_id=8021457736" },
    });
    // clang-format on
}

TEST_F(ServiceTest, aQuestionsMessagesComeReversedAndAsTheyWereSent)
{
    // The reply's last entry comes out first. Photo content is split at the bar into small and
    // large addresses, and without a bar the same address serves for both. Text keeps its content
    // and leaves both addresses empty, hence "NO,,".
    shop.on("get_user_feedback_detail").body(R"({"feedback_detail_list": [
        {"role_type": 2, "content_type": 2, "content": "small|large"},
        {"role_type": 1, "content_type": 2, "content": "both"},
        {"role_type": 1, "content_type": 1, "content": "NO"}]})");
    VLPocketCSService service;
    QStringList seen;
    for (const auto &each :
        await<VLFeedbackDetail>([&](auto done) { service.getFeedbackDetail("9", 1, 10, done); }).messagelist)
        seen += QStringList { each->content, each->smallImgurl, each->largeImgurl }.join(',');
    EXPECT_EQ(seen.join(' '), "NO,, ,both,both ,small,large");
}

namespace {

struct UnsentStoreTest : ServiceTest {
    FaildFeedbackCenter &store = FaildFeedbackCenter::sharedFaildFeedbackCenter();
    const QString photos = Files::documents() + "/faidFeedbackImage";

    // The local id is read after saving because the store writes it into the shared message.
    QString holdText(const QString &text, const QString &question)
    {
        const auto message = Shared<VLFeedbackMessage>::create(VLFeedbackMessage { .content = text, .date = "T" });
        store.saveFaildFeedbackMsg(message, question);
        return message->localId;
    }

    // Saving a photo reports its outcome later through the callback, so the helper waits until
    // isHeld has a value. An outcome that fails to arrive fails the test and counts as not held.
    bool holdPhoto(const QString &question)
    {
        const auto message = Shared<VLFeedbackMessage>::create(
            VLFeedbackMessage { .contentType = FeedbackContent::Photo, .date = "T" });
        std::optional<bool> isHeld;
        store.saveFaildFeedbackMsg(
            message, question, "bytes", Action<bool>::unowned([&](bool held) { isHeld = held; }));
        EXPECT_TRUE(eventually([&] { return isHeld.has_value(); }));
        return isHeld.value_or(false);
    }

    // Lists the question's messages as id=content after a reload. The folder path is cut from
    // photo contents so that the expected text does not depend on where documents are kept.
    QString heldAfterRestart(const QString &question)
    {
        store.loadData();
        Files::flush();
        QStringList held;
        for (const auto &message : store.getFaildFeedbackMsgByFeedbackId(question))
            held += message->localId + '=' + QString(message->content).remove(photos);
        return held.join(' ');
    }
};

}

TEST_F(UnsentStoreTest, onlyTheMessagesOfCreatedQuestionsOutliveTheProgram)
{
    // Ids run across both questions: text 1 and photo 2 belong to question 9, photo 3 and text 4
    // to none yet. setFeedbackId then moves text 4 to question 9, so 1, 2 and 4 survive the
    // reload, while photo 3 is gone together with its file.
    holdText("NO", "9");
    ASSERT_TRUE(holdPhoto("9"));
    ASSERT_TRUE(holdPhoto({}));
    store.setFeedbackId(holdText("a<b", {}), "9");
    EXPECT_EQ(heldAfterRestart("9"), "1=NO 2=/image.jpg 4=a<b");
    EXPECT_EQ(heldAfterRestart("-1"), "");
    EXPECT_EQ(QDir(photos).entryList(QDir::Files), QStringList { "image.jpg" });

    // Once the question's messages are deleted, numbering starts again at 1.
    store.deleteFaildFeedbackMsgByFeedbackId("9");
    EXPECT_EQ(holdText("again", "9"), "1");
}

TEST_F(UnsentStoreTest, aPhotoThatCannotBeWrittenIsNotHeld)
{
    // A plain file occupying the folder's path makes writing the photo fail. The message must then
    // be missing both from memory and after a reload.
    ASSERT_TRUE(Files::write(photos, "a file in the folder's place"));
    EXPECT_FALSE(holdPhoto("9"));
    EXPECT_TRUE(store.getFaildFeedbackMsgByFeedbackId("9").isEmpty());
    EXPECT_EQ(heldAfterRestart("9"), "");
}
