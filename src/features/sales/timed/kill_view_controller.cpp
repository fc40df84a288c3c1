/*
 * Gives the timed sale screen its two ways of telling the time. KillViewController fetches a
 * timestamp, runs its own clock from it and moves a slot on when the countdown reaches its target.
 * SeckillViewController uses the shared server time and works the status out from the slot's dates
 * at each question. The base class asks both the same things: whether the time is known, how a
 * slot stands, how many seconds are left and which cell shows an offer.
 */
#include "features/sales/timed/kill_view_controller.h"

#include "core/request/ml_service.h"
#include "core/session/server_time_helper.h"
#include "features/sales/timed/kill_cells.h"

static constexpr auto OfferCellKind = "killCellIdentifier";

KillViewController::KillViewController(const QString &pageId, qint64 seq)
    : TimedSaleViewController(pageId, seq, KillCell::Height)
{
}

void KillViewController::askServerTime()
{
    VLMLService::readWithAction("get_time", {}, { this, &KillViewController::timeDidLoad });
}

void KillViewController::timeDidLoad(const Value &reply)
{
    constexpr qint64 SecondsOnTheWay = 2;
    const qint64 timestamp = reply["timestamp"].integer();
    // Refuses zero, negative and too large values. A time in milliseconds such as 1700000000000 is
    // changed by momentOf and so dropped; the clock then stays as it was.
    if (timestamp <= 0 || timestamp != KillsList::momentOf(timestamp))
        return;
    serverClock_ = ServerClock(timestamp + SecondsOnTheWay);
    tick();
}

SeckillStatus KillViewController::statusOf(const KillsList &slot) const
{
    KillsList upToDate = slot; // Only the selected slot is told that its time has arrived.
    catchUp(upToDate);
    return upToDate.status();
}

void KillViewController::catchUp(KillsList &slot) const
{
    // Each round moves the slot one step at most, and the target may differ afterwards. If
    // beginning and end have both passed, the first round puts it on sale and the second ends it;
    // if the end is still ahead, the second does nothing.
    for (int change = 0; change < 2; ++change) { // Its beginning, and its end.
        if (knowsServerTime() && secondsLeft(slot) <= 0)
            slot.timeArrived();
    }
}

qint64 KillViewController::secondsLeft(const KillsList &slot) const
{
    // Before the server has answered this counts from a default clock, which is why catchUp checks
    // knowsServerTime() first.
    return serverClock_.value_or(ServerClock()).secondsUntil(slot.countdownTarget());
}

Ref<ui::TableCell> KillViewController::offerCell(ui::TableView &table, const KillsList &slot, int row) const
{
    const auto cell = table.reuse<KillCell>(OfferCellKind);
    cell->refreshKillWithData(slot, row);
    return cell;
}

SeckillViewController::SeckillViewController(const QString &pageId, qint64 seq)
    : TimedSaleViewController(pageId, seq, SeckillCell::Height)
{
}

bool SeckillViewController::knowsServerTime() const
{
    return VLServerTimeHelper::share().didGetServerTime();
}

void SeckillViewController::askServerTime()
{
    VLServerTimeHelper::share().sync();
}

SeckillStatus SeckillViewController::statusOf(const KillsList &slot) const
{
    // An end date of 0 would make any slot that has begun look over, so the page's word counts
    // instead, as it does while the time is unknown.
    if (!knowsServerTime() || slot.sectionEndDate == 0)
        return slot.status();
    return slot.seckillStatusType(VLServerTimeHelper::serverTime().toSecsSinceEpoch());
}

qint64 SeckillViewController::secondsLeft(const KillsList &slot) const
{
    // After the end the result is negative, which the header shows as zero.
    const qint64 target = statusOf(slot) == SeckillStatus::NotStarted ? slot.sectionBeginDate : slot.sectionEndDate;
    return target - VLServerTimeHelper::serverTime().toSecsSinceEpoch();
}

Ref<ui::TableCell> SeckillViewController::offerCell(ui::TableView &table, const KillsList &slot, int row) const
{
    const auto cell = table.reuse<SeckillCell>(OfferCellKind);
    cell->refreshkillWithData(slot, row, statusOf(slot));
    return cell;
}
