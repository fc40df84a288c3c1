/*
 * Drives the whole product page as a customer would, by opening a product link, tapping, typing
 * and dragging, then checks the requests the shop received and the texts on screen. Most tests
 * script failing, held or altered replies before the step that triggers them. Buying, wishes,
 * delivery areas, countdowns and navigation are covered, above all where they overlap with a
 * login, a late reply or another page. In the add_cart requests, product_id joins product,
 * quantity and gift, as in 104207.2-1908.
 */
#include "base/clock.h"
#include "base/notices.h"
#include "features/product/buying/text_field.h"
#include "features/product/delivery/delivery_store.h"
#include "features/product/header/collect_button.h"
#include "features/product/header/scroller_image_view.h"
#include "kit/products/product_item_view.h"
#include "shell/app_notices.h"
#include "support/shop_test.h"
#include "ui/screens/navigation_controller.h"
#include "ui/views/window.h"

#include <QClipboard>
#include <QGuiApplication>

namespace {

class ProductPage : public ShopTest {
protected:
    // Returns once the replies are in, so a test can tap right away. Tests that hold back or fail
    // the page's replies open the link themselves.
    static void openProduct(int id)
    {
        open(QString("product://pid=%1").arg(id));
        waitForReplies();
    }

    static void tapPlus() { tapPicture("cart_plus_icon"); }
};

TEST_F(ProductPage, sendsTheVariantQuantityAndGiftThatWereChosen)
{
    openProduct(1042);
    // The first tap opens the choice of variants and the second confirms it. The gift is asked for
    // after that, and nothing may be sent until one is picked.
    tap("加入购物车");
    tap("灰");
    tap("L");
    tapPlus();
    tap("加入购物车");
    ASSERT_TRUE(comesToRead("选择一件赠品"));
    skipAnimations();
    EXPECT_TRUE(sent("add_cart").isEmpty());
    tap("Velora 晴雨伞 薄荷绿");

    // The chosen variant's id, 104207, replaces the page's 1042; one tap on plus made the quantity
    // 2.
    EXPECT_EQ(lastRequest("add_cart").value("product_id"), "104207.2-1908");
    waitForReplies();
    EXPECT_EQ(VLTabBarController::current()->getCartBadge(), "2");
    scrollTo("颜色:灰 尺码:L 2件");
}

TEST_F(ProductPage, aVariantIsFoundWhateverItsValuesAreCalled)
{
    // The values look like booleans and contain an escaped quotation mark. Just two pairs exist,
    // YES with S and NO with 12", so the two taps must lead to 104207, with the mark shown
    // unescaped.
    shop.on("get_product").set("/product_attr", R"({"attr_count": 2, "attr1": ["NO", "YES"], "attr2": ["S", "12&#34;"],
        "attr1_array": {"NO": ["12&#34;"], "YES": ["S"]}, "attr2_array": {"S": ["YES"], "12&#34;": ["NO"]},
        "product": [{"itemid": 104201, "color": "YES", "size": "S"},
                    {"itemid": 104207, "color": "NO", "size": "12&#34;"}]})");
    openProduct(1042);
    tap("加入购物车");
    tap("12\"");
    tap("NO");
    tap("加入购物车");
    tap("Velora 晴雨伞 薄荷绿");
    EXPECT_EQ(lastRequest("add_cart").value("product_id"), "104207.1-1908");
    scrollTo("颜色:NO 尺码:12\"");
}

// While a computer sleeps, only its date moves on.
TEST_F(ProductPage, anOutletsCountdownIsRightWhenTheComputerWakes)
{
    const auto isCounting = [] { return !texts().filter("还剩").isEmpty(); };
    openProduct(1122);
    scrollTo("Sorvane");
    EXPECT_TRUE(eventually(isCounting));
    savePicture("product-outlet");
    // Only the date jumps; the one second after it lets the countdown tick. A countdown that
    // merely subtracted seconds would still be running.
    Clock::setDate(Clock::date().addDays(5));
    skipTime(1);
    EXPECT_FALSE(isCounting());
}

TEST_F(ProductPage, aNewAreaNeverShowsTheStockAndDateOfTheOldOne)
{
    DeliveryStore::setArea("天津天津市和平区", "120101");
    // Seeded for a product that isn't opened, to show that a change of area also clears what is
    // stored for others.
    DeliveryStore::setEntry("1042", { "无货" });
    openProduct(1043);
    scrollTo("天津天津市和平区");
    ASSERT_TRUE(comesToRead("有货"));

    // The query for the new area fails, so no fresh answer can cover up the old one: stock and
    // date have to vanish by themselves.
    shop.on("get_send_time").error(7);
    tap("天津天津市和平区");
    ASSERT_TRUE(comesToRead("*东城区"));
    tap("确定");
    waitForReplies();
    EXPECT_TRUE(comesToRead(DeliveryStore::area()));
    EXPECT_FALSE(reads("天津天津市和平区"));
    EXPECT_FALSE(reads("有货"));
    EXPECT_TRUE(texts().filter("现在下单").isEmpty());
    EXPECT_TRUE(DeliveryStore::entry("1042") == DeliveryEntry()) << "Nor do the pages of other products.";
}

TEST_F(ProductPage, whatLiesBelowFollowsAnAreaThatIsChosenOnAnotherPage)
{
    DeliveryStore::setArea("天津天津市和平区", "120101");
    // Answers just the first delivery query, so 1043 starts out of stock in the old area.
    shop.on("get_send_time").body(R"({"errorCode":0,"stock_info":"无货"})");
    openProduct(1043);
    scrollTo("无货");
    scrollTo("好评");
    tap("好评"); // The reviews keep the buy bar.
    openProduct(1601);
    scrollTo("天津天津市和平区");
    tap("天津天津市和平区");
    ASSERT_TRUE(comesToRead("*东城区"));
    tap("确定");
    waitForReplies();

    // Returns to the reviews of 1043, whose buy bar must already follow the area chosen on the
    // page of 1601. If it still went by the old stock, the product could not be added.
    goBack();
    waitForReplies();
    tap("加入购物车");
    EXPECT_EQ(lastRequest("add_cart").value("product_id"), "1043.1");
    goBack();
    EXPECT_TRUE(comesToRead(DeliveryStore::area()));
    EXPECT_TRUE(comesToRead("有货"));
}

TEST_F(ProductPage, goesIntoTheCartWhenAllGiftsAreGone)
{
    // With both gifts out of stock there is nothing to choose, so the tap adds the product at once
    // and the id has no gift part.
    shop.on("get_product").set("/product_info_new/promo_model", R"([{"promotion_type":3,"gift_list":[
        {"gift_id":"1907","stock":{"stock_status":0}},{"gift_id":"1908","stock":{"stock_status":0}}]}])");
    openProduct(1043);
    tap("加入购物车");
    EXPECT_EQ(lastRequest("add_cart").value("product_id"), "1043.1");
}

TEST_F(ProductPage, aFixedGiftIsNeverSentAsTheChosenOne)
{
    openProduct(1502);
    logIn("lin");
    tap("赠品");
    tap("Velora 小熊挂件 12cm 奶油黄");
    // Picking the fixed gift adds the product, but its id appears neither here nor in the gift_id
    // of a later purchase.
    EXPECT_EQ(lastRequest("add_cart").value("product_id"), "1502.1");
    waitForReplies();
    tap("立即购买");
    EXPECT_EQ(lastRequest("one_click_buying").value("gift_id"), "");
}

TEST_F(ProductPage, buyingAtOnceTakesNoTradeUpAlong)
{
    // One trade-up offer and one ordinary gift, so that a mix-up between the two would show in the
    // requests.
    shop.on("get_product").set("/product_info_new/promo_model", R"([{"promotion_type": 28, "word": "超值换购",
        "gift_list": [{"gift_id": "1907", "gift_name": "随行杯", "stock": {"stock_status": 1}}]},
        {"promotion_type": 3, "gift_list": [{"gift_id": "1908", "stock": {"stock_status": 1}}]}])");
    logIn("lin");
    openProduct(1043);
    tap("超值换购");
    shop.on("add_cart").body(R"({"errorCode": 0})");
    tap("随行杯");
    // The trade-up item does go along into the cart. The purchase below must not inherit it, and
    // as no gift is picked before confirming, its gift_id is empty.
    EXPECT_TRUE(lastRequest("add_cart").value("product_id").endsWith("-1907"));
    waitForReplies();

    tap("立即购买");
    tap("确定");
    EXPECT_EQ(lastRequest("one_click_buying").value("gift_id"), "");
}

TEST_F(ProductPage, theSampleOfAnEBookSellsTheBookOnPaper)
{
    logIn("lin");
    openProduct(1441);
    tap(" 试读");
    tap("购买纸书");
    // The page is for 1441, but the order has to name the paper book, 1401.
    EXPECT_EQ(lastRequest("one_click_buying").value("product_id"), "1401");
}

TEST_F(ProductPage, buysTheLeastQuantityAtOnceAfterALogin)
{
    openProduct(1703);
    shop.on("one_click_buying").error(7, "库存不足");
    tap("立即购买");
    typeLogin("lin", "velora1");
    ASSERT_TRUE(comesToRead("库存不足"));
    // The purchase goes on by itself after the login, with this product's least quantity, 3. The
    // plus then counts from there, which gives 4.
    EXPECT_EQ(lastRequest("one_click_buying").value("count"), "3");
    tap("确定");

    tapPlus();
    tap("立即购买");
    EXPECT_TRUE(comesToRead("订单结算"));
    EXPECT_EQ(lastRequest("one_click_buying").value("count"), "4");
}

TEST_F(ProductPage, aTypedQuantityIsSentWithinTheLimit)
{
    openProduct(1214);
    tap(*findView<VLTextField>());
    // The backspace removes the quantity already in the field, so 9 is typed alone; 2 is what gets
    // sent.
    type("\b9");
    skipTime(3);
    tap("青橙里 A2 轻薄手机 双卡双待 64GB 薄荷绿"); // This only closes the keyboard.
    tap("加入购物车");
    EXPECT_EQ(VLUIUtils::topScreen()->title(), "商品详情");
    EXPECT_EQ(lastRequest("add_cart").value("product_id"), "1214.2");
}

TEST_F(ProductPage, showsOnceTheProductHasComeWhateverElseFails)
{
    shop.on("get_product").error(7, "系统繁忙");
    // Reviews stay held while the price is expected, so the page must not wait for them.
    auto reviews = shop.on("get_product_reviews").hold();
    shop.on("get_shop_dsr").error(7);
    open("product://pid=1601");
    ASSERT_TRUE(comesToRead("系统繁忙"));
    tap("刷新一下");
    EXPECT_TRUE(comesToRead("¥ 159.00"));

    reviews.release();
    EXPECT_TRUE(comesToRead("好评"));
    waitForReplies();
    scrollTo("猜你喜欢");
    // A failed shop rating is not asked for again.
    EXPECT_EQ(sent("get_shop_dsr").size(), 1);
}

TEST_F(ProductPage, leavesNothingBehind)
{
    logIn("lin");
    const qsizetype views = ui::window().subviews().size();
    openProduct(1043);
    auto buying = shop.on("one_click_buying").hold();
    // A weak handle, so the test itself doesn't keep the page alive.
    const Weak<ui::ViewController> page = VLUIUtils::topScreen();
    tap("立即购买");
    // The purchase under way puts something over the window. The page is left before the reply
    // comes, and both the page and that view must be gone afterwards.
    EXPECT_GT(ui::window().subviews().size(), views);
    goBack();
    buying.release();
    EXPECT_TRUE(eventually([&] { return !page; }));
    EXPECT_EQ(ui::window().subviews().size(), views);

    openProduct(1042);
    tap("加入购物车");
    // Leaves while the choice of variants is still open; it has to go along with the page.
    VLUIUtils::selectedTab()->popToRoot(ui::Animated::No);
    EXPECT_TRUE(eventually([&] { return ui::window().subviews().size() == views; }));
    EXPECT_EQ(VLUIUtils::selectedTab()->screens().size(), 1);
}

TEST_F(ProductPage, aWishThatFailsIsTakenBackAndOneThatTheShopHoldsIsShown)
{
    constexpr int EBook = 1441; // The screen of the wish list leaves it out.
    logIn("new");
    openProduct(EBook);
    const Ref<CollectButton> heart = findView<CollectButton>();
    shop.on("add_wishlist").error(7, "收藏失败");
    tap(*heart);
    EXPECT_TRUE(comesToRead("收藏失败"));
    EXPECT_FALSE(heart->isSelected());

    // The error was good for one request, so this second tap succeeds. Opening the page anew shows
    // that the wish is held beyond the old button.
    tap(*heart);
    waitForReplies();
    goBack();
    openProduct(EBook);
    EXPECT_TRUE(findView<CollectButton>()->isSelected());
}

TEST_F(ProductPage, aListFromBeforeAWishUndoesNothing)
{
    logIn("new");
    // An empty list that was asked for before the tap but arrives after it. It knows nothing of
    // the wish and must not clear the heart, whether the add is still under way or, as in the
    // second half, has been announced by a notice.
    auto older = shop.on("list_wishlist").set("/list", "[]").hold();
    open("product://pid=1043");
    ASSERT_TRUE(eventually([&] { return older.hits() == 1 && findView<CollectButton>(); }));
    auto adding = shop.on("add_wishlist").hold();
    tap(*findView<CollectButton>());
    older.release();
    // The add is still held here, so the test runs for a moment to let the old list arrive.
    runFor(0.3);
    EXPECT_TRUE(findView<CollectButton>()->isSelected());
    adding.release();
    waitForReplies();

    older = shop.on("list_wishlist").set("/list", "[]").hold();
    notify(AppNotice::customerDidChange);
    ASSERT_TRUE(eventually([&] { return older.hits() == 1; }));
    notify(favorFinishedNotice, Value::list({ "1043", "1" })); // As from a list.
    older.release();
    waitForReplies();
    EXPECT_TRUE(findView<CollectButton>()->isSelected());
}

TEST_F(ProductPage, aWishGoesOnAfterALapsedLogin)
{
    logIn("new");
    openProduct(1043);
    shop.on("add_wishlist").error(ErrorCode::LoginNeeded);
    tap(*findView<CollectButton>());
    typeLogin("new", "velora1");
    // The refused request and its repetition after the login.
    ASSERT_TRUE(eventually([&] { return shop.requests("add_wishlist").size() == 2; }));
    waitForReplies();
    EXPECT_TRUE(findView<CollectButton>()->isSelected());
}

TEST_F(ProductPage, buyingAtOnceGoesOnAfterALapsedLogin)
{
    logIn("lin");
    openProduct(1043);
    // Scripted for a single request, so the repetition after the login goes through to the
    // checkout.
    shop.on("one_click_buying").error(ErrorCode::LoginNeeded);
    tap("立即购买");
    typeLogin("lin", "velora1");
    EXPECT_TRUE(comesToRead("订单结算"));
}

TEST_F(ProductPage, somebodyElseWhoLogsInTakesOverNeitherPurchaseNorWish)
{
    logIn("new");
    openProduct(1043);
    tap(*findView<CollectButton>());
    waitForReplies();
    shop.on("one_click_buying").error(ErrorCode::LoginNeeded);
    tap("立即购买");
    typeLogin("lin", "velora1");
    // The login screen has to be gone first; only then does a count of one show that the purchase
    // wasn't repeated for the other customer.
    ASSERT_TRUE(eventually([] { return !VLTabBarController::current()->presented(); }));
    skipAnimations();
    waitForReplies();
    EXPECT_EQ(sent("one_click_buying").size(), 1);
    ASSERT_TRUE(findView<CollectButton>());
    // The wish belonged to "new", so "lin" must see an empty heart.
    EXPECT_FALSE(findView<CollectButton>()->isSelected());
}

TEST_F(ProductPage, whatWasGivenUpDoesNotPassForDone)
{
    constexpr auto Failure = "加载失败，请稍后重试";
    logIn("new");
    openProduct(1043);
    for (const char *action : { "add_wishlist", "add_cart", "one_click_buying" })
        shop.on(action).error(ErrorCode::BadSignature).always();

    tap(*findView<CollectButton>());
    EXPECT_TRUE(comesToRead(Failure));
    EXPECT_FALSE(findView<CollectButton>()->isSelected());
    for (const char *button : { "加入购物车", "立即购买" }) {
        // Lets the previous message disappear; otherwise it could pass for the one the next button
        // should bring.
        skipTime(4);
        ASSERT_FALSE(reads(Failure));
        tap(button);
        EXPECT_TRUE(comesToRead(Failure)) << button;
    }
}

TEST_F(ProductPage, countsDownOnlyByTheServersClock)
{
    const auto showsCountDown = [] { return texts().join(' ').contains("分结束"); };
    openProduct(1008);
    EXPECT_TRUE(eventually(showsCountDown));
    goBack();

    // Without the server's time the outlet row still appears, but no countdown based on the
    // computer's own clock.
    shop.on("get_time").drop().always();
    openProduct(1008);
    EXPECT_TRUE(reads("Sorvane"));
    EXPECT_FALSE(showsCountDown());
}

TEST_F(ProductPage, tellsWhenItWouldArriveInTheChosenArea)
{
    openProduct(1043);
    scrollTo("图文详情");
    tap("请选择配送地区");
    tap("确定");
    EXPECT_TRUE(comesToReadPart("现在下单"));

    // Out of stock in the chosen area: the button must not send anything.
    shop.on("get_send_time").body(R"({"errorCode":0,"stock_info":"无货"})");
    openProduct(1601);
    scrollTo("无货");
    tap("加入购物车");
    waitForReplies();
    EXPECT_TRUE(sent("add_cart").isEmpty());
}

TEST_F(ProductPage, aPullBeyondTheLastPictureOpensTheDetailsWhichCanBuy)
{
    openProduct(1043);
    // The four drags start from pictures 0 to 3, and the last of them pulls beyond the final
    // picture.
    for (int page = 0; page < 4; ++page) {
        EXPECT_EQ(findView<VLScrollerImageView>()->currentPageIndex(), page);
        ui::Customer::drag({ 280, 150 }, { 40, 150 });
        skipTime(1);
    }
    EXPECT_EQ(VLUIUtils::topScreen()->title(), "图文详情");
    tap("加入购物车");
    EXPECT_EQ(lastRequest("add_cart").value("product_id"), "1043.1");
}

TEST_F(ProductPage, aBooksRowsOpenTheirScreens)
{
    // Text of the row to tap, and a part of the title its screen must have.
    const std::pair<QString, QString> titles[] = {
        { "好评", "评" },
        { "在Velora小说榜排名", "Velora小说榜" },
        { "目录", "目录" },
        { "查看作者更多作品", "沈青禾" },
        { "同类图书排行榜", "同类图书排行榜" },
    };
    openProduct(1401);
    for (const auto &[row, title] : titles) {
        scrollTo(row);
        tap(row);
        waitForReplies();
        ASSERT_TRUE(VLUIUtils::topScreen()->title().contains(title)) << VLUIUtils::topScreen()->title().toStdString();
        goBack();
    }
}

TEST_F(ProductPage, copiesTheAuthorAndLeavesByTheMenu)
{
    openProduct(1401);
    ui::Customer::press(ui::Customer::middleOf(*ui::Customer::viewReading("沈青禾")));
    // A press this long brings up the copy menu.
    ui::Customer::wait(1);
    ui::Customer::release();
    tap("拷贝");
    EXPECT_EQ(QGuiApplication::clipboard()->text(), "沈青禾");

    tap(*VLUIUtils::topScreen()->navigationItem().right().first());
    tap("分类搜索");
    skipTime(1);
    const VLTabBarController &tabs = *VLTabBarController::current();
    EXPECT_EQ(VLUIUtils::selectedTab(), &tabs.tab(Tab::Category));
    // Choosing the category tab also takes the product page off the home tab.
    EXPECT_EQ(tabs.tab(Tab::Home).screens().size(), 1);
}

}
