#pragma once

#include "services/trade/order_flow.h"
#include "ui/views/view.h"

// What stands above the older settlement's rows: the sum, and the goods with their amounts, package by package.
class CheckoutSummary : public ui::View {
public:
    explicit CheckoutSummary(const OrderFlowDetail &order);

private:
    View &addBlock(double height); // At its lower edge, with a line under it.
    void addTitle(const QString &payable);
    void addWholeOrder(const OrderFlowDetail &order);
    void addPackage(const OrderFlowDetail &order, const PartOrderItem &package, int number);
    void addPromotion(const CollectionDeductinfo &promotion, qsizetype mostCharacters);
    void addProduct(const QString &imageUrl, const QString &name, const QString &price, const QString &count);

    struct Amount {
        QString title;
        QString value;
    };
    void addAmounts(const auto &source, const QList<Amount> &reductions); // Of the order, or of a package.
};
