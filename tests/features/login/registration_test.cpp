/*
 * Plays a customer who registers by typing and tapping, against a simulated shop whose replies a
 * test can fail, hold back or lose. A mobile number is confirmed with an activation code (reg2),
 * an email address with a captcha (reg_email), and a login_user call then makes the new customer
 * the current one. The tests check what the screen reads, what the shared session holds and which
 * calls the shop got. A rule made with shop.on() has to stand before the step that sends its call;
 * where an attempt is repeated, the rule has been used up by the first one.
 */
#include "core/session/user_info.h"
#include "features/login/contacts.h"
#include "features/login/login_form.h"
#include "support/codes.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"

class RegistrationTest : public ShopTest {
protected:
    static constexpr auto Mobile = "13700001111";
    // Sent unescaped in a form body, the plus sign would reach the shop as a blank, and the later
    // comparison with session.email would fail.
    static constexpr auto Email = "a+b@x.cn";
    // Eight characters, within the limit of 6 to 20, that break careless form encoding: & and =
    // would split the field, + would become a blank, and %41 would become A if it were decoded
    // once too often.
    static constexpr auto Password = "p&=+%41#";

    static void openFromAccountTab()
    {
        selectTab(Tab::Account);
        waitForReplies();
        tap("注册");
        waitForReplies();
    }

    // The link needs a login, so the login form comes up first and registration is entered from
    // there. The link stays pending, and a test can check that it is opened in the end.
    static void openFromLoginFor(const QString &link)
    {
        open(link);
        tap("注册");
        waitForReplies();
    }

    // Each line break finishes a field. With a mobile number the second one leads to a question
    // that is answered with "好的"; with an email address the captcha is still to be typed, so
    // nothing is registered yet.
    static void fillIn(const QString &name, const QString &password = Password) { type(name + '\n' + password + '\n'); }

    void walletLogsIn()
    {
        ui::LifeCycle::enterForeground({ walletLoginLink(shop), "com.alipay.iphoneclient" });
        waitForReplies();
    }

    static bool canSend() { return findView<SubmitButton>()->isEnabled(); }
    // 1 means that the selected tab shows its own first screen with nothing on top.
    static qsizetype depth() { return VLUIUtils::selectedTab()->screens().size(); }

    // A reference to the shared object, so it shows the state at the moment of each check. It is
    // not const because a test plants an earlier customer's pictures in it.
    VLUserInfo &session = VLUserInfo::sharedUserInfo();
};

TEST_F(RegistrationTest, aGuestRegistersByMobileAndIsRewardedOnceForAFirstAddress)
{
    openFromAccountTab();
    type(QString(Mobile) + '\n');
    savePicture("register");
    type(QString(Password) + '\n');
    tap("好的");
    savePicture("register-activation");

    tap("提交");
    EXPECT_TRUE(comesToRead("请输入激活码"));
    skipTime(3);
    type("0");
    tap("提交");
    EXPECT_TRUE(comesToRead("提交失败"));
    tap("好的");
    for (int again = 0; again < 2; ++again) {
        tap("重新发送激活短信");
        EXPECT_TRUE(comesToRead("激活短信发送成功,请注意查收!"));
        tap("好的");
    }
    // The field is found by the "0" that it still holds from the refused attempt. The backspace
    // deletes that, and the blanks around the code check that they do no harm.
    typeInto("0", "\b " + codeSentTo(shop, Mobile) + " \n");
    ASSERT_TRUE(comesToRead("恭喜注册成功"));
    savePicture("register-success");
    EXPECT_EQ(shop.customer(Mobile).password, Password);
    EXPECT_EQ(session.phone, Mobile);
    EXPECT_EQ(await<SavedLogin>(VLKeyChain::load).password, Password);

    tap("填写收货地址");
    typeInto("收货人姓名", "周舟\n");
    tap("确定");
    ASSERT_TRUE(comesToRead("北京,北京市,东城区"));
    type(QString("东四 1 号\n100010\n") + Mobile);
    tap("保存");
    EXPECT_TRUE(comesToRead("收货地址填写成功"));
    savePicture("register-reward");
    // After the reward has been shown, tapping the address entry again and coming back must leave
    // the plain success text, without a second reward.
    skipTime(4);
    tap("填写收货地址");
    goBack();
    EXPECT_TRUE(reads("恭喜注册成功"));
    EXPECT_FALSE(reads("收货地址填写成功"));

    goBack(); // Not to the filled form.
    EXPECT_EQ(depth(), 1);
}

TEST_F(RegistrationTest, aRegistrationByEmailOpensTheLinkThatAskedForALogin)
{
    // Leftovers of somebody else, which the registration has to clear: both are expected to be
    // empty at the end.
    session.custImage = session.thirdFaceURLString = "http://x/earlier-customer.png";
    openFromLoginFor("address://");
    fillIn(Email);
    // Three characters are one short of a captcha, so the button stays disabled. The fourth, typed
    // with a line break, sends the form.
    type("000");
    EXPECT_FALSE(canSend());
    savePicture("register-email");
    type("0\n");
    EXPECT_TRUE(comesToRead("您输入的验证码有误"));
    EXPECT_FALSE(canSend());
    waitForReplies();
    // One request for the first picture and one for its replacement after the wrong answer.
    EXPECT_EQ(sent("/captcha/").size(), 2);

    type(shownCaptcha(shop) + '\n');
    waitForReplies();
    tap(*findView<SubmitButton>()); // While the login waits for its moment.
    ASSERT_TRUE(comesToRead("我的地址簿"));
    waitForReplies();
    EXPECT_EQ(depth(), 2);
    EXPECT_FALSE(VLTabBarController::current()->presented());
    // The wrong captcha and the right one make two. The extra tap during the login must not add a
    // third.
    EXPECT_EQ(sent("reg_email").size(), 2);
    EXPECT_EQ(session.email, Email);
    EXPECT_EQ(session.custImage + session.thirdFaceURLString, "");
}

TEST_F(RegistrationTest, aCaptchaThatTheShopHasForgottenIsReplaced)
{
    openFromAccountTab();
    fillIn(Email);
    // Takes the captcha's key out of the picture's path: "/captcha/ab12.png" gives "ab12.png"
    // after the second slash, then "ab12" before the first dot.
    const QString key = shop.requests("/captcha/").last().path.section('/', 2).section('.', 0, 0);
    shop.withWorld([&](sampleshop::World &world) { world.codes.dropCaptcha(key); });
    type("0000\n");
    EXPECT_TRUE(comesToRead("您输入的验证码有误"));
    waitForReplies();
    type(shownCaptcha(shop) + '\n');
    EXPECT_TRUE(eventually([&] { return session.isUserLogin(); }));
}

TEST_F(RegistrationTest, withoutARewardItEndsOnTheAccountTab)
{
    // Without this part of the login reply there is no reward to announce, so the flow skips the
    // success screen and returns to the tab's first screen.
    shop.on("login_user").remove("/task_msg");
    openFromAccountTab();
    fillIn(Email);
    type(shownCaptcha(shop) + '\n');
    EXPECT_TRUE(eventually([&] { return session.isUserLogin(); }));
    EXPECT_EQ(depth(), 1);
}

TEST_F(RegistrationTest, whoLeavesTheClientWhileItLogsHimInStaysLoggedIn)
{
    openFromAccountTab();
    fillIn(Email);
    auto login = shop.on("login_user").hold();
    type(shownCaptcha(shop) + '\n');
    ASSERT_TRUE(eventually([&] {
        // The login is sent only after a delay, so each round moves the clock on by half a second
        // until the shop has received the call.
        skipTime(0.5);
        return login.hits() == 1;
    }));
    // Returning to the foreground while the login is unanswered finds the shop already naming a
    // customer whom the client has not taken over. Taking that for a stranger's session and
    // logging it out would undo the registration.
    ui::LifeCycle::enterBackground();
    ui::LifeCycle::enterForeground(); // The shop names somebody whom the client doesn't know yet.
    EXPECT_TRUE(sent("logout_user").isEmpty());
    login.release();
    EXPECT_TRUE(comesToRead("恭喜注册成功"));
}

// The passwords "short" (5 characters) and 21 times x lie just outside the limits, while "secret"
// (6) is just long enough. The last part shows that valid entries are not sufficient: once the
// terms are deselected, neither the button nor a line break may send anything. The check on reg1
// covers the attempts in the loop as well.
TEST_F(RegistrationTest, whatIsWrongIsSaidAndNothingIsSent)
{
    const struct {
        QString name, password, refusal;
    } cases[] = {
        { "19700001111", "secret", "请输入正确的手机号码/邮箱" },
        { "a@b", "secret", "请输入正确的手机号码/邮箱" },
        { Mobile, "short", "密码需要为6-20个英文字母或数字" },
        { Mobile, QString(21, u'x'), "密码需要为6-20个英文字母或数字" },
    };
    for (const auto &[name, password, refusal] : cases) {
        openFromAccountTab();
        fillIn(name, password);
        EXPECT_TRUE(reads(refusal)) << qUtf8Printable(name + ' ' + password);
        skipTime(3);
        goBack();
    }

    openFromAccountTab();
    type(QString(Mobile) + "\nsecret");
    EXPECT_TRUE(canSend());
    tapPicture("reg_select_btn");
    EXPECT_FALSE(canSend());
    type("\n");
    waitForReplies();
    EXPECT_TRUE(sent("reg1").isEmpty());
}

TEST_F(RegistrationTest, afterEachFailureTheFormCanBeUsedAgain)
{
    shop.on("get_captcha").status(503);
    openFromAccountTab();
    fillIn(Email);
    const CaptchaView &captcha = *findView<CaptchaView>();
    // A point in the captcha view's own coordinates, 20 from the right edge and 14 from the top:
    // (100, 14) in a view 120 wide. It is converted before the tap.
    const QPointF reloadButton(captcha.width() - 20, 14);
    tapAt(captcha.convert(reloadButton));
    waitForReplies();

    shop.on("reg_email").error(7, "系统繁忙");
    type(shownCaptcha(shop) + '\n');
    EXPECT_TRUE(comesToRead("系统繁忙"));
    skipTime(3);

    shop.on("login_user").error(7, "稍后再登录");
    tap(*findView<SubmitButton>());
    EXPECT_TRUE(comesToRead("稍后再登录"));
    EXPECT_FALSE(session.isUserLogin());
    EXPECT_TRUE(reads("注册新用户"));
    skipTime(3);

    tap(*findView<SubmitButton>()); // The account is there: only the login is repeated.
    EXPECT_TRUE(comesToRead("恭喜注册成功"));
    // The first call was refused and the second created the account. The third tap finds the
    // registration done and goes straight to the login, so the number stays at two.
    EXPECT_EQ(sent("reg_email").size(), 2);
}

TEST_F(RegistrationTest, anActivationIsSentOnceHoweverItsLoginFares)
{
    openFromAccountTab();
    fillIn(Mobile);
    tap("好的");
    type(codeSentTo(shop, Mobile));
    // The login is held as well as refused, which leaves time for a second tap while it is under
    // way. That tap must start neither another activation nor another login.
    auto login = shop.on("login_user").error(7, "稍后再登录").hold();
    tap("提交");
    ASSERT_TRUE(eventually([&] { return login.hits() == 1; }));
    tap("提交");
    login.release();
    EXPECT_TRUE(comesToRead("稍后再登录"));
    skipTime(3);

    tap("提交");
    EXPECT_TRUE(comesToRead("恭喜注册成功"));
    EXPECT_EQ(sent("reg2").size(), 1);
    EXPECT_EQ(sent("login_user").size(), 2);
}

TEST_F(RegistrationTest, anActivationWhoseAnswerIsLostIsFoundOutByTheLogin)
{
    openFromAccountTab();
    fillIn(Mobile);
    tap("好的");
    type(codeSentTo(shop, Mobile));
    shop.on("reg2").status(503); // Nothing has been activated.
    tap("提交");
    ASSERT_TRUE(comesToRead("提交失败"));
    tap("好的");

    // The activation now takes effect but its answer is lost, and the login that should settle the
    // matter is lost too. The client is left not knowing whether the account exists.
    shop.on("reg2").hangUp();
    auto login = shop.on("login_user").drop();
    tap("提交");
    ASSERT_TRUE(eventually([&] { return login.hits() == 1; }));
    waitForReplies();
    skipTime(3);
    tap("提交"); // Still nobody knows, so the login comes first.
    EXPECT_TRUE(comesToRead("恭喜注册成功"));
    // The 503 and the lost answer make two. Had the last tap repeated the activation instead of
    // trying the login first, there would be three.
    EXPECT_EQ(sent("reg2").size(), 2);
}

TEST_F(RegistrationTest, aRegistrationByEmailWhoseAnswerIsLostIsFoundOutByTheLogin)
{
    openFromAccountTab();
    fillIn(Email);
    shop.on("reg_email").status(503);
    type(shownCaptcha(shop) + '\n');
    ASSERT_TRUE(comesToReadPart("网络"));
    // After a failed answer the client tries to log in, to find out whether the account was
    // created after all. Here it was not, so the network message appears and the form can be sent
    // again.
    EXPECT_EQ(sent("login_user").size(), 1);
    skipTime(3);

    shop.on("reg_email").hangUp();
    tap(*findView<SubmitButton>());
    EXPECT_TRUE(comesToRead("恭喜注册成功"));
    EXPECT_EQ(sent("reg_email").size(), 2);
}

// The expired customer's name is still around when the new login starts. If the screen is left
// before the answer comes, the late reply must log nobody in, and the old nickname must be gone
// too.
TEST_F(RegistrationTest, givingUpItsLoginLeavesNobodyUnderTheFormerCustomersName)
{
    logIn("lin");
    shop.expireSessions();
    openFromLoginFor("address://");
    auto login = shop.on("login_user").hold();
    fillIn(Email);
    type(shownCaptcha(shop) + '\n');
    ASSERT_TRUE(eventually([&] { return login.hits() == 1; }));
    goBack();
    login.release();
    waitForReplies();
    EXPECT_FALSE(session.isUserLogin());
    EXPECT_EQ(session.nickName, "");
}

// Whatever the client still does about the earlier, unanswered login must not end the later one,
// hence the wait before the last check.
TEST_F(RegistrationTest, itsLoginOutlastsAnEarlierOneWhoseAnswerWasLost)
{
    open("login://");
    shop.on("login_user").hangUp();
    typeLogin("lin", "velora1");
    ASSERT_TRUE(comesToReadPart("网络不给力"));
    tap("注册");
    waitForReplies();
    fillIn(Email);
    type(shownCaptcha(shop) + '\n');
    ASSERT_TRUE(ceasesToRead("注册新用户"));
    waitForReplies();
    EXPECT_TRUE(session.isUserLogin());
}

TEST_F(RegistrationTest, theTermsCanBeRead)
{
    openFromAccountTab();
    for (const QString terms : { "交易条款", "社区条款" }) {
        tap("《Velora" + terms + "》");
        EXPECT_TRUE(comesToRead("Velora网" + terms));
        EXPECT_TRUE(comesToReadPart("一、"));
        savePicture("register-terms");
        ui::Customer::pressKey(Qt::Key_Escape);
        EXPECT_TRUE(comesToRead("注册新用户"));
    }
}

TEST_F(RegistrationTest, aLoginByTheWalletAppClosesIt)
{
    openFromAccountTab();
    walletLogsIn();
    EXPECT_TRUE(session.isUserLogin());
    EXPECT_EQ(depth(), 1);
}

TEST_F(RegistrationTest, aLoginByTheWalletAppClosesTheWholeFlowAlsoUnderTheTerms)
{
    openFromLoginFor("address://");
    tap("《Velora交易条款》");
    // The terms lie on top of the registration, which itself was opened from the login. A login
    // from outside has to close them together and then open the link that was waiting.
    walletLogsIn();
    EXPECT_FALSE(VLTabBarController::current()->presented());
    EXPECT_TRUE(comesToRead("我的地址簿"));
}

class WebRegistrationTest : public RegistrationTest {
protected:
    void SetUp() override
    {
        // Has to come before the base set-up, so that whatever runs there already finds the shop
        // using web pages for the login.
        shop.useWebLogin(true);
        RegistrationTest::SetUp();
    }
};

TEST_F(WebRegistrationTest, thePageRegistersToo)
{
    openFromAccountTab();
    typeInPage("手机号", Mobile);
    typeInPage("密码：6-20个字符", Password);
    tapInPage("获取激活码");
    EXPECT_TRUE(comesToRead("激活码已发送"));
    savePicture("register-web");
    tapInPage("完成注册");
    EXPECT_TRUE(comesToRead("激活码错误或已过期"));

    typeInPage("激活码", codeSentTo(shop, Mobile));
    tapInPage("完成注册");
    EXPECT_TRUE(comesToRead("恭喜注册成功"));
    EXPECT_EQ(session.phone, Mobile);
    EXPECT_EQ(shop.customer(Mobile).password, Password);
}

TEST_F(WebRegistrationTest, theLoginPageLeadsThere)
{
    open("login://");
    tapInPage("注册新用户");
    EXPECT_TRUE(comesToRead("完成注册"));
    // Both pages must be told the same device identifier, whichever of them the customer saw
    // first.
    EXPECT_EQ(lastRequest("/account/register.html").value("udid"), lastRequest("/account/login.html").value("udid"));
}

TEST(Contacts, areRecognisedAndMasked)
{
    // The line break at the end is a case of its own: a pattern that ends in a plain $ would
    // accept it. The bar in "1|812345678" does count as valid.
    for (const auto &[text, isMobile] : { std::pair { "13812345678", true }, { "1|812345678", true },
             { "12812345678", false }, { "1381234567", false }, { "13812345678\n", false } })
        EXPECT_EQ(isMobileNumber(text), isMobile) << text;
    for (const auto &[text, isEmail] :
        { std::pair { "a.b+c@x--y.com.cn", true }, { "a..b@x.cn", false }, { "a@x.c", false }, { "a@x.cn\n", false } })
        EXPECT_EQ(isEmailAddress(text), isEmail) << text;
    // How much of the name stays visible depends on its length: six letters keep three in front
    // and two behind, three letters keep two in front, and two letters keep none.
    for (const auto &[email, masked] : { std::pair { "abcdef@x.cn", "abc***ef@x.cn" }, { "abc@x.cn", "ab***@x.cn" },
             { "ab@x.cn", "***@x.cn" }, { "@a@x.cn", "@x.cn" } })
        EXPECT_EQ(encryptionEmail(email), masked);
    // Three digits stay in front and four behind. "13" has nothing left for the end, so just the
    // stars follow it.
    EXPECT_EQ(encryptionMobile("13812345678"), "138****5678");
    EXPECT_EQ(encryptionMobile("13"), "13****");
}
