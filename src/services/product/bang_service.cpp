/*
 * Builds the requests for rank lists, promotions and recommendations, and turns each reply into
 * the model its caller expects. A public method packs its arguments into parameters and hands them
 * to asynRead() with an assembler, which gets the reply and makes the value for `done`. The two
 * index requests pass no assembler, since their content is read from the raw reply. The assemblers
 * fill nested records by hand, because the text fields cover only flat values. No state is kept
 * between calls.
 */
#include "services/product/bang_service.h"

#include "core/support/utilities.h"

// Works for rank entries with and without a price range: the check happens at compile time, so
// ListSearch, which has no `rangePrice`, skips that step and BangTopListItem takes it.
template <class Entry>
static Shared<Entry> entryFrom(const Value &dictionary)
{
    const auto entry = recordFrom<Entry>(dictionary);
    if constexpr (requires { entry->rangePrice; })
        entry.edit().rangePrice = recordFrom<RangePrice>(dictionary["range_price"]);
    return entry;
}

// The key of the page info differs by reply: "pageinfo" here, "page_info" for promotions and
// "page" for recommendations.
template <class Entry>
static BangTop<Entry> assembleRanks(const Value &reply)
{
    BangTop<Entry> ranks;
    ranks.pageInfo = recordFrom<CommonPageInfo>(reply["pageinfo"]);
    ranks.list = recordsFrom(reply["list"], entryFrom<Entry>);
    ranks.row_num = Utilities::checkString(reply, "row_num");
    return ranks;
}

static constexpr auto assembleProductRanks = assembleRanks<BangTopListItem>;

// Uses productsFrom(), so the entries are CommonProducts, where "vlprice" is an alias of `price`.
// Code written for BangTopListItem, which keeps the two apart, can't be reused on them unchanged.
static Bang2nd assembleBang2nd(const Value &reply)
{
    Bang2nd ranks;
    ranks.uptime = reply["uptime"].text();
    ranks.list = productsFrom(reply["list"]);
    return ranks;
}

static Shared<ProductListInfo> promotedProductFrom(const Value &entry)
{
    const auto product = recordFrom<ProductListInfo>(entry);
    product.edit().word = recordFrom<Word>(entry["word"]);
    return product;
}

static Promo assemblePromo(const Value &reply)
{
    Promo promo;
    promo.pageInfo = recordFrom<CommonPageInfo>(reply["page_info"]);
    promo.allPromoType = recordsFrom<AllPromoType>(reply["all_promo_type"]);
    promo.categories = recordsFrom<CommonCategory>(reply["categories"]);
    promo.productListInfo = recordsFrom(reply["product_list_info"], promotedProductFrom);
    return promo;
}

// Recommendations show one price, also for a product that has a range.
static Shared<CommonProduct> recommendationFrom(const Value &entry)
{
    const auto product = productFrom(entry);
    // Must come after productFrom(), which has just filled the range from the entry.
    product.edit().rangePrice = {};
    return product;
}

static Reco assembleReco(const Value &reply)
{
    Reco reco;
    reco.pageInfo = recordFrom<CommonPageInfo>(reply["page"]);
    reco.products = recordsFrom(reply["products"], recommendationFrom);
    return reco;
}

static ProductBestsell assembleProductBestsell(const Value &reply)
{
    ProductBestsell feed;
    feed.productList = recordsFrom(reply["product_list"], entryFrom<ProductBestsellItem>);
    return feed;
}

// Without an image size the value is a null string, as for getList5s() and listTopsearch().
static Params rankParams(int pagesize, int page, const QString &imageSize = {})
{
    return { { "pagesize", pagesize }, { "page", page }, { "img_size", imageSize } };
}

// Gives a null string for the number that means "not set", and the decimal text otherwise. With
// `unset` 0, page 0 gives null and page 2 gives "2"; with `unset` -1, 0 is a real value and gives
// "0".
static QString numberUnless(int number, int unset)
{
    return number == unset ? QString() : QString::number(number);
}

void VLBangService::listBestsell(int pagesize, int page, Action<const ProductRanks &> done)
{
    listBestsell(pagesize, page, Utilities::chooseImageSize(), done);
}

void VLBangService::listBestsell(int pagesize, int page, const QString &imageSize, Action<const ProductRanks &> done)
{
    // The spelling of the action is part of the request, so it has to stay.
    // VLProductService::getBangList() sends the same action with other parameters.
    asynRead({ "list_bastsell", rankParams(pagesize, page, imageSize) }, done, assembleProductRanks);
}

void VLBangService::listNewhot(int pagesize, int page, Action<const ProductRanks &> done)
{
    listNewhot(pagesize, page, Utilities::chooseImageSize(), done);
}

void VLBangService::listNewhot(int pagesize, int page, const QString &imageSize, Action<const ProductRanks &> done)
{
    asynRead({ "list_newhot", rankParams(pagesize, page, imageSize) }, done, assembleProductRanks);
}

void VLBangService::getList5s(int pagesize, int page, Action<const ProductRanks &> done)
{
    asynRead({ "list_5s", rankParams(pagesize, page) }, done, assembleProductRanks);
}

void VLBangService::listRise(int pagesize, int page, const QString &imageSize, Action<const ProductRanks &> done)
{
    asynRead({ "list_rise", rankParams(pagesize, page, imageSize) }, done, assembleProductRanks);
}

void VLBangService::GetListFiveYuan(
    int pagesize, int page, const QString &sortType, const QString &imageSize, Action<const ProductRanks &> done)
{
    // Written out because rankParams() has no place for the sort type.
    const Params params { { "pagesize", pagesize }, { "page", page }, { "sort_type", sortType },
        { "img_size", imageSize } };
    asynRead({ "list_5rmb", params }, done, assembleProductRanks);
}

void VLBangService::listTopsearch(int pagesize, int page, Action<const SearchTop &> done)
{
    asynRead({ "list_topsearch", rankParams(pagesize, page) }, done, assembleRanks<ListSearch>);
}

void VLBangService::listBangNew1st(Action<const VLModel &> done)
{
    asynRead({ "list_bang_new_1st", { { "img_size", "b" } } }, done);
}

void VLBangService::listBangNew2ndWithType(const QString &type, int page, Action<const Bang2nd &> done)
{
    // Here 0 is the page that counts as not set, not `Unset`: passing -1 would send "-1".
    const Params params { { "img_size", "b" }, { "type", unlessEmpty(type) }, { "page", numberUnless(page, 0) } };
    asynRead({ "list_bang_new", params }, done, assembleBang2nd);
}

void VLBangService::listBangOnest(Action<const VLModel &> done)
{
    asynRead({ "list_bang_1st" }, done);
}

void VLBangService::listBangTwond(const QString &type, Action<const Bang2nd &> done)
{
    // The type goes out as given, without the unlessEmpty() that listBangNew2ndWithType() applies.
    asynRead({ .action = "list_bang_2nd", .params = { { "type", type } }, .tail = { { "img_size", "h" } } }, done,
        assembleBang2nd);
}

void VLBangService::listPromo(const QString &categoryId, const QString &promotionType, int page, int sortType,
    int pagesize, Action<const Promo &> done)
{
    // Each number is dropped on its own: page 1, sort type -1 and page size 20 give "1", null and
    // "20".
    const Params params { { "cid", categoryId }, { "pm_type", promotionType }, { "page", numberUnless(page, Unset) },
        { "sort_type", numberUnless(sortType, Unset) }, { "pagesize", numberUnless(pagesize, Unset) } };
    asynRead({ "list_promo", params }, done, assemblePromo);
}

void VLBangService::listReco(int page, int pagesize, Action<const Reco &> done)
{
    asynRead({ "list_reco", { { "page", page }, { "pagesize", pagesize }, { "img_size", "b" } } }, done, assembleReco);
}

void VLBangService::listProductBestsell(Action<const ProductBestsell &> done)
{
    listProductBestsellpage(1, 100, done);
}

void VLBangService::listProductBestsellpage(int page, int pageSize, Action<const ProductBestsell &> done)
{
    // The size goes under "page_size" here, while the other lists of this class use "pagesize".
    const Params params { { "page", page }, { "page_size", pageSize }, { "img_size", Utilities::chooseImageSize() } };
    asynRead({ "list_product_bestsell", params }, done, assembleProductBestsell);
}
