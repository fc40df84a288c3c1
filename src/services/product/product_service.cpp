/*
 * Requests a product's page and what goes with it, such as description, delivery times, merchant
 * ratings and related products, and shapes the replies into models. Each public method sends one
 * action through asynRead(), mostly with an assembler that picks the parts out of the reply. The
 * largest, assembleProductV2(), leaves the product itself to assembleProductInfoNewV2() and joins
 * the remaining parts to it. Calls don't depend on one another.
 */
#include "services/product/product_service.h"

// For records whose only nested part is `stars`; a record with others needs its own assembler.
template <class Record>
static Shared<Record> assembleWithStars(const Value &entry)
{
    const auto record = recordFrom<Record>(entry);
    record.edit().stars = recordFrom<CommonStar>(entry["stars"]);
    return record;
}

// The plain lists hold the values of each attribute, the two "_array" entries which values go
// together, and "product" the variants themselves.
static Shared<ProductAttr> assembleProductAttr(const Value &variants)
{
    const auto record = recordFrom<ProductAttr>(variants);
    ProductAttr &attributes = record.edit();
    attributes.product = recordsFrom<ProductAttrProduct>(variants["product"]);
    attributes.mainproduct = dictionaryFrom(variants["mainproduct"]);
    attributes.attr1 = textsFrom(variants["attr1"]);
    attributes.attr2 = textsFrom(variants["attr2"]);
    attributes.attr1_array = listsFrom(variants["attr1_array"]);
    attributes.attr2_array = listsFrom(variants["attr2_array"]);
    return record;
}

static ProductV2 assembleProductV2(const Value &reply)
{
    ProductV2 page;
    page.productInfoNew = assembleProductInfoNewV2(reply["product_info_new"]);
    // Comes after the line above, which replaces the whole product record and would drop a
    // promotion set earlier.
    page.productInfoNew.edit().shopPromo = recordFrom<ShopPromoV2>(reply["shop_promo"]);
    page.shopInfo = recordFrom<ShopInfo>(reply["shop_info"]);
    page.productDesc = recordFrom<ProductDesc>(reply["product_desc"]);
    page.productAttr = assembleProductAttr(reply["product_attr"]);
    page.alsoBuys = recordsFrom<AlsoBuysV2>(reply["also_buys"]);
    // These entries carry stars, which AlsoBuysV2 has no field for, hence the different reading.
    page.alsoViews = recordsFrom(reply["also_views"], assembleWithStars<AlsoBuys>);
    page.ybuyInfo = recordFrom<ZuvidevInfo>(reply["yb_buy_info"]);
    return page;
}

static ProductContenthtml assembleContenthtml(const Value &reply)
{
    ProductContenthtml description;
    description.html = Utilities::checkString(reply, "html");
    return description;
}

static SendProductTime assembleSendProductTime(const Value &reply)
{
    SendProductTime delivery;
    delivery.arriverInfos = recordsFrom<ArriveInfo>(reply["arriver_info"]);
    delivery.stock_info = Utilities::checkString(reply, "stock_info");
    return delivery;
}

static ShopDSR assembleShopDSR(const Value &reply)
{
    // The ratings are themselves the model, so the record is copied out of its shared holder to be
    // returned by value.
    return *recordFrom<ShopDSR>(reply["dsrdata"]);
}

static buytogetherProduct assembleBuytogether(const Value &reply)
{
    buytogetherProduct together;
    together.togetherList = recordsFrom(reply["products"], assembleWithStars<buytoProductList>);
    return together;
}

static CustomBangList assembleCustomBangList(const Value &reply)
{
    CustomBangList ranks;
    ranks.list = reply["list"];
    return ranks;
}

static ProductRecommendList assembleProductRecommendList(const Value &reply)
{
    ProductRecommendList recommended;
    recommended.productList = recordsFrom<ProductRecommend>(reply["data"]);
    return recommended;
}

void VLProductService::getProductV2(const QString &productId, const QString &expand, Action<const ProductV2 &> done)
{
    // Without a product, `expand` is made null as well. Only a null id does this; with an empty
    // one `expand` is still passed on.
    const Params params { { "pid", productId }, { "expand", productId.isNull() ? QString() : expand },
        { "img_size", "b" } };
    asynRead({ "get_product", params }, done, assembleProductV2);
}

void VLProductService::getProductContenthtml(
    const QString &productId, const QString &categoryPath, Action<const ProductContenthtml &> done)
{
    const Params params { { "pid", productId }, { "category_path", categoryPath } };
    asynRead({ "get_product_contenthtml", params }, done, assembleContenthtml);
}

void VLProductService::getSendTime(
    const QString &productId, const QString &cityId, const QString &presale, Action<const SendProductTime &> done)
{
    const Params params { { "pid", productId }, { "city_id", cityId }, { "is_presale", presale } };
    asynRead({ "get_send_time", params }, done, assembleSendProductTime);
}

void VLProductService::getShopDSR(const QString &shopId, Action<const ShopDSR &> done)
{
    asynRead({ "get_shop_dsr", { { "shop_id", unlessEmpty(shopId) } } }, done, assembleShopDSR);
}

void VLProductService::getList_buytogether(const QString &productId, Action<const buytogetherProduct &> done)
{
    // An empty or null id sends no parameters at all, not even the image size.
    const Params params = productId.isEmpty() ? Params() : Params { { "pid", productId }, { "img_size", "b" } };
    asynRead({ "list_buytogether", params }, done, assembleBuytogether);
}

void VLProductService::getBangList(
    const QString &categoryPath, const QString &timeRegion, Action<const CustomBangList &> done)
{
    // Shares its action with VLBangService::listBestsell(), but selects by category and period and
    // gives no page. The list is handed over raw rather than as rank entries.
    const Params params { { "catPath", unlessEmpty(categoryPath) }, { "time_region", unlessEmpty(timeRegion) },
        { "img_size", "b" } };
    asynRead({ "list_bastsell", params }, done, assembleCustomBangList);
}

void VLProductService::getProductRecommend(Action<const ProductRecommend &> done)
{
    // Needs no assembler, as ProductRecommend is a model with flat text fields only.
    asynRead({ "pop_div", { Param("img_size", "h") } }, done);
}

void VLProductService::GetListProductRecommend(int page, int pageSize, Action<const ProductRecommendList &> done)
{
    // The page goes under "page_no" here, not "page" as in the rank lists.
    const Params params { { "page_no", page }, { "page_size", pageSize }, { "img_size", "h" } };
    asynRead({ "list_homepage_recommendation", params }, done, assembleProductRecommendList);
}
