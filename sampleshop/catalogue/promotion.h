#pragma once

#include "sampleshop/catalogue/product.h"

#include <QMap>

namespace sampleshop {

struct Promotion {
    enum class Type {
        GiftOfChoice = 3,
        Limit = 5,
        SpendAndSave = 6,
        TradeUp = 28,
        Gifts = 30,
        LeastCount = 51,
        TimedSale = 102
    };

    struct Tier {
        Fen spend = 0;
        Fen save = 0;
    };

    Id id = 0;
    Type type {};
    QString name;
    QString words; // For the customer, in one line.
    Time begins = 0;
    Time ends = 0;

    QList<Id> products;
    QString category; // A key: it also covers all that the seller has in there, but for e-books.
    Id seller = Seller::Own;

    QList<Id> gifts;
    Fen giftPrice = 0; // Of a trade-up.
    int least = 0; // Counts in one order; 0 for any.
    int most = 0;
    QList<Tier> tiers; // Rising.
    QMap<Id, Fen> prices; // Of a timed sale, by product.

    bool covers(const Product &product) const;
    bool runsAt(Time time) const; // Only timed sales mind their dates, so that a test may set the clock freely.
    Fen savingOn(Fen spent) const;
};

QList<Promotion> readPromotions(Time opening);

}
