#pragma once

#include "sampleshop/catalogue/product.h"

namespace sampleshop {

// A coupon that can be had for yuanbao.
struct CouponOffer {
    static constexpr Time GoodFor = 30 * Day;

    Id id = 0;
    const Category *category = nullptr; // A top one.
    const Seller *merchant = nullptr; // Null: good with all sellers.
    Fen value = 0;
    Fen leastSpent = 0;
    int cost = 0;

    QString condition() const; // "满99可用"
    QString name() const;
    QList<const Product *> products() const;
};

// A way to earn yuanbao, once a day.
struct Task {
    static constexpr Id SignOn = 1;

    Id id = 0;
    QString name;
    QString explanation;
    QString picture;
    QString target; // Where it is done, as clients read it: "index", "express", "cms=ID", "product=ID".
    int reward = 0;
};

// What "data/club.json" says.
struct Club {
    QList<CouponOffer> offers;
    QList<Task> tasks;

    // Null for what doesn't exist.
    const CouponOffer *findOffer(Id id) const;
    const Task *findTask(Id id) const;
};

const Club &club(); // Read on first use, once for all shops of a process. Safe on any thread.

}
