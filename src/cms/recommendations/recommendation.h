#pragma once

#include "services/product/bang_records.h"

// A product that the customer may like: a personal recommendation, or a best-seller in its place.
struct Recommendation {
    QString productId;
    QString name;
    QString picture;
    QString price;
    Shared<RangePrice> rangePrice;
    Value extraInfo = {};
};

QList<Recommendation> recommendationsIn(const Reco &reply);
QList<Recommendation> recommendationsIn(const ProductBestsell &reply);
