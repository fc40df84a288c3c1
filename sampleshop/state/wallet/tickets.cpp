/*
 * Offers a fixed set of lottery games, makes tickets for them and tells how a ticket has fared.
 * The issues are constants and only the year follows the clock, so a ticket's state can be read
 * from the end of its period. The partner's pages get a hash in place of the device's id.
 */
#include "sampleshop/state/wallet/tickets.h"

#include "sampleshop/state/world.h"

#include <QCryptographicHash>

namespace sampleshop {

constexpr char DrawnIssue[] = "148";
constexpr char OpenIssue[] = "149";

QString drawnPeriod(Time now)
{
    return dateText(now).left(4) + DrawnIssue;
}

QString openPeriod(Time now)
{
    return dateText(now).left(4) + OpenIssue;
}

bool isDrawn(const Ticket &ticket)
{
    return ticket.period.endsWith(DrawnIssue);
}

const QList<LotteryGame> &lotteryGames()
{
    // The zones stand in the same order as the parts of the last draw between the bars.
    static const QList<LotteryGame> games {
        { 5, "双色球", { { "红球", 6, 1, 33 }, { "蓝球", 1, 1, 16, true } }, "03 08 15 21 26 31 | 09" },
        { 6, "福彩 3D", { { "百位", 1, 0, 9 }, { "十位", 1, 0, 9 }, { "个位", 1, 0, 9 } }, "7 | 2 | 5" },
        { 39, "大乐透", { { "前区", 5, 1, 35 }, { "后区", 2, 1, 12, true } }, "04 11 19 27 33 | 02 10" },
    };
    return games;
}

const LotteryGame *findLotteryGame(Id id)
{
    const auto game = std::ranges::find(lotteryGames(), id, &LotteryGame::id);
    return game == lotteryGames().end() ? nullptr : &*game;
}

std::optional<Ticket> ticketFor(World &world, const Call &call)
{
    constexpr Fen Stake = 200;
    constexpr int MostMultiple = 99;
    const int multiple = call.number("MultiNum", 1);
    // Checked before newId() is called, so a refused bet uses up no id.
    if (!findLotteryGame(call.id("lotid")) || multiple < 1 || multiple > MostMultiple)
        return {};
    // "LotteryNo" becomes the period and "WagerStore" the numbers. A multiple of 3 costs 3 * 200 =
    // 600 fen.
    return Ticket { world.newId(), world.now(), call.id("lotid"), call.text("LotteryNo"), call.text("WagerStore"),
        multiple, multiple * Stake };
}

QString drawStatusOf(const Ticket &ticket)
{
    // A prize decides first, whatever the period says.
    return ticket.prize ? "已中奖" : isDrawn(ticket) ? "未中奖" : "未开奖";
}

QString lotteryVisitorOf(const QString &udid)
{
    return QCryptographicHash::hash("lottery," + udid.toUtf8(), QCryptographicHash::Sha256).toHex().left(16);
}

Customer *customerVisiting(World &world, const QString &visitor)
{
    // A hash can't be turned back into an id, so each known device is hashed and compared.
    for (const auto &[udid, device] : world.devices) {
        if (lotteryVisitorOf(udid) == visitor)
            return world.findCustomer(device.customer);
    }
    return nullptr;
}

}
