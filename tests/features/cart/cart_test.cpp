/*
 * Tests the cart screen from loading to checkout: ticks, edits, additions, changes of customer and
 * failures. Many tests hold the reply to "list_cart", act while it is under way and then release
 * it, which fixes the order in which answers arrive. Where a hold is meant for an older request,
 * the test waits for its hit before it goes on, or the hold would catch the newer request. The
 * expected words mostly carry a count of pieces, so a lost tick, a lost edit or a double addition
 * shows up as a wrong number.
 */
#include "base/files.h"
#include "base/notices.h"
#include "cms/recommendations/tile_view.h"
#include "core/support/views.h"
#include "features/cart/cart_fixture.h"
#include "features/cart/cart_ticks.h"
#include "features/cart/empty_guess_view.h"
#include "shell/app_notices.h"
#include "shell/login_presenter.h"
#include "shell/screens.h"
#include "ui/controls/spinner.h"

TEST_F(CartTest, loadsAgainAfterTheShopHasRefusedEverySignature)
{
    auto refusal = shop.on("list_cart").error(ErrorCode::BadSignature).always();
    openCart({ { Plain, 2 } });
    // The client repeats a request whose signature was refused, here more than ten times, but it
    // must give up in the end and take the spinner away.
    EXPECT_GT(refusal.hits(), 10);
    EXPECT_TRUE(eventually([] { return !findView<ui::Spinner>(); }));

    refusal.end();
    comeBack();
    EXPECT_TRUE(comesToRead("去结算(2)"));
}

TEST_F(CartTest, ticksDecideTheTotalAndOutlastReloads)
{
    // The file starts with an entry of another customer, which has to be unchanged after this
    // customer's ticks are written.
    Files::writeValue(selectionPath(), Value::fromJson(R"({"other": {"0": ["7"]}})"));
    openCart({ { Plain, 2 }, { OfMerchant } });
    EXPECT_TRUE(reads("去结算(3)"));
    EXPECT_EQ(VLTabBarController::current()->getCartBadge(), "3");

    // The tick falls while a list is under way.
    auto list = shop.on("list_cart").hold();
    selectTab(Tab::Category);
    selectTab(Tab::Cart);
    // This unticks the merchant's product, so 3 falls to 2. The held list must not tick it again
    // when it arrives.
    tapAt(rowOf(OfMerchant) + TickBox);
    list.release();
    waitForReplies();
    EXPECT_TRUE(reads("去结算(2)"));
    EXPECT_TRUE(reads("¥ 158.00"));

    tickBeside("Velora 自营");
    EXPECT_TRUE(reads("¥ 0.00"));
    tap("去结算(0)");
    waitForReplies();
    EXPECT_TRUE(sent("cart_uncheck_items").isEmpty());

    const Value file = Files::readValue(selectionPath());
    // The file keeps what is unticked, not what is ticked: 1043 is listed because the shop's box
    // has just been cleared.
    EXPECT_EQ(file[CartSelectionFile::customerKey().toUtf8()]["0"].json(), R"(["1043"])");
    EXPECT_EQ(file["other"].json(), R"({"0":["7"]})");

    // Adding a product ticks it again, so its 2 pieces become 3 that count. The merchant's product
    // stays unticked until 全选 brings the count to 4.
    open("addcart://pid=1043");
    EXPECT_TRUE(comesToRead("去结算(3)"));
    tickBeside("全选");
    EXPECT_TRUE(reads("去结算(4)"));
}

TEST_F(CartTest, whatComesBackIsTicked)
{
    openCart({ { Plain }, { OfMerchant } });
    // A product can leave the cart by the customer's own deletion or because a new list no longer
    // has it. Both must forget that it was unticked.
    const std::function<void()> waysOut[] = {
        [] {
            const QPointF plain = rowOf(Plain);
            swipe(plain);
            tapAt(plain + Bin);
            tap("删除");
            waitForReplies();
        },
        [this] {
            shop.fillCart("new", { { OfMerchant } });
            comeBack();
        },
    };
    for (const auto &takeOut : waysOut) {
        tapAt(rowOf(Plain) + TickBox);
        takeOut();
        // With only the merchant's product left and ticked, this tap clears everything. Had the
        // departed product still counted as unticked, the tap would have ticked all instead.
        tickBeside("全选");
        EXPECT_TRUE(reads("去结算(0)")) << "It was ticked.";
        tickBeside("全选");
        shop.fillCart("new", { { Plain }, { OfMerchant } });
        comeBack();
        // Both products count, one piece each. A leftover untick would give 1.
        EXPECT_TRUE(reads("去结算(2)"));
    }
}

TEST_F(CartTest, anOlderListNeverLandsAfterANewerOne)
{
    openCart({ { Plain } });
    for (const bool isAfterAnEdit : { true, false }) {
        auto older = shop.on("list_cart").hold();
        selectTab(Tab::Category);
        selectTab(Tab::Cart);
        // The older request has to be on its way before the newer change, otherwise the hold would
        // catch the wrong list.
        ASSERT_TRUE(eventually([&] { return older.hits() == 1; }));
        const QString newer = isAfterAnEdit ? "去结算(2)" : "去结算(5)";
        if (isAfterAnEdit) {
            const QPointF plain = rowOf(Plain);
            tap("编辑");
            tapAt(plain + Plus);
            tap("完成");
            // The badge shows that the edit from 1 to 2 has been counted before the newer list is
            // expected.
            ASSERT_TRUE(eventually([&] { return VLTabBarController::current()->getCartBadge() == "2"; }));
        } else {
            shop.fillCart("new", { { Plain, 5 } });
            selectTab(Tab::Category);
            selectTab(Tab::Cart);
        }
        ASSERT_TRUE(comesToRead(newer));
        older.release();
        waitForReplies();
        EXPECT_TRUE(reads(newer));
    }

    const auto badge = [] { return VLTabBarController::current()->getCartBadge(); };
    auto older = shop.on("list_cart").hold();
    // Typing makes the count 7 and the link adds one, so the cart must read 8 whatever the held
    // list says.
    typeCount(Plain, "7");
    ASSERT_TRUE(eventually([&] { return older.hits() == 1; }));
    selectTab(Tab::Home);
    open("addcart://pid=1043");
    ASSERT_TRUE(eventually([&] { return badge() != "5"; }));
    selectTab(Tab::Cart);
    older.release();
    waitForReplies();
    EXPECT_TRUE(reads("去结算(8)")) << "The addition came while the cart was out of sight.";
}

TEST_F(CartTest, goodsTicksAndUnsentQuantitiesGoWithTheirCustomer)
{
    openCart({ { Plain }, { OfMerchant } });
    const QPointF plain = rowOf(Plain);
    // Leaves two things behind for the next customer to stumble on: an unticked product and a
    // raised quantity that hasn't been sent.
    tapAt(rowOf(OfMerchant) + TickBox);
    tap("编辑");
    tapAt(plain + Plus);

    shop.fillCart("lin", { { Plain, 4 }, { OfMerchant } });
    logIn("lin");
    // The new customer's first list fails, so nothing may fill the screen in its place: no goods,
    // no checkout button and no badge count from the customer before.
    shop.on("list_cart").status(503);
    comeBack();
    EXPECT_TRUE(reads("刷新一下"));
    EXPECT_FALSE(reads(nameOf(Plain)));
    EXPECT_TRUE(texts().filter("去结算").isEmpty());
    EXPECT_EQ(VLTabBarController::current()->getCartBadge(), "0");
    tap("刷新一下");
    waitForReplies();
    // This customer has 4 and 1 pieces, and all 5 count because the other customer's untick
    // doesn't apply. The other's raised quantity must not be sent under this login either.
    EXPECT_TRUE(reads("去结算(5)"));
    EXPECT_TRUE(sent("multi_update_cart").isEmpty());

    // The change falls while the cart shows, and a list is under way.
    auto late = shop.on("list_cart").hold();
    selectTab(Tab::Category);
    selectTab(Tab::Cart);
    ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));
    logIn("new");
    notify(AppNotice::customerDidChange);
    // The goods have to go as soon as the customer changes, while the list is still held. Its late
    // answer must not bring them back.
    EXPECT_FALSE(reads("去结算(5)"));
    late.release();
    waitForReplies();
    // The first customer's untick has been kept, so only the one piece of Plain counts. The raised
    // quantity is gone, or this would be 2.
    EXPECT_TRUE(reads("去结算(1)"));
}

TEST_F(CartTest, anAdditionCountsAlsoForACustomerWhoHasNotWaited)
{
    const auto badge = [] { return VLTabBarController::current()->getCartBadge(); };
    // Leaves the product page as soon as the shop has the request, so the reply finds no page to
    // return to. It needs a fresh fault each time, because it waits for exactly one hit.
    const auto addAndLeave = [](const sampleshop::Fault &fault) {
        selectTab(Tab::Home);
        open("product://pid=1043");
        waitForReplies();
        tap("加入购物车");
        ASSERT_TRUE(eventually([&] { return fault.hits() == 1; }));
        goBack();
    };
    openCart({ { Plain } });
    tapAt(rowOf(Plain) + TickBox);

    auto slow = shop.on("add_cart").hold();
    addAndLeave(slow);
    slow.release();
    waitForReplies();
    EXPECT_EQ(badge(), "2");
    comeBack();
    EXPECT_TRUE(reads("去结算(2)")) << "It is ticked again.";

    slow = shop.on("add_cart").hold();
    addAndLeave(slow);
    // The shop has taken the addition although its reply is held, so a list loaded now already
    // reads 3. The reply that follows must not raise the badge to 4.
    selectTab(Tab::Cart);
    ASSERT_TRUE(comesToRead("去结算(3)"));
    selectTab(Tab::Home);
    slow.release();
    waitForReplies();
    EXPECT_EQ(badge(), "3") << "The list has counted it already.";

    addAndLeave(shop.on("add_cart").cut(5));
    waitForReplies();
    // Without a readable reply the count has to come from the shop: 3 and the added piece make 4.
    EXPECT_EQ(badge(), "4") << "The reply was lost.";
    EXPECT_TRUE(comesToReadPart("商品可能已经加入购物车"));
}

TEST_F(CartTest, anAdditionComesIntoTheOpenCart)
{
    openCart({ { Plain } });
    tapAt(rowOf(Plain) + TickBox);
    open("addcart://pid=1043");
    EXPECT_TRUE(comesToRead("去结算(2)")) << "It is ticked again.";

    const QPointF plain = rowOf(Plain);
    tap("编辑");
    // The raised quantity is still unsent when the next product is added, and the list that
    // follows must not drop it.
    tapAt(plain + Plus);
    open("addcart://pid=1601");
    waitForReplies();
    tickBeside("全选");
    // While editing, the count is of products, not of pieces: Plain and the new one make 2.
    EXPECT_TRUE(reads(" 删除(2)"));
    tap("完成");
    // Plain has 1 piece, 1 added and 1 from the edit; the new product makes 4.
    EXPECT_TRUE(comesToRead("去结算(4)"));

    shop.on("add_cart").cut(5);
    open("addcart://pid=1401");
    EXPECT_TRUE(comesToRead("去结算(5)")) << "The reply was lost.";
}

TEST_F(CartTest, noOlderListHidesWhatHasBeenAdded)
{
    struct Case {
        const char *link;
        bool isCartInFront, isAnswerLost;
    };
    // The cases cross two questions: whether the cart is in front during the addition, and whether
    // its answer is lost.
    for (const auto &[link, isCartInFront, isAnswerLost] :
        { Case { "addcart://pid=1043", false, false }, { "addcart://pid=1601", true, false },
            { "addcart://pid=1401", false, true }, { "addcart://pid=1604", true, true } }) {
        openCart({});
        ASSERT_TRUE(reads("您还没有购买任何商品"));
        if (!isCartInFront)
            selectTab(Tab::Category);
        auto addition = isAnswerLost ? shop.on("add_cart").cut(5) : shop.on("add_cart").hold();
        // No list can load after the addition. The client can't show the new product, but it also
        // may not go on saying that the cart is empty.
        shop.on("list_cart").status(503).always();
        open(link);
        ASSERT_TRUE(eventually([&] { return addition.hits() == 1; }));
        addition.release();
        waitForReplies();
        if (isAnswerLost)
            tap("确定");
        selectTab(Tab::Cart);
        EXPECT_TRUE(comesToRead("刷新一下"));
        EXPECT_FALSE(reads("您还没有购买任何商品"));
        // An addition that was answered counts at once. One whose answer was lost stays at 0 until
        // a list confirms it.
        EXPECT_EQ(VLTabBarController::current()->getCartBadge(), isAnswerLost ? "0" : "1");
        shop.clearFaults();
        tap("刷新一下");
        EXPECT_TRUE(comesToRead("去结算(1)"));
    }
}

TEST_F(CartTest, whoComesBackFromAnAdditionSeesNoOlderListWhileTheNextIsUnderWay)
{
    for (const bool isEdited : { false, true }) {
        openCart({ { Plain }, { OfMerchant } });
        const QPointF plain = rowOf(Plain);
        // Each list is held, so whatever the cart shows on return can't come from a new answer.
        auto slow = shop.on("list_cart").hold().always();
        if (isEdited) {
            tap("编辑");
            tapAt(plain + Plus);
        } else {
            selectTab(Tab::Category);
            selectTab(Tab::Cart);
        }
        selectTab(Tab::Category);
        open("addcart://pid=1401");
        ASSERT_FALSE(sent("add_cart").isEmpty());
        selectTab(Tab::Cart);
        // The unsent quantity has to go to the shop by the time the cart is back in front, and
        // only in the round that edited.
        EXPECT_EQ(sent("multi_update_cart").size(), isEdited ? 1 : 0);
        skipAnimations();
        EXPECT_TRUE(findView<ui::Spinner>());
        slow.release();
        // Two products and the added one make 3; the raised quantity makes it 4.
        EXPECT_TRUE(comesToRead(isEdited ? "去结算(4)" : "去结算(3)"));
        shop.clearFaults();
    }
}

TEST_F(CartTest, nothingIsEditedUnderAFailure)
{
    openCart({ { Plain } });
    shop.on("list_cart").status(503).always();
    open("addcart://pid=1043");
    ASSERT_TRUE(comesToRead("刷新一下"));
    // The goods aren't on the screen after a failure, so there is nothing an edit could apply to.
    EXPECT_FALSE(reads("编辑"));
    shop.clearFaults();
    tap("刷新一下");
    EXPECT_TRUE(comesToRead("编辑"));
}

TEST_F(CartTest, theEmptyPageGivesWayToAnAdditionAtOnce)
{
    openCart({});
    // With the list held, only the addition itself can make the empty page give way.
    auto slow = shop.on("list_cart").hold();
    open("addcart://pid=1043");
    EXPECT_TRUE(ceasesToRead("您还没有购买任何商品"));
    EXPECT_TRUE(findView<ui::Spinner>());
    slow.release();
    EXPECT_TRUE(comesToRead("去结算(1)"));
}

TEST_F(CartTest, aStoredListTicksNothingAgain)
{
    openCart({ { OfMerchant } });
    selectTab(Tab::Account);
    scrollTo("退出登录");
    tap("退出登录");
    ASSERT_TRUE(eventually([] { return !VLUIUtils::isLogin(); }));
    // This product is added while logged out and joins the customer's own when they log in, which
    // gives 2.
    open("addcart://pid=1043");
    waitForReplies();
    comeBack();
    tap("立即登录，同步购物车");
    typeLogin("new", "velora1");
    ASSERT_TRUE(comesToRead("去结算(2)")) << "A merged list isn't stored.";
    tapAt(rowOf(Plain) + TickBox);

    logIn("lin");
    comeBack();
    logIn("new");
    // The failure meets the first return only. The second brings the goods back, and Plain must
    // still be unticked: 1, not 2.
    shop.on("list_cart").status(503);
    comeBack();
    ASSERT_FALSE(reads(nameOf(Plain)));
    comeBack();
    EXPECT_TRUE(reads(nameOf(Plain)));
    EXPECT_TRUE(reads("去结算(1)"));
}

TEST_F(ShortCartTest, failureIsNotEmptiness)
{
    // One refusal separates the two pages: first the failure with its refresh button, then after
    // the refresh the page for an empty cart.
    shop.on("list_cart").error(7, "系统繁忙").once();
    selectTab(Tab::Cart);
    ASSERT_TRUE(comesToRead("刷新一下"));
    EXPECT_FALSE(reads("您还没有购买任何商品"));
    skipTime(2);
    savePicture("cart-failed");
    tap("刷新一下");
    ASSERT_TRUE(comesToRead("您还没有购买任何商品"));
    waitForReplies();
    EXPECT_TRUE(reads("立即登录，同步购物车"));
    EXPECT_TRUE(reads("猜你喜欢"));
    savePicture("cart-empty-short");
    tap("去逛逛");
    EXPECT_EQ(Tab(VLTabBarController::current()->selected()), Tab::Home);

    openCart({ { Plain }, { SoldOut } });
    EXPECT_FALSE(reads("您还没有购买任何商品"));
    savePicture("cart-short");
    // When goods are already on the screen, a refused reload adds its message but leaves them and
    // their count in place.
    shop.on("list_cart").error(7, "请稍后再试").once();
    comeBack();
    EXPECT_TRUE(reads("请稍后再试"));
    EXPECT_TRUE(reads("去结算(1)"));

    // The recommendations are an extra: when they fail, their heading goes too, while the empty
    // page and its button stay.
    shop.on("ad_cpc").error(7).once();
    openCart({});
    EXPECT_TRUE(reads("去逛逛"));
    EXPECT_FALSE(reads("猜你喜欢"));
}

TEST_F(ShopTest, theEmptyCartsStripFitsAnyNumberOfProductsExactly)
{
    selectTab(Tab::Cart);
    // The strip is looked up only after its tiles have come, as the pointer found is dereferenced
    // at once.
    ASSERT_TRUE(eventually([] { return findView<CMSTileView>(); }));
    ADGuessYouLike &strip = *findView<ADGuessYouLike>();
    // The last tile has to end at the same right edge for 4 products as for 0, where the third
    // tile is measured.
    for (const auto &[asked, shown] : { std::pair(4, 4), std::pair(0, 3) }) {
        strip.setProductNumber(asked);
        EXPECT_EQ(VLFunction::findAllSpecifyViewByClass<CMSTileView>(strip).at(shown - 1)->frame().right(), 290);
    }
}
