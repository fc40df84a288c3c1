/*
 * Asks what a product list can be narrowed by, either from a category and a word or from a whole
 * Merchandise. All four filter calls share one assembler, which exists in two forms that differ
 * only in how they read the categories. The provinces come without an assembler.
 */
#include "services/search/filter_service.h"

#include "services/search/merchandise.h"

static Shared<CommonAtt> attributeFrom(const Value &entry)
{
    const auto attribute = recordFrom<CommonAtt>(entry);
    attribute.edit().values = recordsFrom<VLFilterValue>(entry["Values"]);
    return attribute;
}

// The reader is a template argument, so each form is an ordinary function that can be handed to
// asynRead. It serves `categories` alone; the path is read the same way in both.
template <Shared<CommonCategory> (*categoryFrom)(const Value &)>
static VLFilter assembleFilter(const Value &reply)
{
    VLFilter filter;
    filter.categoryPath = recordsFrom<CommonCategory>(reply["category_path"]);
    filter.categories = recordsFrom(reply["categories"], categoryFrom);
    filter.brands = recordsFrom<CommonBrand>(reply["brands"]);
    filter.priceint = recordsFrom<CommonPriceint>(reply["priceint"]);
    filter.att = recordsFrom(reply["att"], attributeFrom);
    filter.checkbox = textsFrom(reply["checkbox"]);
    filter.shop_type = reply["shop_type"].elements();
    return filter;
}

static constexpr auto assembleListFilter = assembleFilter<recordFrom<CommonCategory>>;
static constexpr auto assembleSearchFilter = assembleFilter<searchCategoryFrom>;

void VLFilterService::getCateFilterWithCategoryId(
    const QString &categoryId, const QString &keyword, Action<const VLFilter &> done)
{
    // unlessEmpty keeps an empty text from being sent as a parameter with no value.
    const Params params { { "cid", unlessEmpty(categoryId) }, { "keyword", unlessEmpty(keyword) } };
    asynRead({ "list_filter", params }, done, assembleListFilter);
}

void VLFilterService::getSearchFilterWithKeyword(
    const QString &keyword, const QString &categoryId, Action<const SearchFilter &> done)
{
    const Params params { { "keyword", unlessEmpty(keyword) }, { "cid", unlessEmpty(categoryId) } };
    asynRead({ "list_search_filter", params }, done, assembleSearchFilter);
}

void VLFilterService::listFilterByMerchandise(const Merchandise &merchandise, Action<const SearchFilter &> done)
{
    // This action alone has the shop type last.
    Params params = merchandise.params();
    // The partition must be stable, as the others have to keep their order: "is_new", "shop_type",
    // "is_outlets" becomes "is_new", "is_outlets", "shop_type".
    std::ranges::stable_partition(params, [](const Param &param) { return param.key != "shop_type"; });
    asynRead({ "list_filter", params }, done, assembleSearchFilter);
}

void VLFilterService::listSearchFilterByKeyword(
    const QString &keyword, const Merchandise &merchandise, Action<const SearchFilter &> done)
{
    Params params = Params { { "keyword", keyword } } + merchandise.params();
    // Merchandise gives the size under two spellings; only "page_size" is dropped, and "pagesize"
    // still goes out.
    params.removeIf([](const Param &param) { return param.key == "page_size"; });
    asynRead({ "list_search_filter", params }, done, assembleSearchFilter);
}

void VLFilterService::getProvinceWithActionName(Action<const VLModel &> done)
{
    asynRead({ "get_province" }, done);
}
