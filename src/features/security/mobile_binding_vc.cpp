/*
 * Binds a mobile number on one form, in two stages: a code is sent to the number, then the code is
 * handed in. A good reply to sendVerifyCode() stores the number in bindMobile_, from which
 * showState() knows that the code entry and the OK button are due. okButtonPressed() then sends
 * number, code, captcha and proof, and success opens the closing page.
 */
#include "features/security/mobile_binding_vc.h"

#include "features/login/contacts.h"
#include "features/security/security_center_success_vc.h"
#include "features/security/views/step_view.h"
#include "kit/palette.h"

static const TypingRules BindingRules { .longest = 11, .cutsToFit = true };

VLMobileBindingVC::VLMobileBindingVC(std::optional<IdentityProof> proof)
    : proof_(std::move(proof))
    , form_(make<SecurityForm>(Palette::teal, Action<>(this, &VLMobileBindingVC::okButtonPressed)))
    , mobileField_(make<RimField>(QPointF(), 0, "请输入：", BindingRules))
    , sending_(make<CodeSendingPanel>("请输入需要绑定的手机号：", mobileField_,
          CodeSendingPanel::Events {
              { this, &VLMobileBindingVC::sendVerifyCode }, { this, &VLMobileBindingVC::showState } }))
    , entry_(make<CodeEntryPanel>(form_.get(), BindingRules))
{
    setTitle("绑定手机");
}

void VLMobileBindingVC::viewDidLoad()
{
    mobileField_->setKeys(ui::TextField::Keys::Phone);
    QList<Ref<ui::View>> blocks { sending_, entry_ };
    if (proof_)
        blocks.prepend(makeStepView(Step::Change, "绑定手机"));
    form_->fill(*this, blocks);
    showState();
}

void VLMobileBindingVC::showState()
{
    // Nothing here empties bindMobile_ again, so the code entry stays once it has been shown.
    const bool hasBeenSentCode = !bindMobile_.isEmpty();
    // The number can't be changed while the countdown runs.
    mobileField_->setEnabled(!sending_->isCounting());
    entry_->setHidden(!hasBeenSentCode);
    if (hasBeenSentCode)
        form_->showOkButton();
    form_->setBackground(hasBeenSentCode ? Palette::page : Palette::white);
    form_->restack();
}

void VLMobileBindingVC::sendVerifyCode()
{
    view().endEditing();
    const QString mobile = mobileField_->text().trimmed();
    if (!isMobileNumber(mobile))
        return form_->refuse(*mobileField_, "请输入正确的手机号");
    // The number travels with the request, because the field may hold another one when the reply
    // comes.
    form_->send({}, { this, [=, this](const VLModel &reply) { sendVerifyCodeResult(mobile, reply); } },
        &VLUserService::sendSMSverifyCode, mobile, VLUserService::CodePurpose::NewMobile);
}

void VLMobileBindingVC::sendVerifyCodeResult(const QString &mobile, const VLModel &reply)
{
    if (!SecurityForm::didSucceed(reply))
        return;
    // Set before didSend(), so that a showState() run by the panel already finds it.
    bindMobile_ = mobile;
    entry_->dropCaptcha();
    sending_->didSend("验证码已发送至手机！");
}

void VLMobileBindingVC::okButtonPressed()
{
    if (!entry_->isComplete())
        return;
    // Sends bindMobile_ and not the field's text: the code belongs to the number it went to,
    // whatever has been typed since. Without a proof an empty one goes along.
    form_->send("手机可能已经绑定，请先到“安全中心”查看。", { this, &VLMobileBindingVC::bindResult },
        &VLUserService::bindMobile, bindMobile_, entry_->code(), entry_->captcha(), proof_.value_or(IdentityProof()));
}

void VLMobileBindingVC::bindResult(const VLModel &reply)
{
    if (entry_->didSucceed(reply))
        push(make<VLSecurityCenterSuccessVC>(VLSecurityCenterSuccessVC::Type::MobileBound, bindMobile_));
}
