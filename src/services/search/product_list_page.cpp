/*
 * Reads the shared parts of a list reply into the caller's page, replacing what these fields held.
 */
#include "services/search/product_list_page.h"

void fillProductListPage(ProductListPage &page, const Value &reply)
{
    page.is_filter = Utilities::checkString(reply, "is_filter");
    // Here the paging lies under "page", whereas the review replies have it under "pageinfo".
    page.pageInfo = recordFrom<CommonPageInfo>(reply["page"]);
    page.products = productsFrom(reply["products"]);
    page.cms_products = productsFrom(reply["cms_products"]);
    page.currentCat = recordFrom<CommonCurrentCat>(reply["current_cat"]);
    page.parrentCat = recordsFrom<CommonParrentCat>(reply["parrent_cat"]);
    page.brands = recordsFrom<VLbrands>(reply["brands"]);
    page.category_hot_keywords = recordsFrom<VLkey>(reply["category_hot_keywords"]);
    page.sort_types = textsFrom(reply["sort_type"]);
}
