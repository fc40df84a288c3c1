#pragma once

#include "services/account/wishlist_service.h"
#include "shell/loading/customer_watch.h"
#include "shell/loading/sending.h"

class ProductFeed;
class ProductItemView;
namespace ui {
class ViewController;
}

// The hearts on a product list's tiles, and its panel of favourites. Both ask a guest to log in first.
class ListFavorites : public Object {
public:
    ListFavorites(ui::ViewController &list, ProductFeed &feed); // The list owns this and the feed.

    void toggle(const ProductItemView &tile);
    void showPanel();

private:
    void putOutHearts();
    void setFavored(const QString &productId, bool favored);
    void followWishList(const QString &productId);

    ui::ViewController &list_;
    ProductFeed &feed_;
    VLWishlistService service_;
    Sending sending_ { this };
    CustomerWatch customerWatch_;
};
