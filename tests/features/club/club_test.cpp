/*
 * Exercises the club, where customers earn yuanbao by signing on and exchange them for coupons,
 * against a test shop whose replies can be held, failed, lost or rewritten. Tests open a screen by
 * link or push it, act by taps, and check the words shown, the requests sent and the balance in
 * the shop. Order matters: a reply is prepared before the tap that asks for it, and a held one is
 * released only after the step it must not upset. The sums rest on lin starting with 128 yuanbao.
 */
#include "base/notices.h"
#include "core/logs/user_operate_log.h"
#include "features/checkout/h5_settlement_view_controller.h"
#include "features/club/offers/gift_item_view_controller.h"
#include "features/club/offers/offer_cells.h"
#include "features/club/offers/super_item_view_controller.h"
#include "features/club/offers/w_gift_list_controller.h"
#include "features/club/offers/yb_product_list_controller.h"
#include "features/club/tasks/yb_task_detail_controller.h"
#include "features/club/welfare_home_controller.h"
#include "features/club/yuanbao/my_full_transaction_controller.h"
#include "features/club/yuanbao/my_yuanbao_controller.h"
#include "sampleshop/catalogue/club.h"
#include "sampleshop/state/world.h"
#include "shell/app_notices.h"
#include "shell/screens.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"

namespace {

struct ClubTest : ShopTest {
    void SetUp() override
    {
        ShopTest::SetUp();
        // A blank screen with the id in its title stands in for the product page, so a test can
        // tell which product was opened without loading it.
        screens().product.make = [](const QString &id) { return blankScreen("product " + id); };
    }

    static void openClub()
    {
        open("mybenefits://");
        waitForReplies();
    }

    static void tapExchange() { tapPicture("exchangeNow"); }
    static void pullDown() { ui::Customer::drag({ 160, 280 }, { 160, 510 }, 0.6); }
    int yuanbao() const { return shop.customer("lin").yuanbao.total(); }

    // Joins the page numbers in the order they were asked for: "1 2 2 3" means that page 2 was
    // asked for twice. Requests before index from are left out, because an earlier list may have
    // used the same action.
    QString pagesAskedOf(const QString &action, const QString &parameter, qsizetype from) const
    {
        QStringList pages;
        for (const sampleshop::Request &request : sent(action).sliced(from))
            pages.append(request.value(parameter));
        return pages.join(' ');
    }

    static void jumpToEnd(ui::TableView &table)
    {
        // The full content height lies past the last place the table can scroll to; nearestRest
        // brings it back to one where the table can stay.
        table.setContentOffset(table.nearestRest({ 0, table.contentSize().height() }));
        waitForReplies();
    }
};

TEST_F(ClubTest, onlyTheRefreshingStateAsksForOffersAndSignOnAgain)
{
    logIn("lin");
    const auto club = make<WelfareHomeController>();
    push(club);
    waitForReplies();
    const qsizetype before = sent("list_cms_info").size();
    const qsizetype statesBefore = sent("get_signon_status").size();
    // The counts run on from the same start: 0 after state 2, 1 after state 3 and still 1 after
    // state 4, so neither 2 nor 4 asks.
    for (const int state : { 2, 3, 4 }) {
        club->stateChanged(state);
        waitForReplies();
        EXPECT_EQ(sent("list_cms_info").size() - before, state >= 3 ? 1 : 0);
        EXPECT_EQ(sent("get_signon_status").size() - statesBefore, state >= 3 ? 1 : 0);
    }

    shop.on("list_cms_info").error(7);
    club->stateChanged(WelfareHomeController::RefreshingState);
    waitForReplies();
    EXPECT_FALSE(reads("刷新一下")) << "The offers stay";
}

// The balance goes from 128 to 133 by the sign-on and to 83 by the coupon at 50. That coupon then
// takes 20 yuan off at the checkout.
TEST_F(ClubTest, signingOnAndExchangingBringACouponForTheCheckout)
{
    logIn("lin");
    openClub();
    savePicture("club");
    tap("签到");
    EXPECT_TRUE(reads("我的元宝(128)"));
    savePicture("club-sign-on");
    // With the reply held back, the second tap falls while the first sign-on is under way. It must
    // not send another, and neither must the tap on tomorrow's entry further down: one request in
    // all.
    auto signOn = shop.on("do_signon").hold();
    tap("今日签到 +5");
    tap("今日签到 +5");
    signOn.release();
    ASSERT_TRUE(comesToRead("我的元宝(133)"));
    tap("明日签到 +6");
    waitForReplies();
    EXPECT_EQ(sent("do_signon").size(), 1);
    ui::Customer::pressKey(Qt::Key_Escape);

    const QPointF couponForBooks(160, 435); // At 50.
    tapAt(couponForBooks);
    ASSERT_TRUE(comesToRead("20￥"));
    savePicture("club-offer");
    tapExchange();
    EXPECT_TRUE(reads("确定用50元宝兑换该礼券？"));
    tap("取消");
    tapExchange();
    auto exchange = shop.on("yb_exchange").hold();
    tap("兑换");
    // The exchange is still under way here, so the button must not bring up the question again; a
    // second yes would pay twice.
    tapExchange();
    EXPECT_FALSE(reads("兑换"));
    exchange.release();
    ASSERT_TRUE(comesToRead("兑换成功，请在结算中使用"));
    EXPECT_EQ(yuanbao(), 133 - 50);

    shop.fillCart("lin", { { 1401, 5 } });
    push(make<H5SettlementViewController>());
    tapInPage("礼券");
    // The newest coupon stands last in the customer's list, so this is the one just exchanged.
    tapInPage("¥20.00　" + shop.customer("lin").coupons.last().name);
    EXPECT_TRUE(comesToRead("已用 1 张 -¥20.00"));
}

TEST_F(ClubTest, anExchangeWhoseAnswerIsLostIsPaidOnceAndSaysSo)
{
    logIn("lin");
    open("local_coupon://apply_id=516"); // At 10.
    waitForReplies();
    // The shop carries the exchange out but its answer never arrives. The customer has paid, 128 -
    // 10 = 118, so the app may neither claim success nor report a plain failure: it says that the
    // coupon may already have been exchanged.
    shop.on("yb_exchange").hangUp();
    tapExchange();
    withInstantReplies([] { tap("兑换"); });
    EXPECT_FALSE(reads("兑换成功，请在结算中使用"));
    EXPECT_TRUE(comesToReadPart("礼券可能已经兑换"));
    savePicture("club-exchange-lost");
    EXPECT_EQ(yuanbao(), 128 - 10);
}

TEST_F(ClubTest, anExchangeAfterALapsedLoginIsMadeOnlyForTheSameCustomer)
{
    logIn("new");
    open("local_coupon://apply_id=516");
    waitForReplies();
    // Two refusals for a lapsed login. After the first, somebody else logs in, and the exchange
    // begun by "new" must not be made at the expense of lin. After the second, the same customer
    // logs in again, and the exchange goes through without another tap.
    shop.on("yb_exchange").error(96).times(2);
    tapExchange();
    tap("兑换");
    typeLogin("lin", "velora1");
    ASSERT_TRUE(comesToRead("礼券商品"));
    waitForReplies();
    // Still the one request made for "new": the login as lin has not repeated it.
    ASSERT_EQ(sent("yb_exchange").size(), 1);

    tapExchange();
    tap("兑换");
    typeInto("•••••••", "\n"); // The login remembers the last one.
    EXPECT_TRUE(comesToRead("兑换成功，请在结算中使用"));
    EXPECT_EQ(yuanbao(), 128 - 10);
}

TEST_F(ClubTest, aSignOnWhoseAnswerIsLostShowsAllTheSame)
{
    logIn("lin");
    openClub();
    shop.on("do_signon").hangUp();
    tap("签到");
    tap("今日签到 +5");
    // The panel has to find out that the sign-on counted without sending it again, hence the
    // single do_signon below.
    EXPECT_TRUE(comesToRead("明日签到 +6"));
    EXPECT_EQ(sent("do_signon").size(), 1);
}

TEST_F(ClubTest, whoseLoginHasLapsedSignsOnAfterANewOne)
{
    logIn("lin");
    shop.expireSessions();
    auto state = shop.on("get_signon_status").hold().times(2); // The page asks, and the panel does again.
    open("mybenefits://");
    tap("签到");
    // The entry has no "+5" yet, as the amount comes with the state. A tap in this condition must
    // be without effect, also after the state has arrived.
    tap("今日签到"); // It rests until the shop has answered.
    state.release();
    waitForReplies();
    EXPECT_TRUE(sent("do_signon").isEmpty());

    tap("今日签到");
    savePicture("club-lapsed");
    // The tap before the login is remembered: the sign-on follows by itself, and nothing is tapped
    // again before tomorrow's entry appears.
    typeLogin("lin", "velora1");
    EXPECT_TRUE(comesToRead("明日签到 +6"));
    savePicture("club-lapsed-signed-on");
}

TEST_F(ClubTest, aGuestIsAskedToLogInButNeitherSignsOnNorExchangesByThat)
{
    openClub();
    // Without a customer there is no state to ask for, so the club must not even try.
    EXPECT_TRUE(sent("get_signon_status").isEmpty());
    tap("签到");
    tap("我的任务");
    waitForReplies();
    EXPECT_TRUE(sent("list_task").isEmpty());
    goBack();

    open("local_coupon://apply_id=501");
    waitForReplies();
    tapExchange();
    ASSERT_TRUE(comesToRead("登录"));
    ui::Customer::pressKey(Qt::Key_Escape);
    goBack();

    tap("签到");
    tap("今日签到");
    // Unlike a customer whose login has lapsed, a guest only comes back to the club. The panel is
    // opened anew and still offers today's sign-on, so the tap made as a guest has not been
    // carried out.
    typeLogin("lin", "velora1");
    ASSERT_TRUE(comesToRead("全部礼券"));
    tap("签到");
    EXPECT_TRUE(comesToRead("今日签到 +5"));
    EXPECT_TRUE(sent("do_signon").isEmpty());
    EXPECT_TRUE(sent("yb_exchange").isEmpty());
}

TEST_F(ClubTest, aPullAsksForOffersAndStateAndAFailureLeavesTheOffers)
{
    openClub();
    // Set only after the first load, so that there are offers on the page which the failed pull
    // could take away.
    shop.on("list_cms_info").error(7, "系统繁忙");
    pullDown();
    EXPECT_TRUE(comesToRead("系统繁忙"));
    EXPECT_TRUE(comesToRead("Velora网")); // The banner: a guest has no state.
    EXPECT_TRUE(reads("全部礼券"));
}

TEST_F(ClubTest, theHomeComesAfterAFailureAndLeadsToItsPages)
{
    logIn("lin");
    // The shop is down while the club opens, so the very first load fails and the page has nothing
    // to show but the retry.
    shop.stop();
    openClub();
    savePicture("club-failed");
    ASSERT_TRUE(shop.start());
    skipTime(6);
    tap("刷新一下");
    ASSERT_TRUE(comesToRead("全部礼券"));

    // These are places in the window, not rows, so they hold only for the page at its top and for
    // the present row heights.
    const QPointF banner(160, 170), product(160, 320), coupon(160, 500), title(160, 42);
    const std::pair<QPointF, QString> ways[]
        = { { banner, "我的任务" }, { product, "超级单品" }, { coupon, "礼券商品" }, { title, "福利社说明" } };
    for (const auto &[place, page] : ways) {
        tapAt(place);
        EXPECT_TRUE(comesToRead(page));
        savePicture("club-" + page);
        goBack();
    }
}

// Each list gets the same treatment: page 2 fails once, is asked for again by the customer, and
// page 3 follows. The requests must read "1 2" after the failure and "1 2 2 3" at the end.
TEST_F(ClubTest, inEachPagedListAFailedPageIsAskedForAgainAndNoneIsSkipped)
{
    using Products = YBProductListController;
    const sampleshop::CouponOffer &offer = *sampleshop::club().findOffer(501);
    const int products = offer.products().size();
    const struct {
        Ref<ui::ViewController> screen;
        QString action;
        // What the table must have once all pages are in. Lists with two to a row have half as
        // many: 26 coupons fill 13 rows, and (products + 1) / 2 rounds up, so that 5 products
        // would get 3 rows.
        int rows;
        // The parameter that carries the page number. The first list has another name for it and
        // overrides this one.
        QString page = "page";
    } lists[] = {
        { make<SuperItemViewController>("3501"), "list_cms_info", 20, "page_no" },
        { make<MyFullTransactionController>(), "get_cust_trade", 24 },
        { make<WGiftListController>("0"), "list_yb_coupon", 26 / 2 },
        { make<GiftItemViewController>("501"), "get_coupon_products", (products + 1) / 2 },
        { make<Products>(Products::Type::Offer, "501"), "get_coupon_products", products },
        { make<Products>(Products::Type::Category, QString::number(offer.category->id)), "get_products_by_category",
            products },
    };
    logIn("lin");
    for (int number = 0; const auto &[screen, action, rows, page] : lists) {
        SCOPED_TRACE(action.toStdString());
        const qsizetype before = sent(action).size();
        shop.on(action).where(page, "2").error(7, "系统繁忙");
        push(screen);
        waitForReplies();
        // Raising number here also decides how the list is asked again below: the first list has 1
        // and is tapped, the second has 2 and is dragged.
        savePicture(QString("club-list-%1").arg(++number));
        ui::TableView &table = *findView<ui::TableView>();
        jumpToEnd(table);
        EXPECT_TRUE(reads("系统繁忙"));
        skipTime(3);
        jumpToEnd(table); // Without a finger.
        // Page 2 appears once although the table was sent to its end twice: after a failure,
        // scrolling by code asks for nothing. Otherwise a failing shop would be asked over and
        // over.
        EXPECT_EQ(pagesAskedOf(action, page, before), "1 2");

        if (number % 2)
            tap("加载更多");
        else
            ui::Customer::drag({ 160, 400 }, { 160, 300 });
        waitForReplies();
        jumpToEnd(table);
        // Covering the list and coming back to it must not load a page a second time.
        push(blankScreen("above"));
        goBack();
        waitForReplies();
        EXPECT_EQ(pagesAskedOf(action, page, before), "1 2 2 3");
        jumpToEnd(table); // The books have a fourth page.
        EXPECT_EQ(table.numberOfRows(0), rows);
        // With the last page in there is nothing more to load, so the footer that offers it has to
        // go.
        EXPECT_FALSE(table.footerView());
        goBack();
    }
}

TEST_F(ClubTest, aNewCategoryDropsThePageThatIsUnderWay)
{
    openClub();
    tap("全部礼券");
    ASSERT_TRUE(comesToRead("全部  可兑换礼券数量 26"));
    // Page 2 of the full list stays under way while the category changes, and its reply comes when
    // the table already shows another list.
    auto further = shop.on("list_yb_coupon").where("page", "2").hold();
    ui::TableView &table = *findView<ui::TableView>();
    table.setContentOffset(table.nearestRest({ 0, 9999 }));
    ASSERT_TRUE(eventually([&] { return further.hits() == 1; }));

    const QString books = sampleshop::club().findOffer(501)->category->name;
    tap("全部  可兑换礼券数量 26");
    ASSERT_TRUE(reads("分类"));
    tap(books);
    ASSERT_TRUE(comesToRead(books + "  可兑换礼券数量 2"));
    further.release();
    waitForReplies();
    // The category's two coupons share one row. Had the late page been added, there would be more.
    EXPECT_EQ(table.numberOfRows(0), 1);
    tap("10元宝");
    waitForReplies();
    // The tap must find its coupon in the new list; by the old one it would open a different
    // offer.
    EXPECT_EQ(lastRequest("get_coupon_products").value("apply_id"), "516");
    goBack();
    tap(books + "  可兑换礼券数量 2");
    savePicture("club-categories");
}

TEST_F(ClubTest, anOfferWithoutProductsOrPriceCannotBeExchanged)
{
    logIn("lin");
    for (const char *missing : { "/product_list", "/coupon_info/consume_yb" }) {
        shop.on("get_coupon_products").remove(missing);
        open("local_coupon://apply_id=501");
        waitForReplies();
        EXPECT_FALSE(reads("20￥"));
        // Either gap keeps the coupon from being shown, but only missing products bring up this
        // text. The QString makes the comparison go by characters; two plain literals would be
        // compared by address.
        EXPECT_EQ(reads("暂无礼券商品"), missing == QString("/product_list"));
    }
}

TEST_F(ClubTest, theSignOnTaskIsDoneInItsDetail)
{
    logIn("lin");
    open("mytask://");
    ASSERT_TRUE(comesToRead("每日签到"));
    savePicture("tasks");
    tap("每日签到");
    waitForReplies();
    // The first try fails and the second succeeds, so a failure must leave the button usable.
    shop.on("do_signon").error(7, "系统繁忙");
    tap("立即签到");
    ASSERT_TRUE(comesToRead("系统繁忙"));
    skipTime(3);
    tap("立即签到");
    ASSERT_TRUE(comesToRead("获得5元宝"));
    EXPECT_TRUE(reads("明日签到 +6"));
    savePicture("task-signed-on");
    tap("更多惊喜,去福利社看看");
    EXPECT_TRUE(comesToRead("全部礼券"));
    goBack();
    // Two steps back, from the club to the detail and on to the list of tasks, which must have
    // learned meanwhile that the task is done.
    goBack();
    EXPECT_TRUE(comesToRead("今天已完成"));
}

TEST_F(ShortShopTest, aTasksButtonStandsClearOfTheTabBar)
{
    logIn("lin");
    push(make<YBTaskDetailController>("2"));
    ASSERT_TRUE(comesToRead("去完成"));
    // With 20 from the middle of the button to its edge, the middle may lie at 411 at the lowest:
    // 411 + 20 = 431 = 480 - 49.
    EXPECT_LE(ui::Customer::middleOf(*ui::Customer::viewReading("去完成")).y() + 20, 480 - 49);
}

TEST_F(ClubTest, otherTasksLeadToWhereTheyAreDone)
{
    screens().cmsPage.make = [](const CmsPageLink &link) { return blankScreen("page " + link.pageId); };
    // The inner quotes belong to the values, as set() is given JSON here. A "cms" without a page
    // number and a target the app does not know both end at the same screen.
    const std::pair<const char *, const char *> cases[]
        = { { R"("cms=3031")", "page 3031" }, { R"("product=1201")", "product 1201" }, { R"("express")", "物流查询" },
              { R"("cms")", "手机下单" }, { R"("elsewhere=1")", "手机下单" } };
    logIn("lin");
    for (const auto &[target, title] : cases) {
        shop.on("get_task_detail").set("/task_detail/goto_page", target);
        push(make<YBTaskDetailController>("2"));
        tap("去完成");
        EXPECT_EQ(VLUIUtils::topScreen()->title(), title);
    }
    EXPECT_TRUE(UserOperateLog::getUserLogData().contains("[1102][4010]"));
    push(make<YBTaskDetailController>("2"));
    tap("去完成");
    // With the task's own target the button leads to the first screen of a tab, with nothing
    // stacked above it.
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 1);
}

TEST_F(ClubTest, theAccountShowsItsTradesAndMarksItsNoticeAsRead)
{
    logIn("lin");
    shop.on("get_cust_yb").error(7, "系统繁忙");
    push(make<MyYuanbaoController>());
    ASSERT_TRUE(comesToRead("系统繁忙"));
    EXPECT_FALSE(reads("您还没有元宝记录"));
    skipTime(3);
    // Covers the three states and both ways of writing a spending: type 2 shows a minus whether
    // the count comes as -7 or as 8. The time is shown without its seconds.
    shop.on("get_cust_yb").set("/trade_info/trade_list", R"([{"trade_type": 1, "yb_count": 20, "status": 0},
        {"trade_type": 2, "yb_count": -7, "status": -1, "creation_date": "2014-06-30 23:59:59"},
        {"trade_type": 2, "yb_count": 8, "status": 1}])");
    tap("抱歉,载入失败\n请点击屏幕刷新");
    ASSERT_TRUE(comesToRead("还有 20 个元宝即将到账"));
    waitForReplies();
    for (const char *text : { "128", "+20", "未到账", "-7", "交易失败", "2014-06-30 23:59", "-8", "已到账" })
        EXPECT_TRUE(reads(text)) << text;
    // One for both loads together: the notice is not marked as read again by each attempt.
    EXPECT_EQ(sent("read_message").size(), 1);
    push(make<MyYuanbaoController>());
    savePicture("yuanbao");
    tap("查看更多");
    EXPECT_TRUE(comesToRead("交易明细"));
}

TEST_F(ClubTest, thePanelAsAScreenSignsOnRightAfterTheLogin)
{
    show("sign-on-folders");
    // One tap as a guest is enough here: the sign-on follows the login directly, unlike in the
    // club, where a guest has to tap again.
    tap("今日签到");
    typeLogin("new", "velora1");
    ASSERT_TRUE(comesToRead("明日签到 +6"));
    savePicture("sign-on-folders");
    // An account without any trades: there is no list to open, and no notice to mark as read.
    shop.on("get_cust_yb").remove("/trade_info");
    tap("我的元宝(5)");
    ASSERT_TRUE(comesToRead("您还没有元宝记录"));
    EXPECT_FALSE(reads("查看更多"));
    EXPECT_TRUE(sent("read_message").isEmpty());
    savePicture("yuanbao-none");
    tap("做任务赚元宝");
    EXPECT_TRUE(comesToRead("每日签到"));
    ui::Customer::pressKey(Qt::Key_Escape);
    tap("关闭");
    EXPECT_TRUE(comesToRead("明日签到 +6"));
}

TEST_F(ClubTest, lateRepliesForAnEarlierCustomerAreDropped)
{
    logIn("lin");
    show("sign-on-folders");
    // 777 is a sum that neither customer has, so finding it anywhere on the screen betrays a reply
    // meant for the earlier one.
    auto signOn = shop.on("do_signon").set("/user_total/yb_total", "777").hold();
    tap("今日签到 +5");
    auto account = shop.on("get_cust_yb").set("/yb_total", "777").hold();
    push(make<MyYuanbaoController>());
    // Both requests must have reached the shop before the customer changes, or there would be no
    // late replies to drop.
    ASSERT_TRUE(eventually([&] { return signOn.hits() == 1 && account.hits() == 1; }));
    logIn("new");
    notify(AppNotice::customerDidChange);
    signOn.release();
    account.release();
    waitForReplies();
    EXPECT_EQ(texts().filter("777"), QStringList());
}

TEST_F(ClubTest, aPromotionRowSaysWhatWasTapped)
{
    Section93 section { .apply_id = "501" };
    section.product_list = recordsFrom<FulisheProduct>(Value::fromJson(R"([{"product_id": 7}, {"product_id": 8}])"));
    QStringList heard;
    const auto hear = [&](const QString &kind) {
        // kind is copied because it refers to a temporary that is gone once hear returns, long
        // before a tap calls the action.
        return Action<const QString &>::unowned([&heard, kind](const QString &id) { heard.append(kind + id); });
    };
    const auto cell = make<WelfareViewPromotionCell>();
    cell->setHeight(160);
    cell->updateWith(section, { hear("list "), hear("exchange "), hear("product ") });
    VLUIUtils::topScreen()->view().add(cell);
    const QPointF picture(50, 50), exchange(250, 20), secondProduct(120, 120);
    // The places are measured within the cell, while tapAt wants them in the window.
    for (const QPointF place : { picture, exchange, secondProduct })
        tapAt(cell->convert(place));
    EXPECT_EQ(heard.join(", "), "list 501, exchange 501, product 8");
}

TEST_F(ClubTest, followingAParcelEarnsYuanbaoAndPointsToTheClub)
{
    const QString invitation = "您获得了2元宝，去福利社看看吧";
    logIn("lin");
    open("express://");
    waitForReplies();
    scrollTo(invitation);
    savePicture("parcel-task");
    tap(invitation);
    ASSERT_TRUE(comesToRead("全部礼券"));
    goBack();
    // Once followed, the invitation must be gone from the parcel page.
    EXPECT_FALSE(reads(invitation));
}

}
