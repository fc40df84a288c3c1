/*
 * Shows one product of the cart and turns touches into calls of the delegate. setViewWithProduct()
 * keeps the shared record and sets what depends on it or on the state, so that nothing of a former
 * product remains. The handlers read product_ at the time of the tap, and use it and the delegate
 * unchecked, so both must be set before the row can be touched. The stepper is the exception among
 * the controls: it writes to the record itself.
 */
#include "features/cart/cart_cell.h"

#include "core/support/money.h"
#include "services/trade/cart_product.h"

using namespace CartParts;

static constexpr double UsualHeight = 90;

// With both notes the change moves down to 79 and ends at 79 + 15 = 94, which 90 would cut off.
// With one of them it stands at 63 or less and ends in time.
double VLCartCell::heightFor(const CommonProduct &product)
{
    const bool hasBothNotes = !product.cart_change.isEmpty() && !product.prod_sale_attrib_string.isEmpty();
    return hasBothNotes ? 100 : UsualHeight;
}

VLCartCell::VLCartCell()
    : minusButton_(stepperButton({ 200, 27 }, "cart_minus_icon", { this, [this] { stepProductCount(-1); } }))
    , plusButton_(stepperButton({ 269, 27 }, "cart_plus_icon", { this, [this] { stepProductCount(1); } }))
    , fullLine_(&addBottomLine(*this, Line::Full))
    , insetLine_(&addBottomLine(*this, Line::Inset))
{
    setSelectionColor(Palette::clear); // The face would hide it, and shows it instead.
    content().add(container_).setResizing(ui::FlexibleSize);
    container_->setContentView(face_);
    // Gives the face its first background, before any touch.
    showPressed();
    addSwipeActions();

    face_->add(selectBtn_).on(ui::Tapped, { this, [this] { delegate_->selectProduct(*product_); } });
    face_->add(picture_).setFit(ui::ImageView::Whole);
    addTexts();

    face_->add(minusButton_);
    face_->add(plusButton_);
    frameAsStepper(face_->add(numButton_));
    numButton_->setTitleColor(Palette::mid);
    numButton_->on(ui::Tapped, { this, [this] { delegate_->showEditCountView(*product_); } });
}

// The container reports each swipe, and the delegate's answer comes back as State::isSwipedOpen,
// so the row can be drawn again as it was left.
void VLCartCell::addSwipeActions()
{
    const auto actions = make<View>(QRectF(0, 0, 130, height()));
    actions->setBackground(Palette::page);
    const Action<> remove { this, [this] { delegate_->deleteProduct(product_->vl_id); } };
    const Action<> move { this, [this] { delegate_->addWishProduct(product_->vl_id); } };
    actions->add(pictureButton({ 15, 0, 50, UsualHeight }, "cart_delete_icon", remove));
    actions->add(pictureButton({ 65, 0, 50, UsualHeight }, "cart_addwish_icon", move));
    container_->setBottomView(actions);
    container_->onSwiped({ this, [this](bool isOpen) { delegate_->cellSwipedEdit(product_->vl_id, isOpen); } });
}

void VLCartCell::addTexts()
{
    face_->add(labelName_).setLines(2);
    labelName_->setAlignment(Qt::AlignTop);
    face_->add(mobileExclusiveImgView_);
    face_->add(labelPrice_);
    face_->add(variantLabel_);
    face_->add(changeLabel_);
}

void VLCartCell::setViewWithProduct(const Shared<CommonProduct> &product, const State &state)
{
    product_ = product;
    const bool isAvailable = CartProduct::isCheckable(*product);
    const bool hasStepper = state.isEditing && isAvailable;

    // An unavailable product can be ticked in edit mode, to be deleted or moved, but not for
    // checkout. There it looks unticked and faded even if the state says that it is ticked.
    selectBtn_->setEnabled(isAvailable || state.isEditing);
    selectBtn_->setSelected(selectBtn_->isEnabled() && state.isTicked);
    selectBtn_->setAlpha(selectBtn_->isEnabled() ? 1 : 0.4);
    picture_->setImageURL(product->img_url);
    showTexts(isAvailable, hasStepper);
    showPrice(isAvailable, hasStepper);

    minusButton_->setHidden(!hasStepper);
    plusButton_->setHidden(!hasStepper);
    // Between the stepper's buttons it starts at 200 + 35 - 0.5 = 234.5 and ends at 269.5, so that
    // its border covers theirs. Without them it goes to the right of the name, at 128 + 145 + 5 =
    // 278.
    numButton_->setX(hasStepper ? minusButton_->frame().right() - 0.5 : labelName_->frame().right() + 5);
    numButton_->setTitle(product->product_count);
    numButton_->setEnabled(isAvailable);

    fullLine_->setHidden(state.line != Line::Full);
    insetLine_->setHidden(state.line != Line::Inset);
    container_->setSwipedEnable(!state.isEditing);
    // Left alone if the row already stands as wanted. Otherwise it jumps there without sliding.
    if (container_->editing() != state.isSwipedOpen)
        container_->setContainerEditing(state.isSwipedOpen, ui::Animated::No);
}

// The stepper reaches from 200 to 304, across these labels, so they give way to it. The price
// stays.
void VLCartCell::showTexts(bool isAvailable, bool hasStepper)
{
    labelName_->setText(product_->name);
    labelName_->setTextColor(isAvailable ? Palette::ink : Palette::mid);
    variantLabel_->setText(product_->prod_sale_attrib_string);
    changeLabel_->setText(product_->cart_change);
    changeLabel_->setTextColor(isAvailable ? Palette::orange : Palette::mid);
    changeLabel_->setY(product_->prod_sale_attrib_string.isEmpty() ? 63 : 79);
    for (const auto &label : { labelName_, variantLabel_, changeLabel_ })
        label->setHidden(hasStepper);
}

// The phone price holds with or without its badge, which the stepper hides. Beside the badge the
// price starts at 128 + 56 + 5 = 189, and without it at 128.
void VLCartCell::showPrice(bool isAvailable, bool hasStepper)
{
    const bool isPhonePrice = CartProduct::paysPhonePrice(*product_);
    const bool showsBadge = isPhonePrice && !hasStepper;
    mobileExclusiveImgView_->setHidden(!showsBadge);
    labelPrice_->setX(showsBadge ? mobileExclusiveImgView_->frame().right() + 5 : TextX);
    labelPrice_->setText(
        moneyText(isPhonePrice ? product_->mobile_exclusive_price : product_->vip_price, Yuan::WideSpaced));
    labelPrice_->setTextColor(isAvailable ? Palette::red : Palette::mid);
}

// Only the record changes. The server hears of it when edit mode ends.
void VLCartCell::stepProductCount(int by)
{
    const qint64 count = CartProduct::countOf(product_->product_count) + by;
    // Minus at 1 asks for deletion and leaves the record at 1, in case the customer declines. A
    // result below zero changes nothing.
    if (by < 0 && count == 0) {
        delegate_->deleteProduct(product_->vl_id);
    } else if (count > 0) {
        product_.edit().product_count = QString::number(count);
        numButton_->setTitle(product_->product_count);
    }
}

void VLCartCell::setHighlighted(bool highlighted)
{
    // The base class goes first, as showPressed() reads the flag that it sets.
    TableCell::setHighlighted(highlighted);
    showPressed();
}

void VLCartCell::setSelected(bool selected)
{
    TableCell::setSelected(selected);
    showPressed();
}

void VLCartCell::showPressed()
{
    face_->setBackground(isHighlighted() || isSelected() ? Palette::pressed : Palette::white);
}
