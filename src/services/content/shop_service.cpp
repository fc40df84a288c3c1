#include "services/content/shop_service.h"

#include "core/request/identity.h"

static constexpr int ShopHomePort = 8286;
static constexpr int ShowTypePort = 9091;

static Shared<Storeproduct> storeProductFrom(const Value &entry)
{
    const auto product = recordFrom<Storeproduct>(entry);
    if (entry["range_price"].count() > 0)
        product.edit().rangePrice = recordFrom<RangePrice>(entry["range_price"]);
    return product;
}

// What is no category ends the list.
static Records<Storecategorite> storeCategoriesFrom(const Value &list)
{
    Records<Storecategorite> categories;
    for (const Value &entry : list.elements()) {
        const auto category = recordFrom<Storecategorite>(entry);
        if (!category)
            break;
        category.edit().sub_cats = recordsFrom<StoreSubcats>(entry["sub_cat"]);
        categories.append(category);
    }
    return categories;
}

static VLShopstore assembleShopHome(const Value &reply)
{
    VLShopstore shop = *recordFrom<VLShopstore>(reply);
    shop.compage = recordFrom<CommonPageInfo>(reply["page"]);
    shop.categories = storeCategoriesFrom(reply["categories"]);
    shop.coupon = recordFrom<StoreCoupon>(reply["coupon"]);
    shop.coupon.edit().coupon_list = recordsFrom<Couponlist>(reply["coupon"]["coupon_list"]);
    shop.products = recordsFrom(reply["products"], storeProductFrom);
    shop.shop_info = dictionaryFrom(reply["shop_info"]);
    return shop;
}

static VLSearchstore assembleShopSearch(const Value &reply)
{
    VLSearchstore page;
    page.compage = recordFrom<CommonPageInfo>(reply["page"]);
    page.products = recordsFrom(reply["products"], storeProductFrom);
    page.current_category = dictionaryFrom(reply["current_category"]);
    return page;
}

QString VLShopService::getShopHTML(const QString &shopId)
{
    if (shopId.isEmpty())
        return "";
    const qint64 timestamp = Client::timestamp();
    const QString permanentId = Client::permanentId();
    const Params params { { "shop_id", shopId }, { "user_client", Client::kind() },
        { "client_version", Client::version() }, { "udid", Utilities::vlUniqueIdentifier() },
        { "time_code", Client::timeCode("", timestamp) }, { "timestamp", timestamp }, { "union_id", Client::channel() },
        { "permanent_id", permanentId.size() > 1 ? permanentId : QString() } };
    return Client::prefix(Prefix::Shop) + '?' + formBody(params);
}

void VLShopService::getShopShowtype(const QString &shopId, int type, Action<const ShopShowType &> done)
{
    if (shopId.isEmpty())
        return;
    const Params params { { "shop_id", shopId }, { "type", type } };
    asynRead({ .action = "get_mixshop_show_type", .params = params, .port = ShowTypePort }, done);
}

void VLShopService::getShopHome(const QString &shopId, Action<const VLShopstore &> done)
{
    if (shopId.isEmpty())
        return;
    const Params params { { "shop_id", shopId }, { "img_size", "h" } };
    asynRead({ .action = "shop_main", .params = params, .port = ShopHomePort }, done, assembleShopHome);
}

void VLShopService::getShopProfile(const QString &shopId, Action<const VLShopstore &> done)
{
    if (!shopId.isEmpty())
        asynRead({ "shop_main", { { "shop_id", shopId } } }, done, assembleShopHome);
}

void VLShopService::getShopScroll(const QString &shopId, Action<const VLModel &> done)
{
    if (!shopId.isEmpty())
        asynRead({ "shop_scroll", { { "shop_id", shopId } } }, done);
}

void VLShopService::searchInShop(
    const QString &shopId, int pageNo, int pageSize, const ShopQuery &query, Action<const VLSearchstore &> done)
{
    if (shopId.isEmpty())
        return;
    const Params params { { "shop_id", shopId }, { "page_no", pageNo }, { "page_size", pageSize },
        { "category_id", query.categoryID }, { "keyword", query.keyword }, { "sort_type", query.sortType } };
    asynRead({ "shop_search", params }, done, assembleShopSearch);
}
