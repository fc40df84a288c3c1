#pragma once

#include "shell/links/link_data.h"
#include "ui/screens/view_controller.h"

// Makes one kind of screen for code that may not include it. It can't be left empty.
template <class... Args>
struct Destination {
    Destination(auto maker)
        : make(std::move(maker))
    {
    }

    Ref<ui::ViewController> operator()(const Args &...args) const { return make(args...); }

    std::function<Ref<ui::ViewController>(const Args &...)> make;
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

// The screens of the layers above the shell. src/app/screens.cpp says what they are.
struct Screens {
    // Both say once whether the customer has logged in, after they have gone. The native one gets a navigation bar.
    Destination<Action<bool> /*completion*/> nativeLogin;
    Destination<Action<bool> /*completion*/> webLogin;
    Destination<Action<bool> /*the login's completion*/> registration;
    Destination<> registrationSuccess;

    // The roots of the tabs.
    Destination<> home;
    Destination<> search;
    Destination<> categories;
    Destination<> cart;
    Destination<> account;

    // Promotions.
    Destination<CmsPageLink> cmsPage;
    Destination<> guessYouLike;
    Destination<QString /*page*/, qint64 /*slot*/> kill;
    Destination<QString /*page*/, qint64 /*slot*/> seckill;
    Destination<QString /*page*/> nineNine;
    Destination<QString /*page*/> pavilion;
    Destination<QString /*page*/> channel;
    Destination<> flashPrices;
    Destination<> rankLists;
    Destination<> bestSellers;
    Destination<> newBooks;
    Destination<> fiveStars;

    // Finding products.
    Destination<> searchFromHome;
    Destination<QString /*keyword*/> searchFromList; // Answers with refreshDataNotice.
    Destination<VLProductFilter> searchResults;
    Destination<VLProductFilter> categoryProducts;
    Destination<> barcodeScanner; // Presented: see BarcodeScanManager.
    Destination<QString /*barcode*/> barcodeResult;

    // Merchants.
    Destination<QString /*shop*/, LinkData> shopPreloader;
    Destination<QString /*shop*/> nativeShop;
    Destination<QString /*shop*/, QString /*page*/> webShop;
    Destination<QString /*shop*/, QString /*link*/> shopProducts;
    Destination<QString /*shop*/> shopInfo;

    // Products.
    Destination<QString /*id*/> product;
    Destination<QString /*promotion*/, QString /*product*/> promotionProducts;
    Destination<> history;
    Destination<> myReviews;

    // Paying, and what follows.
    Destination<QString /*shop; "0" for all*/> settlement;
    Destination<QList<OrderAmount>> payCentre;
    Destination<OrderAmount> ticketPayment;
    Destination<> myOrders;
    Destination<> topUpOrders; // The same screen, with these or the next in front.
    Destination<> ticketOrders;
    Destination<QString /*id*/> order;
    Destination<> ordersAwaitingPayment;
    Destination<> ordersAwaitingReceipt;
    Destination<OrderReceiver, Action<> /*reload*/> receiverChange;
    Destination<> parcels;

    // The account.
    Destination<> wishes;
    Destination<> addresses;
    Destination<> settings;
    Destination<> help;
    Destination<> about;
    Destination<> feedback;
    Destination<bool /*hasMyMessages*/> messages;
    Destination<> securityCentre;
    Destination<> customerService;
    Destination<QString /*type*/> newQuestion;
    Destination<QString /*id*/> question;

    // Wallet and welfare club.
    Destination<> coupons;
    Destination<> giftCards;
    Destination<> activateCard;
    Destination<> balance;
    Destination<> points;
    Destination<> topUp;
    Destination<QString /*mobile*/> topUpAgain;
    Destination<> welfareClub;
    Destination<> tasks;
    Destination<QString /*apply id*/> couponProducts;

    // Discover and games.
    Destination<QString /*action*/> lottery;
    Destination<QString /*page*/, QString /*lottery*/> ticket;
    Destination<> discover;
    Destination<> discoverPage;
    std::function<void(ui::ViewController &from, const QString &topic)> startPost; // Opens a panel, not a screen.
    Destination<> shake;
};

void setScreens(Screens all); // Before anything asks for one.
Screens &screens();

// A notice for the application, with a product id: put one of it into the cart.
inline constexpr auto addCartNotice = "add to cart";

// A notice for the cart: it has been changed elsewhere, or may have been, so its list is out of date. With the ids of
// the products that have been added: they are to be ticked.
inline constexpr auto cartDidChangeNotice = "cart did change";

// A notice for all product lists, with a keyword: search for that instead.
inline constexpr auto refreshDataNotice = "notification_refresh_data";
