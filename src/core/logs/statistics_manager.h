#pragma once

#include "base/clock.h"
#include "base/value.h"

// Adds up, for each action of the API, the requests and the kilobytes received. It counts only what it is told.
// Changes reach its file within 30 seconds. On the main thread.
class StatisticsManager : public Object {
public:
    static StatisticsManager &sharedMagager() { return singleInstance<StatisticsManager>(); }
    static QString path(); // A property list. Its "logs" has "action", "count" and "usage" for each action.

    StatisticsManager();

    void addBytes(int bytes, const QString &url);

private:
    void writeIfChanged();

    Value trafficInfo_;
    Timer checkWriteTimer_;
    bool hasNewChange_ = false;
};
