/*
 * Sends a HEAD request for each address handed in, and calls didChange_ when the length that the
 * server states differs from the cached file's. Checks queue in waiting_; a lane holds one while
 * it is under way, and its answer frees the lane for the next.
 */
#include "core/images/change_checks.h"

#include "core/images/image_connection.h"

ChangeChecks::ChangeChecks(Action<const QString &> didChange)
    : didChange_(std::move(didChange))
{
}

void ChangeChecks::check(const QString &url, qint64 fileSize)
{
    const auto isUnderWay = [&](const Lane &lane) { return lane.check.url == url; };
    if (std::ranges::any_of(lanes_, isUnderWay) || std::ranges::count(waiting_, url, &Check::url) > 0)
        return;
    waiting_.append({ url, fileSize });
    startWaiting();
}

void ChangeChecks::cancelAll()
{
    waiting_.clear();
    // An empty lane replaces the old one, so its pending request is dropped along with the check.
    for (Lane &lane : lanes_)
        lane = {};
}

void ChangeChecks::startWaiting()
{
    for (Lane &lane : lanes_) {
        if (lane.pending || waiting_.isEmpty())
            continue;
        lane.check = waiting_.takeFirst();
        lane.pending = net::send(imageRequest(lane.check.url, "HEAD"),
            { this, [this, &lane](const net::Response &response) { didAnswer(lane, response); } });
    }
}

void ChangeChecks::didAnswer(Lane &lane, const net::Response &response)
{
    // Emptied before startWaiting() looks for free lanes. The copy is needed since this lane may
    // hold the next check right after.
    const Check check = std::exchange(lane, {}).check;
    startWaiting();

    // Only a clear answer may cost a good picture. A missing length reads as 0.
    const qint64 size = response.header("Content-Length").toLongLong();
    if (response.isOk() && size > 0 && size != check.fileSize)
        didChange_(check.url);
}
