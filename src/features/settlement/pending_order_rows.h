/*
 * Declares the rows that make up one order's section, with the heights a table needs for laying
 * them out.
 */
#pragma once

#include "core/images/image_view.h"
#include "kit/labels/lined_labels.h"
#include "kit/palette.h"
#include "services/trade/order_flow.h"
#include "ui/controls/control.h"
#include "ui/tables/table_cell.h"

// The section of one pending order: its header, its goods, and what can be chosen for it.

enum class OrderOption { Delivery, Packing, Payment, OwnMoney, Invoice, Note };
// Which options the order offers, from top to bottom. The flow is needed for the customer's own
// money.
QList<OrderOption> optionsOf(const OrderFlowN &flow, const OrderFlowDetailN &order);

// The drop in a folded header's arrow image is fixed at construction, so a change of folding needs
// a new header.
class PendingOrderHeader : public ui::Control {
public:
    static constexpr double Height = 55;

    PendingOrderHeader(const OrderFlowDetailN &order, int number, bool isFolded);
};

// Starts out blank; show has to be called before it has anything to say.
class SettledItemCell : public ui::TableCell {
public:
    static constexpr double Height = 90;

    SettledItemCell();
    void show(const CartItem &item);

private:
    const Ref<VLImageView> picture_ = make<VLImageView>(QRectF(15, 10, 70, 70));
    const Ref<ui::Label> name_ = make<ui::Label>(QRectF(100, 15, 200, 30), "", 12, Palette::dark);
    const Ref<StrikeThroughLabel> price_ = make<StrikeThroughLabel>(QRectF(100, 53, 140, 20), "", 12);
    const Ref<ui::Label> count_ = make<ui::Label>(QRectF(240, 53, 60, 20), "", 12, Palette::dark);
};

// One cell type serves all options, since show rebuilds its words each time.
class OrderOptionCell : public ui::TableCell {
public:
    static constexpr double Height = 40;

    OrderOptionCell();
    void show(OrderOption option, const OrderFlowDetailN &order);

private:
    void addLine(const QString &title, const ui::StyledText &value, QColor color = Palette::dark, double top = 10);
    void addChoice(const QString &title, const QString &name, bool isMissing);
    void addOwnMoney(const OrderFlowDetailN &order);
    void addInvoice(const OrderFlowDetailN &order);

    // Holds just the labels of the current option, so they can be removed together.
    const Ref<ui::View> words_ = make<ui::View>();
};
