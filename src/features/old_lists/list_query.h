#pragma once

#include "services/search/merchandise.h"

// Whose goods a list shows.
enum class ShopType { All = 0, Own = 1, Merchants = 2 };

QString shopTypeName(ShopType type); // Null for another number.

// One value of one attribute.
struct AttIDObj {
    QString attSuperID;
    QString attID;
};

// By what an older list is narrowed. Empty texts aren't sent; the filter panel says "0" for "none".
struct FilterChoices {
    QString brandid = {};
    QString lowp = {};
    QString highp = {};
    ShopType shop_type = ShopType::All;
    QList<AttIDObj> aryAttIDObj = {};
    bool is_promo = false;
    bool is_stock = false;
    bool is_bestsell = false;
    bool is_new = false;
    bool is_out = false;
};

// All that an older list asks for, but the page.
struct ParamObj {
    Merchandise generateParams(int page) const;

    QString cid;
    QString strSortType = "sales_1";
    FilterChoices choices = {};
};
