#pragma once

#include "core/request/old_service.h"
#include "services/search/common_category.h"

struct Merchandise;

struct VLFilterValue {
    TEXT_FIELDS(vl_id, Name, Count, Priority)
};
using CommonBrand = VLFilterValue;

// An attribute, such as the fabric, with the values that occur in a list.
struct CommonAtt {
    TEXT_FIELDS(vl_id, Name, Category, Priority)

    Records<VLFilterValue> values;
};

// A band of prices.
struct CommonPriceint {
    TEXT_FIELDS(Min, Max, Count)
};

struct VLFilter : VLModel {
    Records<CommonCategory> categoryPath; // From the top down to the list's own category.
    Records<CommonCategory> categories; // Those below it.
    Records<CommonBrand> brands;
    Records<CommonPriceint> priceint;
    Records<CommonAtt> att;
    QStringList checkbox; // The keys of the switches on offer, such as "is_promo".
    QList<Value> shop_type;
};
using SearchFilter = VLFilter;

// What a product list can be narrowed by.
class VLFilterService : public VLOldService {
public:
    // Either text may be empty.
    void getCateFilterWithCategoryId(const QString &categoryId, const QString &keyword, Action<const VLFilter &> done);
    void getSearchFilterWithKeyword(
        const QString &keyword, const QString &categoryId, Action<const SearchFilter &> done);

    void listFilterByMerchandise(const Merchandise &merchandise, Action<const SearchFilter &> done);
    void listSearchFilterByKeyword(
        const QString &keyword, const Merchandise &merchandise, Action<const SearchFilter &> done);

    void getProvinceWithActionName(Action<const VLModel &> done); // They come in `arrayOriginalData`.
};
