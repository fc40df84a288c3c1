#include "features/cart/promotions/cart_giftlist_view.h"

#include "features/cart/cart_parts.h"
#include "kit/overlays/toast.h"
#include "kit/panels/side_panel.h"
#include "kit/panels/slide_layer.h"
#include "kit/products/price_text.h"
#include "kit/view_parts.h"
#include "services/product/promo_model.h"
#include "ui/controls/button.h"
#include "ui/views/image_view.h"

using namespace CartParts;

namespace {

constexpr double PanelWidth = 270;
constexpr double BarHeight = 44;
constexpr double NoGiftHeight = 45;

class VLCartGiftlistCell : public ui::TableCell {
public:
    static constexpr double Height = 90;

    VLCartGiftlistCell();
    void setViewWithGiftProduct(const CartGift &gift, bool isTicked, const Action<ui::Control &> &tapped);

private:
    static constexpr double TextX = 108;

    ui::Label &addPrice(const QString &caption, const Ref<ui::Label> &price); // Gives the caption.

    const Ref<VLCartSelectButton> selectBtn_ = make<VLCartSelectButton>(Height);
    const Ref<VLImageView> picture_ = make<VLImageView>(QRectF(48, 10, 50, 50));
    const Ref<ui::Label> name_ = make<ui::Label>(QRectF(TextX, 9, 145, 29), "", 11, Palette::ink);
    const Ref<StrikeThroughLabel> price_ = make<StrikeThroughLabel>(QRectF(0, 38, 90, 15), "", 12, Palette::mid);
    const Ref<ui::Label> exchangePrice_ = make<ui::Label>(QRectF(0, 53, 90, 15), "", 12, Palette::red);
    const Ref<ui::Label> exchangeCaption_ = &addPrice("换购价：", exchangePrice_);
    const Ref<ui::Label> limit_ = make<ui::Label>(QRectF(TextX, 68, 100, 15), "", 12, Palette::ink);
};

VLCartGiftlistCell::VLCartGiftlistCell()
{
    setSelectionColor(Palette::clear);
    content().add(selectBtn_);
    content().add(picture_).setFit(ui::ImageView::Whole);
    content().add(name_).setLines(2);
    name_->setAlignment(Qt::AlignTop);
    addPrice("Velora价：", price_);
    price_->setStrikeThroughEnabled(true);
    content().add(limit_);
    addBottomLine(*this, Line::Full);
}

ui::Label &VLCartGiftlistCell::addPrice(const QString &caption, const Ref<ui::Label> &price)
{
    auto &label = content().add(make<ui::Label>(QRectF(TextX, price->y(), 145, 15), caption, 12, Palette::mid));
    content().add(price).setX(TextX + graphics::textSize(caption, label.font()).width());
    return label;
}

void VLCartGiftlistCell::setViewWithGiftProduct(
    const CartGift &gift, bool isTicked, const Action<ui::Control &> &tapped)
{
    setBackground(isTicked ? Palette::white : Palette::page);
    selectBtn_->setSelected(isTicked);
    selectBtn_->off(ui::Tapped);
    selectBtn_->on(ui::Tapped, tapped);
    picture_->setImageURL(gift.picture);
    name_->setText(gift.name);
    price_->setText(spacedPriceText(gift.originalPrice));
    exchangeCaption_->setHidden(!gift.isTradeUp);
    exchangePrice_->setHidden(!gift.isTradeUp);
    exchangePrice_->setText(spacedPriceText(gift.exchangePrice));
    limit_->setText(QString("限选%1件").arg(gift.count));
}

QList<CartGift> giftsInStock(const CommonProduct &product)
{
    QList<CartGift> gifts;
    for (const auto &gift : product.gifts)
        gifts.append(CartGift::of(*gift));
    for (const auto &tradeUp : product.tradeUps)
        gifts.append(CartGift::of(*tradeUp));
    gifts.removeIf([](const CartGift &gift) { return !gift.isInStock; });
    return gifts;
}

void closePanel()
{
    VLSlideLayer::sharedLayer().closeSlideLayer();
}

}

VLCartGiftlistView::VLCartGiftlistView(const CommonProduct &mainProduct, Action<> update)
    : View({ 0, 0, PanelWidth, UIFactory::screenHeight() })
    , mainProductId_(mainProduct.vl_id)
    , isTradeUp_(integerOf(mainProduct.promotion_type) != GiftPromotion::GiftOfChoice)
    , giftList_(giftsInStock(mainProduct))
    , update_(std::move(update))
{
    const auto forgetWhatHolds = [this] {
        originalSelectGiftId_.reset();
        update_();
    };
    sending_.setUp(
        { .waiting = SidePanel::lockingSpinner(), .isHarmlessTwice = true, .reload = { this, forgetWhatHolds } });
    if (const auto chosen = std::ranges::find_if(giftList_, &CartGift::isChosen); chosen != giftList_.end())
        selectGiftId_ = originalSelectGiftId_ = chosen->id;

    setBackground(Palette::page);
    add(table_).setFrame(bounds() - QMarginsF(0, BarHeight, 0, 0));
    table_->setResizing(ui::FlexibleSize);
    table_->setBackground(Palette::page);
    table_->setSeparatorColor(Palette::clear);
    table_->setDataSource(this);
    addToolsBar();
}

void VLCartGiftlistView::addToolsBar()
{
    auto &bar = add(make<View>(QRectF(0, 0, width(), BarHeight)));
    bar.setBackground(Palette::white);
    addLabel(bar, bar.bounds(), isTradeUp_ ? "选择换购商品" : "选择赠品", 15, Palette::ink, Qt::AlignCenter);
    bar.add(pictureButton({ 0, 2, 40, 40 }, "cart_close_icon", { this, closePanel }));
    addLine(bar, Line::Full, BarHeight);

    auto &doneButton = bar.add(make<ui::Button>(QRectF(width() - 60, 0, 50, BarHeight), "完成", 14));
    doneButton.setContentAlignment(Qt::AlignRight | Qt::AlignVCenter);
    doneButton.setTitleColor(Palette::ink);
    doneButton.setTitleColor(Palette::red, ui::Highlighted);
    doneButton.on(ui::Tapped, { this, &VLCartGiftlistView::done });
}

void VLCartGiftlistView::choose(const QString &giftId)
{
    selectGiftId_ = giftId;
    table_->reload();
}

void VLCartGiftlistView::done()
{
    if (!selectGiftId_ && isTradeUp_)
        return UIFactory::showErrorMsg("请选择换购品");
    if (sending_.isBusy())
        return;
    if (selectGiftId_ != originalSelectGiftId_) {
        const auto didAdd = [update = update_](const VLModel &) {
            update();
            closePanel();
        };
        sending_.send(
            Action<const VLModel &>::unowned(didAdd), &VLCartService::addGift, *selectGiftId_, mainProductId_);
        return;
    }
    if (!selectGiftId_)
        update_();
    closePanel();
}

int VLCartGiftlistView::numberOfRows(ui::TableView &, int)
{
    const bool hasNoGiftRow = !isTradeUp_ && !giftList_.isEmpty();
    return giftList_.size() + hasNoGiftRow;
}

double VLCartGiftlistView::heightForRow(ui::TableView &, ui::IndexPath path)
{
    return path.row < giftList_.size() ? VLCartGiftlistCell::Height : NoGiftHeight;
}

Ref<ui::TableCell> VLCartGiftlistView::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    if (path.row >= giftList_.size())
        return noGiftCell();
    const CartGift &gift = giftList_[path.row];
    const bool isTicked = selectGiftId_ == gift.id;
    const QString choice = isTicked ? "0" : gift.id;
    const auto cell = table.reuse<VLCartGiftlistCell>("Cell");
    cell->setViewWithGiftProduct(gift, isTicked, { this, [this, choice] { choose(choice); } });
    return cell;
}

Ref<ui::TableCell> VLCartGiftlistView::noGiftCell()
{
    const auto cell = make<ui::TableCell>();
    cell->setSelectionColor(Palette::clear);
    auto &box = cell->content().add(make<VLCartSelectButton>(NoGiftHeight));
    box.setSelected(selectGiftId_.value_or("").isEmpty());
    box.on(ui::Tapped, { this, [this] { choose(""); } });
    cell->setBackground(box.isSelected() ? Palette::white : Palette::page);
    cell->content().add(make<ui::Label>(QRectF(box.width(), 0, 210, NoGiftHeight), "不选择赠品", 13, Palette::ink));
    addBottomLine(*cell, Line::Full);
    return cell;
}
