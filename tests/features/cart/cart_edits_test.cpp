/*
 * Changes quantities in the cart and lets slow, refused or lost replies, new lists, logins,
 * additions and deletions come in between. A quantity from the panel is sent on its own once it is
 * confirmed, while edit mode gathers its changes and sends them when it ends. To fix the order of
 * events, a test holds a reply, waits for the hit where it matters, acts, releases and waits
 * again. At the end shopsCart() tells what the shop has and the button "去结算" what the client
 * believes, which are checked separately because they can differ.
 */
#include "base/notices.h"
#include "features/cart/cart_fixture.h"
#include "shell/app_notices.h"
#include "shell/login_presenter.h"
#include "ui/screens/application.h"

TEST_F(CartTest, thePanelTakesDigitsAndTheShopHasTheLastWord)
{
    openCart({ { Plain }, { AtMostTwo } });
    // The letter is dropped, so 12 is sent, and 12 + 1 makes the 13 on the button.
    enterCount(Plain, "1a2");
    EXPECT_EQ(shopsCart(), "1043x12 1214x1");
    EXPECT_TRUE(reads("去结算(13)"));

    for (const QString ignored : { "007", "" })
        enterCount(Plain, ignored);
    // The one request is still that for the 12.
    EXPECT_EQ(sent("multi_update_cart").size(), 1);

    // The shop refuses a third piece, and the row goes back to 1, so the sum stays 13.
    enterCount(AtMostTwo, "3");
    EXPECT_TRUE(reads("修改失败"));
    EXPECT_TRUE(reads("去结算(13)"));

    // A number beyond nine digits is sent as 999999999, so it can't overflow.
    for (const auto &[typed, sent] :
        { std::pair { "2000000", "2000000" }, { "9999999999999999999999", "999999999" } }) {
        enterCount(Plain, typed);
        EXPECT_EQ(lastRequest("multi_update_cart").value("count[0]"), sent);
    }

    // Zero isn't sent as a quantity; it leads to the question whether to delete.
    enterCount(Plain, "0");
    EXPECT_TRUE(reads("您确定删除该商品吗？"));
    tap("删除");
    EXPECT_TRUE(comesToRead("去结算(1)"));
    EXPECT_EQ(shopsCart(), "1214x1");
}

TEST_F(CartTest, aQuantityWaitsForTheOneBeforeAndGoesBackIfTheLoginIsGivenUp)
{
    openCart({ { Plain }, { OfMerchant } });
    auto first = shop.on("multi_update_cart").hold();
    // typeCount() doesn't wait for replies, which enterCount() would do although the first one is
    // held.
    typeCount(Plain, "2");
    typeCount(OfMerchant, "3");
    first.release();
    ASSERT_TRUE(comesToRead("去结算(5)"));
    waitForReplies();
    EXPECT_EQ(shopsCart(), "1043x2 1601x3");
    // One request for each quantity, the second only after the first was answered. The button
    // shows 2 + 3 = 5.
    EXPECT_EQ(sent("multi_update_cart").size(), 2);

    shop.on("get_config").status(503).always(); // Else the customer would go on as a guest.
    shop.expireSessions();
    typeCount(Plain, "9");
    tap("取消");
    waitForReplies();
    // The 9 is given up with the login, and Plain is back at 2.
    EXPECT_TRUE(reads("去结算(5)"));
}

TEST_F(CartTest, editModeHasItsOwnTicksAndSendsQuantitiesAtItsEnd)
{
    openCart({ { Plain }, { OfMerchant }, { SoldOut } });
    const QPointF plain = rowOf(Plain), ofMerchant = rowOf(OfMerchant);
    tapAt(ofMerchant + TickBox);
    tap("编辑");
    // The ticks for buying don't count here: edit mode starts with none.
    EXPECT_TRUE(reads(" 删除(0)"));
    // Minus at a quantity of 1 brings up a question, which is declined, so Plain is still at 1.
    // The four taps after it make 1 + 3 - 1 = 3, and the shop hears of that only at "完成".
    tapAt(plain + Minus);
    tap("取消");
    for (const QPointF button : { Plus, Plus, Plus, Minus })
        tapAt(plain + button);
    EXPECT_EQ(shopsCart(), "1043x1 1601x1 1217x1");
    tap("完成");
    waitForReplies();
    EXPECT_EQ(shopsCart(), "1043x3 1601x1 1217x1");
    // Only Plain's 3 count, since OfMerchant was unticked before edit mode and SoldOut can't be
    // bought.
    EXPECT_TRUE(reads("去结算(3)"));

    tap("编辑");
    tapAt(rowOf(SoldOut) + TickBox);
    savePicture("cart-editing");
    tap(" 删除(1)");
    tap("删除");
    ASSERT_TRUE(ceasesToRead("以下商品暂时不能购买"));
    EXPECT_TRUE(reads(" 删除(0)"));
    comeBack();
    EXPECT_TRUE(reads("去结算(3)")) << "Coming back ends edit mode, and the untick is still there.";

    tap("编辑");
    tickBeside("全选");
    tap(" 收藏(2)");
    tap("移入");
    EXPECT_TRUE(comesToRead("您还没有购买任何商品"));
    EXPECT_EQ(shop.customer("new").wishes.size(), 2);
    for (const QString gone : { "完成", "编辑", "全选" })
        EXPECT_FALSE(reads(gone));
}

TEST_F(CartTest, quantitiesThatAreBeingEditedOutlastEachNewList)
{
    openCart({ { Plain }, { Book }, { OfMerchant } });
    const QPointF plain = rowOf(Plain), book = rowOf(Book), ofMerchant = rowOf(OfMerchant);
    auto slow = shop.on("list_cart").hold();
    selectTab(Tab::Category);
    selectTab(Tab::Cart);
    tap("编辑");
    tapAt(plain + Plus);
    // This list was asked for before the edit and still says 1, so it mustn't overwrite the 2 on
    // the screen.
    slow.release();
    waitForReplies();

    const auto removeAfterEdit = [&](QPointF row, const QString &button, const QString &answer) {
        tapAt(plain + Plus);
        tapAt(row + TickBox);
        tap(button);
        tap(answer);
        waitForReplies();
    };
    removeAfterEdit(ofMerchant, " 删除(1)", "删除");
    removeAfterEdit(book, " 收藏(1)", "移入");
    tap("完成");
    waitForReplies();
    // 1 + 1 during the held list + 1 before each of the two removals = 4, sent together at "完成".
    EXPECT_EQ(shopsCart(), "1043x4");
    EXPECT_TRUE(reads("去结算(4)"));
}

TEST_F(CartTest, aRefusalTakesBackNoQuantityThatIsBeingEditedAgain)
{
    openCart({ { Plain }, { OfMerchant } });
    const QPointF plain = rowOf(Plain), ofMerchant = rowOf(OfMerchant);
    // once() limits the refusal to the first update, so that the second one can succeed.
    auto refusal = shop.on("multi_update_cart").error(7).hold().once();
    tap("编辑");
    tapAt(plain + Plus);
    tap("完成");
    tap("编辑");
    tapAt(ofMerchant + Plus);
    refusal.release();
    ASSERT_TRUE(comesToRead("修改失败"));
    waitForReplies();
    tap("完成");
    waitForReplies();
    // Plain, which was refused, falls back to 1. OfMerchant was raised after that update had left
    // and keeps its 2.
    EXPECT_EQ(shopsCart(), "1043x1 1601x2");
}

TEST_F(CartTest, aRefusalTakesBackNoQuantityThatHasWaitedForIt)
{
    openCart({ { AtMostTwo }, { OfMerchant } });
    auto first = shop.on("multi_update_cart").hold();
    // No error is set here: the shop itself refuses 3 of AtMostTwo when the hold ends. The 3 of
    // OfMerchant wait behind it and must still be sent.
    typeCount(AtMostTwo, "3");
    typeCount(OfMerchant, "3");
    first.release();
    ASSERT_TRUE(comesToRead("修改失败"));
    waitForReplies();
    EXPECT_EQ(shopsCart(), "1214x1 1601x3");
}

TEST_F(CartTest, aQuantityThatIsSetBackDuringItsUpdateIsSentAgain)
{
    openCart({ { Plain } });
    auto update = shop.on("multi_update_cart").hold();
    typeCount(Plain, "3");
    // 1 is what the last list said, but the shop has 3 once the held update is through. Comparing
    // with the list alone would send nothing and leave the 3.
    typeCount(Plain, "1");
    ASSERT_TRUE(eventually([&] { return update.hits() == 1; }));
    // Counted before the change of tabs, so that only a list asked for during the update ends the
    // wait below.
    const qsizetype lists = sent("list_cart").size();
    selectTab(Tab::Category);
    selectTab(Tab::Cart);
    ASSERT_TRUE(eventually([&] { return sent("list_cart").size() > lists; }));
    update.release();
    waitForReplies();
    EXPECT_EQ(shopsCart(), "1043x1");
}

TEST_F(CartTest, aQuantityWhoseUpdateWasLostCanBeSetAgain)
{
    openCart({ { Plain }, { OfMerchant } });
    shop.on("multi_update_cart").drop();
    shop.on("list_cart").drop();
    enterCount(Plain, "3");
    ASSERT_EQ(shopsCart(), "1043x1 1601x1");
    // The update and the list after it were both lost, so the client may show 3 while the shop has
    // 1. The same number has to be sent again and not be taken for unchanged.
    enterCount(Plain, "3");
    EXPECT_EQ(shopsCart(), "1043x3 1601x1");
}

TEST_F(CartTest, whoLogsOutAndInAgainFindsTheShopsQuantities)
{
    openCart({ { Plain } });
    selectTab(Tab::Account);
    scrollTo("退出登录"); // Not possible while the shop holds something.
    comeBack();
    auto update = shop.on("multi_update_cart").status(503).hold();
    typeCount(Plain, "3");
    ASSERT_TRUE(eventually([&] { return update.hits() == 1; }));
    selectTab(Tab::Account);
    tap("退出登录");
    ASSERT_TRUE(eventually([] { return !VLUIUtils::isLogin(); }));
    // The update fails only after the logout. Its 3 belongs to the ended login and mustn't turn up
    // in the next one, where the shop's 1 counts.
    update.release();
    waitForReplies();
    logIn("new");
    comeBack();
    EXPECT_TRUE(reads("去结算(1)"));
    EXPECT_FALSE(reads("3"));
}

TEST_F(CartTest, quantitiesThatAreBeingEditedOutlastALapsedLogin)
{
    shop.fillCart("lin", { { Plain, 5 } });
    openCart({ { Plain }, { OfMerchant } });
    for (const QString next : { "new", "lin" }) {
        const QPointF plain = rowOf(Plain);
        tap("编辑");
        tapAt(plain + Plus);
        shop.expireSessions();
        // Makes the client notice that the session has ended while the cart is in edit mode.
        ui::LifeCycle::enterBackground();
        ui::LifeCycle::enterForeground();
        ASSERT_TRUE(comesToRead("立即登录，同步购物车"));
        waitForReplies();
        logIn(next);
        // The cart stays on the screen here and isn't entered anew with comeBack(), so the notice
        // has to tell it about the customer.
        notify(AppNotice::customerDidChange);
        EXPECT_TRUE(comesToRead(next == "new" ? "去结算(3)" : "去结算(5)"));
        logIn("new");
        comeBack();
        // In the first round the edit outlasts the login: 1 + 1 = 2. In the second, "lin" comes
        // between and sees the five of that cart, the edit from 2 to 3 is dropped, and the shop
        // keeps 2.
        EXPECT_EQ(shopsCart(), "1043x2 1601x1") << "The second time somebody else came between.";
    }
}

TEST_F(CartTest, quantitiesOutlastARefusedDeletionAndAListMeanwhile)
{
    openCart({ { Plain }, { OfMerchant } });
    const QPointF plain = rowOf(Plain);
    auto list = shop.on("list_cart").hold();
    selectTab(Tab::Category);
    selectTab(Tab::Cart);
    tap("编辑");
    tapAt(plain + Plus);
    tapAt(plain + TickBox);
    tap(" 删除(1)");
    auto refusal = shop.on("delete_cart_multi").error(7, "系统繁忙").hold();
    tap("删除");
    ASSERT_TRUE(eventually([&] { return refusal.hits() == 1; }));
    // The older list arrives while the deletion is under way, and the refusal comes after it. The
    // edited 2 has to get past both, as the row stays in the cart.
    list.release();
    ASSERT_FALSE(sent("list_cart").isEmpty());
    refusal.release();
    ASSERT_TRUE(comesToRead("系统繁忙"));
    tap("完成");
    waitForReplies();
    EXPECT_EQ(shopsCart(), "1043x2 1601x1");
}

TEST_F(CartTest, whatIsSoldOutMeanwhileIsNoLongerTickedForDeletion)
{
    openCart({ { Plain }, { OfMerchant } });
    const QPointF plain = rowOf(Plain), ofMerchant = rowOf(OfMerchant);
    tap("编辑");
    for (const QPointF row : { plain, ofMerchant })
        tapAt(row + TickBox);
    shop.setStock(Plain, 0);
    // The addition brings a new list, in which Plain has become unavailable.
    open("addcart://pid=1604");
    ASSERT_TRUE(comesToRead("以下商品暂时不能购买"));
    waitForReplies();
    // Two rows were ticked, but Plain lost its tick when it sold out. Only OfMerchant is deleted.
    tap(" 删除(1)");
    tap("删除");
    waitForReplies();
    EXPECT_EQ(shopsCart(), "1043x1 1604x1");
}

TEST_F(CartTest, comingBackFromEditModeSendsOnlyWhatWasChanged)
{
    openCart({ { Plain }, { OfMerchant } });
    for (const bool changesOne : { false, true }) {
        const QPointF ofMerchant = rowOf(OfMerchant);
        tap("编辑");
        if (changesOne)
            tapAt(ofMerchant + Plus);
        selectTab(Tab::Home);
        open("addcart://pid=1043");
        waitForReplies();
        comeBack();
        // The link adds one of Plain per round, giving 2 and then 3. OfMerchant changes only in
        // the second round.
        EXPECT_EQ(shopsCart(), changesOne ? "1043x3 1601x2" : "1043x2 1601x1");
        EXPECT_TRUE(reads(changesOne ? "去结算(5)" : "去结算(3)"));
    }
    // The round without a change sent no update at all.
    EXPECT_EQ(sent("multi_update_cart").size(), 1);
}

TEST_F(CartTest, anAdditionGoesOnTopOfAQuantityThatIsBeingEdited)
{
    for (const bool isElsewhere : { false, true }) {
        // Sets the cart back to one of each, so both rounds start alike.
        openCart({ { Plain }, { OfMerchant } });
        const QPointF plain = rowOf(Plain);
        tap("编辑");
        tapAt(plain + Plus);
        if (isElsewhere)
            selectTab(Tab::Home);
        open("addcart://pid=1043");
        waitForReplies();
        // Edit mode ends either by the return to the cart or by "完成", and both must give 1 + 1
        // edited + 1 added = 3.
        isElsewhere ? comeBack() : tap("完成");
        waitForReplies();
        EXPECT_EQ(shopsCart(), "1043x3 1601x1");
    }
}

TEST_F(CartTest, anAdditionGoesOnTopOfAQuantityThatWaitsForAnUpdate)
{
    openCart({ { Plain } });
    auto first = shop.on("multi_update_cart").hold();
    typeCount(Plain, "2");
    typeCount(Plain, "5");
    ASSERT_TRUE(eventually([&] { return first.hits() == 1; }));
    // The addition is sent while the 5 still waits behind the held 2. A bare 5 sent afterwards
    // would wipe it out, so the result has to be 5 + 1 = 6.
    open("addcart://pid=1043");
    ASSERT_EQ(sent("add_cart").size(), 1);
    first.release();
    EXPECT_TRUE(comesToRead("去结算(6)"));
    waitForReplies();
    EXPECT_EQ(shopsCart(), "1043x6");
}

TEST_F(CartTest, quantitiesTakeBackNoAdditionThatIsNotListedYet)
{
    const auto addAndEdit = [this](sampleshop::Fault misfortune, const std::string &cart) {
        const QPointF ofMerchant = rowOf(OfMerchant);
        // Requests of the earlier pass are still in sent(), so the wait needs this pass's own
        // starting point.
        const qsizetype sentBefore = sent("multi_update_cart").size();
        tap("编辑");
        open("addcart://pid=1043");
        ASSERT_TRUE(eventually([&] { return misfortune.hits() == 1; }));
        // Plain has one more at the shop than the list on the screen says. The update for
        // OfMerchant mustn't name Plain, or the old number would take the addition back.
        tapAt(ofMerchant + Plus);
        tap("完成");
        ASSERT_TRUE(eventually([&] { return sent("multi_update_cart").size() > sentBefore; }));
        misfortune.release();
        waitForReplies();
        EXPECT_EQ(shopsCart(), cart);
    };
    openCart({ { Plain }, { OfMerchant } });
    addAndEdit(shop.on("list_cart").hold(), "1043x2 1601x2");
    // Goes on from the first pass: 2 + 1 of each product, 6 in all.
    addAndEdit(shop.on("add_cart").hold(), "1043x3 1601x3");
    EXPECT_TRUE(comesToRead("去结算(6)"));
}

TEST_F(CartTest, anUpdateNamesNothingThatAnotherDeviceHasChanged)
{
    openCart({ { Plain }, { OfMerchant }, { Book } });
    // Changes the cart behind the client's back: Plain has 5 now and OfMerchant is gone, while the
    // screen still shows the old list.
    shop.fillCart("new", { { Plain, 5 }, { Book } });
    tap("编辑");
    tap("完成");
    waitForReplies();
    EXPECT_EQ(shopsCart(), "1043x5 1401x1");
    // Naming only the Book leaves the other device's 5 alone, and 5 + 2 = 7.
    enterCount(Book, "2");
    EXPECT_EQ(shopsCart(), "1043x5 1401x2");
    EXPECT_TRUE(reads("去结算(7)"));
}

TEST_F(CartTest, quantitiesLeaveOutWhatIsBeingDeleted)
{
    // The cases hold functions and not faults, since a fault on "list_cart" set up front would
    // already strike the list that openCart() fetches.
    const std::pair<std::function<sampleshop::Fault()>, std::string> cases[] = {
        { [this] { return shop.on("list_cart").hold(); }, "1043x2" },
        { [this] { return shop.on("list_cart").status(503); }, "1043x2" },
        { [this] { return shop.on("delete_cart_multi").hold(); }, "1043x2" },
        { [this] { return shop.on("delete_cart_multi").error(7, "系统繁忙").hold(); }, "1043x2 1601x2" },
    };
    for (const auto &[order, cart] : cases) {
        openCart({ { Plain }, { OfMerchant } });
        const QPointF plain = rowOf(Plain), ofMerchant = rowOf(OfMerchant);
        tap("编辑");
        for (const QPointF row : { plain, ofMerchant })
            tapAt(row + Plus);
        tapAt(ofMerchant + TickBox);
        tap(" 删除(1)");
        sampleshop::Fault misfortune = order();
        tap("删除");
        ASSERT_TRUE(eventually([&] { return misfortune.hits() == 1; }));
        tap("完成");
        // Plain's quantity reaches the shop without waiting for the release. OfMerchant's follows
        // only if its deletion is refused, as in the last case.
        EXPECT_TRUE(eventually([&] { return shopsCart().starts_with("1043x2"); }));
        misfortune.release();
        waitForReplies();
        EXPECT_EQ(shopsCart(), cart);
    }
}

TEST_F(CartTest, aStoredListBringsBackNoOlderQuantity)
{
    const auto editNothing = [] {
        tap("编辑");
        tap("完成");
        waitForReplies();
    };
    openCart({ { Plain } });
    shop.on("list_cart").status(503);
    enterCount(Plain, "3");
    EXPECT_TRUE(reads("去结算(3)"));
    // Without a new list the client has to work out the sum itself: 3 x 79.00.
    EXPECT_TRUE(reads("¥ 237.00"));
    // The stored list still says 1. Ending edit mode without a change mustn't send that.
    editNothing();
    EXPECT_EQ(shopsCart(), "1043x3");
    comeBack();

    logIn("lin");
    comeBack();
    shop.fillCart("new", { { Plain, 5 } });
    logIn("new");
    shop.on("list_cart").status(503);
    comeBack();
    ASSERT_TRUE(reads("去结算(3)")) << "That is all the client knows.";
    editNothing();
    // The client shows an outdated 3, but nobody edited it, so it mustn't replace the shop's 5.
    EXPECT_EQ(shopsCart(), "1043x5");
}

TEST_F(CartTest, aSwipedRowHoldsBackAllElse)
{
    openCart({ { Plain }, { OfMerchant } });
    const QPointF plain = rowOf(Plain), ofMerchant = rowOf(OfMerchant);
    swipe(plain);
    savePicture("cart-swiped");
    // While the row is open, neither the tick, the name nor the checkout button may react; "完成"
    // closes it.
    tapAt(ofMerchant + TickBox);
    tap(nameOf(OfMerchant));
    tap("去结算(2)");
    tap("完成");
    EXPECT_TRUE(reads("去结算(2)"));
    EXPECT_TRUE(sent("cart_uncheck_items").isEmpty());

    tapAt(ofMerchant + TickBox);
    swipe(plain);
    shop.on("add_wishlist_multi").error(7, "收藏夹已满").once();
    tapAt(plain + Heart);
    tap("移入");
    ASSERT_TRUE(comesToRead("收藏夹已满"));
    skipAnimations();
    // No new swipe is needed, as the refused move leaves the row open.
    tapAt(plain + Bin);
    tap("删除");
    // Plain is gone and OfMerchant was unticked above, so nothing is left to pay for although one
    // line remains.
    EXPECT_TRUE(comesToRead("去结算(0)"));
    EXPECT_TRUE(reads("编辑"));
    EXPECT_EQ(shopsCart(), "1601x1");
}

TEST_F(UnlaunchedCartTest, aRegistrationOnTheWayToTheWishListLetsTheCartRefresh)
{
    shop.useWebLogin(true);
    launch();
    shop.fillCart("new", { { Book, 2 } });
    const QString page = "<a href='loginsuccess://sessionID=" + shop.logIn("new") + "&isregister=1'>好</a>";
    shop.on("/account/login.html").body(page.toUtf8(), "text/html; charset=utf-8");
    open("addcart://pid=1043");
    waitForReplies();
    comeBack();
    tap("编辑");
    tickBeside("全选");
    tap(" 收藏(1)");
    tap("移入");
    tapInPage("好");
    ASSERT_TRUE(comesToRead("注册成功"));
    goBack();
    // These are the two Books. That the button shows at all means that the cart has left edit
    // mode.
    EXPECT_TRUE(comesToRead("去结算(2)"));
}

TEST_F(CartTest, aDeletionWhoseAnswerIsLostShowsAllTheSame)
{
    openCart({ { Plain }, { OfMerchant } });
    shop.on("delete_cart_multi").hangUp();
    enterCount(Plain, "0");
    tap("删除");
    EXPECT_TRUE(comesToRead("去结算(1)"));
    // The client doesn't repeat the deletion but still finds out that the row is gone.
    EXPECT_EQ(sent("delete_cart_multi").size(), 1);
}

TEST_F(CartTest, aDeletionThatComesDuringAnotherIsToldToWait)
{
    openCart({ { Plain }, { OfMerchant } });
    auto slow = shop.on("delete_cart_multi").hold();
    const auto remove = [](sampleshop::Id item) {
        swipe(rowOf(item));
        tapAt(rowOf(item) + Bin);
        tap("删除");
    };
    remove(Plain);
    ASSERT_TRUE(eventually([&] { return slow.hits() == 1; }));
    open("product://pid=1401");
    tap("加入购物车");
    // Plain still counts while its deletion is held: 1 + 1 + 1.
    ASSERT_TRUE(eventually([] { return VLTabBarController::current()->getCartBadge() == "3"; }));
    goBack();
    ASSERT_TRUE(comesToRead(nameOf(Book)));
    // The second deletion is turned away and not queued, so OfMerchant is still in the cart at the
    // end.
    remove(OfMerchant);
    EXPECT_TRUE(comesToRead("正在更新购物车，请稍候"));
    slow.release();
    waitForReplies();
    EXPECT_EQ(shopsCart(), "1601x1 1401x1");
}

TEST_F(CartTest, aMoveToTheWishListGoesOnAfterALapsedLogin)
{
    openCart({ { Plain } });
    shop.expireSessions();
    const QPointF plain = rowOf(Plain);
    swipe(plain);
    tapAt(plain + Heart);
    tap("移入");
    // The move was confirmed before the login and goes on by itself afterwards.
    typeLogin("new", "velora1");
    EXPECT_TRUE(comesToRead("您还没有购买任何商品"));
    EXPECT_EQ(shop.customer("new").wishes.size(), 1);
}
