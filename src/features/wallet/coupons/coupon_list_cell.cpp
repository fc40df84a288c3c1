/*
 * Turns a coupon or a gift card into a row of texts at fixed places, painted by one view.
 * CouponListCell chooses words, corners and colours from the record; CouponListView drops the
 * empty texts, keeps the rest and paints them in one pass. The two functions for amounts also
 * serve the detail page, so a change to them shows in both places.
 */
#include "features/wallet/coupons/coupon_list_cell.h"

#include "core/support/money.h"
#include "kit/view_parts.h"
#include "ui/views/image_view.h"

namespace {

// The columns are shares of this fixed width, not of the cell's real one: they start at 15, 96,
// 172.8 and 240.
constexpr double RowWidth = 320;
constexpr double DateLeft = 15;
constexpr double FaceValueLeft = 0.3 * RowWidth;
constexpr double BalanceLeft = 0.54 * RowWidth;
constexpr double StateLeft = 0.75 * RowWidth;

}

// Draws all texts of a row itself, so that a row is one picture.
class CouponListView : public ui::View {
public:
    struct Text {
        QString words;
        QPointF corner;
        QColor color;
        double fontSize = 12;
    };

    CouponListView() { setInteractive(false); }

    void show(const QList<Text> &texts)
    {
        texts_ = texts;
        // Removed once here, so neither paint nor readableTexts has to deal with an empty text.
        texts_.removeIf([](const Text &text) { return text.words.isEmpty(); });
        requestPaint();
    }

    // The words are painted and not held in labels, so this is where they can be had as strings.
    QStringList readableTexts() const override
    {
        QStringList all;
        for (const Text &text : texts_)
            all.append(text.words);
        return all;
    }

private:
    void paint(QPainter &painter, QSizeF) override
    {
        for (const Text &text : std::as_const(texts_)) {
            const ui::Font font = text.fontSize;
            // Each box ends at 310, wherever it starts: from 96 it is 214 wide. It does not stop
            // at the next column, so a long text has to be kept short by its source.
            const QRectF box(text.corner, QSizeF(RowWidth - 10 - text.corner.x(), font.lineHeight()));
            graphics::drawText(painter, box, text.words, font, text.color);
        }
    }

    QList<Text> texts_;
};

QString couponAmountText(const QString &amount)
{
    // An empty amount stays empty, without a sign, and the row then leaves it out.
    return amount.isEmpty() ? amount : moneyText(amount, Yuan::Wide);
}

QString balanceText(const VLYBCardGift &card)
{
    const QString &text = card.remain_value;
    const auto isFigure = [](QChar character) { return character >= '1' && character <= '9'; };
    // "0.00" has a zero and no other figure, so it becomes "￥0". "10.00" keeps its form because of
    // the 1, and a text without any zero, even an empty one, is returned as it is.
    return text.contains('0') && std::ranges::none_of(text, isFigure) ? "￥0" : text;
}

CouponListCell::CouponListCell()
    : listView_(make<CouponListView>())
{
    setBackground(Palette::page);
    setSelectionColor(Palette::clear);
    fillWith(*this, listView_);
    setAccessory(make<ui::ImageView>(QRectF(), "arrow"));
}

CouponListCell::~CouponListCell() = default;

// The date is cut at its first space, which drops a time of day. The state turns red for a coupon
// that ends soon, before its usual colour is considered, and the remark takes a second line at 36.
void CouponListCell::setVLYBCouponItem(const VLYBCouponItem &coupon)
{
    constexpr double Top = 13;
    const QColor words = coupon.isUsable() ? Palette::ink : Palette::mid;
    const QColor amounts = coupon.isUsable() ? QColor(250, 70, 70) : Palette::mid;
    listView_->show({
        { coupon.end_date.section(' ', 0, 0), { DateLeft, Top }, words },
        { couponAmountText(coupon.face_value), { FaceValueLeft, Top }, amounts },
        { couponAmountText(coupon.money), { BalanceLeft, Top }, amounts },
        { coupon.flag, { StateLeft, Top }, coupon.endsSoon() ? CouponRed : words },
        { coupon.remark, { DateLeft, 36 }, words, 14 },
    });
}

void CouponListCell::setVLYBGiftCard(const VLYBCardGift &card)
{
    constexpr double Top = 15;
    const QColor words = card.isUsable() ? Palette::ink : Palette::mid;
    const QColor amounts = card.isUsable() ? GiftCardOrange : Palette::mid;
    listView_->show({
        { card.deadline, { DateLeft, Top }, words },
        { card.face_value, { FaceValueLeft, Top }, amounts },
        { balanceText(card), { BalanceLeft, Top }, amounts },
        { card.status, { StateLeft, Top }, words },
    });
}
