#pragma once

#include "features/login/login_form.h"
#include "services/account/user_service.h"
#include "ui/screens/view_controller.h"
#include "ui/scrolling/scroll_view.h"

struct SavedLogin;

// The client's own login: name and password, and a captcha once the server asks for one.
class VLLoginVC : public ui::ViewController, public ui::TextDelegate, public ui::ScrollDelegate {
public:
    explicit VLLoginVC(Action<bool> completion); // Hears, once the flow has gone, whether somebody has logged in.

private:
    void viewDidLoad() override;
    void configView();
    void fillIn(const SavedLogin &saved);
    void textFieldChange();
    bool needShowCaptchView() const { return !captchaField_->isHidden(); }
    void showCaptcha();

    void login();
    void setWaiting(bool waiting);
    void loginDataDidLoad(const VLUserLogin &reply);
    void finish(bool isLoggedIn);

    void didBeginEditing(ui::TextField &field) override { static_cast<FormField &>(field).setMarked(true); }
    void didEndEditing(ui::TextField &field) override { static_cast<FormField &>(field).setMarked(false); }
    void didChangeText(ui::TextField &) override { textFieldChange(); }
    void didPressReturn(ui::TextField &field) override;
    void willBeginDragging(ui::ScrollView &) override { view().endEditing(); }

    Action<bool> completion_;
    VLUserService loginService_;
    QString capIndex_;

    const Ref<ui::ScrollView> scrollView_ = make<ui::ScrollView>();
    const Ref<FormField> usernameField_ = make<FormField>(QRectF(15, 15, 290, FormField::Height), "手机号/邮箱/昵称");
    const Ref<FormField> passwordField_ = make<FormField>(QRectF(15, 60, 290, FormField::Height), "密码");
    const Ref<FormField> captchaField_ = make<FormField>(QRectF(15, 105, 140, FormField::Height), "验证码");
    const Ref<CaptchaView> captchaView_ = make<CaptchaView>(QPointF(155, 105));
    const Ref<SubmitButton> loginButton_ = make<SubmitButton>();
    Ref<ui::View> thirdloginView_;
    Ref<ui::Button> registerButton_;
};
