/*
 * Lists, extends and shortens the customer's wishlist, and takes e-books out of a fetched page
 * while keeping their ids.
 */
#include "services/account/wishlist_service.h"

static VLWishlist assembleWishlist(const Value &reply)
{
    VLWishlist wishes;
    wishes.pageInfo = recordFrom<CommonPageInfo>(reply["pageinfo"]);
    wishes.list = recordsFrom<CommonProduct>(reply["list"]);
    // The ids must be gathered before removeIf(): ten products with two e-books among them give
    // ten ids but a list of eight. A page can thus show fewer products than pagesize without being
    // the last.
    for (const auto &product : std::as_const(wishes.list))
        wishes.productIds.append(product->vl_id);
    wishes.list.removeIf([](const auto &product) { return integerOf(product->is_ebook) == 1; });
    return wishes;
}

void VLWishlistService::listWishlist(int page, int pagesize, Action<const VLWishlist &> done)
{
    const Params params { { "page", page }, { "pagesize", pagesize }, { "img_size", "b" } };
    asynRead({ "list_wishlist", params }, done, assembleWishlist);
}

void VLWishlistService::addWishlist(const QString &productId, Action<const VLModel &> done)
{
    asynGet({ "add_wishlist", { { "product_id", productId } } }, done);
}

void VLWishlistService::deleteWishlist(const QString &productId, Action<const VLModel &> done)
{
    asynGet({ "delete_wishlist", { { "product_id", productId } } }, done);
}
