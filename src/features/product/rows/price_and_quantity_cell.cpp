/*
 * Shows the price and, to its right, the quantity field, the paper edition's price for an e-book,
 * or nothing when variants are chosen in a panel. The constructor settles the panel question
 * first, because it decides how far the price may reach. The field reports changes through the
 * given action, and setQuantity() carries them the other way.
 */
#include "features/product/rows/price_and_quantity_cell.h"

#include "core/support/money.h"
#include "features/product/buying/text_field.h"
#include "features/product/rows/price_texts.h"
#include "features/product/rows/row_plan.h"

static constexpr double Height = 50;
static constexpr QRectF FieldFrame { 200, 9, 105, 32 };

PriceAndQuantityCell::PriceAndQuantityCell(const ProductV2 &product, Action<int> didChangeQuantity)
{
    setHeight(Height);
    const bool choosesInPanel
        = !flagOf(product.productInfoNew->is_pub_product) && !product.productAttr->product.isEmpty();
    // Beside the field or the paper price, the main price must end at 195.
    addPrices(product, choosesInPanel ? width() - Margin : FieldFrame.left() - 5);
    if (choosesInPanel)
        return;
    if (isEBook(product)) {
        addPaperBookPrice(productDetail(product, "paper_book_info.sale_price").text());
    } else {
        quantityTextField_ = make<VLTextField>(FieldFrame, QuantityLimits::of(product), didChangeQuantity);
        content().add(quantityTextField_);
    }
}

PriceAndQuantityCell::~PriceAndQuantityCell() = default;

void PriceAndQuantityCell::setQuantity(int quantity)
{
    // Rows without a field ignore the call, so callers needn't know which form they hold.
    if (quantityTextField_)
        quantityTextField_->setQuantity(quantity);
}

void PriceAndQuantityCell::addPrices(const ProductV2 &product, double right)
{
    const QString &name = product.productInfoNew->show_price_name;
    QRectF place(Margin, 0, right - Margin, Height);
    if (name == PriceName::Mobile) {
        // The struck price takes the space below, centred at 38, so the main price and its badge
        // move up to a middle of 18.
        place.setHeight(36);
        place.setLeft(behind(addBadge("手机专享", { Margin, place.center().y() }), 6));
        addText(struckPrice("电脑价:", secondPriceText(product), Palette::mid), { Margin, 38 }, right - Margin);
    } else if (name == PriceName::Promotion) {
        place.setLeft(behind(addBadge("促", { Margin, Height / 2 + 1 }), 6));
    }
    priceLabel_->setFrame(place);
    priceLabel_->setSmallestFont(13);
    priceLabel_->setText(mainPriceText(product));
    content().add(priceLabel_);
}

void PriceAndQuantityCell::addPaperBookPrice(const QString &price)
{
    if (realOf(price) <= 0)
        return;
    ui::Label &label = addText("纸质书 " + moneyText(price, Yuan::Tight), { 0, Height / 2 }, 13, Palette::mid);
    label.setX(width() - Margin - label.width());
}
