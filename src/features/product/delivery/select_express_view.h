#pragma once

#include "base/action.h"
#include "services/product/product_service.h"
#include "ui/views/view.h"

class RegionPicker;

// The panel in which the delivery area is chosen. Its owner slides it in from the bottom; it closes itself.
class SelectExpressView : public ui::View {
public:
    SelectExpressView(const ProductV2 &product, Action<> didChange); // Called once DeliveryStore has news.
    ~SelectExpressView() override;

    void loadSendTime(); // For the stored area.

private:
    void display() override;
    void clickConfirm();
    void sendTimeDataDidLoad(const SendProductTime &reply, const QString &regionId);

    const Shared<ProductInfoNewV2> product_;
    const Action<> didChange_;
    const Ref<RegionPicker> picker_;
    VLProductService sendTimeService_;
    int fetches_ = 0; // Tells the latest one: asking for the server's time can't be cancelled.
};
