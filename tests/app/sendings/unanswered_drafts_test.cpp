/*
 * Checks that a text whose request got no answer comes back when its form is opened again. Each
 * form is a row that says how to open it, fill it in and send it, and what it then shows.
 * writeAndLose() brings a form into doubt, and the tests differ in what happens next: the form is
 * left, closed too early, or opened by another customer.
 */
#include "base/notices.h"
#include "features/reviews/writing/my_review_edit_vc.h"
#include "shell/app_notices.h"
#include "support/shop_test.h"

namespace {

// What takes a while to write, and must not be lost with its request.
struct Writing {
    // Also the name of the test, so it must be unique and without spaces.
    const char *form;
    const char *action;
    std::function<void()> open, write;
    QStringList written; // As the form shows it.
    // The text of the button that sends.
    const char *send;
};

void PrintTo(const Writing &writing, std::ostream *out)
{
    *out << writing.form;
}

class UnansweredDraftsTest : public ShopTest, public testing::WithParamInterface<Writing> {
public:
    static QList<Writing> all();

protected:
    void SetUp() override
    {
        ShopTest::SetUp();
        change("lin");
    }

    void change(const char *customer)
    {
        logIn(customer);
        notify(AppNotice::customerDidChange);
        skipAnimations();
    }

    static void openForm()
    {
        GetParam().open();
        waitForReplies();
    }

    // Some forms have a "取消" and the others are left by going back, so this works for all of them.
    static void leave()
    {
        if (reads("取消"))
            tap("取消");
        else
            goBack();
    }

    // True only if every text is there. A draft that came back in part would therefore also pass
    // where false is expected.
    static bool showsText()
    {
        return std::ranges::all_of(GetParam().written, [](const QString &text) { return reads(text); });
    }

    static void readNews()
    {
        waitForReplies();
        if (reads("确定"))
            tap("确定");
    }

    // Ends with the message closed and the form still open, so the caller must leave it or send
    // again.
    void writeAndLose()
    {
        openForm();
        GetParam().write();
        shop.on(GetParam().action).drop();
        tap(GetParam().send);
        ASSERT_TRUE(comesToRead("网络异常，没有收到结果"));
        readNews();
    }
};

QList<Writing> UnansweredDraftsTest::all()
{
    const auto openBooksReview = [] {
        push(make<VLMyReviewEditVC>(ReviewSubject { ReviewType::Own, "1607", "7912875", {}, "书" }, Action<>()));
    };
    const auto reviewBook = [] {
        const VLStarView &stars = *findView<VLStarView>();
        // A tap at 0.3 of the width gives two stars, which the form shows as "2分".
        tapAt(stars.convert(QPointF(stars.width() * 0.3, 10)));
        typeInto("标题最多25个字", "好书\n一口气读完\n");
    };
    const auto openPillowsReview = [] {
        push(
            make<VLMyReviewEditVC1>(ReviewSubject { ReviewType::Merchant, "1607", "7912875", {}, "枕头" }, Action<>()));
    };
    const auto reviewPillow = [] { typeInto(reviewPrompt(ReviewType::Merchant), "枕头很软和\n"); };
    const auto openPost = [] {
        open("sns_publish://type=1&topic_id=84");
        tap("文字");
    };
    const auto post = [] { typeInto("请输入文字...", "新锅"); };
    const auto openAddress = [] {
        open("address://");
        tap("新增收货地址");
    };
    const auto writeAddress = [] {
        typeInto("收货人姓名", "周舟\n");
        ui::Customer::pressKey(Qt::Key_Return); // Takes the region that the picker offers.
        // Each newline moves on to the next field: street, postcode, mobile and telephone.
        type("东四 1 号\n100010\n13900000002\n010-1");
    };
    // The counters follow from the texts: "一口气读完" has 5 characters, hence "5/200", and "新锅" has 2,
    // which leaves 138 of 140.
    return {
        { "OwnReview", "add_review", openBooksReview, reviewBook,
            { "2分  一般，不太喜欢", "好书", "一口气读完", "5/200" }, "发表评论" },
        { "Review", "add_review", openPillowsReview, reviewPillow, { "枕头很软和" }, "发表评论" },
        { "Post", "iwant_add_original", openPost, post, { "新锅", "138字" }, "发送" },
        { "Address", "add_address", openAddress, writeAddress,
            { "周舟", "北京,北京市,东城区", "东四 1 号", "100010", "13900000002", "010-1" }, "保存" },
    };
}

}

INSTANTIATE_TEST_SUITE_P(Forms, UnansweredDraftsTest, testing::ValuesIn(UnansweredDraftsTest::all()),
    [](const auto &info) { return info.param.form; });

// The draft is offered at the first opening only. Leaving the form without sending gives it up, so
// the second opening must be empty.
TEST_P(UnansweredDraftsTest, areThereAgainOnce)
{
    writeAndLose();
    leave();
    openForm();
    EXPECT_TRUE(showsText());
    savePicture(QString("restored-") + GetParam().form);
    leave();
    openForm();
    EXPECT_FALSE(showsText());
}

TEST_P(UnansweredDraftsTest, areThereAgainIfTheFormWasClosedMeanwhile)
{
    if (GetParam().form == QString("Post"))
        return; // Its "取消" gives up the request as well, so nobody hears what has become of that.
    openForm();
    GetParam().write();
    // Dropped but held, so the form can be closed after the request has arrived and before its
    // loss is known.
    auto lost = shop.on(GetParam().action).drop().hold();
    tap(GetParam().send);
    ASSERT_TRUE(eventually([&] { return lost.hits() == 1; }));
    leave();
    lost.release();
    readNews();
    openForm();
    EXPECT_TRUE(showsText());
}

// A refusal doesn't use up the draft: it stays hidden from "new" and is there again for "lin".
// Only a request that succeeds ends it.
TEST_P(UnansweredDraftsTest, areTheirCustomersUntilTheyHaveArrived)
{
    const auto sendAgain = [] {
        tap(GetParam().send);
        tap("再次提交");
        waitForReplies();
        skipTime(3); // As long as the answer can be read.
    };
    writeAndLose();
    shop.on(GetParam().action).error(7, "系统繁忙");
    sendAgain();
    leave();
    change("new");
    openForm();
    EXPECT_FALSE(showsText());
    leave();
    change("lin");
    openForm();
    EXPECT_TRUE(showsText());
    leave();

    // The draft was shown and left just before, so the form is empty again and the text is written
    // only once.
    writeAndLose();
    sendAgain();
    openForm();
    EXPECT_FALSE(showsText());
}
