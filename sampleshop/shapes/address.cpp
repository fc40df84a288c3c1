/*
 * Turns an address into the JSON that clients read, with region names looked up in the world by
 * id.
 */
#include "sampleshop/shapes/address.h"

#include "sampleshop/json.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

// Ids go out as text, and the country is the same for every address.
Json addressShape(const World &world, const Address &address)
{
    return {
        { "addr_id", idText(address.id) },
        { "country_name", "中国" },
        { "province_id", idText(address.province) },
        { "province_name", world.regions.nameOf(address.province) },
        { "city_id", idText(address.city) },
        { "city_name", world.regions.nameOf(address.city) },
        { "town_id", idText(address.town) },
        { "town_name", world.regions.nameOf(address.town) },
        { "ship_address", address.street },
        { "ship_name", address.receiver },
        { "ship_mb", address.mobile },
        { "ship_tel", address.telephone },
        { "ship_zip", address.postcode },
    };
}

}
