/*
 * Lays out one coupon at fixed offsets: amount, type and cost on a stub at the left, a dividing
 * line, then name and period. A picture view beneath the texts fills the card, gives it its colour
 * and carries the link built from the coupon's id.
 */
#include "cms/components/coupon_view.h"

#include "cms/components/linked_views.h"
#include "cms/components/small_views.h"

namespace {

// The amount has a colour of its own; the other labels share the one for text.
struct Scheme {
    QColor background;
    QColor amount;
    QColor text;
};

constexpr Scheme Schemes[] = {
    { { 255, 225, 206 }, { 250, 100, 50 }, { 255, 96, 50 } },
    { { 230, 251, 189 }, { 120, 180, 1 }, { 117, 182, 0 } },
    { { 229, 230, 250 }, { 130, 110, 180 }, { 129, 108, 181 } },
    { { 202, 244, 255 }, { 27, 176, 219 }, { 0, 176, 220 } },
    { { 255, 221, 222 }, { 240, 60, 80 }, { 248, 51, 81 } },
    { { 208, 251, 209 }, { 57, 179, 19 }, { 0, 195, 89 } },
};

constexpr double StubWidth = 105;

// "2014-03-05 00:00:00" reads "2014.3.5".
QString shortDate(const Value &date)
{
    // What follows the first space, the time, is cut off. Reading the month and day as numbers
    // drops their leading zeros.
    const QStringList parts = date.text().section(' ', 0, 0).split('-');
    // A date that doesn't split into three parts gives an empty string, so the period may read
    // "-2014.4.1", or just "-".
    if (parts.size() != 3)
        return {};
    return QString("%1.%2.%3")
        .arg(parts[0], QString::number(integerOf(parts[1])), QString::number(integerOf(parts[2])));
}

}

CMSCouponView::CMSCouponView(QRectF frame, const Value &coupon, int tileIndex, const Weak<CMSTarget> &target)
    : View(frame)
{
    // Without an id there is nothing to link to, and the view stays empty.
    const QString applyId = coupon["apply_id"].text();
    if (applyId.isEmpty())
        return;
    // The colours repeat after the sixth tile: index 7 takes the second scheme, 7 % 6 = 1.
    const Scheme &scheme = Schemes[tileIndex % std::size(Schemes)];
    const auto addLabel = [&](QRectF place, const QString &text, double size) {
        add(make<ui::Label>(place, text, size, scheme.text)).setAlignment(Qt::AlignHCenter);
    };

    // Added first, so that the labels lie above its background.
    add(make<CMSImageView>(bounds(), "local_coupon://apply_id=" + applyId, target)).setBackground(scheme.background);
    if (const QString money = coupon["coupon_money"].text(); !money.isEmpty()) {
        // Only what stands before the decimal point is shown: "12.50" reads 12.
        const QList<VLStyleLabel::Run> amount { { "￥", scheme.amount, ui::bold(14) },
            { money.section('.', 0, 0), scheme.amount, ui::bold(26) } };
        add(make<CMSStyleLabel>(QRectF(0, 12, StubWidth, 30), amount, Qt::AlignHCenter));
    }
    addLabel({ 0, 40, StubWidth, 20 }, coupon["coupon_type_msg"].text(), 12);
    addLabel({ 0, 55, StubWidth, 20 }, coupon["consume_yb"].text(), 12);
    add(make<ui::ImageView>(QRectF(StubWidth, 0, 1, 80), "couponline"));
    addLabel({ 110, 23, 175, 20 }, coupon["coupon_name"].text(), 16);
    addLabel({ StubWidth, 42, 185, 20 }, shortDate(coupon["begin_date"]) + '-' + shortDate(coupon["end_date"]), 12);
}
