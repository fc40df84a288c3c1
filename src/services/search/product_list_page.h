#pragma once

#include "core/request/model.h"
#include "core/request/page_info.h"
#include "services/product/common_product.h"
#include "services/search/common_category.h"

// What a page of a search and a page of a category have in common.
struct ProductListPage : VLModel {
    QString is_filter; // Whether the server offers filters.

    Shared<CommonPageInfo> pageInfo;
    Records<CommonProduct> products;
    Records<CommonProduct> cms_products; // Placed by the shop's editors.
    Shared<CommonCurrentCat> currentCat;
    Records<CommonParrentCat> parrentCat; // The nearest is the last.
    Records<CommonCategory> categories;
    Records<VLbrands> brands;
    Records<VLkey> category_hot_keywords;
    QStringList sort_types;
};

// All but `categories`, which the two read differently.
void fillProductListPage(ProductListPage &page, const Value &reply);
