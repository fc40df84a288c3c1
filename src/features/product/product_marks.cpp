/*
 * Works out the star count and the rank badge that products are shown with.
 */
#include "features/product/product_marks.h"

#include "kit/palette.h"
#include "services/product/common_product.h"

int shownFullStars(const CommonStar &stars)
{
    constexpr int All = 5;
    // "7" is cut to 5. "0" gives 5 without a half star, but stays 0 with one.
    const int full = int(std::clamp<qint64>(integerOf(stars.full_star), 0, All));
    return full == 0 && !flagOf(stars.has_half_star) ? All : full;
}

RankBadge::RankBadge()
    : Label({ 0, 0, 22, 22 }, "", ui::bold(13), Palette::white)
{
    setAlignment(Qt::AlignCenter);
}

void RankBadge::setRank(int rank)
{
    constexpr int TopRanks = 3;
    setText(QString::number(rank));
    setBackground(rank <= TopRanks ? QColor(245, 57, 9) : Palette::grey(63));
}
