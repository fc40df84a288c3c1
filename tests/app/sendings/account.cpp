/*
 * Lists requests that the account and security screens send, each with the steps that lead up to
 * it, the step that sends it and, where there is one, a text that is read afterwards. Nothing is
 * opened while the list is built: the rows hold functions for a test to call, preparation first.
 * The steps share nothing but the screen, so each relies on the texts that the one before has left
 * there. Short lambdas are built into longer ones, as verifyBy is into enterCode.
 */
#include "app/sendings/sent_things.h"
#include "features/account/swiping.h"
#include "features/security/mobile_binding_vc.h"
#include "features/security/password_screens.h"
#include "features/security/security_center_verify_vc.h"
#include "ui/controls/switch.h"
#include "ui/screens/navigation_controller.h"

static constexpr auto Mobile = "13812345678";
// The middle four digits of Mobile are masked, which leaves 138 and 5678. The text is tapped, so
// it has to match what the screen shows.
static constexpr auto MobileWay = "手机 [138****5678]";
static constexpr auto EmailWay = "邮箱 [li***@example.com]";
static constexpr auto FirstAddress = "林小满 13812345678";

QList<Sent> SentThings::inTheAccount()
{
    const auto changeAddress = [] {
        open("address://");
        tap(FirstAddress);
    };
    // A line break ends a field and leads to the next, so the texts follow the order of the form.
    // The last has none, which leaves the saving to the tap.
    const auto writeAddress = [] {
        open("address://");
        tap("新增收货地址");
        typeInto("收货人姓名", "周舟\n");
        ui::Customer::pressKey(Qt::Key_Return); // Takes the region that the picker offers.
        type("东四 1 号\n100010\n13900000002");
    };
    // Starts from the form as writeAddress has filled it and changes one line, so that the second
    // saving differs from the first.
    const auto addSecondAddress = [] {
        tap("东四 1 号");
        type("院\n");
        tap("保存");
    };
    const auto deleteAddress = [] {
        // The row is found by its text, and its height tells where to swipe to uncover the delete
        // button.
        swipeAt(ui::Customer::middleOf(*ui::Customer::viewReading(FirstAddress)).y());
        tap("删除");
    };
    const auto deleteWish = [] {
        swipeAt(100);
        tap("删除");
    };
    const auto openPushSettings = [] {
        open("setting://");
        tap("推送设置");
    };
    const auto openMessageSettings = [] {
        open("msgcenter://");
        // The button is reached by its place in the bar, as the first on the right, so it has to
        // be there.
        tap(*VLUIUtils::selectedTab()->top()->navigationItem().right().first());
    };
    const auto turnSwitch = [] { tap(*findView<ui::Switch>()); };
    const auto writeFeedback = [] {
        open("feedback://");
        typeInto("请写下您的意见或建议", "打不开");
    };
    // Finds the field by what writeFeedback has typed, so it works after that only.
    const auto writeMore = [] {
        typeInto("打不开", "，也关不上");
        tap("提交");
    };

    // Copied into the lambdas below, since they are called after this function has returned.
    const IdentityProof proof { .mobile = Mobile, .code = CheckedCode };
    // Takes a function that makes the screen, so that the screen is made when the case runs and
    // not with the list. The password goes to the field that has the focus.
    const auto setPassword = [](const auto &makeScreen) {
        return [makeScreen] {
            push(makeScreen());
            type("velora2");
        };
    };
    // The mobile number is chosen at first, so a tap on it opens the choice and the second tap
    // picks from that. With MobileWay the same entry is picked again. ASSERT_TRUE needs a lambda
    // that returns void.
    const auto verifyBy = [](const QString &way) {
        push(make<VLSecurityCenterVerifyVC>(VerifyStyle::LoginPassword, true));
        tap(MobileWay);
        tap(way);
        ASSERT_TRUE(ceasesToRead("选择验证方式"));
    };
    const auto enterCode = [verifyBy](const QString &way) {
        return [verifyBy, way] {
            verifyBy(way);
            tap("获取验证码");
            typeInto("请输入", CheckedCode);
        };
    };
    const auto enterPaymentPassword = [verifyBy] {
        verifyBy("通过支付密码验证");
        typeInto("请输入", PaymentPassword);
    };
    const auto changePaymentPassword = [] {
        push(make<VLPaymentPasswordEditVC>());
        type(PaymentPassword);
        typeInto("新密码：", "velora2");
    };
    // Stops before the code is asked for, because that request has a row of its own. The lambda
    // bind goes on from here.
    const auto askToBind = [proof] {
        push(make<VLMobileBindingVC>(proof));
        typeInto("请输入：", "13700001111");
    };
    const auto bind = [askToBind] {
        askToBind();
        tap("获取验证码");
        typeInto("请输入", CheckedCode);
    };

    // The expected text may be a refusal, as for account_bind_mobile: it shows just as well that
    // an answer has come. A class may recur, since its rows differ in the action.
    return {
        { "AddressEntry", "modify_address", changeAddress, tapping({ "保存" }), "我的地址簿", Sent::Harmless,
            "修改地址失败:系统繁忙" },
        { "AddressEntry", "add_address", writeAddress, tapping({ "保存" }), "周舟 13900000002", addSecondAddress,
            "新增地址失败:系统繁忙" },
        { "AddressListViewController", "delete_address", opening("address://"), deleteAddress, nullptr,
            Sent::Harmless },
        { "MyWishViewController", "delete_wishlist", opening("wishlist://"), deleteWish, nullptr, Sent::Harmless },
        { "SwitchRow", "switch_message", openPushSettings, turnSwitch, nullptr, Sent::Harmless },
        { "SwitchRow", "news_notification_switch", openMessageSettings, turnSwitch, nullptr, Sent::Harmless },
        { "FeedbackTableViewController", "add_feedback", writeFeedback, tapping({ "提交" }), "提交成功", writeMore },

        { "SecurityForm", "set_payment_password",
            setPassword([proof] { return make<VLPaymentPasswordSetUpVC>(proof); }), tapping({ "确定" }),
            "恭喜，支付密码设置成功！" },
        { "SecurityForm", "account_reset_password", setPassword([proof] { return make<VLUserPasswordSetUpVC>(proof); }),
            tapping({ "确定" }), "恭喜，登录密码修改成功！" },
        { "SecurityForm", "change_payment_password", changePaymentPassword, tapping({ "确定" }),
            "恭喜，支付密码修改成功！" },
        { "SecurityForm", "loginapi_send_email_vcode", [verifyBy] { verifyBy(EmailWay); }, tapping({ "获取验证码" }),
            "验证码已发送至邮箱！", Sent::Harmless },
        { "SecurityForm", "loginapi_check_email_vcode", enterCode(EmailWay), tapping({ "确定" }), "验证码错误或已过期",
            Sent::Harmless },
        { "SecurityForm", "loginapi_check_sms_vcode", enterCode(MobileWay), tapping({ "确定" }), "设置登录密码",
            Sent::Harmless },
        { "SecurityForm", "check_payment_password", enterPaymentPassword, tapping({ "确定" }), "设置登录密码",
            Sent::Harmless },
        { "SecurityForm", "loginapi_send_sms_vcode", askToBind, tapping({ "获取验证码" }), "验证码已发送至手机！",
            Sent::Harmless },
        { "SecurityForm", "account_bind_mobile", bind, tapping({ "确定" }), "验证码错误或已过期" },
    };
}
