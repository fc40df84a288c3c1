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
        if (text.isNull())
            return {};
        region.set(key, text);
    }
    return region;
}

VLAddressManager &VLAddressManager::sharedManger()
{
    return singleInstance<VLAddressManager>();
}

VLAddressManager::VLAddressManager()
{
    const Value table = readTable();
    regions_ = table[RegionsKey].elements();
    lastUpdateTime_ = table[UpdateTimeKey].text();
}

void VLAddressManager::checkUpdate()
{
    updateService_.updateAddress(lastUpdateTime_, { this, &VLAddressManager::checkUpdateResult });
}

void VLAddressManager::checkUpdateResult(const AddressUpdateInfo &reply)
{
    const Value changes = reply.dictOriginalData["address_result"];
    if (reply.hasError || !changes.isList() || reply.timestamp.isNull())
        return;

    for (const Value &change : changes.elements())
        apply(change);
    lastUpdateTime_ = reply.timestamp;
    const Value table
        = Value::dictionary({ { RegionsKey, Value::list(regions_) }, { UpdateTimeKey, lastUpdateTime_ } });
    Files::writeLater(VLFileManager::getPathForFileName(FileName), table.json());
}

void VLAddressManager::apply(const Value &change)
{
    const qsizetype index = lastIndexOf(change["id"].text());
    if (change["action"].text() == "del") {
        if (index >= 0)
            regions_.removeAll(Value(regions_[index]));
    } else if (const Value region = regionFrom(change)) {
        if (index >= 0)
            regions_[index] = region;
        else
            regions_.append(region);
    }
}

qsizetype VLAddressManager::lastIndexOf(const QString &id) const
{
    qsizetype index = regions_.size() - 1;
    while (index >= 0 && regions_[index]["id"].text() != id)
        --index;
    return index;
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
    const qsizetype index = lastIndexOf(id);
    return index < 0 ? std::nullopt : std::optional(itemFrom(regions_[index]));
}
