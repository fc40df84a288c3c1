/*
 * Puts the buying views into the window one at a time and works them by touch and keyboard, with
 * products loaded from the sample shop. Callbacks that store a value or count calls take the place
 * of the page, so a test can see what a view reports. Panels slide in with their animation
 * skipped, and some replies are held or refused to see how a view behaves in between. Delivery
 * areas and stock pass through DeliveryStore, which the views and the tests share.
 */
#include "features/product/buying/gift_pick_view.h"
#include "features/product/buying/select_color_size_view.h"
#include "features/product/buying/text_field.h"
#include "features/product/delivery/delivery_store.h"
#include "features/product/delivery/fare_view_controller.h"
#include "features/product/delivery/select_express_view.h"
#include "kit/panels/slide_layer.h"
#include "support/shop_test.h"
#include "ui/views/window.h"

namespace {

// The buying views by themselves, without the page that leads from one to the next.
class BuyingTest : public ShopTest {
protected:
    // Turns the service's callback into a return value. The service is local, which works because
    // the wait ends before it goes out of scope.
    static ProductV2 load(const QString &id)
    {
        VLProductService service;
        return await<ProductV2>([&](auto done) { service.getProductV2(id, VLProductService::WholePage, done); });
    }

    static void slideIn(const Ref<ui::View> &panel, SlideEdge edge)
    {
        VLSlideLayer::sharedLayer().callSlideLayerWithView(panel, edge);
        skipAnimations();
    }

    // 107 to the left of the picker's middle lies the column of provinces, and 40 below it the row
    // after the chosen one.
    static void pickNextProvince() { tapAt(ui::Customer::middleOf(*findView<ui::Picker>()) + QPointF(-107, 40)); }

    // `T` can't be deduced from the argument and has to be spelled out. Reference and const are
    // stripped for the variable, so keepIn<const QString &> can fill a plain QString. The variable
    // is held by reference and must outlive the view.
    template <class T>
    static Action<T> keepIn(std::remove_cvref_t<T> &place)
    {
        return Action<T>::unowned([&place](T value) { place = value; });
    }

    static Action<> countIn(int &count)
    {
        return Action<>::unowned([&count] { ++count; });
    }
};

}

TEST_F(BuyingTest, barOffersWhatCanBeBought)
{
    int adds = 0;
    const auto bar = make<BuyProductView>(BuyProductView::Actions { countIn(adds), {}, {}, {} });
    ui::window().add(bar).setY(300);
    // For 1043 the region's stock decides: none blocks the button, while a preorder or goods in
    // stock let it add. For 1217 stock in the region doesn't help, as the product itself is sold
    // out.
    const struct {
        QString id, regionStock, button;
        int adds;
    } cases[] = {
        { "1441", "", "购买电子书", 0 },
        { "1217", "有货", "加入购物车", 0 }, // Sold out.
        { "1218", "", "预订", 1 },
        { "1043", "无货", "加入购物车", 0 },
        { "1043", "预订", "预订", 1 },
        { "1043", "有货", "加入购物车", 1 },
    };
    for (const auto &expected : cases) {
        adds = 0;
        // The entry is stored before binding, so that the bar finds the region's stock for this
        // product.
        DeliveryStore::setEntry(expected.id, { expected.regionStock });
        bar->bindProductInfo(load(expected.id));
        tap(expected.button);
        EXPECT_EQ(adds, expected.adds) << (expected.id + expected.regionStock).toStdString();
    }
    VLUIUtils::setCartBadge("37");
    EXPECT_EQ(texts().count("37"), 2);
    savePicture("buy-bar");

    const qsizetype overlays = ui::window().subviews().size();
    // The bar is removed while its dot is still flying. One overlay fewer than before means that
    // the bar and the dot have both gone.
    bar->addCartAnimation();
    bar->removeFromSuperview();
    skipTime(1);
    EXPECT_EQ(ui::window().subviews().size(), overlays - 1) << "The dot has stayed.";
}

TEST_F(BuyingTest, quantityNeverLeavesItsLimits)
{
    // The field starts at its least, 3, so minus is refused with a hint and plus gives 4. A 1
    // typed behind that makes 41, which is cut to 40.
    int heard = 0;
    ui::window().add(make<VLTextField>(QRectF(100, 100, 110, 33), QuantityLimits { 3, 40 }, keepIn<int>(heard)));
    constexpr QPointF EndOfText(175, 116);

    tapPicture("cart_minus_icon");
    EXPECT_TRUE(comesToRead("该商品3件起购"));
    tapPicture("cart_plus_icon");
    EXPECT_EQ(heard, 4);

    tapAt(EndOfText);
    type("1");
    EXPECT_TRUE(comesToRead("该商品最多只能购买40件"));
    EXPECT_EQ(heard, 40);
    tapPicture("cart_plus_icon");
    EXPECT_EQ(heard, 40);

    // Both digits of 40 are deleted, and an empty field counts as the least, 3. After editing
    // ends, plus goes on from there to 4.
    type("\b\b");
    EXPECT_EQ(heard, 3);
    ui::window().endEditing();
    tapPicture("cart_plus_icon");
    EXPECT_EQ(heard, 4);
}

TEST_F(BuyingTest, variantIsConfirmedOnlyWhenComplete)
{
    VariantChoice choice;
    int quantity = 0;
    int confirms = 0;
    const SelectColorSizeView::Actions actions { keepIn<const VariantChoice &>(choice), keepIn<int>(quantity),
        Action<EnterType>::unowned([&](EnterType) { ++confirms; }) };
    const auto panel = make<SelectColorSizeView>(load("1201"), "¥ 299.00 ~ 359.00", actions);
    panel->prepare(EnterType::AddToCart, 2);
    slideIn(panel, SlideEdge::Right);

    tap("加入购物车");
    EXPECT_TRUE(comesToRead("请选择 颜色 / 版本"));
    tap("星空灰");
    tap("航空旅行版");
    EXPECT_TRUE(reads("请选择 颜色 / 版本")) << "The hint was to be tapped through.";
    EXPECT_EQ(choice.itemId, "120106");
    // The pair can't be bought, so the item is withdrawn and the price goes back to the range
    // given at the start, until another edition completes the choice.
    tap("珊瑚红"); // Sold out in that edition.
    EXPECT_EQ(choice.itemId, "");
    EXPECT_EQ(choice.priceString, "¥ 299.00 ~ 359.00");
    tap("礼盒版");
    EXPECT_EQ(choice.itemId, "120102");
    EXPECT_EQ(choice.colorAndSize, "颜色:珊瑚红 版本:礼盒版");
    EXPECT_TRUE(reads("¥ 329.00"));
    skipTime(1); // Pictures are asked for after a moment.
    savePicture("variants");

    const QPointF toEndOfText(20, 0);
    tapAt(ui::Customer::middleOf(*findView<VLTextField>()) + toEndOfText);
    // Deletes the 2 that prepare() put there and types 7; the tap near the end of the field has
    // set the cursor behind the digit.
    type("\b7");
    EXPECT_EQ(quantity, 7);
    savePicture("variants-typing");
    tap("价格"); // Puts the keyboard away.
    skipTime(1);
    tap("加入购物车");
    // The tap made before anything was chosen is counted here too, and must have confirmed
    // nothing.
    EXPECT_EQ(confirms, 1);
}

TEST_F(BuyingTest, aColoursPictureTakesThePlaceOfTheOldOneWhenItComes)
{
    slideIn(make<SelectColorSizeView>(load("1201"), QString(), SelectColorSizeView::Actions {}), SlideEdge::Right);
    const auto shownPicture = [] { return findView<ui::ImageView>()->image(); };
    ASSERT_TRUE(eventually([&] { return bool(shownPicture()); }));
    const ui::Image old = shownPicture();
    tap("珊瑚红");
    // Checked without waiting: the view must not go blank while the new picture loads.
    EXPECT_TRUE(shownPicture());
    EXPECT_TRUE(eventually([&] { return shownPicture() != old; }));
}

TEST_F(BuyingTest, soldOutGiftCannotBeChosen)
{
    const auto promotion = load("1042").productInfoNew->promo_models.value(0);
    ASSERT_EQ(promotion->gift_list.size(), 2);
    const auto gone = promotion->gift_list[0];
    const auto left = promotion->gift_list[1];
    // The handle shares its record with the promotion, so the view built below finds this gift
    // sold out.
    gone.edit().stock.set("stock_status", 0);

    QString giftId;
    int confirms = 0;
    const GiftPickView::Actions actions { keepIn<const QString &>(giftId), countIn(confirms) };
    slideIn(make<GiftPickView>(*promotion, QString(), EnterType::BuyNow, actions), SlideEdge::Right);
    ui::Customer::wait(0.5); // Every new panel ignores the first touches.
    ui::Customer::tapUnread("确定");
    EXPECT_EQ(confirms, 0);
    // The gift in stock is chosen first, so the tap on the other one also shows that it doesn't
    // undo the choice.
    tap(left->gift_name);
    tap(gone->gift_name);
    EXPECT_EQ(giftId, left->gift_id);
    savePicture("gifts");
    tap("确定");
    EXPECT_EQ(confirms, 1);
}

TEST_F(BuyingTest, chosenAreaIsKeptAndAskedAbout)
{
    int changes = 0;
    const auto panel = make<SelectExpressView>(load("1043"), countIn(changes));
    slideIn(panel, SlideEdge::Bottom);
    pickNextProvince();
    EXPECT_TRUE(comesToRead("天津市"));
    savePicture("delivery-area");
    tap("确定");
    ASSERT_TRUE(eventually([&] { return changes == 2; })); // The area, then its stock.
    // Province, city and district are joined without separators, which is why 天津 comes twice.
    EXPECT_EQ(DeliveryStore::area(), "天津天津市和平区");
    EXPECT_EQ(lastRequest("get_send_time").value("city_id"), "120101");
    EXPECT_EQ(DeliveryStore::entry("1043").stockInfo, "有货");
    EXPECT_EQ(DeliveryStore::entry("1043").deliveryDescription, "快递送货上门");

    // A reply that succeeds but says nothing about delivery must clear the old stock, and still
    // counts as a change.
    shop.on("get_send_time").body(R"({"errorCode":0})");
    panel->loadSendTime();
    ASSERT_TRUE(eventually([&] { return changes == 3; }));
    EXPECT_TRUE(DeliveryStore::entry("1043") == DeliveryEntry());
}

TEST_F(BuyingTest, placesThatFailToComeAreAskedForAgainWithThePicker)
{
    const ProductV2 product = load("1601");
    // The page opens without its provinces or without its cities. Opening the picker asks for them
    // again, and by then the refusal has been used up.
    for (const char *action : { "get_province", "get_city" }) {
        shop.on(action).error(7);
        push(make<FareViewController>(product));
        waitForReplies();
        tap("   杭州");
        waitForReplies();
        tap("确定");
        EXPECT_TRUE(comesToReadPart("发往东城区")) << action;
    }
}

TEST_F(BuyingTest, fareIsAskedOnlyForAPlaceThatHasLoaded)
{
    const ProductV2 product = load("1601");
    push(make<FareViewController>(product));
    EXPECT_TRUE(comesToReadPart("发货，普通快递"));
    waitForReplies();
    savePicture("fare");
    tap("   杭州");

    auto cities = shop.on("get_city").hold();
    pickNextProvince();
    ASSERT_TRUE(eventually([&] { return cities.hits() == 1; }));
    // The new province's cities are still held, so confirming now must not ask for a fare. The
    // single request counted below is the one made when the page opened.
    tap("确定");
    cities.release();
    EXPECT_TRUE(comesToRead("*和平区"));
    EXPECT_EQ(sent("list_shop_fare").size(), 1);
    savePicture("fare-picker");

    tap("确定");
    EXPECT_TRUE(comesToRead("天津-天津市-和平区"));
    EXPECT_TRUE(comesToReadPart("发往和平区"));
}
