/*
 * Writes a category or a brand, with its count of products, as an entry of a list; several keys
 * repeat the same value, so a change to one usually concerns its twins, such as "Count" and
 * "CountEx".
 */
#include "sampleshop/shapes/products/category.h"

#include "sampleshop/json.h"

namespace sampleshop {

Json categoryShape(const Category &category, qsizetype count)
{
    return {
        { "ID", idText(category.id) },
        { "Name", category.name },
        { "category_id", idText(category.id) },
        { "ClassName", category.name },
        { "Count", count },
        { "CountEx", count },
        { "Weight", count },
        { "CatID", idText(category.id) },
        { "CatPath", category.path },
        { "ClassCode", category.path },
        { "guan_id", idText(category.top().id) },
    };
}

Json brandShape(const Brand &brand, qsizetype count)
{
    return { { "ID", idText(brand.id) }, { "Name", brand.name }, { "Count", count }, { "Priority", count } };
}

}
