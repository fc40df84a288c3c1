#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/paging.h"
#include "sampleshop/shapes/products/product.h"
#include "sampleshop/state/world.h"

// The wish list. It holds products: a variant stands for its product. Adding and deleting may be repeated, because
// the client's heart flips without waiting for the reply.

namespace sampleshop {

static Reply listWishlist(World &world, const Call &call)
{
    const Viewer viewer(world, call);
    const QList<Wish> &wishes = world.customer(call).wishes;
    const Paging paging(wishes.size(), call.number("page"), call.number("pagesize"));
    const auto shape = [&](const Wish &wish) {
        const Item item = catalogue().item(wish.product);
        Json product = productShape(viewer, item);
        product["stock_quantity"] = int(world.stock(item) > 0); // A state, not a count: 2 would be "in some regions".
        return product;
    };
    return Reply::ok({ { "pageinfo", paging.shapeB() }, { "list", listOf(paging.of(wishes), shape) } });
}

static Reply addWishlist(World &world, const Call &call)
{
    const auto item = catalogue().findItem(call.id("product_id"));
    if (!item)
        return Reply::refuse("该商品不存在或已下架");
    world.customer(call).addWish(item->product->id, world.now());
    return Reply::ok();
}

static Reply deleteWishlist(World &world, const Call &call)
{
    if (const auto item = catalogue().findItem(call.id("product_id")))
        world.customer(call).wishes.removeIf([&](const Wish &wish) { return wish.product == item->product->id; });
    return Reply::ok();
}

static const Area wishes {
    { "list_wishlist", Method::Get, { optional("page", Kind::Number), optional("pagesize", Kind::Number) },
        Login::Needed, listWishlist },
    { "add_wishlist", Method::Get, { required("product_id", Kind::Id) }, Login::Needed, addWishlist },
    { "delete_wishlist", Method::Get, { required("product_id", Kind::Id) }, Login::Needed, deleteWishlist },
};

}
