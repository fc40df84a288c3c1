/*
 * Activates a coupon or a gift card with one form. The type given to the constructor changes the
 * title, the placeholders and the reminder, but not the request, which is the same for both. The
 * bar's button and the Done key lead to actation, which wants a number before it sends; only a
 * success, through didActivate, leaves the screen.
 */
#include "features/wallet/coupons/cp_activate_view_controller.h"

#include "kit/overlays/toast.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "services/wallet/coupon_and_money_service.h"
#include "ui/controls/button.h"
#include "ui/screens/navigation_controller.h"
#include "ui/touch/keys.h"

CPActivateViewController::CPActivateViewController(Type type)
    : actiType_(type)
{
    setTitle(type == Type::Coupon ? "激活礼券" : "激活礼品卡");
    setHidesTabBarWhenViewWillAppear(*this);
}

void CPActivateViewController::viewDidLoad()
{
    // A refusal shows fixed words and not the reply's own. That action uses nothing of this
    // screen, so it is made without an owner.
    sending_.setUp({ .waiting = Waiting::mask(),
        .doubt = "这张卡可能已经激活，请先查看“我的礼品卡”和“购物礼券”。",
        .refused = Action<const VLModel &>::unowned([](const VLModel &) { VLToast::showToast("激活失败"); }) });
    const auto button = ui::barButton("激活", { this, &CPActivateViewController::actation });
    button->setTitleColor(Palette::mid);
    ui::Keys::setRole(*button, ui::Keys::Role::Confirm);
    navigationItem().setRight({ button });

    view().setBackground(Palette::page);
    // The white box is 90 high, and the lines at 45 and 90 divide it into one row for each field.
    addBox(view(), { 0, 0, view().width(), 90 }, Palette::white);
    UIFactory::addLine(view(), 45);
    UIFactory::addLine(view(), 90);
    // Both fields need this screen as their delegate, or their return keys would not reach
    // didPressReturn.
    for (const auto &field : { nameTextField_, passTextField_ }) {
        view().add(field).setFont(14);
        field->setClearButton(true);
        field->setDelegate(this);
    }
    nameTextField_->setReturnKey(ui::TextField::ReturnKey::Next);
    passTextField_->setReturnKey(ui::TextField::ReturnKey::Done);
    passTextField_->setSecure(true);

    const bool isCoupon = actiType_ == Type::Coupon;
    nameTextField_->setPlaceholder(isCoupon ? "请输入礼券卡号" : "请输入礼品卡卡号");
    passTextField_->setPlaceholder(
        isCoupon ? "请输入礼券密码(没有密码可不填写)" : "请输入礼品卡密码(没有密码可不填写)");
    const QString reminder = isCoupon
        ? "温馨提示：\n礼券激活后，您可以在结算页使用；请您注意礼券有效期，过期就无法使用了喔。"
        : "温馨提示：\n礼品卡激活后将与您的当前账号绑定，不可跨账号使用。";
    // Placed from the bottom: on a screen of 568 the reminder runs from 318 to 398.
    addLabel(view(), { 15, UIFactory::screenHeight() - 250, view().width() - 30, 80 }, reminder, 14, Palette::mid)
        .setLines(4);
}

void CPActivateViewController::didPressReturn(ui::TextField &field)
{
    // The same object that was given the Next key above; the other field has Done and sends.
    if (&field == nameTextField_.get())
        passTextField_->focus();
    else
        actation();
}

void CPActivateViewController::actation()
{
    view().endEditing();
    // Only the number is required. An empty password is sent as it is, in line with the
    // placeholders.
    if (nameTextField_->text().isEmpty())
        return VLToast::showToast("卡号不能为空");
    sending_.send(Things("activate card", { nameTextField_->text() }), { this, &CPActivateViewController::didActivate },
        &VLCouponAndMoneyService::activateCouponMoney, nameTextField_->text(), passTextField_->text());
}

void CPActivateViewController::didActivate()
{
    // Nobody is told of the success here: a list below must see to its own state when it appears
    // again.
    VLToast::showToast("激活成功");
    leave();
}
