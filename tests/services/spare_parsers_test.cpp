/*
 * Checks date arithmetic and two parsers on literal input, then one cart reply that goes through
 * the service. The common thread is odd input: dates out of range, list entries of the wrong type
 * and a record without its key.
 */
#include "core/logs/logger.h"
#include "services/content/date_utils.h"
#include "services/product/review_records.h"
#include "services/trade/cart_service.h"
#include "support/service_test.h"

TEST(DateUtils, laysOutAMonthInWeeksFromSunday)
{
    using namespace DateUtils;
    // Week days run from 1 for Monday to 7 for Sunday, while columns start at Sunday, so column is
    // weekDay % 7. March 2014 begins on a Saturday: the 1st fills column 6 of row 0, and the 31st
    // lands in row (6 + 31 - 1) / 7 = 5.
    const struct {
        int dayId, weekDay, column, row, firstWeek;
    } days[] = { { 20140301, 6, 6, 0, 1 }, { 20140302, 7, 0, 1, 1 }, { 20140331, 1, 1, 5, 1 }, { 20150207, 6, 6, 0, 7 },
        { 20150209, 1, 1, 1, 7 } };
    for (const auto &day : days) {
        SCOPED_TRACE(day.dayId);
        EXPECT_EQ(getWeekDayWithDayId(day.dayId), day.weekDay);
        EXPECT_EQ(isWeekendWithDayID(day.dayId), day.weekDay > 5);
        EXPECT_EQ(getVolumeWithDayId(day.dayId), day.column);
        EXPECT_EQ(getRowWithDayId(day.dayId), day.row);
        EXPECT_EQ(daysInFirstWeek(day.dayId), day.firstWeek);
    }
    // Six empty cells and 31 days take 37 cells, hence six rows; February 2015 starts on a Sunday
    // and fills exactly four.
    EXPECT_EQ(numberOfRowsInYear(2014, 3), 6);
    EXPECT_EQ(numberOfRowsInYear(2015, 2), 4);
    EXPECT_EQ(numberOfDaysInYear(2016, 2), 29);
    EXPECT_EQ(numberOfDaysInYear(2016, 13), -1);
    EXPECT_EQ(getDayIdWithDays(-1, 20150101), 20141231);
    // Here a month of 13 rolls over instead of giving -1: January 2016, day 32, is 1 February.
    EXPECT_EQ(getDayIdWithDate(getDateWithDayId(20151332)), 20160201);
}

TEST(SpareParsers, readTheOldestReviewsAndAPurchaseWithYuanbao)
{
    const auto reviews = assembleReviewList(
        Value::fromJson(R"([{"review_id":7,"stars":{"full_star":4}}, 3, {"title":"好","stars":"4"}])"));
    // The bare 3 is dropped, and the review whose stars are plain text stays, without a stars
    // record.
    ASSERT_EQ(reviews.size(), 2);
    EXPECT_EQ(reviews[0]->review_id, "7");
    EXPECT_EQ(reviews[0]->stars->full_star, "4");
    EXPECT_FALSE(reviews[1]->stars);

    const auto purchase = assembleZuvidevPress(Value::fromJson(R"({"multi_coupon":1,"coupon_list":[{"apply_id":5}]})"));
    EXPECT_EQ(purchase.multi_coupon, "1");
    EXPECT_EQ(purchase.coupon_list.value(0)->apply_id, "5");
}

TEST_F(ServiceTest, aCartShopWithoutAnIdIsLeftOutAndLogged)
{
    shop.on("list_cart").body(R"({"errorCode":0,"cartinfo":{"shop":[{"shop_name":"无名"}]}})");
    VLCartService service;
    EXPECT_TRUE(await<VLCartInfo>([&](auto done) { service.listCart(done); }).shopDict.isEmpty());
    EXPECT_TRUE(eventually([] { return VLLogger::readLog(VLLogger::LogType::NullKey).startsWith(" value: "); }));
}
