/*
 * Lists fixed advice about top-ups and the service numbers from the configuration, which can be
 * dialled with a tap. The page is stacked from the top down in the order of the calls in
 * viewDidLoad().
 */
#include "features/wallet/top_up/charge_intro_controller.h"

#include "base/configuration.h"
#include "device/apps.h"
#include "features/wallet/page_blocks.h"
#include "kit/view_parts.h"
#include "ui/controls/button.h"
#include "ui/overlays/notice.h"

#include <cmath>

static void dial(const QString &number)
{
    if (const QString link = "tel://" + number; device::canOpen(link))
        device::open(link);
    else
        ui::showAlert("温馨提示", "您的设备无法进行拨号", { "确定" });
}

void ChargeIntroController::viewDidLoad()
{
    view().setBackground(Palette::page);
    fillWith(view(), page_);
    page_->setAlwaysBounces(Qt::Vertical);

    addHeading("温馨提示:", 30);
    addNote("月初和月末系统繁忙，可能会延迟到账。");
    addNote("本充值不参加当地运营商活动。");
    addNote("部分地区无法提供充值发票，请谨慎购买。");
    addNote("充值订单一经提交不可取消或修改，请确认充值信息无误。");
    addNote("订单提交后请在24小时內付款，否则订单自动取消。");
    addHeading("客户服务:", 16);
    addService();
}

void ChargeIntroController::addHeading(const QString &text, double gapAbove)
{
    // A gap of 30 makes a block of 58: the text spans 30 to 50, and 8 stay free below.
    ui::View &block = appendBlock(*page_, gapAbove + 28);
    addBox(block, { 15, gapAbove + 2.5, 3, 15 }, { 50, 200, 190 });
    addLabel(block, { 23, gapAbove, 100, 20 }, text, 14);
}

void ChargeIntroController::addNote(const QString &text)
{
    constexpr double Width = 270;
    const double height = std::ceil(graphics::textSize(text, 12, { Width, 0 }).height());
    // The text starts 3 down, so 5 of the extra 8 separate it from the next note.
    ui::View &block = appendBlock(*page_, height + 8);
    addLabel(block, { 20, 0, 20, 20 }, "●", 8, Palette::orange);
    addLabel(block, { 32, 3, Width, height }, text, 12, Palette::mid).setLines(0);
}

void ChargeIntroController::addService()
{
    ui::View &block = appendBlock(*page_, 57);
    addLabel(block, { 25, 2, 100, 20 }, "服务时间：7*24", 12, Palette::dark);
    addLabel(block, { 25, 32, 100, 20 }, "服务电话：", 12, Palette::dark);

    for (const char *setting : { "contact.hotline", "contact.second_number" }) {
        const QString number = Configuration::value(setting).text();
        ui::Button &button = appendBlock(*page_, 30).add(make<ui::Button>(QRectF(30, 0, 184, 30), number));
        button.setContentAlignment(Qt::AlignLeft);
        button.setTitleColor({ 50, 220, 190 });
        // Captured by value, since the loop's variable is gone by the time of the tap.
        button.on(ui::Tapped, { this, [number] { dial(number); } });
    }
}
