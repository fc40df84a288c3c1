/*
 * Fills the cart and settlement rows from products, gifts and trade-ups. The setters of
 * CartTableViewCell store the id and whether the row is a gift, then call placeParts(), which also
 * runs when the table changes its edit state. Typed quantities and taps on the wish button go to
 * the host with the stored id. The promotion rows share one badge and sentence, and
 * GiftProductListCell tells by its button whether an item is chosen, free to choose or out of
 * stock.
 */
#include "features/settlement/older/cart_table_view_cell.h"

#include "core/support/utilities.h"
#include "features/settlement/settlement_style.h"
#include "kit/products/promotion_badge.h"
#include "services/trade/cart_product.h"

static void styleCartCell(ui::TableCell &cell, double height)
{
    cell.setHeight(height);
    cell.setBackground(Palette::page);
    cell.setSelectionColor(Palette::clear);
    UIFactory::addLine(cell, height);
}

CartTableViewCell::CartTableViewCell()
{
    styleCartCell(*this, Height);
    content().add(productImageView_);
    content().add(labelName_).setLines(0);
    content().add(labelPrice_).setSmallestFont(11);
    content().add(arrow_);

    content().add(txtField_).setFont(14);
    txtField_->setAlignment(Qt::AlignHCenter);
    txtField_->setKeys(ui::TextField::Keys::Digits);
    txtField_->setRadius(4);
    txtField_->setDelegate(this);

    content().add(btnWish_).setBackgroundImage("btn");
    btnWish_->setTitleColor(Palette::ink);
    // Reads id_ at the tap, so a cell that has been filled again reports the product it shows now.
    btnWish_->on(ui::Tapped, { this, [this] { host_.collect(id_); } });
}

void CartTableViewCell::setNewCartItem(const CommonProduct &product)
{
    id_ = product.vl_id;
    // The cell may have shown a gift before; placeParts() below reads this flag.
    isGift_ = false;
    productImageView_->setImageURL(product.img_url);
    labelName_->setText(product.name);
    labelPrice_->setText(moneyText(product.vip_price, Yuan::WideSpaced));
    txtField_->setText(product.product_count);
    placeParts(editState());
}

void CartTableViewCell::setNewCartItemChooseOrder(const CommonProduct &product)
{
    const Money sum = Money::fromYuan(product.vip_price) * CartProduct::countOf(product.product_count);
    // Comes before the label is set, since it writes the plain unit price there. A price of 10.50
    // and a count of 2 then show a sum of 21 yuan.
    setNewCartItem(product);
    labelPrice_->setText(QString("小计: ￥%1 * %2= ￥%3").arg(product.vip_price, product.product_count, sum.yuan()));
}

void CartTableViewCell::setGiftProduct(const GiftProduct &gift)
{
    setExtra(gift.g_p_id, "赠品", gift.g_p_name, "0.0", gift.gift_count);
}

void CartTableViewCell::setExchangeProduct(const ExchangeProduct &tradeUp)
{
    setExtra(tradeUp.gift_id, "换购", tradeUp.gift_name, tradeUp.gift_exchange_price, tradeUp.gift_count);
}

void CartTableViewCell::setExtra(
    const QString &id, const QString &kind, const QString &name, const QString &price, const QString &count)
{
    id_ = id;
    isGift_ = true;
    // A name that already contains the kind stays as it is; otherwise the kind goes in front, as
    // in "【赠品】" before the name.
    labelName_->setText(name.contains(kind) ? name : "【" + kind + "】" + name);
    labelPrice_->setText(moneyText(price, Yuan::Spaced));
    txtField_->setText(count);
    placeParts(editState());
}

// In all states but the normal one, the picture gives its room to the controls.
void CartTableViewCell::placeParts(EditState state)
{
    const bool isNormal = state == EditState::Normal;
    const bool showsPicture = isNormal && !isGift_;
    // Gifts and trade-ups never take a typed quantity, whatever the state.
    const bool takesQuantity = !isGift_ && (state == EditState::Control || state == EditState::ControlAndConfirmation);
    const double left = showsPicture ? 77 : 13;
    const double fieldLeft = isNormal ? 264 : 200;

    productImageView_->setHidden(!showsPicture);
    arrow_->setHidden(!showsPicture);
    // The name ends 1 before the quantity field. A normal product gets 264 - 77 - 1 = 186, the
    // same as any row being edited (200 - 13 - 1), and a normal gift 264 - 13 - 1 = 250.
    labelName_->setFrame({ left, 7, fieldLeft - left - 1, 46 });
    labelPrice_->setFrame({ left, 55, 224, 21 });
    txtField_->setFrame({ fieldLeft, 28, 32, 31 });
    txtField_->setEnabled(takesQuantity);
    txtField_->setInteractive(takesQuantity);
    txtField_->setBorder(takesQuantity ? 0.5 : 0, Palette::soft);
    // Starts at 234, just right of the quantity field, which ends at 232 outside the normal state.
    btnWish_->setHidden(state != EditState::Control);
}

PromotionEntryCell::PromotionEntryCell()
{
    styleCartCell(*this, Height);
    content().add(indicatorImg_);
    content().add(promoLabel_);
    SettlementStyle::addArrow(*this);
}

void PromotionEntryCell::show(const QString &promotionType, const QString &text)
{
    indicatorImg_->setImage(promotionBadge(promotionType));
    promoLabel_->setText(text);
}

void GiftListEntryCell::setTipText(const PromotionType &promotion)
{
    show(promotion.promoType,
        QString("购买本商品可以选择%1件%2")
            .arg(promotion.promoQuantity, Utilities::promotionTextForType(promotion.promoType)));
}

GiftProductListCell::GiftProductListCell()
{
    styleCartCell(*this, Height);
    content().add(productImageView_);
    content().add(labelName_).setLines(0);
    content().add(labelPrice_);
    content().add(actionButton_).setHidden(true);
}

void GiftProductListCell::setGiftProduct(const GiftProduct &gift)
{
    setGiftAtProductPage(gift.g_p_name, gift.g_o_price);
    // Set here and cleared in setExchangeProduct(), because one cell may show a gift first and a
    // trade-up later.
    labelPrice_->setStrikeThroughEnabled(true);
    productImageView_->setImageURL(gift.image_url);
    setButton(gift.selected, gift.gift_stock, Palette::white);
}

void GiftProductListCell::setExchangeProduct(const ExchangeProduct &tradeUp)
{
    setGiftAtProductPage(tradeUp.gift_name, tradeUp.gift_exchange_price);
    labelPrice_->setStrikeThroughEnabled(false);
    productImageView_->setImageURL(tradeUp.image_url);
    setButton(tradeUp.selected, tradeUp.gift_stock, Palette::ink);
}

void GiftProductListCell::setGiftAtProductPage(const QString &gift_name, const QString &gift_sale_price)
{
    labelName_->setText(gift_name);
    labelPrice_->setText(moneyText(gift_sale_price, Yuan::WideSpaced));
}

// Being chosen outweighs the stock: with selected "1" and stock "0" the button says "取消" and stays
// enabled, so the choice can be undone. Not chosen with stock "0", it says "缺货" and is disabled.
void GiftProductListCell::setButton(const QString &selected, const QString &stock, QColor chosenTitleColor)
{
    const bool isChosen = integerOf(selected) == 1;
    const bool isInStock = integerOf(stock) != 0;
    // The constructor hides the button, so a fresh cell filled only through setGiftAtProductPage()
    // shows none.
    actionButton_->setHidden(false);
    actionButton_->setBackgroundImage(isChosen ? "orange-defBtn" : "resizable-horiBtn");
    actionButton_->setTitle(isChosen ? "取消" : isInStock ? "选择" : "缺货");
    actionButton_->setTitleColor(isChosen ? chosenTitleColor : Palette::ink);
    actionButton_->setEnabled(isChosen || isInStock);
}
