/*
 * Turns the replies about deliveries, shop rules, invoices and ways to pay into models, each with
 * one list that is picked out of the reply by its key.
 */
#include "services/trade/settlement_options.h"

#include "services/trade/settlement_items.h"

static Shared<VLShipOption> shipOptionFrom(const Value &entry)
{
    const auto option = recordOrBlank<VLShipOption>(entry);
    option.edit().ship_date = recordsFrom(entry["ship_date"], recordOrBlank<VLShip_Date>);
    option.edit().pick_up = recordsFrom(entry["pick_up"], recordOrBlank<VLPickup>);
    return option;
}

ShipmentOptions assembleShipmentOptions(const Value &reply)
{
    ShipmentOptions options;
    options.ship_types = recordsFrom(reply["ship_types"], shipOptionFrom);
    return options;
}

ShopFare assembleShopFare(const Value &reply)
{
    ShopFare fare;
    fare.word_arr = textsFrom(reply["word_arr"]);
    return fare;
}

InvoiceType assembleInvoiceType(const Value &reply)
{
    InvoiceType types;
    // The reply may be the list itself or a dictionary that has it under "invoices".
    types.typeArray = textsFrom(reply.isList() ? reply : reply["invoices"]);
    return types;
}

VLInvoiceList assembleInvoiceList(const Value &reply)
{
    VLInvoiceList saved;
    saved.invoiceList = recordsFrom(reply["invoice"], recordOrBlank<VLInvoice>);
    // The match is exact, and blank records stay because their title is different. The result can
    // be shorter than the reply, so positions in the two don't correspond.
    saved.invoiceList.removeIf([](const auto &invoice) { return invoice->invoice_title == "个人"; });
    return saved;
}

PayTypeList assemblePayTypeList(const Value &reply)
{
    PayTypeList types;
    types.payTypeList = reply["result"].elements();
    return types;
}
