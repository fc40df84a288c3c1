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
#include "features/cart/promotions/promotion_lists.h"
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

namespace {

using Screen = Ref<ui::ViewController>;

// For an entry whose arguments are those of the screen's constructor.
template <class T>
constexpr auto of = [](const auto &...args) { return make<T>(args...); };

Screen webLogin(const Action<bool> &completion)
{
    return make<H5LoginAndRegisterViewController>(H5LoginAndRegisterViewController::Type::Login, completion);
}

template <ProductListType type>
Screen productList(const VLProductFilter &filter)
{
    return make<VLProductListVC>(type, filter);
}

Screen settlement(const QString &shopId)
{
    if (Configuration::value("native_checkout").flag())
        return make<OrderSettlementViewController>(shopId);
    return make<H5SettlementViewController>(shopId);
}

Screen ticketPayment(const OrderAmount &ticket)
{
    return make<PayCenterViewController>(QList { ticket }, PayOrderType::Lottery);
}

}

void fillScreens()
{
    // With the type, the compiler can name an entry that is missing.
    setScreens(Screens {
        // Login.
        .nativeLogin = of<VLLoginVC>,
        .webLogin = webLogin,
        .registration = of<VLRegisterVC>,
        .registrationSuccess = of<RegistSuccessViewController>,

        // The roots of the tabs.
        .home = of<HomeViewController>,
        .search = of<searchViewController>,
        .categories = of<VLMainCategoryVC>,
        .cart = of<VLCartVC>,
        .account = of<MyVeloraTableViewController>,

        // Promotions.
        .cmsPage = of<CMSBaseViewController>,
        .guessYouLike = of<GuessYouLikeViewController>,
        .kill = of<KillViewController>,
        .seckill = of<SeckillViewController>,
        .nineNine = of<VL9k9ViewController>,
        .pavilion = of<GuanViewController>,
        .channel = of<MIXViewController>,
        .flashPrices = of<FlashPriceCtrlor>,
        .rankLists = of<VLBangFirstViewController>,
        .bestSellers = of<ListBestSellController>,
        .newBooks = of<ListNewHotController>,
        .fiveStars = of<List5ViewController>,

        // Finding products.
        .searchFromHome = of<SearchFloatView>,
        .searchFromList = of<ListSearchFloatView>,
        .searchResults = productList<ProductListType::Search>,
        .categoryProducts = productList<ProductListType::Category>,
        .barcodeScanner = of<ScannerViewController>,
        .barcodeResult = of<ScanResultCtrlor>,

        // Merchants.
        .shopPreloader = of<ShopProloadViewController>,
        .nativeShop = of<ShopViewController>,
        .webShop = of<WebShopViewController>,
        .shopProducts = of<ShopProductsViewController>,
        .shopInfo = of<ShopInfoViewController>,

        // Products.
        .product = of<SingleProductViewController>,
        .promotionProducts = of<NormalPromotionViewController>,
        .history = of<GlancedProductViewController>,
        .myReviews = of<VLMyReviewVC>,

        // Paying, and what follows.
        .settlement = settlement,
        .payCentre = of<PayCenterViewController>,
        .ticketPayment = ticketPayment,
        .myOrders = of<VLMyOrderVC>,
        .topUpOrders = [] { return make<VLMyOrderVC>(VLMyOrderVC::Page::TopUps); },
        .ticketOrders = [] { return make<VLMyOrderVC>(VLMyOrderVC::Page::Lottery); },
        .order = of<VLMyOrderDetailVC>,
        .ordersAwaitingPayment = of<VLMyOrderPaymentVC>,
        .ordersAwaitingReceipt = of<VLMyOrderConfirmVC>,
        .receiverChange = of<SingleAddressViewController>,
        .parcels = of<GExpDetailViewController>,

        // The account.
        .wishes = of<MyWishViewController>,
        .addresses = of<AddressListViewController>,
        .settings = of<SettingsTableViewController>,
        .help = of<H5HelpViewController>,
        .about = of<AboutViewController>,
        .feedback = of<FeedbackTableViewController>,
        .messages = of<MyMessageViewController>,
        .securityCentre = of<VLSecurityCenterVC>,
        .customerService = of<VLPocketCSVC>,
        .newQuestion = VLFeedbackVC::ofNewQuestion,
        .question = [](const QString &id) { return VLFeedbackVC::ofQuestion(id); },

        // Wallet and welfare club.
        .coupons = of<CouponListController>,
        .giftCards = of<GiftCardController>,
        .activateCard = of<CPActivateViewController>,
        .balance = of<CustInfoViewController>,
        .points = of<CustPointsController>,
        .topUp = of<ChargeViewController>,
        .topUpAgain = of<ChargeViewController>,
        .welfareClub = of<WelfareHomeController>,
        .tasks = of<MyTaskViewController>,
        .couponProducts = of<GiftItemViewController>,

        // Discover and games.
        .lottery = of<LotteryViewController>,
        .ticket = of<TicketH5ViewController>,
        .discover = of<IWantHomeViewController>,
        .discoverPage = of<IWantH5ViewController>,
        .startPost = IWantDirector::directFromViewController,
        .shake = of<VLShakeViewController>,
    });
}
