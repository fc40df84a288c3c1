#include "features/lists/list_favorites.h"

#include "base/notices.h"
#include "core/logs/user_operate_log.h"
#include "core/support/data.h"
#include "features/lists/product_feed.h"
#include "features/lists/wish_list_view_controller.h"
#include "kit/overlays/toast.h"
#include "kit/products/product_item_view.h"
#include "shell/loading/lapsed_login.h"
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
    if (!VLFunction::checkStringValid(productId) || feed_.loader().isLoading() || sending_.isBusy())
        return;
    const auto didAnswer = [=, this](const VLModel &reply) { favorDidChange(productId, favored, reply); };
    const auto done = sending_.begin<VLModel>(list_.view(), Waiting::caption("请稍候..."), { this, didAnswer });
    if (favored)
        service_.addWishlist(productId, done);
    else
        service_.deleteWishlist(productId, done);
}

void ListFavorites::favorDidChange(const QString &productId, bool favored, const VLModel &reply)
{
    UserOperateLog::addUserOperate(feed_.logPage(), favored ? LogEvent::FavorInList : LogEvent::UnfavorInList);
    if (logInAgainAfter(reply, list_.view(), { this, [=, this] { setFavored(productId, favored); } }))
        return;
    if (reply.hasError)
        return VLToast::showToast(favored ? "添加收藏失败" : "取消收藏失败");
    VLToast::showToast(favored ? "加入收藏成功" : "取消收藏成功");
    notify(favorFinishedNotice, Value::list({ productId, favored ? "1" : "0" }));
}

void ListFavorites::showPanel()
{
    UserOperateLog::addUserOperate(feed_.logPage(), LogEvent::OpenWishPanel);
    VLUIUtils::whenLoggedIn({ this, [this] { make<VLWishListViewController>(feed_.logPage())->showFrom(list_); } });
}
