/*
 * Opens a trade for the orders a customer wants to pay, and later settles it from the result that
 * the wallet hands back. One action serves both steps: begin checks the debts and returns a
 * payment address carrying the trade's number, and verify finds that trade again and pays it. What
 * links the two calls is the trade kept in the world, not the session.
 */
#include "sampleshop/actions/action.h"
#include "sampleshop/json.h"
#include "sampleshop/state/world.h"

#include <QRegularExpression>

// Where a payment begins, and where a wallet's result is judged.

namespace sampleshop {

// "1001,12.50;1002,3.00"
static QList<Debt> debtsIn(const Call &call)
{
    // Splits at the first comma and turns yuan into fen: "1001,12.50" becomes order 1001 with 1250
    // fen.
    QList<Debt> debts;
    for (const QString &item : call.text("order_info").split(';'))
        debts.append({ item.section(',', 0, 0).toLongLong(), fenOf(item.section(',', 1).toDouble()) });
    return debts;
}

static Reply begin(World &world, const Call &call)
{
    const Customer *customer = world.caller(call);
    if (!customer)
        return Reply::error(Code::LoginNeeded, "请先登录");
    // Has to match before debtsIn converts anything. (?1) repeats the first group for further
    // items, at most 18 digits keep the order number within 64 bits, and \z rules out a trailing
    // line break.
    static const QRegularExpression debts(R"(^(\d{1,18},\d{1,12}(\.\d+)?)(;(?1))*\z)");
    if (!call.text("order_info").contains(debts))
        return Reply::complain("订单信息有误");
    // The number stays empty here; the address below takes it from the trade that openTrade
    // returns.
    const Trade trade { {}, customer->id, OrderKind(call.number("order_type")), debtsIn(call) };
    if (const Objection objection = checkTrade(world, trade); !objection.isNull())
        return objection == WrongAmountWords ? Reply::complain(objection) : Reply::refuse(objection);
    return Reply::ok({ { "pay_url", call.root() + "/m/pay.php?trade=" + openTrade(world, trade).number } });
}

// Needs no login: the session may have ended while the customer was in the wallet.
static Reply verify(World &world, const Call &call)
{
    // The first group is the whole result text, the second just the trade number. The number finds
    // the trade, then the whole text must equal what that trade expects.
    static const QRegularExpression paid(R"(^resultStatus=\{9000\};memo=\{.*\};result=\{(out_trade_no=(\w+)&.*)\}\z)");
    const QRegularExpressionMatch result = paid.match(call.text("sign_data"));
    Trade *const trade = findTrade(world, result.captured(2));
    if (!trade || result.captured(1) != trade->walletResult())
        return Reply::refuse("支付结果验证失败");
    // Optional in this step, but if sent, the same debts must come in the same order, because
    // lists compare item by item.
    if (call.has("order_info") && debtsIn(call) != trade->debts)
        return Reply::refuse("支付结果与订单不符");
    return Reply::okUnless(payTrade(world, *trade));
}

static Reply answer(World &world, const Call &call)
{
    // Any "op" other than "verify" begins a payment.
    return call.text("op") == "verify" ? verify(world, call) : begin(world, call);
}

static Parameter inBody(const QString &name, Kind kind = Kind::Text)
{
    return optional(name, kind, Place::Body);
}

static const Area paying {
    { "paycenter", Method::Post,
        { inBody("order_info"), inBody("order_type", Kind::Number), inBody("shop_id", Kind::Id), inBody("op"),
            inBody("type"), inBody("pay_id", Kind::Number), inBody("sign_data") },
        Login::Optional, answer, Signature::Needed, { Path::Paycenter } },
};

}
