#include "base/debug.h"
#include "base/files.h"
#include "base/text.h"
#include "core/images/image_view.h"
#include "core/logs/user_operate_log.h"
#include "core/support/views.h"
#include "device/stand_ins.h"
#include "net/reach.h"
#include "sampleshop/state/world.h"
#include "shell/share/post_length.h"
#include "shell/share/share_button_view.h"
#include "support/local_server.h"
#include "support/shop_test.h"
#include "ui/controls/button.h"
#include "ui/screens/navigation_controller.h"

#include <QFileInfo>
#include <QRandomGenerator>
#include <QSemaphore>
#include <QUrlQuery>

using sampleshop::MicroblogPost;

class ShareTest : public ShopTest {
protected:
    static constexpr auto Compose = "当前微博帐号";
    static constexpr QPointF Picture { 160, 180 }, ShareButton { 27, 546 }; // Of a product; of its big pictures.

    // The buttons of the panel.
    static constexpr auto Weibo = "sina_xlwb", OtherWeibo = "ten_txwb", Chat = "weix_wxhy", Moments = "weix_wxpyq";

    // The helpers that assert return void because ASSERT_TRUE demands it. A failed one ends just
    // the helper, so the calling test still goes on to its next step.
    static void pickInPanel(const QString &service)
    {
        ASSERT_TRUE(comesToRead("分享到"));
        tapPicture(service);
    }

    static void shareProduct(const QString &service)
    {
        waitForReplies();
        tapPicture("icon_product_details_share");
        pickInPanel(service);
    }

    // The viewer is presented over the tab bar instead of being pushed, so presented() tells
    // whether it is open and depth() does not count it.
    static void openBigPictures()
    {
        open("product://pid=1401");
        waitForReplies();
        tapAt(Picture);
        ASSERT_TRUE(VLTabBarController::current()->presented());
        waitForReplies();
    }

    static void shareFromBigPictures()
    {
        openBigPictures();
        tapAt(ShareButton);
        ASSERT_TRUE(comesToRead("分享到"));
    }

    static void shareByLink(ShareType type, const QString &title = "远山")
    {
        // replace() touches nothing but %1, so the percent escapes of the address, which look like
        // arg() markers, stay as they are. The title is escaped apart, or an & in it would end the
        // parameter.
        open(QString("share://type=%1&link=http%3A%2F%2Fx%2F1&icon=Icon.png&title=")
                 .replace("%1", QString::number(int(type)))
            + escapeValue(title));
    }

    static void allow()
    {
        tapInPage("允许");
        ASSERT_TRUE(comesToRead(Compose));
        waitForReplies();
    }

    // The list is copied inside the callback, so a test holds a snapshot and has to call this
    // again to see later posts.
    QList<MicroblogPost> posts()
    {
        QList<MicroblogPost> all;
        shop.withWorld([&](sampleshop::World &world) { all = world.microblogPosts; });
        return all;
    }

    // A function with a result can't use ASSERT_TRUE. If nothing was sent, the failure is recorded
    // and value(0) gives an empty address instead of reading past the end.
    static QUrl sentToChatApp()
    {
        EXPECT_TRUE(eventually([] { return !device::StandIns::record().filter("weixin://share").isEmpty(); }));
        return device::StandIns::record().filter("weixin://share").value(0);
    }

    // The tab's first screen counts too, so 1 means that nothing has been pushed.
    static qsizetype depth() { return VLUIUtils::selectedTab()->screens().size(); }
};

TEST_F(ShareTest, aProductIsPostedWithItsPictureAndTheAuthorisationLasts)
{
    setVerbose(true);
    // Capturing starts before the authorisation, so that its code, secret and token would be in
    // the captured lines if they were logged at all.
    testing::internal::CaptureStderr();
    open("product://pid=1401");
    shareProduct(Weibo);
    ASSERT_TRUE(comesToRead("拒绝"));
    savePicture("share-consent");
    allow();
    EXPECT_TRUE(reads("小满"));
    // The characters &, =, % and + have a meaning in a form body, so this text arrives unchanged
    // only if it is escaped properly on its way.
    typeInto("输入您的分享内容", "好书 A&B=100%+");
    // The address alone isn't enough: image() is null until the picture has come, and the saved
    // screen should show it.
    const auto isLoadedPreview = [](ui::View &view) {
        const auto *const picture = dynamic_cast<VLImageView *>(&view);
        return picture && picture->imgSrc().contains("/1401_") && picture->image();
    };
    ASSERT_TRUE(eventually([&] { return frontView(isLoadedPreview) != nullptr; }));
    savePicture("share-compose");

    net::overrideReach(net::Reach::None);
    tap("提交");
    EXPECT_TRUE(comesToRead("发送失败"));
    net::overrideReach(net::Reach::Wifi);
    // A request that was sent but got no reply may have been carried out, so the app must not call
    // it a plain failure as it does without a network.
    shop.on("/sina/2/statuses/upload.json").drop();
    tap("提交");
    EXPECT_TRUE(comesToRead("没有收到回复，可能已经发送"));
    savePicture("share-doubt");
    tap("确定");
    EXPECT_TRUE(reads("好书 A&B=100%+"));
    tap("提交");
    EXPECT_TRUE(comesToRead("发送成功"));
    // A second tap after the success must not post again. The single post counted below also shows
    // that the dropped request left none behind.
    tap("提交");
    skipTime(2);
    waitForReplies();
    EXPECT_EQ(depth(), 2);
    ASSERT_EQ(posts().size(), 1);
    EXPECT_TRUE(posts()[0].text.startsWith("好书 A&B=100%+ 远山（精装典藏版） http")) << posts()[0].text.toStdString();
    EXPECT_GT(graphics::Image::decode(posts()[0].picture).pixels().width(), 100);

    const QString token = WeiboAccounts::shared().at(Weibo::Sina).accessToken;
    const QString lines = QString::fromStdString(testing::internal::GetCapturedStderr());
    const auto exchange = lastRequest("/sina/oauth2/access_token");
    // A secret that came back empty would fail here as well, since any text contains the empty
    // one.
    for (const QString &secret : { token, exchange.value("code"), exchange.value("client_secret") })
        EXPECT_FALSE(lines.contains(secret));

    // All that a restart leaves is the file.
    Files::flush();
    const QFileInfo file(Files::documents() + "/shareInfo.plist");
    EXPECT_FALSE(file.permissions() & (QFile::ReadGroup | QFile::ReadOther));
    // A new WeiboAccounts stands for the one that a restart would make, and its account replaces
    // the one still in memory.
    WeiboAccounts::shared().set(Weibo::Sina, make<WeiboAccounts>()->at(Weibo::Sina));
    shareProduct(Weibo);
    EXPECT_TRUE(comesToRead(Compose));
    // One request is the consent given at the start, so the second share went straight to the
    // compose screen.
    EXPECT_EQ(shop.requests("/sina/oauth2/authorize").size(), 1);
}

TEST_F(ShareTest, theOtherMicroblogGetsThePicturesAddressAndItsAccountCanBeSwitched)
{
    // The # and & belong to the picture's address. Left unescaped in the link they would cut it
    // short, and the comparison at the end would fail.
    const QString picture = shop.address("/img/1401_1_s.jpg#a=1&b=2");
    open("share://title=T&link=L&image=" + escapeValue(picture));
    savePicture("share-panel");
    pickInPanel(OtherWeibo);
    allow();

    tap("切换帐号");
    typeInPage("任意昵称", "阿青");
    allow();
    EXPECT_TRUE(reads("阿青"));
    // The tab's first screen and the compose screen: switching the account has left no consent
    // page or second compose screen in between.
    EXPECT_EQ(depth(), 2);
    tap("提交");
    EXPECT_TRUE(comesToRead("发送成功"));
    ASSERT_EQ(posts().size(), 1);
    // Nothing was typed, so the text begins with the space that would have followed it.
    EXPECT_EQ(QStringList({ posts()[0].author, posts()[0].text, posts()[0].pictureUrl }),
        QStringList({ "阿青", " T L", picture }));
}

TEST_F(ShareTest, aRejectedTokenIsAskedForAgainButOneWithoutAnAnswerCounts)
{
    WeiboAccounts::shared().set(Weibo::Sina, { "old", "1", "旧名" });
    WeiboAccounts::shared().set(Weibo::Tencent, { "other", "2" });
    // The fault hits one request only. This first check of the token gets no verdict and the old
    // account counts; the next check, after going back, reaches the shop, which rejects the token.
    shop.on("/sina/2/users/show.json").status(502);
    shareByLink(ShareType::SinaWeibo);
    EXPECT_TRUE(comesToRead("旧名"));

    // Nor does a switch whose exchange gets no answer go on with the account of before.
    shop.on("/sina/oauth2/access_token").drop();
    tap("切换帐号");
    tapInPage("允许");
    // One authorisation asks for this page once, so a second request means that the page was
    // loaded anew after the failed exchange.
    EXPECT_TRUE(eventually([&] { return shop.requests("/sina/oauth2/authorize").size() == 2; }));
    EXPECT_FALSE(reads(Compose));
    goBack();
    goBack();

    shareByLink(ShareType::SinaWeibo);
    EXPECT_TRUE(comesToRead("拒绝"));
    const Value file = Files::readValue(Files::documents() + "/shareInfo.plist");
    EXPECT_EQ(file.count(), 8);
    // The joined text is "other" only if Sina's token and name are both empty and Tencent's token
    // is untouched.
    EXPECT_EQ(file["sinaAccessToken"].text() + file["sinaScreenName"].text() + file["tcAccessToken"].text(), "other");
}

TEST_F(ShareTest, onlyTheServiceItselfCanNameTheAccount)
{
    LocalServer stranger;
    const QByteArray answer = shop.address("/site/?code=foreign").toUtf8();
    // The stranger tries the answer address twice: first from a script inside a frame, then by
    // redirecting the whole page. The timers run only as long as their document stays, so the
    // closing word appears only if neither attempt has replaced the page.
    stranger.on("/redirect", { .status = 302, .headers = { { "Location", answer } } });
    stranger.on("/frame", { "<script>location = '" + answer + "'; setTimeout(() => location = '/end', 500)</script>" });
    stranger.on("/end", { "<script>parent.postMessage('', '*')</script>" });
    const QString page
        = QString("<iframe src='%1/frame'></iframe><script>onmessage = () => { location = '%1/redirect'; "
                  "setTimeout(() => document.body.append('结束'), 500) }</script>")
              .arg(stranger.url(""));
    shop.on("/sina/oauth2/authorize").body(page.toUtf8(), "text/html; charset=utf-8");
    shareByLink(ShareType::SinaWeibo);
    ASSERT_TRUE(comesToReadPart("结束"));
    ASSERT_TRUE(eventually([&] { return stranger.requests("/redirect").size() == 1; }));
    // An exchange would start a little after the redirect, so its absence counts only after some
    // time has passed.
    runFor(0.5);
    EXPECT_TRUE(sent("/sina/oauth2/access_token").isEmpty());
}

TEST_F(ShareTest, aScreenThatWasLeftDuringTheTokenCheckSharesNothing)
{
    WeiboAccounts::shared().set(Weibo::Sina, { "old", "1" });
    // The reply is held back until release(), which keeps the token check open while the customer
    // moves on.
    auto check = shop.on("/sina/2/users/show.json").hold();
    shareByLink(ShareType::SinaWeibo);
    open("about://");
    check.release();
    waitForReplies();
    EXPECT_EQ(depth(), 2);
}

TEST_F(ShareTest, aPictureThatComesAfterTheCustomerHasGoneOnBringsNoPanel)
{
    LocalServer slow;
    QSemaphore gate;
    // The answer waits for the gate, so the icon is still on its way while share() runs what
    // happens meanwhile.
    slow.answer("/icon.png", [&](const auto &) {
        gate.acquire();
        return LocalServer::Reply();
    });
    const auto share = [&](const Action<> &meanwhile) {
        // Requests add up over the three rounds, so each round waits for one more than it found.
        const qsizetype before = slow.requests().size();
        open("share://title=a&link=b&icon=" + escapeValue(slow.url("/icon.png")));
        ASSERT_TRUE(eventually([&] { return slow.requests().size() > before; }));
        meanwhile();
        gate.release();
        waitForReplies();
    };
    share(Action<>::unowned([] { selectTab(Tab::Cart); }));
    EXPECT_FALSE(reads("分享到"));
    selectTab(Tab::Home);
    share(Action<>::unowned([] { open("login://"); }));
    EXPECT_FALSE(reads("分享到"));
    tap("取消");
    // With nothing in between the same link does bring the panel, which shows that the customer's
    // moves kept it away before.
    share({});
    EXPECT_TRUE(comesToRead("分享到"));
}

TEST_F(ShareTest, whoLeavesTheBigPicturesWhileTheyShareCanShareInTheBar)
{
    openBigPictures();
    auto pictures = shop.on("/img/").hold().always();
    tapAt(ShareButton);
    ASSERT_TRUE(eventually([&] { return shop.countHeld() > 0; }));
    tapAt(Picture);
    // The viewer counts as presented until its closing animation is over, so the animations are
    // skipped in each attempt.
    ASSERT_TRUE(eventually([] {
        skipAnimations();
        return !VLTabBarController::current()->presented();
    }));
    // The share begun in the viewer still waits for its pictures here and must not block this one.
    tapPicture("icon_product_details_share");
    pictures.release();
    EXPECT_TRUE(comesToRead("分享到"));
}

TEST_F(ShareTest, aTitleThatFillsThePostIsCutAndLeavesNoTextBox)
{
    shareByLink(ShareType::TencentWeibo, QString(150, u'长'));
    allow();
    savePicture("share-compose-full");
    EXPECT_FALSE(reads("输入您的分享内容"));
    tap("提交");
    EXPECT_TRUE(comesToRead("发送成功"));
    // Of the 150 characters 115 are left, followed by three dots, while the address stays whole.
    EXPECT_EQ(posts().value(0).text, ' ' + QString(115, u'长') + "... http://x/1");
}

TEST_F(ShareTest, thePanelOpensOverTheBigPicturesAndTheChatAppGetsACard)
{
    shareFromBigPictures();
    savePicture("share-over-viewer");
    pickInPanel(Moments);

    const QUrlQuery card(sentToChatApp());
    // The default form would keep some percent escapes, and the expected values are written
    // plainly.
    const auto value = [&](const char *key) { return card.queryItemValue(key, QUrl::FullyDecoded); };
    EXPECT_EQ(value("scene"), "1");
    EXPECT_EQ(value("description"), "远山（精装典藏版）" + value("url"));
    EXPECT_TRUE(graphics::Image::decode(QByteArray::fromBase64(sentToChatApp().fragment().toUtf8())));
    EXPECT_TRUE(UserOperateLog::getUserLogData().contains("4417"));
    EXPECT_TRUE(comesToRead("分享到朋友圈"));
    savePicture("share-chat-app");
    tapInPage("发送");
    EXPECT_TRUE(ceasesToRead("分享到朋友圈"));
    // The chat app gets its card without the viewer closing, unlike a microblog, whose compose
    // screen needs the tab's stack.
    EXPECT_TRUE(VLTabBarController::current()->presented());
}

TEST_F(ShareTest, theBigPicturesGiveWayToAMicroblog)
{
    shareFromBigPictures();
    pickInPanel(Weibo);
    allow();
    EXPECT_FALSE(VLTabBarController::current()->presented());
    // The tab's first screen, the product and the compose screen.
    EXPECT_EQ(depth(), 3);
}

TEST_F(ShareTest, aProductWithoutPicturesIsSharedWithTheClientsIcon)
{
    shop.on("get_product").remove("/product_info_new/images").remove("/product_info_new/images_big");
    open("product://pid=1401");
    shareProduct(Chat);
    EXPECT_EQ(QByteArray::fromBase64(sentToChatApp().fragment().toUtf8()), weChatThumbnail("Icon"));
}

TEST_F(ShareTest, thePanelOffersTheServicesThatTheLinkNames)
{
    const struct {
        QString channel;
        int count;
        QString first;
    } cases[]
        = { { "", 4, Weibo }, { "0", 4, Weibo }, { "(null)", 4, Weibo }, { "3,4", 2, Chat }, { "2", 1, OtherWeibo } };
    for (const auto &[channel, count, first] : cases) {
        open("share://title=T&channel=" + channel);
        const auto buttons = VLFunction::findAllSpecifyViewByClass<ui::Button>(*findView<ShareButtonView>());
        // The panel has one button more than it has services.
        EXPECT_EQ(buttons.size(), count + 1) << channel.toStdString();
        pickInPanel(first); // Without an address there is nothing to share.
        EXPECT_TRUE(ceasesToRead("分享到"));
    }
    waitForReplies();
    EXPECT_EQ(depth(), 1);
    EXPECT_TRUE(device::StandIns::record().isEmpty());
}

TEST(PostLength, countsAsTheMicroblogsDo)
{
    using namespace PostLength;
    // A narrow character counts half and the sum is rounded up: "abc" is 1.5 and gives 2. Spaces
    // in front of a text are free, so "  ab" is 1, but three spaces alone give 2.
    for (const auto &[text, units] :
        { std::pair { "", 0 }, { "a", 1 }, { "abc", 2 }, { "书a", 2 }, { "  ab", 1 }, { "   ", 2 }, { "😀", 2 } })
        EXPECT_EQ(textCount(text), units) << text;
    // Here the leading spaces do count: 1 for them, 1 for the wide character and 20 for the
    // address make 22, and 118 is what is left of 140.
    EXPECT_EQ(roomBeside("  书", QString(40, u'a')), 118);

    // The arguments are the limit, the text, where the change begins, how many characters go and
    // what comes instead. Replacing one in the middle gives "书  本书", which is 4 and too long;
    // replacing the first gives "  本书书", whose leading spaces are free, so it is 3 and fits.
    EXPECT_TRUE(allowsChange(3, "书书", 2, 0, "书"));
    EXPECT_FALSE(allowsChange(3, "书书书", 3, 0, " "));
    EXPECT_TRUE(allowsChange(3, "书书书", 1, 2, "  本"));
    EXPECT_FALSE(allowsChange(3, "书书书", 1, 1, "  本"));
    EXPECT_TRUE(allowsChange(3, "书书书", 0, 1, "  本"));
}

TEST(WeChatThumbnail, aPictureThatWontShrinkIsRedrawnSmall)
{
    QImage noise(2400, 1200, QImage::Format_RGB32);
    // Random pixels hardly compress, which makes the size limit bite. The fixed seed gives the
    // same picture in each run, and one 32-bit value fills one pixel.
    QRandomGenerator(1).fillRange(reinterpret_cast<quint32 *>(noise.bits()), noise.sizeInBytes() / 4);
    const auto sizeOfThumbnail = [](const QImage &pixels) {
        const QByteArray jpeg = weChatThumbnail(graphics::Image(pixels));
        EXPECT_LE(jpeg.size(), 30'000);
        return graphics::Image::decode(jpeg).pixels().size();
    };
    EXPECT_EQ(sizeOfThumbnail(noise.copy(0, 0, 320, 320)), QSize(320, 320));
    // The sides keep their ratio of 2 to 1.
    EXPECT_EQ(sizeOfThumbnail(noise), QSize(100, 50));
}
