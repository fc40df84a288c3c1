/*
 * Lists products page by page and opens the one tapped. The type given at construction decides
 * whether the id is looked up as a category's or as a coupon's.
 */
#include "features/club/offers/yb_product_list_controller.h"

#include "features/club/club_parts.h"

YBProductListController::YBProductListController(Type type, const QString &id)
    : type_(type)
    , id_(id)
    , list_(make<List>(Action<const ProductInfoNewV2 &>(
          this, [](const ProductInfoNewV2 &product) { Club::openProduct(product.product_id); })))
{
    setTitle("元宝商品");
}

void YBProductListController::viewDidLoad()
{
    list_->fill(view(), loader_);
    loader_.setUp({ .toast = LoaderOptions::Toast::Always });
    loader_.load();
}

void YBProductListController::getProducts(int page)
{
    const auto done = loader_.expect(this, &YBProductListController::listDataDidLoad);
    // Only the category request takes a page size. Both answer with the same kind of reply, so one
    // handler serves them.
    if (type_ == Type::Category)
        service_.getYBProductListByCID(id_, page, Club::PageSize, done);
    else
        service_.getYBProductListByApplyID(id_, page, done);
}

void YBProductListController::listDataDidLoad(const VLYuanbaoProductList &reply)
{
    list_->showPage(loader_, reply.productList, reply.page_count);
}
