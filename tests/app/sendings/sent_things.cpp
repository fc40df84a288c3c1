#include "app/sendings/sent_things.h"

#include "features/product/header/collect_button.h"
#include "sampleshop/state/account/customer.h"
#include "shell/screens.h"

using Steps = Sent::Steps;

static Steps opening(const QString &link)
{
    return [link](SendingTest &test) {
        test.open(link);
        test.waitForReplies();
    };
}

static Steps tapping(const QStringList &texts)
{
    return [texts](SendingTest &test) {
        for (const QString &text : texts)
            test.tap(text);
    };
}

static Steps inOrder(const Steps &first, const Steps &then)
{
    return [=](SendingTest &test) {
        first(test);
        then(test);
    };
}

QList<Sent> sentThings()
{
    const auto tapExchange = [](SendingTest &test) {
        test.tapPicture("exchangeNow");
        test.tap("兑换");
    };
    const auto tapHeart = [](SendingTest &test) { test.tap(*test.findView<CollectButton>()); };
    const auto fillCard = [](SendingTest &test) {
        test.open("active_money://");
        test.typeInto("请输入礼品卡卡号", "6100300001");
        test.typeInto("请输入礼品卡密码(没有密码可不填写)", "135790");
    };
    const auto writeFeedback = [](SendingTest &test) {
        test.open("feedback://");
        test.typeInto("请写下您的意见或建议", "打不开");
    };
    const auto fillTopUp = [](SendingTest &test) {
        test.push(screens().topUpAgain("13812345678"));
        test.waitForReplies();
        test.tap("下一步");
        ASSERT_TRUE(test.comesToRead("确认充值信息"));
    };
    const auto showCart = [](SendingTest &test) {
        test.shop.fillCart("lin", { { 1043 } });
        test.selectTab(Tab::Cart);
    };

    return {
        { "wish", "add_wishlist", opening("product://pid=1043"), tapHeart, Sent::Harmless },
        { "addition", "add_cart", opening("product://pid=1043"), tapping({ "加入购物车" }) },
        { "buyingAtOnce", "one_click_buying", opening("product://pid=1043"), tapping({ "立即购买" }), Sent::Harmless },
        { "checkout", "cart_uncheck_items", showCart, tapping({ "去结算(1)" }), Sent::Harmless },

        { "cancellation", "cancel_order", opening("order://id=8021457736"), tapping({ "取消订单", "取消订单" }),
            Sent::Harmless },
        { "address", "modify_address", inOrder(opening("address://"), tapping({ "林小满 13812345678" })),
            tapping({ "保存" }), Sent::Harmless, "修改地址失败:系统繁忙" },
        { "feedback", "add_feedback", writeFeedback, tapping({ "提交" }) },

        { "card", "activate_coupon_vlmoney", fillCard, tapping({ "激活" }), Sent::Costly, "激活失败" },
        { "exchange", "yb_exchange", opening("local_coupon://apply_id=516"), tapExchange },
        { "topUp", "recharge_make_order", fillTopUp, tapping({ "立即支付" }) },
    };
}
