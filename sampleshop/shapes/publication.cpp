/*
 * Gathers what the page of a publication shows beyond the common product data. publicationShape
 * starts with the facts from publishInfoShape, lets addRank add the place among the best sellers,
 * and then adds the electronic and paper editions where they exist. blurbsShape stands apart and
 * supplies the longer texts, some as plain lines and some as pages.
 */
#include "sampleshop/shapes/publication.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/catalogue/dice.h"
#include "sampleshop/json.h"
#include "sampleshop/pages/product_pages.h"
#include "sampleshop/search/selection.h"
#include "sampleshop/shapes/products/product.h"
#include "sampleshop/shapes/products/product_offer.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

// Limits both the ranks that are shown and the length of the list of best sellers.
constexpr int BestSellerCount = 10;

static Json publishInfoShape(const Viewer &viewer, const Product &product)
{
    Dice dice(product.id, "edition");
    Json shape {
        { "author_name", product.author },
        { "author_arr", listOf(product.author.split("、"), [](const QString &name) -> Json { return name; }) },
        { "publisher", product.brand->name },
        { "standard_id", product.isbn() },
        { "publish_date", dateText(viewer.world.now() - product.ageInDays * Day) },
    };
    // The key of the category decides which facts follow. An e-book outside music and video gets
    // none of these, as it has neither a binding nor printed pages.
    if (product.category->key == "books-music") {
        shape.update({ { "singer", product.author }, { "manufacture_format", 1 }, { "medium", "CD" } });
    } else if (product.category->key == "books-video") {
        shape.update({ { "director", product.author }, { "effective_period", "普通话" }, { "manufacture_format", 1 },
            { "subtitle_language", "简体中文" }, { "prod_length", QString("%1 分钟").arg(dice.between(86, 135)) } });
    } else if (!product.isEbook()) {
        // Pages come in sheets of 8, so the number is a multiple of 8: 30 sheets give 240 pages.
        const int sheets = product.category->key == "books-children" ? dice.between(4, 8) : dice.between(26, 56);
        shape.update(
            { { "binding", product.name.contains("精装") ? "精装" : "平装" }, { "number_of_pages", 8 * sheets } });
    }
    return shape;
}

static Json editionShape(const Viewer &viewer, const Item &edition)
{
    Json shape = shortProductShape(viewer, edition);
    shape["discount"] = discountText(viewer.quote(edition));
    shape["shop_id"] = idText(edition.product->seller->id);
    shape["stock_info"] = stockShape(viewer, edition);
    return shape;
}

static Json ebookShape(const Viewer &viewer, const Item &ebook)
{
    return {
        { "ebook_product_id", idText(ebook.id()) },
        { "is_client_buy", 1 },
        { "sale_price", yuanText(viewer.quote(ebook).pay()) },
        { "read_ebook_at_h5", 1 },
        { "read_ebook_at_h5_url", viewer.root + "/m/read.php?pid=" + idText(ebook.id()) },
    };
}

static void addRank(Json &shape, const Viewer &viewer, const Product &product)
{
    const Category &category = *product.category;
    const Products ranked = *sorted(catalogue().productsIn(category), "sales_1", viewer);
    // Ranks count from 1. A product in eleventh place or lower gets no bang_rank, but the list
    // below is still added. The search compares pointers, so the product must be the catalogue's
    // own object.
    if (const qsizetype rank = ranked.indexOf(&product) + 1; rank <= BestSellerCount)
        shape["bang_rank"] = { { "path_name", category.name }, { "catPath", category.path }, { "rank", rank } };
    // The product itself isn't taken out, so it can appear in its own list.
    shape["same_cate_product"] = listOf(ranked.mid(0, BestSellerCount), [&](const Product *other) -> Json {
        return { { "product_id", idText(other->id) }, { "name", other->name }, { "img_url", viewer.picture(*other) },
            { "vlprice", yuanText(viewer.quote(*other).pay()) } };
    });
}

Json publicationShape(const Viewer &viewer, const Product &product)
{
    Json shape { { "publish_info", publishInfoShape(viewer, product) } };
    addRank(shape, viewer, product);
    // An e-book is described by its own id, another product by that of its e-book. An id of 0
    // means that there is none, and the key is left out.
    if (const Id ebook = product.isEbook() ? product.id : product.ebook)
        shape["ebook_info"] = ebookShape(viewer, catalogue().item(ebook));
    if (product.paperBook)
        shape["paper_book_info"] = editionShape(viewer, catalogue().item(product.paperBook));
    // The edition of the other kind. For an e-book with a paper edition this repeats
    // paper_book_info under a second key; for a paper book it is the e-book, here in the form of a
    // product.
    if (const Id other = product.isEbook() ? product.paperBook : product.ebook)
        shape["alt_book_info"] = editionShape(viewer, catalogue().item(other));
    return shape;
}

Json blurbsShape(const Viewer &viewer, const Product &product)
{
    // These parts go out as plain text with line breaks, while praise and extract below are
    // wrapped by textPage.
    const auto lines = [&](const char *part) { return blurbOf(product, part).join('\n'); };
    return {
        { "abstract", product.description().join('\n') },
        { "content", lines("content") },
        { "authorintro", lines("author") },
        { "catalog", lines("chapters") },
        { "mediafeeback", textPage(blurbOf(product, "praise")) },
        { "extract", textPage(blurbOf(product, "extract")) },
        { "beautiful_image", product.name.contains("插图") ? picturePage(viewer.root, product) : "" },
    };
}

}
