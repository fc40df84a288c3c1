#pragma once

#include "base/action.h"
#include "services/trade/order_flow.h"
#include "ui/views/view.h"

// What holds for all pending orders: how many there are, their receiver, the coupon.
class SettlementHeader : public ui::View {
public:
    struct Actions {
        Action<> explainSplit;
        Action<> chooseAddress;
        Action<> chooseCoupon;
        Action<bool /*folds*/> foldAll;
    };

    SettlementHeader(const OrderFlowN &flow, const Actions &actions);

private:
    QRectF takeRoom(double height); // At its lower edge.
    View &addBlock(double height, QColor ground);

    void addSplitBanner(qsizetype orderCount, const Action<> &explain);
    void addReceiver(const OrderFlowDetailN &order, bool isAccepted);
    void addAddress(const OrderFlowDetailN &order, bool isKnown, const Action<> &choose);
    void addCoupon(const OrderFlowN &flow, const Action<> &choose);
    void addFoldAll(const Action<bool> &foldAll);

    bool isAllFolded_ = false;
};
