#pragma once

#include "kit/tables/fixed_table.h"
#include "services/trade/express_service.h"
#include "services/trade/order_service.h"
#include "shell/loading/loader.h"

// What the two older parcel screens share.
namespace OlderParcels {

LoaderOptions loading(ui::ViewController &screen, ui::View &table); // A failure hides the table.
void fillStatusRow(ui::View &row, bool isLoading); // The only row while there is nothing to show.

}

// The older screen about one parcel's way.
class ExpressDetailViewController : public ui::ViewController {
public:
    struct Carrier {
        QString sendName;
        QString telNum;
    };

    // Without a carrier it asks the order for that.
    ExpressDetailViewController(const QString &orderID, const QString &orderStatus, const Carrier &carrier = {});

private:
    void viewDidLoad() override;
    void update();
    void dataDidLoad(const VLExpressOrder &reply);
    void orderDetailInfoLoad(const OrderDetailInfo &reply);

    void showRows();
    ui::View &addCard(double height);
    void addEvents();

    const QString orderID_;
    const QString orderStatus_;
    Carrier carrier_;
    Records<VLExpressDetail> events_;

    VLExpressService detailService_;
    VLOrderService orderService_;
    Loader loader_ { this, &ExpressDetailViewController::update };
    const Ref<FixedTable> table_ = make<FixedTable>();
};
