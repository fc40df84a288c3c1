/*
 * Checks the rules of buying as plain values, without opening a screen: which variants can be
 * chosen, how many pieces may be bought and how an arrival is put into words. Each test runs
 * through a table of cases and builds its input anew for each, so no case depends on the one
 * before. The input is made from JSON like the shop's replies.
 */
#include "features/product/buying/text_field.h"
#include "features/product/buying/variant_selection.h"
#include "features/product/delivery/delivery_store.h"
#include "services/product/product_service.h"

#include <gtest/gtest.h>

// Red comes in S and M, blue in M and L.
static Shared<ProductAttr> shirts()
{
    // The first attribute gets no name here, yet the cases below expect it to be called 颜色.
    const Value json = Value::fromJson(R"({"attr_count":2,"attr2_name":"大小",
        "attr1_array":{"红":["S","M"],"蓝":["M","L"]}, "attr2_array":{"S":["红"],"M":["红","蓝"],"L":["蓝"]},
        "product":[{"itemid":11,"color":"红","size":"S"}, {"itemid":12,"color":"红","size":"M"},
                   {"itemid":22,"color":"蓝","size":"M"}, {"itemid":23,"color":"蓝","size":"L"}]})");
    const auto variants = recordFrom<ProductAttr>(json);
    // The lists are filled in by hand after the record is made. Editing goes through the handle to
    // the shared record, so `variants` is returned complete.
    ProductAttr &filled = variants.edit();
    filled.attr1 = QStringList { "红", "蓝" };
    filled.attr2 = QStringList { "S", "M", "L" };
    filled.attr1_array = listsFrom(json["attr1_array"]);
    filled.attr2_array = listsFrom(json["attr2_array"]);
    filled.product = recordsFrom<ProductAttrProduct>(json["product"]);
    return variants;
}

TEST(VariantSelection, namesOnlyVariantsThatExist)
{
    // The latest tap wins, and an earlier choice that contradicts it is dropped for good. After 红
    // S, tapping 蓝 drops S, as no blue S exists, and going back to 红 doesn't restore it. With a
    // colour alone, the match is the first product in it, 11 or 22; with a size alone there is
    // none.
    const struct {
        QString taps, text, missing, unavailable, match;
    } cases[] = {
        { "", "", "颜色 大小", "", "" },
        { "蓝", "颜色:蓝", "大小", "S", "22" },
        { "L", "大小:L", "颜色", "红", "" },
        { "红 M 蓝", "颜色:蓝 大小:M", "", "S", "22" },
        { "红 S 蓝", "颜色:蓝", "大小", "S", "22" },
        { "红 S 蓝 红", "颜色:红", "大小", "L", "11" },
        { "红 L", "大小:L", "颜色", "红", "" },
        { "红 L 蓝", "颜色:蓝 大小:L", "", "S", "23" },
    };
    for (const auto &expected : cases) {
        SCOPED_TRACE(expected.taps.toStdString());
        VariantSelection selection(shirts());
        // Skipping empty parts turns the empty case into no taps at all.
        for (const QString &value : expected.taps.split(' ', Qt::SkipEmptyParts))
            selection.choose(shirts()->attr1.contains(value) ? VariantSelection::Color : VariantSelection::Size, value);

        QString unavailable;
        for (const auto attribute : VariantSelection::Attributes) {
            for (const QString &value : selection.values(attribute)) {
                if (selection.state(attribute, value) == VariantSelection::State::Unavailable)
                    unavailable += value;
            }
        }
        EXPECT_EQ(selection.text(), expected.text);
        EXPECT_EQ(selection.missingNames().join(' '), expected.missing);
        EXPECT_EQ(unavailable, expected.unavailable);
        EXPECT_EQ(selection.match()->itemid, expected.match);
    }
}

TEST(QuantityLimits, comeFromTheFirstPromotionsThatSetThem)
{
    constexpr int Any = std::numeric_limits<int>::max();
    // Type 3 sets no limit. Where 102 and 5 both set one, the first in the list counts, so 5 and
    // not 2. Zeros set nothing. 4294967298 is 2^32 + 2 and must not shrink to 2 when it is stored
    // as an int. A least of 3 above a most of 2 raises the most to 3.
    const struct {
        QByteArray promotions;
        int least, most;
    } cases[] = {
        { R"([{"promotion_type":3,"limit_buy_num":2}])", 1, Any },
        { R"([{"promotion_type":102,"limit_buy_num":5},{"promotion_type":5,"limit_buy_num":2}])", 1, 5 },
        { R"([{"promotion_type":5,"limit_buy_num":0},{"promotion_type":51,"min_buy_n":0}])", 1, Any },
        { R"([{"promotion_type":5,"limit_buy_num":4294967298}])", 1, Any },
        { R"([{"promotion_type":5,"limit_buy_num":2},{"promotion_type":51,"min_buy_n":3}])", 3, 3 },
    };
    for (const auto &[promotions, least, most] : cases) {
        ProductV2 product;
        product.productInfoNew = Shared<ProductInfoNewV2>::create();
        product.productInfoNew.edit().promo_models = recordsFrom<PromoModelV2>(Value::fromJson(promotions));
        const QuantityLimits limits = QuantityLimits::of(product);
        EXPECT_EQ(std::pair(limits.least, limits.most), std::pair(least, most)) << promotions.toStdString();
    }
}

TEST(DeliveryEntry, countsDaysFromLocalMidnight)
{
    // In this notation the sign is reversed: CST-8 lies eight hours ahead of UTC. The C library
    // takes the change up in tzset, so that has to come before the first local time.
    qputenv("TZ", "CST-8");
    tzset();
    const double earlyOnTheSecond = QDateTime({ 2015, 5, 2 }, { 1, 0 }).toSecsSinceEpoch(); // Still the first in UTC.
    // At 1:00 on the second it is 17:00 on the first in UTC, so counting from UTC midnight would
    // call the first case tomorrow. The day's name is left out beyond two days, for an arrival
    // already past, as at 0:30, and when the present time is -1. A text that is no date yields
    // neither.
    const struct {
        QString arrival;
        double now;
        QString day, date;
    } cases[] = {
        { "2015-05-02 18:00:00", earlyOnTheSecond, "今天", "5月2日" },
        { "2015-05-03 18:00:00", earlyOnTheSecond, "明天", "5月3日" },
        { "2015-05-04 07:00:00", earlyOnTheSecond, "后天", "5月4日" },
        { "2015-05-05 18:00:00", earlyOnTheSecond, "", "5月5日" },
        { "2015-05-02 00:30:00", earlyOnTheSecond, "", "5月2日" },
        { "2015-05-03 18:00:00", -1, "", "5月3日" },
        { "soon", earlyOnTheSecond, "", "" },
    };
    for (const auto &[arrival, now, day, date] : cases) {
        SendProductTime reply;
        reply.arriverInfos.append(recordFrom<ArriveInfo>(Value::dictionary({ { "dateTime", arrival } })));
        const DeliveryEntry entry = DeliveryEntry::of(reply, now);
        EXPECT_EQ(entry.deliveryDay, day) << arrival.toStdString();
        EXPECT_EQ(entry.deliveryDate, date);
    }
}
