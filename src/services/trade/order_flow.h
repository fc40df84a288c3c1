#pragma once

#include "core/request/model.h"
#include "services/trade/settlement_items.h"

// A settlement, or "order flow", is an order in the making. It comes in two forms.

// A way of delivery.
struct ShipType {
    TEXT_FIELDS(city_name, cod_area_desc, cod_desc, return_desc, send_time, seq_no, ship_type, ship_type_desc,
        shipping_fee_explain, type_name, book_shipping_fee1, gm_shipping_fee1)
};

struct OrderFlowDetail {
    TEXT_FIELDS(addr_id, bargin_total, city_name, country_name, has_address_list, order_items_type, payable,
        province_name, send_time_after_checkorder, ship_address, ship_mb, ship_tel, ship_name, ship_type,
        ship_type_name, ship_zip, shipping_fee, shop_name, town_id, town_name, ship_date_type_name, invoice_content,
        invoice_title, invoice_need, coupon_money, pay_type_name, pay_type, pay_id_name, velora_total_payable,
        coupon_type, coupon_valid, cust_cash, coupon_amount, cust_cash_used, bargin_total_pub, coupon_number,
        pick_up_desc, pick_up_id, pick_up_name, pick_up_time_bucket, pick_up_town_id, pay_id, ship_msg, shop_promo_msg,
        order_prom_subtract)

    Records<CartItem> cartItems;
    Records<CollectionDeductinfo> collectionDeductInfo;
    Records<CollectionPromoInfo> colletionPromoInfo;
    Records<PartOrderItem> partOrderItems;
    Records<ProdsLack> prodsLack;
    QList<Value> coupons; // Those that can be used. `coupon_money` is the gift money that can.
};

// The first form: the goods of one shop. Its texts are empty, not null, where the server left them out.
struct OrderFlow : VLModel {
    QString order_id, payable, send_time, total, payment_id, payment_server_address, control_vlmoney, control_coupon;

    Records<ShipType> ship_types;
    Shared<OrderFlowDetail> orderFlow;
    Records<PartOrderItem> part_order_items;
};

// One shop's pending order. A `cur_edit_step` of "0" means that it can't go to the address that was just saved.
struct OrderFlowDetailN {
    TEXT_FIELDS(is_invoice_content_valid, cur_edit_step, invoice_need, order_sequence_id, shop_id, ship_type,
        order_payable_amount, ship_date_type_name, order_items_type, parent_order_id, addr_id, province_name,
        country_name, city_name, quarter_name, ship_address, town_name, ship_arrive_date, pay_type_name,
        order_promo_discount_amount, ship_mb, ship_name, ship_tel, ship_type_name, ship_zip, sender_description,
        ship_message, order_bargin_total, total, is_suppot_free_shipping_fee, order_shipping_fee, coupon_number,
        coupon_amount, cust_cash_used, remain_cash, remain_gift_card, invoice_content, invoice_title,
        is_surpport_share_package, packing_type_name)

    Records<CartItem> cart_items;
    Records<PartOrderItem> package_list;
};

// The second form: the goods of all shops.
struct OrderFlowN : VLModel {
    TEXT_FIELDS(gift_card_charge, total, payment_password_enabled, is_set_payment_password, has_address_list,
        bargin_total, vlmoney, coupon_number, coupon_amount, cust_cash, has_coupon, has_velora_money, payable_amount,
        promo_discount_amount, cust_cash_used, shipping_fee, control_vlmoney, control_coupon)

    Records<OrderFlowDetailN> order_list;
    QList<Value> coupons; // Those that can be used. `vlmoney` is the gift money that can.
};

OrderFlow assembleOrderFlow(const Value &reply);
OrderFlowN assembleOrderFlowV2(const Value &reply);
