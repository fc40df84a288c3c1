/*
 * Assembles the product record in two forms, one for promotion lists and one for a product's own
 * page. Both first read the flat fields, then let addSharedParts() fill the nested parts they have
 * in common through the base type, and last add what only they have.
 */
#include "services/product/product_info.h"

static void addSharedParts(ProductInfoNew &info, const Value &product)
{
    info.publishInfo = recordFrom<PublishInfo>(product["publish_info"]);
    // Lists and dictionaries inside a part aren't text fields, so each is read separately once its
    // record is in place; assigning the record later would discard them.
    info.publishInfo.edit().authorList = textsFrom(product["publish_info"]["author_arr"]);

    info.categoryInfo = recordFrom<CategoryInfo>(product["category_info"]);
    info.categoryInfo.edit().fullCategorys = recordsFrom<FullCategory>(product["category_info"]["full_categorys"]);

    info.stockInfo = recordFrom<StockInfo>(product["stock_info"]);
    info.stockInfo.edit().provincies = dictionaryFrom(product["stock_info"]["provincies"]);

    info.comm_info = recordFrom<CommInfo>(product["comm_info"]);
    info.comm_info.edit().total_review_count = Utilities::checkString(product["comm_info"], "total_review_count");

    info.images = textsFrom(product["images"]);
    info.images_big = textsFrom(product["images_big"]);
    info.stars = recordFrom<CommonStar>(product["stars"]);
}

static Shared<GiftExchangeProductInProductPage> assembleGift(const Value &entry)
{
    const auto gift = recordFrom<GiftExchangeProductInProductPage>(entry);
    gift.edit().stock = dictionaryFrom(entry["stock"]);
    return gift;
}

static Shared<PromoModelV2> assemblePromoModelV2(const Value &entry)
{
    const auto promotion = recordFrom<PromoModelV2>(entry);
    promotion.edit().red = textsFrom(entry["red"]);
    promotion.edit().gift_list = recordsFrom(entry["gift_list"], assembleGift);
    return promotion;
}

Shared<ProductInfoNew> assembleProductInfoNew(const Value &product)
{
    const auto record = recordFrom<ProductInfoNew>(product);
    // A reference into the record, so what is filled in below ends up in the one returned.
    ProductInfoNew &info = record.edit();
    addSharedParts(info, product);
    info.promotionInfo = recordFrom<PromotionInfo>(product["promotion_info"]);
    info.promotionInfo.edit().red = textsFrom(product["promotion_info"]["red"]);
    return record;
}

// Leaves `promotionInfo` unset, and `shopPromo` too: that one lies beside the product in the
// reply, so assembleProductV2() adds it.
Shared<ProductInfoNewV2> assembleProductInfoNewV2(const Value &product)
{
    const auto record = recordFrom<ProductInfoNewV2>(product);
    ProductInfoNewV2 &info = record.edit();
    addSharedParts(info, product);
    info.rangePrice = recordFrom<RangePrice>(product["range_price"]);
    info.promo_models = recordsFrom(product["promo_model"], assemblePromoModelV2);
    info.altInfo = recordFrom<AltBookInfo>(product["alt_book_info"]);
    return record;
}
