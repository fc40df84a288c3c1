#pragma once

#include "services/wallet/charge_service.h"
#include "ui/controls/button.h"
#include "ui/tables/table_cell.h"
#include "ui/views/label.h"

// A top-up of a mobile phone: to be paid, under way, or to be had again.
class VLMyOrderChargeCell : public ui::TableCell {
public:
    static double heightFor(const VLChargeOrder &order);

    VLMyOrderChargeCell();

    void onButtons(Action<const VLChargeOrder &> pay, Action<const VLChargeOrder &> reCharge);
    void setViewWith(const VLChargeOrder &order);

private:
    ui::Label &addRow(int row, const QString &caption); // Gives the label of its value.

    VLChargeOrder order_;
    ui::Label &orderIdLbl_, &orderDateLbl_, &mobileLbl_, &priceLbl_, &statusLbl_;
    const Ref<ui::Button> reChargeButton_, payButton_;
    ui::View &bottomline_;
};

// A way into the lottery's web pages.
class VLMyOrderLotteryCell : public ui::TableCell {
public:
    static constexpr double Height = 45;

    explicit VLMyOrderLotteryCell(const QString &title);
};
