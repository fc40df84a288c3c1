/*
 * Follows links through actionForLinkURL and checks the screen that ends up on top, the events
 * written to the log and any login that is presented. One table covers the known schemes, for a
 * guest and for a customer. Another replaces the screens with blank ones that show their arguments
 * as a title, to prove what was read from the link. The remaining tests cover shares, links that
 * continue after a login, the pavilion's place among the tabs, and random text.
 */
#include "shell/links/router.h"

#include "base/text.h"
#include "core/logs/user_operate_log.h"
#include "core/request/identity.h"
#include "device/stand_ins.h"
#include "kit/web/web_view_controller.h"
#include "services/search/product_filter.h"
#include "shell/links/link_syntax.h"
#include "shell/links/routes.h"
#include "shell/shell_test.h"

#include <QRandomGenerator>
#include <gmock/gmock.h>

using namespace VLUIUtils;

namespace {

struct RouterTest : ShellTest {
    // Positions of the values in a log line, counted from 0.
    enum Field { Event = 4, Link = 11, Others = 12 };

    // Clears the log first, so that logged() sees only what this link has written. The "77" is the
    // source handed on with the link, and turns up again in titles such as "13 77".
    static void open(const QString &link, const LinkData &data = {})
    {
        UserOperateLog::clearData();
        actionForLinkURL(link, "77", LogPage::Home, data);
    }

    static QStringList logged(Field field)
    {
        QStringList values;
        // Drops the last bracket and splits at the inner ones: "[a][b][c]" gives "[a", "b" and
        // "c". The first value keeps its bracket, which does no harm as no test reads it. A line
        // that is too short gives an empty value.
        for (const QString &line : QString(UserOperateLog::getUserLogData()).split('\n', Qt::SkipEmptyParts))
            values += line.trimmed().chopped(1).split("][").value(field);
        return values;
    }

    // The next screens of that kind show what they were given as their title.
    template <class... Args>
    static void echo(Destination<Args...> &entry, auto describe)
    {
        // Replaces the maker of the real screen. The title then is the arguments themselves, so a
        // wrong or missing one shows up in a comparison of titles.
        entry.make = [describe](const Args &...args) { return blankScreen(describe(args...)); };
    }
};

// One link and what must follow from it. Events are the logged numbers in order, with spaces
// between them, as "4184 4180" where a link logs two.
struct Scheme {
    const char *link;
    const char *title; // Of the screen on top afterwards.
    const char *events;
    bool needsLogin = false;
};

const Scheme everyScheme[] = {
    { "myorder://", "我的订单", "4044", true },
    { "shop://id=5", "店铺", "" },
    { "shop://id=5&show_type_sp=1", "店铺", "4200" },
    { "shop_search://id=5&key=a", "店铺商品", "" },
    { "shop_category://id=5&cid=2", "店铺商品", "" },
    { "shop_activity://id=5&page_id=3", "店铺", "" },
    { "shop_desc://id=5", "店铺简介", "" },
    { "wishlist://", "我的收藏", "4009", true },
    { "addwish://", "首页", "" },
    { "express://", "包裹跟踪", "4010", true },
    { "address://", "收货地址", "4045", true },
    { "bagcs://", "客户服务", "4178" },
    { "discount://", "活动", "4184 4180", true },
    { "fb_init://id=1", "客户服务", "4179" },
    { "fb://id=1&tid=2", "客户服务", "4179" },
    { "order://id=9", "订单详情", "1030" },
    { "order://", "首页", "1030" },
    { "cpoints://", "我的积分", "4182" },
    { "pay_result://result=1", "首页", "" },
    { "paycenter://1,2.00", "支付中心", "4500" },
    { "paycenter://", "首页", "4500" },
    { "active_money://", "激活礼品卡", "4183", true },
    { "kill://page_id=1", "限时秒杀", "4003" },
    { "seckill://page_id=1", "限时秒杀", "5000" },
    { "9k9://", "9块9", "6103" },
    { "\nProduct://PID=1\n", "商品详情", "4201" },
    { " product://pid=1", "首页", "" },
    { "search://key=a", "搜索结果", "4002" },
    { "search://key=%zz", "首页", "4002" },
    { "category://cid=1", "商品列表", "4700" },
    { "review://", "我的评论", "4067", true },
    { "history://", "浏览历史", "4048" },
    { "barcodescan://", "首页", "4006" },
    { "bang://", "排行榜", "4063" },
    { "bang://action=list_bastsell", "畅销榜", "4137" },
    { "bang://action=list_newhot", "新书榜", "4139" },
    { "bang://action=list_5s", "五星榜", "4138" },
    { "reco://", "猜你喜欢", "4148" },
    { "feedback://", "意见反馈", "4049" },
    { "help://", "帮助", "4051" },
    { "update://", "首页", "4075" },
    { "about://", "关于", "4052" },
    { "msgcenter://", "消息中心", "5117" },
    { "recharge://", "手机充值", "4702" },
    { "setting://", "设置", "4203" },
    { "shake://", "摇一摇", "4800" },
    { "login://", "首页", "4215" },
    { "reg://", "首页", "4216" },
    { "vlmoney://", "我的礼品卡", "4174" },
    { "coupon://", "我的礼券", "4173", true },
    { "mytask://", "我的任务", "4402", true },
    { "mybenefits://", "福利社", "4404" },
    { "balance://", "账户余额", "4175" },
    { "addcart://pid=1", "首页", "" },
    { "vlreader://", "首页", "4143" },
    { "https://store.velora.invalid/app/1", "首页", "" },
    { "index://", "首页", "4407" },
    { "lottery://actionid=2", "彩票", "4401" },
    { "http://127.0.0.1:1/sns_publish://type=1", "", "4705" },
    { "cmsbaseview://5", "活动", "" },
    { "cms://page_id=5", "活动", "4184" },
    { "cms://page_id=-2000", "活动", "4184", true },
    { "guan://page_id=7", "主题馆", "4704" },
    { "flash_price://", "每日闪价", "4605" },
    { "securitycenter://", "安全中心", "4706", true },
    { "local_coupon://apply_id=1", "礼券商品", "4202" },
    { "local_barcodesearch://barcode=1", "扫描结果", "4007" },
    { "share://type=2&title=a", "首页", "" },
    { "chic://", "频道", "5124" },
    { "go://", "频道", "5124" },
    { "tone://", "频道", "5124" },
    { "mix://page_id=1", "频道", "5124" },
    { "iwant://", "发现", "" },
    { "ticket://p=1|2", "彩票", "" },
    { "back://", "首页", "" },
    { "tel://400", "首页", "" },
    { "x/sns_publish://a=0&type=1", "首页", "" },
    { "nowhere://", "首页", "" },
    { "(null)", "首页", "" },
};

TEST_F(RouterTest, everySchemeOpensItsScreenAndSomeAskForLoginFirst)
{
    // Goes through the routes themselves, so a new route without a row in the table fails here.
    for (const Route &route : routes()) {
        EXPECT_TRUE(
            std::ranges::any_of(everyScheme, [&](const Scheme &one) { return route.fits(routedForm(one.link)); }))
            << "No case for " << route.prefixes.first().toStdString();
    }
    // The guest's round has to come first, because nothing here logs the customer out again.
    for (const bool isLoggedIn : { false, true }) {
        if (isLoggedIn)
            logIn("lin");
        for (const auto &[link, title, events, needsLogin] : everyScheme) {
            SCOPED_TRACE(link);
            // A refused guest stays on the home screen, and nothing may be logged for the link
            // yet.
            const bool isRefused = needsLogin && !isLoggedIn;
            open(link);
            EXPECT_EQ(topTitle(), isRefused ? "首页" : title);
            EXPECT_EQ(logged(Event).join(' '), isRefused ? "" : events);
            const bool scans = QString(link) == "barcodescan://";
            EXPECT_EQ(bool(tabs().presented()), isRefused || scans || QString(link) == "login://");
            if (scans)
                tabs().dismiss(ui::Animated::No);
            else if (tabs().presented())
                endLogin(false);
            // Back to the start after each link. Otherwise a link that opens nothing would show
            // the title of the one before.
            tabBarSelectIndex(Tab::Home, Stack::PopToRoot);
        }
    }
    EXPECT_THAT(
        device::StandIns::record(), testing::IsSupersetOf({ "tel://400", "https://store.velora.invalid/app/1" }));
}

TEST_F(RouterTest, screensGetWhatTheirLinksSay)
{
    const auto both = [](const QString &one, const QString &other) { return one + " " + other; };
    echo(screens().searchResults,
        [=](const VLProductFilter &filter) { return both(filter.keyWord, filter.categoryId); });
    // Starting a post is a plain function and not an entry with a maker, so echo can't be used and
    // the replacement pushes its screen itself.
    screens().startPost = [](ui::ViewController &from, const QString &topic) { from.push(blankScreen(topic)); };
    echo(screens().ticket, both);
    // Image number and source are joined without a space, so img_no=2 from source 77 reads as 277.
    echo(screens().cmsPage, [=](const CmsPageLink &page) {
        return both(page.pageId, page.imgNo + page.sourceID) + (page.hidesToolbar ? " bare" : "");
    });
    const auto itself = [](const QString &value) { return value; };
    for (auto *const entry : { &screens().product, &screens().order, &screens().nativeShop, &screens().shopInfo,
             &screens().question, &screens().newQuestion, &screens().nineNine, &screens().pavilion, &screens().lottery,
             &screens().couponProducts, &screens().barcodeResult, &screens().channel })
        echo(*entry, itself);
    echo(screens().webShop, both);
    echo(screens().shopProducts, both);
    echo(screens().shopPreloader, [=](const QString &shop, const LinkData &data) { return both(shop, data.sourceID); });
    for (auto *const entry : { &screens().kill, &screens().seckill })
        echo(*entry, [=](const QString &page, qint64 slot) { return both(page, QString::number(slot)); });
    echo(screens().categoryProducts,
        [=](const VLProductFilter &filter) { return both(filter.categoryId, filter.categoryName); });
    echo(screens().messages, [](bool hasMine) { return hasMine ? "mine" : "none"; });
    echo(screens().payCentre, [](const QList<OrderAmount> &payments) {
        QStringList all;
        for (const auto &[orderId, amount] : payments)
            all += orderId + "=" + amount;
        return all.join(' ');
    });

    const auto typed = Shared<VLProductFilter>::create();
    // Text typed by the customer holds signs that have a meaning in links. It must reach the
    // search unchanged, capitals included, and win over the key in the link, which would be
    // unescaped and put into small letters.
    typed.edit().keyWord = "A&b=100%";
    // The order of some rows matters: type=2 opens no post, so that row expects the 84 left by the
    // row above it. In the payments "bad" is dropped and order 1001, given twice, keeps its last
    // amount and its last place: 1002=3.00 1001=9.00. Payments passed as data replace those in the
    // link.
    const struct {
        QString link, title;
        LinkData data = {};
    } cases[] = {
        { "search://key=ABC%E4%B9%A6&cid=4", "abc书 4" },
        { "search://key=x", "A&b=100% ", { .filter = typed } },
        { "ticket://page_id=88%7C99", "88 99" },
        { "ticket://88|", " " },
        { "x/sns_publish://topic_id=84&type=1", "84" },
        { "sns_publish://topic_id=85&type=2", "84" },
        { "chic://", "-100" },
        { "tone://page_id=8", "8" },
        { "cms://page_id=25&img_no=2", "25 277" },
        { "cms://page_id=25&img_no=2&hide_tb=1", "25 277 bare" },
        { "product://pid=11", "11" },
        { "order://id=12", "12" },
        { "shop://id=13", "13 77" },
        { "shop://id=14&show_type_sp=1", "14" },
        { "shop://id=15&show_type_sp=0", "15 " },
        { "shop_activity://id=16&page_id=3", "16 3" },
        { "shop_search://id=17&key=a", "17 shop_search://id=17&key=a" },
        { "shop_desc://id=18", "18" },
        { "fb_init://id=19", "19" },
        { "fb://id=20&tid=2", "20" },
        { "9k9://page_id=21", "21" },
        { "guan://page_id=22", "22" },
        { "lottery://actionid=23", "23" },
        { "local_coupon://apply_id=24", "24" },
        { "local_barcodesearch://barcode=25", "25" },
        { "sns_publish://type=1&topic_id=26", "26" },
        { "kill://page_id=27&seq=2", "27 2" },
        { "seckill://page_id=28&seq=3", "28 3" },
        { "category://cid=29", "29 图书", { .name = "图书" } },
        { "msgcenter://", "mine", { .hasMyMessages = true } },
        { "cmsbaseview://a://b", "a " },
        { "paycenter://1001,12.50;bad;1002,3.00;1001,9.00", "1002=3.00 1001=9.00" },
        { "paycenter://1,1.00", "7=2.00", { .payments = { { "7", "2.00" } } } },
    };
    // Screens pile up here, since nothing goes back to the root between the rows.
    for (const auto &[link, title, data] : cases) {
        open(link, data);
        EXPECT_EQ(topTitle(), title) << link.toStdString();
    }

    // The capitals in path and query must survive, though schemes and parameter names are matched
    // without regard to case.
    for (const QString address : { "http://127.0.0.1:1/Sale?Key=aB", "https://127.0.0.1:1/Sale?Key=aB" }) {
        open(address);
        const auto *const page = dynamic_cast<VLWebViewController *>(topScreen());
        // If another kind of screen is on top the cast gives null, and the empty text makes the
        // comparison fail without a crash.
        EXPECT_EQ(page ? page->htmlURL() : QString(), address);
    }
}

TEST_F(RouterTest, aShareWaitsForItsIcon)
{
    Clock::resume();
    // Only the icon from the shop loads. One that can't be reached and one that names a local file
    // must not hold the share back: it goes out without them, and its record then ends in '#'.
    for (const auto &[icon, isLoaded] : { std::pair { shop.address("/img/1042_1_s.jpg"), true },
             { "http://127.0.0.1:1/gone.jpg", false }, { "file:///etc/passwd", false } }) {
        // The record also holds earlier entries, so the wait is for one more than there were.
        const qsizetype before = device::StandIns::record().size();
        // The icon's address is escaped, so that none of its signs can be taken for part of the
        // link around it.
        open("share://type=2&title=Big%26New&link=x&icon=" + escapeValue(icon));
        ASSERT_TRUE(eventually([&] { return device::StandIns::record().size() > before; }));
        EXPECT_TRUE(device::StandIns::record().last().contains("title=Big%26New&"));
        EXPECT_EQ(device::StandIns::record().last().endsWith('#'), !isLoaded) << icon.toStdString();
    }
}

TEST_F(RouterTest, aLinkThatNeedsALoginGoesOnAfterItAndIsLoggedThen)
{
    open("coupon://a=1&b=2", { .logOthers = "floor=3" });
    endLogin(false);
    EXPECT_EQ(topTitle(), "首页");

    open("coupon://a=1&b=2", { .logOthers = "floor=3" });
    // The session exists before the login screen ends, so the link that was waiting finds a
    // customer when it goes on.
    logIn("lin");
    endLogin(true);
    EXPECT_EQ(topTitle(), "我的礼券");
    // The '&' of the link is written as '#' in the log. A single value proves that the link was
    // logged once, and not a second time for the attempt before the login.
    EXPECT_EQ(logged(Link), QStringList { "coupon://a=1#b=2" });
    EXPECT_EQ(logged(Others), QStringList { "floor=3" });
}

TEST_F(RouterTest, theSecurityCentreIsNotLoggedWhenItOpensAfterALogin)
{
    open("securitycenter://");
    logIn("lin");
    endLogin(true);
    EXPECT_EQ(topTitle(), "安全中心");
    // For a customer who is already logged in the same link logs 4706, as the table above shows.
    EXPECT_EQ(logged(Event), QStringList());
}

TEST_F(RouterTest, aPavilionOpensOnTheHomeTabsRoot)
{
    open("history://");
    tabBarSelectIndex(Tab::Cart);
    open("guan://page_id=7");
    EXPECT_EQ(Tab(tabs().selected()), Tab::Home);
    // The root and the pavilion. The history screen opened on this tab before has been removed,
    // not covered.
    EXPECT_EQ(selectedTab()->screens().size(), 2);
    EXPECT_EQ(logged(Event), QStringList { "4704" });
}

TEST_F(RouterTest, noTextCrashesIt)
{
    // Among the pieces are a number too large for 64 bits, half of a surrogate pair, a null
    // character, an escape that is not valid UTF-8 by itself, and "%1", which QString::arg would
    // take for a place to fill.
    const QString pieces[] = { "=", "&", "?", "#", "%", "%ff", "|", ",", ";", "://",
        "id=", "page_id=", "pid=", "key=", "type=", "seq=", "-99999999999999999999", "书", QString(QChar(0xd800)),
        QString(QChar(0)), "\n", "%1" };
    // The fixed seed gives the same links in each run, so a crash can be repeated.
    QRandomGenerator random(11);
    for (const Route &route : routes()) {
        if (route.event == LogEvent::WebPage || route.event == LogEvent::Question)
            continue; // These would send the text to a server.
        for (int round = 0; round < 8; ++round) {
            QString link = route.prefixes.first();
            // Adds 0 to 7 pieces, so the bare prefix is tried now and then as well.
            for (int count = random.bounded(8); count > 0; --count)
                link += pieces[random.bounded(int(std::size(pieces)))];
            actionForLinkURL(link, {}, LogPage::PushMessage);
        }
        tabBarSelectIndex(Tab::Home, Stack::PopToRoot);
    }
    // Reaching this line is the main result; the title shows that the tabs can still go back to
    // their root.
    EXPECT_EQ(topTitle(), "首页");
}

}
