/*
 * Holds an address with its region as three ids, and declares the mobile number check.
 */
#pragma once

#include "sampleshop/units.h"

namespace sampleshop {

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

}
