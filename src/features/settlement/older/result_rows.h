#pragma once

#include "base/action.h"
#include "base/value.h"
#include "kit/view_parts.h"

class FixedTable;

// What the two older result screens share.
namespace ResultRows {

ui::View &addCard(FixedTable &table, double height); // A white row.
void addLink(FixedTable &table, const ui::StyledText &text, Action<> tapped);
void addWaitingOrders(FixedTable &table, int count, Action<> tapped);

// Tells of a reward, and leads to the welfare club. Nothing without a `task_result`.
void addTaskCard(
    FixedTable &table, const Value &task, const QString &afterMessage, const ui::Font &font, Action<> tapped);

}
