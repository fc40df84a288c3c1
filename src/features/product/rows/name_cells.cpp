/*
 * Builds the row with a product's name and the small print below it, in one form for books and one
 * for other goods. The row's height serves as the writing position: the name takes the first 54,
 * and each further step writes at the current bottom and moves it down. The order of calls in a
 * constructor is therefore the order on the screen. A step with nothing to show must return before
 * it touches the height, or it would leave a gap.
 */
#include "features/product/rows/name_cells.h"

#include "core/support/money.h"
#include "core/support/views.h"
#include "features/product/rows/price_texts.h"
#include "features/product/rows/row_plan.h"
#include "kit/products/price_text.h"
#include "ui/controls/button.h"
#include "ui/overlays/tip.h"
#include "ui/touch/gesture.h"
#include "ui/views/image_view.h"

#include <cmath>

static constexpr double NameHeight = 54;
static constexpr double LineHeight = 15;
static constexpr double LineGap = 10;
static constexpr double FactLeft = 58;

// The phone's own price rules out the member price, even for a product with a member discount.
static bool showsMemberPrice(const ProductInfoNewV2 &info)
{
    return integerOf(info.is_vip_discount) == 1 && info.show_price_name != PriceName::Mobile;
}

// These are empty without a price.
static ui::StyledText oldPrice(const QString &caption, const QString &price, QColor color = Palette::dark)
{
    return price.isEmpty() ? ui::StyledText() : struckPrice(caption, spacedPriceText(price), color);
}

static ui::StyledText memberPrice(const ProductInfoNewV2 &info)
{
    const QString &price = info.vip_price_2;
    return price.isEmpty() ? ui::StyledText() : captioned("钻石VIP价:", spacedPriceText(price), Palette::red);
}

NamedCell::NamedCell(const QString &name, double nameWidth)
{
    setHeight(NameHeight);
    ui::Label &label = content().add(make<ui::Label>(QRectF(Margin, 7, nameWidth, 40), name, 15, Palette::ink));
    label.setLines(2);
    offerCopy(label);
}

double NamedCell::takeLine()
{
    // Called at a height of 54, it returns 61.5 and leaves the row 79 high. Each call claims a new
    // line, so texts that share a line must share one result.
    const double top = height();
    setHeight(top + LineHeight + LineGap);
    return top + LineHeight / 2;
}

void NamedCell::addProvinces(const ProductInfoNewV2 &info, double textWidth)
{
    if (info.stockInfo->provincies_str.isEmpty())
        return;
    const QString text = QString("本商品仅限%1地区购买").arg(info.stockInfo->provincies_str);
    // This text may wrap, so its height is measured instead of taken from takeLine(). From a top
    // of 79, a text 28.6 high is rounded up to 29 and the row grows to 118. The caption lines up
    // with the first line only.
    const QRectF frame(FactLeft, height(), textWidth, std::ceil(VLFunction::getHeightForString(text, 12, textWidth)));
    addText("限购:", { Margin, frame.top() + LineHeight / 2 }, 12, Palette::mid);
    content().add(make<ui::Label>(frame, text, 12, Palette::dark)).setLines(0);
    setHeight(frame.bottom() + LineGap);
}

void NamedCell::addSevenDays(const ProductInfoNewV2 &info)
{
    constexpr auto Unmentioned = "2";
    // An empty value and "2" add no line, "1" means the return is supported, and any other value
    // shows as not supported.
    if (info.support_seven_days.isEmpty() || info.support_seven_days == Unmentioned)
        return;
    const bool isSupported = info.support_seven_days == "1";
    // The icon's frame must be fixed before takeLine() below raises the height; afterwards it
    // would sit 25 too low.
    const QRectF icon(Margin, height(), LineHeight, LineHeight);
    content().add(make<ui::ImageView>(icon, isSupported ? "7day_support" : "7day_not_supported"));
    addText(isSupported ? "支持7天无理由退货" : "不支持7天无理由退货", { 37, takeLine() }, 12, Palette::dark);
}

void NamedCell::offerCopy(ui::Label &label)
{
    const auto showMenu = [label = &label](ui::LongPressGesture &press) {
        // Other states of the press are ignored, so one press opens one menu. The text is read at
        // that moment, so the menu gets what the label shows then.
        if (press.state() == ui::Gesture::Began)
            ui::showCopyMenu(label->text(), press.startInWindow());
    };
    label.setInteractive(true);
    ui::addLongPress(label, { &label, showMenu });
}

ProductNameCell::ProductNameCell(const ProductInfoNewV2 &info)
    : NamedCell(info.product_name, 275)
{
    addPrices(info);
    addProvinces(info, 237);
    addSevenDays(info);
    addArrow();
}

void ProductNameCell::addPrices(const ProductInfoNewV2 &info)
{
    constexpr double Right = 294;
    ui::StyledText left = oldPrice("市场价:", info.original_price, Palette::mid);
    ui::StyledText right;
    // With a promotion price, the market price moves to the right and the mall's price takes its
    // place on the left. The member price is considered only without a promotion.
    if (!info.bd_promo_price.isEmpty())
        right = std::exchange(left, oldPrice("商城价:", info.sale_price, Palette::mid));
    else if (showsMemberPrice(info))
        right = memberPrice(info);
    // Checked before takeLine(), so that a product without prices gets no blank line. One price
    // alone is enough to claim it.
    if (left.text().isEmpty() && right.text().isEmpty())
        return;

    const double middle = takeLine();
    addText(left, { Margin, middle });
    ui::Label &rightLabel = addText(right, { 0, middle });
    // Right-aligned once its width is known: a label 80 wide starts at 214.
    rightLabel.setX(Right - rightLabel.width());
}

BookCell::BookCell(const ProductV2 &product, Action<> buyEBook)
    : NamedCell(product.productInfoNew->product_name, 290)
{
    const ProductInfoNewV2 &info = *product.productInfoNew;
    addPrices(info);
    addFact("作者:", info.publishInfo->author_name);
    addFact("出版社:", info.publishInfo->publisher);
    addProvinces(info, 240);
    addSevenDays(info);
    addEBookButton(product, buyEBook);
}

void BookCell::addPrices(const ProductInfoNewV2 &info)
{
    ui::StyledText first;
    if (!info.bd_promo_price.isEmpty())
        first = oldPrice("Velora价:", info.sale_price);
    else if (showsMemberPrice(info))
        first = memberPrice(info);
    // Unlike other goods, a book has each price on a line of its own, and an empty one claims no
    // line.
    for (const ui::StyledText &price : { first, oldPrice("定价:", info.original_price) }) {
        if (!price.text().isEmpty())
            addText(price, { Margin, takeLine() });
    }
}

void BookCell::addFact(const QString &caption, const QString &text)
{
    if (text.isEmpty())
        return;
    const double middle = takeLine();
    const double left = behind(addText(caption, { Margin, middle }, 12, Palette::mid), 4);
    // The width left over up to the right margin depends on how long the caption turned out.
    offerCopy(addText(text, { left, middle }, 12, Palette::dark, width() - Margin - left));
}

void BookCell::addEBookButton(const ProductV2 &product, Action<> buyEBook)
{
    const Value eBook = productDetail(product, "ebook_info");
    // The button needs all three: the product's flag, the e-book's permission to be bought here,
    // and an id to buy.
    if (!flagOf(product.productInfoNew->has_ebook) || !eBook["is_client_buy"].flag()
        || eBook["ebook_product_id"].text().isEmpty())
        return;
    const QString price = eBook["sale_price"].text();
    // A price of 0 turns the title into the offer of a free e-book.
    const QString title = realOf(price) > 0 ? "购买电子书 " + moneyText(price, Yuan::Tight) : "免费获取电子书";
    ui::Button &button = content().add(make<ui::Button>(QRectF(Margin, height(), 290, 40), title));
    button.setTitleColor(Palette::red);
    button.setTitleColor(Palette::wine, ui::Highlighted);
    button.setBorder(1, Palette::red);
    button.setRadius(3);
    button.on(ui::Tapped, { this, [buyEBook] { buyEBook(); } });
    // The button is higher than a text line, so it moves the bottom itself: placed at 104, it
    // leaves the row 154 high.
    setHeight(button.frame().bottom() + LineGap);
}
