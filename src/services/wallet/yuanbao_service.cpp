/*
 * Fetches yuanbao accounts, tasks, offers and products and the customer's coupons and cards, and
 * shapes the replies into the records of yuanbao_records.h. Each public method builds one request
 * and, where the reply is nested, passes an assembler that turns it into a model before the
 * callback gets it. The assemblers are free functions without shared state, so one can serve
 * several requests or build on another. Signing on and exchanging go through asynGet(), the
 * lookups through asynRead().
 */
#include "services/wallet/yuanbao_service.h"

#include "core/support/utilities.h"

// Serves both the query and the sign-on itself, so their replies must keep the same shape. The
// fields come from two objects, "signon_status" and "user_total", and are therefore picked one by
// one.
static VLYBSignonStatus assembleSignonStatus(const Value &reply)
{
    const Value status = reply["signon_status"];
    VLYBSignonStatus state;
    state.is_signon_today = status["is_signon_today"].text();
    // A reply without the flag counts as not signed on: the text becomes "0", and isSignedOn(),
    // which looks for 1, is false.
    if (state.is_signon_today.isEmpty())
        state.is_signon_today = "0";
    state.next_yb_count = status["next_yb_count"].text();
    state.last_yb_count = status["last_yb_count"].text();
    state.nickname = reply.at("user_total.nickname").text();
    state.yb_total = reply.at("user_total.yb_total").text();
    return state;
}

static VLYBTaskList assembleTaskList(const Value &reply)
{
    VLYBTaskList tasks;
    tasks.task_list = recordsFrom<VLYBTaskItem>(reply["task_list"]);
    return tasks;
}

static VLYBTaskDetail assembleTaskDetail(const Value &reply)
{
    // Copies the record out, as the callback takes the model itself and not a shared record.
    return *recordFrom<VLYBTaskDetail>(reply["task_detail"]);
}

static VLYBAccountInfo assembleYBAccountInfo(const Value &reply)
{
    VLYBAccountInfo account;
    // The text fields are spread over "message_yb" and the top level of the reply, so the same
    // model is filled twice. For a name that is in both, the order of these calls decides.
    Utilities::setValueForModel(account, reply["message_yb"]);
    Utilities::setValueForModel(account, reply);
    account.expire_data = recordsFrom<VLYBExpireInfo>(reply["expire_data"]);
    // Counts the pages of the trades, not of the expiring yuanbao, which has no paging here.
    account.page_count = reply.at("trade_info.pagedata.page_count").text();
    account.trade_info = recordsFrom<VLYBTradeInfo>(reply.at("trade_info.trade_list"));
    return account;
}

// Takes the base type so that trades and products can share it. The reply's keys differ from the
// fields: "pagesize" fills `page_size`, and "page" fills `current_page`.
static void readYBPaging(VLYBPage &page, const Value &reply)
{
    const Value paging = reply["pagedata"];
    page.total = paging["total"].text();
    page.page_size = paging["pagesize"].text();
    page.page_count = paging["page_count"].text();
    page.current_page = paging["page"].text();
}

static VLYBTransactionList assembleTransactionList(const Value &reply)
{
    VLYBTransactionList trades;
    readYBPaging(trades, reply);
    trades.trade_list = recordsFrom<VLYBTradeInfo>(reply["trade_list"]);
    return trades;
}

static VLYuanbaoLQProductList assembleLQProductListFrom(const Value &reply)
{
    VLYuanbaoLQProductList offers;
    // The category's id and the counts come from the category now shown, not from the top of the
    // reply.
    Utilities::setValueForModel(offers, reply["curr_cate"]);
    offers.categorylist = recordsFrom<LQProductInfo>(reply["category_list"]);
    offers.couponlist = recordsFrom<LQProductInfo2>(reply["coupon_list"]);
    return offers;
}

static CouponListByPID assembleCouponDetail(const Value &reply)
{
    CouponListByPID offers;
    // Without this test an empty "coupon_info" would give a list with one blank coupon. So the
    // list holds one coupon or none, and callers can handle it like the one for a product.
    if (const Value offer = reply["coupon_info"]; !offer.entries().empty())
        offers.couponList = { recordFrom<YBCouopon>(offer) };
    return offers;
}

static CouponListByPID assembleCouponList(const Value &reply)
{
    CouponListByPID offers;
    offers.couponList = recordsFrom<YBCouopon>(reply["coupon_list"]);
    return offers;
}

// Calls itself through recordsFrom() for the entries of "second", so the tree gets as deep as the
// reply nests it. The category's own texts are read first, then its children are attached.
static Shared<VLYuanbaoCategoryModel> assembleCategoryModel(const Value &dictionary)
{
    const auto category = recordFrom<VLYuanbaoCategoryModel>(dictionary);
    category.edit().second = recordsFrom(dictionary["second"], assembleCategoryModel);
    return category;
}

static VLYuanbaoCategory assembleCategory(const Value &reply)
{
    VLYuanbaoCategory categories;
    categories.catrgoryArray = recordsFrom(reply["categories"], assembleCategoryModel);
    return categories;
}

static VLYuanbaoProductList assembleProductListFrom(const Value &reply)
{
    VLYuanbaoProductList products;
    readYBPaging(products, reply);
    products.productList = recordsFrom<ProductInfoNewV2>(reply["product_list"]);
    return products;
}

// The plain product list with the coupon's texts added, which a list by category leaves empty.
static VLYuanbaoProductList assembleAIDProductList(const Value &reply)
{
    VLYuanbaoProductList products = assembleProductListFrom(reply);
    Utilities::setValueForModel(products, reply["coupon_info"]);
    return products;
}

// Nothing but the length of its number tells a merchant's coupon from the shop's own.
static VLYBCouponList assembleMyCouponList(const Value &reply)
{
    // `name` holds the number. One of 39 characters goes to `couponList`, one of 40 to
    // `outsiderCouponList`; within each list the order of the reply is kept.
    constexpr qsizetype MerchantsLength = 40;
    VLYBCouponList coupons;
    for (const auto &coupon : recordsFrom<VLYBCouponItem>(reply["coupon_list"]))
        (coupon->name.size() >= MerchantsLength ? coupons.outsiderCouponList : coupons.couponList).append(coupon);
    return coupons;
}

static VLYBCardGiftList assembleMyGiftCard(const Value &reply)
{
    VLYBCardGiftList cards;
    Utilities::setValueForModel(cards, reply);
    cards.vlmoney_list = recordsFrom<VLYBCardGift>(reply["vlmoney_list"]);
    // Filters a copy, so `vlmoney_list` stays complete. With one usable card and one awaiting
    // activation it holds both, and `notActi_list` just the second.
    cards.notActi_list = cards.vlmoney_list;
    cards.notActi_list.removeIf([](const auto &card) { return !card->awaitsActivation(); });
    return cards;
}

void VLYuanbaoService::getSignonState(Action<const VLYBSignonStatus &> done)
{
    asynRead({ "get_signon_status" }, done, assembleSignonStatus);
}

void VLYuanbaoService::signon(Action<const VLYBSignonStatus &> done)
{
    // The reply is read like that of getSignonState(), so the caller can show the new state
    // without asking again.
    asynGet({ "do_signon" }, done, assembleSignonStatus);
}

void VLYuanbaoService::getMyTask(Action<const VLYBTaskList &> done)
{
    asynRead({ "list_task" }, done, assembleTaskList);
}

void VLYuanbaoService::getTaskDetailByID(const QString &taskId, Action<const VLYBTaskDetail &> done)
{
    asynRead({ "get_task_detail", { { "task_id", taskId } } }, done, assembleTaskDetail);
}

void VLYuanbaoService::getMyYuanbaoAccountInfo(Action<const VLYBAccountInfo &> done)
{
    asynRead({ "get_cust_yb" }, done, assembleYBAccountInfo);
}

void VLYuanbaoService::getMyYuanbaoTransactionInfoAt(int page, int pageSize, Action<const VLYBTransactionList &> done)
{
    asynRead({ "get_cust_trade", { { "page", page }, { "page_size", pageSize } } }, done, assembleTransactionList);
}

void VLYuanbaoService::getLQProductList(
    const QString &categoryId, int page, int pageSize, Action<const VLYuanbaoLQProductList &> done)
{
    const Params params { { "coupon_category_id", categoryId }, { "page", page }, { "page_size", pageSize } };
    asynRead({ "list_yb_coupon", params }, done, assembleLQProductListFrom);
}

void VLYuanbaoService::getCouponDetailBy(const QString &applyId, Action<const CouponListByPID &> done)
{
    asynRead({ "get_coupon_details", { { "apply_id", applyId } } }, done, assembleCouponDetail);
}

void VLYuanbaoService::getCouponListByPID(const QString &productId, Action<const CouponListByPID &> done)
{
    asynRead({ "get_coupon_by_product", { { "product_id", productId } } }, done, assembleCouponList);
}

void VLYuanbaoService::exchangeForApplyID(const QString &applyId, Action<const VLYBExchangeResult &> done)
{
    // Needs no assembler: VLYBExchangeResult adds no fields of its own to VLModel.
    asynGet({ "yb_exchange", { { "apply_id", applyId } } }, done);
}

void VLYuanbaoService::getYBCateCategory(Action<const VLYuanbaoCategory &> done)
{
    asynRead({ "get_yb_category" }, done, assembleCategory);
}

void VLYuanbaoService::getYBProductListByCID(
    const QString &categoryId, int page, int pageSize, Action<const VLYuanbaoProductList &> done)
{
    // The category's id travels as "cat_id" here, but as "coupon_category_id" in
    // getLQProductList(): products and coupons have separate categories.
    const Params params { { "cat_id", categoryId }, { "page", page }, { "page_size", pageSize } };
    asynRead({ "get_products_by_category", params }, done, assembleProductListFrom);
}

void VLYuanbaoService::getYBProductListByApplyID(
    const QString &applyId, int page, Action<const VLYuanbaoProductList &> done)
{
    // No page size is sent, so the caller has to take it from `page_size` in the reply. The image
    // size is chosen at the time of the call.
    const Params params { { "apply_id", applyId }, { "page", page }, { "img_size", Utilities::chooseImageSize() } };
    asynRead({ "get_coupon_products", params }, done, assembleAIDProductList);
}

void VLYuanbaoService::getMyCouponList(Action<const VLYBCouponList &> done)
{
    asynRead({ "get_cust_coupon" }, done, assembleMyCouponList);
}

void VLYuanbaoService::getMyVLMoney(Action<const VLYBCardGiftList &> done)
{
    asynRead({ "get_cust_vlmoney" }, done, assembleMyGiftCard);
}

void VLYuanbaoService::getMyBalance(Action<const VLModel &> done)
{
    // There is no record for the balance; the caller reads it from the plain model.
    asynRead({ "get_cust_account" }, done);
}
