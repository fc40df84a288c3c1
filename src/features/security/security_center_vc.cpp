#include "features/security/security_center_vc.h"

#include "base/debug.h"
#include "base/notices.h"
#include "core/session/user_info.h"
#include "features/login/contacts.h"
#include "features/security/mobile_binding_vc.h"
#include "features/security/password_screens.h"
#include "features/security/security_center_verify_vc.h"
#include "kit/containers/own_screen.h"
#include "kit/dialogs/alert_view.h"
#include "kit/tables/plain_table.h"
#include "kit/view_parts.h"
#include "shell/app_notices.h"

namespace {

class SecurityItemCell : public ui::TableCell {
public:
    static constexpr double Height = 70;

    SecurityItemCell()
    {
        content().add(title_);
        content().add(description_).setLines(2);
        content().add(changeMark_);
        content().add(make<ui::ImageView>(QRectF(298, 28.5, 7, 13), "cart_arrow"));
        UIFactory::addLine(*this, Height);
    }

    enum class State { Plain, Changeable };
    void show(const QString &title, const QString &description, State state = State::Plain)
    {
        const double width = state == State::Changeable ? 235 : 270;
        const bool wraps = graphics::textSize(description, description_->font()).width() > width;
        title_->setText(title);
        title_->setY(wraps ? 7 : 14);
        description_->setText(description);
        description_->setFrame({ 15, title_->frame().bottom() + (wraps ? 1 : 4), width, wraps ? 36.0 : 18.0 });
        changeMark_->setHidden(state != State::Changeable);
    }

private:
    const Ref<ui::Label> title_ = make<ui::Label>(QRectF(15, 0, 235, 20), "", 16, Palette::ink);
    const Ref<ui::Label> description_ = make<ui::Label>(QRectF(), "", 14, Palette::dark);
    const Ref<ui::Label> changeMark_ = make<ui::Label>(QRectF(260, 0, 30, Height), "修改", 12, Palette::mid);
};

Ref<ui::View> makeSecurityHeader()
{
    const auto strip = make<ui::View>(QRectF(0, 0, 320, 30));
    strip->setBackground(Palette::page);
    UIFactory::addLine(*strip, 0);
    UIFactory::addLine(*strip, UIFactory::AtBottom);
    return strip;
}

}

void VLSecurityCenterVC::viewDidLoad()
{
    fillWithTable(*this, table_, this);
    table_->setSeparatorColor(Palette::clear);
    loader_.setUp({ .failure = FailureCover::none(), .didFail = { this, &VLSecurityCenterVC::didFail } });
    loader_.load();
    observe(AppNotice::answerWasLost, { this, [this] { loader_.loadWhenSeen(); } });
}

void VLSecurityCenterVC::requestData()
{
    service_.getUserTelsAndEmail(loader_.step(this, &VLSecurityCenterVC::getUserTelsAndEmailResult));
}

void VLSecurityCenterVC::getUserTelsAndEmailResult(const VLUserContacts &reply)
{
    if (reply.hasError) {
        debugLine(ContactsFailureLine);
        return loader_.expect<VLModel>({})(reply);
    }
    mobile_ = reply.mobile_phone;
    existVerifyType_ = !reply.email.isEmpty() || !mobile_.isEmpty() || !reply.order_tels.isEmpty();
    service_.checkIfSetPaymentPassword(loader_.expect(this, &VLSecurityCenterVC::checkPaymentPasswordResult));
}

void VLSecurityCenterVC::checkPaymentPasswordResult(const VLPaymentPasswordState &reply)
{
    existPaymentPassword_ = reply.PaymentPassIsset_flg;
    table_->setHeaderView(makeSecurityHeader());
    table_->reload();
}

// By then a link may have laid another screen over this one.
void VLSecurityCenterVC::didFail()
{
    table_->reload();
    after(1, { this, [this] { closeOwnScreen(*this); } });
}

double VLSecurityCenterVC::heightForRow(ui::TableView &, ui::IndexPath)
{
    return SecurityItemCell::Height;
}

Ref<ui::TableCell> VLSecurityCenterVC::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    using enum SecurityItemCell::State;
    const auto cell = table.reuse<SecurityItemCell>("Cell");
    if (path.row == LoginPassword)
        cell->show("登录密码修改", "互联网帐号存在被盗风险，建议您定期更改密码以保护账户安全。");
    else if (path.row == Mobile && !mobile_.isEmpty())
        cell->show("手机绑定", "您验证的手机：" + encryptionMobile(mobile_), Changeable);
    else if (path.row == Mobile)
        cell->show("手机绑定", "绑定后，可用于手机号快速登录，找回登录密码，接收账户余额变动提醒。");
    else if (existPaymentPassword_)
        cell->show("支付密码", "您已经设置了支付密码，可以在此修改。", Changeable);
    else
        cell->show("支付密码", "设置支付密码后，再使用账户中余额或礼品卡等资金时，需输入支付密码。");
    return cell;
}

void VLSecurityCenterVC::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    if (path.row == LoginPassword)
        changeUserPassword();
    else if (path.row == Mobile)
        handleBindingMobile();
    else
        handlePaymentPassword();
}

void VLSecurityCenterVC::changeUserPassword()
{
    if (integerOf(VLUserInfo::sharedUserInfo().loginType) == 1 && !existVerifyType_)
        suggestBinding("您的账号属于共享登录用户，请您绑定手机后，再修改登录密码，您要去绑定手机号么？");
    else
        push(make<VLSecurityCenterVerifyVC>(VerifyStyle::LoginPassword, existPaymentPassword_));
}

void VLSecurityCenterVC::handleBindingMobile()
{
    if (existVerifyType_)
        push(make<VLSecurityCenterVerifyVC>(VerifyStyle::MobileBinding, existPaymentPassword_));
    else
        push(make<VLMobileBindingVC>());
}

void VLSecurityCenterVC::handlePaymentPassword()
{
    if (existPaymentPassword_)
        push(make<VLPaymentPasswordEditVC>());
    else if (existVerifyType_)
        push(make<VLSecurityCenterVerifyVC>(VerifyStyle::PaymentPassword));
    else
        suggestBinding("设置支付密码需要先绑定手机号，您要去绑定手机号么？");
}

void VLSecurityCenterVC::suggestBinding(const QString &question)
{
    VLAlertView::callAlert(
        "温馨提示", question, { "确定", { this, &VLSecurityCenterVC::handleBindingMobile } }, { { "取消" } });
}
