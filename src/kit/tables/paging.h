#pragma once

#include "base/action.h"

#include <QtGlobal>

// A screen's place in a list that comes page by page.
//
//     Paging paging_ { { this, &Screen::requestPage } };
//
//     void Screen::requestPage(int page) { service_.list(page, paging_.expect(this, &Screen::pageDidLoad)); }
//     void Screen::pageDidLoad(const Reply &reply)
//     {
//         if (reply.hasError)
//             return showFailure(reply); // loadMore() will ask for the same page again.
//         if (paging_.isFirstPage())
//             products_.clear();
//         products_ += reply.list;
//         paging_.setPageCount(integerOf(reply.pageInfo->page_total));
//     }
class Paging {
public:
    explicit Paging(Action<int> requestPage, int firstPage = 1);

    void reload(); // Asks for the first page. A page that is under way is never heard of.
    void loadMore(); // Asks for the next one, unless one is under way or all have come.

    // The callback for the request that `requestPage` sends. A reply without `hasError` counts as its page.
    template <class Reply>
    Action<const Reply &> expect(Action<const Reply &> done)
    {
        return Action<const Reply &>::unowned([run = std::weak_ptr(run_), done](const Reply &reply) {
            if (const auto current = run.lock()) {
                current->endRequest(!reply.hasError);
                done(reply);
            }
        });
    }
    template <class Owner, class Reply>
    Action<const Reply &> expect(Owner *owner, void (Owner::*operation)(const Reply &))
    {
        return expect<Reply>({ owner, operation });
    }

    void setAllLoaded(bool all) { run_->isAllLoaded = all; }
    void setPageCount(qint64 count) { setAllLoaded(run_->arrivedPages >= count); }

    int page() const { return firstPage_ + run_->askedIndex; } // The last one asked for.
    bool isFirstPage() const { return run_->askedIndex == 0; }
    bool isLoading() const { return run_->isLoading; }
    bool isAllLoaded() const { return run_->isAllLoaded; }
    bool hasMore() const { return run_->arrivedPages > 0 && !isAllLoaded(); } // A load-more row belongs below the list.

private:
    // From one reload to the next.
    struct Run {
        void endRequest(bool pageHasArrived);

        int askedIndex = 0;
        int arrivedPages = 0;
        bool isLoading = false;
        bool isAllLoaded = false;
    };

    const Action<int> requestPage_;
    const int firstPage_;
    std::shared_ptr<Run> run_ = std::make_shared<Run>();
};
