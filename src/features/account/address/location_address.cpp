/*
 * Holds a tree of regions under one unnamed root, country_, and answers lookups by id or by path
 * of names. updateAddressInfo reads the cached file on a worker, puts the result under the root
 * and then asks the server for changes. updateAddress applies these to the tree in memory, writes
 * the whole tree back and stores the day of the update. Until the first read is done the lookups
 * find nothing, and pointers they give point into the tree, so a later update can invalidate them.
 */
#include "features/account/address/location_address.h"

#include "base/debug.h"
#include "base/files.h"
#include "base/user_defaults.h"
#include "features/account/settings/newer_version.h"
#include "services/content/date_utils.h"

namespace {

using Region = LocationAddress::Region;

constexpr auto FileName = "AddressInfoNew.plist";
constexpr auto UpdateTimeKey = "addressUpdateTime";

QString tablePath()
{
    return Files::caches() + '/' + FileName;
}

// Calls itself for the regions inside each entry. The values stand in the order of Region's
// fields, so a new field in the struct must be matched here and in listOf. An entry with an empty
// list gets hasArray true, one without a list false.
QList<Region> regionsFrom(const Value &list)
{
    QList<Region> regions;
    for (const Value &entry : list.elements()) {
        const Value inside = entry["array"];
        regions.append({ entry["id"].text(), entry["name"].text(), entry["is_available"].text(), entry["pid"].text(),
            entry["is_cod"].text(), entry["is_to_door"].text(), inside.isList(), regionsFrom(inside) });
    }
    return regions;
}

Value listOf(const QList<Region> &regions)
{
    Value list = Value::list();
    for (const Region &region : regions) {
        Value entry;
        entry.set("id", region.id);
        entry.set("name", region.name);
        entry.set("is_available", region.is_available);
        entry.set("pid", region.pid);
        entry.set("is_cod", region.is_cod);
        entry.set("is_to_door", region.is_to_door);
        // Writes a list only where there was one, so that regionsFrom restores hasArray as it was.
        entry.set("array", region.hasArray ? listOf(region.array) : Value());
        list.append(entry);
    }
    return list;
}

// On a worker.
QList<Region> readTable()
{
    // A missing or unreadable table falls through to the bundled one, which is copied to the
    // caches for the next launch.
    if (const Value stored = Files::readValue(tablePath()); stored.isList())
        return regionsFrom(stored);
    UserDefaults::set(UpdateTimeKey, {}); // The changes so far have gone with the file.
    const QByteArray seed = Files::read(Files::resource(FileName));
    if (!Files::write(tablePath(), seed))
        debugLine("移动文件失败，无法更新地址簿。");
    // Parsed from the bytes in memory, so the regions are there even if the copy could not be
    // written.
    return regionsFrom(Value::fromPropertyList(seed));
}

// Leaves hasArray and array alone, so a region that is renamed keeps the regions inside it.
void overwrite(Region &region, const VLAddressInfo &change)
{
    const bool isMarked = change.is_cod == "1" || change.is_to_door == "1";
    region.id = change.vl_id;
    // The star becomes part of the name: with is_cod "1", "X" is stored as "*X", and findByPath
    // then only matches "*X".
    region.name = isMarked ? '*' + change.name : change.name;
    region.is_available = change.is_available;
    region.pid = change.parent_id;
    region.is_cod = change.is_cod;
    region.is_to_door = change.is_to_door;
}

}

void LocationAddress::updateAddressInfo()
{
    const auto didRead = [this](const QList<Region> &provinces) {
        country_.array = provinces;
        // The time is read only now, because readTable clears it when it starts again from the
        // bundled table.
        updateService_.checkUpdate(
            UserDefaults::value(UpdateTimeKey).text(), { this, &LocationAddress::updateAddress });
    };
    inBackground(readTable, { this, didRead });
}

void LocationAddress::updateAddress(const VLTimestamp &reply)
{
    if (reply.hasError) {
        debugLine("检查更新和检查地址簿失败...");
        return;
    }
    // Comes before the test for changes, since the reply also matters here when no region has
    // changed.
    NewerVersion::checkerUpdate(reply);
    if (reply.address_result.isEmpty())
        return;
    for (const auto &change : reply.address_result)
        apply(*change);
    // The table is written before the time. If the app ends in between, the old time remains and
    // the same changes are asked for again.
    Files::writeValue(tablePath(), listOf(country_.array));
    UserDefaults::set(UpdateTimeKey, QString::number(DateUtils::getTodayDateId()));
}

// Changes one list of siblings, that of the parent with parent_id. A change without such a parent
// is skipped, and as country_ itself is not searched, the list of provinces stays as it is. "del"
// removes all siblings with the id. "add" overwrites one that exists, so a repeated "add" makes no
// duplicate. An empty action only changes a region that is there.
void LocationAddress::apply(const VLAddressInfo &change)
{
    auto *const parent = const_cast<Region *>(recurrenceFindByKeyword(change.parent_id)); // The table is ours alone.
    if (!parent || !parent->hasArray)
        return;
    QList<Region> &siblings = parent->array;
    const auto isMeant = [&](const Region &region) { return region.id == change.vl_id; };
    const auto found = std::ranges::find_if(siblings, isMeant);

    if (change.action == "del")
        siblings.removeIf(isMeant);
    else if (change.action == "add")
        overwrite(found == siblings.end() ? siblings.emplaceBack() : *found, change);
    else if (change.action.isEmpty() && found != siblings.end())
        overwrite(*found, change);
}

// Goes down exactly levelsDown levels and compares ids only there. With 2 from country_, it passes
// each province at 1 and tests its cities at 0. Walking backwards makes the first hit the last one
// in the table.
const Region *LocationAddress::lastWithId(const Region &parent, int levelsDown, const QString &id)
{
    if (levelsDown == 0)
        return parent.id == id ? &parent : nullptr;
    for (auto child = parent.array.crbegin(); child != parent.array.crend(); ++child) {
        if (const Region *const found = lastWithId(*child, levelsDown - 1, id))
            return found;
    }
    return nullptr;
}

const Region *LocationAddress::findItemInProvincesBykeyword(const QString &id) const
{
    const auto found = std::ranges::find(country_.array, id, &Region::id);
    return found == country_.array.end() ? nullptr : &*found;
}

const Region *LocationAddress::recurrenceFindByKeyword(const QString &id) const
{
    if (const Region *const province = findItemInProvincesBykeyword(id))
        return province;
    const Region *const city = findItemInCitesBykeyword(id);
    return city ? city : findItemInAreaBykeyword(id);
}

// An empty path gives country_ itself, whose id is never set. Availability is not looked at, so
// codeOf also finds regions that namesIn leaves out.
const LocationAddress::Region *LocationAddress::findByPath(const QStringList &path) const
{
    const Region *region = &country_;
    for (const QString &name : path) {
        const auto found = std::ranges::find(region->array, name, &Region::name);
        if (found == region->array.end())
            return nullptr;
        region = &*found;
    }
    return region;
}

QStringList LocationAddress::namesIn(const QStringList &path) const
{
    QStringList names;
    if (const Region *const parent = findByPath(path)) {
        for (const Region &region : parent->array) {
            if (region.is_available == "1")
                names.append(region.name);
        }
    }
    return names;
}

QString LocationAddress::codeOf(const QStringList &path) const
{
    const Region *const region = findByPath(path);
    return region ? region->id : QString();
}
