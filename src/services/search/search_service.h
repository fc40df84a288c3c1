#pragma once

#include "core/request/old_service.h"
#include "services/search/product_list_page.h"

struct Merchandise;
struct VLProductFilter;

// One page of what was found.
struct VLSearch : ProductListPage {
    QStringList search_relate_keywords;
    Records<CommonParrentCat> search_relate_categories;
    Value shopInfo; // A dictionary, if the word names a shop.
};

// A suggested word, and how many products it finds.
struct CommonWord {
    TEXT_FIELDS(key, count)
};

struct VLSuggest : VLModel {
    Records<CommonWord> word;
    QList<Value> category; // Where the typed word finds something.
};

struct IsbnProduct : VLModel {
    Records<CommonProduct> product;
};

struct VoiceProduct {
    TEXT_FIELDS(product_id, name, price, original_price, image_url)
};

struct VoiceSearch : VLModel {
    Records<VoiceProduct> products;
    Shared<CommonPageInfo> pageInfo;
    Value voice; // What the server has understood.
};

// Finds products by what the customer types, scans or says.
class VLSearchService : public VLOldService {
public:
    // The search knows "all categories" as 0: a category -1 becomes that, also in the caller's filter.
    void getSearchProductListWith(VLProductFilter &filter, int page, int pageSize, Action<const VLSearch &> done);
    void allNewSearchByKeyword(const QString &keyword, const Merchandise &merchandise, Action<const VLSearch &> done);
    // With the ready-made, unescaped query of a content page, such as "keyword=茶&cid=2000". Never with typed words.
    void allNewSearchByQuery(const QString &query, int page, Action<const VLSearch &> done);

    void suggest(const QString &typed, Action<const VLSuggest &> done);
    void listIsbnProduct(const QString &isbn, Action<const IsbnProduct &> done);

    // The content is the recogniser's JSON. An empty page or page size is left to the server.
    void VoiceSearchProuduct(const QString &content, Action<const VoiceSearch &> done);
    void VoiceSearchProuduct(
        const QString &content, const QString &pagesize, const QString &pageno, Action<const VoiceSearch &> done);

private:
    void allNewSearch(Params params, Action<const VLSearch &> done);
    void voiceSearch(const QString &content, const Params &tail, Action<const VoiceSearch &> done);
};
