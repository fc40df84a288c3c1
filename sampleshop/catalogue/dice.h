#pragma once

#include "sampleshop/units.h"

#include <QList>

namespace sampleshop {

// Chance that is the same at every start. Each purpose has dice of its own, so a new one changes no other.
class Dice {
public:
    Dice(Id id, const char *purpose);

    int between(int least, int most);

    template <typename Thing>
    Thing pick(const QList<Thing> &things)
    {
        return things[between(0, things.size() - 1)];
    }

private:
    quint64 state_;
};

}
