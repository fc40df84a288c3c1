#pragma once

#include "core/request/record.h"

// A coupon that can be had for yuanbao.
struct YBCouopon {
    TEXT_FIELDS(apply_id, coupon_name, consume_yb, shop_id, shop_name, begin_date, end_date, description, coupon_money,
        coupon_type, coupon_type_msg)
};
