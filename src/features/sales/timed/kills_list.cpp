/*
 * Builds time slots from the components of a page and keeps track of how each stands.
 * mergeKillPage finds or creates the slot for a component, appendKills adds its products and takes
 * over its dates, and didReachPage closes slots whose last page has come. The status can then be
 * read in two ways: by the page's word, moved on by timeArrived, or by the dates and a given
 * server time.
 */
#include "features/sales/timed/kills_list.h"

#include "core/support/data.h"

using VLFunction::checkStringValid;

qint64 KillsList::momentOf(qint64 seconds)
{
    // A negative time becomes 0, which countdownTarget() uses for no moment. The upper bound is
    // 4294967295.
    return std::clamp<qint64>(seconds, 0, std::numeric_limits<quint32>::max());
}

// A page count below 1 becomes 1, so such a slot is complete after its first page.
KillsList::KillsList(const Value &item)
    : objectId(item["object_id"].integer())
    , page_count(std::max<qint64>(item["page_count"].integer(), 1))
{
}

void KillsList::appendKills(const Value &item, int page)
{
    if (isAllDataLoaded || page > page_count)
        return;
    const Value values = item.at("content.value");
    // An offer without an id is left out and marks the slot as fully loaded, but the loop goes on
    // and keeps valid offers after it.
    for (const Shared<KillOffer> &offer : recordsFrom<KillOffer>(values)) {
        if (checkStringValid(offer->product_id))
            kills.append(offer);
        else
            isAllDataLoaded = true;
    }
    const Value conf = item.at("content.conf");
    title = item["page_name"].text();
    bannerTitle = conf["banner_title"].text();
    if (page == 1)
        banner = values[0]["banner_url"].text();
    sectionBeginDate = momentOf(conf["section_begin_date"].integer());
    sectionEndDate = momentOf(conf["section_end_date"].integer());

    // Only together with the first product, whose date the countdown runs to: that of a beginning is no end.
    if (const qint64 type = conf["section_type"].integer(); page == 1 && (type == 1 || type == 2))
        sectionType = SectionType(type);
    didReachPage(page);
}

void KillsList::didReachPage(int page)
{
    // Only ever sets the flag, so a slot that was closed early stays closed.
    isAllDataLoaded |= page >= page_count;
}

SeckillStatus KillsList::status() const
{
    if (isKillOver)
        return SeckillStatus::Over;
    return sectionType == SectionType::NotStarted ? SeckillStatus::NotStarted : SeckillStatus::OnSale;
}

// To the first product's date, or else the section's. A slot that has begun while it was shown counts on to its end.
qint64 KillsList::countdownTarget() const
{
    const qint64 stated = momentOf(integerOf(kills.value(0)->advance_date));
    // Take a coming slot with a stated date of 1000 and a section end of 4600: the target is 1000
    // until timeArrived() runs, 4600 while it is on sale, and 1000 again once it is over.
    if (isKillOver || (stated > 0 && !isTimeArrived))
        return stated;
    return sectionType == SectionType::NotStarted ? sectionBeginDate : sectionEndDate;
}

void KillsList::timeArrived()
{
    if (countdownTarget() == 0)
        return; // The page's word holds.
    isTimeArrived = true;
    // This also shuts appendKills(), so a later page can't overwrite the dates the countdown now
    // runs by.
    isAllDataLoaded = true;
    if (sectionType == SectionType::OnSale)
        isKillOver = true;
    else if (sectionType == SectionType::NotStarted)
        sectionType = SectionType::OnSale;
}

SeckillStatus KillsList::seckillStatusType(qint64 serverTime) const
{
    if (kills.isEmpty())
        return SeckillStatus::Empty;
    // The beginning belongs to the sale and the end doesn't: for 1000 to 2000, 999 is NotStarted,
    // 1000 is OnSale and 2000 is Over.
    if (serverTime < sectionBeginDate)
        return SeckillStatus::NotStarted;
    return serverTime < sectionEndDate ? SeckillStatus::OnSale : SeckillStatus::Over;
}

bool KillsList::hasBanner() const
{
    return checkStringValid(banner) && banner != "-1";
}

void mergeKillPage(QList<KillsList> &allData, const Value &ret, int page)
{
    if (page == 1)
        allData.clear();
    for (const Value &item : ret.elements()) {
        const Value first = item.at("content.value.0");
        // Components whose first element has no product id are passed over, and open no slot.
        if (!checkStringValid(first["product_id"].text()))
            continue;
        const auto known
            = std::ranges::find(allData.rbegin(), allData.rend(), first["object_id"].integer(), &KillsList::objectId);
        if (known != allData.rend())
            known->appendKills(item, page);
        else if (page == 1)
            allData.emplace_back(item).appendKills(item, page);
    }
    // Covers slots that the reply left out: one with page_count 2 that isn't in page 2 would
    // otherwise wait for more.
    for (KillsList &slot : allData)
        slot.didReachPage(page);
}
