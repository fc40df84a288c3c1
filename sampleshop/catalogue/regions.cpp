/*
 * Builds a flat list of provinces, cities and towns, linked by the ids of their parents, and then
 * applies the dated changes from the same file through change(). Later calls of change() take the
 * same way, so the list is always the newest state while changes_ keeps how it came about.
 * Searches walk the whole list.
 */
#include "sampleshop/catalogue/regions.h"

#include "sampleshop/data_files.h"
#include "sampleshop/json.h"

namespace sampleshop {

static Region regionFrom(const Json &line)
{
    // The file marks the exceptions: without flags a region has door delivery but no cash on
    // delivery, and without a parent it is a province.
    return { numberAt(line, "id"), textAt(line, "name"), numberAt(line, "parent", Region::Country), flagAt(line, "cod"),
        !flagAt(line, "remote") };
}

static Region regionIn(const Region &parent, Id id, const QString &name)
{
    return { id, name, parent.id, parent.hasCashOnDelivery, parent.hasDoorDelivery };
}

Regions::Regions()
{
    const Json data = dataJson("regions.json");
    // The last province read. Cities take their parent and delivery terms from it, so each must
    // follow its province in the file.
    Region province;
    for (const Json &line : listAt(data, "regions")) {
        const QStringList towns = wordsAt(line, "towns");
        // A line without towns is a province, one with towns is a city.
        if (towns.isEmpty()) {
            province = regionFrom(line);
            regions_.append(province);
            continue;
        }
        const Region city = regionIn(province, numberAt(line, "id"), textAt(line, "name"));
        regions_.append(city);
        // Towns have no ids in the file: they count on from their city, so city 110 has the towns
        // 111, 112 and so on. Moving a town in the list changes its id.
        for (Id id = city.id; const QString &town : towns)
            regions_.append(regionIn(city, ++id, town));
    }
    // Only after all regions are in the list, so that a change finds the one it replaces.
    for (const Json &line : listAt(data, "changes")) {
        // Midnight at the start of that day, in the machine's time zone.
        const Time time = QDate::fromString(textAt(line, "on"), Qt::ISODate).startOfDay().toSecsSinceEpoch();
        change({ time, textAt(line, "action"), regionFrom(line) });
    }
}

const Region *Regions::find(Id id) const
{
    // The pointer leads into the list, so it is good only until the next change().
    const auto found = std::ranges::find(regions_, id, &Region::id);
    return found == regions_.end() ? nullptr : &*found;
}

QString Regions::nameOf(Id id) const
{
    const Region *region = find(id);
    return region ? region->name : "";
}

QList<Region> Regions::in(Id parent) const
{
    QList<Region> found;
    std::ranges::copy_if(
        regions_, std::back_inserter(found), [&](const Region &each) { return each.parent == parent; });
    return found;
}

void Regions::change(const RegionChange &change)
{
    changes_.append(change);
    const auto known = std::ranges::find(regions_, change.region.id, &Region::id);
    // Any action but "del" replaces a known region as a whole or appends a new one, so a change
    // must carry all values, not only the new ones.
    if (change.action == "del")
        regions_.removeIf([&](const Region &each) { return each.id == change.region.id; });
    else if (known == regions_.end())
        regions_.append(change.region);
    else
        *known = change.region;
}

QList<RegionChange> Regions::changesSince(Time time) const
{
    QList<RegionChange> found = changes_;
    // A change at exactly the given time is included.
    found.removeIf([&](const RegionChange &change) { return change.time < time; });
    return found;
}

}
