#pragma once

#include "core/session/user_info.h"
#include "features/login/captcha_source.h"
#include "features/login/credentials_form.h"
#include "features/login/registration/phone_activate_vc.h"
#include "features/login/registration/reg_rules_web_vc.h"
#include "features/login/session.h"
#include "kit/waiting/asking.h"
#include "shell/current_customer.h"

// The client's own registration, by mobile number or e-mail address. It logs the new customer in, and leaves.
class VLRegisterVC : public ui::ViewController, public ForAnybody {
public:
    explicit VLRegisterVC(Action<bool> completion = {}); // Of the login flow that it is a part of.

private:
    void viewDidLoad() override;
    void viewDidAppear() override;
    void addRulesView();
    void configView();
    void textFieldChange();
    void addRulesLink(double &left, const QString &title, VLRegRulesWebVC::Rules rules);

    void registerButtonPressed();
    void phoneRegisterDataDidLoad(const VLModel &reply);
    void emailRegisterDataDidLoad(const VLModel &reply);
    void showPhoneActivateVC();

    void didRegister(const IfNotRegistered &ifNot);
    void logIn();
    void doubtfulLoginDataDidLoad(const VLUserLogin &reply);
    void loginDataDidLoad(const VLUserLogin &reply);
    void leaveAccountTab(ui::NavigationController &tab, bool isRewarded);

    const Action<bool> completion_;
    VLUserService service_;
    SavedLogin account_; // As it was sent.
    QString registeredName_; // Of the account that has been made. All that it still needs is the login.
    IfNotRegistered ifNotRegistered_;
    Asking asking_;
    LoginAttempt attempt_;

    const Ref<CredentialsForm> form_;
    const Ref<CaptchaSource> captcha_ = make<CaptchaSource>(form_->captchaView);
    const Ref<ui::View> rulesView_ = make<ui::View>(QRectF(0, 0, 320, 45));
    const Ref<ui::Button> acceptButton_ = make<ui::Button>(QRectF(0, 0, 45, 45));
};
