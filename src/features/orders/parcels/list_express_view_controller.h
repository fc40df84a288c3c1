#pragma once

#include "services/trade/express_service.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/views/label.h"

// One parcel inside the tracking screen: who carries it, what has happened to it, and some products to pass the time.
class ListExpressViewController : public ui::ViewController {
public:
    struct Place {
        int page = 0;
        int pageCount = 0; // Without pages there are no dots.
    };

    ListExpressViewController(const QString &orderID, const QString &orderStatus, Place place);

    void updateView(); // Asks the server. Nothing is loaded before.

private:
    void viewDidLoad() override;
    void addHeader();
    void requestEvents();
    void clearEvents();
    void OrderExpressDidload(const VLExpressOrder &reply);
    void showCarrier(const Value &orderInfo);
    void showEvents(const Records<VLExpressDetail> &oldestFirst, const Value &doneTask);
    double buildYuanbaoTaskFooter(double y, const Value &task);

    const QString orderID_;
    const QString orderStatus_;
    const Place place_;
    VLExpressService expressService_;
    Loader loader_ { this, &ListExpressViewController::requestEvents };

    const Ref<ui::ScrollView> bgscrollview_ = make<ui::ScrollView>();
    const Ref<ui::Label> sendCompany_;
    const Ref<ui::Label> tellabel_;
    const Ref<ui::View> events_ = make<ui::View>(); // All below the header.
};
