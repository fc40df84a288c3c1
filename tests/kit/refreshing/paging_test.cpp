#include "kit/refreshing/paging.h"

#include <QList>

#include <gtest/gtest.h>

namespace {

struct Reply {
    bool hasError = false;
};

// Says when a page has come, as a Loader does.
struct OpenPaging : Paging {
    using Paging::endRequest;
    using Paging::Paging;
};

struct Screen : Object {
    void requestPage(int page)
    {
        asked.append(page);
        answers.append(paging.step(this, &Screen::pageDidLoad));
    }
    void pageDidLoad(const Reply &reply)
    {
        paging.endRequest(!reply.hasError);
        if (reply.hasError)
            return;
        shown = (paging.isFirstPage() ? QList<int>() : shown) << paging.page();
        paging.setPageCount(2);
    }

    OpenPaging paging { { this, &Screen::requestPage } };
    QList<int> asked;
    QList<int> shown;
    QList<Action<const Reply &>> answers;
};

}

TEST(Paging, asksForOnePageAtATimeAndForAFailedOneAgain)
{
    const auto screen = make<Screen>();
    for (const bool fails : { false, true, false }) {
        screen->paging.loadMore();
        screen->paging.loadMore();
        screen->answers.last()({ fails });
    }
    screen->paging.loadMore();
    EXPECT_EQ(screen->asked, QList({ 1, 2, 2 }));
    EXPECT_EQ(screen->shown, QList({ 1, 2 }));
    EXPECT_FALSE(screen->paging.hasMore());
}

TEST(Paging, refreshDropsThePageUnderWay)
{
    const auto screen = make<Screen>();
    screen->paging.refresh();
    screen->answers[0]({});
    screen->paging.loadMore();
    screen->paging.refresh();
    screen->answers[1]({});
    EXPECT_TRUE(screen->paging.isLoading());
    screen->answers[2]({});
    EXPECT_EQ(screen->shown, QList({ 1 }));
    EXPECT_TRUE(screen->paging.hasMore());
}
