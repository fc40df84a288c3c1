#pragma once

#include "core/request/model.h"
#include "services/product/product_info.h"
#include "services/wallet/coupon_offer.h"

// One page of a list.
struct VLYBPage : VLModel {
    QString total, page_count, page_size, current_page;
};

// Earning yuanbao

struct VLYBSignonStatus : VLModel {
    TEXT_FIELDS(next_yb_count, last_yb_count, is_signon_today, yb_total, nickname)

    bool isSignedOn() const { return integerOf(is_signon_today) == 1; }
};

// What is left of the yuanbao of one year.
struct VLYBExpireInfo {
    TEXT_FIELDS(expire_date, yuanbao_use, obtain_year)
};

// `trade_type` 1 is earned, any other spent. `status` 1 is credited, 0 not yet, -1 failed.
struct VLYBTradeInfo {
    TEXT_FIELDS(app_id, app_version, coupon_number, creation_date, cust_id, status, task_id, trade_desc, trade_type,
        trade_type_desc, yb_count)
};

struct VLYBAccountInfo : VLModel {
    TEXT_FIELDS(nickname, yb_total, yb_desc, ongoing_yb, yb_not_arrive_msg, ongoing_yb_count, message_type_id,
        yb_not_arrive_count)

    Records<VLYBExpireInfo> expire_data;
    Records<VLYBTradeInfo> trade_info; // The recent ones.
    QString page_count;
};

struct VLYBTransactionList : VLYBPage {
    Records<VLYBTradeInfo> trade_list;
};

struct VLYBTaskItem {
    TEXT_FIELDS(task_id, sort, yb_count, trade_desc, task_icon, is_signon_today, task_name)
};

struct VLYBTaskList : VLModel {
    Records<VLYBTaskItem> task_list;
};

// `goto_page` begins with "index", "express", "cms" or "product"; the last two have an id behind a "=".
struct VLYBTaskDetail : VLModel {
    TEXT_FIELDS(goto_page, task_content, task_id, task_img, trade_desc, yb_count, task_name)
};

inline constexpr qint64 SignOnTaskId = 1;

// Spending them

struct VLYBExchangeResult : VLModel {};

struct CouponListByPID : VLModel {
    Records<YBCouopon> couponList;
};

struct VLYuanbaoCategoryModel {
    TEXT_FIELDS(category_id, category_name, sort, parent_id)

    Records<VLYuanbaoCategoryModel> second;
};

struct VLYuanbaoCategory : VLModel {
    Records<VLYuanbaoCategoryModel> catrgoryArray;
};

// A page of a category, or of the products that a coupon is good for: only then the text fields are filled.
struct VLYuanbaoProductList : VLYBPage {
    TEXT_FIELDS(coupon_name, coupon_money, coupon_type, shop_name, coupon_type_msg, consume_yb, begin_date, end_date)

    Records<ProductInfoNewV2> productList; // Their text fields only.
};

// A category of the coupons on offer.
struct LQProductInfo {
    TEXT_FIELDS(coupon_cate_dict_id, cate_name)
};

// A coupon on offer, as their list has it.
struct LQProductInfo2 {
    TEXT_FIELDS(coupon_apply_id, coupon_shop_name, coupon_amount, coupon_type, coupon_type_msg, coupon_info,
        coupon_yb_cost, coupon_start_time, coupon_end_time)
};

struct VLYuanbaoLQProductList : VLModel {
    TEXT_FIELDS(category_id, page_count, category_count)

    Records<LQProductInfo> categorylist;
    Records<LQProductInfo2> couponlist;
};

// The customer's own coupons and gift cards. Their states are the server's words: the client works out no expiry.

// `name` is the coupon's number, `money` what is left of it, `type` "0" one for all of the shop's own products.
struct VLYBCouponItem {
    TEXT_FIELDS(apply_id, cust_id, end_date, face_value, flag, medium_scope_id, memo, minprice, money, name, order_id,
        produced_order_id, remark, shop_id, shop_name, simple_name, simple_shop_name, source, start_date, type,
        valid_date, use_platform)

    bool endsSoon() const { return flag == "即将到期"; }
    bool isUsable() const { return flag == "可用" || endsSoon(); }
};

struct VLYBCouponList : VLModel {
    Records<VLYBCouponItem> couponList;
    Records<VLYBCouponItem> outsiderCouponList; // Those of merchants.
};

// Its amounts come with their sign: "￥25.50".
struct VLYBCardGift {
    TEXT_FIELDS(active_date, buyer_cust_id, buyer_order_id, cust_id, deadline, end_date, face_value, money_id, password,
        receiver_email, remain_value, send_date, send_status, source, start_date, status, valid_date)

    bool isUsable() const { return status == "可用"; }
    bool awaitsActivation() const { return status == "未激活"; }
};

struct VLYBCardGiftList : VLModel {
    TEXT_FIELDS(cust_id, sum_remain_value)

    Records<VLYBCardGift> vlmoney_list; // All of them,
    Records<VLYBCardGift> notActi_list; // and once more those that await activation.
};

inline constexpr int HoldsNoneCode = 100; // The error of these two lists for a customer who has none.
