#pragma once

#include "sampleshop/units.h"

#include <QList>

namespace sampleshop {

// A province, a city or a town.
struct Region {
    static constexpr Id Country = 9000; // The parent of the provinces.

    Id id = 0;
    QString name;
    Id parent = Country;
    bool hasCashOnDelivery = false;
    bool hasDoorDelivery = true;
};

struct RegionChange {
    Time time = 0;
    QString action; // "add", "del", or empty for new values.
    Region region;
};

// Where the shop delivers to, and how that has changed since the table that clients bring along.
class Regions {
public:
    Regions();

    const Region *find(Id id) const;
    QString nameOf(Id id) const; // Empty for one that is gone.
    QList<Region> in(Id parent) const;

    void change(const RegionChange &change);
    QList<RegionChange> changesSince(Time time) const;

private:
    QList<Region> regions_;
    QList<RegionChange> changes_;
};

}
