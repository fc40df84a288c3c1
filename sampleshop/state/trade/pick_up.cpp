/*
 * Works out where an order can be collected. Nothing is stored: a point's id comes from its town's
 * id, so a chosen id finds the same point again later.
 */
#include "sampleshop/state/trade/pick_up.h"

#include "sampleshop/catalogue/regions.h"

namespace sampleshop {

static QList<PickUpPoint> pointsIn(const Region &town)
{
    // Town 123 gives the ids 1231 and 1232.
    return { { town.id * 10 + 1, town.id, town.name + "配送站", town.name + "人民路 18 号" },
        { town.id * 10 + 2, town.id, town.name + "便利店自提柜", town.name + "中山路 206 号一层" } };
}

QList<PickUpPoint> pickUpPointsNear(const Regions &regions, const Address &address)
{
    // Points come in pairs, so the list ends at 6 at most: two at home and two in each of two
    // other towns.
    constexpr qsizetype MostPoints = 6;
    const Region *home = regions.find(address.town);
    if (!home)
        return {};
    QList<PickUpPoint> points = pointsIn(*home);
    for (const Region &town : regions.in(home->parent)) {
        if (town.id != home->id && points.size() < MostPoints)
            points += pointsIn(town);
    }
    return points;
}

std::optional<PickUpPoint> pickUpPointOf(const Regions &regions, const Address &address, Id chosen)
{
    for (const PickUpPoint &point : pickUpPointsNear(regions, address)) {
        if (chosen == 0 || point.id == chosen)
            return point;
    }
    return {};
}

}
