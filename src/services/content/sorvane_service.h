#pragma once

#include "core/request/old_service.h"
#include "core/request/page_info.h"

struct VLSorvaneProductInfo {
    TEXT_FIELDS(vl_id, name, price, original_price, stock, img_url, discount)
};

// One page of a sale's products.
struct VLSorvaneProduct : VLModel {
    QString title;
    Records<VLSorvaneProductInfo> products;
    Shared<CommonPageInfo> pageInfo;
};

// A brand's sale. Its three ids lead to its products.
struct VLSorvaneBrandInfo {
    TEXT_FIELDS(is_display, brand_id, shop_id, active_id, img_url, img_alt)
};

// One page of a category's brands.
struct VLSorvaneBrand : VLModel {
    Records<VLSorvaneBrandInfo> brands;
    Shared<CommonPageInfo> pageInfo;
};

struct VLSorvaneCategorieInfo {
    TEXT_FIELDS(category_id, title)
};

struct VLSorvaneCategories : VLModel {
    Records<VLSorvaneCategorieInfo> categories;
};

// The outlet channel: brands' sales at a discount. Null texts aren't sent.
class VLSorvaneService : public VLOldService {
public:
    struct Sale {
        QString shopId;
        QString activeId = {};
        QString brandId = {};
    };

    void getSorvaneCategories(Action<const VLSorvaneCategories &> done);

    // Without a category or a shop nothing is sent, and nothing is heard.
    void getSorvaneBrands(
        const QString &categoryId, const QString &page, const QString &pageSize, Action<const VLSorvaneBrand &> done);
    void getSorvaneproducts(const Sale &sale, const QString &imgSize, const QString &page, const QString &pageSize,
        Action<const VLSorvaneProduct &> done);
};
