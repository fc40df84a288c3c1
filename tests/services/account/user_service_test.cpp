/*
 * Checks how the user service writes its requests and how it reads the replies. The wire tests
 * pair a call with the exact text it must send: the query, then a POST body or a port where one
 * matters. The service tests run against the sample shop, which answers as usual or with a body
 * set beforehand, and look at the records that reach the callback.
 */
#include "services/account/user_service.h"

#include "base/debug.h"
#include "sampleshop/state/world.h"
#include "services/wire_test.h"

// A captcha goes into the login query only with a key: without one the typed AB is dropped, while
// a key without an answer is sent with an empty code. An empty password is left out of the body.
TEST_F(WireTest, userRequests)
{
    VLUserService user;
    // Copies its arguments into the returned function, since that runs only later inside
    // expectSent(); user is held by reference and has to outlive the table. The password is
    // encoded twice in the body, the name once: & becomes %2526 in the password but %26 in the
    // name.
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
        { [&] { user.signOutStranger({}); }, "logout_user&unheard=1" },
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

// The checks send the typed code in lower case, Ab as ab, but bindMobile() sends it as typed, and
// a payment password keeps its case too. With a key but no answer, checkPaymentPassword() still
// sends both captcha fields, whereas bindMobile() sends neither.
TEST_F(WireTest, securityRequests)
{
    VLUserService user;
    using enum VLUserService::CodePurpose;
    // A proof fills in only the fields of its own kind. A mobile or email goes into the query
    // together with its vcode; a payment password used as proof goes into the POST body.
    const IdentityProof byEmail { .email = "a+b@x.cn", .code = "e1" }, byMobile { .mobile = "138", .code = "m1" },
        byPassword { .paymentPassword = "p&+%" };
    // clang-format off
    expectSent({
        { [&] { user.checkIfSetPaymentPassword({}); }, "get_payment_password_isset" },
        { [&] { user.getUserTelsAndEmail({}); }, "get_user_tels_and_email" },
        { [&] { user.sendSMSverifyCode("138", Identity, {}); }, "loginapi_send_sms_vcode&mobile=138&verify_type=11" },
        { [&] { user.sendSMSverifyCode("139", NewMobile, {}); }, "loginapi_send_sms_vcode&mobile=139&verify_type=1" },
        { [&] { user.sendEmailVerifyCode("a+b@x.cn", {}); }, "loginapi_send_email_vcode&email=a%2Bb@x.cn&verify_type=1" },
        { [&] { user.checkSMSVerifyCode("Ab", "138", {}, {}); }, "loginapi_check_sms_vcode&mobile=138&vcode=ab&verify_type=11" },
        { [&] { user.checkEmailVerifyCode("Ab", "a@b", { "K", "XY" }, {}); },
            "loginapi_check_email_vcode&email=a@b&vcode=ab&verify_type=1&captcha_code=xy&captcha_key=K" },
        { [&] { user.checkPaymentPassword("P&+%", { "K", "" }, {}); },
            "check_payment_password&verify_type=1&captcha_code=&captcha_key=K | POST payment_password=P%26%2B%25" },
        { [&] { user.setPaymentPassword("p&", byMobile, {}); }, "set_payment_password&mobile=138&password=p%26&vcode=m1" },
        { [&] { user.setPaymentPassword("p", byEmail, {}); }, "set_payment_password&email=a%2Bb@x.cn&password=p&vcode=e1" },
        { [&] { user.changePaymentPasswordWithOldPassword("o+", "n%", {}); }, "change_payment_password&old_password=o%2B&new_password=n%25" },
        { [&] { user.bindMobile("139", "Ab", { "K", "" }, {}, {}); }, "account_bind_mobile&new_mobile=139&new_vcode=Ab" },
        { [&] { user.bindMobile("139", "1", { "K", "XY" }, byEmail, {}); },
            "account_bind_mobile&new_mobile=139&new_vcode=1&captcha_code=XY&captcha_key=K&email=a%2Bb@x.cn&vcode=e1" },
        { [&] { user.bindMobile("139", "1", {}, byMobile, {}); }, "account_bind_mobile&new_mobile=139&new_vcode=1&mobile=138&vcode=m1" },
        { [&] { user.bindMobile("139", "1", {}, byPassword, {}); },
            "account_bind_mobile&new_mobile=139&new_vcode=1 | POST payment_password=p%26%2B%25" },
        { [&] { user.resetPassword("n&", byEmail, {}); }, "account_reset_password&email=a%2Bb@x.cn&vcode=e1 | POST password=n%26" },
        { [&] { user.resetPassword("n", byMobile, {}); }, "account_reset_password&mobile=138&vcode=m1 | POST password=n" },
        { [&] { user.resetPassword("n", byPassword, {}); }, "account_reset_password | POST password=n&payment_password=p%26%2B%25" },
    });
    // clang-format on
}

TEST_F(ServiceTest, anOddPasswordRegistersLogsInAndIsNeverLogged)
{
    // Chosen to break if it is encoded or decoded once too often: %41 would turn into A, + into a
    // space, and & or # would cut it short.
    const QString mobile = "13700001111", password = "密 &=+%41#";
    VLUserService user;
    // Without verbose logging there might be no lines, and the search for secrets in them would
    // prove nothing.
    setVerbose(true);
    testing::internal::CaptureStderr();

    EXPECT_FALSE(await<VLModel>([&](auto done) { user.signupWith(mobile, password, "1", done); }).hasError);
    QString code;
    // Registration needs the code from the text message, so it is read out of the shop's world.
    shop.withWorld([&](sampleshop::World &world) { code = world.codes.lastSentTo(mobile); });
    EXPECT_FALSE(await<VLModel>([&](auto done) { user.verify(mobile, code, "1", done); }).hasError);
    // signupWith() encodes the password once in the query, this login twice in the body. It
    // succeeds only if the shop arrives at the same password both ways.
    const auto login
        = await<VLUserLogin>([&](auto done) { user.signInForUserEncodePwsAndPost(mobile, password, {}, done); });

    // Ends the capture begun above, so it has to follow the last request whose log lines count.
    const QString lines = QString::fromStdString(testing::internal::GetCapturedStderr());
    EXPECT_EQ(login.userInfo->phone, mobile);
    EXPECT_FALSE(login.userInfo->token_id.isEmpty());
    EXPECT_FALSE(lines.isEmpty());
    // Looks for the word password as well, so not even the name of the field may be logged.
    EXPECT_FALSE(lines.contains(mobile) || lines.contains("password") || lines.contains(code));
}

TEST_F(ServiceTest, accountSummariesArriveAsTheirOwnRecords)
{
    logIn("lin");
    VLUserService user;
    Heard<VLMyveloraInfo> head;
    Heard<VLCustInfo> balance;
    // Both requests go out before either reply is awaited, so each reply has to find its own
    // listener.
    user.getMyveloraInfo(head);
    user.getCustInfo(balance);

    const VLMyveloraInfo info = head.next();
    EXPECT_EQ(QStringList({ info.nickname, info.viptype, info.user_vlmoney }).join(' '), "林小满 1 160.00");
    EXPECT_EQ(balance.next().cust_cash, "128.50");

    // A text in place of the userinfo object must leave the record null.
    shop.on("login_user").set("/userinfo", R"("none")");
    EXPECT_FALSE(await<VLUserLogin>([&](auto done) { user.signInForH5(done); }).userInfo);
}

TEST_F(ServiceTest, noKindOfLoginSucceedsWithoutACustomer)
{
    VLUserService service;
    using Done = Action<const VLUserLogin &>;
    // The three logins share one callback type, so a single loop can run them against the same bad
    // replies.
    const std::pair<const char *, std::function<void(Done)>> logins[] = {
        { "login_user", [&](Done done) { service.signInForH5(done); } },
        { "login_third", [&](Done done) { service.thirdLogin("sina", "1", "s", done); } },
        { "ali_oauth_token", [&](Done done) { service.alipayOAuthWithUserId("1", "c", done); } },
    };
    for (const auto &[action, logIn] : logins) {
        // The replies are a success without userinfo, a customer with the id 0, and an array
        // instead of an object. None of them reports an error itself, so the service has to set
        // hasError on its own.
        for (const char *reply : { R"({"errorCode":0})", R"({"userinfo":{"custid":0}})", "[]" }) {
            // Set anew before each login, because a fault without always() or times() serves a
            // single request.
            shop.on(action).body(reply);
            EXPECT_TRUE(await<VLUserLogin>(logIn).hasError) << action << reply;
        }
    }
}
