/*
 * Keeps the loaded ways to pay together with the position of the ticked one, which a reply or a
 * tap sets and the save button reads.
 */
#pragma once

#include "features/settlement/panels/order_change.h"
#include "kit/tables/fixed_table.h"
#include "services/trade/check_out_service.h"

// The panel in which the customer picks how a pending order is paid.
class ChoosePayTypeViewController : public ui::ViewController {
public:
    ChoosePayTypeViewController(const QString &key, const QString &lastPayTypeName, Action<> updata);

private:
    void viewDidLoad() override;
    void update();
    void dataDidLoad(const PayTypeList &reply);
    void tick(qsizetype index);
    void saveButtonPressed();

    const QString key_;
    // Matched against the names in the reply; if empty, no row starts out ticked.
    const QString lastPayTypeName_;
    QList<Value> payList_;
    // A position in payList_, or -1 for none.
    qsizetype selectedCell_ = -1;

    VLCheckOutService checkOutService_;
    Loader loader_ { this, &ChoosePayTypeViewController::update };
    OrderChange change_;
    const Ref<FixedTable> table_ = make<FixedTable>();
};
