/*
 * Tells the operation log which page a screen stands for, going by the object's runtime type. A
 * table pairs a type test with a page and a Chinese name; logPageOf walks it from the top and
 * turns the first row that fits into an entry. The tests are functions made from one template, so
 * a further screen takes an include and a row, with no change to the loop. Nothing is remembered
 * between calls, and the screen is just looked at, not changed. The middle field of the entry is
 * LogEvent::Blank whichever row fits.
 */
#include "app/log_pages.h"

#include "cms/free_view_controller.h"
#include "features/account/address/address_list_view_controller.h"
#include "features/account/address/single_address_view_controller.h"
#include "features/account/my_velora_table_view_controller.h"
#include "features/account/settings/about_view_controller.h"
#include "features/cart/cart_vc.h"
#include "features/checkout/h5_settlement_view_controller.h"
#include "features/club/tasks/yb_task_detail_controller.h"
#include "features/club/welfare_home_controller.h"
#include "features/customer_service/pocket_cs_vc.h"
#include "features/discover/iwant_h5_view_controller.h"
#include "features/discover/iwant_home_view_controller.h"
#include "features/home/pages/btn_view_controller.h"
#include "features/home/pages/cms_base_view_controller.h"
#include "features/home/pages/cms_html_view_controller.h"
#include "features/home/pages/cms_product_list_vc.h"
#include "features/home/recommendations/guess_you_like_view_controller.h"
#include "features/home/recommendations/product_recomment_view_controller.h"
#include "features/lists/guess_you_like_new_view_controller.h"
#include "features/lists/wish_list_view_controller.h"
#include "features/login/login_vc.h"
#include "features/login/registration/register_vc.h"
#include "features/magazines/shelf/magazine_controller.h"
#include "features/messages/feedback_table_view_controller.h"
#include "features/messages/my_message_view_controller.h"
#include "features/old_lists/browser/category_list_view_controller.h"
#include "features/old_lists/browser/category_view_controller.h"
#include "features/old_lists/list/product_filter_view_controller.h"
#include "features/old_lists/list/product_list_view_controller.h"
#include "features/old_lists/list/search_result_view_controller.h"
#include "features/orders/detail/my_order_detail_vc.h"
#include "features/orders/lists/my_order_confirm_vc.h"
#include "features/orders/lists/my_order_payment_vc.h"
#include "features/orders/lists/my_order_vc.h"
#include "features/orders/parcels/list_express_view_controller.h"
#include "features/product/details/author_more_works_view_controller.h"
#include "features/product/details/grid_view_controller.h"
#include "features/product/history/glanced_product_view_controller.h"
#include "features/reviews/comments_view_controller.h"
#include "features/reviews/mine/my_review_vc.h"
#include "features/reviews/my_review_detail_vc.h"
#include "features/reviews/writing/review_editor.h"
#include "features/sales/channel/mix_view_controller.h"
#include "features/sales/flash_price_ctrlor.h"
#include "features/sales/pavilion/guan_search_view_controller.h"
#include "features/sales/pavilion/guan_view_controller.h"
#include "features/sales/timed/timed_sale_view_controller.h"
#include "features/search/main_category.h"
#include "features/search/search_view_controller.h"
#include "features/settlement/older/checkout_view_controller.h"
#include "features/settlement/older/payment_view_controller.h"
#include "features/settlement/older/submit_success_view_controller1.h"
#include "features/settlement/order_settlement_view_controller.h"
#include "features/settlement/panels/choose_pay_type_view_controller.h"
#include "features/settlement/panels/my_coupon_controller.h"
#include "features/settlement/panels/ship_type_view_controller.h"
#include "features/settlement/submit_success_view_controller.h"
#include "features/shake/shake_view_controller.h"
#include "features/shops/shop_products_view_controller.h"
#include "features/shops/shop_view_controller.h"
#include "features/shops/web_shop_view_controller.h"
#include "features/wallet/coupons/couponlist_detailed_view_controller.h"

// Gives one plain function per screen class, with the same signature for each, so that their
// addresses can stand in the table below. The cast goes by the object's real type, so a subclass
// passes the test of its base as well; that is why the order of the rows matters. It needs the
// full definition of Screen, where a forward declaration wouldn't do, and so the table needs the
// long list of includes.
template <class Screen>
static bool isA(const Object &screen)
{
    // The pointer form of the cast gives null for an object of another type, and null becomes
    // false here. The reference form would throw std::bad_cast instead, and a miss is the ordinary
    // case: a screen whose row stands far down misses the ones before it.
    return dynamic_cast<const Screen *>(&screen);
}

// The first row that fits counts, so a subclass with a page of its own stands before its base.
// Home, the product list and the product page answer for themselves.
LogPageEntry logPageOf(const Object &screen)
{
    // Being static and constexpr, the table is laid out at compile time, and a call builds
    // nothing. The headings inside group the rows for the reader; the search takes no notice of
    // them. So a base class in an early group also hides a subclass that is listed in a later one.
    // Before adding a row, look for the bases of the new class in the whole table, not just in its
    // own group.
    static constexpr struct {
        // Holds the address of one isA function. Through it the loop can test for a class that it
        // doesn't name.
        bool (*fits)(const Object &);
        // Needn't be unique: VLMyOrderVC and VLMyOrderConfirmVC both count as MyOrders and differ
        // by name alone.
        LogPage page;
        // A string literal, so it lives as long as the program. It is no key either: "分类" stands
        // in three rows that belong to two pages.
        const char *name;
    } Pages[] = {
        // The tabs.
        { isA<searchViewController>, LogPage::Search, "搜索" },
        { isA<VLMainCategoryVC>, LogPage::CategorySecondLevel, "分类" },
        { isA<VLCartVC>, LogPage::Cart, "购物车" },
        { isA<MyVeloraTableViewController>, LogPage::Account, "我的Velora" },

        // Promotions and shops.
        { isA<CMSBaseViewController>, LogPage::Topic, "专题" },
        { isA<VLCMSProductListVC>, LogPage::Topic, "专题商品" },
        { isA<BtnViewController>, LogPage::Topic, "专题商品" },
        { isA<FreeViewController>, LogPage::FreePage, "活动" },
        { isA<CMSHtmlViewController>, LogPage::FreePage, "活动" },
        { isA<MIXViewController>, LogPage::MixChannel, "频道" },
        { isA<TimedSaleViewController>, LogPage::Seckill, "秒杀" },
        { isA<FlashPriceCtrlor>, LogPage::FlashPrice, "闪价" },
        { isA<GuanViewController>, LogPage::Pavilion, "馆" },
        { isA<GuanSearchViewController>, LogPage::Pavilion, "馆内搜索" },
        { isA<ShopViewController>, LogPage::ShopHome, "店铺" },
        { isA<WebShopViewController>, LogPage::ShopHome, "店铺" },
        { isA<ShopProductsViewController>, LogPage::ShopProducts, "店铺商品" },

        // Lists and products.
        { isA<categoryViewController>, LogPage::CategoryRoot, "分类" },
        { isA<CategoryListViewController>, LogPage::CategorySecondLevel, "分类" },
        { isA<SearchResultViewController>, LogPage::SearchResults, "搜索结果" },
        { isA<ProductListViewController>, LogPage::CategoryProducts, "商品列表" },
        { isA<ProductFilterViewController>, LogPage::OldFilter, "筛选" },
        { isA<VLWishListViewController>, LogPage::WishPanel, "收藏" },
        { isA<GuessYouLikeViewController>, LogPage::GuessYouLike, "猜你喜欢" },
        { isA<GuessYouLikeNewViewController>, LogPage::GuessYouLike, "猜你喜欢" },
        { isA<ProductRecommentViewController>, LogPage::HomeRecommendations, "为您推荐" },
        { isA<GlancedProductViewController>, LogPage::History, "浏览历史" },
        { isA<GridViewController>, LogPage::AlsoBought, "买了还买" },
        { isA<AuthorMoreWorksViewController>, LogPage::AuthorWorks, "作者作品" },
        { isA<CommentsViewController>, LogPage::Reviews, "评论" },
        { isA<VLMyReviewVC>, LogPage::MyReviews, "我的评论" },
        { isA<ReviewEditor>, LogPage::WriteReview, "写评论" },
        { isA<VLMyReviewDetailVC>, LogPage::ReviewDetail, "评论详情" },

        // Settlement and orders.
        { isA<H5SettlementViewController>, LogPage::WebCheckout, "结算" },
        { isA<OrderSettlementViewController>, LogPage::Settlement, "结算" },
        { isA<CheckoutViewController>, LogPage::Settlement, "结算" },
        { isA<ShipTypeViewController>, LogPage::ShipType, "送货方式" },
        { isA<ChoosePayTypeViewController>, LogPage::PayType, "支付方式" },
        { isA<MyCouponController>, LogPage::CouponUse, "使用礼券" },
        { isA<SubmitSuccessViewController>, LogPage::OrderSubmitted, "提交成功" },
        { isA<SubmitSuccessViewController1>, LogPage::OrderSubmitted, "提交成功" },
        { isA<PaymentViewController>, LogPage::PaymentResult, "支付" },
        { isA<VLMyOrderVC>, LogPage::MyOrders, "我的订单" },
        { isA<VLMyOrderConfirmVC>, LogPage::MyOrders, "待收货" },
        { isA<VLMyOrderPaymentVC>, LogPage::UnpaidOrders, "待付款" },
        { isA<VLMyOrderDetailVC>, LogPage::OrderDetail, "订单详情" },
        { isA<ListExpressViewController>, LogPage::ParcelStrip, "查看物流" },

        // Account, wallet and welfare club.
        { isA<VLLoginVC>, LogPage::Login, "登录" },
        { isA<VLRegisterVC>, LogPage::Registration, "注册" },
        { isA<AddressListViewController>, LogPage::AddressBook, "收货地址" },
        { isA<SingleAddressViewController>, LogPage::AddressEditor, "编辑地址" },
        { isA<AboutViewController>, LogPage::About, "关于" },
        { isA<CouponlistDetailedViewController>, LogPage::CouponDetail, "礼券详情" },
        { isA<WelfareHomeController>, LogPage::ClubPage, "福利社" },
        { isA<YBTaskDetailController>, LogPage::TaskDetail, "任务详情" },

        // Messages and customer service.
        { isA<MyMessageViewController>, LogPage::Messages, "消息" },
        { isA<FeedbackTableViewController>, LogPage::Feedback, "意见反馈" },
        { isA<VLPocketCSVC>, LogPage::CustomerService, "客服" },

        // Discover and games.
        { isA<IWantHomeViewController>, LogPage::Discover, "发现" },
        { isA<IWantH5ViewController>, LogPage::Discover, "发现" },
        { isA<VLShakeViewController>, LogPage::Shake, "摇一摇" },
        { isA<MagazineController>, LogPage::Magazines, "杂志" },
    };
    // For a screen that fits the row of VLCartVC and no other, two casts fail, the third succeeds,
    // and the entry holds Cart, Blank and "购物车".
    for (const auto &row : Pages) {
        if (row.fits(screen))
            return { row.page, LogEvent::Blank, row.name };
    }
    // Reached when no row fits. A new screen class ends up here until it gets a row, unless it
    // derives from a listed class: then it is logged, without any warning, under the page and the
    // name of that base.
    return {};
}
