#pragma once

#include "sampleshop/state/trade/cart.h"

namespace sampleshop {

enum class OrderKind { Goods = 0, TopUp = 1, Ticket = 2 };

struct Debt {
    Id order = 0;
    Fen amount = 0;

    bool operator==(const Debt &) const = default;
};

// One visit to the pay centre: some orders of one kind, to be paid together.
struct Trade {
    QString number; // Can't be guessed: whoever knows it may see and pay the trade.
    Id customer = 0;
    OrderKind kind = OrderKind::Goods;
    QList<Debt> debts;
    bool isPaid = false;

    Fen total() const;
    QString walletOrder() const; // Signed by the shop.
    QString walletResult() const; // Signed by the wallet, which says so that it has the money.
    QString weChatSign() const;
};

Objection checkTrade(World &world, const Trade &trade); // Whether just these amounts are owed.
inline constexpr char WrongAmountWords[] = "支付金额与订单不符";
Trade &openTrade(World &world, Trade trade); // Gives it a number.
Trade *findTrade(World &world, const QString &number);
Objection payTrade(World &world, Trade &trade); // All or nothing. The news of one payment may come twice.

}
