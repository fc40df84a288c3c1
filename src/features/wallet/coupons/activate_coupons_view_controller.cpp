/*
 * Sends a card number and an optional password to be activated. The button in the bar and the Done
 * key of the password field both lead to activateCoupon, which insists on a number and hands the
 * request to sending_. On success didActivate shows a toast, runs the caller's action and leaves
 * the screen.
 */
#include "features/wallet/coupons/activate_coupons_view_controller.h"

#include "kit/overlays/toast.h"
#include "kit/view_parts.h"
#include "services/wallet/coupon_and_money_service.h"
#include "ui/screens/navigation_controller.h"
#include "ui/touch/keys.h"

ActivateCouponsViewController::ActivateCouponsViewController(Action<> didActivate)
    : didActivate_(std::move(didActivate))
    , activateButton_(ui::barButton("激活", { this, &ActivateCouponsViewController::activateCoupon }))
{
    setTitle("激活");
    activateButton_->setFont(ui::bold(16));
    ui::Keys::setRole(*activateButton_, ui::Keys::Role::Confirm);
    navigationItem().setRight({ activateButton_ });
}

void ActivateCouponsViewController::viewDidLoad()
{
    sending_.setUp(*activateButton_,
        { .waiting = Waiting::resting(), .doubt = "这张卡可能已经激活，请先查看“我的礼品卡”和“购物礼券”。" });
    view().setBackground(Palette::page);
    fillWith(view(), mainView_);
    mainView_->setAlwaysBounces(Qt::Vertical);
    mainView_->setIndicators(false);
    mainView_->setDelegate(this);

    // The second argument is the caption's top; the field begins 25 below it and is 30 high. Tops
    // of 40 and 120 put the fields at 65 to 95 and 145 to 175.
    addField(numTextField_, "请输入卡号：", 40);
    addField(pswTextField_, "请输入密码：", 120);
    pswTextField_->setPlaceholder("没有密码可不填写");
    pswTextField_->setSecure(true);
    numTextField_->setReturnKey(ui::TextField::ReturnKey::Next);
    pswTextField_->setReturnKey(ui::TextField::ReturnKey::Done);

    const QString reminder = "温馨提示:\n使用礼券\\礼品卡后不享受VIP折扣，使用礼券后不再享受促销优惠";
    // Measured at size 14 but drawn at 12, so the text has room to spare in its box.
    const double height = graphics::textSize(reminder, 14, { 280, 300 }).height() + 20;
    // The lower edge stays 93 above the screen's end whatever the height: on a screen of 568, a
    // box 70 high runs from 405 to 475.
    const QRectF frame(20, UIFactory::screenHeight() - 93 - height, 280, height);
    addLabel(*mainView_, frame, reminder, 12, Palette::mid).setLines(0);
}

void ActivateCouponsViewController::addField(const Ref<ui::TextField> &field, const QString &caption, double top)
{
    addLabel(*mainView_, { 20, top, 280, 20 }, caption, ui::bold(16));
    mainView_->add(field).setFrame({ 20, top + 25, 280, 30 });
    field->setFont(17);
    field->setTextColor(Palette::mid);
    field->setInset({ 7, 0, 7, 0 });
    field->setBackground(Palette::white);
    field->setBorder(0.5, Palette::soft);
    field->setRadius(5);
    field->setDelegate(this);
}

void ActivateCouponsViewController::didPressReturn(ui::TextField &field)
{
    // Both fields report here, so they are told apart by address. Next moves on to the password,
    // Done sends.
    if (&field == numTextField_.get())
        pswTextField_->focus();
    else
        activateCoupon();
}

void ActivateCouponsViewController::activateCoupon()
{
    // Comes before the check, so the keyboard is gone when the toast about a missing number
    // appears.
    view().endEditing();
    if (numTextField_->text().isEmpty())
        return VLToast::showToast("请输入正确的卡号");
    sending_.send(Things("activate card", { numTextField_->text() }),
        { this, &ActivateCouponsViewController::didActivate }, &VLCouponAndMoneyService::activateCouponMoney,
        numTextField_->text(), pswTextField_->text());
}

void ActivateCouponsViewController::didActivate()
{
    VLToast::showToast("激活成功");
    // The caller hears of it before this screen leaves, so its panels can begin to load again at
    // once.
    didActivate_();
    leave();
}
