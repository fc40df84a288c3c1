#pragma once

#include "sampleshop/state/trade/cart.h"

#include <QMap>

namespace sampleshop {

struct GiftCard {
    enum class State { Active, NotActivated, Frozen };

    QString number;
    QString password;
    Fen faceValue = 0;
    Fen left = 0;
    State state = State::Active;
    Time begins = 0;
    Time ends = 0;
    QString source;

    bool isUsableAt(Time now) const { return state == State::Active && left > 0 && now < ends; }
};

Fen giftMoneyOf(const Customer &customer, Time now); // What is left on the cards that can be used.

// The cards that end first pay first. Gives what each has paid, by number; they must have that much.
QMap<QString, Fen> chargeGiftCards(Customer &customer, Fen amount, Time now);
void refundGiftCards(Customer &customer, const QMap<QString, Fen> &charges);

// A gift card that has been sent to the customer, or a printed card or coupon that nobody owns yet.
Objection activate(World &world, Customer &customer, const QString &number, const QString &password);

}
