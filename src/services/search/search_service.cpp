/*
 * Sends searches by word, ready-made query, ISBN or speech to the server and turns the replies
 * into records. The methods gather parameters and hand them to asynRead or asynPost together with
 * an assemble function, which builds the result that `done` receives. Three public methods lead to
 * the action "all_search" and share assembleSearch: the filtered one calls it without naming a
 * port, while the other two go through allNewSearch and SearchPort. The two voice methods meet in
 * voiceSearch in the same way.
 */
#include "services/search/search_service.h"

#include "base/debug.h"
#include "core/support/utilities.h"
#include "services/search/merchandise.h"
#include "services/search/product_filter.h"

static constexpr int SearchPort = 8286;
static constexpr int VoicePort = 8283;

static VLSearch assembleSearch(const Value &reply)
{
    VLSearch page;
    fillProductListPage(page, reply);
    page.categories = recordsFrom(reply["categories"], searchCategoryFrom);
    page.search_relate_keywords = textsFrom(reply["search_relate_keywords"]);
    page.search_relate_categories = recordsFrom<CommonParrentCat>(reply["search_relate_categories"]);
    // Anything but a dictionary is ignored, so whoever reads shopInfo finds either a dictionary or
    // the untouched default.
    if (reply["shop"].isDictionary())
        page.shopInfo = reply["shop"];
    return page;
}

static VLSuggest assembleSuggest(const Value &reply)
{
    VLSuggest suggestions;
    suggestions.word = recordsFrom<CommonWord>(reply["word"]);
    suggestions.category = reply["category"].elements();
    return suggestions;
}

static IsbnProduct assembleIsbnProduct(const Value &reply)
{
    IsbnProduct found;
    found.product = productsFrom(reply["product"]);
    return found;
}

static VoiceSearch assembleVoiceSearch(const Value &reply)
{
    VoiceSearch found;
    found.products = recordsFrom<VoiceProduct>(reply["products"]);
    found.pageInfo = recordFrom<CommonPageInfo>(reply["pageinfo"]);
    if (reply["voice"].isDictionary())
        found.voice = reply["voice"];
    return found;
}

void VLSearchService::getSearchProductListWith(
    VLProductFilter &filter, int page, int pageSize, Action<const VLSearch &> done)
{
    // This has to come before searchParams() below, which builds the request from the filter.
    if (integerOf(filter.categoryId) == -1)
        filter.categoryId = "0";
    Params params = Params { { "page", page }, { "page_size", pageSize } } + filter.searchParams();
    params.append({ "img_size", Utilities::chooseImageSize() });
    asynRead({ "all_search", params }, done, assembleSearch);
}

void VLSearchService::allNewSearchByKeyword(
    const QString &keyword, const Merchandise &merchandise, Action<const VLSearch &> done)
{
    allNewSearch(Params { { "keyword", keyword } } + merchandise.params(), done);
}

void VLSearchService::allNewSearchByQuery(const QString &query, int page, Action<const VLSearch &> done)
{
    const Params own { { "page", page } };
    // The page and the image size are named to foreignParams and also added to its result: the
    // page right here, the image size later in allNewSearch.
    allNewSearch(foreignParams(query, own + Params { { "img_size", Utilities::chooseImageSize() } }) + own, done);
}

void VLSearchService::allNewSearch(Params params, Action<const VLSearch &> done)
{
    // Added here for both callers, so neither must put an image size into what it passes on.
    params.append({ "img_size", Utilities::chooseImageSize() });
    debugLine("search params = " + QString::fromLatin1(formBody(params)));
    asynRead({ .action = "all_search", .params = params, .port = SearchPort }, done, assembleSearch);
}

void VLSearchService::suggest(const QString &typed, Action<const VLSuggest &> done)
{
    asynRead({ .action = "suggest", .params = { { "key", typed } }, .port = SearchPort }, done, assembleSuggest);
}

void VLSearchService::listIsbnProduct(const QString &isbn, Action<const IsbnProduct &> done)
{
    // The image size is fixed here, unlike in the product searches, which ask chooseImageSize().
    asynRead({ "list_isbn_product", { { "isbn", isbn }, { "img_size", "b" } } }, done, assembleIsbnProduct);
}

void VLSearchService::VoiceSearchProuduct(const QString &content, Action<const VoiceSearch &> done)
{
    // With an empty tail, neither paging nor an image size is sent.
    voiceSearch(content, {}, done);
}

void VLSearchService::VoiceSearchProuduct(
    const QString &content, const QString &pagesize, const QString &pageno, Action<const VoiceSearch &> done)
{
    voiceSearch(
        content, { { "pagesize", unlessEmpty(pagesize) }, { "page", unlessEmpty(pageno) }, { "img_size", "l" } }, done);
}

void VLSearchService::voiceSearch(const QString &content, const Params &tail, Action<const VoiceSearch &> done)
{
    // The spoken content travels in the body, behind a leading '&', while paging and image size go
    // separately as the tail.
    const QByteArray body = '&' + formBody({ { "voice_content", content } });
    asynPost({ .action = "voice_search", .tail = tail, .port = VoicePort, .body = body }, done, assembleVoiceSearch);
}
