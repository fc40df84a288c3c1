/*
 * Asks for the payment password and hands it to submit_, the action given at construction. The
 * screen is one scroll view holding the field, two buttons and a hint with a link. Cancelling and
 * following the link close the panel here, whereas confirming does not: what follows is up to
 * submit_.
 */
#include "features/settlement/panels/submit_order_number_ctrler.h"

#include "features/settlement/settlement_style.h"
#include "kit/controls/rounded_button.h"
#include "kit/overlays/toast.h"
#include "kit/panels/side_panel.h"
#include "shell/links/router.h"

submitOrderNumberCtrler::submitOrderNumberCtrler(Action<const QString &> submit)
    : submit_(std::move(submit))
{
}

void submitOrderNumberCtrler::viewDidLoad()
{
    SidePanel::setUp(*this, scrollview_, { "输入支付密码" });
    scrollview_->setAlwaysBounces(Qt::Vertical);
    scrollview_->setDelegate(this);
    addEntry();
    // Runs from -1 to 136 and its neighbour from 135 to 271, so the borders between them overlap
    // as a single line.
    addButton("取消", { -1, 125, 137, 45 }, Palette::mid, { this, [] { SidePanel::close(); } });
    addButton("确定", { 135, 125, 136, 45 }, Palette::ink, { this, &submitOrderNumberCtrler::surebtn });
    addHints();
}

void submitOrderNumberCtrler::addEntry()
{
    auto &block = scrollview_->add(make<ui::View>(QRectF(0, 0, SidePanel::Width, 105)));
    block.setBackground(Palette::white);
    block.add(textfield_).setBorder(1, Palette::line);
    textfield_->setInset({ 10, 0, 0, 0 });
    textfield_->setFont(14);
    textfield_->setPlaceholder("请输入支付密码");
    textfield_->setSecure(true);
    textfield_->setClearButton(true);
    textfield_->setReturnKey(ui::TextField::ReturnKey::Done);
    textfield_->setDelegate(this);
    addLabel(block, { 15, 65, 240, 20 }, "部分商品使用礼品卡可能需要一定的手续费", 12, Palette::mid);
    UIFactory::addLine(block, UIFactory::AtBottom);
}

void submitOrderNumberCtrler::addButton(const QString &title, QRectF frame, QColor color, Action<ui::Control &> tapped)
{
    ui::Button &button = scrollview_->add(
        roundedButton(frame, title, { .ground = Palette::white, .pressed = Palette::pale, .radius = 0 }));
    button.setTitleColor(color);
    button.setBorder(1, Palette::line);
    button.on(ui::Tapped, tapped);
}

void submitOrderNumberCtrler::addHints()
{
    constexpr QColor LinkBlue { 30, 29, 242 };
    SettlementStyle::addParagraph(*scrollview_, { 15, 190 }, 240,
        QString("温馨提示：\n使用礼品卡，余额需要在提交订单时输入支付密码。"), 12, Palette::mid);
    addLabel(*scrollview_, { 15, 250, 115, 20 }, "尚未设置支付密码？", 12, Palette::mid);

    const auto openSecurityCentre = [] { VLUIUtils::showViewControllerByCMSlink("securitycenter://"); };
    auto &link = scrollview_->add(make<ui::Button>(QRectF(143, 250, 50, 20), "去设置 >", 12));
    link.setTitleColor(LinkBlue);
    // Underlines the link: half a unit thick at 19.5, it ends on the lower edge at 20.
    addBox(link, { 0, 19.5, 50, 0.5 }, LinkBlue);
    // Opening the link is passed to close() instead of being called here, and is unowned so that
    // it does not depend on this panel, which is closing.
    link.on(ui::Tapped, { this, [=] { SidePanel::close(Action<>::unowned(openSecurityCentre)); } });
}

void submitOrderNumberCtrler::surebtn()
{
    view().endEditing();
    // The text is tested and passed on as typed, so a password of blanks does not count as empty.
    textfield_->text().isEmpty() ? VLToast::showToast("请输入支付密码") : submit_(textfield_->text());
}
