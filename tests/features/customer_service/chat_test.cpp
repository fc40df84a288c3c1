/*
 * Puts the customer service chat through held, refused and lost replies and checks that a message
 * reaches the shop once, in order, and only for the customer who wrote it. A message is held in
 * the shared FaildFeedbackCenter, which keeps a plist file and a photo folder, until the shop is
 * known to have it; one that failed shows a mark and can be tapped to go again. So the tests
 * compare three places: the marks on the screen, the count in the store and the remarks in the
 * shop.
 */
#include "base/files.h"
#include "base/notices.h"
#include "core/session/user_info.h"
#include "device/stand_ins.h"
#include "features/account/my_velora_table_view_controller.h"
#include "features/customer_service/chat/feedback_msg_cell.h"
#include "features/customer_service/pocket_cs_vc.h"
#include "kit/overlays/photo_view.h"
#include "sampleshop/state/world.h"
#include "services/messages/faild_feedback_center.h"
#include "shell/app_notices.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"
#include "ui/tables/table_view.h"

#include <QDir>

namespace {

constexpr auto Publish = "user_publish_feedback";
constexpr auto Detail = "get_user_feedback_detail";
constexpr auto PastQuestion = "fb://id=6001&tid=3";
// These words and the greeting below tell openChat that the chat has loaded: the answer for the
// past question, the greeting for a new one.
constexpr auto PastAnswer = "可以，新的锅盖明天寄出。";
constexpr auto Greeting = "您好，有什么可以帮您？";

struct ChatTest : ShopTest {
    void SetUp() override
    {
        ShopTest::SetUp();
        logIn("lin");
        VLUserInfo::sharedUserInfo().h5LoginStatus = 0;
    }

    static FaildFeedbackCenter &store() { return FaildFeedbackCenter::sharedFaildFeedbackCenter(); }
    static QString photoFolder() { return Files::documents() + "/faidFeedbackImage"; }
    // Counts only what is held under lin's id; messages of another customer would not show up
    // here.
    static qsizetype heldCount() { return store().getFaildFeedbackMsgByCustId("20140001").size(); }

    static void openChat(const QString &link, const QString &firstWords)
    {
        open(link);
        // A failed ASSERT leaves only this helper, and the test that called it goes on. GoogleTest
        // also requires a function with an ASSERT to return void.
        ASSERT_TRUE(comesToRead(firstWords));
    }

    // The line end is what sends the text; without it the words would stay in the field.
    static void say(const QString &text) { typeInto("请输入您的问题", text + '\n'); }

    static void offerPhoto()
    {
        device::StandIns::offerPhoto(ui::Image(ui::Image::solid(QColor(74, 163, 230), { 640, 1000 }).pixels()));
    }

    static void choosePhotoFrom(const QString &source)
    {
        offerPhoto();
        tapPicture("chuanzhaopian");
        tap(source);
    }

    static void pickPhoto()
    {
        choosePhotoFrom("从相册选择");
        tap("使用");
    }

    // From the top of the window down.
    static QList<ui::View *> pictures(const char *name)
    {
        QList<ui::View *> found;
        frontView([&](ui::View &view) {
            const auto *const picture = dynamic_cast<ui::ImageView *>(&view);
            if (picture && picture->image() == ui::Image(name))
                found.append(&view);
            // Answering false keeps the walk going, so all matching pictures are collected and not
            // just the first.
            return false;
        });
        std::ranges::sort(found, {}, [](const ui::View *view) { return ui::Customer::middleOf(*view).y(); });
        return found;
    }
    // The number has to match exactly, so a count of 0 waits until the last such picture is gone.
    static bool comesToShow(qsizetype count, const char *name)
    {
        return eventually([&] {
            skipAnimations();
            return pictures(name).size() == count;
        });
    }
    static bool comesToFail(qsizetype count) { return comesToShow(count, "fasongshibai"); }
    static void tapFirstFailed() { tap(*pictures("fasongshibai").at(0)); }

    // What the shop has from the customer in the newest question.
    QString received() const
    {
        QStringList remarks;
        const sampleshop::Question question = shop.customer("lin").questions.first();
        for (const sampleshop::Remark &remark : question.remarks) {
            if (remark.isCustomers)
                remarks += remark.photo.isEmpty() ? remark.text : "photo";
        }
        return remarks.join('|');
    }
};

}

TEST_F(ChatTest, aNewQuestionArrivesInOrderAndItsAnswerIsMarkedUntilRead)
{
    open("bagcs://");
    ASSERT_TRUE(comesToRead("退换货"));
    savePicture("service-home");
    tap("退换货");
    ASSERT_TRUE(comesToRead(Greeting));
    auto creation = shop.on(Publish).hold();
    // '&', '+' and '%' have a meaning of their own in form data; sent without escaping they would
    // arrive changed.
    say("a&b+c 100%");
    say("NO");
    pickPhoto();
    ASSERT_TRUE(eventually([] { return heldCount() == 3; }));
    tap("请选择");
    tap("订单编号  8021308821");
    savePicture("service-orders");
    tap("完成");
    // Only the first message has gone out. Until its reply arrives there is no question the others
    // could be added to, so they wait in the store.
    EXPECT_EQ(sent(Publish).size(), 1);
    creation.release();
    waitForReplies();
    savePicture("service-chat-new");

    EXPECT_EQ(received(), "a&b+c 100%|NO|photo|订单号：8021308821");
    EXPECT_EQ(shop.customer("lin").questions.first().order, 8021308821);
    const QByteArray photo = sent(Publish).value(2).body;
    EXPECT_TRUE(photo.startsWith("\x89PNG"));
    // The photo offered is 640 by 1000 and is scaled to a height of 960: 640 * 960 / 1000 = 614.4,
    // which gives 614.
    EXPECT_EQ(ui::Image::decode(photo).pixels().size(), QSize(614, 960));
    EXPECT_EQ(heldCount(), 0);

    shop.withWorld([](sampleshop::World &world) {
        sampleshop::Customer &lin = *world.findCustomer("lin");
        answerQuestion(world, lin, lin.questions.first(), world.now());
    });
    goBack();
    EXPECT_TRUE(comesToShow(1, "kefu_tishi"));
    tap("提问记录");
    ASSERT_TRUE(comesToRead("可以，已为您登记换新。"));
    EXPECT_TRUE(comesToShow(1, "kefu_tishi"));
    savePicture("service-questions");
    tap("可以，已为您登记换新。");
    EXPECT_TRUE(comesToRead("订单号：8021308821"));
    // First back to the list of questions, then to the service home: reading the answer must have
    // cleared the mark on both.
    for (int screens = 0; screens < 2; ++screens) {
        waitForReplies();
        goBack();
        waitForReplies();
        EXPECT_TRUE(pictures("kefu_tishi").isEmpty());
    }
    EXPECT_EQ(lastRequest("read_message").value("relation_id"), QString::number(shop.customer("lin").questions[0].id));
}

TEST_F(ChatTest, failedMessagesComeBackFromTheDiskAndATapSendsEachOnce)
{
    openChat(PastQuestion, PastAnswer);
    // The question's own photo has to be in before the shop stops, as nobody would answer for it
    // afterwards.
    ASSERT_TRUE(eventually([] { return findView<VLURLImageView>()->photo().size().width() > 0; }));
    shop.stop();
    say("NO");
    pickPhoto();
    ASSERT_TRUE(comesToFail(2));
    say("1+1 & 5%");
    ASSERT_TRUE(comesToFail(3));
    savePicture("service-chat");

    // All that a killed program leaves is the file as it is now.
    Files::flush();
    const QString file = Files::documents() + "/faildFeedbackMsgs.plist";
    const QByteArray left = Files::read(file);
    goBack();
    // Loading an empty file first shows that the store forgets what it had in memory. The three
    // messages after the second load can then only come from the disk.
    Files::write(file, {});
    store().loadData();
    ASSERT_EQ(heldCount(), 0);
    Files::write(file, left);
    store().loadData();

    ASSERT_TRUE(shop.start());
    openChat(PastQuestion, "1+1 & 5%");
    ASSERT_TRUE(comesToFail(3));
    auto first = shop.on(Publish).hold();
    // The first sending is held, so the repeated taps fall while it is under way. The text
    // expected below has "NO", the photo and the last message once each, in the order they were
    // written.
    tap("NO");
    tap("NO");
    tapFirstFailed();
    tapFirstFailed();
    first.release();
    waitForReplies();
    EXPECT_EQ(received(), "锅盖有划痕，可以换吗？|photo|NO|photo|1+1 & 5%");
    Files::flush();
    EXPECT_EQ(Files::readValue(file)["feedback"].count(), 0);
    // The pictures must go along with their messages, or the folder would grow with each failure.
    EXPECT_TRUE(QDir(photoFolder()).isEmpty());
}

// The shop has them, though the customer sees red marks.
TEST_F(ChatTest, whatHasArrivedIsNotSentAgain)
{
    for (const bool isNew : { false, true }) {
        isNew ? openChat("fb_init://id=1", Greeting) : openChat(PastQuestion, PastAnswer);
        const QString before = isNew ? "" : received() + '|';
        // isNew counts as 1: a new chat adds a single question for both of its messages, a past
        // one adds none.
        const qsizetype questions = shop.customer("lin").questions.size() + isNew;
        for (const bool isPhoto : { false, true }) {
            // The shop takes the message in, but its reply is cut off, so the app cannot tell this
            // from a failure and shows the mark.
            shop.on(Publish).cut(0);
            isPhoto ? pickPhoto() : say("lost");
            ASSERT_TRUE(comesToFail(1));
            tapFirstFailed();
            ASSERT_TRUE(comesToFail(0));
            waitForReplies();
        }
        EXPECT_EQ(received(), before + "lost|photo");
        EXPECT_EQ(shop.customer("lin").questions.size(), questions);
        EXPECT_EQ(heldCount(), 0);
        goBack();
    }
}

TEST_F(ChatTest, whatHasArrivedLosesItsMarkWithTheNextMessageOrVisit)
{
    openChat("fb_init://id=1", Greeting);
    const qsizetype before = shop.customer("lin").questions.size();
    shop.on(Publish).cut(0);
    say("lost");
    ASSERT_TRUE(comesToFail(1));
    // The next message settles the one before it: the shop already has "lost", which must lose its
    // mark without being sent again or opening a second question.
    say("next");
    ASSERT_TRUE(comesToFail(0));
    waitForReplies();
    EXPECT_EQ(received(), "lost|next");
    EXPECT_EQ(shop.customer("lin").questions.size(), before + 1);

    shop.on(Publish).cut(0);
    say("last");
    ASSERT_TRUE(comesToFail(1));
    goBack();
    open("fb://id=" + QString::number(shop.customer("lin").questions.first().id));
    ASSERT_TRUE(comesToRead("last"));
    // The text is known both from the shop and from the store, and must still stand only once.
    EXPECT_EQ(texts().count("last"), 1);
    EXPECT_TRUE(comesToFail(0));
    EXPECT_EQ(heldCount(), 0);
}

TEST_F(ChatTest, aMessageUnderWayIsNeitherDoubledNorFailedByReloadingOrReopening)
{
    openChat(PastQuestion, PastAnswer);
    // The first round loads the chat again while it is open, the second leaves it and opens it
    // anew.
    for (const QString text : { "reloaded", "reopened" }) {
        auto underWay = shop.on(Publish).hold();
        say(text);
        ASSERT_TRUE(eventually([&] { return underWay.hits() == 1; }));
        if (text == "reopened")
            goBack();
        const qsizetype loads = sent(Detail).size();
        open(PastQuestion);
        runFor(0.3);
        // At this moment the text may be missing, but it must not be doubled. After the release it
        // has to stand exactly once.
        EXPECT_LE(texts().count(text), 1);
        EXPECT_TRUE(pictures("fasongshibai").isEmpty());
        underWay.release();
        waitForReplies();
        EXPECT_EQ(sent(Detail).size(), loads + 1);
        EXPECT_EQ(texts().count(text), 1);
        EXPECT_TRUE(pictures("fasongshibai").isEmpty());
    }
}

TEST_F(ChatTest, aMessageSentDuringAReloadStays)
{
    openChat(PastQuestion, PastAnswer);
    // The reload is asked for before the message is written and answered only after it has
    // arrived. Putting the reply simply in place of the list could lose the message.
    auto stale = shop.on(Detail).hold();
    open(PastQuestion);
    ASSERT_TRUE(eventually([&] { return stale.hits() == 1; }));
    say("meanwhile");
    ASSERT_TRUE(eventually([] { return heldCount() == 0; }));
    stale.release();
    waitForReplies();
    EXPECT_EQ(texts().count("meanwhile"), 1);
}

TEST_F(ChatTest, messagesOfAQuestionToBeSurviveALoginAndGetItsId)
{
    openChat("fb_init://id=1", Greeting);
    shop.expireSessions();
    say("first");
    typeLogin("lin", "velora1");
    ASSERT_TRUE(comesToRead("我要提问"));
    waitForReplies();
    // The login does not send the message again by itself; it stays, marked as failed, with no
    // question to belong to yet.
    ASSERT_TRUE(comesToFail(1));

    say("second");
    waitForReplies();
    // Read back from the disk, so the id that "first" receives once "second" has created the
    // question must have been saved and not just set in memory.
    store().loadData();
    const auto held = store().getFaildFeedbackMsgByFeedbackId(QString::number(shop.customer("lin").questions[0].id));
    ASSERT_EQ(held.size(), 1);
    EXPECT_EQ(held[0]->content, "first");
}

TEST_F(ChatTest, whatOneCustomerHasWrittenNeverGoesOutForTheNext)
{
    openChat("fb_init://id=1", Greeting);
    // The first message is held and then refused, with the choice of an order waiting behind it.
    // Both belong to lin, and neither may go out once "new" is the customer.
    auto refusal = shop.on(Publish).error(1).hold();
    say("under way");
    tap("请选择");
    tap("订单编号  8021308821");
    tap("完成");
    ASSERT_TRUE(eventually([&] { return refusal.hits() == 1; }));
    logIn("new");
    notify(AppNotice::customerDidChange);
    refusal.release();
    waitForReplies();
    EXPECT_EQ(sent(Publish).size(), 1);
    EXPECT_FALSE(reads("under way") || reads("8021308821"));

    openChat("fb_init://id=1", Greeting);
    say("my own");
    waitForReplies();
    EXPECT_EQ(shop.customer("new").questions.size(), 1);
    // The order lin chose must not be attached to the question of "new".
    EXPECT_TRUE(sent("user_choose_relation_id").isEmpty());
}

TEST_F(ChatTest, givingUpTheLoginLeavesTheChatHoweverManyMessagesWait)
{
    openChat(PastQuestion, PastAnswer);
    shop.expireSessions();
    auto first = shop.on(Publish).hold();
    // All three run into the same lapsed login. Cancelling once has to do for them all: a second
    // later no further login may have come up, and the messages are still held.
    for (const char *text : { "1", "2", "3" })
        say(text);
    first.release();
    tap("取消");
    waitForReplies();
    skipTime(1);
    EXPECT_FALSE(reads("取消") || reads("我要提问"));
    EXPECT_EQ(heldCount(), 3);
}

TEST_F(ChatTest, aPhotoThatCannotBeKeptFailsWithoutHoldingUpTheOthers)
{
    openChat(PastQuestion, PastAnswer);
    // A plain file where the folder should be makes saving the picture fail, while the shop works
    // as usual.
    ASSERT_TRUE(Files::write(photoFolder(), "a file in the folder's place"));
    pickPhoto();
    ASSERT_TRUE(comesToFail(1));
    say("text");
    waitForReplies();
    // The photo in this text is the one the past question already had. The new one has not
    // arrived, and the message after it has not waited.
    EXPECT_TRUE(received().endsWith("？|photo|text"));
    EXPECT_EQ(heldCount(), 0);

    QFile::remove(photoFolder());
    tapFirstFailed();
    waitForReplies();
    // With the folder possible again, a tap sends the photo, now behind the text that overtook it.
    EXPECT_TRUE(received().endsWith("|text|photo"));
}

TEST_F(ChatTest, aCameraPhotoIsPreviewedGoesUpAsJpegAndOpensLarge)
{
    openChat("fb_init://id=5", Greeting);
    device::StandIns::connectCamera(false);
    choosePhotoFrom("拍照");
    EXPECT_TRUE(comesToRead("您的设备不支持拍照功能"));
    tap("确定");

    const auto goBackBy = [](bool swipe) {
        swipe ? ui::Customer::drag({ 5, 300 }, { 300, 300 }) : tap("重选");
        skipAnimations();
    };
    for (const bool swipes : { false, true }) {
        choosePhotoFrom("从相册选择");
        // A second photo waits for the customer to step back from the first, so the preview comes
        // up once more. No third is offered, and the next step back ends in the chat.
        offerPhoto();
        ASSERT_TRUE(comesToRead("重选"));
        goBackBy(swipes);
        ASSERT_TRUE(comesToRead("重选"));
        goBackBy(swipes); // And cancels.
        ASSERT_TRUE(comesToRead("我要提问"));
    }

    device::StandIns::connectCamera(true);
    choosePhotoFrom("拍照");
    savePicture("service-camera");
    tapPicture("paizhao_btn");
    tap("重拍");
    tapPicture("paizhao_btn"); // Brings no photo.
    tap("取消");
    ASSERT_TRUE(comesToRead("我要提问"));
    EXPECT_TRUE(sent(Publish).isEmpty());

    choosePhotoFrom("拍照");
    tapPicture("paizhao_btn");
    ASSERT_TRUE(comesToRead("预览"));
    savePicture("service-preview");
    tap("使用");
    ASSERT_TRUE(comesToRead("已收到您的问题，客服会尽快回复。"));
    EXPECT_EQ(received(), "photo");
    // FF D8 are the first bytes of a JPEG file; the photo from the album, in contrast, goes up as
    // PNG.
    EXPECT_TRUE(lastRequest(Publish).body.startsWith("\xFF\xD8"));
    tap(*findView<VLURLImageView>());
    EXPECT_TRUE(eventually([] { return findView<VLPhotoView>(); }));
}

TEST_F(ChatTest, olderPagesRepeatNothingAfterNewMessages)
{
    shop.withWorld([](sampleshop::World &world) {
        sampleshop::Question &question = world.findCustomer("lin")->questions.first();
        question.order = 0;
        question.remarks.clear();
        for (int number = 1; number <= 13; ++number)
            question.remarks.append({ true, QString::number(number), {}, world.now() });
    });
    openChat(PastQuestion, "13");
    say("14");
    say("15");
    waitForReplies();
    // Sending must not load the chat again, so the screen now has two messages more than the page
    // it began with.
    EXPECT_EQ(sent(Detail).size(), 1);

    auto &table = *findView<ui::TableView>();
    table.setContentOffset({});
    waitForReplies();
    // The two new messages have moved the older ones within the shop's pages. Messages that come a
    // second time for that reason must be left out: 13 + 2 = 15 rows.
    EXPECT_EQ(table.numberOfRows(0), 15);
    table.setContentOffset({});
    EXPECT_TRUE(comesToRead("1"));

    tap("请选择"); // The shop has sent the order "0".
    EXPECT_TRUE(comesToRead("选择订单号"));
    scrollTo("订单编号  8019655789");
}

TEST_F(ChatTest, blankTextsAreRefusedAndLongOnesCut)
{
    openChat(PastQuestion, PastAnswer);
    say(" ");
    EXPECT_TRUE(comesToRead("不能发送空白消息"));
    // The refused blank is still in the field and is deleted first. Of the 201 characters that
    // follow, 200 may go out.
    type('\b' + QString(201, u'长'));
    savePicture("service-typing");
    type("\n");
    waitForReplies();
    EXPECT_EQ(lastRequest(Publish).value("content"), QString(200, u'长'));
}

TEST_F(ChatTest, anUnknownTypeClosesItsOwnScreenAndNoOther)
{
    openChat("fb_init://id=99", "没有这种问题类型");
    open("about://");
    skipTime(3.1);
    EXPECT_EQ(VLUIUtils::selectedTab()->top()->title(), "关于");
    // The chat closes itself after a while, when another screen already lies above it. It has to
    // leave from underneath: what remains is the first screen of the tab and the one on top.
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 2);
}

TEST_F(ChatTest, theListOfQuestionsOffersARetryAndLeavesWhenTheLoginIsGivenUp)
{
    open("bagcs://");
    tap("提问记录");
    tap(PastAnswer);
    // Going back makes the list load again, and this time the reply is dropped, which leaves the
    // retry on the screen.
    shop.on("get_user_feedback_list").drop();
    goBack();
    ASSERT_TRUE(comesToRead("刷新一下"));
    shop.expireSessions();
    tap("刷新一下");
    tap("取消");
    EXPECT_TRUE(comesToRead("口袋客服"));
    // Gives a second login time to appear, which must not happen after the customer has given up.
    skipTime(1);
    EXPECT_FALSE(reads("取消"));
}

TEST_F(ChatTest, theServiceHomeCanPushTheAccount)
{
    const auto home = make<VLPocketCSVC>();
    push(home);
    waitForReplies();
    home->showBoxVC();
    skipAnimations();
    // The cast yields null for a screen of any other type, so this checks what was pushed and not
    // only that something was.
    EXPECT_TRUE(dynamic_cast<MyVeloraTableViewController *>(VLUIUtils::topScreen()));
}
