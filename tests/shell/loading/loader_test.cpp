/*
 * Drives a Loader through a screen whose server is played by the test. The loader calls
 * Pages::request with a page number, which notes the page and stores the callback that expect
 * returns. A test then answers the oldest stored callback, and replies that the loader accepts
 * arrive in Pages::show. The tests compare the pages asked for with the pages shown, and look for
 * the retry button, the error text or a login.
 */
#include "shell/loading/loader.h"

#include "core/session/user_info.h"
#include "kit/refreshing/refresh_view.h"
#include "kit/view_parts.h"
#include "kit/waiting/asking.h"
#include "shell/shell_test.h"
#include "support/customer.h"
#include "ui/controls/button.h"
#include "ui/scrolling/scroll_view.h"

namespace {

constexpr auto Retry = "刷新一下";
constexpr auto Refusal = "不行";
constexpr int Refused = 7;
constexpr double PageHeight = 1000;

// The refusal text is set even for code 0, so a test that finds it on screen knows that the loader
// took the reply for a failure.
VLModel replyWith(int code)
{
    VLModel reply;
    reply.hasError = code != 0;
    reply.errorCode = code;
    reply.errorMsg = Refusal;
    return reply;
}

// A list of three pages. The test plays its server.
struct Pages : ui::ViewController {
    void viewDidLoad() override
    {
        setTitle("列表");
        fillWith(view(), list);
        loader.attach(list->add(pull));
        loader.loadMoreAtEndOf(*list);
    }
    void request(int page)
    {
        asked.append(page);
        // expect ties the callback to the load that is current now, which lets the loader ignore
        // it once a newer load has begun.
        callbacks.append(loader.expect(this, &Pages::show));
    }
    void show(const VLModel &reply)
    {
        if (reply.rawDataString == "useless")
            return loader.reject(reply);
        // Page 1 starts the list afresh and later pages are appended: after {1, 2}, a reply for
        // page 2 of a new load can't be mixed in, since page 1 has made it {1} first.
        shown = (loader.isFirstPage() ? QList<int>() : shown) << loader.page();
        loader.setPageCount(3);
        // The height follows the pages shown, so two pages of 1000 make 2000, and the end of the
        // list moves away as pages arrive.
        list->setContentSize({ list->width(), pageHeight * shown.size() });
    }

    Loader loader { this, &Pages::request };
    const Ref<ui::ScrollView> list = make<ui::ScrollView>();
    const Ref<RefreshView> pull = make<RefreshView>();
    double pageHeight = PageHeight;
    QList<int> asked;
    QList<int> shown;
    QList<Action<const VLModel &>> callbacks;
};

class LoaderTest : public ShellTest {
protected:
    void SetUp() override
    {
        ShellTest::SetUp();
        VLUIUtils::topScreen()->push(screen);
        settle();
    }

    // Waits until a task of its own has run on the main thread, so that work the loader put off
    // gets its turn before the test looks. A failed assertion here leaves only this function, not
    // the test that called it.
    static void run()
    {
        bool hasRun = false;
        onMainThread([&] { hasRun = true; });
        ASSERT_TRUE(eventually([&] { return hasRun; }));
        settle();
    }
    static void answer(Pages &pages, int code = 0)
    {
        // Takes the oldest unanswered request, so there must be one. The callback is destroyed at
        // the end of this statement.
        pages.callbacks.takeFirst()(replyWith(code));
        run();
    }
    void answer(int code = 0) { answer(*screen, code); }
    static void dragUp()
    {
        ui::Customer::drag({ 160, 450 }, { 160, 100 });
        Clock::advance(5);
    }
    static bool showsLogin() { return tabs().presented(); }

    const Ref<Pages> screen = make<Pages>();
    // Bound through screen, so it must stay declared after it.
    Loader &loader = screen->loader;
};

}

TEST_F(LoaderTest, aFailedLoadOffersARetryEachTime)
{
    loader.load();
    for (int round = 0; round < 2; ++round) {
        answer(Refused);
        EXPECT_FALSE(ui::Customer::reads(Refusal));
        ui::Customer::tap(Retry);
    }
    answer();
    EXPECT_EQ(screen->asked, QList({ 1, 1, 1 }));
    EXPECT_EQ(screen->shown, QList({ 1 }));
    EXPECT_FALSE(ui::Customer::reads(Retry));

    // Here content is already on screen, yet a failed load() offers the retry, unlike a failed
    // refresh.
    loader.load(); // A new query: the old rows must not pass for its answer.
    answer(Refused);
    EXPECT_TRUE(ui::Customer::reads(Retry));
    EXPECT_FALSE(loader.hasMore());
}

TEST_F(LoaderTest, aFailedRefreshSaysSoAndKeepsContentAndPlace)
{
    loader.load();
    answer();
    screen->pull->beginRefreshing();
    answer(Refused);
    EXPECT_TRUE(ui::Customer::reads(Refusal));
    EXPECT_FALSE(ui::Customer::reads(Retry));
    EXPECT_FALSE(screen->pull->isLoading());

    // The failed refresh has not moved the loader's place: the next page is still 2.
    loader.loadMore();
    answer();
    EXPECT_EQ(screen->shown, QList({ 1, 2 }));
}

TEST_F(LoaderTest, aPullWaitsForTheFirstPageAndDropsAnyOther)
{
    loader.load();
    // The first page is already on its way, so this pull sends nothing and ends with that answer.
    // The second pull comes during page 2, and asks for page 1 at once.
    screen->pull->beginRefreshing();
    answer();
    EXPECT_FALSE(screen->pull->isLoading());
    loader.loadMore();
    screen->pull->beginRefreshing();
    EXPECT_EQ(screen->asked, QList({ 1, 2, 1 }));
}

TEST_F(LoaderTest, onlyTheNewestLoadIsShown)
{
    loader.load();
    answer();
    loader.loadMore();
    loader.refresh();
    loader.load();
    // Three requests are open now. This answers the dropped page 2 and the next line the dropped
    // refresh; neither may show anything, end the loading or offer a retry. Only the third answer
    // belongs to the newest load.
    answer();
    answer(Refused);
    EXPECT_TRUE(loader.isLoading());
    EXPECT_FALSE(ui::Customer::reads(Retry));
    answer();
    EXPECT_EQ(screen->shown, QList({ 1 }));
}

TEST_F(LoaderTest, aFailedPageWaitsForANewDrag)
{
    loader.load();
    answer();
    dragUp();
    dragUp();
    answer(Refused);
    // Moves the list by a single point without a drag. After a failure that must not ask for page
    // 2 again.
    screen->list->setContentOffset(screen->list->contentOffset() - QPointF(0, 1));
    EXPECT_EQ(screen->asked, QList({ 1, 2 }));

    for (int page : { 2, 3 }) {
        // Four drags are more than the way to the end needs, and the surplus must not ask for the
        // same page twice. After page 3 they ask for nothing, as the page count is 3.
        for (int drag = 0; drag < 4; ++drag)
            dragUp();
        ASSERT_EQ(screen->asked.last(), page);
        answer();
    }
    for (int drag = 0; drag < 4; ++drag)
        dragUp();
    EXPECT_EQ(screen->asked, QList({ 1, 2, 2, 3 }));
    EXPECT_EQ(screen->shown, QList({ 1, 2, 3 }));
}

TEST_F(LoaderTest, pagesThatDoNotFillTheListFollowByThemselves)
{
    // A page of 50 leaves the list unfilled, so page 2 is asked for without a drag. Its refusal
    // must stop this, or the loader would ask forever.
    screen->pageHeight = 50;
    loader.load();
    answer();
    answer(Refused);
    EXPECT_EQ(screen->asked, QList({ 1, 2 }));
    EXPECT_FALSE(loader.isLoading());
}

TEST_F(LoaderTest, aRequestThatEndsWithoutAWordHasFailed)
{
    screen->pull->beginRefreshing();
    // Destroys the callback uncalled, which the loader must take for a failure. Otherwise the pull
    // would never end.
    screen->callbacks.clear();
    run();
    EXPECT_FALSE(screen->pull->isLoading());
    ui::Customer::tap(Retry);
    answer();
    EXPECT_EQ(screen->shown, QList({ 1 }));
}

TEST_F(LoaderTest, anEmptyCodeIsShownAndARejectedReplyIsNot)
{
    // With this code listed as empty, a reply that carries it goes to show() like a success
    // instead of offering a retry.
    loader.setUp({ .emptyCodes = { Refused } });
    loader.load();
    VLModel useless;
    useless.rawDataString = "useless";
    screen->callbacks.takeFirst()(useless);
    settle();
    EXPECT_FALSE(loader.hasContent());
    ui::Customer::tap(Retry);
    answer(Refused);
    EXPECT_EQ(screen->shown, QList({ 1 }));
}

TEST_F(LoaderTest, eachLapsedSessionAsksForOneLogin)
{
    loader.load();
    for (int page : { 1, 2 }) {
        answer(ErrorCode::LoginNeeded);
        ASSERT_TRUE(showsLogin());
        endLogin(true);
        answer();
        EXPECT_EQ(screen->shown.last(), page);
        // Asks for the next page, which the next round answers with a lapsed session. After the
        // second round page 3 is left open for the lines below the loop.
        loader.loadMore();
    }

    // A server that refuses the fresh login too must not keep the customer logging in.
    answer(ErrorCode::LoginNeeded);
    endLogin(true);
    answer(ErrorCode::LoginNeeded);
    EXPECT_FALSE(showsLogin());
    EXPECT_TRUE(ui::Customer::reads(Refusal));
}

TEST_F(LoaderTest, anotherCustomerBeginsWithTheFirstPage)
{
    loader.load();
    answer();
    loader.loadMore();
    answer(ErrorCode::LoginNeeded);
    // The customer changes before the login ends, so page 2 of the old customer's list is not
    // continued and page 1 is asked for instead.
    VLUserInfo::sharedUserInfo().custId = "77";
    endLogin(true);
    answer();
    EXPECT_EQ(screen->shown, QList({ 1 }));
}

TEST_F(LoaderTest, loadersShareALoginHoweverLateTheirRepliesCome)
{
    const QList others { make<Pages>(), make<Pages>() };
    for (const auto &other : others) {
        screen->view().add(*other);
        other->loader.load();
    }
    loader.load();
    answer(ErrorCode::LoginNeeded);
    answer(*others[0], ErrorCode::LoginNeeded);
    endLogin(true);
    // This reply belongs to a request sent before the login, so it leads to a repeat and not to a
    // second login.
    answer(*others[1], ErrorCode::LoginNeeded);

    EXPECT_FALSE(showsLogin());
    EXPECT_EQ(topTitle(), "列表");
    for (const auto &pages : others + QList { screen })
        EXPECT_EQ(pages->asked, QList({ 1, 1 }));
}

TEST_F(LoaderTest, aGuestWhoGivesUpLeavesAndNothingWasSent)
{
    loader.setUp({ .login = LoaderOptions::Login::Needed });
    loader.load();
    endLogin(false);
    EXPECT_NE(topTitle(), "列表");
    EXPECT_TRUE(screen->asked.isEmpty());
}

TEST_F(LoaderTest, aLoginThatWasGivenUpComesAgainOnlyForATap)
{
    // With an action of its own for this case the screen stays open, and its retry can still be
    // tapped.
    loader.setUp({ .loginGivenUp = Action<>::unowned([] {}) });
    loader.load();
    answer(ErrorCode::LoginNeeded);
    endLogin(false);
    loader.refresh();
    answer(ErrorCode::LoginNeeded);
    EXPECT_FALSE(showsLogin());

    ui::Customer::tap(Retry);
    answer(ErrorCode::LoginNeeded);
    EXPECT_TRUE(showsLogin());
}

TEST_F(LoaderTest, sendingGoesOutOnceAndAlwaysEnds)
{
    const auto button = make<ui::Button>();
    Asking sending;
    Heard<VLModel> heard;
    const auto begin = [&] { return sending.begin<VLModel>(*button, Waiting::resting(), heard); };

    auto done = begin();
    EXPECT_FALSE(begin());
    EXPECT_FALSE(button->isEnabled());
    // Moves the callback out of done, so that it is called and then destroyed, with no copy left
    // behind in the test.
    std::exchange(done, {})(replyWith(0));
    EXPECT_FALSE(heard.next().hasError);

    EXPECT_TRUE(begin()); // Dropped uncalled.
    EXPECT_TRUE(heard.next().hasError);
    EXPECT_TRUE(button->isEnabled());
    // The begin() that was turned away has reported nothing; the answered one and the dropped one
    // have reported once each.
    EXPECT_EQ(heard.count(), 2);
}
