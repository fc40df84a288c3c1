/*
 * Confirms a registration by mobile number with the code from a text message. A submitted code
 * goes to the server through asking_, and the answer becomes isActivated_ and ifNotActivated_,
 * which activated_ then carries to whoever opened the screen. A new code is had by sending the
 * registration itself again, with the number and password given at construction.
 */
#include "features/login/registration/phone_activate_vc.h"

#include "core/request/outcome.h"
#include "features/login/session.h"
#include "kit/controls/color_button.h"
#include "kit/dialogs/alert_view.h"
#include "kit/view_parts.h"
#include "ui/screens/navigation_controller.h"
#include "ui/scrolling/scroll_view.h"

VLPhoneActivateVC::VLPhoneActivateVC(
    const QString &phoneNumber, const QString &password, Action<IfNotRegistered> activated)
    : phoneNumber_(phoneNumber)
    , password_(password)
    , activated_(std::move(activated))
{
    setTitle("输入激活码");
}

void VLPhoneActivateVC::viewDidLoad()
{
    submitButton_ = ui::barButton("提交", { this, &VLPhoneActivateVC::activate });
    navigationItem().setRight({ submitButton_ });

    const auto page = make<ui::ScrollView>();
    page->setBackground(Palette::page);
    page->setAlwaysBounces(Qt::Vertical);
    fillWith(view(), page);

    auto &band = page->add(make<ui::View>(QRectF(0, 0, page->width(), 44)));
    band.setBackground(Palette::white);
    UIFactory::addLine(band, UIFactory::AtBottom);
    band.add(activateCodeTextField_).setPlaceholder("请输入激活码");
    activateCodeTextField_->setFont(14);
    activateCodeTextField_->setTextColor(Palette::ink);
    activateCodeTextField_->setClearButton(true);
    activateCodeTextField_->setReturnKey(ui::TextField::ReturnKey::Done);
    activateCodeTextField_->setDelegate(this);

    addLabel(*page, { 15, 54, 290, 18 }, "激活码将发送到你注册的手机号上，请注意查收", 12, Palette::mid);
    addLabel(*page, { 15, 102, 290, 20 }, "长时间未收到短信激活码？", 14, Palette::dark);
    auto &again = page->add(buttonWithColor(Palette::white, Palette::pressed));
    again.setFrame({ 15, 132, 290, 40 });
    again.setBorder(0.5, Palette::grey(210));
    again.setTitle("重新发送激活短信");
    again.setTitleColor(Palette::ink);
    again.setFont(14);
    again.on(ui::Tapped, { this, &VLPhoneActivateVC::getActivateCode });
}

void VLPhoneActivateVC::activate()
{
    // After acceptance a tap sends nothing: it passes on the stored result again, so that a login
    // that failed behind this screen can be repeated.
    if (isActivated_)
        return activated_(ifNotActivated_);
    const QString code = activateCodeTextField_->text().trimmed();
    if (code.isEmpty())
        return showLoginToast("请输入激活码");
    view().endEditing();
    if (const auto done
        = asking_.begin(*submitButton_, Waiting::resting(), this, &VLPhoneActivateVC::activateDataDidLoad))
        service_.verify(phoneNumber_, code, "1", done);
}

void VLPhoneActivateVC::activateDataDidLoad(const VLModel &reply)
{
    // The reason is copied, because this may run long after the reply, when the login has been
    // refused. Clearing the flag lets the next tap send a code again.
    const auto fail = [this, reason = reply.getErrorMsg()] {
        isActivated_ = false;
        VLAlertView::callAlertWhenFree("提交失败", reason, { "好的" });
    };
    // A plain refusal ends here. A lost answer goes on as if accepted, since the server may have
    // taken the code.
    if (reply.hasError && !isOutcomeUnknown(reply))
        return fail();
    isActivated_ = true;
    // After a lost answer `fail` travels along, to be run if the login is refused; a confirmed
    // activation carries nothing.
    ifNotActivated_ = reply.hasError ? IfNotRegistered({ this, fail }) : std::nullopt;
    activated_(ifNotActivated_);
}

void VLPhoneActivateVC::getActivateCode()
{
    view().endEditing();
    if (const auto done
        = asking_.begin(view(), Waiting::spinner(), this, &VLPhoneActivateVC::getActivateCodeDataDidLoad))
        service_.signupWith(phoneNumber_, password_, "1", done);
}

void VLPhoneActivateVC::getActivateCodeDataDidLoad(const VLModel &reply)
{
    if (reply.hasError)
        showLoginToast(reply.getErrorMsg());
    else
        VLAlertView::callAlertWhenFree({}, "激活短信发送成功,请注意查收!", { "好的" });
}
