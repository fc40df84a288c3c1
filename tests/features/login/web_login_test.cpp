#include "core/session/user_info.h"
#include "device/stand_ins.h"
#include "sampleshop/state/customer.h"
#include "shell/login_presenter.h"
#include "shell/we_chat.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"

using VLUIUtils::isLogin;

class WebLoginTest : public ShopTest {
protected:
    void SetUp() override
    {
        shop.useWebLogin(true);
        ShopTest::SetUp();
    }

    void servePage(const QString &path, const QString &html)
    {
        shop.on(path).body(html.toUtf8(), "text/html; charset=utf-8").always();
    }

    const VLUserInfo &session = VLUserInfo::sharedUserInfo();
};

TEST_F(WebLoginTest, thePageLogsTheCustomerIn)
{
    open("address://");
    typeLogin("lin", "wrong");
    EXPECT_TRUE(comesToRead("用户名或密码错误"));
    savePicture("login-web");

    typeLogin("lin", "velora1");
    EXPECT_TRUE(eventually([] { return VLUIUtils::selectedTab()->screens().size() == 2; }));
    EXPECT_EQ(session.nickName, shop.customer("lin").nickname);
    EXPECT_FALSE(session.tokenId.isEmpty());
}

TEST_F(WebLoginTest, aNicknameCannotSmuggleParameters)
{
    servePage("/account/login.html",
        "<a href='loginsuccess://sessionID=" + shop.logIn("lin")
            + "&type=2&nickname=%E6%9E%97%26sessionID%3Dx&headimgurl=http%3A%2F%2Fa%2Fb&isregister=1'>好</a>");
    open("address://");
    tapInPage("好");
    EXPECT_TRUE(comesToRead("注册成功"));
    EXPECT_EQ(session.nickName, "林&sessionID=x");
    EXPECT_EQ(session.thirdFaceURLString, "http://a/b");
}

TEST_F(WebLoginTest, aForeignPageLogsNobodyIn)
{
    servePage("/account/login.html", QString("<a href='http://localhost:%1/foreign'>广告</a>").arg(shop.port()));
    servePage("/foreign",
        QString(
            "<p onclick=\"location = 'loginsuccess://sessionID=%1'; setTimeout(() => location = '/after', 300)\">领奖")
            .arg(shop.logIn("lin")));
    servePage("/after", "结束");
    open("login://");
    tapInPage("广告");
    tapInPage("领奖");
    EXPECT_TRUE(comesToRead("结束"));
    EXPECT_TRUE(session.tokenId.isEmpty());

    tapAt({ 296, 41 });
    EXPECT_FALSE(VLTabBarController::current()->presented());
    EXPECT_FALSE(isLogin());
}

TEST_F(WebLoginTest, theChatAppAnswersOnlyOurOwnLogin)
{
    const auto answer
        = [](const QString &query) { device::StandIns::sendLink("velora://wechat/auth?" + query, WeChat::Sender); };
    answer("errCode=0&state=velora_weixin_login&code=early"); // No login shows.
    open("login://");
    tapInPage("微信登录");
    tap("取消"); // It isn't installed.

    device::StandIns::install("weixin");
    tapInPage("微信登录");
    EXPECT_TRUE(eventually([] { return device::StandIns::record().join("").contains("state=velora_weixin_login"); }));
    answer("errCode=-4");
    EXPECT_TRUE(comesToRead("微信授权失败"));
    tap("确定");

    answer("errCode=0&state=other&code=foreign");
    answer("errCode=0&state=velora_weixin_login&code=a%26b");
    EXPECT_TRUE(eventually(isLogin));
    EXPECT_EQ(session.nickName, "微信用户");
    EXPECT_EQ(shop.requests("/account/login.html").size(), 2);
    EXPECT_EQ(lastRequest("/account/login.html").value("weixin_token"), "a&b");
}
