/*
 * Runs the buy bar, which shows one of three faces: a wide e-book button, a pair of buttons for
 * cart and immediate purchase, or a notice that the product isn't sold on the phone. The
 * constructor wires the buttons to the caller's actions, and bindProductInfo picks the face,
 * titles and enabled state. These depend on the product and on its entry in the delivery store,
 * both read only while binding, so a change in either needs another call.
 */
#include "features/product/buying/buy_product_view.h"

#include "features/product/buying/buying_parts.h"
#include "features/product/delivery/delivery_store.h"
#include "kit/audio_player.h"
#include "kit/view_parts.h"
#include "services/product/product_page.h"
#include "shell/cart_badge.h"
#include "shell/tab_bar_controller.h"
#include "ui/views/window.h"

static constexpr QRectF LeftPlace(70, 9, 116, 41);
static constexpr QRectF RightPlace(194, 9, 116, 41);
// It covers both buttons and the gap between them: from x 70 to 310, so 240 wide and 41 high.
static constexpr QRectF WidePlace(LeftPlace.topLeft(), RightPlace.bottomRight());

// A pre-sale makes up for a stock status of 0, but not for "无货" in the delivery store, which rules
// out either kind. The product's info and its stock info are dereferenced, so both must be
// present.
bool isAvailable(const ProductV2 &product)
{
    const ProductInfoNewV2 &info = *product.productInfoNew;
    return (integerOf(info.stockInfo->stock_status) != 0 || info.pre_sale == "1")
        && DeliveryStore::entry(info.product_id).stockInfo != "无货";
}

bool canBeBought(const ProductV2 &product)
{
    return isAvailable(product) && product.productInfoNew->is_support_mobile_buying == "1";
}

static Ref<ui::Label> makeNotSupportedLabel()
{
    const auto label = make<ui::Label>(WidePlace, "该商品暂不支持手机购买", 14, Palette::mid);
    label->setAlignment(Qt::AlignCenter);
    return label;
}

BuyProductView::BuyProductView(const Actions &actions)
    : View({ 0, 0, 320, Height })
    , didAppear_(actions.didAppear)
    , addCartButton_(makeBuyButton(LeftPlace, "加入购物车", Palette::orange, actions.addCart))
    , instantBuyButton_(makeBuyButton(RightPlace, "立即购买", Palette::red, actions.instantBuy))
    , eBookButton_(makeBuyButton(WidePlace, {}, Palette::red, actions.buyEBook))
    , notSupportInstantBuyLabel_(makeNotSupportedLabel())
{
    setBackground(Palette::page);
    setShadow({ .offset = { 0, -1 }, .opacity = 0.08, .radius = 2 });
    UIFactory::addLine(*this, 0);
    setUpCartButton(actions.jumpToCart);
    add(addCartButton_).setEnabled(false);
    add(instantBuyButton_).setEnabled(false);
    add(eBookButton_).setHidden(true);
    add(notSupportInstantBuyLabel_).setHidden(true);
}

void BuyProductView::didChangeWindow()
{
    // The call also comes when the bar leaves its window, which must not be reported as appearing.
    if (isInWindow())
        didAppear_();
}

void BuyProductView::setUpCartButton(const Action<> &jumpToCart)
{
    add(cartButton_).setImage("icon04");
    cartButton_->on(ui::Tapped, { this, [jumpToCart] { jumpToCart(); } });
    // There may be no tab bar controller yet; the badge then starts with an empty text.
    const VLTabBarController *const tabs = VLTabBarController::current();
    cartButton_->add(make<CartBadge>(tabs ? tabs->getCartBadge() : QString())).setPosition({ 47, 13 });
}

void BuyProductView::bindProductInfo(const ProductV2 &product)
{
    if (!product.productInfoNew)
        return;
    const ProductInfoNewV2 &info = *product.productInfoNew;
    const bool isEBook = flagOf(info.is_ebook);
    const bool isSoldHere = info.is_support_mobile_buying == "1";
    // A reservation changes only the two titles. Whether the buttons can be tapped is still up to
    // isAvailable.
    const bool isReservation = info.pre_sale == "1" || DeliveryStore::entry(info.product_id).stockInfo == "预订";
    const bool isFree = product.dictOriginalData.at("product_info_new.ebook_info.sale_price").real() <= 0;

    eBookButton_->setHidden(!isEBook);
    eBookButton_->setTitle(isFree ? "免费获取电子书" : "购买电子书");
    // Being an e-book goes first: such a product shows the wide button even if it isn't marked as
    // sold on the phone, and the notice stays hidden.
    notSupportInstantBuyLabel_->setHidden(isEBook || isSoldHere);
    addCartButton_->setTitle(isReservation ? "预订" : "加入购物车");
    instantBuyButton_->setTitle(isReservation ? "立即预订" : "立即购买");
    for (const Ref<ui::Button> &button : { addCartButton_, instantBuyButton_ }) {
        button->setHidden(isEBook || !isSoldHere);
        button->setEnabled(isAvailable(product));
    }
}

// The heights along a cubic curve whose two control points lie `rise` above its start.
static QList<double> arc(double from, double to, double rise)
{
    constexpr int Steps = 30;
    QList<double> heights;
    for (int step = 0; step <= Steps; ++step) {
        const double gone = double(step) / Steps;
        // This is the cubic Bézier formula with both control points at from - rise, multiplied
        // out. Since y grows downward, subtracting lifts the dot: from 500 to 500 with a rise of
        // 100, it is at 500 - 0.75 * 100 = 425 halfway. The ends are exactly from and to.
        heights.append(from - 3 * gone * (1 - gone) * rise + gone * gone * gone * (to - from));
    }
    return heights;
}

void BuyProductView::addCartAnimation()
{
    constexpr double DotSide = 14;
    constexpr double FlightSeconds = 0.5;
    constexpr double RisePerDistance = 0.49;
    // The dot flies in the window, above the bar, so both positions have to be converted from the
    // bar's own coordinates.
    const QPointF from = convert(addCartButton_->position());
    const QPointF to = convert(cartButton_->position());

    View &dot = ui::window().hover(make<View>(QRectF(0, 0, DotSide, DotSide)));
    dot.setPosition(to);
    dot.setRadius(DotSide / 2);
    dot.setBackground(Palette::red);
    dot.setInteractive(false);

    // This action belongs to the bar, because it animates the bar's cart button, while the dot's
    // removal must not depend on the bar.
    const Action<> pulse(this, [this] {
        ui::play(*cartButton_, "pulse", { .property = ui::Property::Scale, .values = { 1, 1.4, 1 }, .seconds = 0.5 });
    });
    // The dot's own action: it must leave the window even if the bar has gone meanwhile.
    const Action<bool> land(&dot, [&dot, pulse] {
        dot.removeFromSuperview();
        pulse();
    });
    // The rise grows with the horizontal distance: 100 points give 49, which lifts the middle of a
    // level flight by about 37.
    const QList<double> heights = arc(from.y(), to.y(), RisePerDistance * std::abs(to.x() - from.x()));
    ui::play(dot, "x", { .property = ui::Property::X, .values = { from.x(), to.x() }, .seconds = FlightSeconds });
    // Both animations last equally long, and only this one carries the landing, so that it happens
    // once.
    ui::play(dot, "y", { .property = ui::Property::Y, .values = heights, .seconds = FlightSeconds, .done = land });
}

void BuyProductView::playSoundEffect()
{
    AudioPlayer::sharedAudioPlayer().setAudio("msg", "wav");
    AudioPlayer::sharedAudioPlayer().play();
    device::vibrate();
}
