#pragma once

#include "sampleshop/units.h"

namespace sampleshop {

// Orders of kinds of their own, which have no parcels.

struct TopUp {
    Id id = 0;
    Time placed = 0;
    QString number; // The phone's.
    Fen faceValue = 0;
    Fen price = 0;
    Fen cashUsed = 0;
    Time paid = 0; // 0 until then.

    Fen payable() const { return paid ? 0 : price - cashUsed; }
};

// Who gets a lottery prize.
struct Claimant {
    QString name;
    QString idCard;
    QString phone;
};

struct Ticket {
    Id id = 0;
    Time placed = 0;
    Id game = 0;
    QString period;
    QString numbers; // With ";" between its lines.
    int multiple = 1;
    Fen price = 0;
    Time paid = 0; // 0 until then.
    Fen prize = 0;
};

}
