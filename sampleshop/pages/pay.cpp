#include "sampleshop/json.h"
#include "sampleshop/pages/page.h"
#include "sampleshop/routes.h"
#include "sampleshop/state/guarded_world.h"

// The pay page, the orders that it hands to the payment apps, and the payment that needs no app.

namespace sampleshop {

static constexpr char NoSuchTrade[] = "这笔支付已过期，请从订单重新支付";

static Html paidView(const Trade &trade)
{
    return Html::from("pay/paid", { { "total", yuanText(trade.total()) } });
}

static Reply payPage(const Visit &visit)
{
    return visit.world.with([&](World &world) {
        const Trade *trade = findTrade(world, visit.request.value("trade"));
        if (!trade)
            return pageReply({ "支付中心", Html::from("pay/expired", { { "words", QString(NoSuchTrade) } }) });
        if (trade->isPaid)
            return pageReply({ "支付中心", livePart(paidView(*trade)) });
        QStringList orders;
        for (const Debt &debt : trade->debts)
            orders.append(idText(debt.order));
        const Html ways = Html::from("pay/ways",
            { { "trade", trade->number }, { "total", yuanText(trade->total()) }, { "orders", orders.join("、") } });
        return pageReply({ "支付中心", livePart(ways) });
    });
}

static Reply appOrder(const Visit &visit)
{
    return visit.world.with([&request = visit.request](World &world) {
        const Trade *trade = findTrade(world, request.value("trade"));
        if (const Objection objection = trade ? checkTrade(world, *trade) : NoSuchTrade; !objection.isNull())
            return Reply::refuse(objection);
        if (request.value("pay_id") == "79")
            return Reply::ok({ { "alipay_request", trade->walletOrder() } });
        if (request.value("pay_id") != "82")
            return Reply::complain("不支持该支付方式");
        return Reply::ok({ { "weixin_pay_request_result",
            { { "partner", 1900000109 }, { "trade_token", trade->number },
                { "tenpay_sign", trade->weChatSign() } } } });
    });
}

// The client takes the link to an app's order, and opens that app. Without an app this pays at once.
static Reply payInChosenWay(const Visit &visit)
{
    return visit.world.with([&request = visit.request](World &world) {
        Trade *const trade = findTrade(world, request.value("trade"));
        // An app that was left while it paid has told only the shop.
        const QString app = trade && trade->isPaid ? "" : request.value("app");
        const Objection objection = !trade ? NoSuchTrade
            : app.isEmpty()                ? payTrade(world, *trade)
                                           : checkTrade(world, *trade);
        if (!objection.isNull())
            return Reply::refuse(objection);
        if (!app.isEmpty())
            return Reply::ok({ { "link", "pay_request.php?type=sdk&pay_id=" + app + "&trade=" + trade->number } });
        return Reply::ok({ { "html", paidView(*trade).markup() } });
    });
}

static const Route page("/m/pay.php", payPage, { required("trade") });
static const Route order(
    "/m/pay_request.php", appOrder, { required("type"), required("pay_id", Kind::Number), required("trade") });
static const Route way("/m/pay_way.php", payInChosenWay, inForm({ required("trade"), optional("app", Kind::Number) }));

}
