/*
 * Gives payment tests a logged-in customer with one unpaid order and the steps to pay it, from
 * opening the pay page to faking the answer of an app. The order lives in the shop's world, and
 * package(), owed() and isPaid() read the newest one afresh at each call. SetUp() launches
 * nothing, so a test calls launch() before it opens a screen. After useSilentApps() a test goes by
 * handOver() and sends the answer itself; goToApp() and leaveAppBy() need the apps that are shown
 * as pages.
 */
#pragma once

#include "base/configuration.h"
#include "base/files.h"
#include "base/text.h"
#include "base/user_defaults.h"
#include "device/stand_ins.h"
#include "features/checkout/pay_center_view_controller.h"
#include "sampleshop/state/world.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"
#include "ui/web/web_page.h"

#include <QFile>

inline constexpr auto WalletSender = "com.alipay.iphoneclient";
inline constexpr auto WeChatSaysPaid = "velora://wechat/pay?errCode=0";

inline QString walletSaysPaid(const QString &result)
{
    const Value memo = Value::dictionary({ { "ResultStatus", "9000" }, { "memo", "" }, { "result", result } });
    return "velora://safepay/?" + escapeValue(Value::dictionary({ { "memo", memo } }).json());
}

// The customer has one unpaid order.
class PayingTest : public UnlaunchedShopTest {
protected:
    void SetUp() override
    {
        UnlaunchedShopTest::SetUp();
        logIn("lin");
        order({ 104201, 2 });
    }

    // Moves package(), owed() and isPaid() on to the new order, so keep the return value if an
    // earlier order still matters.
    OrderAmount order(const sampleshop::CartLine &line)
    {
        shop.fillCart("lin", { line });
        // ASSERT_EQ needs a function that returns void, which the lambda is and order() is not.
        shop.withWorld(
            [](sampleshop::World &world) { ASSERT_EQ(placeOrder(world, *world.findCustomer("lin")), QString()); });
        return owed();
    }

    sampleshop::Package package() const { return shop.orders("lin").last().packages.first(); }
    OrderAmount owed() const { return { sampleshop::idText(package().id), sampleshop::yuanText(package().payable()) }; }
    bool isPaid() const { return package().state != sampleshop::OrderState::Unpaid; }
    static bool showsPayCentre() { return dynamic_cast<PayCenterViewController *>(VLUIUtils::topScreen()); }

    void openPayCentre()
    {
        open("paycenter://" + sampleshop::idText(package().id) + ',' + sampleshop::yuanText(package().payable()));
    }
    static void openPayCentre(const QList<OrderAmount> &orders, PayOrderType type = PayOrderType::Goods)
    {
        push(make<PayCenterViewController>(orders, type));
    }
    static qsizetype screenCount() { return VLUIUtils::selectedTab()->screens().size(); }

    // From then on the apps are opened, and answer only when the test does.
    static void useSilentApps()
    {
        device::StandIns::install("alipay");
        device::StandIns::install("weixin");
        Configuration::overlay(Value::fromJson(R"({ "device": { "web_apps": null } })"));
    }

    static void handOver(const QString &way)
    {
        // Counted first, so that an earlier hand-over cannot satisfy the wait.
        const qsizetype before = device::StandIns::record().size();
        tapInPage(way);
        tapInPage("立即支付");
        ASSERT_TRUE(eventually([&] { return device::StandIns::record().size() > before; }));
    }

    // The wallet's result for what was last handed to it.
    QString lastWalletResult()
    {
        // Takes the trade number out of the link: from a=1&out_trade_no=82&b=2 the first section()
        // leaves 82&b=2 and the second 82. The record must hold a wallet link, and the shop must
        // know the trade.
        const QString link = unescape(device::StandIns::record().filter("alipay://").last());
        QString result;
        shop.withWorld([&](sampleshop::World &world) {
            result = findTrade(world, link.section("out_trade_no=", 1).section('&', 0, 0))->walletResult();
        });
        return result;
    }

    sampleshop::Fault onCheck() { return shop.on("paycenter").where("op", "verify"); }
    sampleshop::Fault onQuestion() { return shop.on("paycenter").where("op", ""); } // For the pay page.
    QList<sampleshop::Request> checks() const
    {
        QList<sampleshop::Request> requests = sent("paycenter");
        // Keeps requests with any op, while onCheck() matches verify alone.
        requests.removeIf([](const sampleshop::Request &each) { return !each.has("op"); });
        return requests;
    }

    // The page's own way needs no new page. Others post the form itself.
    static void payAtOnceByForm()
    {
        ASSERT_TRUE(comesToRead("还需支付"));
        findView<ui::WebPage>()->run(R"js(
            const form = document.querySelector('form');
            form.method = 'post';
            form.querySelector('[name=app][value=""]').checked = true;
            form.submit();
        )js");
    }

    static void goToApp(const QString &way)
    {
        tapInPage(way);
        tapInPage("立即支付");
        ASSERT_TRUE(comesToRead("确认付款"));
    }

    static void leaveAppBy(const QString &button)
    {
        tapInPage(button);
        ASSERT_TRUE(ceasesToRead("确认付款"));
    }

    QString walletResult()
    {
        QString result;
        // The first trade of the world, whichever was handed over last; with several trades use
        // lastWalletResult().
        shop.withWorld([&](sampleshop::World &world) { result = world.trades.begin()->second.walletResult(); });
        return result;
    }

    // What a client that is killed now would find at its next start, and nothing else.
    static void forgetAllButTheDisk()
    {
        QFile file(Files::documents() + "/user_defaults.json");
        ASSERT_TRUE(file.open(QIODevice::ReadOnly));
        const Value onDisk = Value::fromJson(file.readAll());
        // Both keys are overwritten from the file, so a hand-off or answer that was never written
        // out is lost here, as it would be by a kill.
        for (const char *key : { "payment hand-offs", "unjudged wallet answers" })
            UserDefaults::set(key, onDisk[key]);
        VLUIUtils::tabBarSelectIndex(Tab::Home, VLUIUtils::Stack::PopToRoot);
    }
};
