/*
 * Logs a customer in by name and password or through an outside account. The two ways have
 * separate requests, asking_ and thirdLogin_, but share attempt_ and end in beginSession() and
 * welcome(). The server may answer the first way with a demand for a captcha, which makes the form
 * grow and the next login() send it along. finish() closes the screen for success and cancelling
 * alike, and hands the result to the completion.
 */
#include "features/login/login_vc.h"

#include "base/configuration.h"
#include "base/notices.h"
#include "core/logs/user_operate_log.h"
#include "core/request/identity.h"
#include "core/session/user_info.h"
#include "kit/palette.h"
#include "kit/view_parts.h"
#include "shell/app_notices.h"
#include "shell/screens.h"
#include "shell/share/oauth2_vc.h"
#include "shell/shop_banner.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/label.h"

static Ref<ui::View> makeThirdLoginView(const Action<OutsideAccount> &chosen)
{
    const auto block = make<ui::View>(QRectF(0, 0, 320, 86));
    addLabel(*block, { 107, 0, 106, 15 }, "第三方帐号登录", 12, Palette::mid, Qt::AlignCenter);
    for (const double x : { 15, 213 })
        addBox(*block, { x, 8, 92, 0.5 }, Palette::rowLine);

    using enum OutsideAccount;
    // Three buttons of 54 with gaps of 20 start at 59, 133 and 207. The last ends at 261, which
    // leaves 59 on the right as well.
    QRectF place(59, 32, 54, 54);
    for (const auto &[picture, account] :
        { std::pair { "third_alipay", Alipay }, { "third_sina", Sina }, { "third_tc", Tencent } }) {
        auto &button = block->add(make<ui::Button>(place));
        button.setImage(picture);
        button.on(ui::Tapped, { block.get(), [chosen, account] { chosen(account); } });
        place.translate(place.width() + 20, 0);
    }
    return block;
}

VLLoginVC::VLLoginVC(Action<bool> completion)
    : completion_(std::move(completion))
    , form_(make<CredentialsForm>("手机号/邮箱/昵称", "密码",
          CredentialsForm::Events { { this, &VLLoginVC::textFieldChange }, { this, &VLLoginVC::login } }))
{
}

void VLLoginVC::viewDidLoad()
{
    setTitle("登录");
    // The registration gets the completion too, so a caller hears of a login from either screen.
    registerButton_ = ui::barButton("注册", { this, [this] { push(screens().registration(completion_)); } });
    navigationItem().setLeft({ ui::barButton("取消", { this, [this] { finish(false); } }) });
    navigationItem().setRight({ registerButton_ });

    fillWith(view(), form_);
    thirdloginView_ = makeThirdLoginView({ this, [this](OutsideAccount kind) { push(make<VLOAuth2VC>(kind)); } });
    form_->add(thirdloginView_);
    configView();

    // Asked for only when the form is laid out, as the answer is written into its fields.
    VLKeyChain::load({ this, &VLLoginVC::fillIn });
    observe(getThirdLoginTokenNotice, { this, &VLLoginVC::getThirdLoginToken });
    // The session isn't begun here; this only closes the screen.
    observe(AppNotice::walletDidLogIn, { this, [this] { finish(true); } });
}

void VLLoginVC::configView()
{
    // Without a captcha the button's top is at 105 + 25 = 130, and with one at 160. The outside
    // accounts follow 45 below the button, so this has to run again whenever the captcha appears.
    const double formBottom = form_->captchaField->y() + (form_->showsCaptcha() ? FormField::Height : 0);
    form_->button->setPosition({ view().width() / 2, formBottom + 25 + SubmitButton::Side / 2 });
    thirdloginView_->setY(form_->button->frame().bottom() + 45);
    form_->setContentSize({ view().width(), thirdloginView_->frame().bottom() + 20 });
    // A visible captcha is one more thing to fill in, so the button's state may have changed too.
    textFieldChange();
}

// The secret store may answer late, after the customer has begun to type.
void VLLoginVC::fillIn(const SavedLogin &saved)
{
    // One field with text is enough to leave both alone, so a saved password never joins a name
    // that was typed.
    if (!form_->usernameField->text().isEmpty() || !form_->passwordField->text().isEmpty())
        return;
    form_->usernameField->setText(saved.userName);
    form_->passwordField->setText(saved.password);
    textFieldChange();
}

void VLLoginVC::textFieldChange()
{
    // Name and captcha are trimmed here as in login(), so blanks alone don't count. The password
    // is taken as it is, since blanks may be part of it.
    form_->button->setEnabled(!form_->usernameField->text().trimmed().isEmpty()
        && !form_->passwordField->text().isEmpty()
        && (!form_->showsCaptcha()
            || form_->captchaField->text().trimmed().size() >= CredentialsForm::ShortestCaptcha));
}

void VLLoginVC::showCaptcha()
{
    form_->setShowsCaptcha(true);
    // An old answer doesn't fit a new picture. The empty field also disables the button, by way of
    // configView().
    form_->captchaField->setText({});
    configView();
}

void VLLoginVC::login()
{
    view().endEditing();
    const auto done = asking_.begin(*form_, form_->waiting(), this, &VLLoginVC::loginDataDidLoad);
    // No callback means that a login is already under way, so a second submission ends here.
    if (!done)
        return;
    attempt_.begin(form_->usernameField->text().trimmed());
    // The button sits in the navigation bar, where the form's own waiting doesn't reach it.
    // loginDataDidLoad() enables it again.
    registerButton_->setEnabled(false);
    UserOperateLog::addUserOperate(LogPage::Login, LogEvent::LogIn);
    const auto send = [this, done] {
        // This may run late, when finish() has already cancelled the request; then nothing must be
        // sent.
        if (asking_.isBusy())
            loginService_.signInForUserEncodePwsAndPost(form_->usernameField->text().trimmed(),
                form_->passwordField->text(), { capIndex_, form_->captchaField->text().trimmed() }, done);
    };
    whenStrangerIsOut({ this, send });
}

void VLLoginVC::loginDataDidLoad(const VLUserLogin &reply)
{
    // Both calls come before the branches, as they are due whatever the answer was.
    registerButton_->setEnabled(true);
    attempt_.didEnd(reply);
    // Has to come before the general error: here errorMsg carries the captcha's index for the next
    // login(), not words for the customer.
    if (reply.errorCode == ErrorCode::CaptchaNeeded) {
        showCaptcha();
        form_->captchaField->focus();
        capIndex_ = reply.errorMsg;
        form_->captchaView->load(reply.dictOriginalData["url"].text());
    } else if (reply.errorCode == ErrorCode::CaptchaWrong) {
        showCaptcha();
        // Loads from the address it already has, and capIndex_ stays the same.
        form_->captchaView->refresh();
        showLoginToast("您输入的验证码有误");
    } else if (reply.hasError) {
        showLoginToast(reply.getErrorMsg());
    } else {
        beginSession(*reply.userInfo, LoginType::Own);
        // Only what the server has accepted is stored, for fillIn() to offer next time.
        VLKeyChain::save({ form_->usernameField->text(), form_->passwordField->text() });
        welcome(reply);
    }
}

// The outside account's screen does the waiting. Whoever has left that and chosen another account means the new one.
void VLLoginVC::getThirdLoginToken(const Value &account)
{
    const QString openId = account["openId"].text();
    const QString proof = Utilities::md5(openId + ',' + Configuration::value("salts.third_login").text()).toLower();
    // Remembered for a failed login, so that its page can start over. The cast gives null if
    // another screen is on top.
    authorisation_ = dynamic_cast<VLOAuth2VC *>(navigationController()->top());
    // An older request must go first, or begin() would have no callback for this one.
    thirdLogin_.cancel();
    attempt_.begin();
    loginService_.thirdLogin(account["third_name"].text(), openId, proof,
        thirdLogin_.begin(view(), Waiting::none(), this, &VLLoginVC::thirdLoginDataDidLoad));
}

void VLLoginVC::thirdLoginDataDidLoad(const VLUserLogin &reply)
{
    attempt_.didEnd(reply);
    if (reply.hasError) {
        // The customer may have left that screen before the reply came.
        if (authorisation_)
            authorisation_.get()->startOver();
        return showLoginToast(reply.getErrorMsg());
    }
    VLUserModel user = *reply.userInfo;
    // Blanked in a copy, so the session of an outside account begins without these three.
    user.nickname = user.email = user.phone = "";
    beginSession(user, LoginType::Outside);
    welcome(reply);
}

void VLLoginVC::welcome(const VLUserLogin &reply)
{
    finish(true);
    // Logging in may be one of the welfare club's tasks.
    if (const Value task = reply.dictOriginalData["task_msg"]; task["errorCode"] && task["errorCode"].integer() == 0)
        showShopBanner(task["errorMsg"].text());
}

void VLLoginVC::finish(bool isLoggedIn)
{
    // Gives up whatever is still running before the screen goes, so no late reply comes back to
    // it.
    attempt_.giveUp();
    asking_.cancel();
    thirdLogin_.cancel();
    view().endEditing();
    if (presented()) // The registration's terms, when the wallet app has logged somebody in.
        dismiss(ui::Animated::No);
    // The completion is moved out of the screen and runs after the dismissal, with a copy of the
    // result.
    dismiss(ui::Animated::Yes,
        Action<>::unowned([isLoggedIn, completion = std::exchange(completion_, {})] { completion(isLoggedIn); }));
}
