#include "features/login/login_vc.h"

#include "base/notices.h"
#include "core/logs/user_operate_log.h"
#include "core/session/user_info.h"
#include "features/login/session.h"
#include "kit/palette.h"
#include "kit/view_parts.h"
#include "shell/app_notices.h"
#include "shell/screens.h"
#include "shell/share/oauth2_vc.h"
#include "shell/shop_banner.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/label.h"

using ReturnKey = ui::TextField::ReturnKey;

static constexpr int ShortestCaptcha = 4;

static Ref<ui::View> makeThirdLoginView(const Action<OutsideAccount> &chosen)
{
    const auto block = make<ui::View>(QRectF(0, 0, 320, 86));
    addLabel(*block, { 107, 0, 106, 15 }, "第三方帐号登录", 12, Palette::mid, Qt::AlignCenter);
    for (const double x : { 15, 213 })
        addBox(*block, { x, 8, 92, 0.5 }, Palette::rowLine);

    using enum OutsideAccount;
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

// Logging in may be one of the welfare club's tasks.
static void showTaskMessage(const Value &task)
{
    if (task["errorCode"] && task["errorCode"].integer() == 0)
        showShopBanner(task["errorMsg"].text());
}

VLLoginVC::VLLoginVC(Action<bool> completion)
    : completion_(std::move(completion))
{
}

void VLLoginVC::viewDidLoad()
{
    setTitle("登录");
    registerButton_ = ui::barButton("注册", { this, [this] { push(screens().registration(completion_)); } });
    navigationItem().setLeft({ ui::barButton("取消", { this, [this] { finish(false); } }) });
    navigationItem().setRight({ registerButton_ });

    fillWith(view(), scrollView_);
    scrollView_->setBackground(Palette::white);
    scrollView_->setAlwaysBounces(Qt::Vertical);
    scrollView_->setDelegate(this);

    for (const auto &field : { usernameField_, passwordField_, captchaField_ })
        scrollView_->add(field).setDelegate(this);
    usernameField_->setReturnKey(ReturnKey::Next);
    passwordField_->setReturnKey(ReturnKey::Join);
    passwordField_->setSecure(true);
    captchaField_->setReturnKey(ReturnKey::Join);
    captchaField_->setHidden(true);
    scrollView_->add(captchaView_).setHidden(true);
    scrollView_->add(loginButton_).on(ui::Tapped, { this, &VLLoginVC::login });
    thirdloginView_ = makeThirdLoginView({ this, [this](OutsideAccount kind) { push(make<VLOAuth2VC>(kind)); } });
    scrollView_->add(thirdloginView_);
    configView();

    VLKeyChain::load({ this, &VLLoginVC::fillIn });
    observe(AppNotice::walletDidLogIn, { this, [this] { finish(true); } });
}

void VLLoginVC::configView()
{
    const double formBottom = captchaField_->y() + (needShowCaptchView() ? FormField::Height : 0);
    loginButton_->setPosition({ view().width() / 2, formBottom + 25 + SubmitButton::Side / 2 });
    thirdloginView_->setY(loginButton_->frame().bottom() + 45);
    scrollView_->setContentSize({ view().width(), thirdloginView_->frame().bottom() + 20 });
    textFieldChange();
}

// The secret store may answer late, after the customer has begun to type.
void VLLoginVC::fillIn(const SavedLogin &saved)
{
    if (!usernameField_->text().isEmpty() || !passwordField_->text().isEmpty())
        return;
    usernameField_->setText(saved.userName);
    passwordField_->setText(saved.password);
    textFieldChange();
}

void VLLoginVC::textFieldChange()
{
    loginButton_->setEnabled(!usernameField_->text().trimmed().isEmpty() && !passwordField_->text().isEmpty()
        && (!needShowCaptchView() || captchaField_->text().trimmed().size() >= ShortestCaptcha));
}

void VLLoginVC::showCaptcha()
{
    captchaField_->setHidden(false);
    captchaField_->setText({});
    captchaView_->setHidden(false);
    passwordField_->setReturnKey(ReturnKey::Next);
    configView();
}

void VLLoginVC::didPressReturn(ui::TextField &field)
{
    if (&field == usernameField_.get())
        passwordField_->focus();
    else if (&field == passwordField_.get() && needShowCaptchView())
        captchaField_->focus();
    else if (loginButton_->isEnabled())
        login();
    else
        usernameField_->focus();
}

void VLLoginVC::login()
{
    view().endEditing();
    UserOperateLog::addUserOperate(LogPage::Login, LogEvent::LogIn);
    loginService_.signInForUserEncodePwsAndPost(usernameField_->text().trimmed(), passwordField_->text(),
        { capIndex_, captchaField_->text().trimmed() }, { this, &VLLoginVC::loginDataDidLoad });
    setWaiting(true);
}

void VLLoginVC::setWaiting(bool waiting)
{
    loginButton_->setWaiting(waiting);
    scrollView_->setInteractive(!waiting);
    registerButton_->setEnabled(!waiting);
}

void VLLoginVC::loginDataDidLoad(const VLUserLogin &reply)
{
    setWaiting(false);
    if (reply.errorCode == ErrorCode::CaptchaNeeded) {
        showCaptcha();
        captchaField_->focus();
        capIndex_ = reply.errorMsg;
        captchaView_->load(reply.dictOriginalData["url"].text());
    } else if (reply.errorCode == ErrorCode::CaptchaWrong) {
        showCaptcha();
        captchaView_->refresh();
        showLoginToast("您输入的验证码有误");
    } else if (reply.hasError) {
        showLoginToast(reply.getErrorMsg());
    } else {
        beginSession(*reply.userInfo, LoginType::Own);
        VLKeyChain::save({ usernameField_->text(), passwordField_->text() });
        finish(true);
        showTaskMessage(reply.dictOriginalData["task_msg"]);
    }
}

void VLLoginVC::finish(bool isLoggedIn)
{
    loginService_.cancelService();
    view().endEditing();
    dismiss(ui::Animated::Yes,
        Action<>::unowned([isLoggedIn, completion = std::exchange(completion_, {})] { completion(isLoggedIn); }));
}
