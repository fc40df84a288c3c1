#pragma once

#include "core/request/model.h"

// What a customer can choose from while settling: deliveries, invoices, ways to pay.

// A choice of delivery days: `k` goes back to the server, `v` is shown.
struct VLShip_Date {
    TEXT_FIELDS(k, v)
};

struct VLPickup {
    TEXT_FIELDS(vl_id, name, city_id, town_id, address, contact, contact_tel, org_name, customer_service_tel)
};

struct VLShipOption {
    TEXT_FIELDS(gm_shipping_fee1, city_name, cod_area_desc, cod_desc, return_desc, send_time, seq_no, ship_type,
        ship_type_desc, shipping_fee_explain, type_name)

    Records<VLShip_Date> ship_date;
    Records<VLPickup> pick_up;
};

struct ShipmentOptions : VLModel {
    Records<VLShipOption> ship_types;
};

struct ShopFare : VLModel {
    QStringList word_arr; // The shop's rules, line by line.
};

struct InvoiceType : VLModel {
    QStringList typeArray; // What an invoice can be made out for.
};

struct VLInvoice {
    TEXT_FIELDS(cust_id, vl_id, invoice_content, invoice_title)
};

struct VLInvoiceList : VLModel {
    Records<VLInvoice> invoiceList; // The saved titles, less the personal one that everybody has.
};

struct PayTypeList : VLModel {
    QList<Value> payTypeList; // Each has "id", "name" and "pay_id".
};

ShipmentOptions assembleShipmentOptions(const Value &reply);
ShopFare assembleShopFare(const Value &reply);
InvoiceType assembleInvoiceType(const Value &reply);
VLInvoiceList assembleInvoiceList(const Value &reply);
PayTypeList assemblePayTypeList(const Value &reply);
