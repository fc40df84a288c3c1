/*
 * Turns links into descriptions of a product list: everything, a search, a category or the new
 * arrivals. The scheme picks the kind and the link's properties fill in the words and ids.
 */
#include "features/shops/shop_listing.h"

#include "base/text.h"
#include "core/support/data.h"
#include "core/support/links.h"

using VLFunction::getProperty;

// A word that can't be unescaped, such as "100%", wasn't escaped.
static QString plainProperty(const char *key, const QString &link)
{
    const QString written = getProperty(key, link);
    const QString plain = unescape(written);
    return plain.isEmpty() ? written : plain;
}

// When a link has both, "cate_id" wins over "cid".
static QString categoryIdIn(const QString &link)
{
    const QString id = getProperty("cate_id", link);
    return id.isEmpty() ? getProperty("cid", link) : id;
}

ShopListing ShopListing::all()
{
    return { .title = "全部商品" };
}

ShopListing ShopListing::search(const QString &keyword)
{
    return { .title = keyword.isEmpty() ? "店内搜索" : keyword, .keyword = keyword };
}

ShopListing ShopListing::category(const QString &id, const QString &name)
{
    return { .title = name, .categoryId = id };
}

ShopListing ShopListing::forLink(const QString &link)
{
    const QString scheme = link.section("://", 0, 0);
    if (scheme == "local_shopsearch" || scheme == "shop_search") {
        ShopListing listing = search(plainProperty("keyword", link));
        // The title is already settled here by "keyword" alone. A link with only "key=shoe" gets
        // the keyword "shoe" and the title for an empty search.
        if (listing.keyword.isEmpty())
            listing.keyword = plainProperty("key", link);
        return listing;
    }
    if (scheme == "local_shopnew")
        return { .title = "新品上架", .isNewArrivals = true };
    if (scheme == "local_shopcate")
        return category(categoryIdIn(link), getProperty("cate_name", link));
    // With a usable "cid" the title stays empty, which leaves the naming to the list's screen or
    // the reply.
    if (scheme == "shop_category")
        return category(categoryIdIn(link), VLFunction::checkStringValid(getProperty("cid", link)) ? "" : all().title);
    // An unknown scheme gives a listing with no title, keyword or category.
    return scheme == "local_shopproducts" ? all() : ShopListing();
}

ShopListing ShopListing::forPageLink(const QString &link)
{
    // Searching again with the word that forLink found makes it the title as well, even when it
    // came from "key".
    if (link.startsWith("shop_search://"))
        return search(forLink(link).keyword);
    const QString id = getProperty("cid", link);
    return id.isEmpty() ? all() : category(id, getProperty("cate_name", link));
}
