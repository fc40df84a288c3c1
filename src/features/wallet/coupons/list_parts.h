#pragma once

#include "ui/controls/button.h"

// What the lists of coupons and of gift cards have in common, besides their rows.

// Two tabs with a bar that slides under the chosen one.
class CouponTabs : public ui::View {
public:
    CouponTabs(const std::array<QString, 2> &titles, QColor barColor, Action<> changed);

    int selectedIndex() const { return selectedIndex_; }

private:
    void select(int index);
    void showSelection();

    const Action<> changed_;
    QList<Ref<ui::Button>> buttons_;
    Ref<View> bar_;
    int selectedIndex_ = 0;
};

// "到期时间", "面值", "余额" and "状态", which begin at `lefts`.
Ref<ui::View> couponHeadings(const std::array<double, 4> &lefts, double top, double height);
