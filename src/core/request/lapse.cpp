#include "core/request/lapse.h"

static int lapseCount = 0;

void announceLapse()
{
    ++lapseCount;
    notify(requestsDidLapse);
}

BusyFlag &BusyFlag::operator=(bool isBusy)
{
    raisedAfterLapses_ = isBusy ? lapseCount : -1;
    return *this;
}

BusyFlag::operator bool() const
{
    return raisedAfterLapses_ == lapseCount;
}
