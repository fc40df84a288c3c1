/*
 * Reads a category by its aliases, then lets a non-empty "ID" replace the id.
 */
#include "services/search/common_category.h"

Shared<CommonCategory> searchCategoryFrom(const Value &entry)
{
    const auto category = recordFrom<CommonCategory>(entry);
    if (const QString id = entry["ID"].text(); !id.isEmpty())
        category.edit().vl_id = id;
    return category;
}
