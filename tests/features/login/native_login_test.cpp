/*
 * Takes the shop's own login form through success, refusal, captcha, cancelling and lost replies,
 * and the wallet app's login through its return link. Tests type into the form as a customer
 * would, then compare the session, the requests sent and the outcomes reported to whoever asked
 * for the login. Some hold or break the login's reply, because what the app does with a late or
 * missing one matters as much as a plain answer.
 */
#include "core/request/model.h"
#include "core/session/user_info.h"
#include "features/login/login_form.h"
#include "sampleshop/json.h"
#include "sampleshop/state/world.h"
#include "shell/login_presenter.h"
#include "support/codes.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"

using VLUIUtils::isLogin;

class NativeLoginTest : public ShopTest {
protected:
    // Each outcome is noted when its action runs. The actions refer to the fixture without owning
    // it, so it must outlive them. The form has come to rest on return and can be typed into.
    void askForLogin()
    {
        VLUIUtils::showloginViewControllerSuccess(
            Action<>::unowned([this] { outcomes += "success"; }), Action<>::unowned([this] { outcomes += "failed"; }));
        skipAnimations();
    }

    // The form must be on the screen, since the button found is dereferenced.
    static bool canSend() { return findView<SubmitButton>()->isEnabled(); }

    // Holds the outcomes in the order they came. Comparing the whole list also catches a second
    // report or a contrary one.
    QStringList outcomes;
};

TEST_F(NativeLoginTest, aLinkThatNeedsAnAccountOpensAfterTheLogin)
{
    shop.on("login_user").edit([](sampleshop::Json &reply) {
        reply["task_msg"] = { { "errorCode", 0 }, { "errorMsg", "获得 5 积分" } };
    });
    open("address://");
    savePicture("login-empty");
    // The blanks around the name don't hinder the login, and the form keeps them for the next
    // time, as checked at the end.
    typeLogin(" lin ", "velora1");

    EXPECT_TRUE(comesToRead("获得 5 积分"));
    EXPECT_TRUE(eventually([] { return VLUIUtils::selectedTab()->screens().size() == 2; }));
    const VLUserInfo &session = VLUserInfo::sharedUserInfo();
    EXPECT_EQ(session.nickName, shop.customer("lin").nickname);
    EXPECT_EQ(session.loginType, "0");
    waitForReplies();
    EXPECT_EQ(lastRequest("send_token").value("user_id"), QString::number(shop.customer("lin").id));

    // The next login finds the form filled, as it was typed.
    askForLogin();
    EXPECT_TRUE(comesToRead(" lin "));
    EXPECT_TRUE(canSend());
}

TEST_F(NativeLoginTest, nothingIsSentWithoutNameAndPassword)
{
    askForLogin();
    // A name made of blanks doesn't count as a name. A password does: once x has joined the name,
    // the single blank is enough to send.
    typeLogin("  ", " ");
    EXPECT_FALSE(canSend());
    type("x"); // Return has led back to the name.
    EXPECT_TRUE(canSend());
    waitForReplies();
    EXPECT_TRUE(sent("login_user").isEmpty());
}

TEST_F(NativeLoginTest, aReplyWithoutACustomerLogsNobodyIn)
{
    // The reply still reports success but names no customer. No session may begin, and the form
    // must be ready for another attempt.
    shop.on("login_user").remove("/userinfo");
    askForLogin();
    typeLogin("lin", "velora1");
    waitForReplies();
    EXPECT_FALSE(VLUserInfo::sharedUserInfo().isUserLogin());
    EXPECT_TRUE(canSend());
}

TEST_F(NativeLoginTest, afterWrongPasswordsACaptchaMustBeRead)
{
    askForLogin();
    typeLogin("lin", "velora");
    // typeLogin makes the first attempt and each round adds one, so four are sent. Waiting in
    // between lets a message go, so that the next round reads a new one.
    for (int attempt = 0; attempt < 3; ++attempt) {
        EXPECT_TRUE(comesToRead("用户名或密码错误"));
        skipTime(3);
        tap(*findView<SubmitButton>());
    }
    ASSERT_TRUE(comesToRead("验证码"));
    EXPECT_TRUE(reads("lin"));
    // Blanks don't count towards the captcha's length, so these three letters are too few to send.
    type(" abc ");
    EXPECT_FALSE(canSend());
    waitForReplies();
    savePicture("login-captcha");
    // Replaces the last blank with a fourth character, which makes the captcha long enough to be
    // sent, though wrong. The shop's refusal then brings a second picture.
    type("\b#\n");
    EXPECT_TRUE(comesToRead("您输入的验证码有误"));
    waitForReplies();
    EXPECT_EQ(sent("/captcha/").size(), 2);

    tap("lin");
    // The first return leads from the name to the password, where 1 completes velora to velora1.
    // The next return leads to the captcha, and the last one sends.
    type("\n1\n" + shownCaptcha(shop) + '\n');
    EXPECT_TRUE(eventually([&] { return outcomes == QStringList { "success" }; }));
}

TEST_F(NativeLoginTest, givingUpSilencesTheLoginUnderWay)
{
    auto fault = shop.on("login_user");
    fault.hold();
    askForLogin();
    typeLogin("lin", "velora1");
    // Only once the shop has the request are the second tap and the cancelling sure to happen
    // while the login is under way.
    ASSERT_TRUE(eventually([&] { return !shop.requests("login_user").isEmpty(); }));
    tap(*findView<SubmitButton>());
    tap("注册");
    EXPECT_TRUE(reads("第三方帐号登录"));

    tap("取消");
    // The reply is let through only after cancelling. Coming late, it must neither log anybody in
    // nor add a second outcome.
    fault.release();
    waitForReplies();
    EXPECT_EQ(outcomes, QStringList { "failed" });
    EXPECT_EQ(sent("login_user").size(), 1);
    EXPECT_FALSE(isLogin());
}

TEST_F(NativeLoginTest, aLoginWhoseReplyIsLostNeitherKeepsTheFormerCustomerNorBeginsASessionForNobody)
{
    logIn("lin");
    shop.expireSessions();
    askForLogin();
    typeLogin("new", "wrong");
    ASSERT_TRUE(comesToRead("用户名或密码错误"));
    tap("取消");
    EXPECT_TRUE(isLogin()); // A refusal leaves no doubt.

    skipTime(3);
    // Unlike a refusal, a lost reply leaves open whether the shop has changed the session to the
    // other customer. The app therefore can't go on as the former one.
    shop.on("login_user").hangUp();
    askForLogin();
    typeLogin("new", "velora1");
    ASSERT_TRUE(comesToReadPart("网络不给力"));
    tap("取消");
    EXPECT_FALSE(isLogin());

    // Coming back to the front must not revive a session either.
    ui::LifeCycle::enterBackground();
    ui::LifeCycle::enterForeground({});
    waitForReplies();
    EXPECT_FALSE(isLogin());
}

TEST_F(NativeLoginTest, theWalletAppCanFinishTheLogin)
{
    QString code;
    // The code is stored for the same wallet user, 2088, whom the return link names, so the shop
    // will accept it once it arrives.
    shop.withWorld([&](sampleshop::World &world) {
        world.codes.send("alipay:2088", world.now());
        code = world.codes.lastSentTo("alipay:2088");
    });
    const auto answer = [](const QString &code) {
        ui::LifeCycle::enterForeground(
            { "velora://safepay?alipay_user_id=2088&auth_code=" + code, "com.alipay.iphoneclient" });
        waitForReplies();
    };
    askForLogin();
    shop.on("ali_oauth_token").error(ErrorCode::BadSignature).always();
    answer("unheard");
    skipTime(1);
    EXPECT_FALSE(reads("支付宝账号登录中..."));
    shop.clearFaults();
    // Counts what the refused answer has sent so far, however often it was tried. The wrong and
    // the right code then add one request each, and the repeated right code adds none, hence
    // refused + 2.
    const qsizetype refused = sent("ali_oauth_token").size();
    answer("wrong");
    EXPECT_FALSE(isLogin());

    answer(code);
    EXPECT_EQ(outcomes, QStringList { "success" });
    EXPECT_EQ(VLUserInfo::sharedUserInfo().loginType, "1");

    answer(code);
    EXPECT_EQ(sent("ali_oauth_token").size(), refused + 2);
}
