/*
 * Carries out what the customer changes, in two separate streams. A quantity is first written to
 * its record in cartInfo_, and updateCartProdcutCount() then sends whatever differs from what the
 * server knows. Removals go by id through a question and remove(). quantities_ links the two: it
 * knows what is listed, being sent or being removed, so it must hear of the start and the end of
 * every request.
 */
#include "core/logs/user_operate_log.h"
#include "features/cart/cart_checkout.h"
#include "features/cart/cart_table.h"
#include "features/cart/cart_vc.h"
#include "features/cart/quantity_panel.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/toast.h"
#include "services/trade/cart_product.h"
#include "shell/login_presenter.h"

// The changes that the customer makes in the cart: quantities, deleting, moving to the wish list.

static constexpr double RemovalToastSeconds = 3;

// The button has three meanings, tried in this order: close open swipes, leave edit mode, enter
// it. Entering is refused while checkout is under way.
void VLCartVC::editButtonPressed()
{
    if (table_->hasOpenSwipes()) {
        table_->closeSwipes();
        return reSetToolsView();
    }
    if (isEditing())
        return leaveEditMode();
    if (!checkout_->isUnderWay()) {
        ticks_ = CartTicks(CartTicks::Purpose::Editing);
        UserOperateLog::addUserOperate(LogPage::Cart, LogEvent::EditCart);
    }
    redraw();
}

void VLCartVC::leaveEditMode()
{
    updateSelectStatus();
    // Steps in the rows have changed nothing but the records so far. They now go out together.
    updateCartProdcutCount();
    redraw();
}

void VLCartVC::cellSwipedEdit(const QString &productId, bool isOpen)
{
    table_->noteSwipe(productId, isOpen);
    reSetToolsView();
}

void VLCartVC::showEditCountView(const CommonProduct &product)
{
    // By its id: a list that arrives meanwhile brings new records.
    const auto save = [this, id = product.vl_id](const QString &count) { saveProductCount(id, count); };
    QuantityPanel::showEditCountView(product.product_count, { this, save });
}

void VLCartVC::saveProductCount(const QString &productId, const QString &count)
{
    // Zero means deletion, which is asked about first. Until then the old quantity stays.
    if (count == "0")
        return deleteProduct(productId);
    cartInfo_->productDict[productId].edit().product_count = QString::number(CartProduct::countOf(count));
    // The id makes the typed number count as news even if it equals the listed one.
    updateCartProdcutCount(productId);
    redraw();
}

void VLCartVC::updateCartProdcutCount(const QString &typedId)
{
    if (followCustomer())
        return listAgain();
    // One update runs at a time. updateDidEnd() looks for what is left.
    if (updating_.isBusy())
        return; // What has changed meanwhile follows.
    const auto changed = quantities_.changedIn(*cartInfo_, typedId);
    if (changed.isEmpty())
        return;
    // The three lists run in parallel: the same index means the same product.
    QStringList ids, shopIds, counts;
    for (const auto &product : changed) {
        ids.append(product->vl_id);
        shopIds.append(product->shop_id);
        counts.append(QString::number(CartProduct::countOf(product->product_count)));
    }
    // Noted before sending, so that the same numbers aren't taken for news again. With 2 listed
    // and 3 on its way, 3 is no news, but a later 4 is.
    quantities_.beginUpdate(changed);
    UserOperateLog::addUserOperate(LogPage::Cart, LogEvent::ChangeQuantities);
    updating_.send({ this, &VLCartVC::updateDidEnd }, &VLCartService::multi_update_cart, ids, shopIds, counts);
}

// Those that had to wait, unless they are still being edited.
void VLCartVC::sendChanges()
{
    if (!isEditing())
        updateCartProdcutCount();
}

void VLCartVC::updateDidEnd()
{
    quantities_.updateDidEnd();
    // During edit mode further changes wait until it ends, unless a guest's cart is being merged.
    // With nothing to send, a fresh list is fetched.
    if ((!isEditing() || mergesGuestCart_) && !quantities_.changedIn(*cartInfo_).isEmpty())
        updateCartProdcutCount();
    else
        listAgain();
}

void VLCartVC::updateDidFail()
{
    // First the failed numbers go back to the listed ones. Otherwise sendChanges() would send them
    // again at once, instead of just what has been set since.
    quantities_.updateDidFail(*cartInfo_);
    redraw();
    sendChanges();
}

void VLCartVC::deleteProduct(const QString &productId)
{
    askToDelete("您确定删除该商品吗？", { productId });
}

void VLCartVC::addWishProduct(const QString &productId)
{
    askToAddWish("您确定将该商品移入收藏吗？", { productId });
}

void VLCartVC::askToDelete(const QString &question, const QStringList &ids)
{
    const auto reallyDelete = [this, ids] { remove(&VLCartService::deleteCartMulti, ids, "删除成功"); };
    VLAlertView::callAlert({}, question, { "删除", { this, reallyDelete } }, { { "取消" } });
}

void VLCartVC::askToAddWish(const QString &question, const QStringList &ids)
{
    VLAlertView::callAlert({}, question, { "移入", { this, [this, ids] { reallyAddWish(ids); } } }, { { "取消" } });
}

// A guest's ids wait in idsToWish_ while syncCart() runs.
void VLCartVC::reallyAddWish(const QStringList &ids)
{
    if (VLUIUtils::isLogin())
        return remove(&VLCartService::addWishlistMulti, ids, "收藏成功");
    idsToWish_ = ids; // They would come back if his cart was merged after the move.
    syncCart();
}

void VLCartVC::remove(Removal request, const QStringList &ids, const QString &successMessage)
{
    removing_.setUp({ .isHarmlessTwice = true,
        .toastSeconds = RemovalToastSeconds,
        .notDone = { this, &VLCartVC::didNotRemove },
        .reload = { this, [this] { listAgain(); } } });
    // Marked as going only if the request was taken. From then on no update names these products.
    if (removing_.send({ this, [=, this] { didRemove(successMessage); } }, request, ids))
        quantities_.willRemove(ids);
    else
        VLToast::showToast("正在更新购物车，请稍候");
}

void VLCartVC::didRemove(const QString &successMessage)
{
    VLToast::showToast(successMessage, RemovalToastSeconds);
    // Reads the counts of the removed products from cartInfo_, so it must come before they are
    // taken out.
    quantities_.didRemove(*cartInfo_);
    update();
    if (isEditing())
        ticks_ = CartTicks(CartTicks::Purpose::Editing);
    table_->closeSwipes();
    redraw();
}

void VLCartVC::didNotRemove()
{
    // Must come first, as changedIn() passes over whatever is being removed and sendChanges()
    // would miss it.
    quantities_.forgetRemovals();
    sendChanges();
}
