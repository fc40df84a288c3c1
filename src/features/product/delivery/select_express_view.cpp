/*
 * Lets the customer confirm a delivery area and then fetches the delivery time for it. Confirming
 * writes the area to DeliveryStore, tells the owner, and starts a chain of two requests: the
 * delivery time, then the server's clock. The result goes back into DeliveryStore and the owner is
 * told again.
 */
#include "features/product/delivery/select_express_view.h"

#include "core/session/message_center.h"
#include "features/product/delivery/delivery_store.h"
#include "kit/controls/region_picker.h"
#include "kit/panels/slide_layer.h"

SelectExpressView::SelectExpressView(const ProductV2 &product, Action<> didChange)
    : product_(product.productInfoNew)
    , didChange_(didChange)
    , picker_(make<RegionPicker>(Action<>(this, &SelectExpressView::clickConfirm)))
{
    setSize(add(picker_).size());
}

// Defined here because the header merely forward-declares RegionPicker, and destroying picker_
// needs the full type.
SelectExpressView::~SelectExpressView() = default;

void SelectExpressView::display()
{
    picker_->load(); // Only now: most visits to a product never need the table of regions.
}

// The area must be stored before the last two steps: loadSendTime reads it back from
// DeliveryStore, and the owner is told that the store has news.
void SelectExpressView::clickConfirm()
{
    VLSlideLayer::sharedLayer().closeSlideLayer();
    DeliveryStore::setArea(picker_->chosenNames().join(""), picker_->chosenId());
    didChange_();
    // A stock status of 0 ends here: the area is stored, but no delivery time is requested.
    if (integerOf(product_->stockInfo->stock_status) != 0)
        loadSendTime();
}

void SelectExpressView::loadSendTime()
{
    // Raised before the request goes out, so a clock reply that belongs to an earlier fetch no
    // longer matches.
    ++fetches_;
    sendTimeService_.cancelService();
    const QString regionId = DeliveryStore::regionId();
    const auto didLoad = [this, regionId](const SendProductTime &reply) { sendTimeDataDidLoad(reply, regionId); };
    sendTimeService_.getSendTime(product_->product_id, regionId, product_->pre_sale, { this, didLoad });
}

void SelectExpressView::sendTimeDataDidLoad(const SendProductTime &reply, const QString &regionId)
{
    // On an error the stored entry stays as it was and the owner hears nothing.
    if (reply.hasError)
        return;
    // Copies the counter as it is now. If this is fetch 1 and the customer confirms again,
    // fetches_ becomes 2 and the late answer for 1 is dropped.
    const auto store = [this, reply, regionId, fetch = fetches_](double serverTime) {
        if (fetch != fetches_ || regionId != DeliveryStore::regionId()) // Another page may have changed the area.
            return;
        DeliveryStore::setEntry(product_->product_id, DeliveryEntry::of(reply, serverTime));
        didChange_();
    };
    VLMessageCenter::getTimeStamp({ this, store });
}
