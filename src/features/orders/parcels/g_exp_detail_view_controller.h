#pragma once

#include "features/orders/parcels/list_express_view_controller.h"
#include "shell/loading/loader.h"

// Parcel tracking: of one order, or a page for each parcel that is on its way.
class GExpDetailViewController : public ui::ViewController, public ui::ScrollDelegate {
public:
    GExpDetailViewController(); // All of them.
    GExpDetailViewController(const QString &orderID, const QString &orderStatus);

private:
    void viewDidLoad() override;
    void update();
    void dataDidLoad(const ExpressList &reply);
    Action<> showFailure(const VLModel &failure, Action<> retry);
    void showPages();
    void addemptyView();
    void didEndDecelerating(ui::ScrollView &) override;

    QList<Ref<ListExpressViewController>> pages_;
    VLExpressService detailService_;
    Loader loader_ { this, &GExpDetailViewController::update };
    const Ref<ui::ScrollView> rootScrollview_ = make<ui::ScrollView>();
};
