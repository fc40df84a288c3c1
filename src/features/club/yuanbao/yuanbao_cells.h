#pragma once

#include "services/wallet/yuanbao_records.h"
#include "ui/tables/table_cell.h"
#include "ui/views/label.h"

// The rows of the yuanbao account, and the headings of their columns.

class MyYuanbaoTransactionCell : public ui::TableCell {
public:
    static constexpr double Height = 60;

    MyYuanbaoTransactionCell();
    void updateData(const VLYBTradeInfo &trade);

private:
    ui::Label &dateLabel_;
    ui::Label &typeLabel_;
    ui::Label &ybNumberLabel_;
    ui::Label &statusLabel_;
    ui::Label &descriptionLabel_;
};

// What is left of one year's yuanbao.
class MyYuanbaoBalanceCell : public ui::TableCell {
public:
    static constexpr double Height = 40;

    explicit MyYuanbaoBalanceCell(const VLYBExpireInfo &year);
};

inline constexpr double TransactionHeadingsHeight = 45;
void addTransactionHeadings(ui::View &host, QColor color);
void addBalanceHeadings(ui::View &host, double bottom);
