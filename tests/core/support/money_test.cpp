/*
 * Checks that text read as yuan multiplies without losing a cent, that unreadable text counts as
 * zero, and that an enormous number yields a bounded amount.
 */
#include "core/support/money.h"

TEST(Money, keepsItsCentsAtAnySize)
{
    const struct {
        QString yuan;
        qint64 times;
        QString product;
    } cases[] = { { "0.29", 1, "0.29" }, { "19.9", 3, "59.70" }, { "-0.05", 1, "-0.05" }, { "免费", 2, "0.00" },
        { "123456789.01", 7, "864197523.07" }, { QString(400, '9'), 5, "10000000000000.00" } };
    for (const auto &[yuan, times, product] : cases)
        EXPECT_EQ((Money::fromYuan(yuan) * times).yuan(), product);
}
