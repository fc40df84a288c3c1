#pragma once

#include "core/request/record.h"

// A category to which a list can be narrowed.
struct CommonCategory {
    TEXT_FIELDS(vl_id, Name, Count, CountEx, Weight, Guan, Priority, CatID, CatPath, ClassCode)
    static constexpr Alias aliases[]
        = { { "category_id", "vl_id" }, { "catid", "vl_id" }, { "catname", "Name" }, { "cnt", "Count" } };

    int level = 0; // Depth in the tree; set by the screens.
};

// The category in which a list lies, and one of those above it.
struct CommonCurrentCat {
    TEXT_FIELDS(vl_id, Name, category_id, ClassName, ClassCode, Guan, guan_id, CatID, CatPath)
};
using CommonParrentCat = CommonCurrentCat;

struct VLbrands {
    TEXT_FIELDS(vl_id, Name, Count, Priority)
    static constexpr Alias aliases[] = { { "category_id", "vl_id" } };
};

// A word that is often searched for in a category.
struct VLkey {
    TEXT_FIELDS(keywords, count)
};

// For the categories of a search, where "ID" counts wherever it stands, and "category_id" only without it.
Shared<CommonCategory> searchCategoryFrom(const Value &entry);
