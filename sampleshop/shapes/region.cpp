#include "sampleshop/shapes/region.h"

#include "sampleshop/json.h"

namespace sampleshop {

// All texts: clients store them as they come, and compare them as texts.
Json regionShape(const Region &region)
{
    return {
        { "id", idText(region.id) },
        { "name", region.name },
        { "parent_id", idText(region.parent) },
        { "is_cod", region.hasCashOnDelivery ? "1" : "0" },
        { "is_to_door", region.hasDoorDelivery ? "1" : "0" },
        { "is_available", "1" },
    };
}

Json regionChangeShape(const RegionChange &change)
{
    Json shape = regionShape(change.region);
    shape["action"] = change.action;
    return shape;
}

}
