/*
 * Adds products of a list to the customer's wish list and takes them off again. A tap waits for
 * the login, then one request is sent at a time, and the outcome goes out as a notice with the
 * product's id and "1" or "0". The same notice puts out the hearts when the customer changes, so
 * whatever shows a heart has one thing to listen to.
 */
#include "features/lists/list_favorites.h"

#include "base/notices.h"
#include "core/logs/user_operate_log.h"
#include "core/support/data.h"
#include "features/lists/product_feed.h"
#include "features/lists/wish_list_view_controller.h"
#include "kit/overlays/toast.h"
#include "kit/products/product_item_view.h"
#include "shell/login_presenter.h"

ListFavorites::ListFavorites(ui::ViewController &list, ProductFeed &feed)
    : list_(list)
    , feed_(feed)
{
    customerWatch_.start(list, { this, &ListFavorites::putOutHearts });
}

// They were those of the customer who has gone.
void ListFavorites::putOutHearts()
{
    for (const auto &product : feed_.products()) {
        if (integerOf(product->is_wished) != 0)
            notify(favorFinishedNotice, Value::list({ product->vl_id, "0" }));
    }
}

void ListFavorites::toggle(const ProductItemView &tile)
{
    // The tile may show another product by the time the customer has logged in.
    VLUIUtils::whenLoggedIn(
        { this, [this, id = tile.info()->vl_id, favored = !tile.favored()] { setFavored(id, favored); } });
}

void ListFavorites::setFavored(const QString &productId, bool favored)
{
    // A tap is dropped without a message while the list loads or an earlier change is still being
    // sent.
    if (!VLFunction::checkStringValid(productId) || feed_.loader().isLoading() || sending_.isBusy())
        return;
    const auto refused = [favored](const VLModel &) { VLToast::showToast(favored ? "添加收藏失败" : "取消收藏失败"); };
    // Set up anew for each change, as the message and the reload depend on this product and
    // direction. The reload does not send the change again but reads the wish list.
    sending_.setUp(list_.view(),
        { .waiting = Waiting::caption("请稍候..."),
            .isHarmlessTwice = true,
            .refused = Action<const VLModel &>::unowned(refused),
            .reload = { this, [this, productId] { followWishList(productId); } } });
    const auto didChange = [productId, favored](const VLModel &) {
        VLToast::showToast(favored ? "加入收藏成功" : "取消收藏成功");
        notify(favorFinishedNotice, Value::list({ productId, favored ? "1" : "0" }));
    };
    // Logged before the reply, so a refused change is logged too, but a dropped tap is not.
    UserOperateLog::addUserOperate(feed_.logPage(), favored ? LogEvent::FavorInList : LogEvent::UnfavorInList);
    sending_.send(Action<const VLModel &>::unowned(didChange),
        favored ? &VLWishlistService::addWishlist : &VLWishlistService::deleteWishlist, productId);
}

void ListFavorites::followWishList(const QString &productId)
{
    constexpr int All = 10000;
    // Takes the heart from the wish list itself: "1" if the product is in it, otherwise "0". After
    // a network failure the list says nothing about the product, so no notice goes out.
    const auto follow = [productId](const VLWishlist &wishes) {
        if (!wishes.isNetworkFailure())
            notify(favorFinishedNotice, Value::list({ productId, wishes.productIds.contains(productId) ? "1" : "0" }));
    };
    service_.listWishlist(0, All, { this, follow });
}

void ListFavorites::showPanel()
{
    // Stands before the login, so the tap is logged even if the customer does not log in.
    UserOperateLog::addUserOperate(feed_.logPage(), LogEvent::OpenWishPanel);
    VLUIUtils::whenLoggedIn({ this, [this] { make<VLWishListViewController>(feed_.logPage())->showFrom(list_); } });
}
