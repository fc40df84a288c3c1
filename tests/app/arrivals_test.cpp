#include "app/outside_links.h"
#include "base/notices.h"
#include "device/stand_ins.h"
#include "sampleshop/state/logs.h"
#include "shell/app_notices.h"
#include "shell/screens.h"
#include "shell/we_chat.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"

#include <random>

using ArrivalTest = UnlaunchedShopTest;
using device::StandIns::sendLink;
using device::StandIns::sendPush;

static qsizetype depth()
{
    return VLUIUtils::selectedTab()->screens().size();
}

TEST(OutsideLink, isReadFromTheClientsOwnAddressOrTakenAsItIs)
{
    const struct {
        QString address, link, unionId;
    } cases[] = {
        { "velora://product//pid=123&unionid=abc", "product://pid=123", "abc" },
        { "velora://search%2F%2Fkey%3D%E4%B9%A6", "search://key=书", "" },
        { "velora://shop//id=5//x", "shop://id=5", "" },
        { "velora://product", "", "" },
        { "velora://%zz//x", "", "" },
        { "velora://", "", "" },
        { "https://a.example//b?c=%26&unionid=7", "https://a.example//b?c=%26", "7" },
    };
    for (const auto &[address, link, unionId] : cases) {
        EXPECT_EQ(OutsideLink::from(address).link, link);
        EXPECT_EQ(OutsideLink::from(address).unionId, unionId) << qPrintable(address);
    }
}

TEST_F(ArrivalTest, aPushThatStartsTheClientOpensItsScreen)
{
    launch({ .arrival = { .push = Value::fromJson(R"({"aps":{"alert":"看看","goto_page":"about://"}})") } });
    waitForReplies();
    EXPECT_EQ(depth(), 2);
    EXPECT_FALSE(reads("看看"));
}

TEST_F(ShopTest, noLinkOrPushOpensAnUnlinkedScreen)
{
    logIn("lin");
    for (const QString &name : ui::LifeCycle::unlinkedScreens()) {
        for (const QString &link : { name, name + "://", "show://" + name, "velora://show//" + name }) {
            open(link);
            sendLink(link, {});
        }
        sendPush(Value::dictionary({ { "screen", name } }));
        skipAnimations();
        EXPECT_EQ(depth(), 1) << qPrintable(name);
    }
    show("nothing-of-the-kind");
    EXPECT_TRUE(comesToRead("没有这个页面"));
}

TEST_F(ShopTest, aPushWaitsInABannerWhileTheCustomerShops)
{
    sendPush(Value::fromJson(R"({"goto_page":"about://","aps":{"alert":"您的包裹已发出","goto_page":"index://"}})"));
    EXPECT_TRUE(comesToRead("Velora网"));
    savePicture("push");
    EXPECT_EQ(depth(), 1);
    tap("您的包裹已发出");
    EXPECT_EQ(depth(), 2);
}

TEST_F(ShopTest, anOutsideLinkOpensOnTheHomeTabAndNamesItsChannel)
{
    open("about://");
    VLUIUtils::tabBarSelectIndex(Tab::Cart); // That screen hides the tab bar.
    sendLink("velora://nothing", "browser");
    EXPECT_EQ(Tab(VLTabBarController::current()->selected()), Tab::Cart);

    sendLink("velora://about//&unionid=abc", "browser");
    waitForReplies();
    EXPECT_EQ(Tab(VLTabBarController::current()->selected()), Tab::Home);
    EXPECT_EQ(depth(), 2);
    EXPECT_EQ(shop.logs().channels, QStringList { "abc" });

    sendLink("velora://pay_result//result=1", "browser");
    EXPECT_EQ(depth(), 1);
}

TEST_F(ShopTest, theChatAppsAnswerToAShareIsHandedOn)
{
    QList<qint64> heard;
    const auto listener = make<Object>();
    observe(AppNotice::weChatDidShare, { listener.get(), [&](const Value &code) { heard += code.integer(); } });

    sendLink("velora://wechat/share?errCode=-2", WeChat::Sender);
    sendLink("velora://wechat/share?errCode=", WeChat::Sender); // Must not read as 0, "done".
    sendLink("velora://wechat/share?errCode=0", "browser");
    EXPECT_EQ(heard, QList<qint64> { -2 });
}

TEST_F(ShopTest, noTextFromOutsideCrashesTheClient)
{
    const QStringList pieces { "velora://", "//", "://", "?", "&", "=", "%", "%00", "%E4", "\n", "..", "书",
        QString(QChar(0xd800)), "wechat/auth", "wechat/pay", "errCode=0", "code=", "&unionid=", "alipay_user_id=1",
        "auth_code=", "product", "back", "login", "addcart", "pid=", "99999999999999999999", QString(3000, 'x') };
    const QStringList senders { "", "browser", WeChat::Sender, "com.alipay.iphoneclient" };
    std::mt19937 dice(1);
    const auto anyText = [&] {
        QString text;
        for (int count = dice() % 7; count > 0; --count)
            text += pieces[dice() % pieces.size()];
        return text;
    };
    const auto anyValue = [&] {
        return QList<Value> { anyText(), anyText(), 7, nullptr, Value::list({ 1 }), Value::dictionary() }[dice() % 6];
    };
    for (int round = 0; round < 200; ++round) {
        if (dice() % 20 == 0)
            ui::LifeCycle::enterBackground();
        const Value aps = Value::dictionary({ { "alert", anyValue() }, { "sound", anyValue() } });
        sendPush(Value::dictionary({ { "goto_page", anyValue() }, { "aps", dice() % 4 ? aps : anyValue() } }));
        sendLink(anyText(), senders[dice() % senders.size()]);
        ui::Customer::wait(0.02);
    }
    waitForReplies();
    shop.takeComplaints(); // About ids that are none.
}
