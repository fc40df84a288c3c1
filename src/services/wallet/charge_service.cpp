/*
 * Carries a phone top-up from the choice of an amount to the order and the list of past orders.
 * Replies with plain texts need no assembler here; the price list and the order list have one,
 * because their data is joined in one text or nested.
 */
#include "services/wallet/charge_service.h"

static VLChargeList assemblePriceList(const Value &reply)
{
    VLChargeList list;
    Utilities::setValueForModel(list, reply);
    // "30|50|100" gives three amounts. Without the check, an empty text would split into a list
    // with one empty amount.
    if (const QString amounts = reply["charge_amount_list"].text(); !amounts.isEmpty())
        list.charge_amount_list = amounts.split('|');
    return list;
}

static VLChargeOrderList assembleOrderList(const Value &reply)
{
    // Page numbers sit one level down and partly under other names, such as "page" for
    // `current_page`, while the order count is at the top.
    const Value paging = reply["page_data"];
    VLChargeOrderList orders;
    orders.orderList = recordsFrom<VLChargeOrder>(reply["order_list"]);
    orders.orders_count = reply["orders_count"].text();
    orders.page_count = paging["page_count"].text();
    orders.current_page = paging["page"].text();
    orders.pagesize = paging["pagesize"].text();
    return orders;
}

void VLChargeService::getChargePriceList(Action<const VLChargeList &> done)
{
    asynRead({ "recharge_price" }, done, assemblePriceList);
}

void VLChargeService::getPhoneLocationByNum(const QString &phoneNumber, Action<const VLChargePhoneLocation &> done)
{
    // A null number is sent as an empty one, so that the parameter isn't left out.
    asynRead({ "recharge_phone_location", { { "phone_number", phoneNumber.isNull() ? "" : phoneNumber } } }, done);
}

void VLChargeService::getPriceRangeBySupplierID(const QString &supplierId, const QString &areaId,
    const QString &chargeAmount, Action<const VLChargePriceRange &> done)
{
    const Params params { { "supplier_id", unlessEmpty(supplierId) }, { "area_id", unlessEmpty(areaId) },
        { "charge_amount", unlessEmpty(chargeAmount) } };
    // Shares its action with getChargePriceList, but reads the reply as the price of one choice
    // instead of a list of amounts.
    asynRead({ "recharge_price", params }, done);
}

void VLChargeService::getBalanceBySalePrice(
    const QString &salePrice, const QString &phoneNumber, Action<const VLChargeBalance &> done)
{
    asynRead({ "recharge_cust_cash", { { "sale_price", salePrice }, { "phone_number", phoneNumber } } }, done);
}

void VLChargeService::makeOrderOnSupplier(const ChargeOrderForm &order, Action<const VLChargeMakeOrderResult &> done)
{
    // The balance flag goes out as 0 or 1, and the amount goes with it either way. Nothing here
    // clears the amount when the flag is off, so the caller must keep the two in step.
    const Params form { { "supplier_id", order.supplierId }, { "area_id", order.areaId },
        { "charge_amount", order.chargeAmount }, { "phone_number", order.phoneNumber },
        { "sale_price", order.salePrice }, { "if_used_cust_cash", int(order.usesBalance) },
        { "used_cust_cash_amount", order.balanceAmount }, { "product_id", order.productId } };
    asynPost({ .action = "recharge_make_order", .body = formBody(form) }, done);
}

void VLChargeService::getChargeOrderListAtPage(int page, int pageSize, Action<const VLChargeOrderList &> done)
{
    // The request says "page_size" where the reply says "pagesize"; the two keys aren't
    // interchangeable.
    asynRead({ "recharge_order_list", { { "page", page }, { "page_size", pageSize } } }, done, assembleOrderList);
}
