/*
 * Builds a scrolling panel with a picture, a button for each value of the two attributes, a price
 * and a quantity field, over a foot that holds two buttons in the same place. A tap on a value
 * goes through choose(), which updates selection_, repaints the value buttons and reports the
 * result to the owner. confirm() reads the same selection_ and either passes the entry type on or
 * shows a warning. The quantity takes another path: the field reports it straight to the owner.
 * prepare() has to run before a showing, as it picks the foot button and fills in the quantity.
 */
#include "features/product/buying/select_color_size_view.h"

#include "base/notices.h"
#include "core/images/web_image_engine.h"
#include "features/product/buying/buying_parts.h"
#include "features/product/buying/text_field.h"
#include "kit/controls/styled_buttons.h"
#include "kit/palette.h"
#include "ui/controls/button.h"
#include "ui/overlays/progress_overlay.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/touch/gesture.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"

#include <cmath>

using BuyingPanel::ContentWidth;
using BuyingPanel::FootButtonFrame;
using BuyingPanel::Margin;

static constexpr double PictureSide = 150;
// Serves twice: as extra room below the content, and as the least offset to which
// keyboardWillMove() scrolls. Without the extra room there might be nothing left to scroll by that
// much.
static constexpr double RoomForKeyboard = 216;

SelectColorSizeView::SelectColorSizeView(const ProductV2 &product, const QString &priceString, const Actions &actions)
    : View(BuyingPanel::frame())
    , product_(product)
    , priceString_(priceString)
    , actions_(actions)
    , selection_(product.productAttr)
    , mainScrollView_(make<ui::ScrollView>(bounds() - QMarginsF(0, 0, 0, BuyingPanel::FootHeight)))
    , imagev_(make<ui::ImageView>())
    , priceLabel_(make<ui::Label>(QRectF(), priceString, 16, Palette::red))
    , quantityTextField_(
          make<VLTextField>(QRectF(Margin, 0, 110, 33), QuantityLimits::of(product), actions.didChangeQuantity))
    , cartButton_(makeBuyButton(
          FootButtonFrame, "加入购物车", Palette::orange, { this, [this] { confirm(EnterType::AddToCart); } }))
    , confirmButton_(
          makeBuyButton(FootButtonFrame, "确定", Palette::red, { this, [this] { confirm(EnterType::BuyNow); } }))
{
    setBackground(Palette::white);
    add(mainScrollView_).setResizing(ui::FlexibleHeight);
    // Each block starts where the one before it ended, so an attribute that adds nothing leaves no
    // hole.
    double bottom = addPicture(12);
    for (const Attribute attribute : VariantSelection::Attributes)
        bottom = addAttribute(attribute, bottom);
    bottom = addPriceAndQuantity(bottom);
    mainScrollView_->setContentSize({ width(), std::max(bottom + RoomForKeyboard, height() - 44) });

    BuyingPanel::addCloseButton(*this);
    View &foot = BuyingPanel::addFoot(*this);
    foot.add(cartButton_);
    foot.add(confirmButton_).setHidden(true);

    // The number pad covers the foot, and has no key that closes it.
    ui::addTap(*mainScrollView_, { this, [this] { endEditing(); } });
    observe(ui::keyboardWillMove, { this, &SelectColorSizeView::keyboardWillMove });

    // choose() repaints too, but it runs only for an attribute with a single value, so the first
    // painting can't be left to it.
    showSelection();
    // This has to stay last: choose() uses the buttons, the picture and the price label, and calls
    // didChoose while the owner's call of the constructor is still running. The owner can't rely
    // on having its pointer to this view by then.
    for (const Attribute attribute : VariantSelection::Attributes) {
        if (const QStringList &values = selection_.values(attribute); values.size() == 1)
            choose(attribute, values.first());
    }
}

// Defined here because the header only declares some of the types that the members refer to, and
// they are complete in this file.
SelectColorSizeView::~SelectColorSizeView() = default;

void SelectColorSizeView::prepare(EnterType type, int quantity)
{
    const bool canBuy = canBeBought(product_);
    cartButton_->setEnabled(canBuy);
    // Both buttons have the same frame, so at most one may show. With an entry type other than
    // these two, both are hidden.
    cartButton_->setHidden(type != EnterType::AddToCart);
    confirmButton_->setEnabled(canBuy);
    confirmButton_->setHidden(type != EnterType::BuyNow);
    // Doesn't call didChangeQuantity, so the owner doesn't hear its own number back. The field
    // moves a number outside its limits to the nearest allowed one.
    quantityTextField_->setQuantity(quantity);
}

double SelectColorSizeView::addPicture(double top)
{
    mainScrollView_->add(imagev_).setFrame({ (width() - PictureSide) / 2, top, PictureSide, PictureSide });
    imagev_->setFit(ui::ImageView::Whole);
    imagev_->setRadius(3);
    imagev_->setClips(true);
    if (const QStringList &images = product_.productInfoNew->images; !images.isEmpty())
        setImageWithUrl(*imagev_, images.first());
    return top + PictureSide;
}

// Sets the buttons in rows from left to right. Texts 20 and 30 wide give buttons of 30 and 40, the
// second one starting 35 to the right of the first. An attribute with neither caption nor values
// gives `top` back unchanged.
double SelectColorSizeView::addAttribute(Attribute attribute, double top)
{
    constexpr double ButtonHeight = 30;
    constexpr double Padding = 5;
    constexpr double Gap = 5;

    const ProductAttr &variants = *product_.productAttr;
    const QString &caption = attribute == VariantSelection::Color ? variants.attr1_name : variants.attr2_name;
    if (!caption.isEmpty()) {
        addCaption(caption, { Margin, top + 10, ContentWidth, 20 });
        top += 40;
    }

    double x = 0;
    for (const QString &value : selection_.values(attribute)) {
        const auto button
            = UIFactory::NewButtonWithTitle(value, { this, [this, attribute, value] { choose(attribute, value); } }, {},
                Palette::white, UIFactory::TitleColor::Dark);
        // The button has to exist first, because the text is measured in its font.
        const double textWidth = std::ceil(textSize(value, button->font()).width());
        // The test for x > 0 keeps a value that is wider than a whole row from leaving an empty
        // row above it. Such a button is cut to ContentWidth below.
        if (x > 0 && x + Padding + textWidth > ContentWidth) {
            top += ButtonHeight + Gap;
            x = 0;
        }
        button->setFrame({ Margin + x, top, std::min(textWidth + 2 * Padding, ContentWidth), ButtonHeight });
        x += button->width() + Gap;
        mainScrollView_->add(button);
        // showSelection() takes the button's title for the value, so the title has to stay exactly
        // the value's text.
        valueButtons_[attribute].append(button);
    }
    // With a caption and a single row, a `top` of 162 becomes 202 and the result is 237. If x is 0
    // there was no button, and no row is counted.
    return x > 0 ? top + ButtonHeight + Gap : top;
}

double SelectColorSizeView::addPriceAndQuantity(double top)
{
    constexpr double PriceLeft = 58;
    addCaption("价格", { Margin, top + 20, 30, 17 });
    mainScrollView_->add(priceLabel_).setFrame({ PriceLeft, top + 19, width() - PriceLeft - Margin, 20 });
    addCaption("数量", { Margin, top + 50, 30, 17 });
    // Only the height in the content is set here. The field got its left edge and size in the
    // constructor.
    mainScrollView_->add(quantityTextField_).setY(top + 75);
    return top + 105;
}

void SelectColorSizeView::addCaption(const QString &text, QRectF frame)
{
    mainScrollView_->add(make<ui::Label>(frame, text, 14, Palette::ink));
}

void SelectColorSizeView::choose(Attribute attribute, const QString &value)
{
    endEditing();
    selection_.choose(attribute, value);
    showSelection();

    const Shared<ProductAttrProduct> variant = selection_.match();
    // A match alone isn't enough: while the size is missing, match() already gives the first
    // variant of the chosen colour.
    const bool isComplete = variant && selection_.missingNames().isEmpty();
    // Runs for an incomplete choice as well, so choosing a colour shows that colour at once. The
    // present picture serves as the placeholder until the new one is there.
    if (!variant->image.isEmpty())
        setImageWithUrl(*imagev_, variant->image, { .placeholder = imagev_->image() });
    // Without a complete choice, the price of the variant chosen before would be a wrong one.
    priceLabel_->setText(isComplete ? variantPriceText(*variant) : priceString_);
    // Sent after every choice, also an incomplete one, so that the owner can drop an item id that
    // no longer holds. The price is read back from the label, which keeps the two the same.
    actions_.didChoose({ isComplete ? variant->itemid : QString(), selection_.text(), priceLabel_->text() });
}

// An unavailable value only gets a grey ground. Its button stays enabled, because choosing it is
// allowed and gives up the other attribute's value instead.
static void showState(ui::Button &button, VariantSelection::State state)
{
    const bool isSelected = state == VariantSelection::State::Selected;
    const QColor ground = state == VariantSelection::State::Unavailable ? Palette::grey(230) : Palette::white;
    button.setBackground(isSelected ? Palette::red : ground);
    button.setBorder(1, isSelected ? Palette::red : Palette::grey(203));
    button.setTitleColor(isSelected ? Palette::white : Palette::mid);
}

void SelectColorSizeView::showSelection()
{
    // All buttons are painted anew, since one choice can change the states of both attributes.
    for (const Attribute attribute : VariantSelection::Attributes) {
        for (const Ref<ui::Button> &button : valueButtons_[attribute])
            showState(*button, selection_.state(attribute, button->title()));
    }
}

void SelectColorSizeView::confirm(EnterType type)
{
    // Ends the typing first, so that the quantity field shows its final number before the owner
    // acts.
    endEditing();
    const QStringList missing = selection_.missingNames();
    // The order matters: match() stands for the customer's choice only once no name is missing. A
    // complete choice whose variant has no item id counts as out of stock and gets the other
    // warning.
    if (missing.isEmpty() && !selection_.match()->itemid.isEmpty())
        return actions_.confirm(type);

    const QString text = missing.isEmpty() ? QString("该款式暂时缺货") : "请选择 " + missing.join(" / ");
    ui::ProgressOverlay &warning = ui::ProgressOverlay::show(*this, text);
    warning.setPicture(nullptr);
    warning.hideAfter(2);
}

void SelectColorSizeView::keyboardWillMove(const Value &move)
{
    const double keyboardHeight = move["height"].real();
    // A height of 0 means that the keyboard leaves, and the content then stays where it is. The
    // observation also lasts while the panel is off screen, when a keyboard belongs to something
    // else.
    if (keyboardHeight == 0 || !isInWindow())
        return;
    // How far the content must move for the field to end a Margin above the keyboard. In a panel
    // 400 high with a keyboard of 216, a field that ends at 500 needs 500 - 184 = 316, plus
    // Margin.
    const double toShowField = quantityTextField_->frame().bottom() + Margin - (height() - keyboardHeight);
    // Scrolls only forward: content that is already at this offset or beyond stays put.
    if (const double offset = std::max(RoomForKeyboard, toShowField); mainScrollView_->contentOffset().y() < offset)
        mainScrollView_->setContentOffset({ 0, offset }, ui::Animated::Yes);
}
