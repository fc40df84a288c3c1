/*
 * Keeps the table of regions in memory and answers the pickers from it. It is read from the stored
 * file or, failing that, from the one in the program. The server's changes are applied to a copy
 * in the background, then adopted and stored together with their time, from which the next check
 * goes on.
 */
#include "services/account/address_manager.h"

#include "base/files.h"
#include "core/support/file_manager.h"

static constexpr auto FileName = "AddressInfo.json";
static constexpr auto RegionsKey = "ADDRESS";
static constexpr auto UpdateTimeKey = "LAST_UPDATE_TIME";
static constexpr auto CountryId = "9000";

static Value readTable()
{
    const QString path = VLFileManager::getPathForFileName(FileName);
    // A stored file counts only if its regions are a list; otherwise the program's own table takes
    // its place and is stored anew.
    if (const Value stored = Value::fromJson(Files::read(path)); stored[RegionsKey].isList())
        return stored;
    const QByteArray seed = Files::read(Files::resource(FileName));
    Files::writeLater(path, seed);
    return Value::fromJson(seed);
}

static VLAddressItem itemFrom(const Value &region)
{
    VLAddressItem item { region["id"].text(), region["name"].text(), region["is_cod"].text(),
        region["is_to_door"].text(), region["parent_id"].text() };
    // Both values must be 1: with "1" and "1" a name gets its star, with "1" and "0" it stays
    // plain.
    if (integerOf(item.isCOD) == 1 && integerOf(item.isToDoor) == 1)
        item.addressName.prepend('*');
    return item;
}

// Absent if the change lacks one of a region's values.
static Value regionFrom(const Value &change)
{
    Value region;
    for (const char *key : { "id", "name", "parent_id", "is_cod", "is_to_door" }) {
        const QString text = change[key].text();
        // Only a missing value spoils the change; an empty text is accepted.
        if (text.isNull())
            return {};
        region.set(key, text);
    }
    return region;
}

static qsizetype lastIndexOf(const QString &id, const QList<Value> &regions) // -1 if there is none.
{
    // Searched from the end, so the last of several regions with the same id counts. An empty list
    // gives -1 at once.
    qsizetype index = regions.size() - 1;
    while (index >= 0 && regions[index]["id"].text() != id)
        --index;
    return index;
}

static void apply(const Value &change, QList<Value> &regions)
{
    const qsizetype index = lastIndexOf(change["id"].text(), regions);
    if (change["action"].text() == "del") {
        // The copy keeps the compared value independent of the list while entries leave it.
        // Deleting an unknown id does nothing.
        if (index >= 0)
            regions.removeAll(Value(regions[index]));
    } else if (const Value region = regionFrom(change)) {
        // A known region is replaced in its place, which keeps the pickers' order; a new one goes
        // to the end.
        if (index >= 0)
            regions[index] = region;
        else
            regions.append(region);
    }
}

VLAddressManager &VLAddressManager::sharedManger()
{
    return singleInstance<VLAddressManager>();
}

VLAddressManager::VLAddressManager()
{
    adopt(readTable());
}

void VLAddressManager::checkUpdate()
{
    updateService_.updateAddress(lastUpdateTime_, { this, &VLAddressManager::checkUpdateResult });
}

void VLAddressManager::checkUpdateResult(const AddressUpdateInfo &reply)
{
    const Value changes = reply.dictOriginalData["address_result"];
    // The old time stays too, so the next check asks for the same changes again.
    if (reply.hasError || !changes.isList() || reply.timestamp.isNull())
        return;

    // The worker gets copies, so the pickers can go on reading regions_ meanwhile. Making the JSON
    // is left to it as well.
    const auto update = [regions = regions_, changes, time = reply.timestamp]() mutable {
        for (const Value &change : changes.elements())
            apply(change, regions);
        const Value table = Value::dictionary({ { RegionsKey, Value::list(regions) }, { UpdateTimeKey, time } });
        return std::pair(table, table.json());
    };
    const auto didUpdate = [this](const std::pair<Value, QByteArray> &tableAndJson) {
        adopt(tableAndJson.first);
        Files::writeLater(VLFileManager::getPathForFileName(FileName), tableAndJson.second);
    };
    inBackground(update, { this, didUpdate });
}

void VLAddressManager::adopt(const Value &table)
{
    // Regions and time must change together, as the time tells which changes the regions already
    // contain.
    regions_ = table[RegionsKey].elements();
    lastUpdateTime_ = table[UpdateTimeKey].text();
}

QList<VLAddressItem> VLAddressManager::getAllProvinceAddressItem() const
{
    return filterAddressItemByParentId(CountryId);
}

QList<VLAddressItem> VLAddressManager::filterAddressItemByParentId(const QString &parentId) const
{
    QList<VLAddressItem> items;
    for (const Value &region : regions_) {
        if (region["parent_id"].text() == parentId)
            items.append(itemFrom(region));
    }
    return items;
}

std::optional<VLAddressItem> VLAddressManager::getAddressItemById(const QString &id) const
{
    const qsizetype index = lastIndexOf(id, regions_);
    return index < 0 ? std::nullopt : std::optional(itemFrom(regions_[index]));
}
