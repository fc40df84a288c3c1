/*
 * Builds the cart lines and packages of a settlement, with one converter per entry that also fills
 * the nested lists.
 */
#include "services/trade/settlement_items.h"

static Shared<CartItem> cartItemFrom(const Value &entry)
{
    const auto item = recordOrBlank<CartItem>(entry);
    item.edit().promo_model = entry["promo_model"].elements();
    return item;
}

static Shared<PartOrderItem> packageFrom(const Value &entry)
{
    const auto shared = recordOrBlank<PartOrderItem>(entry);
    // The key "colletion_promo_info" is spelled as the server spells it, unlike the field it
    // fills. Correcting it would look up a different key and lose the promotions.
    PartOrderItem &package = shared.edit();
    package.orderPartCartItems = recordsFrom(entry["order_part_cart_items"], recordOrBlank<OrderPartCartItem>);
    package.collectionDeductInfo = recordsFrom(entry["collection_deduct_info"], recordOrBlank<CollectionDeductinfo>);
    package.collectionPromoInfo = recordsFrom(entry["colletion_promo_info"], recordOrBlank<CollectionPromoInfo>);
    return shared;
}

Records<CartItem> assembleCartItemsArray(const Value &list)
{
    return recordsFrom(list, cartItemFrom);
}

Records<PartOrderItem> assemblePartOrderItemsArray(const Value &list)
{
    return recordsFrom(list, packageFrom);
}
