/*
 * Asks the server for the outlet channel in three steps: the categories, one category's brands,
 * and one sale's products. Each request is paired with the function that turns its reply into
 * records, and all three go to the same port. The ids link the steps: a `category_id` from the
 * first reply opens the brands, and a brand's three ids fill the `Sale` that opens its products.
 */
#include "services/content/sorvane_service.h"

static constexpr int OutletPort = 8283;

static VLSorvaneCategories assembleOutletCategories(const Value &reply)
{
    VLSorvaneCategories list;
    list.categories = recordsFrom<VLSorvaneCategorieInfo>(reply["categories"]);
    return list;
}

static VLSorvaneBrand assembleOutletBrands(const Value &reply)
{
    VLSorvaneBrand list;
    list.brands = recordsFrom<VLSorvaneBrandInfo>(reply["brands"]);
    list.pageInfo = recordFrom<CommonPageInfo>(reply["pageinfo"]);
    return list;
}

static VLSorvaneProduct assembleOutletProducts(const Value &reply)
{
    VLSorvaneProduct list;
    list.title = reply["title"].text();
    list.products = recordsFrom<VLSorvaneProductInfo>(reply["products"]);
    list.pageInfo = recordFrom<CommonPageInfo>(reply["pageinfo"]);
    return list;
}

void VLSorvaneService::getSorvaneCategories(Action<const VLSorvaneCategories &> done)
{
    asynRead({ .action = "get_outlets_categories", .port = OutletPort }, done, assembleOutletCategories);
}

void VLSorvaneService::getSorvaneBrands(
    const QString &categoryId, const QString &page, const QString &pageSize, Action<const VLSorvaneBrand &> done)
{
    // Stops on null as well as on "". A null id would be left out of the request, which would then
    // ask for brands without naming a category.
    if (categoryId.isEmpty())
        return;
    const Params params { { "category_id", categoryId }, { "page", page }, { "page_size", pageSize } };
    asynRead({ .action = "get_outlets_brands", .params = params, .port = OutletPort }, done, assembleOutletBrands);
}

void VLSorvaneService::getSorvaneproducts(const Sale &sale, const QString &imgSize, const QString &page,
    const QString &pageSize, Action<const VLSorvaneProduct &> done)
{
    // Only the shop is required. The other two ids are null unless the caller sets them, and then
    // they are left out of the request.
    if (sale.shopId.isEmpty())
        return;
    const Params params { { "shop_id", sale.shopId }, { "active_id", sale.activeId }, { "brand_id", sale.brandId },
        { "img_size", imgSize }, { "page", page }, { "page_size", pageSize } };
    asynRead({ .action = "get_outlets_products", .params = params, .port = OutletPort }, done, assembleOutletProducts);
}
