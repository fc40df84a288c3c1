#pragma once

#include <QString>

// Orders and settlements name the coupon or the gift card in use by one field.
inline bool isGiftCard(const QString &couponNumber)
{
    return couponNumber.startsWith("vlb");
}
