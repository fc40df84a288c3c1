#pragma once

#include "core/request/old_service.h"
#include "services/search/product_list_page.h"

struct Merchandise;
struct VLProductFilter;

// One page of a category's products.
struct VLCategory : ProductListPage {};

struct VLSubCategory {
    TEXT_FIELDS(cid, title, desc, icon_path, linker)
};

// A top category. `key` is its id, `row` its name, `linker` the link that opens it.
struct VLShow1st {
    TEXT_FIELDS(key, row, desc, icon_path, url, linker)

    Records<VLSubCategory> sub_category;
};

struct VLCategory1st : VLModel {
    Records<VLShow1st> show1st;
};

// A tile on the page of a category: an advert, a hot word or a brand.
struct Component132Item {
    TEXT_FIELDS(img_url, link_url, hot_word, link_type, area_num, line_num, model_cid)
};

struct VLCat2stList : VLModel {
    Records<Component132Item> adArray;
    Records<CommonCurrentCat> catArray;
};

struct VLCat3stList : VLCat2stList {
    Records<Component132Item> keywordArray;
    Records<Component132Item> brandArray;
    Records<CommonProduct> productArray;
};

// The tree of categories, and the products in one.
class VLCategoryService : public VLOldService {
public:
    void listCategory1st(Action<const VLCategory1st &> done); // Without a network, the last tree that came.
    void listCategory1stWithEbook(Action<const VLCategory1st &> done); // No subcategories; e-books as a top one.
    void listCategory2st(const QString &categoryId, Action<const VLCat2stList &> done);
    void listCategory3st(const QString &categoryId, Action<const VLCat3stList &> done);

    void getProductListWith(const VLProductFilter &filter, int page, int pageSize, Action<const VLCategory &> done);
    void listCategoryByMerchandise(const Merchandise &merchandise, Action<const VLCategory &> done);

private:
    void listCategory(Params params, Action<const VLCategory &> done);
};
