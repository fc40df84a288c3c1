/*
 * Holds the records that a settlement reply is made of and the two builders for its main lists. A
 * cart line stands by itself, whereas a package owns its lines and reductions. Both builders
 * convert entries with recordOrBlank, which the settlement options and order flows use for their
 * own records too.
 */
#pragma once

#include "core/request/record.h"

// The smaller records of a settlement. Their fields are spelled as the server spells them.

// A line of a settlement.
struct CartItem {
    // Counts, prices and flags are texts here, so convert them before doing sums.
    TEXT_FIELDS(original_price, privilege_memo, product_count, product_id, product_name, prom_prods_list, prom_title,
        promotion_id, promotion_type, sale_price, store_name, image_url, discount, prom_class_flag, vip_price,
        prom_ad_url, velora_price, maybe_warehouse_id, limit_small_warehouse_id, cod_small_warehouse_id,
        is_coupon_product, is_exchange_product, is_shipment_limit, is_gift_product, product_has_stock, is_set_product,
        gift_memo)

    QList<Value> promo_model;
};

// A line of a package.
struct OrderPartCartItem {
    // Has no nested list, so recordOrBlank alone can build it, without a converter such as
    // CartItem needs.
    TEXT_FIELDS(product_id, product_name, product_points, sale_price, product_count, promotion_type, discount,
        confirm_refund_expire_days, is_jit_warehouse_product, is_vip_discount, velora_price, promotion_id, permanent_id,
        prom_class_flag, coupon_price, confirm_exchange_expire_days, refund_expire_days, store_name, vip_price,
        is_coupon_product, exchange_expire_days, original_price, special_sale, is_small_store_bh, is_have_no_stock,
        maybe_warehouse_id, is_move_store_bh, is_presale, medium, trace_id, privilege_memo, category_path, shop_id,
        is_shipment_limit, gift_original_price, is_exchange_product, real_product_id, is_gift_product, gift_sale_price,
        gift_product_name, gift_product_id, cod_small_warehouse_id, parent_product_id, product_medium,
        limit_small_warehouse_id, is_set_product, product_type, coupon_amt, coupon_apply_id)
};

// Two kinds of reduction for buying enough of a promotion's goods.
struct CollectionDeductinfo {
    // Also the base of CollectionPromoInfo, so a field added here appears there as well.
    TEXT_FIELDS(available, collection_promotion_desc, order_direct_discount_amount, promotion_medium, promotion_type,
        total_bargin_price, total_item_count)
};

// Adds three texts to the base's seven. Reading such an entry as the base type would lose them.
struct CollectionPromoInfo : CollectionDeductinfo {
    using Base = CollectionDeductinfo;
    TEXT_FIELDS(promotion_id, medium, product_id)
};

// A line that is out of stock.
struct ProdsLack {
    // Only the first form of a settlement has a list of these, in OrderFlowDetail.
    TEXT_FIELDS(is_exchange_product, is_gift_product, is_parent_product_no_stock, parent_product_name, product_id,
        product_name, promotion_id, real_product_id, stock_status, parent_product_id, lack_type, stock_count)
};

// A package: what will travel together, as an order of its own.
struct PartOrderItem {
    // Packages turn up in three places: in the first form itself, in its detail, and in each
    // pending order of the second form. A change here affects them all.
    TEXT_FIELDS(payable, shipping_fee, bargin_total, send_time, order_id, send_time_after_checkorder, payment_id,
        payment_server_address, ship_type, max_single_product_count, city_desc, move_store_flag, is_move_store,
        order_items_type, is_limit_small_warehouse, is_exchange_product, jit_supplier_id, subtotal, package_id,
        original_total, move_from_warehouse_id, original_prem, ship_forecast, store_name, total, is_small_store_bh,
        is_move_store_bh, store_id, subtotal_prem, payment_provider_id_desc, has_free_shipping_fee_product, have_gm,
        need_send_order_sms, cust_cash_used, is_cust_cash_used_succeed, bargin_total_pub, have_publication,
        cart_item_count, web_pay_time_bucket, check_order_time_bucket, receive_order_desc, send_order_time_bucket,
        pay_reply_time_bucket, web_pay_desc, send_order_desc, pay_reply_desc, check_order_desc, submit_order_desc,
        coupon_amount, coupon_number, submit_order_time_bucket, collection_promo_id1, product_medium,
        collection_promo_type2, limit_small_warehouse_id, move_from_store_name, collection_direct_discount_amount,
        collection_promo_id2, collection_direct_discount_amount2, collection_promo_type1,
        collection_direct_discount_amount_total, collection_direct_discount_amount1, is_presale_order, shop_id,
        part_vlmoney_exception_category_total, has_collection_gift_product, presale_product_arrive_desc,
        presale_product_arrive_time_bucket, product_id)

    Records<OrderPartCartItem> orderPartCartItems;
    // This list and the next have names that differ from their reply keys, so packageFrom fills
    // them by hand.
    Records<CollectionDeductinfo> collectionDeductInfo;
    Records<CollectionPromoInfo> collectionPromoInfo;
};

// The lists of a settlement keep their length: an entry that is no dictionary stands there as a blank record.
template <class T>
Shared<T> recordOrBlank(const Value &entry)
{
    // Each blank is a new record, so callers can read or edit it without a null check and without
    // touching another. Of three entries with a null in the middle, the second becomes a blank and
    // the third keeps its place.
    return entry.isDictionary() ? recordFrom<T>(entry) : Shared<T>::create();
}

// Use this rather than recordOrBlank<CartItem> directly, which would leave `promo_model` unfilled.
Records<CartItem> assembleCartItemsArray(const Value &list);
// Likewise fills a package's three nested lists, which a bare recordOrBlank<PartOrderItem>
// wouldn't.
Records<PartOrderItem> assemblePartOrderItemsArray(const Value &list);
