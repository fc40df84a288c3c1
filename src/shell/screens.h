#pragma once

#include "shell/links/link_data.h"
#include "ui/screens/view_controller.h"

// A friendly page in place of a screen that Velora doesn't have yet.
Ref<ui::ViewController> comingSoon(const QString &title);

// Makes one kind of screen for code that may not include it. Until somebody says how, it makes that page.
template <class... Args>
struct Destination {
    const char *title;
    std::function<Ref<ui::ViewController>(const Args &...)> make = {};

    Ref<ui::ViewController> operator()(const Args &...args) const { return make ? make(args...) : comingSoon(title); }
};

struct CmsPageLink {
    QString pageId;
    bool isFiltered = false; // Asked for as a filtered page, even if there is no `imgNo`.
    QString imgNo = {};
    bool hidesToolbar = false;
    LogPage logPage = LogPage::None;
    QString sourceID = {};
};

// To whom an order goes, for the address editor. All but the id are null if the order's address can't be read.
struct OrderReceiver {
    QString order_id;
    QString name = {}, phone = {}, telephone = {};
    QString area = {}; // "上海,上海市,徐汇区"
    QString address_detail = {}, zip = {};
};

// The chat about one question to customer service: a link to that same question only refreshes it.
struct QuestionScreen {
    virtual ~QuestionScreen() = default;
    virtual QString feedback_id() const = 0;
    virtual void reloadData() = 0;
};

// The screens of the layers above the shell. src/app/screens.cpp fills this; what it leaves out is still missing.
struct Screens {
    // Both say once whether the customer has logged in, after they have gone. The native one gets a navigation bar.
    std::function<Ref<ui::ViewController>(Action<bool> completion)> nativeLogin;
    std::function<Ref<ui::ViewController>(Action<bool> completion)> webLogin;
    Destination<Action<bool> /*the login's completion*/> registration { "注册" };
    Destination<> registrationSuccess { "注册成功" };

    // The roots of the tabs.
    Destination<> home { "首页" };
    Destination<> search { "搜索" };
    Destination<> categories { "分类" };
    Destination<> cart { "购物车" };
    Destination<> account { "我的Velora" };

    // Promotions.
    Destination<CmsPageLink> cmsPage { "活动" };
    Destination<> guessYouLike { "猜你喜欢" };
    Destination<QString /*page*/, qint64 /*slot*/> kill { "限时秒杀" };
    Destination<QString /*page*/, qint64 /*slot*/> seckill { "限时秒杀" };
    Destination<QString /*page*/> nineNine { "9块9" };
    Destination<QString /*page*/> pavilion { "主题馆" };
    Destination<QString /*page*/> channel { "频道" };
    Destination<> flashPrices { "每日闪价" };
    Destination<> rankLists { "排行榜" };
    Destination<> bestSellers { "畅销榜" };
    Destination<> newBooks { "新书榜" };
    Destination<> fiveStars { "五星榜" };

    // Finding products.
    Destination<> searchFromHome { "搜索" };
    Destination<QString /*keyword*/> searchFromList { "搜索" }; // Answers with refreshDataNotice.
    Destination<VLProductFilter> searchResults { "搜索结果" };
    Destination<VLProductFilter> categoryProducts { "商品列表" };
    Destination<> barcodeScanner { "扫一扫" }; // Presented: see BarcodeScanManager.
    Destination<QString /*barcode*/> barcodeResult { "扫描结果" };

    // Merchants.
    Destination<QString /*shop*/, LinkData> shopPreloader { "店铺" };
    Destination<QString /*shop*/> nativeShop { "店铺" };
    Destination<QString /*shop*/, QString /*page*/> webShop { "店铺" };
    Destination<QString /*shop*/, QString /*link*/> shopProducts { "店铺商品" };
    Destination<QString /*shop*/> shopInfo { "店铺简介" };

    // Products.
    Destination<QString /*id*/> product { "商品详情" };
    Destination<QString /*promotion*/, QString /*product*/> promotionProducts { "促销商品" };
    Destination<> history { "浏览历史" };
    Destination<> myReviews { "我的评论" };

    // Paying, and what follows.
    Destination<QString /*shop; "0" for all*/> settlement { "订单结算" };
    Destination<QList<OrderAmount>> payCentre { "支付中心" };
    Destination<OrderAmount> ticketPayment { "支付中心" };
    Destination<bool /*isPaid*/> payResult { "支付结果" };
    Destination<> myOrders { "我的订单" };
    Destination<QString /*id*/> order { "订单详情" };
    Destination<> ordersAwaitingPayment { "待付款订单" };
    Destination<> ordersAwaitingReceipt { "待收货订单" };
    Destination<OrderReceiver, Action<> /*saved*/> receiverChange { "修改收货人" };
    Destination<> parcels { "包裹跟踪" };

    // The account.
    Destination<> wishes { "我的收藏" };
    Destination<> addresses { "收货地址" };
    Destination<> settings { "设置" };
    Destination<> help { "帮助" };
    Destination<> about { "关于" };
    Destination<> feedback { "意见反馈" };
    Destination<bool /*hasMyMessages*/> messages { "消息中心" };
    Destination<> securityCentre { "安全中心" };
    Destination<> customerService { "客户服务" };
    Destination<QString /*type*/> newQuestion { "客户服务" };
    Destination<QString /*id*/> question { "客户服务" };

    // Wallet and welfare club.
    Destination<> coupons { "我的礼券" };
    Destination<> giftCards { "我的礼品卡" };
    Destination<> activateCard { "激活礼品卡" };
    Destination<> balance { "账户余额" };
    Destination<> points { "我的积分" };
    Destination<> topUp { "手机充值" };
    Destination<QString /*mobile*/> topUpAgain { "手机充值" };
    Destination<> welfareClub { "福利社" };
    Destination<> tasks { "我的任务" };
    Destination<QString /*apply id*/> couponProducts { "礼券商品" };

    // Discover and games.
    Destination<QString /*action*/> lottery { "彩票" };
    Destination<QString /*page*/, QString /*lottery*/> ticket { "彩票" };
    Destination<> discover { "发现" };
    Destination<> discoverPage { "发现" };
    std::function<void(ui::ViewController &from, const QString &topic)> startPost; // Opens a panel, not a screen.
    Destination<> shake { "摇一摇" };
};

Screens &screens();

// A notice for the application, with a product id: put one of it into the cart.
inline constexpr auto addCartNotice = "add to cart";

// A notice for the cart, with "shop_id" and "item_id": a product page has added that item, so it is to be ticked.
inline constexpr auto didAddToCartNotice = "did add to cart";

// A notice for all product lists, with a keyword: search for that instead.
inline constexpr auto refreshDataNotice = "notification_refresh_data";
