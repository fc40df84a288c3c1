#pragma once

#include "kit/labels/style_label.h"

// What the customer wants to buy together with a product. Its page keeps this.
struct PartnerSelection {
    QStringList partnerArray; // Product ids, in the order of their ticking.
    QList<VLStyleLabel::Run> partnerDescriptionParams; // Empty while nothing is ticked.
};
