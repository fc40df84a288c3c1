#pragma once

#include "base/action.h"

#include <QtGlobal>

// A place in a list that comes page by page: which page is next, one request at a time, no stale reply.
// A screen has it inside its Loader, which adds what the customer sees meanwhile.
class Paging {
public:
    // `wentUnanswered`: every callback of a request was dropped uncalled. The page has failed then.
    explicit Paging(Action<int> requestPage, int firstPage = 1, Action<> wentUnanswered = {});

    // Asks for the first page; one that is under way is never heard of. If it fails, the list goes on where it was.
    void refresh();
    void loadMore(); // Asks for the next one, unless one is under way or all have come.
    void cancel(); // Forgets the request under way.

    // The callback for a request that `requestPage` sends. It hears failures too, but nothing after a refresh.
    template <class Reply>
    Action<const Reply &> step(Action<const Reply &> done)
    {
        return Action<const Reply &>::unowned([run = std::weak_ptr(run_), hope = hope(), done](const Reply &reply) {
            if (!run.expired())
                done(reply);
        });
    }
    template <class Owner, class Reply>
    Action<const Reply &> step(Owner *owner, void (Owner::*operation)(const Reply &))
    {
        return step<Reply>({ owner, operation });
    }

    void setAllLoaded(bool all) { place_.isAllLoaded = all; }
    void setPageCount(qint64 count) { setAllLoaded(place_.arrivedPages >= count); }

    int page() const { return firstPage_ + askedIndex_; } // The last one asked for.
    bool isFirstPage() const { return askedIndex_ == 0; }
    bool isLoading() const { return bool(request_); }
    bool isAllLoaded() const { return place_.isAllLoaded; }
    bool hasMore() const { return place_.arrivedPages > 0 && !isAllLoaded(); } // A load-more row belongs below.

protected:
    struct Place {
        int arrivedPages = 0;
        bool isAllLoaded = false;
    };

    void setFirstPage(int page) { firstPage_ = page; }
    void askAgain() { ask(askedIndex_); }
    void endRequest(bool pageHasArrived);

    Place place_;

private:
    struct Run {}; // From one refresh to the next.
    struct Request {
        std::weak_ptr<void> hope;
    };

    void ask(int index);
    std::shared_ptr<void> hope(); // Held by all callbacks of the request under way.

    const Action<int> requestPage_;
    const Action<> wentUnanswered_;
    int firstPage_;
    int askedIndex_ = 0;
    std::shared_ptr<Run> run_ = std::make_shared<Run>();
    std::shared_ptr<Request> request_;
};
