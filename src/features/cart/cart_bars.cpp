/*
 * Draws the bar below the cart's goods and the strip that asks a guest to log in. The constructor
 * adds the controls of both modes at once and passes their taps on to the given actions. show()
 * then picks which of them are visible and fills them from the cart and its ticks. The bar keeps
 * no copy of either, so it is as current as the last call of show().
 */
#include "features/cart/cart_bars.h"

#include "core/support/money.h"
#include "kit/controls/color_button.h"
#include "kit/controls/rounded_button.h"

#include <cmath>

using namespace CartParts;

// Delete and checkout share this place, as show() hides one of them. Its right edge, 315, stays
// put when checkout grows.
static constexpr QRectF MainButtonFrame { 225, 5, 90, 40 };
static constexpr double ButtonGap = 5;

// deleteButton_ has to be declared before addWishButton_, which takes its place from it: 225 - 90
// - 5 = 130.
CartToolsView::CartToolsView(const Actions &actions)
    : View({ 0, 0, Width, Height })
    , deleteButton_(addEditButton(MainButtonFrame.x(), { 87, 90, 99 }, actions.remove))
    , addWishButton_(
          addEditButton(deleteButton_->x() - MainButtonFrame.width() - ButtonGap, Palette::red, actions.addWish))
{
    setBackground(Palette::white); // Opaque, or its own shadow would show through.
    setShadow({ { 0, -1 }, 0.4 });
    addLine(*this, Line::Full, -0.5);

    // A tap doesn't tick the box by itself. That waits for the next show().
    add(selectAllButton_).on(ui::Tapped, { this, [tapped = actions.selectAll] { tapped(); } });
    add(make<ui::Label>(QRectF(43, 0, 30, Height), "全选", 14, Palette::ink));
    add(totalLabel_);
    add(priceLabel_).setSmallestFont(11);

    add(checkoutButton_).on(ui::Tapped, { this, [tapped = actions.checkOut] { tapped(); } });
    checkoutButton_->setBackgroundImage(ui::Image("gotoSettlement").stretching(20, 20));
    checkoutButton_->setBackgroundImage(ui::Image::solid(Palette::soft), ui::Disabled);
    checkoutButton_->setTitleColor(colorWithHex(0, 0.5), ui::Highlighted);
    checkoutButton_->setRadius(3);
    checkoutButton_->setClips(true);
}

Ref<ui::Button> CartToolsView::addEditButton(double x, QColor color, const Action<> &tapped)
{
    const auto button = roundedButton(MainButtonFrame, {}, { color });
    add(button).setX(x);
    button->on(ui::Tapped, { this, [tapped] { tapped(); } });
    return button;
}

void CartToolsView::show(const VLCartInfo &cart, const CartTicks &ticks, bool mayCheckOut)
{
    const bool isEditing = ticks.isForEditing();
    selectAllButton_->setSelected(ticks.isAllTicked(cart));
    totalLabel_->setHidden(isEditing);
    priceLabel_->setHidden(isEditing);
    checkoutButton_->setHidden(isEditing);
    deleteButton_->setHidden(!isEditing);
    addWishButton_->setHidden(!isEditing);
    if (isEditing)
        resetAdWishBtnAndDeleteBtn(ticks.listedIds().size());
    else
        showTotal(ticks.checkableSum(cart), mayCheckOut);
}

// A long title widens the button to the left. If the text is 92.3 wide, 93 + 15 = 108 are needed,
// so the left edge moves from 225 to 207 and the price gets 207 - 5 - 124 = 78 instead of its
// usual 96.
void CartToolsView::showTotal(CartTicks::Sum sum, bool mayCheckOut)
{
    const QString title = QString("去结算(%1)").arg(sum.count);
    const double neededWidth = std::ceil(graphics::textSize(title, checkoutButton_->font()).width()) + 15;
    QRectF frame = MainButtonFrame;
    frame.setLeft(std::min(frame.left(), frame.right() - neededWidth));
    checkoutButton_->setFrame(frame);
    checkoutButton_->setTitle(title);
    // The caller's permission isn't enough: with nothing to pay for, the button stays grey.
    checkoutButton_->setEnabled(mayCheckOut && sum.count != 0);

    priceLabel_->setWidth(frame.left() - ButtonGap - priceLabel_->x());
    priceLabel_->setText(moneyText(sum.price, Yuan::Spaced));
}

// Both buttons work on the ticked products, so they are disabled at zero.
void CartToolsView::resetAdWishBtnAndDeleteBtn(qsizetype tickedCount)
{
    deleteButton_->setTitle(QString(" 删除(%1)").arg(tickedCount));
    addWishButton_->setTitle(QString(" 收藏(%1)").arg(tickedCount));
    deleteButton_->setEnabled(tickedCount > 0);
    addWishButton_->setEnabled(tickedCount > 0);
}

Ref<ui::View> makeSyncCartView(const Action<> &tapped)
{
    const auto banner = buttonWithColor(Palette::white, Palette::pressed);
    banner->setFrame({ 0, 0, Width, 45 });
    banner->on(ui::Tapped, { banner.get(), [tapped] { tapped(); } });
    banner->add(make<ui::Label>(QRectF(15, 0, 290, 44), "立即登录，同步购物车", 14, Palette::ink));
    addArrow(*banner, 16);
    addLine(*banner, Line::Full, -0.5);
    addBottomLine(*banner, Line::Full);
    return banner;
}
