/*
 * Checks a customer's addresses, messages, phone top-ups and lottery tickets through the requests
 * a client sends. The cases given to expectCodes build on one another in their order, so what one
 * of them stores or spends decides the answer to a later one. Replies, and once the shop's own
 * record of the customer, then show what has remained.
 */
#include "sampleshop/shop_fixture.h"
#include "sampleshop/state/account/customer.h"

namespace sampleshop {

TEST_F(Shop, addressBookTakesOnlyRegionsThatBelongTogether)
{
    const QString receiver = "&address_detail=路&receiver_name=林&mobile=13812345678";
    const QString shanghai = "province_id=310000&city_id=310100&region_id=310101" + receiver;
    logIn("new");
    // A new customer has no address, which has a code of its own, 2, and cannot delete 501, which
    // the next customer can.
    expectCodes({ { "get_address", "", 2 }, { "delete_address", "address_id=501", 1 } });
    logIn("lin");
    // Region 110101 does not lie in city 310100, so the address is refused although each id has
    // the right form. With 310101 the same fields are taken.
    expectCodes({
        { "add_address", "province_id=310000&city_id=310100&region_id=110101" + receiver, 1 },
        { "modify_address", "address_id=503&" + shanghai },
        { "default_address", "address_id=503" },
        { "delete_address", "address_id=501" },
    });
    // Address 503 has moved to the new region, and 501 is gone.
    EXPECT_EQ(column(get("get_address")["cust_settings"], "town_name"), "黄浦区 西湖区");
    EXPECT_EQ(column(get("get_city", "parent_id=130000"), "id"), "130100 130200");
}

TEST_F(Shop, messagesAreNewUntilFetchedAndMarksUntilRead)
{
    EXPECT_EQ(get("get_cms_message_count", "pageid=0")["msg_data_count"], 0);
    logIn("lin");
    EXPECT_THAT(
        column(get("news_notification_get", "type=0")["data"]["public"], "content"), testing::HasSubstr("299.00"));
    // Fetching the public messages, type 0, has left the three personal ones new. Fetching type 1
    // clears them, without any read_message.
    EXPECT_EQ(get("news_notification_check")["hasNew"]["person"], 3);
    get("news_notification_get", "type=1");
    EXPECT_EQ(get("news_notification_check")["hasNew"]["person"], 0);

    get("news_notification_switch", "act=set&type=0&status=0");
    // Type 0 switches the public messages and leaves the personal ones on. The text can be
    // compared whole because the keys are dumped in alphabetical order.
    EXPECT_EQ(get("news_notification_switch", "act=get")["status"].dump(), R"({"person":true,"public":false})");

    get("read_message", "message_type_id=2&msg_id=1&relation_id=0");
    // One message is still unread after message 1 was read by its id. An id of 0 then brings the
    // count to nothing.
    EXPECT_EQ(get("get_cms_message_count", "pageid=0")["msg_data_count"], 1);
    get("read_message", "message_type_id=2&msg_id=0&relation_id=0");
    EXPECT_EQ(get("get_cms_message_count", "pageid=0")["msg_data_count"], 0);
}

TEST_F(Shop, aTopUpMustFitItsNumberPriceAndBalance)
{
    // The code comes before the body here because Case takes them in that order. Number, price and
    // cash vary, the charge of 100 and its product stay.
    const auto order = [](const QByteArray &number, const QByteArray &price, const QByteArray &cash, int code) {
        return Case { "recharge_make_order", "", code,
            "supplier_id=1&area_id=310000&charge_amount=100&product_id=91100&if_used_cust_cash=1&phone_number=" + number
                + "&sale_price=" + price + "&used_cust_cash_amount=" + cash };
    };
    logIn("lin");
    // In turn: a number that is too short, a price that is not the product's, and a number that
    // does not fit supplier 1. The fourth order pays 99.00 from the balance, so the fifth, though
    // the same, is refused.
    expectCodes({
        { "recharge_phone_location", "phone_number=12345", 1 },
        order("13812345678", "1.00", "0", 1),
        order("18912345678", "99.00", "0", 1),
        order("13812345678", "99.00", "99.00", 0),
        order("13812345678", "99.00", "99.00", 1),
    });
    // The balance is in hundredths: 29.50 is left, which no longer covers 99.00.
    EXPECT_EQ(shop.customer("lin").cash, 2950);
    EXPECT_EQ(get("recharge_order_list", "page=1&page_size=1")["order_list"][0]["order_status_name"], "充值成功");
    EXPECT_EQ(get("recharge_price", "supplier_id=3&charge_amount=200")["is_outofstock"], 1);
}

TEST_F(Shop, theFirstLotteryTicketNeedsAClaimant)
{
    logIn("new");
    // Without a claimant on record user_new=0 is refused. The second order brings name, identity
    // card and telephone, and from then on user_new=0 will do, but not for the unknown lottery 77.
    expectCodes({
        { "lottery_submit_order", "user_new=0&lotid=5", 1 },
        { "lottery_submit_order", "user_new=1&cust_name=林&id_card=110101199001010000&win_tel=13812345678&lotid=5" },
        { "lottery_submit_order", "user_new=0&lotid=77", 1 },
        { "lottery_get_order_detail", "order_id=1", 1 },
    });
    EXPECT_EQ(get("lottery_get_user_status")["is_new_lottery_buyer"], 0);
    const QString id = get("lottery_submit_order", "user_new=0&lotid=5&MultiNum=3")["order_id"].get<QString>();
    // Three times the stake costs 6.00, so a single one is 2.00.
    EXPECT_EQ(get("lottery_get_order_detail", "order_id=" + id)["order_detail"]["order_total"], "6.00");
}

}
