/*
 * Tests the rules behind the order screens as plain functions, without a shop or a screen: which
 * buttons an order gets, what is bought again, which price rows show, how an address is split and
 * how far a route has been travelled. Orders are filled in field by field or assembled from JSON
 * by assembleOrderDetail, which also covers the reading of replies. A list row and a detail are
 * different types that hold the same facts in different fields, and buttonsOf takes either.
 */
#include "features/orders/order_rules.h"
#include "shell/screens.h"

#include <gtest/gtest.h>

using enum OrderButton;

static OrderDetailInfo detailFrom(const QByteArray &json)
{
    return assembleOrderDetail(Value::fromJson(json));
}

TEST(OrderRules, rowAndDetailOfferWhatTheStateAllows)
{
    // Bits that can be combined: Merchant | Cash is 3, while Own is 0 and means just that the
    // merchant bit is absent.
    enum Kind { Own = 0, Merchant = 1, Cash = 2, Ebook = 4 };
    const struct {
        QString status;
        QString code;
        int kind;
        // The order of the buttons counts in the comparison. A row can offer less than the detail:
        // an unpaid order with code 150 has no button in its row, but Cancel and Pay in the
        // detail.
        QList<OrderButton> row;
        QList<OrderButton> detail;
    } cases[] = {
        { "等待到款", "0", Merchant, { Cancel }, { Cancel, Pay } },
        { "等待到款", "150", Own, {}, { Cancel, Pay } },
        { "正在配货", "50", Own, { Cancel }, { Cancel } },
        { "正在配货", "50", Merchant, {}, {} },
        { "已配货", "100", Own, { Cancel }, { Cancel } },
        { "审核中", "-1", Own, {}, {} },
        { "已发货", "300", Merchant, { Track, Confirm }, { Track, Confirm } },
        { "已发货", "300", Own | Cash, { Track, Confirm }, { Track, Confirm } },
        { "已发货", "300", Merchant | Cash, { Track }, { Track } },
        { "等待自提", "300", Own, { Confirm }, { Confirm } },
        { "已送达", "400", Own, { Track }, { Track } },
        { "交易成功", "1000", Own, { Track }, { Track, BuyAgain } },
        { "交易未成功", "1100", Own, { Track }, { Track, BuyAgain } },
        { "取消", "-100", Own, {}, { BuyAgain } },
        { "交易成功", "1000", Ebook, { Reader }, {} },
        { "已发货", "300", Ebook, { Reader }, { Track, Confirm } },
        { "取消", "-100", Ebook, {}, {} },
    };
    for (const auto &expected : cases) {
        SCOPED_TRACE(expected.status.toStdString() + ' ' + std::to_string(expected.kind));
        VLNormalOrderItem row;
        OrderDetailInfo detail;
        row.status = detail.OrderStatus = expected.status;
        row.order_status = detail.OrderStatusCode = expected.code;
        row.shopid = detail.shop_id = expected.kind & Merchant ? "2001" : "0";
        row.ordertype = detail.order_type = expected.kind & Ebook ? "98" : "0";
        // Cash on delivery is told by payid 1 in a row and by the name of the payment in a detail,
        // so a case has to set both.
        row.payid = expected.kind & Cash ? "1" : "2";
        detail.PayTypeName = expected.kind & Cash ? "货到付款" : "网上支付";
        EXPECT_EQ(buttonsOf(row), expected.row);
        EXPECT_EQ(buttonsOf(detail), expected.detail);
    }
}

TEST(OrderRules, buyingAgainSkipsTradeUpsAndWhatIsNoLongerSold)
{
    // Product 1 is left out because is_buyable is 0, while 3 counts as buyable without the field.
    // The second has an id beyond 32 bits and keeps its own quantity 2, without the trade-up 77. A
    // gift id of 0 is no gift, so only 8 and 9 are counted.
    const OrderDetailInfo order = detailFrom(R"({"products": [
        {"product_id": "1", "Quantity": 1, "is_buyable": 0, "gift_list": [{"gift_product_id": "0"}]},
        {"product_id": "90000000001", "Quantity": 2, "exchange_product_id": "77", "exchange_product_quantity": 1},
        {"product_id": "3", "Quantity": 1, "gift_list": [{"gift_product_id": "8"}, {"gift_product_id": "9"}]}]})");
    EXPECT_EQ(itemsToBuyAgain(order), "90000000001.2,3.1");
    EXPECT_EQ(giftsOf(order).size(), 2);
}

TEST(OrderRules, onlyRealDeductionsGetARow)
{
    // Shipping keeps its row at 0.00, while a TotalActivityFee of -1 gets none. CouponId changes
    // nothing but the name of the 20.00 row.
    OrderDetailInfo order = detailFrom(R"({"ProductTotal": "50.00", "ShippingFee": "0.00", "CouponAmount": "20.00",
        "CustCreditUsed": "3.00", "TotalActivityFee": "-1"})");
    const std::pair<QString, QString> coupons[] = { { "q05e8n3t", "礼券冲抵" }, { "vlb", "礼品卡冲抵" } };
    for (const auto &[number, name] : coupons) {
        order.CouponId = number;
        QStringList rows;
        for (const auto &[title, amount] : priceRowsOf(order))
            rows.append(title + amount);
        EXPECT_EQ(rows, QStringList({ "商品金额总计¥ 50.00", "运费¥ 0.00", name + "-¥ 20.00", "账户余额冲抵-¥ 3.00" }));
    }
}

TEST(OrderRules, anAddressIsSplitForTheEditor)
{
    // The country in front is dropped and the next three parts make the area. Missing parts stay
    // empty, so 中国，上海 gives 上海 followed by both commas. Without a full-width comma, area and
    // street are both empty.
    const QString cases[][3] = {
        { "中国，上海，上海市，徐汇区，衡山路 1 号", "上海,上海市,徐汇区", "衡山路 1 号" },
        { "中国，上海", "上海,,", "" },
        { "衡山路 1 号", "", "" },
    };
    for (const auto &[address, area, street] : cases) {
        OrderDetailInfo order;
        order.ReceiverAddress = address;
        EXPECT_EQ(receiverOf(order).area, area);
        EXPECT_EQ(receiverOf(order).address_detail, street);
    }
}

TEST(OrderRules, theLastStageWithATimeDecidesHowFarARouteIsTravelled)
{
    // Gaps before the last time don't matter: in 8:00, empty, 9:00, empty the third stage is
    // reached. A route with no time at all counts as travelled to its end, here 2.
    const std::pair<QStringList, int> cases[]
        = { { { "", "" }, 2 }, { { "", "9:00" }, 2 }, { { "8:00", "", "9:00", "" }, 3 }, { { "8:00", "" }, 1 } };
    for (const auto &[times, reached] : cases) {
        QList<Value> route;
        for (const QString &time : times)
            route.append(Value::dictionary({ { "time_point", time } }));
        EXPECT_EQ(reachedStages(route), reached);
    }
}
