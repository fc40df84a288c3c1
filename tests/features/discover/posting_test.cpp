/*
 * Follows a post from its entrance through album, camera and editor to the upload, and checks what
 * the shop received. A photo is known by its width throughout: addPhotos writes photo(n) as n.png,
 * tick taps grid place n, and sentPhotos turns the widths of the uploaded files back into numbers.
 * begin opens the choice of sources by link and picks one, after which the tests go on by taps.
 * Whether a customer is logged in matters, since a guest's post has to pass through the login
 * before it is sent.
 */
#include "artwork/artwork.h"
#include "base/files.h"
#include "device/photo_library.h"
#include "device/stand_ins.h"
#include "support/codes.h"
#include "support/shop_test.h"

#include <QDir>

namespace {

constexpr auto Upload = "iwant_add_original";

class PostingTest : public ShopTest {
protected:
    // Each is as much wider than 300 pixels as its number, so that the shop can tell them apart.
    static graphics::Image photo(int number)
    {
        // Goods and colours repeat after eight, the width does not: photo 20 shows the coat, as 20
        // % 8 is 4, and is 320 pixels wide.
        const QStringList goods { "pot", "tea", "bear", "lamp", "coat", "fruit", "camera", "suitcase" };
        const artwork::Recipe recipe { "box $p>$q ; use goods-" + goods[number % goods.size()] + " 6,6,88,88" };
        return graphics::Image(artwork::render(recipe, { 300 + number, 300 }, { artwork::families()[number % 8] }));
    }

    // The album is a path relative to the pictures folder, and "." is that folder itself. Files
    // are named from 0.png up to count - 1.
    static void addPhotos(int count, const QString &album = ".")
    {
        for (int number = 0; number < count; ++number)
            Files::write(QString("%1/%2/%3.png").arg(device::picturesFolder(), album).arg(number), photo(number).png());
    }

    static void begin(const QString &source, const QString &topic = "&topic_id=84")
    {
        open("sns_publish://type=1" + topic);
        tap(source);
    }

    // The grid has four columns, 79 points apart both ways. Number 5 is in column 1 of row 1, so
    // the tap goes to (120, 184).
    static void tick(const QList<int> &numbers)
    {
        ASSERT_TRUE(comesToRead("相机胶卷"));
        for (const int number : numbers)
            tapAt({ 41.0 + 79 * (number % 4), 105.0 + 79 * (number / 4) });
    }

    // Also four to a row, in cells of 80. The cross of index 1 is at (84 + 58, 185 + 17), which is
    // (142, 202).
    static QPointF inStrip(int index, QPointF place = { 30, 50 })
    {
        return QPointF(4 + 80 * (index % 4), 185 + 80 * (index / 4)) + place;
    }

    // Works as long as the upload keeps the original width; a photo scaled on its way would yield
    // another number.
    QList<int> sentPhotos() const
    {
        QList<int> numbers;
        for (const sampleshop::Upload &file : lastRequest(Upload).files)
            numbers += QImage::fromData(file.bytes).width() - 300;
        return numbers;
    }
};

TEST_F(PostingTest, aGuestTicksPhotosWritesLogsInOverTheEditorAndSeesThePost)
{
    addPhotos(9);
    open("iwant://");
    tapInPage("发布");
    ASSERT_TRUE(comesToRead("相册"));
    savePicture("post-entrance");
    tap("相册");
    // Seven ticks, of which the last, photo 5, is refused because six are already chosen.
    tick({ 8, 0, 1, 2, 3, 4, 5 });
    EXPECT_TRUE(comesToRead("最多只能选择6张图片"));
    savePicture("post-album");
    skipTime(3);
    tap("确定(6)");

    ASSERT_TRUE(comesToRead("发表照片"));
    constexpr QPointF Cross(58, 17);
    // The strip follows the album, not the order of the ticks: it holds 0, 1, 2, 3, 4, 8, so index
    // 1 is photo 1 and the rest go out as 0, 2, 3, 4, 8.
    tapAt(inStrip(1, Cross));
    typeInto("请输入文字...", "新锅的第一次 <b>&");
    // 140 less the 11 characters typed. The markup among them has to appear in the page as plain
    // text later.
    EXPECT_TRUE(reads("129字"));
    savePicture("post");
    // The login opens over the editor. After it the post goes out without a second tap, and only
    // once.
    tap("发送");
    typeLogin("lin", "velora1");

    EXPECT_TRUE(comesToRead("新锅的第一次 <b>&"));
    EXPECT_TRUE(comesToRead("刚刚"));
    EXPECT_FALSE(reads("发表照片"));
    EXPECT_EQ(sent(Upload).size(), 1);
    EXPECT_EQ(sentPhotos(), QList({ 0, 2, 3, 4, 8 }));
    savePicture("discover-posted");
}

TEST_F(PostingTest, aGuestRegistersToSendAPostAndTheEditorClosesHoweverQuickTheShopIs)
{
    begin("文字");
    typeInto("请输入文字...", "新锅");
    tap("发送");
    tap("注册");
    waitForReplies();
    type("a@x.cn\nvelora1\n");
    type(shownCaptcha(shop) + '\n');
    waitForReplies();
    // With replies coming at once, the post can be finished while screens are still moving; the
    // editor has to close even then.
    withInstantReplies([] { skipTime(1.5); }); // Then it logs in.
    EXPECT_TRUE(ceasesToRead("发表文字"));
    EXPECT_EQ(sent(Upload).size(), 1);
}

TEST_F(PostingTest, theStripTakesMoreFromCameraAndAlbumUpToSix)
{
    logIn("lin");
    addPhotos(7);
    device::StandIns::connectCamera(true);
    device::StandIns::offerPhoto(photo(20));
    begin("拍照");
    ASSERT_TRUE(comesToRead("发表照片"));

    device::StandIns::connectCamera(false);
    tapPicture("icon_iwant_write_photo_add");
    tap("拍照");
    ASSERT_TRUE(comesToRead("您的设备不支持拍照功能"));
    tap("确定");
    tapPicture("icon_iwant_write_photo_add");
    tap("从相册选择");
    // The camera's photo already takes one of the six places, so five ticks fit and the sixth is
    // refused.
    tick({ 0, 1, 2, 3, 4, 5 });
    EXPECT_TRUE(comesToRead("最多只能选择6张图片"));
    skipTime(3);
    tap("预览");
    savePicture("post-preview");
    EXPECT_FALSE(reads("预览"));
    constexpr QPointF Photo(160, 280);
    // A tap on the photo closes the first preview and Escape the second. Both must keep the ticks,
    // as the button still counts 5 afterwards.
    tapAt(Photo);
    tap("预览");
    waitForReplies();
    ui::Customer::pressKey(Qt::Key_Escape);
    tap("确定(5)");
    waitForReplies();

    typeInto("请输入文字...", "六张");
    tap("发送");
    ASSERT_TRUE(ceasesToRead("发表照片"));
    EXPECT_EQ(sentPhotos(), QList({ 20, 0, 1, 2, 3, 4 }));
}

TEST_F(PostingTest, aPhotoThatCannotBeReadIsNamed)
{
    logIn("lin");
    addPhotos(2);
    // addPhotos(2) wrote 0.png and 1.png, so this file becomes the third in the grid, with bytes
    // that are no picture.
    Files::write(device::picturesFolder() + "/2.png", "no picture");
    begin("相册");
    tick({ 1, 2 });
    tap("确定(2)");
    ASSERT_TRUE(comesToRead("有照片无法读取"));
    EXPECT_TRUE(reads("2.png"));
    savePicture("post-unreadable");
    tap("好");
    EXPECT_TRUE(comesToRead("发表照片"));
    ui::Customer::pressKey(Qt::Key_Escape);
    skipAnimations();

    // Before, photo 1 was readable and the editor opened with it. Now nothing readable is chosen,
    // so no editor may follow.
    begin("相册");
    tick({ 2 });
    tap("确定(1)");
    ASSERT_TRUE(comesToRead("有照片无法读取"));
    tap("好");
    skipAnimations();
    EXPECT_FALSE(reads("发送"));
}

TEST_F(PostingTest, aChangeOfTheLibraryLeadsBackToItsAlbums)
{
    addPhotos(2);
    begin("相册");
    tick({ 0 });
    addPhotos(1, "../elsewhere");
    // The album is filled outside the library and then renamed into it, so it appears in one step
    // with its photo already inside.
    ASSERT_TRUE(QDir().rename(device::picturesFolder() + "/../elsewhere", device::picturesFolder() + "/旅行"));
    ASSERT_TRUE(comesToRead("旅行 (1)"));
    savePicture("post-albums");
    tap("取消");

    device::StandIns::allowPhotos(false);
    begin("相册");
    ASSERT_TRUE(comesToRead("预览"));
    // Without permission the album comes up and closes by itself, leaving no editor behind.
    EXPECT_TRUE(ceasesToRead("预览"));
    EXPECT_FALSE(reads("发表文字"));
}

TEST_F(PostingTest, aLostPostIsNotShownToAGuest)
{
    logIn("lin");
    begin("文字");
    typeInto("请输入文字...", "新锅");
    // No reply comes, so the app cannot tell whether the post arrived. It says so and keeps the
    // text.
    shop.on(Upload).drop();
    tap("发送");
    ASSERT_TRUE(comesToReadPart("内容可能已经发表"));
    tap("确定");
    tap("取消");

    shop.expireSessions();
    // The session has ended at the shop; going to the background and back lets the app find out
    // before the editor opens again.
    ui::LifeCycle::enterBackground();
    ui::LifeCycle::enterForeground();
    waitForReplies();
    begin("文字");
    // The kept text belongs to the customer who wrote it: a guest finds an empty editor, and lin
    // finds the text again.
    EXPECT_FALSE(reads("新锅"));
    tap("取消");
    logIn("lin");
    begin("文字");
    EXPECT_TRUE(reads("新锅"));
}

TEST_F(PostingTest, whatFailsKeepsTheTextForAnotherTry)
{
    // A space and 140 characters make 141, one above the limit, so the counter shows -1. The post
    // can still be sent, and its leading space must arrive too.
    const QString text = ' ' + QString(140, u'长');
    begin("文字", "");
    tap("发送");
    ASSERT_TRUE(ceasesToRead("发表文字"));
    goBack();
    ASSERT_TRUE(comesToRead("登录失败"));
    skipTime(3);

    logIn("lin");
    typeInto("请输入文字...", " ");
    tap("发送");
    ASSERT_TRUE(comesToRead("输入框为空"));
    skipTime(3);
    tap(" ");
    type(text.trimmed());
    EXPECT_TRUE(reads("-1字"));

    // The shop's own message is shown if it has one; an empty one gives way to the general failure
    // text.
    for (const auto &[said, shown] : { std::pair("系统繁忙", "系统繁忙"), std::pair("", "发送失败") }) {
        shop.on(Upload).body(QByteArray(R"({"errorCode":7,"errorMsg":")") + said + "\"}");
        tap("发送");
        ASSERT_TRUE(comesToRead(shown));
        skipTime(3);
    }
    shop.on(Upload).error(96);
    tap("发送");
    typeLogin("lin", "velora1");
    // Two failures from the loop, the one answered with error 96 and the repeat after the login
    // make four. The guest's try and the blank text sent none.
    ASSERT_TRUE(eventually([&] { return shop.requests(Upload).size() == 4; }));
    ASSERT_TRUE(ceasesToRead("发表文字"));
    EXPECT_EQ(lastRequest(Upload).value("content"), text);
    EXPECT_FALSE(lastRequest(Upload).has("topic_id"));
}

}
