#pragma once

#include "features/settlement/panels/order_change.h"
#include "kit/tables/fixed_table.h"
#include "services/trade/check_out_service.h"

// The panel in which the customer picks how a pending order is delivered, and on which days.
class ShipTypeViewController : public ui::ViewController {
public:
    ShipTypeViewController(
        const QString &previousShipType, const QString &previousShipTime, const QString &key, Action<> updata);

private:
    void viewDidLoad() override;
    void getShipmentOptions();
    void shipmentOptionsDidLoad(const ShipmentOptions &reply);

    void showOptions();
    void addType(qsizetype index);
    void addDates(const VLShipOption &option);
    void chooseType(qsizetype index);
    void saveButtonPressed();

    const QString previousShipType_;
    const QString previousShipTime_;
    const QString key_;
    Records<VLShipOption> options_;
    qsizetype selectedOptionIndex_ = 0;
    qsizetype selectedShipDateIndex_ = -1;
    VLPickup selectedPickup_; // Once chosen, it goes with every save, whichever type is ticked.

    VLCheckOutService checkOutService_;
    Loader loader_ { this, &ShipTypeViewController::getShipmentOptions };
    OrderChange change_;
    const Ref<FixedTable> table_ = make<FixedTable>();
};
