/*
 * Covers writing a review, from the list of purchases through the editor and its photos to the
 * shop's answer. The fixture logs in and notes how many reviews exist, so that each test sees just
 * its own; most tests then open the editor from the list, type, send and compare the screen, the
 * requests and the reviews the shop holds. Much of it is about what survives trouble: a failure or
 * lapsed login must keep the text, a review must not be sent twice, and the list must learn of a
 * review even if the editor has gone.
 */
#include "device/stand_ins.h"
#include "features/reviews/mine/my_review_vc.h"
#include "features/reviews/writing/my_review_edit_vc.h"
#include "kit/controls/click_image_view.h"
#include "sampleshop/json.h"
#include "sampleshop/state/world.h"
#include "shell/screens.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"

namespace {

constexpr auto AddReview = "add_review";
constexpr auto MyPurchases = "get_my_review_product";
constexpr auto OwnBook = "星河旅店（电子书）";
constexpr auto OwnCooker = "禾炊 IH 电磁加热电饭煲 5L 铁釜内胆 星空灰";
constexpr auto MerchantsPillow = "晴朗 纯棉羽丝枕 一对装 可水洗 天空蓝";

class Writing : public ShopTest {
protected:
    void SetUp() override
    {
        ShopTest::SetUp();
        logIn("lin");
        // Has to come before the test writes anything. earlier_ is still 0 here, so reviews()
        // returns the whole list and its size becomes the number to skip later.
        earlier_ = reviews().size();
    }

    static void review(const QString &product)
    {
        scrollTo(product);
        const ui::View &row = *ui::Customer::viewReading(product)->superview();
        auto &table = *findView<ui::TableView>();
        // The name alone may be in view after scrollTo, but the button to tap is elsewhere in the
        // row, so the whole row is brought in without animation.
        table.scrollToShow(row.convert(row.bounds(), &table), ui::Animated::No);
        tap("写评论", product);
        // A failed ASSERT leaves this helper and not the test that called it.
        ASSERT_TRUE(comesToRead("订单评论"));
    }

    // Leaves the editor open with a text that is long enough to send.
    static void writeAboutThePillow()
    {
        open("review://");
        review(MerchantsPillow);
        typeInto(reviewPrompt(ReviewType::Merchant), "枕头很软，很喜欢\n");
    }

    // The photos picked so far, followed by the tile with the plus while there's room for more.
    static QList<Ref<ui::View>> tiles() { return findView<VLAddImageTool>()->subviews(); }

    static void addPhoto(QSizeF size)
    {
        device::StandIns::offerPhoto(graphics::Image::solid(Qt::darkCyan, size));
        tap(*tiles().last());
        tap("从相册选择");
        waitForReplies();
    }

    // Heights tell the photos apart, and 0 stands for the tile with the plus.
    static QList<int> photoHeights()
    {
        QList<int> heights;
        for (const auto &tile : tiles()) {
            const ui::Image picture = static_cast<VLClickImageView &>(*tile).image();
            heights.append(picture == ui::Image("+") ? 0 : int(picture.size().height()));
        }
        return heights;
    }

    QList<sampleshop::Review> reviews() // Those written in this test.
    {
        QList<sampleshop::Review> all;
        shop.withWorld([&](sampleshop::World &world) { all = world.reviews; });
        return all.mid(earlier_);
    }

private:
    qsizetype earlier_ = 0;
};

}

TEST(ReviewRules, objectInTheirOrder)
{
    using enum ReviewType;
    // One objection is given at a time, in the order stars, title, text, length. Without stars an
    // own product hears of nothing else, although its title and text are missing too. A merchant's
    // product needs no title. Four characters of text are too few and five will do.
    const std::tuple<ReviewType, int, QString, QString, QString> cases[] = { { Own, 0, "", "", "请评分" },
        { Own, 1, "", "", "请填写标题内容" }, { Merchant, 1, "", "", "请填写评论内容" },
        { Own, 1, "好", "一二三四", "评论内容太短了哦" }, { Merchant, 1, "", "一二三四五", "" } };
    for (const auto &[type, stars, title, text, objection] : cases)
        EXPECT_EQ(objectionToReview({ "1", "2", stars, title, text }, type), objection);
}

TEST(ReviewRules, photosShrinkToFit)
{
    // Photos are fitted into 640 by 960 with their proportions kept, and are never enlarged. 800
    // by 3000 is scaled by 960 / 3000 = 0.32 and becomes 256 wide; at 3000 by 1 the height would
    // round to 0 and is kept at 1.
    const std::pair<QSize, QSize> sizes[] = { { { 1280, 960 }, { 640, 480 } }, { { 800, 3000 }, { 256, 960 } },
        { { 600, 800 }, { 600, 800 } }, { { 3000, 1 }, { 640, 1 } } };
    for (const auto &[picked, sent] : sizes)
        EXPECT_EQ(shrunkForReview(graphics::Image(QImage(picked, QImage::Format_RGB32))).pixels().size(), sent);
}

TEST_F(Writing, anOwnProductAndAMerchantsWithPhotos)
{
    open("review://");
    review(OwnBook);
    EXPECT_FALSE(findView<VLAddImageTool>());
    savePicture("review-own");
    // The first line break moves on from the title to the text. The blanks round the title are
    // dropped before sending.
    typeInto("标题最多25个字", " 好书 \n一口气读完，意犹未尽\n");
    ui::Customer::tap("发表评论");
    // Tapped again without waiting, and once more after the success: neither may send a second
    // review, which the count of requests below confirms.
    ui::Customer::tap("发表评论");
    ASSERT_TRUE(comesToRead("评论发表成功"));
    ui::Customer::tap("发表评论");
    // The editor stays for a moment to show its message, then closes by itself and uncovers the
    // list.
    skipTime(2);
    ASSERT_TRUE(comesToRead("还差5条评论升级到初级评论员"));
    EXPECT_TRUE(reads("5/10"));
    savePicture("my-reviews");

    review(MerchantsPillow);
    typeInto(reviewPrompt(ReviewType::Merchant), "软硬正好 & 100% 纯棉\n");
    const VLStarView &stars = *findView<VLStarView>();
    // Five equal stars put the fourth between 0.6 and 0.8 of the width.
    const QPointF fourthStar(stars.width() * 0.75, 10);
    tapAt(stars.convert(fourthStar));
    EXPECT_TRUE(comesToReadPart("很喜欢，挺好的"));
    for (const int height : { 100, 200, 300 })
        addPhoto(QSizeF(100, height));
    // The newest photo comes first, so the tiles are 300, 200, 100 and the plus, and the one
    // removed here is 200 high.
    tap(*tiles()[1]);
    savePicture("review-photo");
    tap("删除");
    savePicture("review-write");
    tap("发表评论");
    ASSERT_TRUE(comesToRead("评论发表成功"));

    EXPECT_EQ(sent(AddReview).size(), 2);
    const auto held = reviews();
    ASSERT_EQ(held.size(), 2);
    EXPECT_EQ(held[0].title + '|' + held[0].body, "好书|一口气读完，意犹未尽");
    EXPECT_EQ(held[1].stars, 4);
    const auto files = lastRequest(AddReview).files;
    ASSERT_EQ(files.size(), 2);
    // Compares proportions, since the photos may be encoded at another scale. What is left is sent
    // in the order of picking: 100 by 100 gives 1, then 100 by 300 gives 3.
    const auto shape = [](const QByteArray &jpeg) {
        const QSizeF size = graphics::Image::decode(jpeg).size();
        return size.height() / size.width();
    };
    EXPECT_EQ(shape(files[0].bytes), 1);
    EXPECT_EQ(shape(files[1].bytes), 3);

    skipTime(2);
    open("product://pid=1607");
    waitForReplies();
    scrollTo("好评");
    tap("好评");
    EXPECT_TRUE(comesToRead("软硬正好 & 100% 纯棉"));
}

TEST_F(Writing, nobodyIsAskedWhetherHeHasReadHisCooker)
{
    open("review://");
    review(OwnCooker);
    // A product of the shop's own that isn't a book gets the same prompt as a merchant's.
    EXPECT_TRUE(reads(reviewPrompt(ReviewType::Merchant)));
}

TEST_F(Writing, aFailureKeepsAllForAnotherTry)
{
    writeAboutThePillow();
    shop.on(AddReview).error(7);
    tap("发表评论");
    ASSERT_TRUE(comesToRead("抱歉，提交失败，再试试吧"));
    EXPECT_EQ(sent(AddReview).size(), 1);
    tap("发表评论");
    ASSERT_TRUE(comesToRead("评论发表成功"));
    EXPECT_EQ(reviews().value(0).body, "枕头很软，很喜欢");
}

TEST_F(Writing, theListLearnsOfAReviewWhoseReplyIsGarbled)
{
    writeAboutThePillow();
    // The shop has accepted the review by now and just its reply is spoilt. The editor can't tell,
    // so it says that the review may be out and leaves the list to show the truth.
    shop.on(AddReview).edit([](sampleshop::Json &reply) { reply = "?"; });
    tap("发表评论");
    ASSERT_TRUE(comesToReadPart("评论可能已经发表"));
    tap("确定");
    goBack();
    EXPECT_TRUE(comesToRead("5/10"));
    EXPECT_EQ(sent(AddReview).size(), 1);
}

TEST_F(Writing, aLapsedLoginIsAskedForAndLosesNothing)
{
    writeAboutThePillow();
    addPhoto({ 10, 10 });
    // Refused twice: the first login is cancelled, which must send nothing more, and the second
    // goes through and repeats the review by itself.
    shop.on(AddReview).error(ErrorCode::LoginNeeded).times(2);
    tap("发表评论");
    tap("取消");
    EXPECT_TRUE(comesToRead("枕头很软，很喜欢"));
    EXPECT_EQ(sent(AddReview).size(), 1);

    tap("发表评论");
    typeLogin("lin", "velora1");
    ASSERT_TRUE(comesToRead("评论发表成功"));
    ASSERT_EQ(reviews().size(), 1);
    EXPECT_EQ(reviews()[0].body, "枕头很软，很喜欢");
    EXPECT_EQ(reviews()[0].photos.size(), 1);
}

TEST_F(Writing, somebodyElseWhoLogsInNeitherSendsNorSeesTheReview)
{
    writeAboutThePillow();
    shop.on(AddReview).error(ErrorCode::LoginNeeded);
    tap("发表评论");
    typeLogin("new", "velora1");
    EXPECT_TRUE(ceasesToRead("枕头很软，很喜欢"));
    // A review sent under the wrong account would have reached the shop by the end of this wait.
    waitForReplies();
    EXPECT_EQ(sent(AddReview).size(), 1);
}

TEST_F(Writing, theListLearnsOfAReviewThatNobodyWaitsFor)
{
    writeAboutThePillow();
    auto late = shop.on(AddReview).hold();
    tap("发表评论");
    // Makes sure the review is on its way before the editor is left.
    ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));
    goBack();
    late.release();
    EXPECT_TRUE(comesToRead("5/10"));
    // Longer than the delay after which an editor closes itself. If that still took effect, it
    // would now close the list.
    skipTime(3);
    EXPECT_TRUE(reads("我的评论"));
}

TEST_F(Writing, theDelayedPopClosesOnlyTheEditor)
{
    writeAboutThePillow();
    tap("发表评论");
    ASSERT_TRUE(comesToRead("评论发表成功"));
    // Covers the editor with another screen before its delayed closing is due. That must take out
    // the editor from underneath and leave this screen alone.
    open("shop_desc://id=2001");
    skipTime(3);
    EXPECT_TRUE(reads("商家信息"));
    goBack();
    EXPECT_TRUE(comesToRead("5/10"));
    // The tab's first screen and the list remain.
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 2);
}

TEST_F(Writing, longTextsAreCutBetweenCharacters)
{
    open("review://");
    review(OwnBook);
    // Lengths count UTF-16 units, of which the fish takes two. 24 + 2 is over 25 and 199 + 2 is
    // over 200, so it's dropped whole and not cut in half. Of the two characters typed afterwards,
    // the first fills the last place.
    const QString title(24, u'题'), text(199, u'字');
    typeInto("标题最多25个字", title + "🐟\n" + text + "🐟");
    EXPECT_TRUE(reads(title));
    EXPECT_TRUE(comesToReadPart("199/200"));
    type("好的\n");
    EXPECT_TRUE(reads(text + "好"));
    EXPECT_TRUE(comesToReadPart("200/200"));
}

TEST_F(Writing, theNewestPhotoComesFirstButTheFifthLast)
{
    writeAboutThePillow();
    tap(*tiles().last());
    tap("拍照");
    EXPECT_TRUE(comesToRead("您的设备不支持拍照功能"));
    tap("确定");

    for (const int height : { 10, 20, 30, 40, 50 })
        addPhoto(QSizeF(10, height));
    // With four photos before it the first one picked is at index 3, and the others are multiples
    // of its height whatever the scale.
    const int unit = photoHeights()[3];
    EXPECT_EQ(photoHeights(), QList({ 4 * unit, 3 * unit, 2 * unit, unit, 5 * unit }));
    tap(*tiles()[0]);
    tap("删除");
    // The fifth photo had taken the place of the plus, which comes back at the end once there's
    // room.
    EXPECT_EQ(photoHeights(), QList({ 3 * unit, 2 * unit, unit, 5 * unit, 0 }));
}

TEST_F(Writing, moreIsAskedForOnceAndAgainAfterAFailure)
{
    open("review://");
    waitForReplies();
    auto &table = *findView<ui::TableView>();
    table.setContentOffset({ 0, table.contentSize().height() - table.height() });
    auto late = shop.on(MyPurchases).error(7, "系统繁忙").hold();
    tap("加载更多");
    // Ignored, because the first request is still being held.
    tap("加载更多");
    ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));
    EXPECT_TRUE(findView<ui::Spinner>());
    late.release();
    ASSERT_TRUE(comesToRead("系统繁忙"));
    EXPECT_FALSE(findView<ui::Spinner>());
    // The request that opened the list and one for more, in spite of two taps.
    EXPECT_EQ(sent(MyPurchases).size(), 2);

    tap("加载更多");
    EXPECT_TRUE(ceasesToRead("加载更多"));
    EXPECT_EQ(lastRequest(MyPurchases).value("page"), "2");
}

TEST_F(Writing, theListFailsAndIsEmptyInItsOwnWords)
{
    // The two answers are used in turn: the first opening fails and the retry finds an empty list.
    shop.on(MyPurchases).error(7, "系统繁忙");
    shop.on(MyPurchases).set("/item_list", "[]");
    open("review://");
    EXPECT_TRUE(comesToRead("系统繁忙"));
    tap("加载失败，请点击屏幕重试");
    EXPECT_TRUE(comesToRead("只有在Velora成功购物的用户才可以发表评论"));
    savePicture("my-reviews-empty");
}

TEST_F(Writing, theBookFormHasATitleAndPhotos)
{
    show("book-review");
    EXPECT_TRUE(comesToReadPart("这本书非常好看"));
    savePicture("review-book");
    typeInto("标题最多25个字", "好书\n孩子每晚都要读\n");
    ui::Customer::drag({ 160, 150 }, { 160, 70 });
    // Lets the form come to rest, as a tap while it glides would merely stop it.
    skipTime(2);
    addPhoto({ 10, 10 });
    tap("发表评论");
    ASSERT_TRUE(comesToRead("评论发表成功"));
    EXPECT_EQ(reviews().value(0).photos.size(), 1);
}

TEST_F(Writing, aPhotoIsSavedIfThatIsAllowed)
{
    show("review-photo");
    tap("保存");
    tap("保存到相册");
    EXPECT_TRUE(comesToRead("图片保存成功"));
    device::StandIns::allowPhotos(false);
    tap("保存");
    tap("保存到相册");
    EXPECT_TRUE(comesToReadPart("图片保存失败"));
}

TEST_F(Writing, anOwnProductsEditorSendsPhotosIfItIsMadeToPickThem)
{
    open("review://");
    review(OwnBook);
    typeInto("标题最多25个字", "好书\n一口气读完，意犹未尽\n");
    device::StandIns::offerPhoto(graphics::Image::solid(Qt::darkCyan, { 1280, 960 }));
    // The editor for an own product has no tile to tap, so the picker is opened by a direct call.
    dynamic_cast<VLMyReviewEditVC &>(*VLUIUtils::topScreen()).showImagePickerController();
    skipAnimations();
    tap("从相册选择");
    waitForReplies();
    tap("发表评论");
    ASSERT_TRUE(comesToRead("评论发表成功"));
    const auto files = lastRequest(AddReview).files;
    ASSERT_EQ(files.size(), 1);
    // Half of 1280 by 960: the limit on size holds for what is really sent.
    EXPECT_EQ(graphics::Image::decode(files[0].bytes).pixels().size(), QSize(640, 480));
}

TEST_F(Writing, anEditorShowsItsProductIfItKnowsIt)
{
    // A blank screen that names its id takes the place of the product page, so the test sees which
    // product was asked for.
    screens().product.make = [](const QString &id) { return blankScreen("product " + id); };
    for (const QString id : { "", "8" }) {
        const auto other = make<VLMyReviewEditVC1>(ReviewSubject { ReviewType::Merchant, id, "1", {}, {} }, Action<>());
        push(other);
        other->showProduct();
        skipAnimations();
        EXPECT_TRUE(comesToRead(id.isEmpty() ? "订单评论" : "product 8"));
    }
}
