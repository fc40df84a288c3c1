#include "app/screens.h"

#include "base/configuration.h"
#include "features/account/address/address_list_view_controller.h"
#include "features/account/address/single_address_view_controller.h"
#include "features/account/my_velora_table_view_controller.h"
#include "features/account/my_wish_view_controller.h"
#include "features/account/regist_success_view_controller.h"
#include "features/account/settings/about_view_controller.h"
#include "features/account/settings/h5_help_view_controller.h"
#include "features/account/settings/settings_table_view_controller.h"
#include "features/cart/cart_vc.h"
#include "features/cart/promotion_lists.h"
#include "features/checkout/h5_settlement_view_controller.h"
#include "features/checkout/pay_center_view_controller.h"
#include "features/club/offers/gift_item_view_controller.h"
#include "features/club/tasks/my_task_view_controller.h"
#include "features/club/welfare_home_controller.h"
#include "features/customer_service/chat/feedback_vc.h"
#include "features/customer_service/pocket_cs_vc.h"
#include "features/discover/iwant_h5_view_controller.h"
#include "features/discover/iwant_home_view_controller.h"
#include "features/discover/posting/iwant_director.h"
#include "features/home/home_view_controller.h"
#include "features/home/pages/cms_base_view_controller.h"
#include "features/home/pages/nine_nine_view_controller.h"
#include "features/home/recommendations/guess_you_like_view_controller.h"
#include "features/lists/product_list_vc.h"
#include "features/login/h5_login_view_controller.h"
#include "features/login/login_vc.h"
#include "features/login/registration/register_vc.h"
#include "features/lottery/lottery_view_controller.h"
#include "features/lottery/ticket_h5_view_controller.h"
#include "features/messages/feedback_table_view_controller.h"
#include "features/messages/my_message_view_controller.h"
#include "features/orders/detail/my_order_detail_vc.h"
#include "features/orders/lists/my_order_confirm_vc.h"
#include "features/orders/lists/my_order_payment_vc.h"
#include "features/orders/lists/my_order_vc.h"
#include "features/orders/parcels/g_exp_detail_view_controller.h"
#include "features/product/history/glanced_product_view_controller.h"
#include "features/product/single_product_view_controller.h"
#include "features/reviews/mine/my_review_vc.h"
#include "features/sales/channel/mix_view_controller.h"
#include "features/sales/flash_price_ctrlor.h"
#include "features/sales/pavilion/guan_view_controller.h"
#include "features/sales/ranks/bang_first_view_controller.h"
#include "features/sales/ranks/rank_lists.h"
#include "features/sales/timed/kill_view_controller.h"
#include "features/search/main_category.h"
#include "features/search/scanner/scan_result_ctrlor.h"
#include "features/search/scanner/scanner_view_controller.h"
#include "features/search/search_view_controller.h"
#include "features/security/security_center_vc.h"
#include "features/settlement/order_settlement_view_controller.h"
#include "features/shake/shake_view_controller.h"
#include "features/shops/shop_info_view_controller.h"
#include "features/shops/shop_products_view_controller.h"
#include "features/shops/shop_proload_view_controller.h"
#include "features/shops/shop_view_controller.h"
#include "features/shops/web_shop_view_controller.h"
#include "features/wallet/coupons/coupon_list_controller.h"
#include "features/wallet/coupons/cp_activate_view_controller.h"
#include "features/wallet/coupons/gift_card_controller.h"
#include "features/wallet/cust_info_page.h"
#include "features/wallet/top_up/charge_view_controller.h"
#include "shell/screens.h"

// For an entry whose arguments are those of the screen's constructor.
template <class Screen, class... Args>
static void fill(Destination<Args...> &entry)
{
    entry.make = [](const Args &...args) { return make<Screen>(args...); };
}

// In the order of shell/screens.h, a line each: fill<MyWishViewController>(all.wishes);
void fillScreens()
{
    Screens &all = screens();

    // Login.
    using WebLogin = H5LoginAndRegisterViewController;
    all.nativeLogin = [](Action<bool> completion) { return make<VLLoginVC>(completion); };
    all.webLogin = [](Action<bool> completion) { return make<WebLogin>(WebLogin::Type::Login, completion); };
    fill<VLRegisterVC>(all.registration);
    fill<RegistSuccessViewController>(all.registrationSuccess);

    // The roots of the tabs.
    fill<searchViewController>(all.search);
    fill<VLMainCategoryVC>(all.categories);
    fill<VLCartVC>(all.cart);
    fill<HomeViewController>(all.home);
    fill<MyVeloraTableViewController>(all.account);

    // Promotions.
    fill<CMSBaseViewController>(all.cmsPage);
    fill<GuessYouLikeViewController>(all.guessYouLike);
    fill<KillViewController>(all.kill);
    fill<SeckillViewController>(all.seckill);
    fill<VL9k9ViewController>(all.nineNine);
    fill<GuanViewController>(all.pavilion);
    fill<MIXViewController>(all.channel);
    fill<FlashPriceCtrlor>(all.flashPrices);
    fill<VLBangFirstViewController>(all.rankLists);
    fill<ListBestSellController>(all.bestSellers);
    fill<ListNewHotController>(all.newBooks);
    fill<List5ViewController>(all.fiveStars);

    // Finding products.
    fill<SearchFloatView>(all.searchFromHome);
    fill<ListSearchFloatView>(all.searchFromList);
    all.searchResults.make = [](const auto &filter) { return make<VLProductListVC>(ProductListType::Search, filter); };
    all.categoryProducts.make
        = [](const auto &filter) { return make<VLProductListVC>(ProductListType::Category, filter); };
    fill<ScannerViewController>(all.barcodeScanner);
    fill<ScanResultCtrlor>(all.barcodeResult);

    // Merchants.
    fill<ShopProloadViewController>(all.shopPreloader);
    fill<ShopViewController>(all.nativeShop);
    fill<WebShopViewController>(all.webShop);
    fill<ShopProductsViewController>(all.shopProducts);
    fill<ShopInfoViewController>(all.shopInfo);

    // Products.
    fill<GlancedProductViewController>(all.history);
    fill<VLMyReviewVC>(all.myReviews);
    fill<SingleProductViewController>(all.product);
    fill<NormalPromotionViewController>(all.promotionProducts);

    // Paying, and what follows.
    all.settlement.make = [](const QString &shopId) -> Ref<ui::ViewController> {
        if (Configuration::value("native_checkout").flag())
            return make<OrderSettlementViewController>(shopId);
        return make<H5SettlementViewController>(shopId);
    };
    fill<PayCenterViewController>(all.payCentre);
    all.ticketPayment.make = [](const OrderAmount &ticket) {
        return make<PayCenterViewController>(QList { ticket }, PayOrderType::Lottery);
    };
    all.payResult.make
        = [](bool isPaid) { return make<PayCenterViewController>(isPaid ? PayState::Paid : PayState::Failed); };
    fill<VLMyOrderVC>(all.myOrders);
    fill<VLMyOrderDetailVC>(all.order);
    fill<VLMyOrderPaymentVC>(all.ordersAwaitingPayment);
    fill<VLMyOrderConfirmVC>(all.ordersAwaitingReceipt);
    fill<GExpDetailViewController>(all.parcels);

    // The account.
    fill<SingleAddressViewController>(all.receiverChange);
    fill<MyWishViewController>(all.wishes);
    fill<AddressListViewController>(all.addresses);
    fill<SettingsTableViewController>(all.settings);
    fill<H5HelpViewController>(all.help);
    fill<AboutViewController>(all.about);
    fill<FeedbackTableViewController>(all.feedback);
    fill<MyMessageViewController>(all.messages);
    fill<VLSecurityCenterVC>(all.securityCentre);
    fill<VLPocketCSVC>(all.customerService);
    all.newQuestion.make = VLFeedbackVC::ofNewQuestion;
    all.question.make = [](const QString &id) { return VLFeedbackVC::ofQuestion(id); };

    // Wallet and welfare club.
    fill<CouponListController>(all.coupons);
    fill<GiftCardController>(all.giftCards);
    fill<CPActivateViewController>(all.activateCard);
    fill<CustInfoViewController>(all.balance);
    fill<CustPointsController>(all.points);
    fill<ChargeViewController>(all.topUp);
    fill<ChargeViewController>(all.topUpAgain);
    fill<WelfareHomeController>(all.welfareClub);
    fill<MyTaskViewController>(all.tasks);
    fill<GiftItemViewController>(all.couponProducts);

    // Discover and games.
    fill<LotteryViewController>(all.lottery);
    fill<TicketH5ViewController>(all.ticket);
    fill<IWantHomeViewController>(all.discover);
    fill<IWantH5ViewController>(all.discoverPage);
    all.startPost = IWantDirector::directFromViewController;
    fill<VLShakeViewController>(all.shake);
}
