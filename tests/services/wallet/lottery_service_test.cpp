/*
 * Checks the lottery requests, above all how a partner's bet, itself a query string, is joined to
 * our own parameters. The bet goes at the tail, with values encoded afresh and clashing names
 * removed.
 */
#include "services/wallet/lottery_service.h"

#include "services/wire_test.h"

TEST_F(WireTest, lotteryRequests)
{
    VLLotteryService lottery;
    // Twenty different letters, so any two fields swapped on the way to the request would show.
    const LotterySubmitOrder whole { "a", "b", "c", "d", "e", "f", "g", "h", "i", "j", "k", "l", "m", "n", "o", "p",
        "q", "r", "s", "t" };
    // clang-format off
    expectSent({
        { [&] { lottery.getlotteryhtml5({}); }, "lottery_redirect_to_html5" },
        { [&] { lottery.getLotteryuserStatus({}); }, "lottery_get_user_status | port 8283" },
        { [&] { lottery.getLotteryDetail("7", {}); }, "lottery_get_order_detail&order_id=7 | port 8283" },
        { [&] { lottery.getLotteryOrderList(2, 10, {}); }, "lottery_get_order_list&page=2&pagesize=10" },
        { [&] { lottery.getLotterySubmitOrder({}, whole, {}); },
            "lottery_submit_order&cust_name=a&user_new=b&id_card=c&win_tel=d&email=e&cust_credit_used=f&lotid=g"
            "&clisolutionMoney=h&hidOwnerBuy=i&hidPublicDegree=j&MultiNum=k&hidBuyType=l&hidAgreement=m"
            "&hidBuyPercent=n&playid=o&LotteryNo=p&WagerStore=q&sign=r&hidAppend=s&showmessage=t | port 8283" },
    });
    // clang-format on
}

TEST_F(WireTest, thePartnersBetReplacesNothingOfOurOwn)
{
    VLLotteryService lottery;
    // Only user_new and playid are set in the order; the rows vary the bet and state what is left
    // of it.
    const auto row = [&](const QString &bet, const QString &tail) {
        const LotterySubmitOrder order { .user_new = "0", .playid = "1" };
        return Sent { [=, &lottery] { lottery.getLotterySubmitOrder(bet, order, {}); },
            "lottery_submit_order&user_new=0&playid=1 | tail " + tail + " | port 8283" };
    };
    // Values are decoded once and encoded again: %26action=x stays inside WagerStore as
    // %26action%3Dx. Our names are dropped in any case, even cust_name, which this order leaves
    // unset, and so are spellings that PHP would read as ours, such as token.id or action[].
    expectSent({
        row("lotid=5&WagerStore=01,02%7C03&sign=YQ==&hidAppend=",
            "lotid=5&WagerStore=01,02%7C03&sign=YQ%3D%3D&hidAppend="),
        row("WagerStore=1+2%2B3 #4%26action=x", "WagerStore=1%202%2B3%20%234%26action%3Dx"),
        row("action=logout_user&token_id=x&udid=y&lotid=5&playid=2&user_new=1", "lotid=5"),
        row("cust_name=thief&win_tel=1&ID_CARD=2&lotid=5", "lotid=5"),
        row("%61ction=x&token.id=x&action[]=x& action=x&=x&&lotid=5", "lotid=5"),
    });
}
