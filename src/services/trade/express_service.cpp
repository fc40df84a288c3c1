/*
 * Fetches the list of orders on their way and the events of a single one, each by one asynRead()
 * with its own assembling function.
 */
#include "services/trade/express_service.h"

static ExpressList assembleExpressList(const Value &reply)
{
    ExpressList parcels;
    Utilities::setValueForModel(parcels, reply);
    // The reply calls the list "results", so setValueForModel() can't match it to `orderList` by
    // name.
    parcels.orderList = recordsFrom<ListRow>(reply["results"]);
    return parcels;
}

static VLExpressOrder assembleEvents(const Value &reply)
{
    VLExpressOrder parcel;
    parcel.list = recordsFrom<VLExpressDetail>(reply["express"]);
    return parcel;
}

static VLExpressOrder assembleEventsAndOrder(const Value &reply)
{
    VLExpressOrder parcel = assembleEvents(reply);
    // Anything but a dictionary is ignored and leaves `order_info` unset; the events are kept
    // either way.
    if (reply["order_info"].isDictionary())
        parcel.order_info = reply["order_info"];
    return parcel;
}

void VLExpressService::getExpressList(Action<const ExpressList &> done)
{
    asynRead({ "list_express" }, done, assembleExpressList);
}

void VLExpressService::getExpress(const QString &orderId, Action<const VLExpressOrder &> done)
{
    asynRead({ "get_express", { { "order_id", orderId } } }, done, assembleEvents);
}

void VLExpressService::GetOrderExpress(const QString &orderId, Action<const VLExpressOrder &> done)
{
    asynRead({ "get_order_express", { { "order_id", orderId } } }, done, assembleEventsAndOrder);
}
