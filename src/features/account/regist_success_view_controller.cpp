/*
 * Greets the customer above a table whose single row opens the address form. The form is given an
 * action that does no more than set hasRewardToShow_; the confirmation waits for viewWillAppear(),
 * when this screen is in sight again.
 */
#include "features/account/regist_success_view_controller.h"

#include "features/account/address/single_address_view_controller.h"
#include "kit/overlays/progress_marks.h"
#include "kit/view_parts.h"
#include "ui/views/image_view.h"

void RegistSuccessViewController::viewDidLoad()
{
    view().setBackground(Palette::page);
    view().add(make<ui::ImageView>(QRectF(120, 40, 80, 80), "SecurityCenter_success_icon"));
    addLabel(view(), { 0, 138, 320, 22 }, "恭喜注册成功", ui::bold(16), Palette::ink, Qt::AlignCenter);
    addLabel(
        view(), { 0, 166, 320, 20 }, "我们将为你提供最优质、优惠、放心的服务。", 14, Palette::mid, Qt::AlignCenter);
    table_->setScrollable(false);
    // The cell draws its own lines at top and bottom, so the table's separators would double them.
    table_->setSeparatorColor(Palette::clear);
    view().add(table_).setDataSource(this);
}

void RegistSuccessViewController::viewWillAppear()
{
    table_->deselectRow({});
    // Reads and clears the flag in one step, so the message comes once for an address and not
    // again at later returns.
    if (std::exchange(hasRewardToShow_, false))
        showCheckmarkAddedTo(view(), "收货地址填写成功").hideAfter(3);
}

Ref<ui::TableCell> RegistSuccessViewController::cellForRow(ui::TableView &table, ui::IndexPath)
{
    return table.reuse<ui::TableCell>("EnterAddressCell", [](ui::TableCell &cell) {
        addLabel(cell.content(), { 15, 0, 260, ui::TableCell::StandardHeight }, "填写收货地址", 14);
        cell.setAccessory(make<ui::ImageView>(QRectF(), "cart_arrow"));
        UIFactory::addLine(cell, 0);
        UIFactory::addLine(cell, ui::TableCell::StandardHeight);
    });
}

void RegistSuccessViewController::didSelectRow(ui::TableView &, ui::IndexPath)
{
    // The form passes a string to its action, which the lambda leaves unused.
    push(make<SingleAddressViewController>(Action<const QString &>(this, [this] { hasRewardToShow_ = true; })));
}
