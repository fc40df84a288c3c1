#include "services/account/user_service.h"

#include "base/debug.h"
#include "sampleshop/state/world.h"
#include "services/wire_test.h"

TEST_F(WireTest, userRequests)
{
    VLUserService user;
    const auto loggingIn = [&](QString name, QString password, CaptchaAnswer captcha) {
        return [=, &user] { user.signInForUserEncodePwsAndPost(name, password, captcha, {}); };
    };
    // clang-format off
    expectSent({
        { loggingIn("lin", "pw", { "", "AB" }), "login_user&verify=true | POST &username=lin&password=pw" },
        { loggingIn("lin", "", { "K", {} }), "login_user&verify=true&captcha=K&code= | POST &username=lin" },
        { loggingIn("a+b@c&d", "p&! %", { "K", "AB" }),
            "login_user&verify=true&captcha=K&code=AB | POST &username=a%2Bb@c%26d&password=p%2526%2521%2520%2525" },
        { [&] { user.signInForUser("lin", "", {}); }, "login_user&username=lin" },
        { [&] { user.signInForH5({}); }, "login_user" },
        { [&] { user.thirdLogin("sina", "7", "ab", {}); }, "login_third&third_name=sina&cust_third_id=7&third_session=ab | port 8282" },
        { [&] { user.alipayOAuthWithUserId("7", "c", {}); }, "ali_oauth_token&ali_user_id=7&auth_code=c" },
        { [&] { user.signOutUser({}); }, "logout_user" },
        { [&] { user.signupWith("138", "a&b", "1", {}); }, "reg1&mobile=138&password=a%26b&contract=1" },
        { [&] { user.verify("138", "42", "1", {}); }, "reg2&mobile_verify=138&verify=42&registertype=1" },
        { [&] { user.signupGet_captcha({}); }, "get_captcha | port 8283" },
        { [&] { user.signupWithEmail("a@b", "pw", { "K", "AB" }, {}); }, "reg_email&email=a@b&password=pw&captcha_code=AB&captcha_key=K | port 8283" },
        { [&] { user.signupWithEmail("a@b", "pw", {}, {}); }, "reg_email&email=a@b&password=pw | port 8283" },
        { [&] { user.getCustInfo({}); }, "get_cust_info" },
        { [&] { user.getMyveloraInfo({}); }, "get_myvelora_info&face_img_size=e" },
        { [&] { user.getCmsMessagecount({}); }, "get_cms_message_count&pageid=0" },
    });
    // clang-format on
}

TEST_F(ServiceTest, anOddPasswordRegistersLogsInAndIsNeverLogged)
{
    const QString mobile = "13700001111", password = "密 &=+%41#";
    VLUserService user;
    setVerbose(true);
    testing::internal::CaptureStderr();

    EXPECT_FALSE(await<VLModel>([&](auto done) { user.signupWith(mobile, password, "1", done); }).hasError);
    QString code;
    shop.withWorld([&](sampleshop::World &world) { code = world.codes.lastSentTo(mobile); });
    EXPECT_FALSE(await<VLModel>([&](auto done) { user.verify(mobile, code, "1", done); }).hasError);
    const auto login
        = await<VLUserLogin>([&](auto done) { user.signInForUserEncodePwsAndPost(mobile, password, {}, done); });

    const QString lines = QString::fromStdString(testing::internal::GetCapturedStderr());
    EXPECT_EQ(login.userInfo->phone, mobile);
    EXPECT_FALSE(login.userInfo->token_id.isEmpty());
    EXPECT_FALSE(lines.isEmpty());
    EXPECT_FALSE(lines.contains(mobile) || lines.contains("password") || lines.contains(code));
}

TEST_F(ServiceTest, accountSummariesArriveAsTheirOwnRecords)
{
    logIn("lin");
    VLUserService user;
    Heard<VLMyveloraInfo> head;
    Heard<VLCustInfo> balance;
    user.getMyveloraInfo(head);
    user.getCustInfo(balance);

    const VLMyveloraInfo info = head.next();
    EXPECT_EQ(QStringList({ info.nickname, info.viptype, info.user_vlmoney }).join(' '), "林小满 1 60.00");
    EXPECT_EQ(balance.next().cust_cash, "128.50");

    shop.on("login_user").set("/userinfo", R"("none")");
    EXPECT_FALSE(await<VLUserLogin>([&](auto done) { user.signInForH5(done); }).userInfo);
}
