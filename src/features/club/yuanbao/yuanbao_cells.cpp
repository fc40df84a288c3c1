/*
 * Lays out the rows of the yuanbao tables and their headings at fixed places. The trade cell makes
 * its labels once and gets new texts with each updateData, while the balance cell is filled for
 * good by its constructor. The places in headings and cells belong together, column by column, and
 * have to be changed together.
 */
#include "features/club/yuanbao/yuanbao_cells.h"

#include "kit/view_parts.h"

// Type 1 gets a plus. Other types get a minus unless the count brings its own, so "50" and "-50"
// both become "-50".
static QString signedCountOf(const VLYBTradeInfo &trade)
{
    if (integerOf(trade.trade_type) == 1)
        return "+" + trade.yb_count;
    return trade.yb_count.startsWith('-') ? trade.yb_count : "-" + trade.yb_count;
}

// A status other than these three gives an empty text.
static QString statusTextOf(qint64 status)
{
    return status == 1 ? "已到账" : status == 0 ? "未到账" : status == -1 ? "交易失败" : "";
}

MyYuanbaoTransactionCell::MyYuanbaoTransactionCell()
    : dateLabel_(addLabel(content(), { 15, 12, 110, 15 }, {}, 13))
    , typeLabel_(addLabel(content(), { 130, 12, 30, 15 }, {}, 13))
    , ybNumberLabel_(addLabel(content(), { 180, 12, 50, 15 }, {}, 13, Palette::orange, Qt::AlignRight))
    , statusLabel_(addLabel(content(), { 250, 12, 55, 15 }, {}, 13, Palette::ink, Qt::AlignRight))
    , descriptionLabel_(addLabel(content(), { 15, 32, 290, 15 }, {}, 13, Palette::mid))
{
    setBackground(Palette::page);
    UIFactory::addLine(content(), Height);
}

void MyYuanbaoTransactionCell::updateData(const VLYBTradeInfo &trade)
{
    const qint64 status = integerOf(trade.status);
    dateLabel_.setText(trade.creation_date.left(16));
    typeLabel_.setText(trade.trade_type_desc);
    ybNumberLabel_.setText(signedCountOf(trade));
    statusLabel_.setText(statusTextOf(status));
    descriptionLabel_.setText(trade.trade_desc);
    // Set on each update, as a reused cell still has the colour of its last trade.
    for (ui::Label *label : { &dateLabel_, &typeLabel_, &statusLabel_ })
        label->setTextColor(status == 0 ? Palette::mid : Palette::ink);
}

MyYuanbaoBalanceCell::MyYuanbaoBalanceCell(const VLYBExpireInfo &year)
{
    setBackground(Palette::page);
    addLabel(content(), { 15, 10, 60, 20 }, year.obtain_year, 12);
    addLabel(content(), { 120, 10, 60, 20 }, year.yuanbao_use, 12, Palette::orange, Qt::AlignRight);
    addLabel(content(), { 210, 10, 95, 20 }, year.expire_date, 12, Palette::ink, Qt::AlignRight);
    UIFactory::addLine(content(), Height);
}

void addTransactionHeadings(ui::View &host, QColor color)
{
    addLabel(host, { 15, 12, 68, 20 }, "日期", 14, color);
    addLabel(host, { 130, 12, 40, 20 }, "类型", 14, color);
    addLabel(host, { 180, 12, 50, 20 }, "元宝", 14, color, Qt::AlignRight);
    // Right-aligned columns share their right edge: the status ends at 305 both here, from 270,
    // and in the cell, from 250.
    addLabel(host, { 270, 12, 35, 20 }, "状态", 14, color, Qt::AlignRight);
    UIFactory::addLine(host, TransactionHeadingsHeight);
}

void addBalanceHeadings(ui::View &host, double bottom)
{
    // With a bottom of 70, the texts reach from 42 to 62.
    const double top = bottom - 28;
    addLabel(host, { 15, top, 60, 20 }, "年度", 14, Palette::dark);
    addLabel(host, { 120, top, 60, 20 }, "可用元宝", 14, Palette::dark, Qt::AlignRight);
    addLabel(host, { 235, top, 70, 20 }, "有效期", 14, Palette::dark, Qt::AlignRight);
    UIFactory::addLine(host, bottom);
}
