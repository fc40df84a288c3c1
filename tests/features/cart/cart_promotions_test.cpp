/*
 * Drives the cart screen through its panel of gifts and trade-ups and through the paged product
 * list of a promotion. Each test fills a cart with openCart, taps what the screen reads, then
 * checks both the words that appear and the requests that reached the shop. Faults on the shop are
 * set before the tap whose request they should meet.
 */
#include "features/cart/cart_fixture.h"
#include "shell/screens.h"
#include "ui/tables/table_view.h"

static constexpr double PanelBoxX = 74;
static constexpr auto ChooseGift = "购买本商品可以选择1件赠品";

TEST_F(CartTest, giftsAndTradeUpsAreChosenInAPanel)
{
    openCart({ { WithGift, 1, Umbrella }, { WithTradeUp } });
    EXPECT_TRUE(reads("【赠品】" + nameOf(Umbrella)));
    savePicture("cart-gifts");
    // Nothing is changed between opening the panel and closing it, so no request may go out.
    tap(ChooseGift);
    tap("完成");
    EXPECT_TRUE(sent("add_gift_cart").isEmpty());

    // The refusal holds for one request. The panel has to stay open with Cup still ticked, because
    // the second 完成 is tapped without opening it again.
    shop.on("add_gift_cart").error(7, "赠品已送完").once();
    tap(ChooseGift);
    tickBeside(nameOf(Cup), PanelBoxX);
    savePicture("cart-gift-panel");
    tap("完成");
    ASSERT_TRUE(comesToRead("赠品已送完"));
    tap("完成");
    EXPECT_TRUE(comesToRead("【赠品】" + nameOf(Cup)));
    waitForReplies();

    tap(ChooseGift);
    tickBeside("不选择赠品", PanelBoxX);
    tap("完成");
    EXPECT_TRUE(ceasesToRead("【赠品】" + nameOf(Cup)));
    waitForReplies();

    // A trade-up panel differs from a gift panel in two ways: closing it without a choice asks for
    // one, and it has no row for choosing nothing.
    tap("购买本商品可以选择1件换购");
    tap("完成");
    EXPECT_TRUE(reads("请选择换购品"));
    EXPECT_FALSE(reads("不选择赠品"));
    tickBeside(nameOf(Cup), PanelBoxX);
    savePicture("cart-trade-up-panel");
    tap("完成");
    EXPECT_TRUE(comesToRead("【换购】" + nameOf(Cup)));

    shop.setStock(1909, 0);
    openCart({ { WithFixedGifts }, { WithTradeUp, 1, Cup } });
    EXPECT_TRUE(reads("[赠品]" + nameOf(1909)));
    EXPECT_TRUE(reads("暂时缺货"));
    skipTime(2);
    savePicture("cart-fixed-gifts");
}

TEST_F(CartTest, aPromotionListsItsProductsPageByPage)
{
    const auto scrollToEnd = [] {
        ui::TableView &table = *findView<ui::TableView>();
        table.setContentOffset(table.nearestRest({ 0, table.contentSize().height() }));
    };
    // A blank page titled with its id shows which product a tap asked for: the row of 120101 has
    // to open 1201.
    screens().product.make = [](const QString &id) { return blankScreen("#" + id); };
    openCart({ { 120101 }, { Digital }, { Plain, 2 }, { OfMerchant } });
    savePicture("cart");
    tap(nameOf(120101));
    EXPECT_EQ(VLUIUtils::topScreen()->title(), "#1201");
    goBack();
    waitForReplies();

    const QPointF promotion(160, -20); // Above its first product.
    tapAt(rowOf(120101) + promotion);
    ASSERT_TRUE(comesToRead("数码满 500 减 80"));
    waitForReplies();
    scrollToEnd();
    savePicture("cart-promotion-end");
    ui::Customer::drag({ 160, 450 }, { 160, 150 });
    EXPECT_TRUE(eventually([&] { return shop.requests("get_promo_by_id").size() == 2; }));
    EXPECT_EQ(lastRequest("get_promo_by_id").value("page"), "2");
    goBack();

    push(screens().promotionProducts("322", "1401"));
    waitForReplies();
    scrollToEnd();
    // The hold keeps the request under way while 正在加载 is tapped, and that tap must not ask for the
    // page again. Only the release lets the error arrive.
    auto failing = shop.on("get_promo_by_id").error(7, "系统繁忙").hold();
    tap("加载更多");
    tap("正在加载");
    failing.release();
    ASSERT_TRUE(comesToRead("系统繁忙"));
    savePicture("promotion");
    tap("加载更多");
    waitForReplies();
    // Two requests came from the first visit. This one adds its first page, the failed second page
    // and the repeat, which makes 5; the repeat asks for page 2 again, not page 3.
    EXPECT_EQ(sent("get_promo_by_id").size(), 5);
    EXPECT_EQ(lastRequest("get_promo_by_id").value("page"), "2");
    EXPECT_GE(findView<ui::TableView>()->numberOfRows(0), 20);
}

TEST_F(CartTest, theCartShowsTheGiftHoweverItsAnswerFares)
{
    openCart({ { WithGift, 1, Umbrella } });
    tap(ChooseGift);
    tickBeside(nameOf(Cup), PanelBoxX);
    auto slow = shop.on("add_gift_cart").hold();
    tap("完成");
    // Neither a tap outside the panel nor Escape may lose the choice whose answer is still held.
    tapBesidePanel();
    ui::Customer::pressKey(Qt::Key_Escape);
    skipTime(1);
    slow.release();
    ASSERT_TRUE(comesToRead("【赠品】" + nameOf(Cup)));
    waitForReplies();

    tap(ChooseGift);
    tickBeside(nameOf(Umbrella), PanelBoxX);
    // The choice reaches the shop but its reply is lost, so the cart has to learn of Umbrella from
    // a new list.
    shop.on("add_gift_cart").hangUp();
    tap("完成");
    waitForReplies();
    tapBesidePanel();
    EXPECT_TRUE(comesToRead("【赠品】" + nameOf(Umbrella)));
    waitForReplies();

    tap(ChooseGift);
    tickBeside(nameOf(Cup), PanelBoxX);
    shop.on("list_cart").status(503);
    tap("完成");
    EXPECT_TRUE(comesToRead("刷新一下")) << "With a trade-up, the sum that shows would be too low.";
}
