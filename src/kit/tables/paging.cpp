#include "kit/tables/paging.h"

Paging::Paging(Action<int> requestPage, int firstPage)
    : requestPage_(std::move(requestPage))
    , firstPage_(firstPage)
{
}

void Paging::reload()
{
    run_ = std::make_shared<Run>();
    loadMore();
}

void Paging::loadMore()
{
    if (isLoading() || isAllLoaded())
        return;
    run_->isLoading = true;
    run_->askedIndex = run_->arrivedPages;
    requestPage_(page());
}

void Paging::Run::endRequest(bool pageHasArrived)
{
    isLoading = false;
    if (pageHasArrived)
        arrivedPages = askedIndex + 1;
}
