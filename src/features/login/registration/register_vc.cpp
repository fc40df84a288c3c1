/*
 * Registers a customer by mobile number or e-mail address and then logs him in with the same name
 * and password. The name decides the way: a number goes through the activation screen, an address
 * needs a captcha and a short wait, and both meet in didRegister. From there logIn takes over, and
 * its success saves the account and closes the flow. After a lost answer ifNotRegistered_ carries
 * the failure message until a login settles whether the account exists.
 */
#include "features/login/registration/register_vc.h"

#include "base/notices.h"
#include "core/logs/user_operate_log.h"
#include "core/request/outcome.h"
#include "features/login/contacts.h"
#include "kit/dialogs/alert_view.h"
#include "kit/view_parts.h"
#include "shell/app_notices.h"
#include "shell/navigation_controller.h"
#include "shell/screens.h"
#include "shell/tab_bar_controller.h"

static constexpr double RulesFontSize = 13; // The largest at which the row fits the window.
static constexpr double LoginDelaySeconds = 1.5;

// The room for the next words of the terms row, which `left` moves on past.
static QRectF takeRoomFor(const QString &words, double &left)
{
    // Rounded up, so that no fraction cuts the words off. Starting at 45, words 25.3 wide get 26,
    // and `left` becomes 71.
    const double width = std::ceil(graphics::textSize(words, RulesFontSize).width());
    return { std::exchange(left, left + width), 0, width, 45 };
}

VLRegisterVC::VLRegisterVC(Action<bool> completion)
    : completion_(std::move(completion))
    , form_(make<CredentialsForm>("用户名：请输入手机号码/邮箱", "密码：6-20个英文字母或数字",
          CredentialsForm::Events { .didChangeText = { this, &VLRegisterVC::textFieldChange },
              .submit = { this, &VLRegisterVC::registerButtonPressed },
              .didLeaveName = { this, &VLRegisterVC::configView } }))
{
    setTitle("注册新用户");
}

void VLRegisterVC::viewDidLoad()
{
    fillWith(view(), form_);
    addRulesView();
    configView();
    captcha_->getCaptcha();

    const auto giveWay = [this] {
        if (VLUIUtils::topScreen() == this)
            leave();
    };
    observe(AppNotice::walletDidLogIn, { this, giveWay });
}

void VLRegisterVC::viewDidAppear()
{
    if (!asking_.isBusy())
        form_->usernameField->focus();
}

void VLRegisterVC::addRulesView()
{
    form_->add(rulesView_).add(acceptButton_);
    acceptButton_->setImage("reg_nonselect_btn");
    acceptButton_->setImage("reg_select_btn", ui::Selected);
    acceptButton_->setSelected(true);
    const auto acceptButtonPressed = [this] {
        acceptButton_->setSelected(!acceptButton_->isSelected());
        textFieldChange();
    };
    acceptButton_->on(ui::Tapped, { this, acceptButtonPressed });

    double left = acceptButton_->width();
    addLabel(*rulesView_, takeRoomFor("同意", left), "同意", RulesFontSize);
    addRulesLink(left, "《Velora交易条款》", VLRegRulesWebVC::Rules::Trade);
    addLabel(*rulesView_, takeRoomFor("和", left), "和", RulesFontSize);
    addRulesLink(left, "《Velora社区条款》", VLRegRulesWebVC::Rules::Community);
    addBox(*rulesView_, { 15, 44, 290, 0.5 }, Palette::grey(235));
}

void VLRegisterVC::addRulesLink(double &left, const QString &title, VLRegRulesWebVC::Rules rules)
{
    auto &link = rulesView_->add(make<ui::Button>(takeRoomFor(title, left), title, RulesFontSize));
    link.setTitleColor(Palette::teal);
    link.setTitleColor(Palette::dark, ui::Highlighted);
    link.on(
        ui::Tapped, { this, [this, rules] { present(make<VLNavigationController>(make<VLRegRulesWebVC>(rules))); } });
}

void VLRegisterVC::configView()
{
    // The captcha row is settled first, because the rows below take their places from it. It also
    // changes what the button requires, hence the check at the end.
    form_->setShowsCaptcha(isEmailAddress(form_->usernameField->text().trimmed()));
    rulesView_->setY((form_->showsCaptcha() ? form_->captchaField : form_->passwordField)->frame().bottom());
    form_->button->setPosition({ form_->width() / 2, rulesView_->frame().bottom() + 15 + SubmitButton::Side / 2 });
    form_->setContentSize({ form_->width(), form_->button->frame().bottom() + 20 });
    textFieldChange();
}

void VLRegisterVC::textFieldChange()
{
    form_->button->setEnabled(!form_->usernameField->text().isEmpty() && !form_->passwordField->text().isEmpty()
        && (!form_->showsCaptcha() || form_->captchaField->text().size() >= CredentialsForm::ShortestCaptcha)
        && acceptButton_->isSelected());
}

void VLRegisterVC::registerButtonPressed()
{
    view().endEditing();
    // The login and the saved login use this copy, so typing in the form meanwhile doesn't alter
    // them.
    account_ = { form_->usernameField->text().trimmed(), form_->passwordField->text() };
    const auto &[name, password] = account_;
    const QString captchaText = form_->captchaField->text();
    if (!isMobileNumber(name) && !isEmailAddress(name))
        return form_->refuse(*form_->usernameField, "请输入正确的手机号码/邮箱");
    if (!hasPasswordLength(password))
        return form_->refuse(*form_->passwordField, "密码需要为6-20个英文字母或数字");
    // This account exists or may exist, so only its login is repeated, with the password as now
    // typed. Another name registers afresh.
    if (name == registeredName_)
        return logIn();
    // The captcha row is shown when the name field is left, so the button may have been enabled
    // without it.
    if (isEmailAddress(name) && captchaText.isEmpty())
        return form_->refuse(*form_->captchaField, "请输入验证码");

    const auto done = asking_.begin(*form_, form_->waiting(), this,
        isMobileNumber(name) ? &VLRegisterVC::phoneRegisterDataDidLoad : &VLRegisterVC::emailRegisterDataDidLoad);
    if (!done)
        return;
    if (isMobileNumber(name))
        service_.signupWith(name, password, "1", done);
    else
        service_.signupWithEmail(name, password, { captcha_->key(), captchaText.trimmed() }, done);
    UserOperateLog::addUserOperate(LogPage::Registration, LogEvent::Register);
}

void VLRegisterVC::phoneRegisterDataDidLoad(const VLModel &reply)
{
    // Unlike for an e-mail address, a lost answer stops here too, and pressing again sends the
    // registration again.
    if (reply.hasError)
        return showLoginToast(reply.getErrorMsg());
    VLAlertView::callAlertWhenFree("提交成功!", "激活短信稍后发送到您的手机上,请输入手机中的激活码完成注册.",
        { "好的", { this, &VLRegisterVC::showPhoneActivateVC } });
}

void VLRegisterVC::showPhoneActivateVC()
{
    push(make<VLPhoneActivateVC>(
        account_.userName, account_.password, Action<IfNotRegistered>(this, &VLRegisterVC::didRegister)));
}

void VLRegisterVC::emailRegisterDataDidLoad(const VLModel &reply)
{
    if (!reply.hasError || isOutcomeUnknown(reply)) {
        const Action<> fail(this, [reason = reply.getErrorMsg()] { showLoginToast(reason); });
        // The form keeps waiting for the 1.5 seconds before the login. The rest is then cancelled,
        // because logIn needs asking_ for its own request.
        asking_.rest(*form_, form_->waiting());
        const auto endRest = [this, ifNot = reply.hasError ? IfNotRegistered(fail) : std::nullopt] {
            asking_.cancel();
            didRegister(ifNot);
        };
        after(LoginDelaySeconds, { this, endRest });
    } else if (reply.errorCode == ErrorCode::CaptchaWrong) {
        form_->captchaView->refresh();
        form_->captchaField->setText({});
        // The emptied field is below the shortest captcha, so this disables the button until a new
        // one is typed.
        textFieldChange();
        form_->captchaField->focus();
        showLoginToast("您输入的验证码有误");
    } else {
        showLoginToast(reply.getErrorMsg());
    }
}

void VLRegisterVC::didRegister(const IfNotRegistered &ifNot)
{
    // Set before the login, so that after a failed one the button goes straight to logIn.
    registeredName_ = account_.userName;
    ifNotRegistered_ = ifNot;
    logIn();
}

void VLRegisterVC::logIn()
{
    const auto done = asking_.begin(*form_, form_->waiting(), this,
        ifNotRegistered_ ? &VLRegisterVC::doubtfulLoginDataDidLoad : &VLRegisterVC::loginDataDidLoad);
    if (!done)
        return;
    // Without a name the attempt doesn't count as the former customer's own. If it is given up in
    // doubt and nobody has logged in since, the session is cleared.
    attempt_.begin();
    service_.signInForUserEncodePwsAndPost(account_.userName, account_.password, {}, done);
}

void VLRegisterVC::doubtfulLoginDataDidLoad(const VLUserLogin &reply)
{
    // Success proves the account, and a lost or unreadable answer proves nothing, so
    // ifNotRegistered_ stays for the next try. Another error is taken to mean that there is no
    // account.
    if (!reply.hasError || reply.isNetworkFailure() || reply.errorCode == ErrorCode::Unreadable)
        return loginDataDidLoad(reply);
    attempt_.didEnd(reply);
    registeredName_.clear(); // It can be sent again.
    // Present, because logIn picks this handler only then. It is emptied before the call, so that
    // the next registration starts without it.
    const IfNotRegistered ifNot = std::exchange(ifNotRegistered_, {});
    (*ifNot)();
}

void VLRegisterVC::loginDataDidLoad(const VLUserLogin &reply)
{
    attempt_.didEnd(reply);
    if (reply.hasError)
        return showLoginToast(reply.getErrorMsg());
    beginSession(*reply.userInfo, LoginType::Own);
    VLKeyChain::save(account_);

    // In the account tab this screen is part of the tab's own stack, so the stack is popped
    // instead of dismissed, and completion_ isn't called.
    ui::NavigationController &accountTab = VLTabBarController::current()->tab(Tab::Account);
    if (navigationController() == &accountTab)
        return leaveAccountTab(accountTab, bool(reply.dictOriginalData["task_msg"]));
    // The completion is copied and unowned, because this screen may be gone by the time it runs.
    dismiss(ui::Animated::Yes, Action<>::unowned([completion = completion_] { completion(true); }));
}

// The filled form goes, too, also from under the activation: going back must not lead to it.
void VLRegisterVC::leaveAccountTab(ui::NavigationController &tab, bool isRewarded)
{
    tab.popToRoot(ui::Animated::No);
    if (isRewarded)
        tab.push(screens().registrationSuccess());
}
