/*
 * Builds products with their nested stars and price range, and packs an advert's identity into a
 * dictionary from which generateFromExtraInfo() restores those four fields alone.
 */
#include "services/product/common_product.h"

Value CommonProduct::extraInfo() const
{
    // Tests for null, not for empty: an empty text still counts as present. `is_ads` isn't tested,
    // only passed on.
    if (ad_id.isNull() || callback_url.isNull() || vl_id.isNull())
        return {};
    return Value::dictionary(
        { { "is_ads", is_ads }, { "product_id", vl_id }, { "ad_id", ad_id }, { "callback_url", callback_url } });
}

CommonProduct CommonProduct::generateFromExtraInfo(const Value &info)
{
    CommonProduct product;
    product.vl_id = info["product_id"].text();
    product.ad_id = info["ad_id"].text();
    product.callback_url = info["callback_url"].text();
    product.is_ads = info["is_ads"].flag();
    return product;
}

Shared<CommonProduct> productFrom(const Value &entry)
{
    const auto product = recordFrom<CommonProduct>(entry);
    product.edit().stars = recordFrom<CommonStar>(entry["stars"]);
    product.edit().rangePrice = recordFrom<RangePrice>(entry["range_price"]);
    return product;
}

Records<CommonProduct> productsFrom(const Value &list)
{
    return recordsFrom(list, productFrom);
}
