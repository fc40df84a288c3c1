/*
 * Checks what a customer sees and does with picture views: which picture stands there at each
 * moment, when spinners turn, how a picture fades in and how touches are reported. The tests take
 * their server and views from PictureTest and tell the pictures apart by width. Where time
 * decides, they hold the clock and move it by hand, so that a half-faded view or a second tap can
 * be examined. What a banner tells its delegate is gathered by Listener as one line of words.
 */
#include "core/images/artwork.h"
#include "core/images/picture_fixture.h"
#include "core/images/url_image_view.h"
#include "core/support/views.h"
#include "support/customer.h"
#include "ui/controls/spinner.h"

using enum LocalServer::Delivery;

namespace {

using ImageViews = PictureTest;

int turningSpinners(const ui::View &view)
{
    return std::ranges::count_if(VLFunction::findAllSpecifyViewByClass<ui::Spinner>(view), &ui::Spinner::isSpinning);
}

// Notes the calls in the order in which they come. take empties the list, so each check sees only
// what has happened since the one before.
struct Listener : Object, VLURLImageViewDelegate {
    void vlURLImageViewDidLoad(VLURLImageView &, const ui::Image &) override { heard.append("load"); }
    void vlURLImageViewDidTouchBegain(VLURLImageView &) override { heard.append("began"); }
    void vlURLImageViewDidTouchEnd(VLURLImageView &) override { heard.append("ended"); }
    void vlURLImageViewDidTap(VLURLImageView &, QPointF point, const ui::Image &) override
    {
        heard.append(QString("tap %1,%2").arg(point.x()).arg(point.y()));
    }

    QString take() { return std::exchange(heard, {}).join(' '); }

    QStringList heard;
};

TEST_F(ImageViews, aReusedRowNeverShowsItsOldPicture)
{
    installArtwork();
    const QString old = serve("/old", picture(1));
    const auto row = show(old);
    ASSERT_TRUE(comesToShow(*row, 1));

    // Ways to give a row new content, each with the picture that must stand there at once; an
    // empty one means none. An address ending in bgd.png is served from the installed artwork, and
    // a category path shows bgd while it loads.
    const std::pair<std::function<void()>, ui::Image> reuses[] = {
        { [&] { row->setImageURL(serve("/slow", picture(2, Never))); }, {} },
        { [&] { row->setImageURL({}); }, {} },
        { [&] { row->setImageURL("http://broken/%zz"); }, {} },
        { [&] { row->setImageURL(server.url("/bgd.png")); }, "bgd.png" },
        { [&] { row->setImage("bgd"); }, "bgd" },
        { [&] { row->setCategoryImagePath(server.url("/slow")); }, "bgd" },
    };
    for (const auto &[reuse, shown] : reuses) {
        row->setImageURL(old);
        ASSERT_TRUE(row->image()) << "A picture seen a moment ago is back at once.";
        reuse(); // While the old request is still open.
        EXPECT_EQ(row->image(), shown);
        // Time for the old request to report back. Its picture must not replace the new content.
        runFor(0.05);
        EXPECT_EQ(row->image(), shown);
    }
}

TEST_F(ImageViews, rowsThatFlyPastCostNoRequest)
{
    Clock::hold();
    const auto row = show(serve("/passed", picture(1)));
    runFor(0.1);
    // The events run and the clock moves on by 0.2 seconds, but the row has not stood still long
    // enough for a request to be sent.
    Clock::advance(0.2);
    runFor(0.1);
    row->setImageURL(serve("/shown", picture(2)));
    Clock::resume();
    EXPECT_TRUE(comesToShow(*row, 2));
    EXPECT_EQ(asked("/passed"), 0);
}

TEST_F(ImageViews, whatIsNoPictureLeavesThePlaceholderAndEndsTheSpinner)
{
    const ui::Image placeholder = ui::Image::solid(Qt::gray);
    const QString urls[] = {
        serve("/page", { "<p>Hello</p>" }),
        serve("/error", { .body = "Gone", .status = 404 }),
        serve("/empty", { .type = "image/png" }),
        "file:///etc/passwd",
    };
    for (const QString &url : urls) {
        const auto view = make<ui::ImageView>(QRectF(0, 0, 80, 80));
        // This request is replaced while its spinner turns. The second call must not add another,
        // hence the count of one.
        setImageWithUrl(*view, server.url("/earlier"), { .spins = true });
        setImageWithUrl(*view, url, { .placeholder = placeholder, .spins = true });
        EXPECT_EQ(turningSpinners(*view), 1);
        // The spinner has to be removed as a subview, not just stopped.
        EXPECT_TRUE(eventually([&] { return view->subviews().isEmpty(); })) << qPrintable(url);
        EXPECT_EQ(view->image(), placeholder);
        EXPECT_FALSE(VLWebImageEngine::existCachedImageWithUrl(url));
    }
}

TEST_F(ImageViews, aMissingAddressLeavesThePlaceholder)
{
    const ui::Image placeholder = ui::Image::solid(Qt::gray);
    const auto view = make<ui::ImageView>(QRectF(0, 0, 80, 80));
    setImageWithUrl(*view, "", { .placeholder = placeholder });
    EXPECT_EQ(view->image(), placeholder);
}

TEST_F(ImageViews, eachStateOfAButtonLoadsByItself)
{
    const auto button = make<ui::Button>();
    setBackgroundImageWithUrl(*button, serve("/normal", picture(3)), ui::Normal);
    setImageWithUrl(*button, serve("/selected", picture(4)), ui::Selected);
    // A light grey stands in as background until the picture comes.
    EXPECT_EQ(button->backgroundImage(), ui::Image::solid(QColor(220, 220, 220)));
    button->setSelected(true);
    // No background was set for the selected state, so it shows the one of the normal state, while
    // the image is its own.
    EXPECT_TRUE(eventually(
        [&] { return button->backgroundImage().size().width() == 3 && button->image().size().width() == 4; }));
    button->setSelected(false);
    EXPECT_FALSE(button->image());
}

TEST_F(ImageViews, aNewPictureFadesInButTheSameOneDoesNot)
{
    const QString url = serve("/a", picture(1));
    // Loads the picture once beforehand, so that the new view gets it without waiting while the
    // clock stands still.
    ASSERT_TRUE(comesToShow(*show(url), 1));
    Clock::hold();
    const auto view = show({});
    view->setAnimatedUpdate(true);
    view->setImageURL(url);
    Clock::advance(0.2);
    // After 0.2 seconds the fade is about halfway; at 0.5 it should be over.
    EXPECT_NEAR(view->shown().alpha, 0.5, 0.15);
    Clock::advance(0.3);
    view->setImageURL(url);
    Clock::advance(0.1);
    // A fade started anew by the same address would still be well below 1 after 0.1 seconds.
    EXPECT_EQ(view->shown().alpha, 1);
}

TEST_F(ImageViews, aBannerSpinsUntilItsPictureComesAndRoundsIt)
{
    const ui::Image first = ui::Image::solid(Qt::gray);
    const auto banner = VLURLImageView::imageWithFrame({ 0, 0, 80, 80 }, serve("/slow", picture(1, Never)), first);
    EXPECT_EQ(banner->photo(), first);

    const auto listener = make<Listener>();
    banner->setDelegate(listener);
    banner->setBRoundRect(true);
    // The blank and the line break are taken out of the address rather than escaped, so the banner
    // asks for /ab.
    server.on("/ab", picture(2));
    banner->startLoading(server.url("/a b\r\n"));
    // The first picture goes at once, although nothing has replaced it yet.
    EXPECT_FALSE(banner->photo());
    EXPECT_EQ(turningSpinners(*banner), 1);

    ASSERT_TRUE(comesToShow(*banner, 2));
    EXPECT_EQ(turningSpinners(*banner), 0);
    // One report only: the slow request that was given up stays silent.
    EXPECT_EQ(listener->take(), "load");
    const QImage pixels = banner->snapshot().pixels();
    // Rounding makes the corner transparent, while a point inside keeps the red of the picture.
    EXPECT_EQ(pixels.pixelColor(0, 0).alpha(), 0);
    EXPECT_EQ(pixels.pixelColor(20, 20), QColor(Qt::red));
}

TEST_F(ImageViews, aBannerReportsTouchesAndSingleTaps)
{
    Clock::hold();
    auto &banner = ui::window().add(make<VLURLImageView>(QRectF(10, 100, 80, 80)));
    const auto listener = make<Listener>();
    banner.setDelegate(listener);
    constexpr QPointF InBanner(15, 120);
    ui::Customer::tap(InBanner);
    // The point is given within the banner: 15,120 less its origin 10,100 is 5,20.
    EXPECT_EQ(listener->take(), "began ended tap 5,20");
    ui::Customer::tap(InBanner);
    // The clock has not moved since the first tap, so this one follows immediately and is not
    // reported as another single tap.
    EXPECT_EQ(listener->take(), "began ended");

    banner.setBSelectEffect(true);
    ui::Customer::press(QPointF(70, 170));
    // While pressed, the banner is half transparent: 128 of 255.
    EXPECT_NEAR(banner.snapshot().pixels().pixelColor(20, 20).alpha(), 128, 2);
    ui::Customer::release();
    // With the effect on, neither the beginning nor the end of a touch is reported, and the tap
    // gives 0,0 although the finger was at 60,70 in the banner.
    EXPECT_EQ(listener->take(), "tap 0,0");
}

}
