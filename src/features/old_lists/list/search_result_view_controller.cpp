/*
 * Turns the base list into a keyword search: products and filter are both asked for with the same
 * fixed words. An answer goes through searchDidLoad, which keeps its related categories and then
 * hands the page to the base, and headerWords offers those categories as links to ordinary product
 * lists.
 */
#include "features/old_lists/list/search_result_view_controller.h"

SearchResultViewController::SearchResultViewController(const QString &words)
    : ProductListViewController({ words, { .cid = "0", .strSortType = "default_0" } })
    , words_(words)
{
}

void SearchResultViewController::askForProducts(const Merchandise &merchandise, Loader &loader)
{
    searchService_.allNewSearchByKeyword(
        words_, merchandise, loader.expect(this, &SearchResultViewController::searchDidLoad));
}

void SearchResultViewController::askForFilter(
    VLFilterService &service, const Merchandise &merchandise, Action<const VLFilter &> done)
{
    service.listSearchFilterByKeyword(words_, merchandise, std::move(done));
}

void SearchResultViewController::searchDidLoad(const VLSearch &page)
{
    // An answer without related categories leaves the earlier ones in place.
    if (!page.search_relate_categories.isEmpty())
        relatedCategories_ = page.search_relate_categories;
    pageDidLoad(page);
}

OldListHeader::Words SearchResultViewController::headerWords()
{
    QStringList names;
    for (const auto &category : relatedCategories_)
        names.append(category->Name);
    // The lambda holds its own copy of the records, so an index still fits the names given with it
    // after a later answer has replaced relatedCategories_.
    const auto open = [this, categories = relatedCategories_](int index) {
        push(make<ProductListViewController>(Opening { categories[index]->Name, { categories[index]->vl_id } }));
    };
    return { "相关分类", names, { this, open } };
}
