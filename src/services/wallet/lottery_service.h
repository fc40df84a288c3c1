#pragma once

#include "core/request/old_service.h"

struct VLLotteryOrderItem {
    TEXT_FIELDS(order_id, order_creation_date, lottery_class_name, lottery_period, lottery_open_status,
        order_status_code, order_status_name, order_total, cust_name, lottery_class_id, id_card, win_mobile, win_amount,
        MultiNum, lottery_details, win_lottery_num)
};

struct VLLotteryOrderInfo : VLModel {
    Records<VLLotteryOrderItem> lotteryOrderList;
    QString total;
};

// The order of a ticket. What is null isn't sent.
struct LotterySubmitOrder {
    // Who claims a prize. A known buyer has `user_new` alone.
    QString cust_name, user_new, id_card, win_tel;

    // The bet. As a rule it comes from the partner's page instead.
    QString email, cust_credit_used, lotid, clisolutionMoney, hidOwnerBuy, hidPublicDegree, MultiNum, hidBuyType,
        hidAgreement, hidBuyPercent, playid, LotteryNo, WagerStore, sign, hidAppend, showmessage;
};

// Lottery tickets, which a partner sells on web pages. Plain replies are read through `dictOriginalData`.
class VLLotteryService : public VLOldService {
public:
    void getlotteryhtml5(Action<const VLModel &> done); // "lottery_partner", "lottery_partner_order_list"
    void getLotteryuserStatus(Action<const VLModel &> done); // "is_new_lottery_buyer"

    // The bet is the query that the partner's page has handed over, as it came. The reply has "order_id".
    void getLotterySubmitOrder(const QString &bet, const LotterySubmitOrder &order, Action<const VLModel &> done);

    void getLotteryDetail(const QString &orderId, Action<const VLModel &> done); // "order_detail"
    void getLotteryOrderList(int page, int pageSize, Action<const VLLotteryOrderInfo &> done);
};
