/*
 * Holds the forms that give an account a new login or payment password. PasswordSetUpVC does the
 * work for both kinds after the identity has been proved: it checks the field, calls the service
 * method named in its Kind and opens the success page named there. Its two derived classes just
 * fill in a Kind. VLPaymentPasswordEditVC asks for the old payment password in place of a proof.
 * In both forms the first check that fails ends the press, before anything is sent.
 */
#include "features/security/password_screens.h"

#include "features/login/contacts.h"
#include "features/security/security_center_verify_vc.h"
#include "features/security/views/step_view.h"
#include "kit/view_parts.h"

static constexpr auto NoSpacesInPaymentPassword = "支付密码不能包含空格";
// Says that the change may have taken effect and that the new password should be tried first.
// Setting and changing the payment password both pass it on to send().
static constexpr auto NewPaymentPasswordMayHold = "新的支付密码可能已经生效，请先用它试试。";

// The Kind comes from a temporary in the derived constructor, so it is copied into kind_ for use
// after that.
PasswordSetUpVC::PasswordSetUpVC(const Kind &kind, IdentityProof proof)
    : kind_(kind)
    , proof_(std::move(proof))
    , form_(make<SecurityForm>(Palette::teal, Action<>(this, &PasswordSetUpVC::okButtonPressed)))
    , panel_(make<PasswordPanel>(kind.caption, kind.spaceRefusal, Action<>(form_.get(), &SecurityForm::restack)))
{
    setTitle(kind.title);
}

void PasswordSetUpVC::viewDidLoad()
{
    form_->fill(*this, { makeStepView(Step::Change, "设置密码"), panel_ });
    form_->showOkButton();
}

void PasswordSetUpVC::okButtonPressed()
{
    const QString password = panel_->field().text();
    // Asked before the length, so that an empty field gets the wording of its own kind and not the
    // remark about 6 to 20 characters.
    if (password.isEmpty())
        return form_->refuse(panel_->field(), kind_.emptyRefusal);
    if (!hasPasswordLength(password))
        return form_->refuse(panel_->field(), "密码长度6-20个字符，请重新输入");
    // kind_.send points to a method of VLUserService, so this one call serves both kinds of
    // password.
    form_->send(kind_.doubt, { this, &PasswordSetUpVC::didAnswer }, kind_.send, password, proof_);
}

void PasswordSetUpVC::didAnswer(const VLModel &reply)
{
    // Without success no page is pushed, and the form stays for another try.
    if (SecurityForm::didSucceed(reply))
        push(make<VLSecurityCenterSuccessVC>(kind_.success));
}

// The named initialisers have to keep the order in which Kind declares its fields, or this won't
// compile.
VLUserPasswordSetUpVC::VLUserPasswordSetUpVC(IdentityProof proof)
    : PasswordSetUpVC({ .title = "设置登录密码",
                          .caption = "登录密码：",
                          .spaceRefusal = "登录密码不能包含空格",
                          .emptyRefusal = "请输入新密码",
                          .send = &VLUserService::resetPassword,
                          .doubt = "新的登录密码可能已经生效，请用它重新登录试试。",
                          .success = VLSecurityCenterSuccessVC::Type::LoginPasswordChanged },
        std::move(proof))
{
}

VLPaymentPasswordSetUpVC::VLPaymentPasswordSetUpVC(IdentityProof proof)
    : PasswordSetUpVC({ .title = "设置支付密码",
                          .caption = "支付密码：",
                          .spaceRefusal = NoSpacesInPaymentPassword,
                          .emptyRefusal = "请设置支付密码",
                          .send = &VLUserService::setPaymentPassword,
                          .doubt = NewPaymentPasswordMayHold,
                          .success = VLSecurityCenterSuccessVC::Type::PaymentPasswordSet },
        std::move(proof))
{
}

VLPaymentPasswordEditVC::VLPaymentPasswordEditVC()
    : form_(make<SecurityForm>(Palette::red, Action<>(this, &VLPaymentPasswordEditVC::okButtonPressed)))
    , oldPasswordField_(make<RimField>(QPointF(15, 15), 290, "旧密码：", TypingRules { NoSpacesInPaymentPassword }))
    , newPasswordField_(make<RimField>(QPointF(15, 59), 290, "新密码：", TypingRules { NoSpacesInPaymentPassword }))
{
    setTitle("修改支付密码");
}

void VLPaymentPasswordEditVC::viewDidLoad()
{
    // The height is where the link below the fields ends: 97 + 36 = 133. Moving the link or making
    // it taller means changing this, too.
    const auto block = make<ui::View>(QRectF(0, 0, 320, 133));
    block->add(oldPasswordField_).setSecure(true);
    block->add(newPasswordField_).setSecure(true);

    auto &forgotten = block->add(make<ui::Button>(QRectF(205, 97, 100, 36), "忘记支付密码", 12));
    forgotten.setContentAlignment(Qt::AlignRight | Qt::AlignVCenter);
    forgotten.setTitleColor(Palette::orange);
    forgotten.setTitleColor(Palette::teal, ui::Highlighted);
    forgotten.on(ui::Tapped, { this, [this] { push(make<VLSecurityCenterVerifyVC>(VerifyStyle::PaymentPassword)); } });

    form_->fill(*this, { block });
    form_->showOkButton();
}

void VLPaymentPasswordEditVC::okButtonPressed()
{
    // The old password is only checked for being there; whether it is the right one is left to the
    // service.
    if (oldPasswordField_->text().isEmpty())
        return form_->refuse(*oldPasswordField_, "请输入原支付密码");
    if (newPasswordField_->text().isEmpty())
        return form_->refuse(*newPasswordField_, "请设置新的支付密码");
    if (!hasPasswordLength(newPasswordField_->text()))
        return form_->refuse(*newPasswordField_, "支付密码长度6-20个字符，请重新输入");
    // Both passwords are plain strings, so the compiler wouldn't notice if they changed places:
    // the old one goes first.
    form_->send(NewPaymentPasswordMayHold, { this, &VLPaymentPasswordEditVC::changePaymentPasswordResult },
        &VLUserService::changePaymentPasswordWithOldPassword, oldPasswordField_->text(), newPasswordField_->text());
}

void VLPaymentPasswordEditVC::changePaymentPasswordResult(const VLModel &reply)
{
    if (SecurityForm::didSucceed(reply))
        push(make<VLSecurityCenterSuccessVC>(VLSecurityCenterSuccessVC::Type::PaymentPasswordChanged));
}
