#pragma once

#include "features/account/address/address_list_view_controller.h"
#include "features/settlement/panels/order_change.h"

// Opens the panels of a settlement screen, and has that screen load its order flow again after a change: once the panel
// has gone, however it was closed.
class SettlementPanels : public Object {
public:
    SettlementPanels(ui::ViewController &screen, Action<> reload);

    Action<> updata(); // For a panel or a pushed screen: says that what the settlement shows is no longer true.
    void reloadIfOutdated();

    void slideIn(const Ref<ui::ViewController> &panel);
    void close(); // Only a panel of its own.

    void chooseAddress(const AddressListViewController::PendingOrder &order);
    void chooseDelivery(const QString &key, const QString &shipType = {}, const QString &shipTime = {});
    void choosePayment(const QString &key, const QString &payTypeName = {});

    // The partner's shop refuses an order flow with one of these codes until the customer has mended something.
    struct Refusal {
        int code = 0;
        QString shopId;
        int order_items_type = 0;
        QString addr_id = {}, ship_type = {}, ship_date_type_name = {}; // Of the last flow, if there was one.
    };
    static QList<int> refusalCodes();
    static QString wordsFor(int refusalCode);
    void mend(const Refusal &refusal); // Opens the panel for that.

private:
    const Weak<ui::ViewController> screen_;
    const Action<> reload_;
    Weak<ui::ViewController> panel_;
    bool isOutdated_ = false;
};
