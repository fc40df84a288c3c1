#pragma once

#include "sampleshop/units.h"

namespace sampleshop {

class Regions;

struct Address {
    Id id = 0;
    QString receiver;
    QString mobile;
    QString telephone;
    Id province = 0;
    Id city = 0;
    Id town = 0;
    QString street;
    QString postcode;
};

bool isMobileNumber(const QString &text);
QString objectionTo(const Address &address, const Regions &regions); // Null if region and phone are in order.

}
