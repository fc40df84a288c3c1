#include "features/security/views/code_entry_panel.h"

#include "kit/view_parts.h"

static constexpr auto CaptchaPrompt = "请输入图形验证码";

CodeEntryPanel::CodeEntryPanel(Weak<SecurityForm> form, const TypingRules &rules)
    : View({ 0, 0, 320, 96 })
    , form_(std::move(form))
    , codeField_(make<RimField>(QPointF(15, 40), 290, "请输入", rules))
    , captchaField_(make<RimField>(QPointF(15, 84), 159, CaptchaPrompt, rules))
{
    setBackground(Palette::white);
    heading_ = &addLabel(*this, { 15, 15, 290, 16 }, {}, 12);
    add(codeField_);
    add(captchaField_).setKeys(ui::TextField::Keys::Ascii);
    add(captchaView_);
    UIFactory::addLine(*this, UIFactory::AtBottom).setResizing(ui::FlexibleTop);
    askFor(Secret::Code);
    setShowsCaptcha(false);
}

void CodeEntryPanel::askFor(Secret secret)
{
    secret_ = secret;
    const bool isPassword = secret == Secret::PaymentPassword;
    heading_->setText(isPassword ? "请输入您的支付密码" : "请输入您收到的验证码");
    clear();
    codeField_->setSecure(isPassword);
    codeField_->setKeys(isPassword ? ui::TextField::Keys::Text : ui::TextField::Keys::Ascii);
}

bool CodeEntryPanel::isComplete()
{
    if (code().isEmpty())
        form_.get()->refuse(*codeField_, secret_ == Secret::PaymentPassword ? "请输入支付密码" : "请输入验证码");
    else if (!captchaField_->isHidden() && captchaField_->text().isEmpty())
        form_.get()->refuse(*captchaField_, CaptchaPrompt);
    else
        return true;
    return false;
}

CaptchaAnswer CodeEntryPanel::captcha() const
{
    return captchaField_->isHidden() ? CaptchaAnswer() : CaptchaAnswer { captchaSource_->key(), captchaField_->text() };
}

bool CodeEntryPanel::didSucceed(const VLModel &reply)
{
    if (reply.errorCode != ErrorCode::ImageCaptchaNeeded)
        return SecurityForm::didSucceed(reply);
    SecurityForm &form = *form_.get();
    captchaSource_->getCaptcha();
    setShowsCaptcha(true);
    form.restack();
    form.refuse(*captchaField_, CaptchaPrompt);
    return false;
}

void CodeEntryPanel::setShowsCaptcha(bool shows)
{
    captchaField_->setText({});
    captchaField_->setHidden(!shows);
    captchaView_->setHidden(!shows);
    setHeight(shows ? 140 : 96);
}
