/*
 * Turns an id and a purpose into a repeatable row of numbers. Each throw moves the state on, so
 * the results also depend on the order of calls.
 */
#include "sampleshop/catalogue/dice.h"

namespace sampleshop {

Dice::Dice(Id id, const char *purpose)
    : state_(id)
{
    for (const char letter : std::string_view(purpose))
        state_ = state_ * 131 + letter;
}

// SplitMix64: neighbouring ids give unrelated numbers.
int Dice::between(int least, int most)
{
    quint64 bits = state_ += 0x9e3779b97f4a7c15;
    bits = (bits ^ bits >> 30) * 0xbf58476d1ce4e5b9;
    bits = (bits ^ bits >> 27) * 0x94d049bb133111eb;
    // Both ends can come up: between(0, 2) takes the remainder by 3. With most one below least
    // that would divide by zero, so pick() needs a list that isn't empty.
    return least + int((bits ^ bits >> 31) % (most - least + 1));
}

}
