#pragma once

#include "support/customer.h"

// Swipes the row at that height of the window to the left, which uncovers "删除".
inline void swipeAt(double y)
{
    ui::Customer::drag({ 280, y }, { 120, y });
    ui::Customer::wait(0.5);
}
