#pragma once

#include "sampleshop/catalogue/pricing.h"

namespace sampleshop {

class Call;
class World;
struct Customer;

// For whom a reply is made: it decides on prices, wishes, and the addresses and size of pictures.
class Viewer {
public:
    Viewer(World &world, const Call &call);

    Quote quote(const Item &item) const;
    QString picture(const Item &item, int view = 1) const;
    QString picture(const QString &name) const; // Such as "banner-books".

    const World &world;
    const Customer *const customer; // Null for a guest.
    const QString root;
    QString pictureSize; // The letter that was asked for.
};

}
