#pragma once

#include "base/action.h"
#include "features/checkout/bill.h"

#include <optional>

// A payment that was given to another app.
struct HandOff {
    enum class App { Wallet, WeChat };

    App app = App::Wallet;
    QString trade = {}; // Empty if the order named none. The chat app's answers never do.
    QString orderParams = {};
    QString id = {};
    QString customer = {};
    qint64 time = 0;

    Bill bill() const { return Bill::fromOrderParams(orderParams); }
    bool isOfAnotherCustomer() const; // Than the one who is logged in, or whose login has lapsed.
};

// The wallet's "paid", which only the shop can judge.
struct WalletAnswer {
    QString checkText;
    QString orderParams = {}; // To be sent along.
    QString handOff = {}; // Its id. Empty for an answer that nobody has waited for.
};

// What the client remembers about payments, in the user defaults: it may be ended while the customer is in the other
// app. Every change is flushed.
namespace PaymentLedger {

void add(const HandOff &handOff, const Action<> &onDisk); // Fills in id, customer and time.
std::optional<HandOff> latestHandOff(HandOff::App app, const QString &trade = {});
std::optional<HandOff> handOffOf(const WalletAnswer &answer); // None once its orders are paid.
void forget(HandOff::App app);
void settle(const Bill &paid); // Ends the hand-offs that have nothing else to pay.

// An answer is kept once, and gets the latest hand-off of its trade unless it has been judged before.
WalletAnswer keepAnswer(const QString &trade, const QString &checkText);
QList<WalletAnswer> answers();
void noteVerdict(const WalletAnswer &answer, bool isPaid); // Only this ends an answer.
void noteRefusal(const WalletAnswer &answer); // Of all that was asked about it. The second one is a "no".

}
