#include "features/product/delivery/select_express_view.h"

#include "core/session/message_center.h"
#include "features/product/delivery/delivery_store.h"
#include "kit/controls/region_picker.h"
#include "kit/overlays/slide_layer.h"

SelectExpressView::SelectExpressView(const ProductV2 &product, Action<> didChange)
    : product_(product.productInfoNew)
    , didChange_(didChange)
    , picker_(make<RegionPicker>(Action<>(this, &SelectExpressView::clickConfirm)))
{
    setSize(add(picker_).size());
}

SelectExpressView::~SelectExpressView() = default;

void SelectExpressView::display()
{
    picker_->load(); // Only now: most visits to a product never need the table of regions.
}

void SelectExpressView::clickConfirm()
{
    VLSlideLayer::sharedLayer().closeSlideLayer();
    DeliveryStore::setArea(picker_->chosenNames().join(""), picker_->chosenId());
    if (integerOf(product_->stockInfo->stock_status) != 0)
        loadSendTime();
    else
        didChange_();
}

void SelectExpressView::loadSendTime()
{
    ++fetches_;
    sendTimeService_.cancelService();
    sendTimeService_.getSendTime(product_->product_id, DeliveryStore::regionId(), product_->pre_sale,
        { this, &SelectExpressView::sendTimeDataDidLoad });
}

void SelectExpressView::sendTimeDataDidLoad(const SendProductTime &reply)
{
    if (reply.hasError)
        return;
    const auto store = [this, reply, fetch = fetches_](double serverTime) {
        if (fetch != fetches_)
            return;
        DeliveryStore::setEntry(product_->product_id, DeliveryEntry::of(reply, serverTime));
        didChange_();
    };
    VLMessageCenter::getTimeStamp({ this, store });
}
