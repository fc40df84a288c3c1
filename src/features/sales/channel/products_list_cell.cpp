/*
 * Shows products two to a row, each on a card that reports a tap with its product. The cell hands
 * one value to each card, and a card without a product hides, as on the right of an odd last row.
 * Each fill lays out the price line again, since its place depends on the name above it.
 */
#include "features/sales/channel/products_list_cell.h"

#include "core/support/money.h"
#include "kit/controls/color_button.h"
#include "kit/view_parts.h"

ProductView::ProductView(QPointF corner, bool showsName, Action<const Value &> chosen)
    : View({ corner, QSizeF(145, showsName ? 215 : 175) })
    , productNameLbl_(make<ui::Label>(QRectF(10, 150, 130, 30), "", 12, Palette::ink))
    , priceLbl_(make<ui::Label>(QRectF(10, 185, 95, 22), "", 14, Palette::red))
    , markPrice_Lab_(make<VLStrikeLabel>(QRectF(width() - 71, 185, 70, 22), "", 13, Palette::systemGrey))
{
    setBackground(Palette::white);
    setBorder(0.5, { 223, 228, 231 });
    const Ref<ui::Button> selectButton = buttonWithColor({}, Palette::pressed);
    // Reads product_ at the time of the tap, so a card that was filled again reports the product
    // it shows now.
    selectButton->on(ui::Tapped, { this, [this, chosen] { chosen(product_); } });
    fillWith(*this, selectButton);
    // The picture lies over the button and must let taps through to it.
    add(productImageView_).setInteractive(false);
    add(productNameLbl_).setLines(2);
    productNameLbl_->setHidden(!showsName);
    add(priceLbl_);
    add(markPrice_Lab_).setAlignment(Qt::AlignCenter);
    markPrice_Lab_->setStrikeThroughEnabled(true);
}

void ProductView::setViewWithProduct(const Value &product)
{
    product_ = product;
    setHidden(!product);
    productImageView_->startLoading(product["link_img"].text());
    productNameLbl_->setText(product["product_name"].text());
    const double nameWidth = graphics::textSize(productNameLbl_->text(), productNameLbl_->font()).width();
    // The width is that of the whole name on one line. From 130 on, the label gets room for two
    // lines.
    productNameLbl_->setHeight(nameWidth >= productNameLbl_->width() ? 38 : 20);

    // The name starts at 150, so prices stand at 188 under two lines, at 170 under one and at 150
    // without a name.
    const double priceY = productNameLbl_->isHidden() ? productNameLbl_->y() : productNameLbl_->frame().bottom();
    priceLbl_->setY(priceY);
    priceLbl_->setText(moneyText(product["sale_price"].text(), Yuan::Spaced));
    markPrice_Lab_->setY(priceY);
    markPrice_Lab_->setText(moneyText(product["original_price"].text(), Yuan::Spaced));
}

ProductsListCell::ProductsListCell(bool showsNames, Action<const Value &> chosen)
    : left_(make<ProductView>(QPointF(10, 10), showsNames, chosen))
    , right_(make<ProductView>(QPointF(163, 10), showsNames, chosen))
{
    setSelectionColor(Palette::clear);
    content().add(left_);
    content().add(right_);
}

void ProductsListCell::setViewWithProduct(const Value &left, const Value &rightProduct)
{
    left_->setViewWithProduct(left);
    right_->setViewWithProduct(rightProduct);
}
