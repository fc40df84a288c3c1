/*
 * Lets a customer pay several goods orders, top-ups or tickets in one go. openTrade() files the
 * trade under a random number, findTrade() gets it back by that number, and payTrade() compares
 * the debts with what is owed at that moment before it settles them. The signatures hang on a key
 * made anew in each process, so those from before a restart no longer match.
 */
#include "sampleshop/state/trade/trade.h"

#include "sampleshop/checks/identity.h"
#include "sampleshop/state/world.h"

#include <QUuid>

namespace sampleshop {

static QString randomText()
{
    // Id128 gives 32 hex digits without braces or hyphens, which fit into a query as they are.
    return QUuid::createUuid().toString(QUuid::Id128);
}

// The shop plays all parties, so they can share a key that never leaves the process.
static QString signatureOf(const QString &text)
{
    static const QString key = randomText();
    return md5(text + key);
}

Fen Trade::total() const
{
    Fen total = 0;
    for (const Debt &debt : debts)
        total += debt.amount;
    return total;
}

QString Trade::walletOrder() const
{
    const QString order = QString("out_trade_no=%1&subject=Velora&total_fee=%2").arg(number, yuanText(total()));
    return order + "&sign=" + signatureOf(order);
}

QString Trade::walletResult() const
{
    // Built on walletOrder(), so the second signature covers the first one as well as the success
    // flag.
    const QString result = walletOrder() + "&success=true";
    return result + "&wallet_sign=" + signatureOf(result);
}

QString Trade::weChatSign() const
{
    return signatureOf(number);
}

template <class Bought>
static Bought *unpaidIn(QList<Bought> &list, Id id)
{
    const auto found = std::ranges::find(list, id, &Bought::id);
    return found == list.end() || found->paid ? nullptr : &*found;
}

// Empty if the order is unknown, already paid or of another kind than the trade.
static std::optional<Fen> owedFor(Customer &customer, OrderKind kind, Id order)
{
    if (kind == OrderKind::Goods)
        return amountOwed(customer, order);
    if (const TopUp *topUp = unpaidIn(customer.topUps, order); topUp && kind == OrderKind::TopUp)
        return topUp->payable();
    if (const Ticket *ticket = unpaidIn(customer.tickets, order); ticket && kind == OrderKind::Ticket)
        return ticket->price;
    return {};
}

Objection checkTrade(World &world, const Trade &trade)
{
    for (const auto &[order, amount] : trade.debts) {
        // An empty optional differs from every amount, so an order that isn't owed ends up here
        // too and gets words of its own.
        if (const auto owed = owedFor(*world.findCustomer(trade.customer), trade.kind, order); owed != amount)
            return owed ? WrongAmountWords : "该订单无需支付";
    }
    return {};
}

Trade &openTrade(World &world, Trade trade)
{
    trade.number = randomText();
    return world.trades[trade.number] = trade;
}

Trade *findTrade(World &world, const QString &number)
{
    const auto found = world.trades.find(number);
    return found == world.trades.end() ? nullptr : &found->second;
}

Objection payTrade(World &world, Trade &trade)
{
    // Repeated news counts as a success but pays nothing again.
    if (trade.isPaid)
        return {};
    // Every debt is checked before the first is paid, so one wrong amount leaves them all unpaid.
    if (const Objection objection = checkTrade(world, trade); !objection.isNull())
        return objection;
    Customer &customer = *world.findCustomer(trade.customer);
    for (const auto &[order, amount] : trade.debts) {
        if (trade.kind == OrderKind::Goods)
            payOrder(world, customer, order, amount);
        else if (TopUp *topUp = unpaidIn(customer.topUps, order))
            topUp->paid = world.now();
        else if (Ticket *ticket = unpaidIn(customer.tickets, order))
            ticket->paid = world.now();
    }
    trade.isPaid = true;
    return {};
}

}
