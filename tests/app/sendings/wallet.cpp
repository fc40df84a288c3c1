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
    const auto fillTopUp = [] {
        push(screens().topUpAgain("13812345678"));
        waitForReplies();
        tap("下一步");
        ASSERT_TRUE(comesToRead("确认充值信息"));
    };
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
    const auto openBetting = [] {
        show("betting");
        ASSERT_TRUE(comesToRead("红球，选 6 个"));
    };
    const auto bet = [] { findView<ui::WebPage>()->run("location.href = 'velora://lotid=5'"); };
    const auto writePost = [] {
        open("sns_publish://type=1&topic_id=84");
        tap("文字");
        typeInto("请输入文字...", "新锅");
    };

    return {
        { "CPActivateViewController", "activate_coupon_vlmoney", fillCard, tapping({ "激活" }), "激活成功",
            Sent::Costly, "激活失败" },
        { "ActivateCouponsViewController", "activate_coupon_vlmoney", fillOlderCard, tapping({ "激活" }), "激活成功" },
        { "GiftItemViewController", "yb_exchange", opening("local_coupon://apply_id=516"), exchange,
            "兑换成功，请在结算中使用" },
        { "ConfirmChargeController", "recharge_make_order", fillTopUp, tapping({ "立即支付" }) },
        { "SignOn", "do_signon", [] { show("sign-on-folders"); }, tapping({ "今日签到 +5" }), "明日签到 +6",
            Sent::Harmless },
        { "VLShakeViewController", "waggle_draw", opening("shake://"), shake, "立即领取", Sent::Harmless },
        { "VLShakeViewController", "waggle_bind_coupon", drawCoupon, tapping({ "立即领取" }), "领取成功" },
        { "LottertichketViewController", "lottery_submit_order", openBetting, bet, "投注成功" },
        { "IWantTextInputViewController", "iwant_add_original", writePost, tapping({ "发送" }) },
    };
}
