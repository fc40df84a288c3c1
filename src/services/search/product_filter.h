#pragma once

#include "core/request/record.h"
#include "core/request/service_call.h"

#include <QMap>

#include <optional>

enum class SortType {
    Default = 0,
    MostSold = 1,
    LeastSold = 2,
    BestRated = 3,
    Newest = 4,
    Oldest = 5,
    Dearest = 6,
    Cheapest = 7,
    NewArrivals = 8, // The server knows no difference from Newest.
};

// A category on the way from the top of the tree to a list.
struct VLCategoryPathModel {
    TEXT_FIELDS(name, catPath, catId, classCode, guanId, count, catePathId)
    static constexpr Alias aliases[] = { { "Name", "name" }, { "CatPath", "catPath" }, { "CatID", "catId" },
        { "ClassCode", "classCode" }, { "guan_id", "guanId" }, { "Count", "count" }, { "ID", "catePathId" } };
};

// What the customer has chosen for a product list. A null text isn't sent, an empty one is.
// A plain value: the filter panel edits a copy, and assigns it back when the customer confirms.
struct VLProductFilter {
    struct Brand {
        QString brandId;
        QString name;
    };
    struct Attribute {
        QString attId;
        QString attValueId;
        QString attName = {};
        QString attValueName = {};
    };
    // Where the latest reply lay, and the first one. Never sent.
    struct Categories {
        Shared<VLCategoryPathModel> current, parent, oricurrent, oriparent;
    };

    QString keyWord;
    QString categoryId;
    QString categoryName;
    QString originalCategoryId; // With which the list was opened.
    QString originalCategoryName;
    Categories categories;

    std::optional<SortType> sortType;
    std::optional<Brand> brand;
    QMap<QString, Attribute> attributeDict; // By attId: one value of each.
    QString lowestPrice; // Both as typed.
    QString highestPrice; // "∞" is no bound.
    QString shopType; // "1": the shop itself, "2": merchants.
    QString cityId; // The province to deliver to.
    QString isPromo, isStock, isOutlets, isVeloraSale, preSale; // "1" or "0".

    QString sortTypeStr() const; // Null without a known sort type.
    QString getShopTypeString() const; // Spare.

    Params searchParams() const;
    Params categoryParams() const; // Without word and shop type, and with an upper price only beside a lower one.
};
