#include "features/security/security_center_verify_vc.h"

#include "base/debug.h"
#include "core/session/user_info.h"
#include "features/security/mobile_binding_vc.h"
#include "features/security/password_screens.h"
#include "features/security/views/step_view.h"
#include "features/security/views/verify_type_select_view.h"
#include "kit/overlays/empty_view.h"
#include "kit/palette.h"
#include "kit/panels/slide_layer.h"

VLSecurityCenterVerifyVC::VLSecurityCenterVerifyVC(VerifyStyle style, bool existPaymentPassword)
    : style_(style)
    , existPaymentPassword_(existPaymentPassword)
    , form_(make<SecurityForm>(Palette::red, Action<>(this, &VLSecurityCenterVerifyVC::okButtonPressed)))
    , sending_(make<CodeSendingPanel>("请选择身份验证方式：", selectButton_,
          CodeSendingPanel::Events {
              { this, &VLSecurityCenterVerifyVC::sendVerifyCode }, { this, &VLSecurityCenterVerifyVC::showState } }))
    , entry_(make<CodeEntryPanel>(form_.get()))
{
    setTitle("身份验证");
}

void VLSecurityCenterVerifyVC::viewDidLoad()
{
    configSelectButton();
    sending_->setHidden(true);
    entry_->setHidden(true);
    const QString step2Name = style_ == VerifyStyle::MobileBinding ? "手机绑定" : "设置密码";
    form_->fill(*this, { makeStepView(Step::Verification, step2Name), sending_, entry_ });

    loader_.setUp({ .waiting = Waiting::none(), .didFail = { this, [] { debugLine(ContactsFailureLine); } } });
    loader_.load();
}

void VLSecurityCenterVerifyVC::configSelectButton()
{
    selectButton_->setBorder(0.5, Palette::soft);
    selectButton_->setTitleColor(Palette::ink);
    selectButton_->setContentAlignment(Qt::AlignLeft | Qt::AlignVCenter);
    selectButton_->setTitleInset({ 10, 0, 25, 0 });
    selectButton_->add(make<ui::ImageView>(QRectF(selectButton_->width() - 17, 10.5, 7, 13), "cart_arrow"));
    selectButton_->on(ui::Tapped, { this, &VLSecurityCenterVerifyVC::showVerifyTypeSelectView });
}

void VLSecurityCenterVerifyVC::getUserTelsAndEmail()
{
    service_.getUserTelsAndEmail(loader_.expect(this, &VLSecurityCenterVerifyVC::showWays));
}

void VLSecurityCenterVerifyVC::showWays(const VLUserContacts &contacts)
{
    const bool offersPaymentPassword = existPaymentPassword_ && style_ != VerifyStyle::PaymentPassword
        && flagOf(VLUserInfo::sharedUserInfo().verifyPayPasswordSwitch);
    const VerifyWays ways = VerifyWays::of(contacts, offersPaymentPassword);
    if (!ways.first)
        return VLEmptyView::showFromView(view(), "no_verify_way", "没有可用的验证方式，请联系客服");
    groups_ = ways.groups;
    sending_->setHidden(false);
    setSelectVerifyType(*ways.first);
}

void VLSecurityCenterVerifyVC::showVerifyTypeSelectView()
{
    view().endEditing();
    const Action<const VerifyWay &> chosen(this, &VLSecurityCenterVerifyVC::setSelectVerifyType);
    VLSlideLayer::sharedLayer().callSlideLayerWithView(
        make<VLVerifyTypeSelectView>(groups_, selected_, chosen), SlideEdge::Right);
}

void VLSecurityCenterVerifyVC::setSelectVerifyType(const VerifyWay &way)
{
    using enum CodeEntryPanel::Secret;
    selected_ = way;
    selectButton_->setTitle(way.title());
    sending_->setNeedsCode(!isByPassword());
    entry_->askFor(isByPassword() ? PaymentPassword : Code);
    showState();
}

void VLSecurityCenterVerifyVC::showState()
{
    const bool takesInput = sentTo_ || isByPassword();
    entry_->setHidden(!takesInput);
    if (takesInput)
        form_->showOkButton();
    form_->setBackground(takesInput ? Palette::page : Palette::white);
    form_->restack();
}

void VLSecurityCenterVerifyVC::sendVerifyCode()
{
    const Action<const VLModel &> done(
        this, [this, way = selected_](const VLModel &reply) { sendVerifyCodeResult(way, reply); });
    if (selected_.kind == VerifyWay::Kind::Mobile)
        form_->send(
            {}, done, &VLUserService::sendSMSverifyCode, selected_.address, VLUserService::CodePurpose::Identity);
    else
        form_->send({}, done, &VLUserService::sendEmailVerifyCode, selected_.address);
}

void VLSecurityCenterVerifyVC::sendVerifyCodeResult(const VerifyWay &way, const VLModel &reply)
{
    if (!SecurityForm::didSucceed(reply))
        return;
    sentTo_ = way;
    entry_->dropCaptcha();
    if (way.kind == VerifyWay::Kind::Mobile)
        sending_->didSend("验证码已发送至手机！", "若无法收到短信验证码，请更换身份验证方式");
    else
        sending_->didSend("验证码已发送至邮箱！", "若无法收到邮箱验证码，请更换身份验证方式");
}

void VLSecurityCenterVerifyVC::okButtonPressed()
{
    if (!entry_->isComplete())
        return;
    const IdentityProof proof = typedProof();
    const Action<const VLModel &> done(this, [this, proof](const VLModel &reply) { verifyResult(proof, reply); });
    if (isByPassword())
        form_->send({}, done, &VLUserService::checkPaymentPassword, proof.paymentPassword, entry_->captcha());
    else if (!proof.mobile.isEmpty())
        form_->send({}, done, &VLUserService::checkSMSVerifyCode, proof.code, proof.mobile, entry_->captcha());
    else
        form_->send({}, done, &VLUserService::checkEmailVerifyCode, proof.code, proof.email, entry_->captcha());
}

// Nothing can be typed before a code has been sent or the payment password chosen.
IdentityProof VLSecurityCenterVerifyVC::typedProof() const
{
    if (isByPassword())
        return { .paymentPassword = entry_->code() };
    if (sentTo_->kind == VerifyWay::Kind::Mobile)
        return { .mobile = sentTo_->address, .code = entry_->code().toLower() };
    return { .email = sentTo_->address, .code = entry_->code().toLower() };
}

void VLSecurityCenterVerifyVC::verifyResult(const IdentityProof &proof, const VLModel &reply)
{
    if (!entry_->didSucceed(reply))
        return;
    if (isByPassword())
        entry_->clear();
    switch (style_) {
    case VerifyStyle::LoginPassword:
        return push(make<VLUserPasswordSetUpVC>(proof));
    case VerifyStyle::MobileBinding:
        return push(make<VLMobileBindingVC>(proof));
    case VerifyStyle::PaymentPassword:
        return push(make<VLPaymentPasswordSetUpVC>(proof));
    }
}
