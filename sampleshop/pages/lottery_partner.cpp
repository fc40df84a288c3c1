#include "sampleshop/json.h"
#include "sampleshop/pages/page.h"
#include "sampleshop/routes.h"
#include "sampleshop/state/guarded_world.h"
#include "sampleshop/state/wallet/tickets.h"

// The lottery partner's site, and the shop's own page about a game. The page for choosing numbers serves twice: with a
// "visitor" the partner sells the ticket itself, and without one it hands the bet to the client.

namespace sampleshop {

static Reply partnerReply(const QString &title, const Html &body, const QString &backLink)
{
    return pageReply({ title, Html::from("lottery/style") += body, backLink });
}

static const LotteryGame &gameOrUsual(Id id)
{
    const LotteryGame *const game = findLotteryGame(id);
    return game ? *game : lotteryGames().first();
}

static Html drawnBalls(const LotteryGame &game)
{
    Html balls;
    for (int index = 0; const LotteryGame::Zone &zone : game.zones) {
        for (const QString &number : game.lastDraw.section(" | ", index, index).split(' '))
            balls += Html::from(
                "lottery/ball", { { "colour", QString(zone.isBlue ? "blue" : "") }, { "number", number } });
        ++index;
    }
    return balls;
}

static Reply partnerHome(const Visit &visit)
{
    const QString visitor = visit.request.value("visitor");
    const QString period = drawnPeriod(visit.world.with([](World &world) { return world.now(); }));
    Html games;
    for (const LotteryGame &game : lotteryGames()) {
        games += Html::from("lottery/game",
            { { "id", idText(game.id) }, { "visitor", visitor }, { "name", game.name }, { "period", period },
                { "balls", drawnBalls(game) } });
    }
    return partnerReply(
        "好运彩", Html::from("lottery/home", { { "games", games }, { "visitor", visitor } }), "back://");
}

static Html partnerTickets(const Customer &customer, const QString &visitor)
{
    Html tickets;
    for (const Ticket &ticket : customer.tickets) {
        const QString state = ticket.prize ? QString("中奖 %1 元").arg(yuanText(ticket.prize))
            : ticket.paid                  ? drawStatusOf(ticket)
                                           : "等待到款";
        tickets += Html::from("lottery/ticket",
            { { "name", findLotteryGame(ticket.game)->name }, { "period", ticket.period }, { "state", state },
                { "numbers", QString(ticket.numbers).replace(';', '\n') },
                { "multiple", QString::number(ticket.multiple) }, { "price", yuanText(ticket.price) },
                { "placed", dateText(ticket.placed) } });
    }
    return customer.tickets.isEmpty() ? Html::from("lottery/empty", { { "visitor", visitor } }) : tickets;
}

static Reply partnerOrders(const Visit &visit)
{
    const QString visitor = visit.request.value("visitor");
    const QString backLink = visit.request.has("from") ? "home.html?visitor=" + visitor : "back://"; // To the client.
    return visit.world.with([&](World &world) {
        const Customer *const customer = customerVisiting(world, visitor);
        return partnerReply(
            "我的彩票", customer ? partnerTickets(*customer, visitor) : Html::from("lottery/guest"), backLink);
    });
}

static Html zoneChoices(const LotteryGame::Zone &zone)
{
    const int digits = QString::number(zone.highest).size();
    Html choices;
    for (int number = zone.lowest; number <= zone.highest; ++number)
        choices += Html::from("lottery/choice", { { "number", QString::number(number).rightJustified(digits, '0') } });
    return Html::from("lottery/zone",
        { { "name", zone.name }, { "count", QString::number(zone.count) },
            { "colour", QString(zone.isBlue ? "blue" : "") }, { "choices", choices } });
}

static Reply partnerBet(const Visit &visit)
{
    const Call call(visit.request);
    const LotteryGame &game = gameOrUsual(call.id("lotid"));
    const QString visitor = call.text("visitor");
    const QString period = openPeriod(visit.world.with([](World &world) { return world.now(); }));
    Html zones;
    for (const LotteryGame::Zone &zone : game.zones)
        zones += zoneChoices(zone);
    const Html form = Html::from("lottery/bet",
        { { "visitor", visitor }, { "id", idText(game.id) }, { "period", period }, { "zones", zones },
            { "confirm", QString(visitor.isEmpty() ? "立即投注" : "演示支付") } });
    if (visitor.isEmpty())
        return partnerReply(game.name, form, "velora://velora_index");
    return partnerReply(game.name, livePart(form, "visitor=" + visitor), "home.html?visitor=" + visitor);
}

static Reply partnerBuy(const Visit &visit)
{
    const Call call(visit.request);
    return visit.world.with([&](World &world) {
        Customer *const customer = customerVisiting(world, call.text("visitor"));
        if (!customer)
            return Reply::ok({ { "link", "login://" } });
        std::optional<Ticket> ticket = ticketFor(world, call);
        if (!ticket)
            return Reply::refuse("投注信息有误，请重新选号");
        ticket->paid = world.now();
        customer->tickets.prepend(*ticket);
        return Reply::ok({ { "link", "orders.html?from=bet&visitor=" + call.text("visitor") } });
    });
}

static Reply ticketRules(const Visit &visit)
{
    const LotteryGame &game = gameOrUsual(Call(visit.request).id("lottery_id"));
    QStringList rule;
    for (const LotteryGame::Zone &zone : game.zones)
        rule += zone.name + QString("从 %1 至 %2 中选 %3 个").arg(zone.lowest).arg(zone.highest).arg(zone.count);
    return pageReply(
        { game.name, Html::from("lottery/rules", { { "name", game.name }, { "rule", rule.join("，") } }) });
}

static const Route partnerRoutes[] = {
    { "/lottery/home.html", partnerHome, { optional("visitor") }, Site::Outside },
    { "/lottery/orders.html", partnerOrders, { optional("visitor"), optional("from") }, Site::Outside },
    { "/lottery/bet.html", partnerBet, { optional("visitor"), optional("lotid", Kind::Id) }, Site::Outside },
    { "/lottery/buy", partnerBuy,
        inForm({ required("visitor"), required("lotid", Kind::Id), required("LotteryNo"), required("WagerStore"),
            required("MultiNum") }),
        Site::Outside },
};

static const Route ticketPage(
    "/m/ticket.php", ticketRules, clientParameters() << optional("lottery_id") << optional("from"));

}
