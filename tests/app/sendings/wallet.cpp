/*
 * Lists what is sent about money, coupons, prizes, bets and posts. Where a sending names its
 * thing, a second set of steps sends another card, number, bet or topic, starting from the screen
 * that the first one left behind. Steps made from a parameter capture it by value, since they run
 * after this function has returned.
 */
#include "app/sendings/sent_things.h"
#include "features/shake/hand_panel.h"
#include "shell/screens.h"
#include "ui/web/web_page.h"

QList<Sent> SentThings::inTheWallet()
{
    const auto fillCard = [] {
        open("active_money://");
        typeInto("请输入礼品卡卡号", "6100300001");
        typeInto("请输入礼品卡密码(没有密码可不填写)", "135790");
    };
    // Adds to the number that the field already shows, which makes it another card. Both
    // activation rows use it, so both screens must show the number as text.
    const auto activateSecondCard = [] {
        tap("6100300001");
        type("2");
        tap("激活");
    };
    // The newline leads from the number to the password.
    const auto fillOlderCard = [] {
        constexpr QPointF NumberField(160, 144);
        show("older-activation");
        tapAt(NumberField);
        type("6100300001\n135790");
    };
    const auto exchange = [] {
        tapPicture("exchangeNow");
        tap("兑换");
    };
    const auto exchangeOther = [exchange] {
        open("local_coupon://apply_id=517");
        waitForReplies();
        exchange();
    };
    // Goes as far as the confirmation and leaves "立即支付" to the send step. ASSERT_TRUE returns from
    // the lambda only, which is why the lambda may not return a value.
    const auto fillTopUp = [](const QString &number) {
        return [number] {
            push(screens().topUpAgain(number));
            waitForReplies();
            tap("下一步");
            ASSERT_TRUE(comesToRead("确认充值信息"));
        };
    };
    const auto topUpOther = [fillTopUp] {
        fillTopUp("13900000002")();
        tap("立即支付");
    };
    // Reopens nothing itself, so the shaking screen must already be there.
    const auto shake = [] {
        tap(*findView<HandPanel>());
        skipTime(0.5);
    };
    const auto drawCoupon = [shake] {
        open("shake://");
        waitForReplies();
        shake();
        ASSERT_TRUE(comesToRead("立即领取"));
    };
    // drawCoupon has taken the first prize, and coupons are three prizes apart, so the third draw
    // here, the fourth in all, can be claimed. The replies are awaited in each round, so that no
    // draw overlaps the next.
    const auto drawSecondCoupon = [shake] {
        constexpr int PrizesFromCouponToCoupon = 3;
        for (int prize = 0; prize < PrizesFromCouponToCoupon; ++prize) {
            open("shake://");
            waitForReplies();
            shake();
            waitForReplies();
        }
        tap("立即领取");
    };
    // Waits for the page's text, because betOn runs a script within that page.
    const auto openBetting = [] {
        show("betting");
        ASSERT_TRUE(comesToRead("红球，选 6 个"));
    };
    const auto betOn = [](const QString &bet) {
        return [bet] { findView<ui::WebPage>()->run("location.href = 'velora://" + bet + "'"); };
    };
    const auto writePost = [](const QString &topic) {
        return [topic] {
            open("sns_publish://type=1&topic_id=" + topic);
            tap("文字");
            typeInto("请输入文字...", "新锅");
        };
    };
    // The form for topic 84 is still open and has to be cancelled before the one for 85 is opened.
    const auto postElsewhere = [writePost] {
        tap("取消");
        writePost("85")();
        tap("发送");
    };

    return {
        { "CPActivateViewController", "activate_coupon_vlmoney", fillCard, tapping({ "激活" }), "激活成功",
            activateSecondCard, "激活失败" },
        { "ActivateCouponsViewController", "activate_coupon_vlmoney", fillOlderCard, tapping({ "激活" }), "激活成功",
            activateSecondCard },
        { "GiftItemViewController", "yb_exchange", opening("local_coupon://apply_id=516"), exchange,
            "兑换成功，请在结算中使用", exchangeOther },
        { "ConfirmChargeController", "recharge_make_order", fillTopUp("13812345678"), tapping({ "立即支付" }), nullptr,
            topUpOther },
        { "SignOn", "do_signon", [] { show("sign-on-folders"); }, tapping({ "今日签到 +5" }), "明日签到 +6",
            Sent::Harmless },
        { "VLShakeViewController", "waggle_draw", opening("shake://"), shake, "立即领取", Sent::Harmless },
        { "VLShakeViewController", "waggle_bind_coupon", drawCoupon, tapping({ "立即领取" }), "领取成功",
            drawSecondCoupon },
        { "LottertichketViewController", "lottery_submit_order", openBetting, betOn("lotid=5"), "投注成功",
            betOn("lotid=6") },
        { "IWantTextInputViewController", "iwant_add_original", writePost("84"), tapping({ "发送" }), nullptr,
            postElsewhere },
    };
}
