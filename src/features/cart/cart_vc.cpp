#include "features/cart/cart_vc.h"

#include "base/notices.h"
#include "core/logs/user_operate_log.h"
#include "core/support/data.h"
#include "features/cart/cart_bars.h"
#include "features/cart/cart_checkout.h"
#include "features/cart/cart_table.h"
#include "features/cart/empty_guess_view.h"
#include "features/cart/promotions/cart_giftlist_view.h"
#include "features/cart/promotions/promotion_lists.h"
#include "features/cart/quantity_panel.h"
#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "kit/panels/slide_layer.h"
#include "net/reach.h"
#include "services/trade/cart_product.h"
#include "shell/app_notices.h"
#include "shell/links/router.h"
#include "shell/login_presenter.h"
#include "shell/screens.h"
#include "shell/tab_bar_controller.h"

VLCartVC::VLCartVC()
{
    observe(cartDidChangeNotice, { this, &VLCartVC::cartDidChange });
    observe(AppNotice::customerDidChange, { this, &VLCartVC::listAgainIfShowing });
    observe(AppNotice::loginHasLapsed, { this, &VLCartVC::listAgainIfShowing });
    const auto forget = [this] {
        unsent_ = {};
        if (!customer_.isNull() && customer_ != CartSelectionFile::Guest)
            customer_ = ""; // Even the same one begins anew.
    };
    observe(AppNotice::customerHasGone, { this, forget });
    listService_.setNeedCache(true);
}

VLCartVC::~VLCartVC() = default;

void VLCartVC::viewDidLoad()
{
    setTitle("购物车");
    view().setBackground(Palette::page);
    editButton_ = ui::barButton("编辑", { this, &VLCartVC::editButtonPressed });
    syncCartView_ = makeSyncCartView({ this, &VLCartVC::syncCart });

    table_ = make<CartTable>(this);
    view().add(table_).setResizing(ui::FlexibleHeight);

    toolsView_ = make<CartToolsView>(CartToolsView::Actions {
        .selectAll = { this, [this] { changeTicks([this] { ticks_.selectAllProducts(*cartInfo_); }); } },
        .checkOut = { this, &VLCartVC::checkOut },
        .remove = { this, [this] { askToDelete("您确定删除所选中商品吗？", ticks_.listedIds()); } },
        .addWish = { this, [this] { askToAddWish("您确定将所选中商品移入收藏吗？", ticks_.listedIds()); } },
    });
    view().add(toolsView_).setY(view().height() - CartToolsView::Height);
    toolsView_->setResizing(ui::FlexibleTop);

    checkout_ = make<CartCheckout>(this,
        CartCheckout::Actions {
            .logIn = { this, &VLCartVC::syncCart },
            .didDropUnavailable = { this, [this] { changeTicks([this] { ticks_.dropUnavailable(); }); } },
        });

    const auto noteEnd = [this] { isRequesting_ = isRequesting_ && loader_.isLoading(); };
    loader_.setUp({ .toast = LoaderOptions::Toast::UnlessOffline,
        .didFail = { this, &VLCartVC::listDidFail },
        .didChange = { this, noteEnd } });
    const auto updateWasRefused = [this] {
        VLToast::showToast("修改失败");
        listAgain();
    };
    const auto updateWasLost = [this] {
        quantities_.doubtList();
        updateDidEnd();
    };
    updating_.setUp({ .waiting = Waiting::none(),
        .isHarmlessTwice = true,
        .refused = { this, updateWasRefused },
        .notDone = { this, &VLCartVC::updateDidFail },
        .reload = { this, updateWasLost } });
    reSetToolsView();
    update();
}

// A login that ends in a registration answers nobody.
void VLCartVC::viewDidAppear()
{
    checkout_->loginDidClose();
}

void VLCartVC::viewWillDisappear()
{
    QuantityPanel::hideEditCountView(); // A link or a push has taken the customer elsewhere.
}

// Nothing of the former customer's cart stays: neither its rows, nor a list under way. Unsent quantities wait for him
// if only his login has lapsed, and go along with a guest's cart.
bool VLCartVC::followCustomer()
{
    const QString former = std::exchange(customer_, CartSelectionFile::customerKey());
    if (former == customer_ || former.isNull())
        return false;
    if (former != CartSelectionFile::Guest)
        keepCartsApart();
    const bool hasLapsed = customer_ == CartSelectionFile::Guest && !former.isEmpty();
    if (hasLapsed || mergesGuestCart_) {
        unsent_.customer = hasLapsed ? former : customer_; // Another one's have gone with him.
        unsent_.quantities.insert(quantities_.unsentIn(*cartInfo_));
    }
    if (mergesGuestCart_) // What comes along is ticked, like any addition.
        selectionFile_.tick(customer_, [this](const QString &id) { return cartInfo_->holds(id); });
    quantities_ = {};
    loader_.dropContent();
    QuantityPanel::hideEditCountView();
    VLEmptyGuessView::closeFromView(*table_);
    cartInfo_ = {};
    updateSelectStatus();
    redraw();
    resetSyncCartView();
    VLUIUtils::setCartBadge({});
    return true;
}

void VLCartVC::listAgainIfShowing()
{
    if (viewIfLoaded() && VLUIUtils::isInFront(view()))
        listAgain();
}

void VLCartVC::cartDidChange(const Value &addedIds)
{
    const QStringList ids = textsFrom(addedIds);
    selectionFile_.tick(CartSelectionFile::customerKey(), [&](const QString &id) { return ids.contains(id); });
    quantities_.didAdd(ids, *cartInfo_);
    doubtList();
    if (table_ && !ids.isEmpty())
        VLEmptyGuessView::closeFromView(*table_);
    if (loader_.isLoading() && !VLUIUtils::isInFront(view()))
        update(); // What is under way may not know them, nor may what he comes back to.
    else
        listAgainIfShowing();
}

// From now on a failure covers what shows, and nothing stored stands in for it: who doesn't find what he has added,
// buys it twice.
void VLCartVC::doubtList()
{
    VLCartService::forgetList();
    quantities_.doubtList();
    loader_.doubtContent();
}

void VLCartVC::refreshData()
{
    const bool awaitsLogin = !idsToWish_.isEmpty() && !VLUIUtils::isLogin(); // Given up, it leaves edit mode as it is.
    if (followCustomer() || (!isRequesting_ && !awaitsLogin && !checkout_->isUnderWay())) {
        loader_.refresh();
        if (table_->hasOpenSwipes())
            editButtonPressed();
        else if (isEditing())
            leaveEditMode();
    }
    resetSyncCartView();
}

void VLCartVC::update()
{
    listAgain(Waiting::spinner());
}

void VLCartVC::listAgain(const Waiting &waiting)
{
    followCustomer();
    loader_.refresh(hasItems() ? waiting : Waiting::spinner());
    isRequesting_ = true;
}

void VLCartVC::requestList()
{
    const auto done = loader_.expect(this, &VLCartVC::listCartDataDidLoad);
    listService_.cancelService(); // An older list must not be kept for offline use after this one.
    if (mergesGuestCart_ && VLUIUtils::isLogin())
        listService_.listCartV2Sync("0", done);
    else
        listService_.listCart(done);
}

// The cart lists anew as it comes back into sight, also after a registration, which answers nobody.
void VLCartVC::syncCart()
{
    updateCartProdcutCount(); // The shop can only take along what it knows.
    mergesGuestCart_ = true;
    VLUIUtils::showloginViewControllerSuccess({}, { this, &VLCartVC::keepCartsApart });
}

void VLCartVC::keepCartsApart()
{
    mergesGuestCart_ = false;
    idsToWish_.clear();
}

void VLCartVC::listCartDataDidLoad(const VLCartInfo &reply)
{
    if (followCustomer())
        return listAgain();
    const bool isStored = reply.originalURL.isNull(); // It stands in for the true one while the network fails.
    if (isStored && cartInfo_)
        return; // What shows is newer.

    if (VLUIUtils::isLogin())
        mergesGuestCart_ = false;
    quantities_.takeOver(reply, *cartInfo_);
    if (unsent_.customer == customer_)
        CartQuantities::restore(std::exchange(unsent_, {}).quantities, reply);
    cartInfo_ = Shared<VLCartInfo>::create(reply);
    if (isStored)
        quantities_.doubtList();
    else if (!updating_.isBusy()) // Else another list follows.
        quantities_.trustList();
    if (!removing_.isBusy())
        quantities_.forgetRemovals();
    if (hasItems())
        VLEmptyGuessView::closeFromView(*table_);
    else
        showEmptyView();

    const auto hasLeft = [&reply](const QString &id) { return !reply.holds(id); };
    if (!isStored)
        selectionFile_.tick(customer_, hasLeft); // For when it comes back.
    if (isEditing())
        ticks_.follow(reply);
    const bool hasNothingToEdit = reply.productDict.isEmpty() && reply.uncheckableProDict.isEmpty();
    if (!isEditing() || hasNothingToEdit)
        updateSelectStatus();
    resetSyncCartView();
    redraw();
    VLUIUtils::setCartBadge(reply.total_product_count);
    if (VLUIUtils::isLogin() && !idsToWish_.isEmpty())
        reallyAddWish(std::exchange(idsToWish_, {}));
    sendChanges();
}

void VLCartVC::listDidFail()
{
    if (followCustomer())
        listAgain();
    else
        reSetToolsView();
}

void VLCartVC::redraw()
{
    sumUp(cartInfo_.edit()); // With his quantities, whatever the last list has said.
    table_->show(*cartInfo_, ticks_);
    reSetToolsView();
}

void VLCartVC::reSetToolsView()
{
    editButton_->setTitle(isEditing() || table_->hasOpenSwipes() ? "完成" : "编辑");
    const bool showsItems = hasItems() && !loader_.isCovered();
    if (showsItems == navigationItem().right().isEmpty())
        navigationItem().setRight(showsItems ? QList<Ref<ui::View>> { editButton_ } : QList<Ref<ui::View>>());

    const bool showsTools = isEditing() || !cartInfo_->shopDict.isEmpty();
    toolsView_->setHidden(!showsTools);
    toolsView_->show(*cartInfo_, ticks_, !table_->hasOpenSwipes());
    table_->setFrame(view().bounds() - QMarginsF(0, 0, 0, showsTools ? CartToolsView::Height : 0));
}

// It scrolls with the goods, and lies over the empty page.
void VLCartVC::resetSyncCartView()
{
    table_->setHeaderView(nullptr);
    syncCartView_->removeFromSuperview();
    if (VLUIUtils::isLogin())
        return;
    if (hasItems())
        table_->setHeaderView(syncCartView_);
    else
        view().insert(syncCartView_, 1); // Above the table, below any cover.
}

void VLCartVC::showEmptyView()
{
    const auto goShopping = [] {
        UserOperateLog::addUserOperate(LogPage::EmptyCart, LogEvent::ToHome);
        VLUIUtils::tabBarSelectIndex(Tab::Home, VLUIUtils::Stack::PopToRoot);
    };
    const auto showWishes = [] {
        UserOperateLog::addUserOperate(LogPage::EmptyCart, LogEvent::WishesFromCart);
        VLUIUtils::actionForLinkURL("wishlist://", {}, LogPage::None);
    };
    UserOperateLog::addUserOperate(LogPage::EmptyCart, LogEvent::EmptyCartShown);
    VLEmptyGuessView::showFromView(*table_, "bg_shoppingcart", "您还没有购买任何商品",
        { "去逛逛", { this, goShopping } }, { "我的收藏", { this, showWishes } });
}

// Also ends edit mode.
void VLCartVC::updateSelectStatus()
{
    ticks_ = selectionFile_.load(customer_);
}

// Stored at once, because every list reply loads the ticks anew.
void VLCartVC::changeTicks(const std::function<void()> &change)
{
    if (table_->hasOpenSwipes() || checkout_->isUnderWay())
        return;
    change();
    if (!isEditing())
        selectionFile_.store(customer_, ticks_);
    redraw();
}

void VLCartVC::selectProduct(const CommonProduct &product)
{
    const QString shopId = CartProduct::isCheckable(product) ? product.shop_id : CartTicks::UnavailableShop;
    changeTicks([&] { ticks_.selectProduct(shopId, product.vl_id); });
}

void VLCartVC::selectProductsByShop(const VLShopInfo &shop)
{
    changeTicks([&] { ticks_.selectProductsByShop(shop); });
}

void VLCartVC::checkOut()
{
    // The order could differ from what he reads. Without a network there is none, and the checkout says so.
    const bool isChanging = updating_.isBusy() || removing_.isBusy();
    const bool isOutdated = !isChanging && !quantities_.isListTrue() && net::reach() != net::Reach::None;
    if (isOutdated && !loader_.isLoading()) {
        loader_.allowLogin();
        listAgain();
    }
    if (isChanging || isOutdated)
        return VLToast::showToast("正在更新购物车，请稍候");
    checkout_->checkoutButtonPressed(*cartInfo_, ticks_);
}

void VLCartVC::showProduct(const CommonProduct &product)
{
    const QString id = integerOf(product.main_product_id) > 0 ? product.main_product_id : product.vl_id;
    if (VLFunction::checkStringValid(id))
        VLUIUtils::actionForLinkURL("product://pid=" + id, {}, LogPage::Cart);
}

void VLCartVC::showPromoProductList(const QString &promotionId)
{
    push(make<PromoProductListController>(promotionId));
}

void VLCartVC::showGiftProductList(const CommonProduct &product)
{
    const auto didChoose = [this] {
        doubtList(); // A trade-up has its price.
        update();
    };
    const auto panel = make<VLCartGiftlistView>(product, Action<>(this, didChoose));
    VLSlideLayer::sharedLayer().callSlideLayerWithView(panel, SlideEdge::Right);
}
