#pragma once

#include "core/support/money.h"
#include "services/trade/cart_info.h"

#include <QMap>

// One row of a cart that is laid out as a table. It holds exactly one of the three records.
struct CartRow {
    enum CellType { Opening = 0, Following = 1, Plain = 3 }; // The row of a gift "follows" once the gift is chosen.

    Shared<CommonProduct> product;
    Shared<PromotionType> gift;
    Shared<PromoCollectV2> promotion;

    CellType cellType = Opening;
    double cellHeight = 0;
    int cellColor = 0; // 0 or 1, changing from group to group.
};

struct CartShopRows {
    Value shop_info;
    QList<CartRow> products;
};

// The cart in its second form: rows by shop, also for what can't be ticked.
struct CartV2 : VLModel {
    struct Checkable {
        QString count;
        Money price; // The member price for that count.
    };

    TEXT_FIELDS(total_product_count, total_product_price, change_num, statusCode, inew_cart_id, yb_order)

    RecordDict<CartShopRows> cartInfoDict;
    Records<PromoCollectV2> promotion;
    QMap<QString, QStringList> cartRelationDict; // Product ids by shop: all …
    QMap<QString, QStringList> checkableDict; // … and those that can be ticked.
    QMap<QString, Checkable> checkableProDict;
    QStringList zudaProductArray;

    qint64 checkableCount = 0;
    Money checkableTotalPrice;
};

CartV2 assembleCartV2(const Value &reply);
