#pragma once

#include "services/trade/cart_info.h"

// The rules for one line of the cart, which both of its forms follow.
namespace CartProduct {

Shared<CommonProduct> from(const Value &entry); // With variant texts, gifts and `real_price`. None without an id.
qint64 countOf(const QString &text); // Capped, so that no reply and no entry can make a sum overflow.

bool isCheckable(const CommonProduct &product);
bool paysPhonePrice(const CommonProduct &product);
bool isOfPartner(const CommonProduct &product);
bool isCollected(const CommonProduct &product, const RecordDict<PromoCollectV2> &promotions);
bool bringsSomethingAlong(const CommonProduct &product);
Shared<PromotionType> choiceOf(const CommonProduct &product);
Money sumOf(const CommonProduct &product); // Of all its pieces, with the trade-up that the customer has chosen.

}
