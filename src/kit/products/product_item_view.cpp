/*
 * A product tile with picture, title, price, marks and a heart button. setInfo() stores the
 * product and refreshes all parts from it; small helpers choose the price text and the corner
 * mark, and the show methods fit them into the room there is. Taps go to the delegate only. The
 * heart changes when the notice of a finished favour request comes in, which also updates the
 * stored product.
 */
#include "kit/products/product_item_view.h"

#include "base/notices.h"
#include "core/images/web_image_engine.h"
#include "core/support/data.h"
#include "core/support/money.h"
#include "kit/palette.h"
#include "kit/products/price_text.h"

using VLFunction::checkStringValid;

namespace {

struct CornerMark {
    QString text;
    double points = 10;
    double leastWidth = 0;
    QColor ground = Palette::red;
};

bool isEbook(const CommonProduct &product)
{
    return product.is_ebook == "1";
}

CornerMark cornerMarkOf(const CommonProduct &product, ProductItemView::Style style)
{
    // The first match wins: a recommendation, in the list style only, then a discount title, then
    // the e-book price of a product that isn't an e-book itself.
    if (flagOf(product.label_recommend) && style == ProductItemView::Style::List)
        return { "热荐", 12, 30, QColor(250, 50, 50) };
    if (checkStringValid(product.discount_icon_title))
        return { product.discount_icon_title, 10, 45 };
    // A price that reads as zero, such as "0.00", is written as free.
    if (product.show_ebook_flag == "1" && !isEbook(product))
        return { realOf(product.ebook_vl_price) == 0 ? "电子书:免费"
                                                     : "电子书:" + moneyText(product.ebook_vl_price, Yuan::Wide),
            13 };
    // An empty text means no mark; showCornerMark() hides the label for it.
    return {};
}

QString tilePriceText(const CommonProduct &product)
{
    if (isEbook(product))
        return checkStringValid(product.ebook_vl_price) ? moneyText(product.ebook_vl_price, Yuan::WideSpaced) : "免费";
    QString text = spacedPriceText(product.price, product.rangePrice);
    // "¥59.00 ~ ¥79.00" becomes "¥59 ~ ¥79", while "59.50" keeps its decimals. A single price
    // stays as it is.
    return product.rangePrice ? text.remove(".00") : text; // A range has no room for them.
}

}

ProductItemView::ProductItemView(QPointF origin, Style style)
    : Control({ origin, Size })
    , style_(style)
{
    // Reaches one point beyond the tile on each side, and is added first so that it lies behind
    // everything else.
    add(make<ui::ImageView>(bounds().adjusted(-1, -1, 1, 1), ui::Image("imageBack_card").stretching(5, 5)));
    add(picture_).setFit(ui::ImageView::Whole);
    add(cornerMark_).setAlignment(Qt::AlignCenter);
    cornerMark_->setTextColor(Palette::white);
    add(ebookBadge_);
    add(titleLabel_).setLines(2);
    titleLabel_->setAlignment(Qt::AlignTop);
    add(priceLabel_).setSmallestFont(9);
    add(ownSaleMark_).setAlignment(Qt::AlignCenter);
    ownSaleMark_->setBackground(Palette::red);

    add(favorButton_).setHidden(style == Style::WishList);
    favorButton_->setImageInset({ 10, 0, 0, 0 });
    favorButton_->setImage("icon_list_star_normal");
    for (const ui::State state : { ui::Selected, ui::SelectedHighlighted })
        favorButton_->setImage("icon_list_star_selected", state);
    favorButton_->on(ui::Tapped, { this, &ProductItemView::favorButtonClicked });
    observe(favorFinishedNotice, { this, &ProductItemView::favorDidFinish });
}

void ProductItemView::setInfo(const Shared<CommonProduct> &product)
{
    // The product must not be null, as the lines below read from it. Texts that fail the check are
    // set to empty, so a tile used again doesn't keep the old title.
    info_ = product;
    setImageWithUrl(*picture_, checkStringValid(info_->img_url) ? info_->img_url : QString());
    titleLabel_->setText(checkStringValid(info_->name) ? info_->name : QString());
    ebookBadge_->setHidden(!isEbook(*info_));
    favorButton_->setSelected(integerOf(info_->is_wished) != 0);
    showPrice();
    showCornerMark();
}

// A long price gets smaller letters: neither it nor the mark behind it may reach the heart.
void ProductItemView::showPrice()
{
    constexpr double Room = 114;
    constexpr double Gap = 3;
    const bool isOwnSale = info_->show_velorasale == "1";
    const QString text = tilePriceText(*info_);
    // With a mark 20 wide, 114 - 3 - 20 = 91 points remain for the price.
    const double room = isOwnSale ? Room - Gap - ownSaleMark_->width() : Room;
    priceLabel_->setText(text);
    // Rounded up, so that a fraction of a point doesn't shrink the letters. If the text needs more
    // than the room, the label may go down to size 9.
    priceLabel_->setWidth(std::min(room, std::ceil(textSize(text, priceLabel_->font()).width())));
    ownSaleMark_->setHidden(!isOwnSale);
    // Has to follow the new width, since it reads the label's right edge.
    ownSaleMark_->setX(priceLabel_->frame().right() + Gap);
}

void ProductItemView::showCornerMark()
{
    constexpr double Margins = 4;
    const CornerMark mark = cornerMarkOf(*info_, style_);
    cornerMark_->setHidden(mark.text.isEmpty());
    if (mark.text.isEmpty())
        return;
    cornerMark_->setText(mark.text);
    // Set before measuring, because the width below is taken with the label's font.
    cornerMark_->setFont(mark.points);
    cornerMark_->setBackground(mark.ground);
    const double wanted = std::ceil(textSize(mark.text, cornerMark_->font()).width()) + Margins;
    // A discount text 20.3 wide wants 21 + 4 = 25 and is raised to 45. The e-book badge's left
    // edge is the upper limit and must not be below `leastWidth`, as std::clamp requires.
    cornerMark_->setWidth(std::clamp(wanted, mark.leastWidth, ebookBadge_->x()));
}

void ProductItemView::didTap(QPointF)
{
    delegate_->productItemViewDidSelected(*this);
}

void ProductItemView::favorButtonClicked()
{
    // The heart isn't switched here; that waits for the notice.
    delegate_->productItemViewDidClickedFavorButton(*this);
}

void ProductItemView::favorDidFinish(const Value &news)
{
    // Every tile hears every notice: the first entry is the product's id, the second is "1" for a
    // favourite. A tile without a product yet, or with another one, ignores it.
    if (!info_ || news[0].text() != info_->vl_id)
        return;
    const bool isFavored = news[1].text() == "1";
    // Kept in the product as well, so that setting it again shows the same heart.
    info_.edit().is_wished = isFavored ? "1" : "0";
    favorButton_->setSelected(isFavored);
}
