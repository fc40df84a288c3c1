/*
 * Asks for the category tree, the pages of single categories and the products in one. The public
 * methods differ in action, port and assembler. Both product lists end in listCategory, which adds
 * the picture size and reads the reply with the filler that search pages share. The assemblers
 * work from the inside out: small readers make tiles and top categories, and the larger ones put
 * these into the model for `done`.
 */
#include "services/search/category_service.h"

#include "core/support/utilities.h"
#include "services/search/merchandise.h"
#include "services/search/product_filter.h"

// Only the pages of second and third level categories name this port; the other calls leave it
// unset.
static constexpr int CategoryPagePort = 8283;

static Shared<VLShow1st> topCategoryFrom(const Value &entry)
{
    const auto category = recordFrom<VLShow1st>(entry);
    // The subcategories are a nested list, so they are read separately from the text fields.
    category.edit().sub_category = recordsFrom<VLSubCategory>(entry["sub_category"]);
    return category;
}

static VLCategory1st assembleCategory1st(const Value &reply)
{
    VLCategory1st tree;
    tree.show1st = recordsFrom(reply["show_1st"], topCategoryFrom);
    return tree;
}

static Shared<VLShow1st> ebookCategoryFrom(const Value &ebook)
{
    VLShow1st category;
    // The e-book entry has no key of its own that is read here, so it gets a fixed one. Its "name"
    // becomes `row`, while `linker` and the subcategories stay empty.
    category.key = "98";
    category.row = ebook["name"].text();
    category.desc = ebook["desc"].text();
    category.url = ebook["url"].text();
    category.icon_path = ebook["icon_path"].text();
    return Shared<VLShow1st>::create(category);
}

static VLCategory1st assembleCategory1stWithEbook(const Value &reply)
{
    VLCategory1st tree;
    for (const Value &entry : reply["show_1st"].elements()) {
        if (const auto category = recordFrom<VLShow1st>(entry))
            tree.show1st.append(category);
        // An e-book category comes right after the entry that carries it: entries A and B, with
        // e-books in A, give A, e-books, B. An empty dictionary adds nothing. The test doesn't
        // depend on the one above, so the e-books are kept even if the entry itself gives no
        // record.
        if (const Value ebook = entry["ebook"]; ebook.isDictionary() && ebook.count() > 0)
            tree.show1st.append(ebookCategoryFrom(ebook));
    }
    return tree;
}

static Records<Component132Item> tilesFrom(const Value &component)
{
    return recordsFrom<Component132Item>(component["value"]);
}

static VLCat2stList assembleCategory2st(const Value &reply)
{
    VLCat2stList page;
    page.adArray = tilesFrom(reply["advertisement"]);
    page.catArray = recordsFrom<CommonCurrentCat>(reply["categories"]);
    return page;
}

static VLCat3stList assembleCategory3st(const Value &reply)
{
    // The values follow the order of declaration, the base first. Keywords and brands have the
    // same type, so swapping them would compile and fill the wrong lists.
    return { assembleCategory2st(reply), tilesFrom(reply["cms_keywords"]), tilesFrom(reply["hot_brands"]),
        recordsFrom<CommonProduct>(reply["products"]) };
}

static VLCategory assembleCategory(const Value &reply)
{
    VLCategory page;
    fillProductListPage(page, reply);
    // fillProductListPage leaves this field alone. Here the ordinary reading with its aliases is
    // enough.
    page.categories = recordsFrom<CommonCategory>(reply["categories"]);
    return page;
}

void VLCategoryService::listCategory1st(Action<const VLCategory1st &> done)
{
    asynRead({ .action = "list_category_1st", .needCache = true }, done, assembleCategory1st);
}

void VLCategoryService::listCategory1stWithEbook(Action<const VLCategory1st &> done)
{
    // The same action as listCategory1st, but without `needCache` and with another assembler.
    asynRead({ "list_category_1st" }, done, assembleCategory1stWithEbook);
}

void VLCategoryService::listCategory2st(const QString &categoryId, Action<const VLCat2stList &> done)
{
    asynRead({ .action = "list_category_2st", .params = { { "cid", categoryId } }, .port = CategoryPagePort }, done,
        assembleCategory2st);
}

void VLCategoryService::listCategory3st(const QString &categoryId, Action<const VLCat3stList &> done)
{
    asynRead({ .action = "list_category_3st", .params = { { "cid", categoryId } }, .port = CategoryPagePort }, done,
        assembleCategory3st);
}

void VLCategoryService::getProductListWith(
    const VLProductFilter &filter, int page, int pageSize, Action<const VLCategory &> done)
{
    // The paging comes from the arguments, as VLProductFilter has none. A Merchandise brings its
    // own.
    listCategory(Params { { "page", page }, { "page_size", pageSize } } + filter.categoryParams(), done);
}

void VLCategoryService::listCategoryByMerchandise(const Merchandise &merchandise, Action<const VLCategory &> done)
{
    listCategory(merchandise.params(), done);
}

void VLCategoryService::listCategory(Params params, Action<const VLCategory &> done)
{
    // `params` was taken by value, so the caller's list isn't changed.
    params.append({ "img_size", Utilities::chooseImageSize() });
    asynRead({ "list_category", params }, done, assembleCategory);
}
