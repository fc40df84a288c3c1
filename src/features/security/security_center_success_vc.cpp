/*
 * Shows the closing page after a password or a mobile number has been set. The Type picks a row of
 * SuccessWords, for the title in the constructor and for the rest in viewDidLoad(). The back
 * button is hidden and the swipe is off while the page shows, so the OK button is the way on: it
 * goes back to the security centre, if that is in the stack, and refreshes it.
 */
#include "features/security/security_center_success_vc.h"

#include "features/login/contacts.h"
#include "features/security/security_center_vc.h"
#include "kit/controls/rounded_button.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "ui/screens/navigation_controller.h"
#include "ui/touch/keys.h"
#include "ui/views/image_view.h"

namespace {

constexpr auto PaymentPasswordAdvice = "为了您的账户安全，当您使用礼品卡、余额时需要使用支付密码。";

// In the order of Type.
constexpr struct {
    const char *title;
    const char *headline;
    const char *text;
} SuccessWords[] = {
    { "设置成功", "恭喜，支付密码设置成功！", PaymentPasswordAdvice },
    { "修改成功", "恭喜，支付密码修改成功！", PaymentPasswordAdvice },
    { "修改成功", "恭喜，登录密码修改成功！", "请牢记您的密码。" },
    { "绑定成功", "恭喜，手机号绑定成功！", "您绑定的手机号为：%1。" },
};

}

VLSecurityCenterSuccessVC::VLSecurityCenterSuccessVC(Type type, const QString &bindingMobile)
    : type_(type)
    , bindingMobile_(bindingMobile)
{
    setTitle(SuccessWords[int(type)].title);
    navigationItem().setHidesBack(true);
    setHidesTabBarWhenViewWillAppear(*this);
}

void VLSecurityCenterSuccessVC::viewDidLoad()
{
    const auto page = make<ui::ScrollView>();
    page->setBackground(Palette::white);
    page->setAlwaysBounces(Qt::Vertical);
    fillWith(view(), page);

    const auto &words = SuccessWords[int(type_)];
    // Only the text for a bound number has a place for it; the other types leave bindingMobile_
    // unused.
    const QString text
        = type_ == Type::MobileBound ? QString(words.text).arg(encryptionMobile(bindingMobile_)) : words.text;
    // A text wider than 210 gets two lines. The button then starts at 130 + 40 + 50 = 220,
    // otherwise at 200, and the box ends with it at 256 or 236.
    const QRectF textFrame(55, 130, 210, graphics::textSize(text, 12).width() > 210 ? 40 : 20);
    const QRectF buttonFrame(15, textFrame.bottom() + 50, 290, 36);

    auto &box = page->add(make<ui::View>(QRectF(0, (page->height() - 240) / 2, 320, buttonFrame.bottom())));
    box.setResizing(ui::FlexibleTop | ui::FlexibleBottom);
    box.add(make<ui::ImageView>(QRectF(120, 0, 80, 80), "SecurityCenter_success_icon"));
    addLabel(box, { 0, 98, 320, 32 }, words.headline, 16, Palette::dark, Qt::AlignCenter);
    addLabel(box, textFrame, text, 12, Palette::mid, Qt::AlignCenter).setLines(2);
    auto &okButton = box.add(roundedButton(buttonFrame, "确定", { .ground = Palette::orange, .fontSize = 16 }));
    okButton.on(ui::Tapped, { this, &VLSecurityCenterSuccessVC::okButtonPressed });
    ui::Keys::setRole(okButton, ui::Keys::Role::Confirm);
}

// A swipe would lead back to a form whose proof is used up.
void VLSecurityCenterSuccessVC::viewWillAppear()
{
    stack_ = navigationController();
    stack_.get()->setSwipesBack(false);
}

void VLSecurityCenterSuccessVC::viewWillDisappear()
{
    // The swipe belongs to the whole stack, so it has to be switched on again for the screens that
    // remain.
    if (stack_)
        stack_.get()->setSwipesBack(true);
}

void VLSecurityCenterSuccessVC::okButtonPressed()
{
    for (const auto &screen : navigationController()->screens()) {
        if (const auto centre = as<VLSecurityCenterVC>(screen)) {
            navigationController()->popTo(*centre);
            // Returns at once, so the loop doesn't go on over screens that have just been popped.
            return centre->refresh();
        }
    }
    // Reached when the stack holds no security centre.
    leave();
}
