/*
 * Tests picture downloads, from one broken connection up to pages of views that compete for
 * places. Resuming runs single connections against the shop server and checks the ranges they ask
 * for and the file they leave. Downloads puts views on pages and judges by the requests that reach
 * its server and the picture that shows. The cache folder links one attempt to the next, so tests
 * plant, read and remove files at the path that assembleImageFilePathWithUrl gives. That a request
 * is not sent is shown by giving it time to arrive and then counting.
 */
#include "base/files.h"
#include "core/images/image_cache.h"
#include "core/images/picture_fixture.h"
#include "core/images/url_cache.h"
#include "core/images/web_image_download_center.h"
#include "net/reach.h"
#include "support/service_test.h"

#include <QDir>
#include <QFile>

using enum LocalServer::Delivery;
using ImageCache::assembleImageFilePathWithUrl;

namespace {

class Resuming : public ServiceTest {
protected:
    void SetUp() override
    {
        ServiceTest::SetUp();
        url = shop.address(Path);
        file = assembleImageFilePathWithUrl(url);
        // An undisturbed download gives the bytes that later results are compared with.
        connect();
        whole = Files::read(file);
        // The tests cut at 2500 bytes and plant partial files of 3000, which must be less than the
        // whole picture.
        ASSERT_GT(whole.size(), 4000);
        // If it stayed, the check that a broken download leaves no finished file would fail.
        QFile::remove(file);
    }

    // One attempt. Gives the ranges that it asked for, with "all" for none.
    QStringList connect()
    {
        // The server remembers earlier attempts too, so only the requests after this count belong
        // to this one.
        const qsizetype before = sent(Path).size();
        bool isDone = false;
        // The callback writes to isDone by reference. Declared first, isDone outlives this
        // function's hold on the connection.
        const auto connection
            = make<ImageConnection>(url, ImageConnection::Done::unowned([&](auto &&...) { isDone = true; }));
        EXPECT_TRUE(eventually([&] { return isDone; }));
        QStringList ranges;
        for (const auto &request : sent(Path).sliced(before))
            ranges.append(request.headers.value("range", "all"));
        return ranges;
    }

    // Also removes the file, so that the next round of a loop starts without it. The .temp file
    // has to be gone by then, as the next attempt could build on it.
    void expectWholeFile()
    {
        EXPECT_TRUE(Files::read(file) == whole);
        EXPECT_FALSE(QFile::exists(file + ".temp"));
        QFile::remove(file);
    }

    static constexpr auto Path = "/img/1401_1_b.jpg";
    QString url;
    QString file;
    QByteArray whole;
};

TEST_F(Resuming, aDownloadCutOffAnywhereEndsInTheSameFile)
{
    // Both ends of the picture and both sides of 2048, the size from which a partial file is
    // resumed; the loop adds cuts a seventh of the picture apart.
    QList<qsizetype> cuts { 0, 1, 2047, 2048, 2049, whole.size() - 1 };
    for (qsizetype cut = 2500; cut < whole.size(); cut += whole.size() / 7)
        cuts.append(cut);
    for (const qsizetype cut : cuts) {
        SCOPED_TRACE(cut);
        shop.on(Path).cut(cut);
        connect();
        ASSERT_FALSE(QFile::exists(file));

        // With a cut at 2500 the first request is bytes=2400-2499, the last hundred bytes already
        // held, to compare them with the server's. The second is bytes=2500-, the rest. Below 2048
        // the whole picture is fetched again, and this list, which would start below zero for the
        // smallest cuts, is not used.
        const QStringList resumed { QString("bytes=%1-%2").arg(cut - 100).arg(cut - 1), QString("bytes=%1-").arg(cut) };
        EXPECT_EQ(connect(), cut < 2048 ? QStringList { "all" } : resumed);
        expectWholeFile();
    }
}

TEST_F(Resuming, aPartialFileIsOnlyUsedIfTheServerAgrees)
{
    const QByteArray begun = whole.first(3000);
    // Faults are used up in the order in which they are set. A delay of zero spends the first one
    // on the probe, so that the next hits the request for the rest.
    const auto afterProbe = [this] {
        shop.on(Path).delay(0);
        return shop.on(Path);
    };
    const struct {
        const char *name;
        QByteArray partial;
        std::function<void()> fault;
        // Two are the probe and one more request. An answer of 200 to the second already brings
        // the whole picture, but after a 416 a third is needed.
        int requests;
    } cases[] = {
        { "another picture", QByteArray(3000, 'x'), [] {}, 2 },
        { "longer than the picture", whole + QByteArray(500, 'x'), [] {}, 2 },
        { "already complete", whole, [] {}, 2 },
        { "no ranges at all", begun, [&] { shop.on(Path).ignoreRange().times(2); }, 2 },
        { "200 for the rest", begun, [&] { afterProbe().ignoreRange(); }, 2 },
        { "416 for the rest", begun, [&] { afterProbe().status(416); }, 3 },
    };
    for (const auto &[name, partial, fault, requests] : cases) {
        SCOPED_TRACE(name);
        // Takes the place of what a broken attempt would have left.
        Files::write(file + ".temp", partial);
        fault();
        EXPECT_EQ(connect().size(), requests);
        expectWholeFile();
    }
}

class Downloads : public PictureTest {
protected:
    static constexpr double BeforeTimeOut = 8; // After ten seconds a stalled connection frees its place by itself.

    // Pictures that never come, so that their connections stay open.
    void showStalled(int count, ui::View &page)
    {
        // The query makes each address a download of its own, while asked still counts them all
        // under /stalled.
        for (int index = 0; index < count; ++index)
            show(serve("/stalled", picture(1, Never)) + '?' + QString::number(index), page);
    }
};

TEST_F(Downloads, filesAreNamedAfterTheirAddress)
{
    // The name is the MD5 sum of the address in hexadecimal digits.
    EXPECT_EQ(assembleImageFilePathWithUrl("abc"), Files::caches() + "/900150983cd24fb0d6963f7d28e17f72.jpg");
    EXPECT_TRUE(assembleImageFilePathWithUrl("a.png").endsWith(".png"));
    EXPECT_TRUE(assembleImageFilePathWithUrl("a.PNG").endsWith(".jpg"));
}

TEST_F(Downloads, oneDownloadServesAllSpellingsOfAnAddressButNoSimilarOne)
{
    // The plain spelling has a blank, a Chinese character and a line break, the escaped one small
    // hex digits; together they may cost one request. The star is an ordinary character: taken as
    // a pattern it could bring picture 1 instead of 2.
    server.on("/a%20%E4%B9%A6", picture(1));
    const auto plain = show(server.url("/a 书\n"));
    const auto escaped = show(server.url("/a%20%e4%b9%a6"));
    const auto pattern = show(serve("/a*", picture(2)));
    EXPECT_TRUE(comesToShow(*plain, 1) && comesToShow(*escaped, 1) && comesToShow(*pattern, 2));
    EXPECT_EQ(asked("/a%20%E4%B9%A6"), 1);
}

TEST_F(Downloads, fourRunAtATimeAndAViewThatGoesFreesItsPlace)
{
    const auto page = make<ui::View>();
    showStalled(4, *page);
    ASSERT_TRUE(eventually([&] { return asked("/stalled") == 4; }));
    const auto fifth = show(serve("/fifth", picture(5)), *page);
    // All four places are held by pictures that never come, so the fifth has to wait.
    letRequestsArrive();
    EXPECT_EQ(asked("/fifth"), 0);

    // The wait is shorter than the time-out, so the place can only come from the view that has
    // gone.
    page->subviews().first()->removeFromSuperview();
    EXPECT_TRUE(eventually([&] { return bool(fifth->image()); }, BeforeTimeOut));
    // The three downloads still open were not started anew.
    EXPECT_EQ(asked("/stalled"), 4);
}

TEST_F(Downloads, aNewPageInterruptsTheOldOneWhichGoesOnAfterwards)
{
    const auto older = make<ui::View>();
    showStalled(4, *older);
    ASSERT_TRUE(eventually([&] { return asked("/stalled") == 4; }));

    const auto newer = make<ui::View>();
    const auto view = show(serve("/new", picture(1, Never)), *newer);
    // Again too early for a time-out: one of the four had to give way to the newer page.
    ASSERT_TRUE(eventually([&] { return asked("/new") == 1; }, BeforeTimeOut));
    EXPECT_EQ(asked("/stalled"), 4);

    VLWebImageDownloadCenter::sharedCenter().cancelDownloadersAtPage(view.get());
    // With the newer page out of the way, all four are asked for a second time, which makes eight.
    EXPECT_TRUE(eventually([&] { return asked("/stalled") == 8; }));
}

TEST_F(Downloads, thePageOnScreenComesBeforeACoveredOneThatAsksLater)
{
    // A single download on the window takes one place of four, yet it is enough to hold back a
    // page that is not on screen.
    showStalled(1, ui::window());
    ASSERT_TRUE(eventually([&] { return asked("/stalled") == 1; }));
    const auto covered = make<ui::View>();
    const auto view = show(serve("/covered", picture(1)), *covered);
    letRequestsArrive();
    EXPECT_EQ(asked("/covered"), 0);

    // Nothing on the window is loading any more, so the covered page gets its turn.
    ui::window().subviews().last()->removeFromSuperview();
    EXPECT_TRUE(comesToShow(*view, 1));
}

TEST_F(Downloads, aFailureIsTriedAgainOnlyWhenSomethingElseHappens)
{
    const auto view = show(serve("/a", picture(1, CutOff)));
    ASSERT_TRUE(eventually([&] { return asked("/a") == 1; }));
    letRequestsArrive();
    EXPECT_EQ(asked("/a"), 1);

    const auto covered = make<ui::View>();
    // A failed picture, unlike one still loading, does not hold up a covered page.
    EXPECT_TRUE(comesToShow(*show(serve("/not-held-up", picture(2)), *covered), 2));
    // Lets a retry that this download may have set off reach the server while /a is still cut off,
    // so that the success below belongs to /b.
    letRequestsArrive();

    // The reply has to be in place before /b is shown, because that is what sets off the next try.
    server.on("/a", picture(1));
    show(serve("/b", picture(2)));
    EXPECT_TRUE(comesToShow(*view, 1));
}

TEST_F(Downloads, picturesThatHaveFailedGoLast)
{
    QList<Ref<ui::View>> dead;
    for (const char *path : { "/a", "/b", "/c", "/d" })
        dead.append(show(serve(path, picture(1, CutOff))));
    // Four failed pictures could fill all places; a fifth address must still be asked for.
    const auto fifth = show(serve("/e", picture(2, CutOff)));
    ASSERT_TRUE(eventually([&] { return asked("/e") > 0; }));
    letRequestsArrive();

    // Nor do they keep their places while they are tried again.
    for (const char *path : { "/a", "/b", "/c", "/d", "/e" })
        server.on(path, picture(1, Never));
    // Five failed pictures now hang instead of failing, one more than there are places, and /f
    // must still get through. /g then shows that this works more than once.
    EXPECT_TRUE(comesToShow(*show(serve("/f", picture(3))), 3));
    letRequestsArrive();
    EXPECT_TRUE(comesToShow(*show(serve("/g", picture(4))), 4));
}

TEST_F(Downloads, withoutANetworkOnlyCachedPicturesShowAndTheOthersWhenItIsBack)
{
    net::overrideReach(net::Reach::None);
    const auto missing = show(serve("/missing", picture(1)));
    // The server has no reply for this address, so the picture can come only from the file.
    Files::write(assembleImageFilePathWithUrl(server.url("/kept")), picture(2).body);
    EXPECT_TRUE(comesToShow(*show(server.url("/kept")), 2));
    letRequestsArrive();

    // The waiting view is not touched again; the change of reach alone starts its download.
    net::overrideReach(net::Reach::Wifi);
    EXPECT_TRUE(comesToShow(*missing, 1));
}

TEST_F(Downloads, aCachedPictureOfAnotherSizeIsFetchedAgainForLaterRequests)
{
    const QString url = serve("/a", picture(900));
    Files::write(assembleImageFilePathWithUrl(url), picture(1).body);
    const auto view = show(url);
    // The file of picture 1 differs in size from what the server has, which leads to a new
    // download. It goes to memory and disk, while the view keeps the picture it already shows.
    EXPECT_TRUE(eventually([&] { return VLWebImageEngine::imageInMemory(url).size().width() == 900; }));
    EXPECT_EQ(view->image().size().width(), 1);
    EXPECT_EQ(Files::read(assembleImageFilePathWithUrl(url)), picture(900).body);
}

TEST_F(Downloads, onlyAClearAnswerCostsACachedPicture)
{
    const LocalServer::Reply answers[]
        = { picture(1), { .body = "Busy", .status = 503 }, { .body = "Gone", .status = 404 }, { .body = "" } };
    QStringList urls;
    for (const auto &answer : answers) {
        urls.append(serve('/' + QByteArray::number(urls.size()), answer));
        Files::write(assembleImageFilePathWithUrl(urls.last()), picture(1).body);
        show(urls.last());
    }
    // An empty path counts the requests for all paths. Each cached picture costs one HEAD, and
    // neither the same size nor 503, 404 or an empty answer is reason enough for a GET.
    ASSERT_TRUE(eventually([&] { return asked({}, "HEAD") == urls.size(); }));
    letRequestsArrive();
    EXPECT_EQ(asked({}), 0);
    EXPECT_TRUE(std::ranges::all_of(urls, VLWebImageEngine::existCachedImageWithUrl));
}

TEST_F(Downloads, aDamagedPictureOfTheRightSizeIsFetchedAgain)
{
    const QString url = serve("/a", picture(1));
    const QString file = assembleImageFilePathWithUrl(url);
    // As many zero bytes as the real picture has, so comparing sizes cannot reveal the damage.
    Files::write(file, QByteArray(picture(1).body.size(), '\0'));
    EXPECT_TRUE(comesToShow(*show(url), 1));
    EXPECT_EQ(Files::read(file), picture(1).body);
}

TEST_F(Downloads, picturesShowAlsoIfTheDiskDoesNotTakeThem)
{
    const QString blocked = serve("/blocked", picture(1));
    // A folder with something in it stands where the file should go, so the file cannot be written
    // there.
    QDir().mkpath(assembleImageFilePathWithUrl(blocked) + "/taken");
    EXPECT_TRUE(comesToShow(*show(blocked), 1)) << "Its name is taken.";

    const QString caches = Files::caches();
    // Now a plain file replaces the cache folder itself, and nothing can be stored below it. Even
    // then a downloaded picture and a placeholder sent with 404 have to show.
    ASSERT_TRUE(QDir(caches).removeRecursively() && Files::write(caches, "No folder"));
    LocalServer::Reply placeholder = picture(3);
    placeholder.status = 404;
    EXPECT_TRUE(comesToShow(*show(serve("/whole", picture(2))), 2));
    EXPECT_TRUE(comesToShow(*show(serve("/missing", placeholder)), 3));
}

TEST_F(Downloads, aPlaceholderSentAsMissingShowsUntilThereIsAPicture)
{
    LocalServer::Reply placeholder = picture(3);
    placeholder.status = 404;
    const QString url = serve("/a", placeholder);
    EXPECT_TRUE(comesToShow(*show(url), 3));

    server.on("/a", picture(900));
    // The placeholder was shown but does not count as the picture, so a later request asks the
    // server again.
    show(url);
    EXPECT_TRUE(eventually([&] { return VLWebImageEngine::imageInMemory(url).size().width() == 900; }));
}

TEST_F(Downloads, clearingDropsFilesAndRequestsAndLeavesTheCacheUsable)
{
    const QString url = serve("/a", picture(1));
    ASSERT_TRUE(comesToShow(*show(url), 1));
    showStalled(1, ui::window());
    ASSERT_TRUE(eventually([&] { return asked("/stalled") == 1; }));

    bool isCleared = false;
    VLWebImageEngine::clearAllCaches(Action<>::unowned([&] { isCleared = true; }));
    // Clearing ends some time after the call. Checking earlier could still find the old file.
    ASSERT_TRUE(eventually([&] { return isCleared; }));
    EXPECT_FALSE(VLWebImageEngine::existCachedImageWithUrl(url));
    EXPECT_TRUE(comesToShow(*show(url), 1));
    // One request from before the clearing and one after it, as nothing was left to show.
    EXPECT_EQ(asked("/a"), 2);
    // The open request was dropped and is not taken up again.
    EXPECT_EQ(asked("/stalled"), 1);
}

TEST_F(Downloads, picturesKeptByHandAreServedLikeDownloadedOnes)
{
    const ui::Image image = ui::Image::decode(picture(7).body);
    // The server has no reply for /a.png, so the picture below comes from what is stored here.
    URLCache::cacheUrlImage(server.url("/a.png"), image);
    EXPECT_TRUE(comesToShow(*show(server.url("/a.png")), 7));
    URLCache::deleteCacheUrlImage(server.url("/a.png"));
    EXPECT_FALSE(URLCache::cachedUrlImage(server.url("/a.png")));
    // The file is gone at once, but the copy in memory may take a moment longer.
    EXPECT_TRUE(eventually([&] { return !VLWebImageEngine::imageInMemory(server.url("/a.png")); }));

    URLCache::cacheLocalImage("splash", image);
    EXPECT_EQ(URLCache::cachedLocalImage("splash").size(), image.size());
    // Such a name would lead out of the cache folder, where nothing may be written.
    URLCache::cacheLocalImage("../outside", image);
    EXPECT_FALSE(QFile::exists(Files::caches() + "/../outside"));
}

}
