/*
 * Counts the pages of a list and silences replies from before the last refresh or cancel. ask()
 * opens a request and endRequest() closes it; the callbacks from step() hold the run weakly, so a
 * new run mutes them, and share one hope, whose loss reports a request without an answer.
 */
#include "kit/refreshing/paging.h"

#include "kit/waiting/unanswered.h"

Paging::Paging(Action<int> requestPage, int firstPage, Action<> wentUnanswered)
    : requestPage_(std::move(requestPage))
    , wentUnanswered_(std::move(wentUnanswered))
    , firstPage_(firstPage)
{
}

void Paging::refresh()
{
    cancel();
    ask(0);
}

void Paging::loadMore()
{
    if (!isLoading() && !isAllLoaded())
        ask(place_.arrivedPages);
}

void Paging::cancel()
{
    run_ = std::make_shared<Run>();
    request_.reset();
}

void Paging::ask(int index)
{
    // Set before the page is requested, since step() takes its hope from the request under way.
    request_ = std::make_shared<Request>();
    askedIndex_ = index;
    requestPage_(page());
}

void Paging::endRequest(bool pageHasArrived)
{
    request_.reset();
    // Replaces the whole place, so isAllLoaded falls back to false. Call setAllLoaded() or
    // setPageCount() after this, not before.
    if (pageHasArrived)
        place_ = { .arrivedPages = askedIndex_ + 1 };
}

std::shared_ptr<void> Paging::hope()
{
    if (!request_)
        return {};
    if (auto held = request_->hope.lock())
        return held;
    const auto fresh = whenDropped([this, request = std::weak_ptr(request_)] {
        // Quiet if the request has ended or been replaced, or if a later callback holds a new
        // hope. When the Paging itself is gone, so is the request, and `this` isn't touched.
        if (request.expired() || !request_->hope.expired())
            return;
        endRequest(false);
        wentUnanswered_();
    });
    request_->hope = fresh;
    return fresh;
}
