/*
 * Drives the pagers with drags, taps and clock steps, and compares what they tell their owner,
 * which pages they have built and how far they have scrolled. Owner serves as data source and as
 * delegate and writes what it is told into one string, so a single comparison covers both the
 * events and their order. Pagers is the fixture that puts a pager on the page and hooks it up to
 * that owner. The later tests add a banner and a row of small pictures that report through actions
 * instead.
 */
#include "base/files.h"
#include "base/threads.h"
#include "kit/overlays/overlay_test.h"
#include "kit/pagers/cms_scroll_view.h"
#include "kit/pagers/image_page_scroll_view.h"
#include "kit/pagers/page_scroll_view.h"
#include "kit/pagers/side_scroll_view.h"
#include "support/local_server.h"
#include "support/waiting.h"
#include "ui/views/label.h"

#include <QFile>

namespace {

namespace Customer = ui::Customer;
using Style = VLPageScrollView::LoadingStyle;

constexpr QRectF PagerFrame(0, 0, 320, 140);
constexpr QPointF Left(40, 130);
constexpr QPointF Middle(160, 130);
constexpr QPointF Right(280, 130);

// Gives numbered pages, and notes all that pagers tell.
struct Owner : Object, VLPageScrollViewDataSource, VLPageScrollViewDelegate, VLImagePageScrollViewDelegate {
    int numberOfPagesInPageScrollView(VLPageScrollView &) override { return pages; }
    Ref<ui::View> viewForPageAtIndex(VLPageScrollView &, int index) override
    {
        // The label has no size of its own, so a page that fills the pager got its size from the
        // pager.
        return make<ui::Label>(QRectF(), QString::number(index));
    }
    void vlPageScrollViewDidChangeToPageIndex(VLPageScrollView &, int index) override { note("", index); }
    void vlPageScrollViewOverFirstPage(VLPageScrollView &) override { news += "first "; }
    void vlPageScrollViewOverLastPage(VLPageScrollView &) override { news += "last "; }
    void vlImagePageScrollViewDidChangeToPageIndex(VLImagePageScrollView &, int index) override { note("", index); }
    void vlImagePageScrollViewDidFinishLoadingPage(VLImagePageScrollView &, int index, const ui::Image &) override
    {
        note("loaded", index);
    }
    void vlImagePageScrollViewDidTapInPage(
        VLImagePageScrollView &, int index, QPointF point, const ui::Image &, const QString &url) override
    {
        // The page number follows the bracket: a tap at x = 160 on page 2 with address c gives
        // "tap(c,160)2 ".
        note(QString("tap(%1,%2)").arg(url).arg(point.x()), index);
    }

    void note(const QString &what, int index) { news += what + QString::number(index) + ' '; }
    // Empties the string, so the next comparison covers just later events.
    QString takeNews() { return std::exchange(news, {}); }

    int pages = 3;
    QString news;
};

struct Pagers : OverlayTest {
    VLPageScrollView &viewPager()
    {
        VLPageScrollView &pager = page().add(make<VLPageScrollView>(PagerFrame));
        pager.setDataSource(owner);
        pager.setDelegate(owner);
        return pager;
    }

    VLImagePageScrollView &imagePager()
    {
        VLImagePageScrollView &pager = page().add(make<VLImagePageScrollView>(PagerFrame));
        pager.setDelegate(owner);
        return pager;
    }

    static void swipe(QPointF from, QPointF to)
    {
        Customer::drag(from, to);
        // Leaves time for the page to come to rest, which is when it is reported.
        Clock::advance(1.5);
    }

    static QString builtPages(const Pager &pager)
    {
        QStringList pages;
        // Each page sits in a holder of its own. The order of the holders need not be that of the
        // pages, so the texts are sorted; this works for numbers of one digit.
        for (const auto &holder : pager.scrollView().subviews())
            pages += holder->subviews().first()->readableTexts();
        pages.sort();
        return pages.join("");
    }

    static double offsetOf(const Pager &pager) { return pager.scrollView().contentOffset().x(); }

    const Ref<Owner> owner = make<Owner>();
};

}

TEST_F(Pagers, circleGoesOnInBothDirections)
{
    VLPageScrollView &pager = viewPager();
    pager.setCircleEnabled(true);
    settle();
    swipe(Left, Right);
    // In a circle page i stands at (i + 1) * 320, which leaves a place before the first page and
    // one after the last. Going back from page 0 therefore ends on page 2 at 960, and going on
    // from there ends at 320 instead of 1280.
    EXPECT_EQ(offsetOf(pager), 3 * 320);
    EXPECT_EQ(Customer::texts(), QStringList { "2" });
    swipe(Right, Left);
    EXPECT_EQ(offsetOf(pager), 320);
    swipe(Right, Left);
    EXPECT_EQ(Customer::texts(), QStringList { "1" });
    EXPECT_EQ(owner->takeNews(), "2 0 1 ");
}

TEST_F(Pagers, onlyFarPullsBeyondTheEndsAreReported)
{
    VLPageScrollView &pager = viewPager();
    settle();
    // A pull of 50 springs back and is reported as coming to rest on page 0. The pull of 240 below
    // is far enough to add "first ", which comes before the page number.
    swipe(Left, Left + QPointF(50, 0));
    EXPECT_EQ(owner->takeNews(), "0 ");
    swipe(Left, Right);
    EXPECT_EQ(owner->takeNews(), "first 0 ");
    // An index beyond the end stops at the last page, 2. The jump itself adds no news, or it would
    // show up before "last ".
    pager.scrollToPageIndex(99, ui::Animated::No);
    swipe(Right, Left);
    EXPECT_EQ(owner->takeNews(), "last 2 ");
}

TEST_F(Pagers, loadingStyleDecidesWhichPagesAreBuilt)
{
    const struct {
        Style style;
        bool keeps;
        QString built;
    } cases[] = {
        { Style::Neighbours, true, "01234" },
        { Style::Neighbours, false, "123" },
        { Style::CurrentOnly, true, "0123" },
        { Style::CurrentOnly, false, "012" },
        { Style::All, false, "012345" },
    };
    owner->pages = 6;
    for (const auto &[style, keeps, built] : cases) {
        VLPageScrollView &pager = viewPager();
        pager.setLoadingStyle(style);
        pager.setIngoreMemory(keeps);
        settle();
        // The visits end on page 2. Neighbours without keeping leaves 1, 2 and 3; with keeping, 0
        // and 4 stay as well, since they were neighbours of 1 and 3. CurrentOnly without keeping
        // still has 0 to 2, so a page is not dropped as soon as it is left.
        for (const int index : { 1, 2, 3, 2 })
            pager.scrollToPageIndex(index, ui::Animated::No);
        EXPECT_EQ(builtPages(pager), built);
    }
}

TEST_F(Pagers, pagesFollowASizeChangeAndMayAllGo)
{
    VLPageScrollView &pager = viewPager();
    settle();
    pager.scrollToPageIndex(2, ui::Animated::No);
    pager.setSize({ 200, 300 });
    settle();
    EXPECT_EQ(frameOf("2"), pager.convert(pager.bounds()));

    owner->pages = 0;
    // With no pages the pager must also bear a swipe, and it reports nothing.
    pager.reloadPages();
    swipe(Middle, Left);
    EXPECT_EQ(builtPages(pager), "");
    EXPECT_EQ(owner->takeNews(), "");
}

TEST_F(Pagers, zoomedPageComesBackInItsOwnSize)
{
    VLPageScrollView &pager = viewPager();
    pager.setZoomEnabled(true);
    settle();
    const Ref<ui::View> first = pager.currentPage();
    // The page's direct parent is the scroll view that zooms it. Leaving the page and coming back
    // has to undo the zoom, or the frame would not match the pager's.
    as<ui::ScrollView>(Ref(first->superview()))->setZoom(2);
    EXPECT_EQ(first->transform().scale, 2);
    pager.scrollToPageIndex(1, ui::Animated::No);
    pager.scrollToPageIndex(0, ui::Animated::No);
    EXPECT_EQ(frameOf("0"), pager.convert(pager.bounds()));
}

TEST_F(Pagers, picturesTurnByThemselvesInACircleOrRewind)
{
    for (const bool isCircle : { true, false }) {
        VLImagePageScrollView &pager = imagePager();
        pager.setCircleEnabled(isCircle);
        pager.setAutoPlayTimeInterval(2);
        pager.refreshPagesForImageURLs({ "a", "b", "c" }, 1);
        // An empty list leaves the pictures and the timer as they are; the turns below still
        // happen.
        pager.refreshPagesForImageURLs({});
        // Turns start at 2 and 4 seconds, so at 4.15 the pager is on its way from page 2 to page
        // 0. In a circle it moves on past 3 * 320; otherwise it runs back from 640 towards 0.
        Clock::advance(4.15);
        EXPECT_EQ(offsetOf(pager) > 3 * 320, isCircle);
        Clock::advance(1);
        EXPECT_EQ(offsetOf(pager), isCircle ? 320 : 0);
        EXPECT_EQ(owner->takeNews(), "1 2 0 ");
        // Takes the pager away so that its turns cannot add to the news of the next round.
        pager.removeFromSuperview();
    }
}

TEST_F(Pagers, fingerHoldsThePicturesUntilItLeavesInAnyWay)
{
    VLImagePageScrollView &pager = imagePager();
    pager.setCircleEnabled(true);
    pager.setTapEnabled(true);
    pager.setAutoPlayTimeInterval(2);
    pager.refreshPagesForImageURLs({ "a", "b", "c" }, 2);
    Customer::press(Middle);
    // Longer than two intervals, yet no turn happens: the "2 " is the starting page, which this
    // pager reports by itself.
    Customer::wait(5);
    EXPECT_EQ(owner->takeNews(), "2 ");
    Customer::release();
    // The interval starts afresh on release, so one turn follows, from page 2 round to 0. Even
    // after five seconds the touch counts as a tap.
    Clock::advance(2.6);
    EXPECT_EQ(owner->takeNews(), "tap(c,160)2 0 ");

    // The list around it takes the touch away.
    ui::ScrollView &list = page().add(make<ui::ScrollView>(page().bounds()));
    list.setContentSize({ 320, 2000 });
    list.add(Ref(&pager));
    Customer::press(Middle);
    Customer::wait(0.3);
    // The list starts to scroll and the pager loses its touch without a release. It must not
    // report a tap, and it has to start turning again.
    Customer::move(Middle - QPointF(0, 40));
    Customer::wait(0.3);
    Customer::release();
    Clock::advance(2.2);
    EXPECT_EQ(owner->takeNews(), "1 ");
}

TEST_F(Pagers, picturesComeFromTheWebOrFromOwnFoldersOnly)
{
    const QByteArray png = ui::Image::solid(Qt::red).png();
    const QString own = Files::documents() + "/own.png";
    // Starts with the same letters as the documents folder but lies beside it, so comparing the
    // beginnings of paths is not enough.
    const QString foreign = Files::documents() + "-private/foreign.png";
    // The link lies in the documents folder and points to the picture outside it, so the place it
    // leads to has to count.
    ASSERT_TRUE(Files::write(own, png) && Files::write(foreign, png) && QFile::link(foreign, own + ".link"));
    const std::pair<QString, bool> cases[] = {
        { own, true },
        { foreign, false },
        { own + ".link", false },
        { Files::documents() + "/../Documents-private/foreign.png", false },
    };
    VLImagePageScrollView &pager = imagePager();
    for (const auto &[path, shows] : cases) {
        // Index 5 is beyond the single page and ends up as 0.
        pager.refreshPagesForImageURLs({ path }, 5);
        // The file is read on a worker thread, and the settle() after it lets the result arrive.
        Threads::waitForWorkers();
        settle();
        EXPECT_EQ(bool(pager.gotCurrentPageImage()), shows) << path.toStdString();
        EXPECT_EQ(owner->takeNews(), "0 ");
    }

    LocalServer server;
    server.on("/a.png", { png, "image/png" });
    Clock::resume();
    pager.refreshPagesForImageURLs({ own, server.url("/a.png") });
    // The web picture is reported as loaded although page 0 is the one in sight. The one from the
    // own folder is shown without such a report.
    EXPECT_TRUE(eventually([&] { return owner->news == "0 loaded1 "; }));
}

TEST_F(Pagers, bannerTurnsEverySixSecondsAndReportsThePageInSight)
{
    const Action<int> tapped(owner.get(), [this](int index) { owner->note("tap", index); });
    page().add(make<VLCMSScrollView>(PagerFrame, QStringList { "", "", "" }, tapped));
    Clock::advance(6.5);
    tapAndSettle(Middle);
    swipe(Right, Left);
    tapAndSettle(Middle);
    // The swipe's 1.5, the tap's 0.5 and these 4 make six seconds after the swipe, enough for the
    // turn from page 2 back to 0.
    Clock::advance(4);
    tapAndSettle(Middle);
    EXPECT_EQ(owner->takeNews(), "tap1 tap2 tap0 ");
}

TEST_F(Pagers, sideScrollerTakesTapsOnLargeSquaresOnly)
{
    const struct {
        VLSideScrollView::Type type;
        double width;
        std::string heard;
    } cases[] = { { VLSideScrollView::Type::Small, 148, "" }, { VLSideScrollView::Type::Titled, 182, "second " } };
    for (const auto &[type, width, expected] : cases) {
        VLSideScrollView &row = page().add(make<VLSideScrollView>(PagerFrame, type));
        row.populateSideScrollViewWithItems({ { "", "旧" } });
        // The second call replaces the items of the first, so 旧 is no longer read and the width
        // counts two items.
        row.populateSideScrollViewWithItems({ { "", "一" }, { "", "二", noting("second") } });
        // The two points lie on the first and the second square. The first item has no action, so
        // a tap there adds no word in either type.
        tapAndSettle(row.convert(QPointF(40, 30)));
        tapAndSettle(row.convert(QPointF(110, 30)));
        EXPECT_EQ(heard(), expected);
        EXPECT_EQ(row.contentSize().width(), width);
    }
    EXPECT_EQ(Customer::texts(), (QStringList { "一", "二" }));
}
