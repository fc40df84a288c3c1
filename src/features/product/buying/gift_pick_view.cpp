/*
 * Lists a promotion's gifts and lets the customer choose one. The constructor settles which gifts
 * are listed and whether the given choice is among them, then the table asks this view for its
 * rows. giftId_ alone holds the choice: cells take their marks from it, and a tap changes it,
 * redraws the table and reports it through didChoose. Confirming is a separate action of the
 * caller.
 */
#include "features/product/buying/gift_pick_view.h"

#include "features/product/buying/buying_parts.h"
#include "kit/products/price_text.h"
#include "kit/view_parts.h"

using BuyingPanel::Margin;
using Gift = GiftExchangeProductInProductPage;

static constexpr double HeadHeight = 44;
static constexpr double DimmedAlpha = 0.4;

bool isInStock(const Gift &gift)
{
    return gift.stock["stock_status"].integer() != 0;
}

SingleGiftCell::SingleGiftCell()
{
    // The radio mark shows the choice, so the row itself isn't highlighted.
    setSelectionColor(Palette::clear);
    content().add(giftImageView_).setFit(ui::ImageView::Whole);
    content().add(giftNameLabel_).setLines(2);
    giftNameLabel_->setAlignment(Qt::AlignTop);
    content().add(giftPriceLabel_).setStrikeThroughEnabled(true);
    content().add(outOfStockLabel_).setAlignment(Qt::AlignRight);
    content().add(selectMark_);
}

// Cells are reused for other gifts, so each call sets the text, color, visibility and alpha for
// both outcomes. A value set only for sold-out gifts would linger on the next one.
void SingleGiftCell::bindPromotionProduct(const Gift &gift, bool isChosen)
{
    giftImageView_->setImageURL(gift.exchange_img_url.isEmpty() ? gift.gift_img_url : gift.exchange_img_url);
    giftNameLabel_->setText(gift.gift_name);
    giftNameLabel_->setTextColor(isInStock(gift) ? Palette::ink : Palette::mid);
    // An empty price is kept from the formatter and shows as no text at all.
    giftPriceLabel_->setText(gift.gift_sale_price.isEmpty() ? QString() : spacedPriceText(gift.gift_sale_price));
    outOfStockLabel_->setHidden(isInStock(gift));
    selectMark_->setImage(isChosen ? "radio_select" : "radio_nomal");
    selectMark_->setAlpha(isInStock(gift) ? 1 : DimmedAlpha);
}

static QString titleOf(const PromoModelV2 &promotion)
{
    switch (integerOf(promotion.promotion_type)) {
    case GiftPromotion::GiftOfChoice:
        return "选择一件赠品";
    case GiftPromotion::TradeUp:
        return "换购";
    case GiftPromotion::FixedGifts:
        return "购买本商品赠送以下商品";
    default:
        return "赠品";
    }
}

static Records<Gift> listedGifts(const PromoModelV2 &promotion)
{
    Records<Gift> gifts = promotion.gift_list;
    // Fixed gifts aren't chosen, so those out of stock are left out. In the other promotions they
    // stay listed, but dimmed and without effect when tapped.
    if (integerOf(promotion.promotion_type) == GiftPromotion::FixedGifts)
        gifts.removeIf([](const auto &gift) { return !isInStock(*gift); });
    return gifts;
}

GiftPickView::GiftPickView(const PromoModelV2 &promotion, const QString &giftId, EnterType type, const Actions &actions)
    : View(BuyingPanel::frame())
    , gifts_(listedGifts(promotion))
    , didChoose_(actions.didChoose)
    , confirmButton_(makeBuyButton(BuyingPanel::FootButtonFrame, "确定", Palette::red, actions.confirm))
{
    // An id that isn't listed is dropped. giftId_ then stays empty, which means no choice: no row
    // is marked, and the confirm button starts dimmed.
    if (std::ranges::any_of(gifts_, [&](const auto &gift) { return gift->gift_id == giftId; }))
        giftId_ = giftId;

    setBackground(Palette::white);
    add(make<ui::Label>(QRectF(Margin, 0, 210, HeadHeight), titleOf(promotion), ui::bold(15), Palette::ink));
    BuyingPanel::addCloseButton(*this);
    UIFactory::addLine(*this, HeadHeight).setWidth(width());

    add(tableView_).setFrame(bounds() - QMarginsF(0, HeadHeight, 0, 0));
    tableView_->setResizing(ui::FlexibleHeight);
    tableView_->setSeparatorColor(Palette::rowLine);
    tableView_->setFooterView(make<View>(QRectF(0, 0, width(), 50))); // The last row scrolls clear of the foot.
    tableView_->setDataSource(this);

    // When adding to the cart there is no foot, and the confirm button isn't added to the view. A
    // tap on a row still reports the choice.
    if (type == EnterType::BuyNow)
        BuyingPanel::addFoot(*this).add(confirmButton_).awaitReading(); // It comes where the variants' "确定" was.
    // Dimmed, not disabled: with all gifts gone, the product must still be for sale.
    confirmButton_->setAlpha(giftId_.isEmpty() ? DimmedAlpha : 1);
}

double GiftPickView::heightForRow(ui::TableView &, ui::IndexPath)
{
    return SingleGiftCell::Height;
}

Ref<ui::TableCell> GiftPickView::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto cell = table.reuse<SingleGiftCell>("SingleGiftCell");
    const Gift &gift = *gifts_[path.row];
    // The check for an empty id keeps a gift that has no id itself from being marked when nothing
    // is chosen.
    cell->bindPromotionProduct(gift, !giftId_.isEmpty() && gift.gift_id == giftId_);
    return cell;
}

void GiftPickView::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    const Gift &gift = *gifts_[path.row];
    // A tap on a sold-out gift leaves the earlier choice as it is and reports nothing.
    if (!isInStock(gift))
        return;
    giftId_ = gift.gift_id;
    // The new id must be stored first, since reloading redraws the marks from it, both on the row
    // chosen before and on the new one.
    tableView_->reload();
    ui::animate(0.25, [this] { confirmButton_->setAlpha(1); });
    didChoose_(gift.gift_id);
}
