/*
 * Sends the lottery requests and reads their replies; a submitted order is merged from the
 * client's own fields and the query of the partner's page. The client's fields go first as
 * parameters, and foreignParams() gets both sides to work out the tail. The list of orders is
 * assembled into records, while the other replies reach the caller as a plain VLModel.
 */
#include "services/wallet/lottery_service.h"

// For the user's status, submitting and the order's detail. The redirect and the order list name
// no port.
static constexpr int LotteryPort = 8283;

static VLLotteryOrderInfo assembleTicketList(const Value &reply)
{
    VLLotteryOrderInfo orders;
    orders.lotteryOrderList = recordsFrom<VLLotteryOrderItem>(reply["order_list"]);
    orders.total = reply["pageinfo"]["total"].text();
    return orders;
}

// Null fields stay in, unlike in betOf(). With `user_new` alone there are still four entries, so
// foreignParams() also learns the names "cust_name", "id_card" and "win_tel".
static Params buyerOf(const LotterySubmitOrder &order)
{
    return { { "cust_name", order.cust_name }, { "user_new", order.user_new }, { "id_card", order.id_card },
        { "win_tel", order.win_tel } };
}

static Params betOf(const LotterySubmitOrder &order)
{
    Params bet { { "email", order.email }, { "cust_credit_used", order.cust_credit_used }, { "lotid", order.lotid },
        { "clisolutionMoney", order.clisolutionMoney }, { "hidOwnerBuy", order.hidOwnerBuy },
        { "hidPublicDegree", order.hidPublicDegree }, { "MultiNum", order.MultiNum },
        { "hidBuyType", order.hidBuyType }, { "hidAgreement", order.hidAgreement },
        { "hidBuyPercent", order.hidBuyPercent }, { "playid", order.playid }, { "LotteryNo", order.LotteryNo },
        { "WagerStore", order.WagerStore }, { "sign", order.sign }, { "hidAppend", order.hidAppend },
        { "showmessage", order.showmessage } };
    // A null field must lose its name here, too, or it would count as the client's own and keep
    // the partner's value out. If just `lotid` is set, one entry is left and the page can supply
    // the others.
    bet.removeIf([](const Param &param) { return param.value.isNull(); });
    return bet;
}

void VLLotteryService::getlotteryhtml5(Action<const VLModel &> done)
{
    asynRead({ "lottery_redirect_to_html5" }, done);
}

void VLLotteryService::getLotteryuserStatus(Action<const VLModel &> done)
{
    asynRead({ .action = "lottery_get_user_status", .port = LotteryPort }, done);
}

void VLLotteryService::getLotterySubmitOrder(
    const QString &bet, const LotterySubmitOrder &order, Action<const VLModel &> done)
{
    // The partner may fill what the bet leaves open, but never say who gets the prize.
    const Params own = buyerOf(order) + betOf(order);
    asynGet({ .action = "lottery_submit_order", .params = own, .tail = foreignParams(bet, own), .port = LotteryPort },
        done);
}

void VLLotteryService::getLotteryDetail(const QString &orderId, Action<const VLModel &> done)
{
    const Params params { { "order_id", orderId } };
    asynRead({ .action = "lottery_get_order_detail", .params = params, .port = LotteryPort }, done);
}

void VLLotteryService::getLotteryOrderList(int page, int pageSize, Action<const VLLotteryOrderInfo &> done)
{
    asynRead({ "lottery_get_order_list", { { "page", page }, { "pagesize", pageSize } } }, done, assembleTicketList);
}
