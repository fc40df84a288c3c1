/*
 * Takes a product from the choice of variant, gift and quantity to the cart or to the settlement
 * screen. The choices live in variant_, giftId_ and quantity_, and the panels report into them.
 * For the cart, clickAddCart() runs again after a panel until nothing is left to ask. Buying goes
 * from instantBuy() through login, the variant panel and offerGiftOrBuy() to
 * sendInstantBuyRequest(). Adding and buying shut each other out and share one mask over the
 * window, which goes with the outcome or with abandon().
 */
#include "features/product/product_purchase.h"

#include "core/logs/user_operate_log.h"
#include "features/product/buying/gift_pick_view.h"
#include "features/product/buying/text_field.h"
#include "features/product/leave_for_tab.h"
#include "features/product/rows/price_texts.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/loading_view.h"
#include "kit/overlays/toast.h"
#include "kit/panels/slide_layer.h"
#include "shell/cart_count.h"
#include "shell/links/router.h"
#include "shell/login_presenter.h"
#include "shell/screens.h"
#include "shell/tab_bar_controller.h"
#include "ui/views/window.h"

static constexpr double MaskTop = 64; // The navigation bar stays usable.
static constexpr double SpinnerDelay = 0.75; // A quick reply needs none.
static constexpr double FailureSeconds = 2;

// A product's only variant needs no choosing.
static VariantChoice firstChoice(const ProductV2 &product)
{
    const ProductAttr &attributes = *product.productAttr;
    VariantChoice choice { .priceString = mainPriceText(product) };
    if (attributes.product.size() == 1) {
        const ProductAttrProduct &only = *attributes.product.first();
        choice.itemId = only.itemid;
        choice.colorAndSize = choiceText(attributes, only.color, only.itemSize);
    }
    return choice;
}

// With all gifts gone, the panel would bar the way to the cart.
static bool needsChoosing(const PromoModelV2 &promotion)
{
    return promotion.gift_list.size() > 1
        && std::ranges::any_of(promotion.gift_list, [](const auto &gift) { return isInStock(*gift); });
}

ProductPurchase::ProductPurchase(
    ui::ViewController &page, const ProductV2 &product, Action<RowKind> didChange, Action<> buyBarDidAppear)
    : page_(&page)
    , product_(product)
    , didChange_(std::move(didChange))
    , buyBarDidAppear_(std::move(buyBarDidAppear))
    , variant_(firstChoice(product))
    , quantity_(QuantityLimits::of(product).least)
{
}

ProductPurchase::~ProductPurchase()
{
    abandon();
}

// The mask and the panel hang outside the page, so they would outlast it if they weren't removed
// here.
void ProductPurchase::abandon()
{
    adding_.leave();
    buying_.leave();
    removeMask();
    closePanel();
}

// Empty means that a variant must still be chosen, and callers test for that. A product without
// variants is ordered by its own id.
QString ProductPurchase::itemId() const
{
    return product_.productAttr ? variant_.itemId : info().product_id;
}

Shared<PromoModelV2> ProductPurchase::giftOfChoice() const
{
    for (const auto &promotion : info().promo_models) {
        if (integerOf(promotion->promotion_type) == GiftPromotion::GiftOfChoice)
            return promotion;
    }
    return {};
}

void ProductPurchase::log(LogEvent event) const
{
    UserOperateLog::addUserOperate(LogPage::Product, event, { info().product_id });
}

Ref<BuyProductView> ProductPurchase::makeBuyBar()
{
    const auto bar = make<BuyProductView>(BuyProductView::Actions {
        .addCart = { this, &ProductPurchase::clickAddCart },
        .instantBuy = { this, &ProductPurchase::instantBuy },
        .buyEBook = { this, &ProductPurchase::buyEBook },
        .jumpToCart = { this, &ProductPurchase::jumpToCart },
        .didAppear = buyBarDidAppear_,
    });
    bar->bindProductInfo(product_);
    // The list doesn't keep the bars alive, so those that are gone are swept out before a new one
    // joins.
    buyBars_.removeIf([](const auto &each) { return !each; });
    buyBars_.append(bar);
    return bar;
}

void ProductPurchase::rebindBuyBars()
{
    for (const auto &each : buyBars_) {
        if (BuyProductView *const bar = each.get())
            bar->bindProductInfo(product_);
    }
}

void ProductPurchase::showPanel(const Ref<ui::View> &panel, SlideEdge edge)
{
    panel_ = panel;
    VLSlideLayer::sharedLayer().callSlideLayerWithView(panel, edge);
}

// The layer is shared, so it is closed only while this object's own panel is in the window.
// Otherwise `next` isn't handed on, so a step that must run in any case doesn't belong in it.
void ProductPurchase::closePanel(Action<> next)
{
    if (const ui::View *const panel = panel_.get(); panel && panel->isInWindow())
        VLSlideLayer::sharedLayer().closeSlideLayer(std::move(next));
}

void ProductPurchase::showColorAndSizeView(EnterType type)
{
    // The panel is made at the first need and then used again. prepare() must run before each
    // showing, as the type and the quantity may have changed.
    if (!selectColorSizeView_) {
        const auto didChoose = [this](const VariantChoice &choice) {
            variant_ = choice;
            didChange_(RowKind::ColorAndSize);
        };
        const auto didChangeQuantity = [this](int quantity) {
            quantity_ = quantity;
            didChange_(RowKind::ColorAndSize);
        };
        const SelectColorSizeView::Actions actions { { this, didChoose }, { this, didChangeQuantity },
            { this, &ProductPurchase::didConfirmVariant } };
        selectColorSizeView_ = make<SelectColorSizeView>(product_, mainPriceText(product_), actions);
    }
    selectColorSizeView_->prepare(type, quantity_);
    showPanel(selectColorSizeView_, SlideEdge::Right);
}

void ProductPurchase::didConfirmVariant(EnterType type)
{
    // Buying goes on at offerGiftOrBuy(), because checkForInstanceBuy() would open this panel
    // again. clickAddCart() can run from its start, as it asks for a variant only while itemId()
    // is empty.
    closePanel({ this, type == EnterType::BuyNow ? &ProductPurchase::offerGiftOrBuy : &ProductPurchase::clickAddCart });
}

void ProductPurchase::showGiftPickView(const Shared<PromoModelV2> &promotion, EnterType type)
{
    // Only what the panel shows as chosen goes along: not the trade-up of another promotion.
    const auto buy = [this, promotion] {
        // giftId_ is read when the order goes out, not when the panel opens, so a gift chosen in
        // the panel counts.
        const bool isShown
            = std::ranges::any_of(promotion->gift_list, [this](const auto &gift) { return gift->gift_id == giftId_; });
        sendInstantBuyRequest(itemId(), isShown ? giftId_ : QString(), quantity_);
    };
    // Fixed gifts come along by themselves: one of them must not take the place of a gift that was chosen.
    const bool isFixed = integerOf(promotion->promotion_type) == GiftPromotion::FixedGifts;
    const auto choose = [this, type, isFixed](const QString &id) { didChooseGift(isFixed ? giftId_ : id, type); };
    const GiftPickView::Actions actions {
        .didChoose = { this, choose },
        .confirm = { this,
            [this, buy] {
                closePanel({ this, buy });
            } },
    };
    showPanel(make<GiftPickView>(*promotion, giftId_, type, actions), SlideEdge::Right);

    if (const qint64 kind = integerOf(promotion->promotion_type); kind == GiftPromotion::TradeUp)
        log(LogEvent::PickTradeUp);
    else if (kind == GiftPromotion::GiftOfChoice)
        log(LogEvent::PickGift);
}

// The gift is stored in every case. Without a variant the panel closes and a toast asks for one.
// For the cart the purchase goes on by itself if the product can be bought. For BuyNow the panel
// stays open until it is confirmed.
void ProductPurchase::didChooseGift(const QString &giftId, EnterType type)
{
    giftId_ = giftId;
    didChange_(RowKind::Promotion);
    if (itemId().isEmpty()) {
        closePanel();
        VLToast::showToast("请选择颜色和尺码");
    } else if (type == EnterType::AddToCart && canBeBought(product_)) {
        closePanel({ this, &ProductPurchase::clickAddCart });
    }
}

void ProductPurchase::clickAddCart()
{
    ui::window().endEditing();
    log(info().pre_sale == "1" ? LogEvent::Reserve : LogEvent::AddToCart);
    // Each question returns and leaves it to the panel to call this method again. With two
    // variants and two gifts of choice in stock it can take three runs: the first asks for the
    // variant, the second for the gift, the third sends.
    if (itemId().isEmpty())
        return showColorAndSizeView(EnterType::AddToCart);
    if (const auto gifts = giftOfChoice(); giftId_.isEmpty() && needsChoosing(*gifts))
        return showGiftPickView(gifts, EnterType::AddToCart);
    if (adding_.isBusy() || buying_.isBusy())
        return;

    // Only past the checks above does a request follow, so the animation waits until here.
    for (const auto &each : buyBars_) {
        if (BuyProductView *const bar = each.get(); bar && bar->isInWindow())
            bar->addCartAnimation();
    }
    adding_.setUp(ui::window(), // The page, or a screen with its buy bar, is on show.
        { .waiting = mask(),
            .doubt = CartCount::Doubt,
            .toastSeconds = FailureSeconds,
            .notDone = { this, &ProductPurchase::keepMaskForToast } });
    // The choices are copied, so a later change of variant, gift or quantity doesn't alter a
    // request that is already prepared.
    const auto add = [item = itemId(), promotions = info().promo_models, gift = giftId_, count = quantity_](
                         const CartCount::Done &done) {
        const auto send = [=](VLCartService &service, const CartCount::Done &counted) {
            service.addCartWithitemId(item, promotions, gift, count, counted);
        };
        CartCount::shared().add(item, send, done);
    };
    adding_.sendBy<Cart>(CartCount::thingsIn(itemId()), {}, add);
}

// No second tap before the reason can be read.
void ProductPurchase::keepMaskForToast()
{
    showMask();
    // This must follow showMask(), whose call of removeMask() stops maskTimer_. The other way
    // round, the removal would be called off.
    maskTimer_.once(FailureSeconds, { this, &ProductPurchase::removeMask });
}

void ProductPurchase::instantBuy()
{
    ui::window().endEditing();
    log(LogEvent::BuyNow);
    VLUIUtils::whenLoggedIn({ this, &ProductPurchase::checkForInstanceBuy });
}

void ProductPurchase::checkForInstanceBuy()
{
    // The panel comes up even if a variant is already chosen, so buying at once always passes
    // through its confirmation.
    if (product_.productAttr)
        showColorAndSizeView(EnterType::BuyNow);
    else
        offerGiftOrBuy();
}

void ProductPurchase::offerGiftOrBuy()
{
    if (const auto gifts = giftOfChoice())
        showGiftPickView(gifts, EnterType::BuyNow);
    else
        sendInstantBuyRequest(itemId(), giftId_, quantity_);
}

void ProductPurchase::sendInstantBuyRequest(const QString &itemId, const QString &giftId, int quantity)
{
    // One check for both requests, since they share the mask: the first to finish would uncover
    // the window while the other is still under way.
    if (adding_.isBusy() || buying_.isBusy())
        return;
    const auto refused
        = [](const VLModel &reply) { VLAlertView::callAlertWhenFree({}, reply.getErrorMsg(), { "确定" }); };
    buying_.setUp(ui::window(),
        { .waiting = mask(), .isHarmlessTwice = true, .refused = Action<const VLModel &>::unowned(refused) });
    buying_.send({ this, &ProductPurchase::settle }, &VLCartService::instantBuyWithitemId, itemId, giftId, quantity);
}

void ProductPurchase::settle()
{
    // For an e-book, buyPaperBook() has ordered the paper edition, so the shop is that edition's.
    const QString shopId
        = isEBook(product_) ? productDetail(product_, "paper_book_info.shop_id").text() : info().shop_id;
    // The page may be gone by the time the reply comes; then nothing is pushed.
    if (ui::ViewController *const page = page_.get())
        page->push(screens().settlement(shopId));
}

void ProductPurchase::buyEBook()
{
    VLUIUtils::actionForLinkURL("vlreader://");
}

void ProductPurchase::buyPaperBook()
{
    // A product that is no e-book takes the usual way. From an e-book, the paper edition is
    // ordered under its own id, one copy without a gift; if there is no such id, nothing happens.
    if (!isEBook(product_))
        instantBuy();
    else if (const QString paper = productDetail(product_, "paper_book_info.product_id").text(); !paper.isEmpty())
        sendInstantBuyRequest(paper, {}, 1);
}

void ProductPurchase::jumpToCart()
{
    log(LogEvent::CartFromProduct);
    leaveForCart();
}

Waiting ProductPurchase::mask()
{
    return { [this](ui::View &) {
        showMask();
        return Action<>(this, &ProductPurchase::removeMask);
    } };
}

void ProductPurchase::showMask()
{
    // Keeps it to one mask: the next line replaces the reference through which an earlier one
    // could be removed.
    removeMask();
    progressingMaskView_ = make<Overlay>(ui::window().bounds().adjusted(0, MaskTop, 0, 0));
    ui::window().cover(progressingMaskView_, {}); // Until the outcome is known.
    // After a reply at 0.5 seconds removeMask() has stopped the timer, and no spinner is seen.
    maskTimer_.once(SpinnerDelay, { this, [this] { VLLoadingView::showFromView(*progressingMaskView_); } });
}

void ProductPurchase::removeMask()
{
    // The timer goes first, since its action may use progressingMaskView_, which is null from the
    // next line on.
    maskTimer_.stop();
    if (const auto mask = std::exchange(progressingMaskView_, nullptr))
        mask->removeFromSuperview();
}
