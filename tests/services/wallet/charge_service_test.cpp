/*
 * Checks the requests for topping up a phone, then makes one top-up from start to end. In the
 * second test each reply feeds the next call: the number gives supplier and area, these and the
 * default amount give price and product, and together they fill the order form.
 */
#include "services/wallet/charge_service.h"

#include "services/wire_test.h"

TEST_F(WireTest, topUpRequests)
{
    VLChargeService charge;
    // The true in the middle says that the balance is to be used; it goes out as
    // if_used_cust_cash=1, followed by the amount.
    const ChargeOrderForm order { "1", "2", "50", "138", "49.50", true, "9.00", "77" };
    // clang-format off
    expectSent({
        { [&] { charge.getChargePriceList({}); }, "recharge_price" },
        { [&] { charge.getPhoneLocationByNum("138", {}); }, "recharge_phone_location&phone_number=138" },
        { [&] { charge.getPhoneLocationByNum({}, {}); }, "recharge_phone_location&phone_number=" },
        { [&] { charge.getPriceRangeBySupplierID("1", "2", "50", {}); }, "recharge_price&supplier_id=1&area_id=2&charge_amount=50" },
        { [&] { charge.getPriceRangeBySupplierID("1", "", "50", {}); }, "recharge_price&supplier_id=1&charge_amount=50" },
        { [&] { charge.getBalanceBySalePrice("49.50", "138", {}); }, "recharge_cust_cash&sale_price=49.50&phone_number=138" },
        { [&] { charge.makeOrderOnSupplier(order, {}); },
            "recharge_make_order | POST supplier_id=1&area_id=2&charge_amount=50&phone_number=138&sale_price=49.50"
            "&if_used_cust_cash=1&used_cust_cash_amount=9.00&product_id=77" },
        { [&] { charge.getChargeOrderListAtPage(2, 10, {}); }, "recharge_order_list&page=2&page_size=10" },
    });
    // clang-format on
}

TEST_F(ServiceTest, aTopUpGoesFromItsNumberToTheListOfOrders)
{
    logIn("lin");
    VLChargeService charge;
    const QString number = "13812345678";
    const auto list = await<VLChargeList>([&](auto done) { charge.getChargePriceList(done); });
    EXPECT_EQ(list.charge_amount_list.join(' '), "10 20 30 50 100 200");
    const auto place = await<VLChargePhoneLocation>([&](auto done) { charge.getPhoneLocationByNum(number, done); });
    const auto price = await<VLChargePriceRange>([&](auto done) {
        charge.getPriceRangeBySupplierID(place.supplier_id, place.location_area_id, list.default_charge_amount, done);
    });

    const ChargeOrderForm form { place.supplier_id, place.location_area_id, list.default_charge_amount, number,
        price.sale_price, true, "9.00", price.product_id };
    shop.on("recharge_make_order").error(94); // It must be sent again with its body.
    const auto order = await<VLChargeMakeOrderResult>([&](auto done) { charge.makeOrderOnSupplier(form, done); });
    // The 9.00 from the balance has come off the sale price: 49.50 - 9.00 = 40.50.
    EXPECT_EQ(order.payable_amount, "40.50");

    const auto orders = await<VLChargeOrderList>([&](auto done) { charge.getChargeOrderListAtPage(1, 2, done); });
    // The order just made must come first in the list, so the newest is on top.
    EXPECT_EQ(elementAt(orders.orderList, 0)->order_id, order.order_id);
    // Three orders at two to a page make two pages, of which this is the first.
    EXPECT_EQ(QStringList({ orders.orders_count, orders.page_count, orders.current_page }).join(' '), "3 2 1");
}
