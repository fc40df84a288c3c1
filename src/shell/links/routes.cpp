/*
 * Joins link prefixes to the functions that open them. The router picks a row, sees to the login
 * where the row asks for one, and calls the opener with a Trip. Screens go to trip.push() and work
 * on the open ones to trip.arrive(), which both wait until nothing covers the window;
 * device::open() is called at once. What an opener writes into the Trip counts afterwards: the
 * router logs trip.link with trip.event, even if nothing was opened, unless that event is None.
 */
#include "shell/links/routes.h"

#include "base/configuration.h"
#include "base/notices.h"
#include "base/text.h"
#include "core/support/data.h"
#include "device/apps.h"
#include "kit/web/web_view_controller.h"
#include "services/content/ads_center.h"
#include "services/content/cms_service.h"
#include "services/messages/message_center.h"
#include "services/product/common_product.h"
#include "services/search/product_filter.h"
#include "shell/barcode_scan_manager.h"
#include "shell/links/link_syntax.h"
#include "shell/links/router.h"
#include "shell/links/share_link.h"
#include "shell/login_presenter.h"
#include "shell/screens.h"
#include "shell/tab_bar_controller.h"
#include "ui/screens/navigation_controller.h"

using namespace VLUIUtils;
using ui::Animated;
using VLFunction::checkStringValid;

namespace {

// Opens a screen that needs nothing.
template <auto entry>
void show(Trip &trip)
{
    // The entry is a template argument, so each use becomes a plain function of its own, as the
    // pointer in Route::open needs.
    trip.push((screens().*entry)());
}

// Opens a screen with one parameter of the link, unless that is missing.
void showWith(Trip &trip, const Destination<QString> &entry, const char *key)
{
    if (const QString value = trip[key]; !value.isEmpty())
        trip.push(entry(value));
}

// For rows that claim a link and open nothing: no later row gets to see it, and the row's event
// can still be logged.
void nothing(Trip &) {}

void shop(Trip &trip)
{
    // Three cases: without show_type_sp the pre-loader opens, with 0 the web shop, and with
    // another number, such as 1, the native one.
    const QString showType = trip["show_type_sp"];
    if (showType.isEmpty()) {
        trip.event = LogEvent::None; // The pre-loader finds out the type and routes the link again.
        trip.push(screens().shopPreloader(trip["id"], trip.data));
    } else if (integerOf(showType) != 0) {
        trip.push(screens().nativeShop(trip["id"]), Animated::No);
    } else {
        trip.push(screens().webShop(trip["id"], {}), Animated::No);
    }
}

void question(Trip &trip)
{
    // The ids are copied and the top screen is looked up inside, because the window may run this
    // later, when trip is gone and another screen may be on top.
    const auto showOrReload = [id = trip["id"], messageId = trip["tid"]] {
        auto *const open = dynamic_cast<QuestionScreen *>(topScreen());
        if (open && open->feedback_id() == id) {
            open->reloadData();
        } else {
            // A different question gives up its place, so several such links in a row don't pile
            // up question screens.
            if (open)
                selectedTab()->pop(Animated::No);
            selectedTab()->push(screens().question(id));
        }
        VLMessageCenter::readMessage(messageId, "0", id);
    };
    trip.arrive(showOrReload);
}

// "1001,12.50;1002,3.00"
QList<OrderAmount> paymentsIn(const QString &link)
{
    QList<OrderAmount> payments;
    for (const QString &piece : getParameterInLinkUrl(link).split(';')) {
        const QStringList halves = piece.split(',');
        // A piece without exactly one comma is left out and the others still count:
        // "1001,12.50;1002" gives one payment. An empty link gives one empty piece, which goes the
        // same way.
        if (halves.size() != 2)
            continue;
        // A later entry for the same order replaces the earlier one and moves to the end:
        // "1001,5.00;1002,3.00;1001,6.00" gives 1002 with 3.00, then 1001 with 6.00.
        payments.removeIf([&](const OrderAmount &earlier) { return earlier.orderId == halves[0]; });
        payments.append({ halves[0], halves[1] });
    }
    return payments;
}

void payCentre(Trip &trip)
{
    // Payments that came with the data win, and the link's text is then not read at all.
    const auto payments = trip.data.payments.isEmpty() ? paymentsIn(trip.link) : trip.data.payments;
    if (!payments.isEmpty())
        trip.push(screens().payCentre(payments));
}

template <auto entry>
void timedSale(Trip &trip)
{
    // Without page_id nothing opens. The page stays text while seq becomes a number: page_id=5 and
    // seq=2 reach the entry as "5" and 2.
    if (const QString page = trip["page_id"]; !page.isEmpty())
        trip.push(
            (screens().*entry)(page, integerOf(trip["seq"])), trip.data.isFromCmsBase ? Animated::No : Animated::Yes);
}

void product(Trip &trip)
{
    const CommonProduct advert = CommonProduct::generateFromExtraInfo(trip.data.extraInfo);
    // The advert comes from the data's extra info, not from the link, and counts as clicked only
    // if the link also has a pid. The product opens with or without an advert.
    if (!trip["pid"].isEmpty() && advert.is_ads) {
        VLAdsCenter::sharedInstance().addAd(advert);
        VLAdsCenter::clickAd(advert);
    }
    showWith(trip, screens().product, "pid");
}

void search(Trip &trip)
{
    // Replaces the trip's own link, so the parameters below are read from the unescaped text, and
    // the log gets that too.
    trip.link = unescape(trip.link);
    if (trip["key"].isEmpty() && trip.data.filter->keyWord.isEmpty()) // Typed words may begin with "&".
        return;
    VLProductFilter filter;
    filter.categoryId = trip["cid"];
    filter.keyWord = trip["key"];
    trip.push(screens().searchResults(trip.data.filter ? *trip.data.filter : filter));
}

void category(Trip &trip)
{
    VLProductFilter filter;
    filter.categoryId = trip["cid"];
    // The link gives just the cid; a name can come from the data alone, and isn't enough to open
    // the screen.
    if (checkStringValid(trip.data.name))
        filter.categoryName = trip.data.name;
    if (checkStringValid(filter.categoryId))
        trip.push(screens().categoryProducts(filter));
}

void rankList(Trip &trip)
{
    const struct {
        const char *action;
        const Destination<> &entry;
        LogEvent event;
    } lists[] = {
        { "list_bastsell", screens().bestSellers, LogEvent::BestSellers },
        { "list_newhot", screens().newBooks, LogEvent::NewBooks },
        { "list_5s", screens().fiveStars, LogEvent::FiveStars },
    };
    for (const auto &[action, entry, event] : lists) {
        if (trip["action"] == action) {
            trip.event = event;
            return trip.push(entry());
        }
    }
    trip.push(screens().rankLists());
}

void reader(Trip &)
{
    const QString app = "vlreader://";
    // Takes nothing from the link: the app is started by its bare scheme if the device can open
    // that, otherwise the address set as store.reader is opened.
    device::open(device::canOpen(app) ? app : Configuration::value("store.reader").text());
}

void cmsPage(Trip &trip)
{
    const QString id = trip["page_id"];
    // The && stops before requireLogin() for pages other than Discounts. If that call returns
    // false, it has already arranged the login and the repeat, so leaving here loses nothing.
    if (id.isEmpty() || (id == CmsPage::Discounts && !trip.requireLogin()))
        return;
    // The toolbar goes only for exactly "1"; "2" or "true" leaves it. An img_no that isn't valid
    // becomes a null text.
    trip.push(screens().cmsPage({ .pageId = id,
        .isFiltered = true,
        .imgNo = checkStringValid(trip["img_no"]) ? trip["img_no"] : QString(),
        .hidesToolbar = trip["hide_tb"] == "1",
        .logPage = trip.data.logPage,
        .sourceID = trip.data.sourceID }));
}

void pavilion(Trip &trip)
{
    // Changes this trip's copy of the data before push() reads it: arrive() then selects the Home
    // tab, popped to its root, and the screen goes on top of that.
    trip.data.opensAtHome = true;
    showWith(trip, screens().pavilion, "page_id");
}

// Only a customer who was logged in already is logged as having come here: after a login the link has no data.
void securityCentre(Trip &trip)
{
    // The login is asked for through a temporary Trip whose data has just opensAtHome, and that is
    // what the repeat gets. requireLogin() sets the temporary's event to None and not that of
    // trip, so the else branch must do it here.
    if (Trip { trip.link, { .opensAtHome = trip.data.opensAtHome }, trip.event }.requireLogin())
        trip.push(screens().securityCentre());
    else
        trip.event = LogEvent::None;
}

void themeChannel(const Trip &trip, const QString &defaultPage)
{
    trip.push(screens().channel(trip["page_id"].isEmpty() ? defaultPage : trip["page_id"]));
}

void ticket(Trip &trip)
{
    // The two functions below look for plain "=" and "|", which may arrive escaped. This unescapes
    // a copy, so the log keeps the link as it was.
    const QString link = unescape(trip.link);
    trip.push(screens().ticket(getTicketIdFormLinkURL(link), getLotteryIdFormLinkURL(link)));
}

void newPost(Trip &trip)
{
    // Any other type opens nothing. The topic is copied and the top screen asked for when this
    // runs, because that may have changed by then.
    if (trip["type"] == "1")
        trip.arrive([topic = trip["topic_id"]] { screens().startPost(*topScreen(), topic); });
}

void openOutside(Trip &trip)
{
    device::open(trip.link);
}

// The slash ends the host. Without it, anybody whose host begins like the store's could open the desktop's browser.
QStringList storePrefixes()
{
    const QString host = Configuration::value("store.host").text();
    return host.isEmpty() ? QStringList { "itms-apps" }
                          : QStringList { "itms-apps", "http://" + host + '/', "https://" + host + '/' };
}

}

const QList<Route> &routes()
{
    using enum Route::Access;
    using E = LogEvent;
    using S = Screens;

    // clang-format off
    static const QList<Route> table {
        { { "myorder://" },             LoggedIn, E::MyOrders,        show<&S::myOrders> },
        { { "shop://" },                Anybody,  E::Shop,            shop },
        { { "shop_search://",
            "shop_category://" },       Anybody,  E::None,            [](Trip &t) { t.push(screens().shopProducts(t["id"], t.link)); } },
        { { "shop_activity://" },       Anybody,  E::None,            [](Trip &t) { t.push(screens().webShop(t["id"], t["page_id"]), Animated::No); } },
        { { "shop_desc://" },           Anybody,  E::None,            [](Trip &t) { t.push(screens().shopInfo(t["id"])); } },
        { { "wishlist://" },            LoggedIn, E::MyWishes,        show<&S::wishes> },
        { { "addwish://" },             Anybody,  E::None,            nothing },
        { { "express://" },             LoggedIn, E::TrackParcel,     show<&S::parcels> },
        { { "address://" },             LoggedIn, E::Addresses,       show<&S::addresses> },
        { { "bagcs://" },               Anybody,  E::CustomerService, show<&S::customerService> },
        { { "discount://" },            LoggedIn, E::Discounts,       [](Trip &t) { showViewControllerByCMSlink(QString("cms://page_id=") + CmsPage::Discounts, t.data); } },
        { { "fb_init://" },             Anybody,  E::Question,        [](Trip &t) { t.push(screens().newQuestion(t["id"])); } },
        { { "fb://" },                  Anybody,  E::Question,        question },
        { { "order://" },               Anybody,  E::OrderDetail,     [](Trip &t) { showWith(t, screens().order, "id"); } },
        { { "cpoints://" },             Anybody,  E::Points,          show<&S::points> },
        { { "pay_result://" },          Anybody,  E::None,            nothing }, // Anybody could claim that.
        { { "paycenter://" },           Anybody,  E::PayCentre,       payCentre },
        { { "active_money://" },        LoggedIn, E::ActivateCard,    show<&S::activateCard> },
        { { "kill://" },                Anybody,  E::Seckill,         timedSale<&S::kill> },
        { { "seckill://" },             Anybody,  E::SeckillList,     timedSale<&S::seckill> },
        { { "9k9://" },                 Anybody,  E::NineNine,        [](Trip &t) { t.push(screens().nineNine(t["page_id"])); } },
        { { "product://" },             Anybody,  E::ProductByLink,   product },
        { { "search://" },              Anybody,  E::Search,          search },
        { { "category://" },            Anybody,  E::CategoryByLink,  category },
        { { "review://" },              LoggedIn, E::MyReviews,       show<&S::myReviews> },
        { { "history://" },             Anybody,  E::History,         show<&S::history> },
        { { "barcodescan://" },         Anybody,  E::Barcode,         [](Trip &t) { t.arrive(BarcodeScanManager::callBarcodeScan); } },
        { { "bang://" },                Anybody,  E::RankLists,       rankList },
        { { "reco://" },                Anybody,  E::GuessYouLike,    show<&S::guessYouLike> },
        { { "feedback://" },            Anybody,  E::Feedback,        show<&S::feedback> },
        { { "help://" },                Anybody,  E::Help,            show<&S::help> },
        { { "update://" },              Anybody,  E::Update,          [](Trip &) { device::open(Configuration::value("store.client").text()); } },
        { { "about://" },               Anybody,  E::About,           show<&S::about> },
        { { "msgcenter://" },           Anybody,  E::Messages,        [](Trip &t) { t.push(screens().messages(t.data.hasMyMessages)); } },
        { { "recharge://" },            Anybody,  E::TopUp,           show<&S::topUp> },
        { { "setting://" },             Anybody,  E::Settings,        show<&S::settings> },
        { { "shake://" },               Anybody,  E::Shake,           show<&S::shake> },
        { { "login://" },               Anybody,  E::LoginByLink,     [](Trip &t) { t.arrive([] { showloginViewControllerSuccess({}); }); } },
        { { "reg://" },                 Anybody,  E::RegisterByLink,  nothing },
        { { "vlmoney://" },             Anybody,  E::GiftCards,       show<&S::giftCards> },
        { { "coupon://" },              LoggedIn, E::Coupons,         show<&S::coupons> },
        { { "mytask://" },              LoggedIn, E::MyTasks,         show<&S::tasks> },
        { { "mybenefits://" },          Anybody,  E::WelfareClub,     show<&S::welfareClub> },
        { { "balance://" },             Anybody,  E::Balance,         show<&S::balance> },
        { { "addcart://" },             Anybody,  E::None,            [](Trip &t) { notify(addCartNotice, t["pid"]); } },
        { { "vlreader://" },            Anybody,  E::Reader,          reader },
        { storePrefixes(),              Anybody,  E::None,            openOutside }, // Before the other web addresses.
        { { "index://" },               Anybody,  E::ToHome,          [](Trip &t) { t.arrive([] { tabBarSelectIndex(Tab::Home, Stack::PopToRoot); }); } },
        { { "lottery://" },             Anybody,  E::Lottery,         [](Trip &t) { t.push(screens().lottery(t["actionid"])); } },
        { { "http://", "https://" },    Anybody,  E::WebPage,         [](Trip &t) { t.push(make<VLWebViewController>(t.link)); } },
        { { "cmsbaseview://" },         Anybody,  E::None,            [](Trip &t) { t.push(screens().cmsPage({ getParameterInLinkUrl(t.link) })); } },
        { { "cms://" },                 Anybody,  E::CmsPage,         cmsPage },
        { { "guan://" },                Anybody,  E::Pavilion,        pavilion },
        { { "flash_price://" },         Anybody,  E::FlashPrice,      show<&S::flashPrices> },
        { { "securitycenter://" },      Anybody,  E::SecurityCentre,  securityCentre }, // Asks for the login itself.
        { { "local_coupon://" },        Anybody,  E::CouponProducts,  [](Trip &t) { showWith(t, screens().couponProducts, "apply_id"); } },
        { { "local_barcodesearch://" }, Anybody,  E::TypeBarcode,     [](Trip &t) { showWith(t, screens().barcodeResult, "barcode"); } },
        { { "share://" },               Anybody,  E::None,            [](Trip &t) { openShareLink(t.link, t.data); } },
        { { "chic://" },                Anybody,  E::Channel,         [](Trip &t) { themeChannel(t, "-100"); } },
        { { "go://" },                  Anybody,  E::Channel,         [](Trip &t) { themeChannel(t, "-200"); } },
        { { "tone://" },                Anybody,  E::Channel,         [](Trip &t) { themeChannel(t, "-300"); } },
        { { "channel://", "mix://" },   Anybody,  E::Channel,         [](Trip &t) { showWith(t, screens().channel, "page_id"); } },
        { { "iwant://" },               Anybody,  E::None,            show<&S::discoverPage> },
        { { "ticket://" },              Anybody,  E::None,            ticket },
        { { "back://" },                Anybody,  E::None,            [](Trip &t) { t.arrive([] { selectedTab()->pop(); }); } },
        { { "tel://" },                 Anybody,  E::None,            [](Trip &t) { device::open(t.link); } },
        { { "sns_publish://" },         Anybody,  E::None,            newPost, Route::Anywhere },
    };
    // clang-format on
    return table;
}
