/*
 * Builds the rows that the older result screens put into their fixed tables. Each function appends
 * at most one row, so the order of the calls is the order on screen. None of them reloads the
 * table; the callers do that after their last row.
 */
#include "features/settlement/older/result_rows.h"

#include "features/settlement/settlement_style.h"
#include "kit/tables/fixed_table.h"
#include "ui/views/image_view.h"

namespace ResultRows {

using namespace SettlementStyle;

ui::View &addCard(FixedTable &table, double height)
{
    ui::TableCell &row = table.addRow(height);
    row.setBackground(Palette::white);
    UIFactory::addLine(row, 0);
    UIFactory::addLine(row, UIFactory::AtBottom);
    return row;
}

void addLink(FixedTable &table, const ui::StyledText &text, Action<> tapped)
{
    ui::TableCell &row = table.addRow(44);
    addStyledLabel(
        addLinkStrip(row, row.bounds(), tapped, Palette::pressed), { 10, 6, 280, 32 }, text, 14, Palette::ink);
}

void addWaitingOrders(FixedTable &table, int count, Action<> tapped)
{
    addLink(table, markedWithin("您还有", QString::number(count), "张订单等待提交", Palette::red), tapped);
}

void addTaskCard(
    FixedTable &table, const Value &task, const QString &afterMessage, const ui::Font &font, Action<> tapped)
{
    constexpr double TextWidth = 265, Rim = 5;
    if (task.keys().isEmpty())
        return;
    const QString text = task["errorMsg"].text() + afterMessage;
    // The 26 is 13 above the text and 13 below. A paragraph 34 high gives a card of 60, in a row
    // of 80 that leaves 10 over and under it.
    const double height = paragraphHeight(text, font, TextWidth) + 26;

    auto &card = table.addRow(height + 20).add(make<ui::Button>(QRectF(10, 10, 300, height)));
    card.add(make<ui::ImageView>(QRectF(0, 0, card.width(), Rim), "cart_bg1"));
    // The middle image fills what the two rims leave: in a card 60 high it runs from 5 to 55.
    card.add(make<ui::ImageView>(card.bounds().adjusted(0, Rim, 0, -Rim), "cart_bg2"));
    card.add(make<ui::ImageView>(QRectF(0, height - Rim, card.width(), Rim), "cart_bg3"));
    addParagraph(
        card, { 10, 13 }, TextWidth, marked(text, task["task_reward"].text(), Palette::orange), font, Palette::ink);
    addArrow(card, 281);
    // The action is captured by value, since the tap comes long after this function has returned.
    card.on(ui::Tapped, { &card, [tapped] { tapped(); } });
}

}
