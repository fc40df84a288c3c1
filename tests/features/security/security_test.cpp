/*
 * Leads the customer lin through the security centre: payment password, login password and bound
 * mobile, with a proof of identity before most changes. The usual path is openCentre, an entry,
 * askForCode, enterCodeOf, the new value and leaveSuccess, which ends at the centre again, so that
 * these steps can be strung together. Codes are looked up in the shop by recipient, which shows
 * where one has really gone. The shop's world holds the account, and changes to it are made before
 * the centre loads. Two tests at the end check rules without a screen.
 */
#include "base/debug.h"
#include "base/files.h"
#include "core/session/user_info.h"
#include "features/security/verify_ways.h"
#include "features/security/views/password_panel.h"
#include "shell/login_presenter.h"
#include "support/codes.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"

#include <QDirIterator>

class SecurityTest : public ShopTest {
protected:
    static constexpr auto LinsMobile = "13812345678";
    static constexpr auto LinsMobileWay = "手机 [138****5678]";
    static constexpr auto NewMobile = "13700001111";
    static constexpr auto NewPasswordField = "请输入6~20个字符";

    void openCentre()
    {
        // The centre needs a customer who is logged in; otherwise the login would come up in its
        // place.
        logIn("lin");
        open("securitycenter://");
        ASSERT_TRUE(comesToRead("登录密码修改"));
    }

    void changeLin(const std::function<void(sampleshop::Customer &)> &change)
    {
        shop.withWorld([&](sampleshop::World &world) { change(*world.findCustomer("lin")); });
    }

    static void chooseWay(const QString &shown, const QString &way)
    {
        // The way now in use serves as the button that opens the choice. Its text is masked, so
        // callers pass it exactly as shown.
        tap(shown);
        tap(way);
        ASSERT_TRUE(ceasesToRead("选择验证方式"));
    }

    // After the first code the button has another text, which callers then pass.
    static void askForCode(const QString &button = "获取验证码")
    {
        tap(button);
        waitForReplies();
    }

    static void confirm()
    {
        tap("确定");
        waitForReplies();
    }

    void enterCodeOf(const QString &recipient)
    {
        // The code comes from the shop's own record for this recipient, so it fails if the client
        // sent it elsewhere.
        typeInto("请输入", codeSentTo(shop, recipient));
        confirm();
    }

    static void expectRefusal(const QString &text)
    {
        confirm();
        EXPECT_TRUE(comesToRead(text));
        // Three seconds let the message go, so that the next check cannot be met by the old one.
        skipTime(3);
    }

    static void leaveSuccess(const QString &headline)
    {
        ASSERT_TRUE(comesToRead(headline));
        confirm();
        ASSERT_TRUE(comesToRead("登录密码修改"));
    }

    static int secondsLeft()
    {
        // "1分59秒后重新获取" gives 1 * 60 + 59 = 119. Without 分 the first part is empty and counts as 0,
        // so "45秒后重新获取" gives 45. No such text at all gives 0.
        const QString text = texts().filter("秒后重新获取").value(0);
        return text.section("分", -2, -2).toInt() * 60 + text.section("分", -1).section("秒", 0, 0).toInt();
    }

    static qsizetype depth() { return VLUIUtils::selectedTab()->screens().size(); }
};

TEST_F(SecurityTest, aCustomerChangesAllThatGuardsTheAccount)
{
    // The signs &, =, %, + and # have a meaning in forms and addresses; the passwords must reach
    // the server unchanged.
    const QString paymentPassword = "zq&+%41", password = "密&=+%41#";
    // The logout further down is on this tab, so going back from the centre has to end here.
    selectTab(Tab::Account);
    openCentre();
    savePicture("security");

    tap("支付密码");
    ASSERT_TRUE(comesToRead(LinsMobileWay));
    savePicture("security-verify");
    askForCode();
    savePicture("security-verify-sent");
    enterCodeOf(LinsMobile);
    type("first1");
    EXPECT_TRUE(reads("中"));
    savePicture("security-payment-password");
    confirm();
    savePicture("security-success");
    ui::Customer::pressKey(Qt::Key_Escape); // No way leads back to the form.
    skipAnimations();
    leaveSuccess("恭喜，支付密码设置成功！");
    EXPECT_TRUE(reads("您已经设置了支付密码，可以在此修改。"));

    tap("支付密码");
    // Once a payment password exists, its entry leads straight to a form for the old and the new
    // one, without a code.
    type("first1");
    typeInto("新密码：", paymentPassword);
    savePicture("security-payment-password-change");
    confirm();
    leaveSuccess("恭喜，支付密码修改成功！");

    tap("登录密码修改");
    tap(LinsMobileWay);
    savePicture("security-ways");
    tap("通过支付密码验证");
    ASSERT_TRUE(ceasesToRead("选择验证方式"));
    typeInto("请输入", paymentPassword);
    savePicture("security-verify-password");
    confirm();
    type(password);
    confirm();
    leaveSuccess("恭喜，登录密码修改成功！");

    tap("手机绑定");
    askForCode();
    enterCodeOf(LinsMobile);
    typeInto("请输入：", NewMobile);
    savePicture("security-binding");
    askForCode();
    typeInto("请输入", "0");
    for (int attempt = 0; attempt < 3; ++attempt)
        expectRefusal("验证码错误或已过期");
    // The field is found by the wrong code in it, which the backspace removes.
    typeInto("0", '\b' + codeSentTo(shop, NewMobile));
    confirm();
    skipTime(3);
    confirm(); // Without a captcha nothing is sent.
    // Three wrong codes and the right one make four requests. The fourth is answered with a demand
    // for a captcha, and confirming without it adds none.
    EXPECT_EQ(sent("account_bind_mobile").size(), 4);
    skipTime(3);
    typeInto("请输入图形验证码", shownCaptcha(shop));
    savePicture("security-binding-captcha");
    confirm();
    EXPECT_TRUE(reads("您绑定的手机号为：137****1111。"));
    leaveSuccess("恭喜，手机号绑定成功！");
    EXPECT_TRUE(reads("您验证的手机：137****1111"));

    goBack();
    waitForReplies();
    scrollTo("退出登录");
    tap("退出登录");
    waitForReplies();
    open("login://");
    // The new number is already valid for the login, but the old password no longer is.
    typeLogin(NewMobile, "velora1");
    EXPECT_TRUE(comesToRead("用户名或密码错误"));
    skipTime(3);
    tap("取消");
    open("login://");
    typeLogin(NewMobile, password);
    EXPECT_TRUE(eventually(VLUIUtils::isLogin));
}

TEST_F(SecurityTest, passwordsAndCodesReachNoLogAndNoFile)
{
    VLKeyChain::save({ "lin", "velora1" });
    setVerbose(true);
    // Capturing starts before the centre opens, so that every request of this test falls into it.
    testing::internal::CaptureStderr();
    openCentre();
    tap("支付密码");
    askForCode();
    const QString code = codeSentTo(shop, LinsMobile);
    enterCodeOf(LinsMobile);
    type("topsecret");
    // An answer that is no JSON leaves open whether the password was taken. The page says so, and
    // sending it again needs a tap of its own.
    shop.on("set_payment_password").body("<html>", "text/html");
    confirm();
    EXPECT_TRUE(reads("新的支付密码可能已经生效，请先用它试试。"));
    confirm();
    confirm();
    tap("再次提交");
    leaveSuccess("恭喜，支付密码设置成功！");

    tap("登录密码修改");
    chooseWay(LinsMobileWay, "通过支付密码验证");
    typeInto("请输入", "topsecret");
    confirm();
    // It contains the payment password, so one search for "topsecret" below finds either.
    type("topsecret2");
    confirm();
    leaveSuccess("恭喜，登录密码修改成功！");
    // Changing the password in the centre leaves the saved login as it was.
    EXPECT_EQ(await<SavedLogin>(VLKeyChain::load).password, "velora1");

    QByteArray traces = QByteArray::fromStdString(testing::internal::GetCapturedStderr());
    // Proves that the requests were logged at all; without this the two checks for absence would
    // also hold for an empty log.
    EXPECT_TRUE(traces.contains("set_payment_password"));
    // Writes still waiting must be on the disk before the folders are read.
    Files::flush();
    for (const QString &folder : { Files::documents(), Files::caches(), Files::temporary() }) {
        for (QDirIterator files(folder, QDir::Files, QDirIterator::Subdirectories); files.hasNext();)
            traces += Files::read(files.next());
    }
    EXPECT_FALSE(traces.contains("topsecret"));
    // The bare code could turn up by chance in other text, so it is looked for together with its
    // field name.
    EXPECT_FALSE(traces.contains("vcode=" + code.toUtf8()));
}

TEST_F(SecurityTest, aCodeIsCheckedAgainstWhereItHasReallyGone)
{
    changeLin([](auto &lin) { lin.email = "a+b@x.cn"; });
    openCentre();
    tap("登录密码修改");
    // The mask keeps the first two signs before the @, here "a+".
    chooseWay(LinsMobileWay, "邮箱 [a+***@x.cn]");
    askForCode();
    EXPECT_TRUE(reads("验证码已发送至邮箱！"));

    skipTime(120);
    chooseWay("邮箱 [a+***@x.cn]", LinsMobileWay);
    // The mobile is chosen again, but no message goes out. The last code that was really sent is
    // the one in the email.
    shop.on("loginapi_send_sms_vcode").error(7, "系统繁忙");
    askForCode("重新获取验证码");
    EXPECT_TRUE(reads("系统繁忙"));
    skipTime(3);

    expectRefusal("请输入验证码");
    // Though the page shows the mobile, the code has to be checked against the email, and the
    // reset below must name the email too.
    enterCodeOf("a+b@x.cn");
    type("velora2");
    confirm();
    EXPECT_EQ(lastRequest("account_reset_password").value("email"), "a+b@x.cn");
    EXPECT_EQ(shop.customer("lin").password, "velora2");
}

TEST_F(SecurityTest, whoIsJustLeavingIsNotLedOn)
{
    openCentre();
    tap("登录密码修改");
    askForCode();
    typeInto("请输入", codeSentTo(shop, LinsMobile));
    auto check = shop.on("loginapi_check_sms_vcode").hold();
    tap("确定");
    ASSERT_TRUE(eventually([&] { return check.hits() == 1; }));
    // The reply arrives while the page is on its way out. It must not push the second step, which
    // leaves the first screen and the centre.
    withInstantReplies([&] {
        ui::Customer::tapPicture("nav_back");
        check.release();
    });
    EXPECT_EQ(depth(), 2);
}

TEST_F(SecurityTest, theCountdownPausesUnderTheSecondStep)
{
    openCentre();
    tap("登录密码修改");
    askForCode();
    EXPECT_GT(secondsLeft(), 110);
    skipTime(60);
    enterCodeOf(LinsMobile);
    // Of about 120 seconds 60 are used up before the second step, and these 100 must not count.
    // The 31 to 59 accepted below exclude a countdown that ran on to zero.
    skipTime(100);
    goBack();
    EXPECT_NEAR(secondsLeft(), 45, 14);
    EXPECT_TRUE(reads("请输入")); // The code has gone from its field.
    skipTime(60);
    EXPECT_TRUE(reads("重新获取验证码"));
}

TEST_F(SecurityTest, eachCheckSendsTheCaptchaThatItDemands)
{
    constexpr auto PaymentPassword = "first1";
    changeLin([](auto &lin) {
        lin.email = "a+b@x.cn";
        lin.security.paymentPassword = PaymentPassword;
    });
    const struct {
        QString way, recipient;
        const char *action;
    } cases[] = {
        { LinsMobileWay, LinsMobile, "loginapi_check_sms_vcode" },
        { "邮箱 [a+***@x.cn]", "a+b@x.cn", "loginapi_check_email_vcode" },
        { "通过支付密码验证", {}, "check_payment_password" },
    };
    // The null recipient marks the payment password, for which no code is sent.
    for (const auto &[way, recipient, action] : cases) {
        SCOPED_TRACE(action);
        openCentre();
        tap("登录密码修改");
        chooseWay(LinsMobileWay, way);
        if (!recipient.isNull())
            askForCode();
        // Set after the code was requested, so that the demand for a captcha meets the check
        // alone.
        shop.on(action).error(111, "");
        typeInto("请输入", recipient.isNull() ? PaymentPassword : codeSentTo(shop, recipient));
        confirm();
        skipTime(3);
        const QString captcha = shownCaptcha(shop);
        typeInto("请输入图形验证码", captcha);
        confirm();
        // The captcha is sent in small letters, however it is shown.
        EXPECT_EQ(lastRequest(action).value("captcha_code"), captcha.toLower());
        // The next round opens the centre anew from the first screen.
        VLUIUtils::selectedTab()->popToRoot(ui::Animated::No);
    }
}

TEST_F(SecurityTest, aNewCodeEndsTheDemandForACaptcha)
{
    openCentre();
    tap("登录密码修改");
    askForCode();
    shop.on("loginapi_check_sms_vcode").error(111, "");
    enterCodeOf(LinsMobile);
    // The wait for another code is over, but time alone does not lift the demand.
    skipTime(120);
    EXPECT_TRUE(reads("请输入图形验证码"));
    askForCode("重新获取验证码");
    EXPECT_FALSE(reads("请输入图形验证码"));
}

TEST_F(SecurityTest, anAccountWithoutContactsBindsAMobileFirst)
{
    changeLin([](auto &lin) {
        lin.email = lin.phone = "";
        // Numbers in orders serve as contacts as well, so they have to go too.
        lin.orders.clear();
    });
    openCentre();
    // The client keeps this value itself, so it is changed there and not in the shop's world.
    VLUserInfo::sharedUserInfo().loginType = "1";
    tap("登录密码修改");
    EXPECT_TRUE(comesToReadPart("您的账号属于共享登录用户"));
    tap("取消");
    tap("支付密码");
    EXPECT_TRUE(comesToRead("设置支付密码需要先绑定手机号，您要去绑定手机号么？"));
    tap("确定");
    // With nothing to prove the identity by, that step is left out.
    EXPECT_FALSE(reads("身份验证"));

    // The field keeps the first 11 of these 13 digits, by which it is found again below. Their
    // number is right, but 127 is refused.
    typeInto("请输入：", "1270000111199");
    askForCode();
    EXPECT_TRUE(reads("请输入正确的手机号"));
    skipTime(3);
    typeInto("12700001111", QString(11, u'\b') + NewMobile);
    // There is nothing to confirm until a code has been sent.
    EXPECT_FALSE(reads("确定"));
    askForCode();
    savePicture("security-binding-first");

    // A number to which no code could be sent is not the one that is bound.
    skipTime(120);
    // The last digit changes, so the field reads 13700001112 while the code belongs to
    // 13700001111.
    typeInto(NewMobile, "\b2");
    shop.on("loginapi_send_sms_vcode").error(7, "系统繁忙");
    askForCode("重新获取验证码");
    skipTime(3);
    enterCodeOf(NewMobile);
    EXPECT_EQ(shop.customer("lin").phone, NewMobile);
}

TEST_F(SecurityTest, theWaysCanBeAskedForAgainAndNoneAtAllIsSaid)
{
    openCentre();
    shop.on("get_user_tels_and_email").status(503);
    tap("登录密码修改");
    waitForReplies();
    savePicture("security-ways-failed");
    // None of these can be used: an address without a domain, no mobile, and an order's number
    // that is too short. Lin has no payment password either.
    shop.on("get_user_tels_and_email")
        .set("/email", R"("lin@")")
        .set("/mobile_phone", "null")
        .set("/order_tels", "[110]");
    tap("刷新一下");
    EXPECT_TRUE(comesToRead("没有可用的验证方式，请联系客服"));
    EXPECT_FALSE(reads("获取验证码"));
    savePicture("security-no-way");
}

TEST_F(SecurityTest, aCentreThatFailsToLoadClosesItselfAndNothingElse)
{
    logIn("lin");
    shop.on("get_payment_password_isset").error(7, "系统繁忙");
    open("securitycenter://");
    EXPECT_TRUE(comesToRead("系统繁忙"));
    skipTime(3);
    // Only the first screen is left; the centre has closed itself.
    EXPECT_EQ(depth(), 1);

    auto late = shop.on("get_user_tels_and_email").error(7, "系统繁忙").hold();
    open("securitycenter://");
    open("about://");
    const Ref<ui::ViewController> about = VLUIUtils::topScreen();
    // The centre lies beneath the about page when its failure arrives. It must be taken out from
    // there: of three screens, the first and the about page remain.
    late.release();
    waitForReplies();
    skipTime(3);
    EXPECT_EQ(VLUIUtils::topScreen(), about.get());
    EXPECT_EQ(depth(), 2);
}

TEST_F(SecurityTest, aLapsedSessionBringsTheLogin)
{
    logIn("lin");
    // The client still believes that it is logged in. The refusal brings the login, after which
    // the centre opens as first asked.
    shop.expireSessions();
    open("securitycenter://");
    typeLogin("lin", "velora1");
    EXPECT_TRUE(comesToRead("您验证的手机：138****5678"));
}

TEST_F(SecurityTest, aPaymentPasswordIsCheckedBeforeItIsSentOnce)
{
    changeLin([](auto &lin) { lin.security.paymentPassword = "old"; });
    openCentre();
    tap("支付密码");
    expectRefusal("请输入原支付密码");
    // Whether the old password is right is for the server to say, so this passes and the next
    // complaint is about the new one.
    typeInto("旧密码：", "wrong");
    expectRefusal("请设置新的支付密码");
    typeInto("新密码：", QString(21, u'x'));
    expectRefusal("支付密码长度6-20个字符，请重新输入");
    EXPECT_TRUE(sent("change_payment_password").isEmpty());

    tap("忘记支付密码");
    tap(LinsMobileWay);
    // A forgotten password cannot prove who the customer is, so this way is missing although one
    // is set.
    EXPECT_FALSE(reads("通过支付密码验证"));
    ui::Customer::pressKey(Qt::Key_Escape);
    ASSERT_TRUE(ceasesToRead("选择验证方式"));
    askForCode();
    enterCodeOf(LinsMobile);
    expectRefusal("请设置支付密码");
    // The space is dropped, which leaves the five signs 12345, one too few.
    typeInto(NewPasswordField, "12 345");
    EXPECT_TRUE(reads("支付密码不能包含空格"));
    EXPECT_TRUE(reads("太短"));
    expectRefusal("密码长度6-20个字符，请重新输入");

    tap(*findView<RimField>());
    // Five signs and sixteen more would be 21. The field stops at 20, so just 15 sixes are stored.
    type(QString(16, u'6'));
    auto late = shop.on("set_payment_password").hold();
    tap("确定");
    // The second tap falls while the first request is held and must not send another.
    tap("确定");
    late.release();
    leaveSuccess("恭喜，支付密码设置成功！");
    EXPECT_EQ(sent("set_payment_password").size(), 1);
    EXPECT_EQ(shop.customer("lin").security.paymentPassword, "12345" + QString(15, u'6'));
}

TEST(VerifyWays, theFirstIsTheMobileThenTheEmailThenAnOrdersNumber)
{
    const struct {
        QString mobile, email;
        QStringList orders;
        QString first;
        int groups; // Beside that of the payment password.
    } cases[] = {
        { "13812345678", "lin@x.cn", { "13900000002" }, "手机 [138****5678]", 3 },
        { "", "lin@x.cn", { "13900000002" }, "邮箱 [li***@x.cn]", 2 },
        { "19912345678", "", { "010-1234", "13900000002" }, "手机 [139****0002]", 1 },
        { "", "", { "010-1234" }, "通过支付密码验证", 0 },
    };
    for (const auto &[mobile, email, orders, first, groups] : cases) {
        VLUserContacts contacts;
        contacts.mobile_phone = mobile;
        contacts.email = email;
        contacts.order_tels = orders;
        EXPECT_EQ(VerifyWays::of(contacts, true).first->title(), first);
        EXPECT_EQ(VerifyWays::of(contacts, false).groups.size(), groups);
    }
}

TEST(PasswordStrength, countsKindsOfSigns)
{
    for (const auto &[password, word] : { std::pair { "abcDEF", "弱" }, { "123456", "弱" }, { "abc123", "中" },
             { "abc+-&", "中" }, { "abc12#", "强" }, { "密码abc12#", "" } })
        EXPECT_EQ(getPasswordStrengthText(password), word) << password;
}
