/*
 * Turns an address from the service into the item that the editor and the lists use, and builds
 * the texts they show. Values that are missing become null on the way in, and the texts leave them
 * out together with their separators.
 */
#include "features/account/address/address_list_item.h"

#include "core/support/data.h"
#include "services/account/address_service.h"

// Some addresses were saved with these words in place of a missing value.
static QString valid(const QString &text)
{
    return VLFunction::checkStringValid(text) && text != "null" ? text : QString();
}

static QString joined(QStringList parts, QChar separator)
{
    // Qt counts a null string and an empty one as equal, so this removes both.
    parts.removeAll(QString());
    return parts.join(separator);
}

AddressListItem AddressListItem::from(const CustSetting &saved)
{
    return {
        .address_id = valid(saved.addr_id),
        .name = valid(saved.ship_name),
        .phone = valid(saved.ship_mb),
        .telephone = valid(saved.ship_tel),
        .pid = valid(saved.province_id),
        .cid = valid(saved.city_id),
        .tid = valid(saved.town_id),
        .area = QStringList { valid(saved.province_name), valid(saved.city_name), valid(saved.town_name) }.join(','),
        .address_detail = valid(saved.ship_address),
        .zip = valid(saved.ship_zip),
    };
}

QString AddressListItem::contactText() const
{
    // Name "A" with the numbers "1" and "2" gives "A 1\2"; without the first number it gives "A
    // 2".
    return joined({ name, joined({ phone, telephone }, '\\') }, ' ');
}

QString AddressListItem::placeText() const
{
    const bool hasProvince = !area.section(',', 0, 0).isEmpty();
    return (hasProvince ? joined(area.split(','), ',') : name) + '\n' + address_detail;
}

QString AddressListItem::areaFieldText() const
{
    // A missing city leaves two commas side by side and so empties the field. A missing district
    // leaves one at the end, as in "上海,上海市,", and joined() drops it.
    return area.contains(",,") ? QString() : joined(area.split(','), ',');
}
