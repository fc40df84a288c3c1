#pragma once

#include "features/login/credentials_form.h"
#include "features/login/session.h"
#include "kit/waiting/asking.h"
#include "services/account/user_service.h"
#include "shell/current_customer.h"
#include "ui/screens/view_controller.h"

class VLOAuth2VC;
struct SavedLogin;

// The client's own login: name and password, and a captcha once the server asks for one; or an outside account.
class VLLoginVC : public ui::ViewController, public ForAnybody {
public:
    explicit VLLoginVC(Action<bool> completion); // Hears, once the flow has gone, whether somebody has logged in.

    void makeWay() override { finish(false); }

private:
    void viewDidLoad() override;
    void configView();
    void fillIn(const SavedLogin &saved);
    void textFieldChange();
    void showCaptcha();

    void login();
    void loginDataDidLoad(const VLUserLogin &reply);
    void getThirdLoginToken(const Value &account);
    void thirdLoginDataDidLoad(const VLUserLogin &reply);
    void welcome(const VLUserLogin &reply);
    void finish(bool isLoggedIn);

    Action<bool> completion_;
    VLUserService loginService_;
    Asking asking_;
    Asking thirdLogin_;
    Weak<VLOAuth2VC> authorisation_; // The screen that waits for it.
    QString capIndex_;
    LoginAttempt attempt_;

    const Ref<CredentialsForm> form_;
    Ref<ui::View> thirdloginView_;
    Ref<ui::Button> registerButton_;
};
