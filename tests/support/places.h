/*
 * Lists links next to the class of the screen that each should open, as plain constant data that
 * tests can loop over. A row is told apart by its whole link, since schemes and classes both occur
 * more than once.
 */
#pragma once

// Each screen that a link opens, with arguments that fit the sample shop and its customer "lin". The tour visits them
// all, and the monkey begins at them.
struct Place {
    const char *link;
    const char *screen; // Its class.
    bool asksForLogin = false; // By itself, although the router lets a guest through.
};

// The length follows from the rows, so a new screen needs only a new line. Being inline, the table
// is one object however many sources include it.
inline constexpr Place Places[] = {
    { "login://", "VLLoginVC" },

    { "cms://page_id=3011", "CMSBaseViewController" },
    { "cms://page_id=3031", "CMSBaseViewController" },
    { "cms://page_id=3039", "CMSBaseViewController" },
    { "cmsbaseview://3011", "CMSBaseViewController" },
    { "discount://", "CMSBaseViewController" },
    { "reco://", "GuessYouLikeViewController" },
    { "kill://page_id=3041", "KillViewController" },
    { "seckill://page_id=3018", "SeckillViewController" },
    { "9k9://", "VL9k9ViewController" },
    { "9k9://page_id=3019", "VL9k9ViewController" },
    { "flash_price://", "FlashPriceCtrlor" },
    { "chic://", "MIXViewController" },
    { "go://", "MIXViewController" },
    { "tone://", "MIXViewController" },
    { "channel://page_id=-100", "MIXViewController" },
    { "guan://page_id=3020", "GuanViewController" },
    { "bang://", "VLBangFirstViewController" },
    { "bang://action=list_bastsell", "ListBestSellController" },
    { "bang://action=list_newhot", "ListNewHotController" },
    { "bang://action=list_5s", "List5ViewController" },

    { "search://key=南枝", "VLProductListVC" },
    { "category://cid=1100", "VLProductListVC" },
    { "barcodescan://", "ScannerViewController" },
    { "local_barcodesearch://barcode=9787999014010", "ScanResultCtrlor" },
    { "shop://id=2001", "ShopViewController" },
    { "shop://id=2004", "WebShopViewController" },
    { "shop_activity://id=2004&page_id=2", "WebShopViewController" },
    { "shop_category://id=2001", "ShopProductsViewController" },
    { "shop_desc://id=2001", "ShopInfoViewController" },

    { "product://pid=1042", "SingleProductViewController" },
    { "product://pid=1107", "SingleProductViewController" },
    { "product://pid=1207", "SingleProductViewController" },
    { "product://pid=1302", "SingleProductViewController" },
    { "product://pid=1401", "SingleProductViewController" },
    { "product://pid=1601", "SingleProductViewController" },
    { "history://", "GlancedProductViewController" },
    { "review://", "VLMyReviewVC" },

    { "myorder://", "VLMyOrderVC" },
    { "order://id=8021457736", "VLMyOrderDetailVC", true },
    { "order://id=8021308821", "VLMyOrderDetailVC", true },
    { "express://", "GExpDetailViewController" },

    { "wishlist://", "MyWishViewController" },
    { "address://", "AddressListViewController" },
    { "securitycenter://", "VLSecurityCenterVC", true },
    { "setting://", "SettingsTableViewController" },
    { "about://", "AboutViewController" },
    { "help://", "H5HelpViewController" },
    { "feedback://", "FeedbackTableViewController" },
    { "msgcenter://", "MyMessageViewController" },
    { "bagcs://", "VLPocketCSVC" },
    { "fb_init://id=1", "VLFeedbackVC", true },
    { "fb://id=6001&tid=3", "VLFeedbackVC", true },

    { "coupon://", "CouponListController" },
    { "vlmoney://", "GiftCardController", true },
    { "active_money://", "CPActivateViewController" },
    { "balance://", "CustInfoViewController", true },
    { "cpoints://", "CustPointsController", true },
    { "recharge://", "ChargeViewController" },
    { "mybenefits://", "WelfareHomeController" },
    { "mytask://", "MyTaskViewController" },
    { "local_coupon://apply_id=501", "GiftItemViewController" },

    { "iwant://", "IWantH5ViewController" },
    { "shake://", "VLShakeViewController" },
    { "lottery://actionid=1", "LotteryViewController" },
    { "lottery://actionid=2", "LotteryViewController" },
    { "ticket://page_id=3601|5", "TicketH5ViewController" },
};
