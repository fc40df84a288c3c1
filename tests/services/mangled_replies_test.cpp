/*
 * Checks that each service call listed here still answers when its reply comes back damaged. A
 * table pairs an action name with a call on a service. The test makes each call once undamaged,
 * keeps the original data of that reply, and lets a generator seeded with the action name derive
 * distinct damaged bodies from it. Each body is handed to the test shop just before the call is
 * repeated, and the answers are collected afterwards. An answer passes if it is a record without
 * an error or an error with a message.
 */
#include "services/account/address_service.h"
#include "services/account/user_service.h"
#include "services/account/wishlist_service.h"
#include "services/content/ads_service.h"
#include "services/content/cms_service.h"
#include "services/content/flash_service.h"
#include "services/content/magazine_service.h"
#include "services/content/mix_service.h"
#include "services/content/shake_service.h"
#include "services/content/shop_service.h"
#include "services/content/sorvane_service.h"
#include "services/messages/message_service.h"
#include "services/messages/msg_center_service.h"
#include "services/messages/pocket_cs_service.h"
#include "services/product/bang_service.h"
#include "services/product/product_service.h"
#include "services/product/review_service.h"
#include "services/search/category_service.h"
#include "services/search/filter_service.h"
#include "services/search/merchandise.h"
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
#include "support/service_test.h"

#include <random>

// Whatever a server sends, a service answers with a record or an error. The sanitizers see to the rest.

namespace {

// A callback for any kind of reply.
struct Done {
    // The target type picks Reply: a service method that takes an Action<const SomeReply &> makes
    // the compiler instantiate this conversion for SomeReply. So one Done fits every call in the
    // table without naming reply types there.
    template <class Reply>
    operator Action<const Reply &>() const
    {
        // The lambda captures a copy of the member instead of this, because Done is passed by
        // value and may be gone when the reply arrives. Passing reply on compiles only if Reply
        // converts to const VLModel &.
        return Action<const Reply &>::unowned([hear = hear](const Reply &reply) { hear(reply); });
    }

    // Sees replies as their common base, so the test can judge only what VLModel itself holds: the
    // error flag, the message and the original data.
    Action<const VLModel &> hear;
};

// The action is both the name under which the shop is given damaged bodies and the seed for making
// them. It has to be the request whose reply is to be damaged, which need not resemble the method
// called: updateAddress() is listed under "get_time".
struct Question {
    QString action;
    // Called once for the undamaged reply and then once for each damaged body, so it must be
    // repeatable with the same arguments.
    std::function<void(Done)> ask;
};

// Service has to be named by the caller, since it can't be deduced from a generic lambda. Any
// default-constructible type will do: with std::list<VLShakeService>, the question appends a new
// service at each call, while the earlier ones stay alive and in place.
template <class Service>
Question asks(const QString &action, std::function<void(Service &, Done)> ask)
{
    // std::function needs a copyable callable, so the service is held by a shared pointer. Copies
    // of the question then use the same instance, which lives as long as one of them does, and
    // thus across all repeated calls.
    return { action, [service = std::make_shared<Service>(), ask](Done done) { ask(*service, done); } };
}

// One line for each request whose reply is assembled. They are asked in this order as "lin", and must succeed.
QList<Question> questions()
{
    // clang-format off
    return {
        asks<VLSearchService>("all_search", [](auto &s, Done done) { s.allNewSearchByKeyword("南枝", {}, done); }),
        asks<VLSearchService>("suggest", [](auto &s, Done done) { s.suggest("耳机", done); }),
        asks<VLSearchService>("list_isbn_product", [](auto &s, Done done) { s.listIsbnProduct("9787999014010", done); }),
        asks<VLSearchService>("voice_search", [](auto &s, Done done) { s.VoiceSearchProuduct("远山", done); }),
        asks<VLCategoryService>("list_category", [](auto &s, Done done) { s.listCategoryByMerchandise({ "1101" }, done); }),
        asks<VLCategoryService>("list_category_1st", [](auto &s, Done done) { s.listCategory1st(done); }),
        asks<VLCategoryService>("list_category_1st", [](auto &s, Done done) { s.listCategory1stWithEbook(done); }),
        asks<VLCategoryService>("list_category_3st", [](auto &s, Done done) { s.listCategory3st("1300", done); }),
        asks<VLFilterService>("list_filter", [](auto &s, Done done) { s.getCateFilterWithCategoryId("1100", {}, done); }),
        asks<VLFilterService>("list_search_filter", [](auto &s, Done done) { s.getSearchFilterWithKeyword("大衣", {}, done); }),
        asks<VLBangService>("list_newhot", [](auto &s, Done done) { s.listNewhot(3, 1, done); }),
        asks<VLBangService>("list_topsearch", [](auto &s, Done done) { s.listTopsearch(3, 1, done); }),
        asks<VLBangService>("list_bang_new", [](auto &s, Done done) { s.listBangNew2ndWithType("sales_1-1301", 1, done); }),
        asks<VLBangService>("list_promo", [](auto &s, Done done) { s.listPromo({}, {}, 1, 0, 3, done); }),
        asks<VLBangService>("list_reco", [](auto &s, Done done) { s.listReco(1, 3, done); }),
        asks<VLBangService>("list_product_bestsell", [](auto &s, Done done) { s.listProductBestsellpage(1, 3, done); }),
        asks<VLMixService>("channel", [](auto &s, Done done) { s.getMixData({ "-300" }, done); }),
        asks<VLSorvaneService>("get_outlets_categories", [](auto &s, Done done) { s.getSorvaneCategories(done); }),
        asks<VLSorvaneService>("get_outlets_brands", [](auto &s, Done done) { s.getSorvaneBrands("1100", "1", "3", done); }),
        asks<VLSorvaneService>("get_outlets_products", [](auto &s, Done done) { s.getSorvaneproducts({ "0" }, {}, "1", "3", done); }),
        asks<VLFlashService>("get_daily_flash_price", [](auto &s, Done done) { s.getFlashPriceList("3", "0", done); }),

        asks<VLProductService>("get_product", [](auto &s, Done done) { s.getProductV2("1042", s.WholePage, done); }),
        asks<VLProductService>("get_send_time", [](auto &s, Done done) { s.getSendTime("1043", {}, {}, done); }),
        asks<VLProductService>("get_shop_dsr", [](auto &s, Done done) { s.getShopDSR("2001", done); }),
        asks<VLProductService>("get_product_contenthtml", [](auto &s, Done done) { s.getProductContenthtml("1043", {}, done); }),
        asks<VLProductService>("list_buytogether", [](auto &s, Done done) { s.getList_buytogether("1401", done); }),
        asks<VLProductService>("list_bastsell", [](auto &s, Done done) { s.getBangList("01.03", "recent7", done); }),
        asks<VLProductService>("list_homepage_recommendation", [](auto &s, Done done) { s.GetListProductRecommend(1, 3, done); }),
        asks<VLReviewService>("get_product_reviews", [](auto &s, Done done) { s.getReviewListByProductId("1201", done); }),
        asks<VLReviewService>("get_review_and_feedbacks", [](auto &s, Done done) { s.getReviewDetailByReviewID("112010000", {}, 1, done); }),
        asks<VLReviewService>("get_my_review_product", [](auto &s, Done done) { s.getMyReviewsForPage(1, 5, done); }),
        asks<VLReviewService>("get_wonderful_review", [](auto &s, Done done) { s.getWonderfulReview("1201", done); }),
        asks<VLReviewService>("get_review_list", [](auto &s, Done done) { s.getReviewListById("1201", 1, 3, {}, done); }),

        asks<VLCartService>("add_cart", [](auto &s, Done done) { s.addCart("104201.1-1907,1302,1502,1441", done); }),
        asks<VLCartService>("list_cart", [](auto &s, Done done) { s.listCart(done); }),
        asks<VLCartService>("list_cart", [](auto &s, Done done) { s.listCartRows(done); }),
        asks<VLCartService>("get_promo_by_id", [](auto &s, Done done) { s.getPromoProductListByPromoID("321", 1, 5, done); }),
        asks<VLCheckOutService>("get_order_flow", [](auto &s, Done done) { s.getOrderFlow("0", done); }),
        asks<VLCheckOutService>("get_order_flow", [](auto &s, Done done) { s.getOrderFlowV2("0", {}, done); }),
        asks<VLCheckOutService>("get_shipment_options", [](auto &s, Done done) { s.getShipmentOptionsForShopID("1", {}, done); }),
        asks<VLCheckOutService>("list_payment_type", [](auto &s, Done done) { s.getpayTypeList("1", done); }),
        asks<VLCheckOutService>("list_shop_fare", [](auto &s, Done done) { s.listShopFare("0", {}, {}, done); }),
        asks<VLCheckOutService>("submit_invoice", [](auto &s, Done done) { s.submitInvoice("1", "A", "B", done); }),
        asks<VLCheckOutService>("list_invoice", [](auto &s, Done done) { s.listInvoiceByShop("1", done); }),
        asks<VLCheckOutService>("list_invoice_type", [](auto &s, Done done) { s.listInvoiceType("1", done); }),
        asks<VLOrderService>("list_order", [](auto &s, Done done) { s.listOrderForIPhonePage(1, 4, done); }),
        asks<VLOrderService>("get_type_orders", [](auto &s, Done done) { s.listTypeOrder(OrdersAwaiting::Payment, done); }),
        asks<VLOrderService>("get_order", [](auto &s, Done done) { s.getTypeOrder("8020964410", done); }),
        asks<VLOrderService>("get_order_cancel_reason", [](auto &s, Done done) { s.getCancelOrderReasons(done); }),
        asks<VLExpressService>("list_express", [](auto &s, Done done) { s.getExpressList(done); }),
        asks<VLExpressService>("get_order_express", [](auto &s, Done done) { s.GetOrderExpress("7921309", done); }),
        asks<VLUserService>("login_user", [](auto &s, Done done) { s.signInForH5(done); }),
        asks<VLUserService>("get_cms_message_count", [](auto &s, Done done) { s.getCmsMessagecount(done); }),
        asks<VLUserService>("get_myvelora_info", [](auto &s, Done done) { s.getMyveloraInfo(done); }),
        asks<VLUserService>("get_user_tels_and_email", [](auto &s, Done done) { s.getUserTelsAndEmail(done); }),
        asks<VLUserService>("get_payment_password_isset", [](auto &s, Done done) { s.checkIfSetPaymentPassword(done); }),
        asks<VLAddressService>("get_address", [](auto &s, Done done) { s.getAddress(done); }),
        asks<VLAddressService>("get_time", [](auto &s, Done done) { s.updateAddress({}, done); }),
        asks<VLMessageService>("get_message_settings", [](auto &s, Done done) { s.getMessageSettings(done); }),
        asks<VLMessageService>("get_message_discount", [](auto &s, Done done) { s.getMessageDiscountForPage(1, 5, done); }),
        asks<VLMsgCenterService>("news_notification_check", [](auto &s, Done done) { s.getIsNotHaveMsg(done); }),
        asks<VLMsgCenterService>("news_notification_get", [](auto &s, Done done) { s.getSysMessage(done); }),
        asks<VLMsgCenterService>("news_notification_switch", [](auto &s, Done done) { s.getSettingStatus(done); }),
        asks<VLPocketCSService>("is_have_unread_feedback", [](auto &s, Done done) { s.isHaveUnreadFeedback("20140001", done); }),
        asks<VLPocketCSService>("get_user_feedback_list", [](auto &s, Done done) { s.getFeedbacklist(1, 10, done); }),
        asks<VLPocketCSService>("get_user_feedback_detail", [](auto &s, Done done) { s.getFeedbackDetail("6001", 1, 10, done); }),
        asks<VLWishlistService>("list_wishlist", [](auto &s, Done done) { s.listWishlist(1, 3, done); }),
        asks<VLShopService>("get_mixshop_show_type", [](auto &s, Done done) { s.getShopShowtype("2001", 1, done); }),
        asks<VLShopService>("shop_main", [](auto &s, Done done) { s.getShopHome("2001", done); }),
        asks<VLShopService>("shop_search", [](auto &s, Done done) { s.searchInShop("2001", 1, 3, { "1100" }, done); }),
        asks<VLCouponAndMoneyService>("get_valid_coupon", [](auto &s, Done done) { s.getValidCoupon({}, done); }),
        asks<VLYuanbaoService>("get_signon_status", [](auto &s, Done done) { s.getSignonState(done); }),
        asks<VLYuanbaoService>("list_task", [](auto &s, Done done) { s.getMyTask(done); }),
        asks<VLYuanbaoService>("get_task_detail", [](auto &s, Done done) { s.getTaskDetailByID("1", done); }),
        asks<VLYuanbaoService>("get_cust_yb", [](auto &s, Done done) { s.getMyYuanbaoAccountInfo(done); }),
        asks<VLYuanbaoService>("get_cust_trade", [](auto &s, Done done) { s.getMyYuanbaoTransactionInfoAt(1, 3, done); }),
        asks<VLYuanbaoService>("list_yb_coupon", [](auto &s, Done done) { s.getLQProductList("0", 1, 3, done); }),
        asks<VLYuanbaoService>("get_coupon_details", [](auto &s, Done done) { s.getCouponDetailBy("501", done); }),
        asks<VLYuanbaoService>("get_coupon_by_product", [](auto &s, Done done) { s.getCouponListByPID("1401", done); }),
        asks<VLYuanbaoService>("get_yb_category", [](auto &s, Done done) { s.getYBCateCategory(done); }),
        asks<VLYuanbaoService>("get_coupon_products", [](auto &s, Done done) { s.getYBProductListByApplyID("501", 1, done); }),
        asks<VLYuanbaoService>("get_cust_coupon", [](auto &s, Done done) { s.getMyCouponList(done); }),
        asks<VLYuanbaoService>("get_cust_vlmoney", [](auto &s, Done done) { s.getMyVLMoney(done); }),
        asks<VLChargeService>("recharge_price", [](auto &s, Done done) { s.getChargePriceList(done); }),
        asks<VLChargeService>("recharge_order_list", [](auto &s, Done done) { s.getChargeOrderListAtPage(1, 5, done); }),
        asks<VLLotteryService>("lottery_get_order_list", [](auto &s, Done done) { s.getLotteryOrderList(1, 5, done); }),
        asks<VLCmsService>("list_cms_info", [](auto &s, Done done) { s.listCmsInfo(CmsPage::Account, done); }),
        asks<VLMagazineService>("list_maz", [](auto &s, Done done) { s.getMagazineList(done); }),
        asks<std::list<VLShakeService>>("waggle_get_config", [](auto &s, Done done) { s.emplace_back().getShakeConfig(done); }),
        asks<VLAdsService>("ad_cpc", [](auto &s, Done done) { s.requestForAdsInHomePage({ 1, 3 }, done); }),
    };
    // clang-format on
}

// Spoils a reply in ways that are the same at every run.
class Mangler {
public:
    // Equal seeds and equal replies give equal bodies, so a failure for one action can be repeated
    // whatever other actions run before it.
    explicit Mangler(const QByteArray &seed)
    {
        std::seed_seq seeds(seed.begin(), seed.end());
        chance_.seed(seeds);
    }

    // Small replies often come out unharmed, or harmed alike: asking again would show nothing new.
    QByteArrayList differentManglings(const Value &reply, int tries)
    {
        // The unharmed reply goes in first so that the search for duplicates also rejects
        // manglings that changed nothing.
        QByteArrayList bodies { reply.json() };
        for (int count = 0; count < tries; ++count) {
            // A rejected body still uses up its try, so tries is an upper limit. With 20 tries, of
            // which 4 come out unharmed and 3 repeat earlier ones, 13 bodies are left.
            if (const QByteArray body = mangle(reply); !bodies.contains(body))
                bodies.append(body);
        }
        // Drops the unharmed reply again. The result is empty if no try changed anything.
        return bodies.sliced(1);
    }

private:
    // Each body draws its own rate of damage. With one in 3, a value four levels down escapes the
    // replacement of itself and the three above it in about 20% of cases, (2/3)^4; with one in 100
    // it does so in about 96%.
    QByteArray mangle(const Value &reply)
    {
        // Mostly light damage, or little would be left of the deeper parts.
        oneIn_ = QList { 3, 10, 30, 100 }[below(4)];
        // Starts with the parts, not with mangled(), so the outermost value is never replaced as a
        // whole and its errorCode stays.
        const QByteArray json = withMangledParts(reply).json();
        // About one body in ten is also cut short, which gives broken JSON instead of odd values.
        // The length kept is below the full size, so at least one byte goes: of 40 bytes, 0 to 39
        // remain.
        return below(10) == 0 ? json.left(below(json.size())) : json;
    }

    // Gives 0 to limit - 1; limit must be positive, as 0 would divide by zero. The remainder is
    // used instead of std::uniform_int_distribution because the results of that differ between
    // standard libraries, while those of std::mt19937 are fixed.
    qsizetype below(qsizetype limit) { return chance_() % limit; }

    // Absent means that it is dropped.
    Value mangled(const Value &value)
    {
        // With oneIn_ at 10, nine values in ten are kept and searched for parts to damage. A value
        // that is replaced isn't searched any further.
        if (below(oneIn_) != 0)
            return withMangledParts(value);
        // Three of the 16 choices are absent, so a replaced value is dropped in about 3 of 16
        // cases. The others aim at typical assumptions: wrong types, a negative number, 1e308,
        // which fits a double but no integer type, an integer that a double can't hold exactly, a
        // placeholder of QString::arg(), and the right value one level too deep in a list or a
        // dictionary.
        const QList<Value> others { {}, {}, {}, nullptr, true, 0, -1, 1e308, std::numeric_limits<qint64>::max(), "",
            "%1", Value::list(), Value::list({ value }), Value::list({ nullptr, 7, "x" }), Value::dictionary(),
            Value::dictionary({ { "0", value } }) };
        return others[below(others.size())];
    }

    // Calls mangled() for each part, which calls back here for those it keeps, so the damage can
    // reach every depth. A value with neither elements nor entries comes back as it was.
    Value withMangledParts(const Value &value)
    {
        // A list is rebuilt from nothing, so that elements can be left out. Anything else starts
        // as a copy, in which entries are then overwritten.
        Value result = value.isList() ? Value::list() : value;
        for (const Value &element : value.elements()) {
            // Dropping an element closes the gap: [a, b, c] without b becomes [a, c], and the
            // later elements move to other indexes.
            if (const Value part = mangled(element); !part.isAbsent())
                result.append(part);
        }
        for (const auto &[key, part] : value.entries()) {
            // Applies at every depth, not just to the outermost dictionary. Unlike in the list
            // above, an absent part isn't filtered here but handed to set().
            if (key != "errorCode") // Or nothing would be assembled.
                result.set(key, mangled(part));
        }
        return result;
    }

    // Every call of below() takes the next number. Adding, removing or reordering draws, or
    // changing the list of replacements, therefore changes the bodies made from then on.
    std::mt19937 chance_;
    // Set anew for each body by mangle(). Left at 1, it would have every part replaced, as
    // below(1) is always 0.
    int oneIn_ = 1;
};

}

TEST_F(ServiceTest, mangledRepliesBecomeRecordsOrErrors)
{
    // The most bodies for one question; duplicates and unharmed ones reduce the number.
    constexpr int Tries = 20;
    const QString UnpackedType = "application/octet-stream"; // Packing each reply would only cost time.
    // Comes before questions(), which constructs all the services at once, ahead of the first
    // request.
    logIn("lin");
    for (const auto &[action, ask] : questions()) {
        // Names the action in failure messages. Some actions are listed twice, such as "list_cart"
        // for listCart() and listCartRows(), so the name alone may not tell which call failed.
        SCOPED_TRACE(action.toStdString());
        Heard<VLModel> heard;
        ask({ heard });
        // Asked before this question has put any damaged body in place, so that there is a good
        // reply to derive them from.
        const VLModel truth = heard.next();
        // ASSERT leaves the whole test, so the questions after a failing one aren't asked. Without
        // a good reply there would be nothing to mangle.
        ASSERT_FALSE(truth.hasError) << truth.errorMsg.toStdString();

        // A reply is kept either as a dictionary or as a list. The reference relies on truth,
        // which lasts until the end of this round.
        const Value &whole = truth.dictOriginalData ? truth.dictOriginalData : truth.arrayOriginalData;
        QList<sampleshop::Fault> faults;
        // The list of bodies is returned by value and doesn't depend on the temporary Mangler.
        for (const QByteArray &body : Mangler(action.toUtf8()).differentManglings(whole, Tries)) {
            // Each body is registered just before the request meant to receive it. Replies are
            // only taken up in the next loop, so up to 20 requests of one service can be under way
            // together.
            faults.append(shop.on(action).body(body, UnpackedType));
            ask({ heard });
        }
        // Guards the rest of the round: without bodies the loop below would check nothing, and
        // last() must not be called on an empty list.
        ASSERT_FALSE(faults.isEmpty());
        // Takes one reply for each body sent. They are only counted, not matched to the body that
        // caused them.
        for (qsizetype left = faults.size(); left > 0; --left) {
            const VLModel reply = heard.next();
            // Damage that a service can live with may still yield a record, and its contents
            // aren't compared. An error, however, must come with a text.
            EXPECT_TRUE(!reply.hasError || !reply.getErrorMsg().isEmpty());
        }
        // The checks above would also pass if the service answered from something it had kept. One
        // hit on the last body shows that the last call really fetched it, and fetched it once.
        EXPECT_EQ(faults.last().hits(), 1) << "The service doesn't ask for this action each time.";
    }
}
