#pragma once

#include "services/trade/order_flow.h"
#include "ui/controls/button.h"
#include "ui/scrolling/scroll_view.h"

struct TotalsLine {
    QString title;
    QString value;
};
QList<TotalsLine> totalsLinesOf(const OrderFlowN &flow);

// The bar with the sum to pay, and the panel of amounts that rises from behind it. It lies over all of the screen, and
// lets the touches through that aren't for these two.
class SettlementBar : public ui::View {
public:
    static constexpr double Height = 50;

    SettlementBar(QRectF frame, const OrderFlowN &flow, Action<> submit);

    View *hitTest(QPointF point) override;

private:
    void addTotals(const OrderFlowN &flow);
    void addBar(const OrderFlowN &flow, const Action<> &submit);
    void toggleTotals();

    bool showsTotals_ = false;
    const Ref<ui::Control> dimming_ = make<ui::Control>(bounds());
    const Ref<ui::ScrollView> totals_ = make<ui::ScrollView>();
};
