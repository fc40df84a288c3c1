#pragma once

#include "sampleshop/state/wallet/wallet.h"

#include <QList>
#include <optional>

namespace sampleshop {

class Call;
class World;
struct Customer;

struct LotteryGame {
    // So many different numbers from `lowest` to `highest` are chosen.
    struct Zone {
        QString name;
        int count = 0;
        int lowest = 0;
        int highest = 0;
        bool isBlue = false;
    };

    Id id = 0;
    QString name;
    QList<Zone> zones;
    QString lastDraw; // Written like a bet: "01 02 03 | 04".
};

// Of the current year. The open one is never drawn.
QString drawnPeriod(Time now); // "2014148"
QString openPeriod(Time now);
bool isDrawn(const Ticket &ticket);

const QList<LotteryGame> &lotteryGames();
const LotteryGame *findLotteryGame(Id id);

// Of "lotid", "MultiNum", "LotteryNo" and "WagerStore". Nothing if they make no bet.
std::optional<Ticket> ticketFor(World &world, const Call &call);
QString drawStatusOf(const Ticket &ticket);

// The partner's pages know a device by a name of their own, and never learn its id or a token.
QString lotteryVisitorOf(const QString &udid);
Customer *customerVisiting(World &world, const QString &visitor); // Null for a guest.

}
