#include "base/files.h"
#include "base/notices.h"
#include "cms/recommendations/tile_view.h"
#include "core/support/file_manager.h"
#include "core/support/views.h"
#include "features/cart/cart_cell.h"
#include "features/cart/cart_ticks.h"
#include "features/cart/empty_guess_view.h"
#include "features/checkout/h5_settlement_view_controller.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/state/account/customer.h"
#include "shell/app_notices.h"
#include "shell/screens.h"
#include "support/shop_test.h"
#include "ui/controls/spinner.h"
#include "ui/tables/table_view.h"

namespace {

using sampleshop::CartLine;
using sampleshop::Id;

constexpr Id Plain = 1043, Book = 1401, OfMerchant = 1601, OfPartner = 1509, PreSale = 1218, SoldOut = 1217;
constexpr Id WithGift = 104201, WithTradeUp = 1302, WithFixedGifts = 1502, Digital = 1209, AtMostTwo = 1214;
constexpr Id Cup = 1907, Umbrella = 1908;

// Places in a product's row.
constexpr QPointF TickBox(24, 45), Count(295, 45), Minus(217, 45), Plus(286, 45), Bin(230, 45), Heart(280, 45);

QString nameOf(Id item)
{
    return sampleshop::catalogue().item(item).product->name;
}

QString selectionPath()
{
    return VLFileManager::getPathForFileName("VLCartSelectStatus.plist");
}

template <class Phone>
class CartStory : public Phone {
protected:
    void openCart(const QList<CartLine> &lines)
    {
        this->shop.fillCart("new", lines);
        this->logIn("new");
        comeBack();
    }
    static void comeBack()
    {
        Phone::selectTab(Tab::Category);
        Phone::selectTab(Tab::Cart);
        Phone::waitForReplies();
    }
    std::string shopsCart() const
    {
        QStringList lines;
        for (const CartLine &line : this->shop.cart("new"))
            lines.append(QString("%1x%2").arg(line.item).arg(line.count));
        return lines.join(' ').toStdString();
    }

    static QPointF rowOf(Id item)
    {
        const ui::View *view = ui::Customer::viewReading(nameOf(item));
        while (view && !dynamic_cast<const VLCartCell *>(view))
            view = view->superview();
        if (!view)
            throw std::runtime_error("No row for " + std::to_string(item));
        return view->convert(QPointF());
    }
    static void swipe(QPointF row)
    {
        ui::Customer::drag(row + QPointF(260, 20), row + QPointF(80, 20));
        Phone::skipAnimations();
    }
    // A box of a heading, a bar or a panel lies at the left edge, beside its text.
    static void tickBeside(const QString &text, double x = TickBox.x())
    {
        ASSERT_TRUE(Phone::comesToRead(text));
        Phone::tapAt({ x, ui::Customer::middleOf(*ui::Customer::viewReading(text)).y() });
    }
    static void enterCount(Id item, const QString &typed)
    {
        Phone::tapAt(rowOf(item) + Count);
        Phone::type("\b\b" + typed);
        Phone::savePicture("cart-quantity");
        tickBeside("修改购买数量", 300);
        Phone::waitForReplies();
    }
    static bool isAtCheckout() { return dynamic_cast<H5SettlementViewController *>(VLUIUtils::topScreen()); }
};

using Cart = CartStory<ShopTest>;
using UnlaunchedCart = CartStory<UnlaunchedShopTest>;
using ShortCart = CartStory<ShortShopTest>;

TEST_F(Cart, loadsAgainAfterTheShopHasRefusedEverySignature)
{
    auto refusal = shop.on("list_cart").error(ErrorCode::BadSignature).always();
    openCart({ { Plain, 2 } });
    EXPECT_GT(refusal.hits(), 10);
    EXPECT_TRUE(eventually([] { return !findView<ui::Spinner>(); }));

    refusal.end();
    comeBack();
    EXPECT_TRUE(comesToRead("去结算(2)"));
}

TEST_F(Cart, ticksDecideTheTotalAndOutlastReloads)
{
    Files::writeValue(selectionPath(), Value::fromJson(R"({"other": {"0": ["7"]}})"));
    openCart({ { Plain, 2 }, { OfMerchant } });
    EXPECT_TRUE(reads("去结算(3)"));
    EXPECT_EQ(VLTabBarController::current()->getCartBadge(), "3");

    // The tick falls while a list is under way.
    auto list = shop.on("list_cart").hold();
    selectTab(Tab::Category);
    selectTab(Tab::Cart);
    tapAt(rowOf(OfMerchant) + TickBox);
    list.release();
    waitForReplies();
    EXPECT_TRUE(reads("去结算(2)"));
    EXPECT_TRUE(reads("¥ 158.00"));

    tickBeside("Velora 自营");
    EXPECT_TRUE(reads("¥ 0.00"));
    tap("去结算(0)");
    waitForReplies();
    EXPECT_TRUE(shop.requests("cart_uncheck_items").isEmpty());

    const Value file = Files::readValue(selectionPath());
    EXPECT_EQ(file[CartSelectionFile::customerKey().toUtf8()]["0"].json(), R"(["1043"])");
    EXPECT_EQ(file["other"].json(), R"({"0":["7"]})");

    notify(didAddToCartNotice, Value::dictionary({ { "shop_id", "0" }, { "item_id", "1043" } }));
    comeBack();
    EXPECT_TRUE(reads("去结算(2)"));
    tickBeside("全选");
    EXPECT_TRUE(reads("去结算(3)"));
}

TEST_F(Cart, thePanelTakesDigitsAndTheShopHasTheLastWord)
{
    openCart({ { Plain }, { AtMostTwo } });
    enterCount(Plain, "1a2");
    EXPECT_EQ(shopsCart(), "1043x12 1214x1");
    EXPECT_TRUE(reads("去结算(13)"));

    for (const QString ignored : { "007", "" })
        enterCount(Plain, ignored);
    EXPECT_EQ(shop.requests("multi_update_cart").size(), 1);

    enterCount(AtMostTwo, "3");
    EXPECT_TRUE(reads("修改失败"));
    EXPECT_TRUE(reads("去结算(13)"));

    for (const auto &[typed, sent] :
        { std::pair { "2000000", "2000000" }, { "9999999999999999999999", "999999999" } }) {
        enterCount(Plain, typed);
        EXPECT_EQ(lastRequest("multi_update_cart").value("count[0]"), sent);
    }

    enterCount(Plain, "0");
    EXPECT_TRUE(reads("您确定删除该商品吗？"));
    tap("删除");
    EXPECT_TRUE(comesToRead("去结算(1)"));
    EXPECT_EQ(shopsCart(), "1214x1");
}

TEST_F(Cart, editModeHasItsOwnTicksAndSendsQuantitiesAtItsEnd)
{
    openCart({ { Plain }, { OfMerchant }, { SoldOut } });
    const QPointF plain = rowOf(Plain), ofMerchant = rowOf(OfMerchant);
    tapAt(ofMerchant + TickBox);
    tap("编辑");
    EXPECT_TRUE(reads(" 删除(0)"));
    tapAt(plain + Minus);
    tap("取消");
    for (const QPointF button : { Plus, Plus, Plus, Minus })
        tapAt(plain + button);
    EXPECT_EQ(shopsCart(), "1043x1 1601x1 1217x1");
    tap("完成");
    waitForReplies();
    EXPECT_EQ(shopsCart(), "1043x3 1601x1 1217x1");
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

TEST_F(Cart, comingBackFromEditModeSendsOnlyWhatWasChanged)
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
        EXPECT_EQ(shopsCart(), changesOne ? "1043x3 1601x2" : "1043x2 1601x1");
        EXPECT_TRUE(reads(changesOne ? "去结算(5)" : "去结算(3)"));
    }
    EXPECT_EQ(shop.requests("multi_update_cart").size(), 1);
}

TEST_F(Cart, anOlderListNeverLandsAfterANewerOne)
{
    openCart({ { Plain } });
    for (const bool isAfterAnEdit : { true, false }) {
        auto older = shop.on("list_cart").hold();
        selectTab(Tab::Category);
        selectTab(Tab::Cart);
        ASSERT_TRUE(eventually([&] { return older.hits() == 1; }));
        const QString newer = isAfterAnEdit ? "去结算(2)" : "去结算(5)";
        if (isAfterAnEdit) {
            const QPointF plain = rowOf(Plain);
            tap("编辑");
            tapAt(plain + Plus);
            tap("完成");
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
}

TEST_F(Cart, goodsTicksAndUnsentQuantitiesGoWithTheirCustomer)
{
    openCart({ { Plain }, { OfMerchant } });
    const QPointF plain = rowOf(Plain);
    tapAt(rowOf(OfMerchant) + TickBox);
    tap("编辑");
    tapAt(plain + Plus);

    shop.fillCart("lin", { { Plain, 4 }, { OfMerchant } });
    logIn("lin");
    shop.on("list_cart").status(503);
    comeBack();
    EXPECT_TRUE(reads("刷新一下"));
    EXPECT_FALSE(reads(nameOf(Plain)));
    EXPECT_TRUE(texts().filter("去结算").isEmpty());
    EXPECT_EQ(VLTabBarController::current()->getCartBadge(), "0");
    tap("刷新一下");
    waitForReplies();
    EXPECT_TRUE(reads("去结算(5)"));
    EXPECT_TRUE(shop.requests("multi_update_cart").isEmpty());

    // The change falls while the cart shows, and a list is under way.
    auto late = shop.on("list_cart").hold();
    selectTab(Tab::Category);
    selectTab(Tab::Cart);
    ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));
    logIn("new");
    notify(AppNotice::customerDidChange);
    EXPECT_FALSE(reads("去结算(5)"));
    late.release();
    waitForReplies();
    EXPECT_TRUE(reads("去结算(1)"));
}

TEST_F(Cart, anAdditionCountsAlsoForACustomerWhoHasNotWaited)
{
    const auto badge = [] { return VLTabBarController::current()->getCartBadge(); };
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

    addAndLeave(shop.on("add_cart").cut(5));
    waitForReplies();
    EXPECT_EQ(badge(), "3") << "The reply was lost.";

    slow = shop.on("add_cart").hold();
    addAndLeave(slow);
    selectTab(Tab::Cart);
    ASSERT_TRUE(comesToRead("去结算(4)"));
    selectTab(Tab::Home);
    slow.release();
    waitForReplies();
    EXPECT_EQ(badge(), "4") << "The list has counted it already.";
}

TEST_F(Cart, aSwipedRowHoldsBackAllElse)
{
    openCart({ { Plain }, { OfMerchant } });
    const QPointF plain = rowOf(Plain), ofMerchant = rowOf(OfMerchant);
    swipe(plain);
    savePicture("cart-swiped");
    tapAt(ofMerchant + TickBox);
    tap(nameOf(OfMerchant));
    tap("去结算(2)");
    tap("完成");
    EXPECT_TRUE(reads("去结算(2)"));
    EXPECT_TRUE(shop.requests("cart_uncheck_items").isEmpty());

    tapAt(ofMerchant + TickBox);
    swipe(plain);
    shop.on("add_wishlist_multi").error(7, "收藏夹已满").once();
    tapAt(plain + Heart);
    tap("移入");
    ASSERT_TRUE(comesToRead("收藏夹已满"));
    skipAnimations();
    tapAt(plain + Bin);
    tap("删除");
    EXPECT_TRUE(comesToRead("去结算(0)"));
    EXPECT_TRUE(reads("编辑"));
    EXPECT_EQ(shopsCart(), "1601x1");
}

TEST_F(Cart, checkoutWarnsAndSendsTheUntickedOnce)
{
    logIn("new");
    const Value outOfStock = Value::fromJson(R"({"-1": ["5"]})");
    Files::writeValue(
        selectionPath(), Value::dictionary({ { CartSelectionFile::customerKey().toUtf8(), outOfStock } }));
    openCart({ { PreSale }, { OfPartner } });
    tap("去结算(2)");
    EXPECT_TRUE(comesToReadPart("合作商家商品暂不支持结算"));
    savePicture("cart-alert");
    tap("取消");
    tapAt(rowOf(OfPartner) + TickBox);

    shop.on("cart_uncheck_items").error(7, "系统繁忙").once();
    tap("去结算(1)");
    ASSERT_TRUE(comesToReadPart("含有缺货商品"));
    tap("确定");
    ASSERT_TRUE(comesToReadPart("含有预售商品"));
    tap("确定");
    ASSERT_TRUE(comesToRead("系统繁忙"));
    EXPECT_FALSE(isAtCheckout());
    EXPECT_EQ(lastRequest("cart_uncheck_items").value("product_ids"), "1509");

    openCart({ { Plain }, { OfPartner } });
    auto &button = dynamic_cast<ui::Button &>(*ui::Customer::viewReading("去结算(1)"));
    button.send(ui::Tapped);
    button.send(ui::Tapped);
    ASSERT_TRUE(eventually(isAtCheckout));
    EXPECT_EQ(shop.requests("cart_uncheck_items").size(), 2);
}

TEST_F(Cart, aGuestLogsInToMoveOrToMerge)
{
    shop.fillCart("new", { { Book } });
    open("addcart://pid=1043");
    waitForReplies();
    comeBack();
    savePicture("cart-guest");

    tap("去结算(1)");
    tap("取消");
    tap("编辑");
    tickBeside("全选");
    tap(" 收藏(1)");
    tap("移入");
    tap("取消");
    EXPECT_TRUE(comesToRead(" 收藏(1)"));
    comeBack();
    EXPECT_TRUE(reads("编辑")) << "A login that was given up doesn't keep the cart from refreshing.";

    tap("立即登录，同步购物车");
    typeLogin("new", "velora1");
    EXPECT_TRUE(comesToRead("去结算(2)"));
    EXPECT_FALSE(reads("立即登录，同步购物车"));
    tap("去结算(2)");
    EXPECT_TRUE(eventually(isAtCheckout));
}

TEST_F(UnlaunchedCart, aRegistrationOnTheWayToTheWishListLetsTheCartRefresh)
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
    EXPECT_TRUE(comesToRead("去结算(2)"));
}

TEST_F(Cart, giftsAndTradeUpsAreChosenInAPanel)
{
    constexpr double PanelBoxX = 74;
    constexpr auto ChooseGift = "购买本商品可以选择1件赠品";
    openCart({ { WithGift, 1, Umbrella }, { WithTradeUp } });
    EXPECT_TRUE(reads("【赠品】" + nameOf(Umbrella)));
    savePicture("cart-gifts");
    tap(ChooseGift);
    tap("完成");
    EXPECT_TRUE(shop.requests("add_gift_cart").isEmpty());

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

TEST_F(Cart, aPromotionListsItsProductsPageByPage)
{
    const auto scrollToEnd = [] {
        ui::TableView &table = *findView<ui::TableView>();
        table.setContentOffset(table.nearestRest({ 0, table.contentSize().height() }));
    };
    screens().product.make = [](const QString &id) { return blankScreen("#" + id); };
    openCart({ { 120101 }, { Digital }, { Plain, 2 }, { OfMerchant } });
    savePicture("cart");
    tap(nameOf(120101));
    EXPECT_EQ(VLUIUtils::topScreen()->title(), "#1201");
    goBack();
    waitForReplies();

    tapAt(rowOf(120101) + QPointF(160, -20));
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
    auto failing = shop.on("get_promo_by_id").error(7, "系统繁忙").hold();
    tap("加载更多");
    tap("正在加载");
    failing.release();
    ASSERT_TRUE(comesToRead("系统繁忙"));
    savePicture("promotion");
    tap("加载更多");
    waitForReplies();
    EXPECT_EQ(shop.requests("get_promo_by_id").size(), 5);
    EXPECT_EQ(lastRequest("get_promo_by_id").value("page"), "2");
    EXPECT_GE(findView<ui::TableView>()->numberOfRows(0), 20);
}

TEST_F(ShortCart, failureIsNotEmptiness)
{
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
    shop.on("list_cart").error(7, "请稍后再试").once();
    comeBack();
    EXPECT_TRUE(reads("请稍后再试"));
    EXPECT_TRUE(reads("去结算(1)"));

    shop.on("ad_cpc").error(7).once();
    openCart({});
    EXPECT_TRUE(reads("去逛逛"));
    EXPECT_FALSE(reads("猜你喜欢"));
}

}

TEST_F(ShopTest, theEmptyCartsStripFitsAnyNumberOfProductsExactly)
{
    selectTab(Tab::Cart);
    ASSERT_TRUE(eventually([] { return findView<CMSTileView>(); }));
    ADGuessYouLike &strip = *findView<ADGuessYouLike>();
    for (const auto &[asked, shown] : { std::pair(4, 4), std::pair(0, 3) }) {
        strip.setProductNumber(asked);
        EXPECT_EQ(VLFunction::findAllSpecifyViewByClass<CMSTileView>(strip).at(shown - 1)->frame().right(), 290);
    }
}
