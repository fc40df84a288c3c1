/*
 * Draws a coupon card, whose colours and ticket picture follow from its position, and a product
 * tile. The constructors create the views once, and `setProduct` and `setPro` refill them, so an
 * item can be shown again with other data. For that reason each setter writes all of its texts,
 * empty ones included, and nothing of the previous item remains.
 */
#include "features/club/offers/cate_view.h"

#include "core/support/money.h"
#include "features/club/club_parts.h"
#include "kit/view_parts.h"

namespace CateView {

namespace {

struct Scheme {
    QColor ground, accent, secondary;
};

// The index of a scheme is also the number in its picture's name, so the order here and the
// numbering of the pictures belong together.
constexpr Scheme Schemes[] = {
    { { 200, 145, 130 }, { 100, 30, 20 }, { 100, 30, 20 } },
    { { 175, 200, 130 }, { 90, 110, 60 }, { 90, 110, 60 } },
    { { 130, 200, 175 }, { 40, 115, 90 }, { 40, 115, 90 } },
    { { 240, 180, 90 }, { 130, 75, 140 }, { 160, 90, 15 } },
    { { 245, 205, 205 }, { 200, 85, 130 }, { 200, 85, 130 } },
    { { 150, 190, 210 }, { 65, 115, 145 }, { 65, 115, 145 } },
};

constexpr double CardMiddle = 65;

ui::Label &addCardLine(ui::View &card, QSizeF size, double fontSize)
{
    ui::Label &label = addLabel(card, { QPointF(), size }, {}, fontSize, Palette::ink, Qt::AlignHCenter);
    label.setSmallestFont(9);
    return label;
}

void showLine(ui::Label &label, const QString &text, QColor color, double middleY)
{
    label.setText(text);
    label.setTextColor(color);
    label.setPosition({ CardMiddle, middleY });
}

}

Card::Card()
    : ticket_(add(make<ui::ImageView>(QRectF(CardMiddle - 42.5, 0, 85, 83))))
    , faceValue_(addLabel(*this, { CardMiddle - 40, 5, 80, 40 }, {}, 12, Palette::ink, Qt::AlignHCenter))
    , typeMessage_(addCardLine(*this, { 75, 15 }, 12))
    , cost_(addCardLine(*this, { 75, 15 }, 12))
    , shopName_(addCardLine(*this, { 120, 15 }, 12))
    , validity_(addCardLine(*this, { 120, 15 }, 10))
{
    setClips(true);
}

void Card::setProduct(const LQProductInfo2 &coupon, int position)
{
    // The schemes repeat after six cards: position 7 gives scheme 1 and the picture "liquan_bg1".
    const int number = position % std::size(Schemes);
    const Scheme &scheme = Schemes[number];
    setBackground(scheme.ground);
    ticket_.setImage(QString("liquan_bg%1").arg(number));

    ui::StyledText value;
    // Without an amount the value stays empty, so that no currency sign stands alone.
    if (!coupon.coupon_amount.isEmpty()) {
        value.append("￥", 12, scheme.accent);
        value.append(Club::wholeYuan(coupon.coupon_amount), 28, scheme.accent);
    }
    faceValue_.setText(value);

    // Of each pair, a line that is alone moves to the middle.
    const QString type = coupon.coupon_type_msg;
    const QString cost = coupon.coupon_yb_cost.isEmpty() ? QString() : coupon.coupon_yb_cost + "元宝";
    // The centres 52.5 and 67.5 are 15 apart, which is the height of a line, so the two touch
    // without overlapping.
    showLine(typeMessage_, type, scheme.accent, cost.isEmpty() ? 58.5 : 52.5);
    showLine(cost_, cost, scheme.accent, type.isEmpty() ? 58.5 : 67.5);

    const QString shop = coupon.coupon_shop_name;
    // The start decides: without one the whole period is left out, and the shop's name takes the
    // middle.
    const QString period
        = coupon.coupon_start_time.isEmpty() ? QString() : coupon.coupon_start_time + '-' + coupon.coupon_end_time;
    showLine(shopName_, shop, scheme.secondary, period.isEmpty() ? 100.5 : 92.5);
    showLine(validity_, period, scheme.secondary, shop.isEmpty() ? 100.5 : 108.5);
}

Tile::Tile()
    : picture_(add(make<VLImageView>(QRectF(0, 5, 140, 140))))
    , name_(addLabel(*this, { 5, 147, 130, 30 }, {}, 12))
    , price_(addLabel(*this, { 5, 178, 130, 15 }, {}, 12, Palette::red))
{
    name_.setLines(2);
}

void Tile::setPro(const ProductInfoNewV2 &product)
{
    picture_.setImageURL(product.img_path);
    name_.setText(product.product_name);
    price_.setText(moneyText(product.sale_price, Yuan::Spaced));
}

}
