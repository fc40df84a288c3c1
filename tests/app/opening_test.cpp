/*
 * Tests what the client shows between its launch and the home screen: the splash, the introduction
 * to a new version, and the picture that the shop can supply for the splash. The clock is held and
 * moved on by hand, so that the moments at which things appear and end can be checked exactly. The
 * number of times that the opening has announced its end tells whether it is over.
 */
#include "app/opening/intro_view.h"
#include "app/opening/opening_view.h"
#include "app/opening/splash_picture.h"
#include "app/opening/wheel_view.h"
#include "base/clock.h"
#include "base/files.h"
#include "base/notices.h"
#include "base/user_defaults.h"
#include "core/request/identity.h"
#include "device/profile.h"
#include "shell/app_notices.h"
#include "support/shop_test.h"
#include "ui/views/window.h"

class OpeningTest : public UnlaunchedShopTest {
protected:
    void start()
    {
        // Held before the launch, or the splash would already run while the test prepares. The
        // observer also comes first, to miss no end.
        Clock::hold();
        observe(AppNotice::openingDidEnd, Action<const Value &>::unowned([this](const Value &) { ++ends; }));
        launch({ .showsOpening = true });
    }

    // From the middle of the screen; a negative distance pulls to the left, towards the next page.
    static void swipe(double distance)
    {
        ui::Customer::drag({ 160, 300 }, { 160 + distance, 300 });
        skipAnimations();
    }

    int ends = 0;
};

TEST_F(OpeningTest, aNewVersionIsIntroducedAfterTheSplash)
{
    // A version other than the client's own, which is what makes the introduction appear.
    UserDefaults::set("Introduction", "4.8.0");
    start();
    savePicture("splash");
    swipe(-100); // The splash still covers the wheel.
    skipTime(3);
    const auto page = [] { return findView<VLWheelView>()->currentIndex(); };
    const QPointF exit(245, 535);
    // On the first page this spot does nothing, as the count of 0 below confirms. The same tap
    // ends the opening on the last page.
    tapAt(exit);

    // Traced from page 0: pulling right stays there, a mere 20 to the left is enough for page 1,
    // and even 700 turns only one page, to 2. Back to 1, then on to 2 and 3, where the last pull
    // changes nothing.
    for (const auto &[distance, expected] :
        { std::pair { 60, 0 }, { -20, 1 }, { -700, 2 }, { 60, 1 }, { -60, 2 }, { -60, 3 }, { -60, 3 } }) {
        swipe(distance);
        EXPECT_EQ(page(), expected);
        savePicture(QString("intro-%1").arg(expected));
    }
    EXPECT_EQ(ends, 0);
    tapAt(exit);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(findView<OpeningView>());
    EXPECT_EQ(UserDefaults::value("Introduction").text(), Client::version());
}

TEST_F(OpeningTest, theWheelAndTheKeysLeadThroughTheIntro)
{
    start();
    skipTime(4);
    const auto pageAfter = [](const std::function<void()> &step) {
        step();
        skipTime(1);
        return findView<VLWheelView>()->currentIndex();
    };
    const auto key = [](Qt::Key key) { return [key] { ui::Customer::pressKey(key); }; };
    // Three notches at one and the same moment, as the clock is held. They must count as one turn,
    // from page 0 to 1.
    const auto burst = [] {
        Clock::hold();
        for (int notch = 0; notch < 3; ++notch)
            ui::Customer::turnWheel({ 160, 300 }, { 0, -60 });
    };
    // Return does nothing before the last page, and ends the introduction there.
    EXPECT_EQ(pageAfter(key(Qt::Key_Return)), 0);
    EXPECT_EQ(pageAfter(burst), 1);
    EXPECT_EQ(pageAfter(key(Qt::Key_Right)), 2);
    EXPECT_EQ(pageAfter(key(Qt::Key_Left)), 1);
    pageAfter(key(Qt::Key_Right));
    EXPECT_EQ(pageAfter(key(Qt::Key_Right)), 3);
    EXPECT_EQ(ends, 0);
    ui::Customer::pressKey(Qt::Key_Return);
    skipTime(1);
    EXPECT_EQ(ends, 1);
}

TEST_F(OpeningTest, theFirstFrameDoesNotWaitForTheIntro)
{
    Clock::hold();
    ui::window().add(make<OpeningView>(ui::window().bounds()));
    // After a tenth of a second the view is there without the wheel, which is only built later.
    ui::Customer::wait(0.1);
    EXPECT_FALSE(findView<VLWheelView>());
    ui::Customer::wait(1);
    EXPECT_TRUE(findView<VLWheelView>());
}

TEST_F(OpeningTest, aKnownVersionShowsTheSplashAlone)
{
    device::setScreen({ 320, 480 });
    UserDefaults::set("Introduction", Client::version());
    start();
    EXPECT_FALSE(findView<VLWheelView>());
    // The splash alone must end between 3.7 and 3.9 seconds after the start.
    ui::Customer::wait(3.7);
    EXPECT_EQ(ends, 0);
    ui::Customer::wait(0.2);
    EXPECT_EQ(ends, 1);
}

TEST_F(OpeningTest, theSplashPictureIsKeptOnlyIfItIsOne)
{
    const auto splash = make<SplashPicture>();
    // Lets the shop name a picture, has the client fetch it, and tells whether the stored file can
    // then be read as an image.
    const auto offer = [&](const QString &path) {
        const QString page = R"({"errorCode":0,"ret":[{"content":{"value":[{"img_url":"%1"}]}}]})";
        shop.on("list_cms_info").body(page.arg(shop.address(path)).toUtf8());
        splash->update();
        waitForReplies();
        return bool(await<ui::Image>(SplashPicture::loadStored));
    };
    shop.on("/a/VLUserInfo.plist").body(ui::Image::solid(Qt::red).png(), "image/png").always();
    shop.on("/a/page.png").body("<html>", "image/png");

    EXPECT_TRUE(offer("/a/VLUserInfo.plist"));
    // The picture's address ends in the name of a file in the documents folder. That file must not
    // be overwritten by it; "PNG" stands in the first bytes of every PNG file.
    EXPECT_FALSE(Files::read(Files::documents() + "/VLUserInfo.plist").contains("PNG"));
    EXPECT_TRUE(offer("/a/VLUserInfo.plist"));
    // The second offer of the same address was met from what is stored, without another request.
    EXPECT_EQ(sent("/a/").size(), 1);
    // The type says PNG, but the body is not one. The picture stored before doesn't come back in
    // its place either.
    EXPECT_FALSE(offer("/a/page.png"));
}

TEST_F(OpeningTest, withoutAServerTheClientStartsAndSaysSo)
{
    shop.stop();
    launch();
    EXPECT_TRUE(comesToRead(VLModel { .hasError = true, .errorCode = ErrorCode::NetworkFailed }.getErrorMsg()));
    savePicture("offline");
}

TEST_F(OpeningTest, theOlderIntroEndsWhenPulledPastItsLastPage)
{
    ui::window().add(make<VLIntroView>(ui::window().bounds(), Action<>::unowned([this] { ++ends; })));
    // The first pull only reaches the last page; the second goes past it and ends the intro.
    for (const int expected : { 0, 1 }) {
        swipe(-200);
        skipTime(2);
        EXPECT_EQ(ends, expected);
    }
}
