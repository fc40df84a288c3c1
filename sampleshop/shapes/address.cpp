#include "sampleshop/shapes/address.h"

#include "sampleshop/json.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

Json addressShape(const World &world, const Address &address)
{
    const auto nameOf = [&](Id id) {
        const Region *region = world.regions.find(id);
        return region ? region->name : QString(); // It may have been removed since.
    };
    return {
        { "addr_id", idText(address.id) },
        { "country_name", "中国" },
        { "province_id", idText(address.province) },
        { "province_name", nameOf(address.province) },
        { "city_id", idText(address.city) },
        { "city_name", nameOf(address.city) },
        { "town_id", idText(address.town) },
        { "town_name", nameOf(address.town) },
        { "ship_address", address.street },
        { "ship_name", address.receiver },
        { "ship_mb", address.mobile },
        { "ship_tel", address.telephone },
        { "ship_zip", address.postcode },
    };
}

}
