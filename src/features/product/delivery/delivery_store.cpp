/*
 * Turns a delivery reply into short texts and keeps them in the user defaults, one entry per
 * product id, beside the chosen area. All entries sit in one dictionary that is read and written
 * as a whole. They hold for a single region, so setArea() drops them when the region changes.
 */
#include "features/product/delivery/delivery_store.h"

#include "base/text.h"
#include "base/user_defaults.h"
#include "core/session/user_info.h"
#include "services/product/product_service.h"

static constexpr auto EntriesKey = "expressDictionary";
static constexpr auto StockKey = "stockInfo";
static constexpr auto DayKey = "deliveryDay";
static constexpr auto DateKey = "deliveryDate";
static constexpr auto DescriptionKey = "deliveryDescription";

static QString dayLabel(const QDateTime &arrival, double serverTime)
{
    // A date without a time of day promises no day.
    if (serverTime < 0 || serverTime > arrival.toSecsSinceEpoch() || arrival.time() == QTime(0, 0))
        return {};
    // Counts calendar days, not hours: from 23:00 to 01:00 is one day and gives "明天". From three
    // days on, the list has no element and value() gives an empty text.
    const QDate today = QDateTime::fromSecsSinceEpoch(serverTime).date();
    return QStringList { "今天", "明天", "后天" }.value(today.daysTo(arrival.date()));
}

DeliveryEntry DeliveryEntry::of(const SendProductTime &reply, double serverTime)
{
    // Only the first option of the reply is used.
    const Shared<ArriveInfo> option = reply.arriverInfos.value(0);
    DeliveryEntry entry { .stockInfo = reply.stock_info, .deliveryDescription = option->shipName };
    // A date that can't be read leaves both day and date empty. A readable one always gives the
    // date, even where dayLabel() names no day.
    if (const QDateTime arrival = dateFrom(option->dateTime, "yyyy-MM-dd HH:mm:ss"); arrival.isValid()) {
        entry.deliveryDay = dayLabel(arrival, serverTime);
        entry.deliveryDate = QString("%1月%2日").arg(arrival.date().month()).arg(arrival.date().day());
    }
    return entry;
}

namespace DeliveryStore {

QString area()
{
    return UserDefaults::value(SendAreaKey).text();
}

QString regionId()
{
    return UserDefaults::value(SendCityIdKey).text();
}

void setArea(const QString &area, const QString &regionId)
{
    // Has to come before the new id is stored, as it compares with the old one. A new name for the
    // same region keeps the entries.
    if (regionId != DeliveryStore::regionId())
        UserDefaults::set(EntriesKey, Value());
    UserDefaults::set(SendAreaKey, area);
    UserDefaults::set(SendCityIdKey, regionId);
}

DeliveryEntry entry(const QString &productId)
{
    // Missing parts read as empty texts, so an unknown product gives an entry equal to
    // DeliveryEntry().
    const Value stored = UserDefaults::value(EntriesKey)[productId.toUtf8()];
    return { stored[StockKey].text(), stored[DayKey].text(), stored[DateKey].text(), stored[DescriptionKey].text() };
}

void setEntry(const QString &productId, const DeliveryEntry &entry)
{
    if (productId.isEmpty())
        return;
    // Stays an empty Value for a blank entry, and setting that below takes the product out of the
    // dictionary.
    Value stored;
    if (entry != DeliveryEntry()) {
        stored.set(StockKey, entry.stockInfo);
        stored.set(DayKey, entry.deliveryDay);
        stored.set(DateKey, entry.deliveryDate);
        stored.set(DescriptionKey, entry.deliveryDescription);
    }

    Value entries = UserDefaults::value(EntriesKey);
    for (const char *const key : { DayKey, DateKey, DescriptionKey })
        entries.set(key, {}); // Older versions kept one entry for all products here.
    entries.set(productId.toUtf8(), stored);
    UserDefaults::set(EntriesKey, entries);
}

}
