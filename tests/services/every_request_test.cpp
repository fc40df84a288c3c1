/*
 * Runs the services' calls against the sample shop, first with true replies and then with mangled
 * ones. Each ASK line hands a call to examine, which waits for the shop's reply, has the same call
 * answered with damaged bodies and returns the true reply, so that later lines can take ids, codes
 * and prices from it. The area methods tell stories in which a line may build on what earlier
 * lines did at the shop. A last test runs all areas without mangling, looks for the customer's
 * secrets in debug output and files, and checks that no action of the shop was forgotten.
 */
#include "base/configuration.h"
#include "base/debug.h"
#include "base/files.h"
#include "base/user_defaults.h"
#include "core/logs/user_log_service.h"
#include "core/request/identity.h"
#include "core/session/config_service.h"
#include "core/session/timestamp_service.h"
#include "core/session/user_info.h"
#include "sampleshop/actions/action.h"
#include "sampleshop/state/trade/trade.h"
#include "services/account/address_service.h"
#include "services/account/user_service.h"
#include "services/account/wishlist_service.h"
#include "services/content/ads_service.h"
#include "services/content/cms_service.h"
#include "services/content/flash_service.h"
#include "services/content/iwant_service.h"
#include "services/content/magazine_service.h"
#include "services/content/mix_service.h"
#include "services/content/shake_service.h"
#include "services/content/shop_service.h"
#include "services/content/sorvane_service.h"
#include "services/mangler.h"
#include "services/messages/message_service.h"
#include "services/messages/msg_center_service.h"
#include "services/messages/pocket_cs_service.h"
#include "services/product/bang_service.h"
#include "services/product/product_service.h"
#include "services/product/review_service.h"
#include "services/search/category_service.h"
#include "services/search/filter_service.h"
#include "services/search/merchandise.h"
#include "services/search/product_filter.h"
#include "services/search/search_service.h"
#include "services/trade/cart_service.h"
#include "services/trade/cart_v2.h"
#include "services/trade/check_out_service.h"
#include "services/trade/express_service.h"
#include "services/trade/order_service.h"
#include "services/wallet/charge_service.h"
#include "services/wallet/coupon_and_money_service.h"
#include "services/wallet/lottery_service.h"
#include "services/wallet/yuanbao_service.h"
#include "support/codes.h"
#include "support/service_test.h"

#include <QDirIterator>
#include <QRegularExpression>

// Every request of every service, a line for each. The sample shop must accept it; and whatever a server sends instead,
// the service answers with a record or an error. The sanitizers see to the rest.

namespace {

// A callback for any kind of reply.
struct Done {
    // The compiler deduces Reply from the parameter that `done` is passed to, so one object fits
    // the callback of every service. The reply must be a VLModel or derive from it, since `hear`
    // takes it as one.
    template <class Reply>
    operator Action<const Reply &>() const
    {
        // The lambda copies `hear` instead of capturing `this`: examine passes a temporary Done,
        // which is gone by the time the reply arrives.
        return Action<const Reply &>::unowned([hear = hear](const Reply &reply) { hear(reply); });
    }

    Action<const VLModel &> hear;
};

// The call passes `done` as its callback. Gives the shop's true reply.
#define ASK(action, ...) examine(action, [&](const Done &done) { __VA_ARGS__; })

// Each area is a story of "lin", told in order.
class EveryRequest : public ServiceTest {
protected:
    void SetUp() override
    {
        ServiceTest::SetUp();
        // The areas rely on this session, for instance for the cart, the orders and the wallet,
        // which settle and others address as "lin".
        logIn("lin");
    }

    void askForLists();
    void askAboutProducts();
    void askForContent();
    void fillCart();
    void settle();
    void followOrders();
    void keepAddressesAndMessages();
    void useWallet();
    void logInAndGuardAccount();
    void askForTimeAndSwitches();

    int tries = 20; // With 0, no reply is mangled.
    // Filled by examine and compared at the end with the shop's own list of actions. Two lines for
    // the same action count once.
    QSet<QString> askedActions;
    // The last test searches debug output and files for each of them.
    QStringList secrets; // What the customer has typed that nobody else may read.

private:
    Value examine(const QString &action, const std::function<void(const Done &)> &ask);
    void answerWithManglings(const QString &action, const Value &truth, const std::function<void(const Done &)> &ask);

    // Notes the text and hands it back, so that a secret can be recorded in the very expression
    // that uses it.
    QString secret(const QString &text) { return secrets.emplaceBack(text); }
};

// Asks once for the true reply, which must be free of errors, and then repeats the same call for
// each mangled body. The true reply is returned, never a mangled one, so ids taken from it fit the
// shop.
Value EveryRequest::examine(const QString &action, const std::function<void(const Done &)> &ask)
{
    SCOPED_TRACE(action.toStdString());
    askedActions.insert(action);
    Heard<VLModel> heard;
    ask({ heard });
    const VLModel reply = heard.next();
    EXPECT_FALSE(reply.hasError) << reply.errorMsg.toStdString();

    // A reply keeps its JSON either as an object or as a list; whichever is there becomes the
    // pattern for the manglings.
    const Value truth = reply.dictOriginalData ? reply.dictOriginalData : reply.arrayOriginalData;
    // After an error there is no true reply to mangle. The expectation above has already failed
    // the test, but the story goes on with the remaining lines.
    if (!reply.hasError && tries > 0)
        answerWithManglings(action, truth, ask);
    return truth;
}

// Queues one prepared body per call and sends all calls before reading any reply, which saves
// waiting for each in turn. The replies are only counted, so it doesn't matter in which order they
// arrive.
void EveryRequest::answerWithManglings(
    const QString &action, const Value &truth, const std::function<void(const Done &)> &ask)
{
    const QString UnpackedType = "application/octet-stream"; // Packing each reply would only cost time.
    Heard<VLModel> heard;
    QList<sampleshop::Fault> faults;
    int brokenBodies = 0;
    for (const QByteArray &body : Mangler(action.toUtf8()).differentManglings(truth, tries)) {
        faults.append(shop.on(action).body(body, UnpackedType));
        // Counts the bodies from which no JSON value can be read. For these the service has no
        // choice but to report an error.
        brokenBodies += !Value::fromJson(body);
        ask({ heard });
    }

    int unreadable = 0;
    // Expects exactly one reply for each call. A service that swallowed a mangled body without
    // calling back would leave next() waiting here.
    for (qsizetype left = faults.size(); left > 0; --left) {
        const VLModel reply = heard.next();
        // A mangled body may lead to a record with code 0 or to an Unreadable error, and to no
        // other code.
        EXPECT_EQ(reply.errorCode, reply.hasError ? ErrorCode::Unreadable : 0);
        unreadable += reply.hasError;
    }
    // At least, not equal: with 3 broken bodies out of 20 there must be 3 errors or more, as a
    // body can be valid JSON and still be of no use to the service.
    EXPECT_GE(unreadable, brokenBodies);
    // One hit on the last fault means that the calls used up the whole queue. If a service
    // answered from a cache or asked for another action, faults would be left over and would spoil
    // the next line for this action.
    EXPECT_EQ(faults.last().hits(), 1) << "The service doesn't ask for this action each time.";
    UserDefaults::set("PermanentID", {}); // The shop would refuse a mangled one.
}

void EveryRequest::askForLists()
{
    // The same filter serves the search by keyword and the list by category further down, so both
    // of its fields are filled.
    VLProductFilter filter;
    filter.keyWord = "大衣";
    filter.categoryId = "1100";

    VLSearchService search;
    ASK("all_search", search.getSearchProductListWith(filter, 1, 3, done));
    // Lines that repeat an action aren't duplicates: each goes through another method or overload,
    // which builds its own request and may read the reply into a record of its own.
    ASK("all_search", search.allNewSearchByKeyword("南枝", {}, done));
    ASK("all_search", search.allNewSearchByQuery("keyword=远山", 1, done));
    ASK("suggest", search.suggest("耳机", done));
    ASK("list_isbn_product", search.listIsbnProduct("9787999014010", done));
    ASK("voice_search", search.VoiceSearchProuduct("远山", done));
    ASK("voice_search", search.VoiceSearchProuduct("远山", "3", "1", done));

    VLCategoryService categories;
    ASK("list_category", categories.getProductListWith(filter, 1, 3, done));
    ASK("list_category", categories.listCategoryByMerchandise({ "1101" }, done));
    ASK("list_category_1st", categories.listCategory1st(done));
    ASK("list_category_1st", categories.listCategory1stWithEbook(done));
    ASK("list_category_2st", categories.listCategory2st("1300", done));
    ASK("list_category_3st", categories.listCategory3st("1300", done));

    VLFilterService filters;
    ASK("list_filter", filters.getCateFilterWithCategoryId("1100", {}, done));
    ASK("list_filter", filters.listFilterByMerchandise({ "1101" }, done));
    ASK("list_search_filter", filters.getSearchFilterWithKeyword("大衣", {}, done));
    ASK("list_search_filter", filters.listSearchFilterByKeyword("大衣", {}, done));
    ASK("get_province", filters.getProvinceWithActionName(done));

    VLBangService ranks;
    ASK("list_bastsell", ranks.listBestsell(3, 1, done));
    ASK("list_newhot", ranks.listNewhot(3, 1, done));
    ASK("list_5s", ranks.getList5s(3, 1, done));
    ASK("list_rise", ranks.listRise(3, 1, "b", done));
    ASK("list_5rmb", ranks.GetListFiveYuan(3, 1, {}, "b", done));
    ASK("list_topsearch", ranks.listTopsearch(3, 1, done));
    ASK("list_bang_new_1st", ranks.listBangNew1st(done));
    ASK("list_bang_new", ranks.listBangNew2ndWithType("sales_1-1301", 1, done));
    ASK("list_bang_1st", ranks.listBangOnest(done));
    ASK("list_bang_2nd", ranks.listBangTwond("sales_1-1301", done));
    ASK("list_promo", ranks.listPromo({}, {}, 1, 0, 3, done));
    ASK("list_reco", ranks.listReco(1, 3, done));
    ASK("list_product_bestsell", ranks.listProductBestsellpage(1, 3, done));
}

// Asks about products first, then about reviews and last about the wish list. The product ids are
// those of the sample shop's goods, chosen for what the action needs, and the review to be voted
// on and answered exists there too.
void EveryRequest::askAboutProducts()
{
    VLProductService products;
    ASK("get_product", products.getProductV2("1042", products.WholePage, done));
    ASK("get_send_time", products.getSendTime("1043", {}, {}, done));
    ASK("get_shop_dsr", products.getShopDSR("2001", done));
    ASK("get_product_contenthtml", products.getProductContenthtml("1043", {}, done));
    ASK("list_buytogether", products.getList_buytogether("1401", done));
    ASK("list_bastsell", products.getBangList("01.03", "recent7", done));
    ASK("pop_div", products.getProductRecommend(done));
    ASK("list_homepage_recommendation", products.GetListProductRecommend(1, 3, done));

    VLReviewService reviews;
    const QString review = "112010000";
    ASK("get_product_reviews", reviews.getReviewListByProductId("1201", done));
    ASK("get_product_reviews", reviews.getReviewListByProductId("1201", 1, 3, ReviewFilter::Good, done));
    ASK("get_review_and_feedbacks", reviews.getReviewDetailWithReviewId(review, 1, 3, {}, done));
    ASK("get_review_and_feedbacks", reviews.getReviewDetailByReviewID(review, {}, 1, done));
    ASK("add_vote", reviews.add_voteByReviewID(review, done));
    ASK("add_review_feedback", reviews.add_review_feedback_actionByReviewID(review, "同感", done));
    ASK("get_my_review_product", reviews.getMyReviewsForPage(1, 5, done));
    // The shop names a bought product that still awaits a review. Order and product for the draft
    // come from this reply, because a review has to fit a real purchase.
    const Value bought = ASK("get_review_buy", reviews.getUnReviewListForPage(1, 3, done))["items"][0];
    const ReviewDraft draft { bought["order_id"].text(), bought["product"]["id"].text(), 5, "很好", "值得买" };
    ASK("add_review", reviews.addReview(draft, done));
    ASK("get_my_review", reviews.getMyReviewListForPage(1, 3, done));
    ASK("get_wonderful_review", reviews.getWonderfulReview("1201", done));
    ASK("get_review_list", reviews.getReviewListById("1201", 1, 3, {}, done));
    ASK("add_feedback", reviews.addFeedback("好用", "1", {}, done));

    VLWishlistService wishes;
    ASK("list_wishlist", wishes.listWishlist(1, 3, done));
    // Adds the product before the next line deletes it, so that the deletion has something to
    // remove.
    ASK("add_wishlist", wishes.addWishlist("1043", done));
    ASK("delete_wishlist", wishes.deleteWishlist("1043", done));
}

void EveryRequest::askForContent()
{
    VLCmsService pages;
    ASK("list_cms_info", pages.listCmsInfo(CmsPage::Account, done));
    ASK("list_cms_info", pages.listCmsInfo(CmsPage::Club, 1, done));
    ASK("list_cms_info", pages.listCmsInfo(CmsPage::Gifts, 1, Params(), done));
    ASK("list_cms_info", pages.listCmsInfoWithBtnstr(CmsPage::HotWords, 1, "page_size=3", done));
    ASK("list_cms_info", pages.listCmsInfoPad(CmsPage::CustomerService, 1, 3, done));
    ASK("list_cms_info", pages.listCmsInfoWithScreen(done));

    VLAdsService adverts;
    // Page 1 with three adverts a page, shared by all the advert requests that take paging.
    const AdPaging three { 1, 3 };
    ASK("ad_cpc", adverts.requestForAdsInHomePage(three, done));
    ASK("ad_cpc", adverts.requestForAdsInGuessYouLike(three, done));
    ASK("ad_cpc", adverts.requestForAdsInSearchWithKeyword("耳机", three, done));
    ASK("ad_cpc", adverts.requestForAdsInCategoryWithCategoryId("1100", three, done));
    ASK("ad_cpc", adverts.requestForAdsInCategoryForBooksWithCategoryId("1300", three, done));
    ASK("ad_cpc", adverts.requestForAdsInSingleProductForBookWithPid("1401", "1300", three, done));
    // The count is reset within the call, so also before each mangled try. The service stops at
    // twenty banners a day, and a true reply plus up to twenty tries would go past that; a refused
    // call brings no reply to wait for.
    ASK("ad_cpc", UserDefaults::set("key_bannerCount", 0); adverts.requestForAdsForHomeBanner(done));
    ASK("get_product_alsobuy_and_adlist", adverts.requestForAdsInSingleProductWithPid("1043", three, done));

    VLShopService shops;
    ASK("get_mixshop_show_type", shops.getShopShowtype("2001", 1, done));
    ASK("shop_main", shops.getShopHome("2001", done));
    ASK("shop_main", shops.getShopProfile("2001", done));
    ASK("shop_scroll", shops.getShopScroll("2001", done));
    ASK("shop_search", shops.searchInShop("2001", 1, 3, { "1100" }, done));

    VLSorvaneService outlets;
    ASK("get_outlets_categories", outlets.getSorvaneCategories(done));
    ASK("get_outlets_brands", outlets.getSorvaneBrands("1100", "1", "3", done));
    ASK("get_outlets_products", outlets.getSorvaneproducts({ "0" }, {}, "1", "3", done));

    VLMixService channels;
    ASK("channel", channels.getMixData({ "-300" }, done));
    VLFlashService flashPrices;
    ASK("get_daily_flash_price", flashPrices.getFlashPriceList("3", "0", done));
    VLMagazineService magazines;
    ASK("list_maz", magazines.getMagazineList(done));

    // In these two, a request replaces the one before it.
    std::list<VLShakeService> shakes;
    // Every call, mangled tries included, builds a service of its own, so none cancels another
    // whose reply is still due. The list leaves the earlier services where they are while new ones
    // are added.
    ASK("waggle_get_config", shakes.emplace_back().getShakeConfig(done));
    const Value prize = ASK("waggle_draw", shakes.emplace_back().shakeRequest(done));
    // Apply id and captcha come from the prize drawn just before, as a made-up pair would belong
    // to no prize.
    ASK("waggle_bind_coupon", shakes.emplace_back().bindGift(prize["apply_id"].text(), prize["captcha"].text(), done));
    std::list<VLIWantService> posts;
    ASK("iwant_add_original", posts.emplace_back().uploadWithTopicID({}, "想要", {}, done));
}

void EveryRequest::fillCart()
{
    VLCartService cart;
    // Puts several products in at once that later lines need: 1441 is deleted alone, 1502 through
    // the request for several, and 1302 moves to the wish list.
    ASK("add_cart", cart.addCart("104201.1-1907,1302,1502,1441", done));
    ASK("add_cart", cart.addCartWithitemId("1043", {}, {}, 1, done));
    // Three parallel lists describe the change, one place for each item; here there is a single
    // item, 1043, which the line above has added.
    ASK("multi_update_cart", cart.multi_update_cart({ "1043" }, { "0" }, { "2" }, done));
    ASK("add_gift_cart", cart.addGift("1908", "104201", done));
    ASK("list_cart", cart.listCart(done));
    ASK("list_cart", cart.listCartRows(done));
    ASK("list_cart", cart.checkIfNeedSyncCart(done));
    ASK("list_cart", cart.listCartV2Sync("0", done));
    ASK("get_promo_by_id", cart.getPromoProductListByPromoID("321", 1, 5, done));
    ASK("delete_cart", cart.delProduct("1441", done));
    ASK("delete_cart_multi", cart.deleteCartMulti({ "1502" }, done));
    ASK("add_wishlist_multi", cart.addWishlistMulti({ "1302" }, done));
    ASK("one_click_buying", cart.instantBuyWithitemId("1043", {}, 1, done));
    ASK("cart_uncheck_items", cart.cartUncheckItems({}, done));
}

void EveryRequest::settle()
{
    const QString shopId = "0", pending = "1";
    // Sets the cart directly in the shop, so this part doesn't depend on what fillCart has left
    // over.
    shop.fillCart("lin", { { 1043, 3 }, { 1401, 1 } });
    VLCheckOutService flow;
    // The order flow is opened before anything else, and the addresses, delivery, payment and
    // invoices below are then chosen within it. The two shop ids take turns, so that the variants
    // of a method don't all work on the same part of the order.
    ASK("get_order_flow", flow.getOrderFlow(shopId, done));
    ASK("get_order_flow", flow.getOrderFlowV2(shopId, {}, done));

    VLAddressService addresses;
    ASK("save_address", addresses.saveAddress("502", shopId, {}, done));
    ASK("save_address", flow.saveAddress("501", pending, {}, done));
    ASK("list_shop_fare", flow.listShopFare(shopId, {}, {}, done));
    ASK("list_ship_date_type_new", flow.listShipDateType(done));
    // Takes the first delivery that the shop offers. Date key and type are read from the same
    // entry, so that the pair is one the shop will accept when it is submitted below.
    const Value way = ASK("get_shipment_options", flow.getShipmentOptionsForShopID(pending, {}, done))["ship_types"][0];
    const DeliveryChoice delivery { way["ship_date"][0]["k"].text(), way["ship_type"].text() };
    ASK("submit_ship_date_type", flow.submitShipDateType(delivery.dateType, shopId, done));
    ASK("submit_ship_date_type", flow.submitShipDateType(delivery, pending, done));
    ASK("submit_ship_date_type", flow.submitShipDateType2(delivery, shopId, done));
    ASK("submit_package_type", flow.submit_package_type(pending, delivery.shipType, "multi", done));
    ASK("submit_ship_msg", flow.leaveMessage("请轻放", pending, done));
    ASK("submit_ship_msg", flow.leaveMessage2({}, shopId, done));

    ASK("list_payment_type", flow.getpayTypeList2(shopId, done));
    // Both ids of the first payment method are needed: savePayment sends the type alone, the other
    // two send the type together with pay_id.
    const Value payment = ASK("list_payment_type", flow.getpayTypeList(pending, done))["result"][0];
    const QString payType = payment["id"].text(), payId = payment["pay_id"].text();
    ASK("save_payment", flow.savePayment(payType, shopId, done));
    ASK("save_payment", flow.savePaymentType(payType, payId, pending, done));
    ASK("save_payment", flow.savePaymentType2(payType, payId, shopId, done));

    ASK("list_invoice_type", flow.listInvoiceType(pending, done));
    ASK("submit_invoice", flow.submitInvoice(pending, "甲公司", "明细", done));
    ASK("submit_invoice", flow.submitInvoice2(shopId, "乙公司", "明细", done));
    ASK("submit_invoice", flow.addInvoiceTitle("丙公司", "明细", pending, done));
    // Listed only after titles have been submitted, so that there is an entry whose id can be
    // deleted.
    const Value invoice = ASK("list_invoice", flow.listInvoiceByShop(pending, done))["invoice"][0];
    ASK("del_invoice", flow.delInvoiceByID(invoice["id"].text(), pending, done));
    ASK("cancel_invoice", flow.cancelInvoice(pending, done));

    VLCouponAndMoneyService money;
    ASK("check_coupon_exists", money.checkCouponExists(shopId, done));
    // Coupon, gift money and cash are each used and then cancelled in turn, so that one is off the
    // order before the next is tried.
    const Value coupon = ASK("get_valid_coupon", money.getValidCoupon({}, done))["coupons"][0];
    ASK("use_coupon", money.useCoupon(coupon["coupon_num"].text(), {}, done));
    ASK("cancel_coupon_money", money.cancelCouponMoney(pending, done));
    ASK("get_vlmoney_total", money.getMoneyTotal(done));
    ASK("use_vlmoney", money.useMoney({}, "1.00", pending, done));
    ASK("cancel_velora_money", money.cancelVLMoney(pending, done));
    ASK("use_cash_money", money.useMoney("1.00", pending, done));
    ASK("cancel_cash_money", money.cancel_cash_money(pending, done));

    // Opens the flow again with a plain await, without mangling, so the order is submitted from a
    // true reply and not from the leftovers of the tries above.
    await<OrderFlow>([&](auto done) { flow.getOrderFlow(shopId, done); });
    ASK("submit_order_flow", flow.submitOrderFlow(shopId, secret("pay4711x"), done));
    // The first order has been submitted, so the cart is filled again and the flow reopened to
    // give the second variant goods to order.
    shop.fillCart("lin", { { 1043, 1 } });
    await<OrderFlow>([&](auto done) { flow.getOrderFlow(shopId, done); });
    ASK("submit_order_flow", flow.submitOrderFlow2(shopId, {}, done));
}

void EveryRequest::followOrders()
{
    // Orders of the sample shop in different states, because each step needs a fitting one:
    // paying, cancelling, confirming receipt, and looking at a finished order.
    const QString unpaid = "8021457736", unwanted = "8021296054", shipped = "7921309", completed = "8020964410";
    VLOrderService orders;
    ASK("list_order", orders.listOrderForIPhonePage(1, 4, done));
    ASK("list_order", orders.listOrderForIPadPage(1, 4, done));
    ASK("get_type_orders", orders.listTypeOrder(OrdersAwaiting::Payment, done));
    ASK("get_type_orders", orders.listTypeOrder(OrdersAwaiting::Receipt, done));
    ASK("get_orders_type_count", orders.Getorderstypecount(done));
    ASK("get_order", orders.getTypeOrder(completed, done));
    ASK("order_task", orders.checkOrderTask(completed, done));
    ASK("update_invoice_receiver", orders.ReceiverupdateOrder({ unpaid, "林大满", "林小满" }, done));
    ASK("cancel_order", orders.cancelOrder(unwanted, done));
    ASK("get_order_cancel_reason", orders.getCancelOrderReasons(done));
    ASK("submit_order_cancel_reason", orders.submitOrderCancelReasonForID(unwanted, "不想买了", done));

    VLExpressService parcels;
    ASK("list_express", parcels.getExpressList(done));
    ASK("get_express", parcels.getExpress(shipped, done));
    ASK("get_order_express", parcels.GetOrderExpress(shipped, done));
    ASK("express_submit", orders.commitReceived(shipped, done));

    VLCheckOutService paying;
    // The amount comes from the order itself, so that payment is asked for exactly what the shop
    // expects for it.
    const QString owed = ASK("get_order", orders.getTypeOrder(unpaid, done))["payable"].text();
    const Value page = ASK("paycenter", paying.getPayInfo({ { unpaid, owed } }, {}, PayOrderType::Goods, done));
    QString result;
    // Plays the wallet's part: looks up the trade in the shop's state by what follows the last '='
    // of the payment address, then wraps its result in the form that a wallet app hands back. If
    // no trade is found, the text stays empty and the next line fails.
    shop.withWorld([&](sampleshop::World &world) {
        if (const auto *trade = findTrade(world, page["pay_url"].text().section('=', -1)))
            result = "resultStatus={9000};memo={};result={" + secret(trade->walletResult()) + '}';
    });
    // The stored parameters are read within the call, so each try takes what the defaults hold at
    // that moment.
    ASK("paycenter", paying.verifyAlixpayResult(result, UserDefaults::value(lastPayOrderParamsKey).text(), done));
}

void EveryRequest::keepAddressesAndMessages()
{
    VLAddressService book;
    // The ids of province, city and town go from the wide to the narrow; the requests for cities
    // and towns below start from the first two.
    const AddressForm address { "310000", "310100", "310102", "衡山路 1 号", "王芳", "200031", "13611112222" };
    ASK("get_address", book.getAddress(done));
    ASK("add_address", book.addAddress(address, done));
    ASK("modify_address", book.modifyAddressByAddressId("502", address, done));
    ASK("default_address", book.defaultAddressByAddressId("502", done));
    ASK("delete_address", book.deleteAddressByAddressId("503", done));
    ASK("get_province", book.getProvince(done));
    ASK("get_city", book.getCity(address.province_id, done));
    ASK("get_town", book.getTown(address.city_id, done));
    ASK("get_time", book.updateAddress({}, done));

    VLMessageService pushes;
    // The first setting of the list lends its id to both switching and reading.
    const Value setting = ASK("get_message_settings", pushes.getMessageSettings(done))["settings_list"][0];
    ASK("switch_message", pushes.switchMessage(setting["id"].text(), false, done));
    ASK("read_message", pushes.readMessage(setting["id"].text(), {}, {}, done));
    ASK("get_message_discount", pushes.getMessageDiscountForPage(1, 5, done));

    VLMsgCenterService news;
    ASK("news_notification_check", news.getIsNotHaveMsg(done));
    ASK("news_notification_get", news.getSysMessage(done));
    ASK("news_notification_get", news.getMyMessage(done));
    ASK("news_notification_switch", news.getSettingStatus(done));
    ASK("news_notification_switch", news.setSettingStatus(false, VLMsgCenterService::Kind::Personal, done));

    VLPocketCSService questions;
    // The same message first opens a conversation of type 3 and is then added to the existing one,
    // 6001.
    const auto post = VLPocketCSService::Post::text("可以换吗？", "2014-05-13 10:00:00");
    ASK("is_have_unread_feedback", questions.isHaveUnreadFeedback("20140001", done));
    ASK("get_user_feedback_list", questions.getFeedbacklist(1, 10, done));
    ASK("get_user_feedback_detail", questions.getFeedbackDetail("6001", 1, 10, done));
    ASK("get_feedback_type", questions.getFeedbackType("3", done));
    ASK("user_publish_feedback", questions.createFeedback("3", post, done));
    ASK("user_publish_feedback", questions.publishFeedback("6001", post, done));
    ASK("user_choose_relation_id", questions.chooseRelationId("6001", "8020964410", done));
}

void EveryRequest::useWallet()
{
    VLYuanbaoService club;
    ASK("get_signon_status", club.getSignonState(done));
    ASK("do_signon", club.signon(done));
    ASK("list_task", club.getMyTask(done));
    ASK("get_task_detail", club.getTaskDetailByID("1", done));
    ASK("get_cust_yb", club.getMyYuanbaoAccountInfo(done));
    ASK("get_cust_trade", club.getMyYuanbaoTransactionInfoAt(1, 3, done));
    ASK("list_yb_coupon", club.getLQProductList("0", 1, 3, done));
    ASK("get_coupon_details", club.getCouponDetailBy("501", done));
    ASK("get_coupon_by_product", club.getCouponListByPID("1401", done));
    ASK("get_coupon_products", club.getYBProductListByApplyID("501", 1, done));
    // Coupon 501 is looked at before it is exchanged, and the customer's coupons are listed
    // afterwards.
    ASK("yb_exchange", club.exchangeForApplyID("501", done));
    ASK("get_yb_category", club.getYBCateCategory(done));
    ASK("get_products_by_category", club.getYBProductListByCID("1100", 1, 3, done));
    ASK("get_cust_coupon", club.getMyCouponList(done));
    ASK("get_cust_vlmoney", club.getMyVLMoney(done));
    ASK("get_cust_account", club.getMyBalance(done));

    VLCouponAndMoneyService cards;
    ASK("activate_coupon_vlmoney", cards.activateCouponMoney("6100300001", secret("135790"), done));

    VLChargeService topUps;
    const QString number = "13812345678";
    ASK("recharge_price", topUps.getChargePriceList(done));
    // A top-up goes through a chain of replies: the number gives supplier and area, these give the
    // offer for 50, and the offer gives the sale price and product that the order must name.
    const Value line = ASK("recharge_phone_location", topUps.getPhoneLocationByNum(number, done));
    ChargeOrderForm topUp { line["supplier_id"].text(), line["location_area_id"].text(), "50", number };
    const Value offer
        = ASK("recharge_price", topUps.getPriceRangeBySupplierID(topUp.supplierId, topUp.areaId, "50", done));
    // Filled in before the balance and the order are asked for, since both calls below send the
    // sale price.
    topUp.salePrice = offer["sale_price"].text();
    topUp.productId = offer["product_id"].text();
    ASK("recharge_cust_cash", topUps.getBalanceBySalePrice(topUp.salePrice, number, done));
    ASK("recharge_make_order", topUps.makeOrderOnSupplier(topUp, done));
    ASK("recharge_order_list", topUps.getChargeOrderListAtPage(1, 5, done));

    VLLotteryService lottery;
    // The identity number counts as a secret here, the phone number and the name don't.
    const LotterySubmitOrder buyer { "林小满", "1", secret("310104199002290028"), number };
    ASK("lottery_redirect_to_html5", lottery.getlotteryhtml5(done));
    ASK("lottery_get_user_status", lottery.getLotteryuserStatus(done));
    ASK("lottery_submit_order", lottery.getLotterySubmitOrder("lotid=6&MultiNum=1", buyer, done));
    ASK("lottery_get_order_detail", lottery.getLotteryDetail("7200002", done));
    ASK("lottery_get_order_list", lottery.getLotteryOrderList(1, 5, done));
}

void EveryRequest::logInAndGuardAccount()
{
    const QString mobile = "13812345678", email = "lin@example.com", password = secret("s3cret%41+&");
    // Reads from the shop the code that was last sent to this recipient and notes it as a secret.
    // The line that requests the code has to come first.
    const auto codeFor = [&](const QString &recipient) { return secret(codeSentTo(shop, recipient)); };
    VLUserService user;
    ASK("get_cust_info", user.getCustInfo(done));
    ASK("get_myvelora_info", user.getMyveloraInfo(done));
    ASK("get_cms_message_count", user.getCmsMessagecount(done));
    ASK("get_user_tels_and_email", user.getUserTelsAndEmail(done));
    ASK("get_payment_password_isset", user.checkIfSetPaymentPassword(done));

    ASK("loginapi_send_sms_vcode", user.sendSMSverifyCode(mobile, VLUserService::CodePurpose::Identity, done));
    // Each proof fills the fields of one way to prove identity and leaves the others empty: mobile
    // and code, email and code, or the payment password.
    const IdentityProof bySms { .mobile = mobile, .code = codeFor(mobile) };
    ASK("loginapi_check_sms_vcode", user.checkSMSVerifyCode(bySms.code, mobile, {}, done));
    ASK("set_payment_password", user.setPaymentPassword(secret("pay111x"), bySms, done));
    // Already holds the new password, although the next line is the one that changes pay111x into
    // pay222x. The proof is used only after that, for the login password and the new mobile.
    const IdentityProof byPassword { .paymentPassword = secret("pay222x") };
    ASK("change_payment_password", user.changePaymentPasswordWithOldPassword("pay111x", "pay222x", done));
    ASK("check_payment_password", user.checkPaymentPassword("pay222x", {}, done));

    ASK("loginapi_send_email_vcode", user.sendEmailVerifyCode(email, done));
    const IdentityProof byEmail { .email = email, .code = codeFor(email) };
    ASK("loginapi_check_email_vcode", user.checkEmailVerifyCode(byEmail.code, email, {}, done));
    // The password changes to an interim one by email proof and back by payment password. The
    // second change must end on `password`, because the logins below use it.
    ASK("account_reset_password", user.resetPassword(secret("between1"), byEmail, done));
    ASK("account_reset_password", user.resetPassword(password, byPassword, done));
    const QString newMobile = "13700001111";
    ASK("loginapi_send_sms_vcode", user.sendSMSverifyCode(newMobile, VLUserService::CodePurpose::NewMobile, done));
    // This code went to the new number and shows that it can be reached; byPassword shows that it
    // is the customer who asks.
    const QString newCode = codeFor(newMobile);
    ASK("account_bind_mobile", user.bindMobile(newMobile, newCode, {}, byPassword, done));

    ASK("login_user", user.signInForH5(done));
    ASK("login_user", user.signInForUser("lin", password, done));
    ASK("login_user", user.signInForUserEncodePwsAndPost("lin", password, {}, done));
    // The proof for a third-party login is the lower-case MD5 of the user id, a comma and the
    // configured salt. Whoever has it can log in as user 7, so it is noted as a secret.
    const QString proof = secret(Utilities::md5("7," + Configuration::value("salts.third_login").text()).toLower());
    ASK("login_third", user.thirdLogin("sina", "7", proof, done));
    // No request of the client sends this code, so it is created directly in the shop's state
    // before codeFor can read it.
    shop.withWorld([](sampleshop::World &world) { world.codes.send("alipay:7", world.now()); });
    const QString grant = codeFor("alipay:7");
    ASK("ali_oauth_token", user.alipayOAuthWithUserId("7", grant, done));
    // Ends the session after everything that needs it; what follows registers new customers and
    // needs none.
    ASK("logout_user", user.signOutUser(done));

    const QString newcomer = "13700002222";
    ASK("reg1", user.signupWith(newcomer, password, "1", done));
    // The first step of the registration has sent this code, and the second step needs it.
    const QString activation = codeFor(newcomer);
    ASK("reg2", user.verify(newcomer, activation, "1", done));
    // The reply gives only the key of the captcha. Its text, which a person would read from the
    // picture, is looked up in the shop's state in the next line.
    CaptchaAnswer captcha { ASK("get_captcha", user.signupGet_captcha(done))["captcha_key"].text() };
    shop.withWorld([&](sampleshop::World &world) { captcha.code = world.codes.captchaText(captcha.key); });
    ASK("reg_email", user.signupWithEmail("wang@example.com", password, captcha, done));
}

void EveryRequest::askForTimeAndSwitches()
{
    VLConfigService switches;
    ASK("get_config", switches.getConfig(done));
    VLUserLogService log;
    ASK("parse_client_log", log.postData("log_data=[1]\n", done));

    VLTimestampService time;
    ASK("get_timestamp", time.getTimestampForLauch(done));
    ASK("get_timestamp", time.getPushTimestamp(done));
    ASK("get_time", time.getTimestamp({}, done));
    ASK("get_time", time.checkUpdate({}, done));
    ASK("get_time", time.getUpdateMsg(done));
}

#undef ASK

// Joins the contents of all files below the documents, caches and temporary folders into one text
// that can be searched.
QString allThatIsOnDisk()
{
    // Settings that are still in memory have to reach the disk first, or a secret among them would
    // be missed.
    UserDefaults::flush();
    QString contents;
    for (const QString &folder : { Files::documents(), Files::caches(), Files::temporary() }) {
        for (QDirIterator files(folder, QDir::Files, QDirIterator::Subdirectories); files.hasNext();) {
            // next() moves on and gives the path, which filePath() then repeats for the same file.
            // The session's own file is left out because it has to hold the token.
            if (!files.next().endsWith("/VLUserInfo.plist")) // The session itself.
                contents += QString::fromUtf8(Files::read(files.filePath()));
        }
    }
    return contents;
}

}

TEST_F(EveryRequest, forListsTakesAnyReply)
{
    askForLists();
}

TEST_F(EveryRequest, aboutProductsTakesAnyReply)
{
    askAboutProducts();
}

TEST_F(EveryRequest, forContentTakesAnyReply)
{
    askForContent();
}

// One test for three areas, so that they share a shop and a session and run in the order of a
// purchase.
TEST_F(EveryRequest, ofBuyingTakesAnyReply)
{
    fillCart();
    settle();
    followOrders();
}

// The log-in area comes last, because it signs the customer out and the other areas need the
// session.
TEST_F(EveryRequest, ofTheAccountTakesAnyReply)
{
    askForTimeAndSwitches();
    keepAddressesAndMessages();
    useWallet();
    logInAndGuardAccount();
}

TEST_F(EveryRequest, isListedAndLeavesNoSecretBehind)
{
    // Each line then asks just once. Only true replies matter here, as it is they that carry what
    // might be written down.
    tries = 0;
    // The token of the session from SetUp, noted now because the logins at the end of the story
    // may replace it.
    secrets.append(VLUserInfo::sharedUserInfo().tokenId);
    setVerbose(true);
    // From here on, debug lines go into a buffer until the traces are collected, so every area has
    // to run in between.
    testing::internal::CaptureStderr();
    askForLists();
    askAboutProducts();
    askForContent();
    fillCart();
    settle();
    followOrders();
    askForTimeAndSwitches();
    keepAddressesAndMessages();
    useWallet();
    logInAndGuardAccount();
    const QString traces = QString::fromStdString(testing::internal::GetCapturedStderr()) + allThatIsOnDisk();

    // Proves first that the traces hold both debug lines and cached replies. With an empty text,
    // the search for secrets would succeed without having looked at anything.
    EXPECT_TRUE(traces.contains("action=login_user") && traces.contains("show_1st")) << "Debug lines and reply cache";
    for (const QString &secret : std::as_const(secrets)) {
        // Finds a secret only as a whole word, so that a short code such as 1234 isn't seen within
        // 912345. The end is a lookahead instead of \b, since a secret may end in a sign like &,
        // after which \b would demand a letter or digit. Signs such as + need escaping.
        const QRegularExpression asAWord("\\b" + QRegularExpression::escape(secret) + "(?!\\w)");
        EXPECT_FALSE(traces.contains(asAWord)) << secret.toStdString();
    }

    // These hand no reply to a caller. The tests of those who send them have their exchanges.
    askedActions += { "app_arouse", "parse_error_log", "send_token", "get_9k9_is_update" };
    // Goes by the shop's list, so an action that is added to the shop without a line above makes
    // this test fail.
    for (const QString &action : sampleshop::actionNames())
        EXPECT_TRUE(askedActions.contains(action)) << "No line for " << action.toStdString();
}
