/*
 * Gives gift cards and the balance the same shape, a purse, so that one set of methods draws,
 * switches and checks both; only their requests differ.
 */
#pragma once

#include "core/support/money.h"
#include "features/settlement/panels/order_change.h"
#include "kit/tables/fixed_table.h"
#include "services/trade/order_flow.h"
#include "services/wallet/coupon_and_money_service.h"
#include "ui/entry/text_field.h"

// The panel in which the customer says how much of a pending order gift cards and the balance are to pay.
class MyCardController : public ui::ViewController, public ui::TextDelegate, public ui::ScrollDelegate {
public:
    MyCardController(const OrderFlowDetailN &order, const QString &flowCouponNumber, Action<> updata);

private:
    struct Purse {
        Purse(const QString &title, Money used, const QString &left);
        bool lacksAmount() const;
        // The detour through Money sends the amount in Money's own form, not as typed, such as
        // "5.".
        QString amount() const { return Money::fromYuan(field->text()).yuan(); }

        const QString title;
        const QString left;
        // Fixed at the start, so a purse that is switched off keeps its row.
        const bool isOffered;
        // The tick on the screen, set before the server has answered.
        bool isOn;
        const Ref<ui::TextField> field = make<ui::TextField>(QRectF(0, 0, 270, 40));
    };

    void viewDidLoad() override;
    void showPurses();
    void addPurse(Purse &purse);
    void toggle(Purse &purse);

    bool shouldChangeText(ui::TextField &field, int from, int length, const QString &replacement) override;
    void willBeginDragging(ui::ScrollView &) override { view().endEditing(); }

    void save();
    void useGiftMoney();
    void useCash();

    const QString key_;
    const Action<> updata_;
    // True while gift money would push out a coupon, which save() asks about first.
    bool replacesCoupon_;
    Purse giftCard_;
    Purse cash_;

    OrderChange change_;
    const Ref<FixedTable> table_ = make<FixedTable>();
};
