/*
 * Lists what is sent while shopping: favourites, purchases and changes to the cart. Each row has
 * steps that lead to a screen and a last step that sends. The numbers in the cart's buttons depend
 * on the three pieces that SendingTest puts there, so a change to that cart changes the texts
 * here. The add_cart rows all name the book as the other thing to send.
 */
#include "app/sendings/sent_things.h"
#include "base/user_defaults.h"
#include "core/request/identity.h"
#include "core/session/message_center.h"
#include "core/support/views.h"
#include "features/cart/cart_fixture.h"
#include "features/home/recommendations/product_recommend_task.h"
#include "features/magazines/product/hori_product_view.h"
#include "features/product/header/collect_button.h"
#include "kit/products/product_item_view.h"
#include "shell/app_notices.h"
#include "ui/tables/table_view.h"

QList<Sent> SentThings::whileShopping()
{
    // Opens up members of the cart's fixture, so that these steps find rows and fields as the
    // cart's own tests do.
    struct CartPage : CartTest {
        using CartTest::Book;
        using CartTest::tickBeside;
        using CartTest::typeCount;
    };
    // The same tap serves two rows. It adds 1043 and removes 1401, which is a favourite already.
    const auto tapHeart = [] { tap(*findView<CollectButton>()); };
    const auto tapHeartInList = [] {
        const auto firstRow = findView<ui::TableView>()->cellAt({ 0, 0 });
        // The point is given within the first product's view and converted, so it holds wherever
        // the list puts that product.
        tapAt(VLFunction::findAllSpecifyViewByClass<ProductItemView>(*firstRow).first()->convert(QPointF(130, 194)));
    };
    // The stored values are in place before the task starts, and the time is skipped after it, so
    // that the pop-up is there for the tap.
    const auto showPopUp = [] {
        UserDefaults::set(IntroducedVersionKey, Client::version());
        UserDefaults::set(VLMessageCenter::RecommendationKey, 1);
        ProductRecommendTask::sharedInstance().start();
        skipTime(31);
    };
    const auto tapHeartOfPopUp
        = [] { tapAt(findView<VLProductRecommendView>()->frame().bottomRight() - QPointF(20, 20)); };
    // Puts the product view straight onto the presented magazine instead of going through a page's
    // hot spot.
    const auto openHotSpot = [] {
        show("magazines");
        VLTabBarController::current()->presented()->view().add(make<HoriProductView>(Action<>())).update("1601");
    };
    const auto addFromMagazine = [] {
        // The button is known by its picture. The cast comes first, as views of other types have
        // no image to compare.
        tap(*frontView([](ui::View &view) {
            const auto *const button = dynamic_cast<ui::Button *>(&view);
            return button && button->image() == ui::Image("gouwuche");
        }));
    };
    const auto openCart = [] { selectTab(Tab::Cart); };
    // Ticks all three pieces in editing mode, which gives the (3) in " 删除(3)" and " 收藏(3)". The
    // space in front belongs to these texts.
    const auto tickAll = [] {
        selectTab(Tab::Cart);
        tap("编辑");
        CartPage::tickBeside("全选");
    };
    // The book goes from 1 to 2, so the button changes from "去结算(3)" to "去结算(4)".
    const auto changeQuantity = [] {
        selectTab(Tab::Cart);
        CartPage::typeCount(CartPage::Book, "2");
    };
    const auto chooseCup = [] {
        constexpr QPointF FirstGift(74, 90);
        selectTab(Tab::Cart);
        tap("购买本商品可以选择1件赠品");
        tapAt(FirstGift);
    };

    // The row for the link has nothing to prepare, since opening the link is the whole sending.
    return {
        { "CollectButton", "add_wishlist", opening("product://pid=1043"), tapHeart, nullptr, Sent::Harmless },
        { "CollectButton", "delete_wishlist", opening("product://pid=1401"), tapHeart, nullptr, Sent::Harmless },
        { "ListFavorites", "delete_wishlist", opening("category://cid=1100"), tapHeartInList, "取消收藏成功",
            Sent::Harmless, "取消收藏失败" },
        { "ProductRecommendTask", "add_wishlist", showPopUp, tapHeartOfPopUp, "收藏成功", Sent::Harmless },

        { "ProductPurchase", "add_cart", opening("product://pid=1601"), tapping({ "加入购物车" }), nullptr, addBook },
        { "ProductPurchase", "one_click_buying", opening("product://pid=1043"), tapping({ "立即购买" }), "订单结算",
            Sent::Harmless },
        { "vlDemoAppDelegate", "add_cart", [] {}, [] { open("addcart://pid=1601"); }, nullptr, addBook },
        { "HoriProductView", "add_cart", openHotSpot, addFromMagazine, "已成功添加到购物车中！", addBook },

        { "CartCheckout", "cart_uncheck_items", openCart, tapping({ "去结算(3)" }), "订单结算", Sent::Harmless },
        { "VLCartVC", "delete_cart_multi", tickAll, tapping({ " 删除(3)", "删除" }), "删除成功", Sent::Harmless },
        { "VLCartVC", "add_wishlist_multi", tickAll, tapping({ " 收藏(3)", "移入" }), "收藏成功", Sent::Harmless },
        { "VLCartVC", "multi_update_cart", openCart, changeQuantity, "去结算(4)", Sent::Harmless, "修改失败" },
        { "VLCartGiftlistView", "add_gift_cart", chooseCup, tapping({ "完成" }), nullptr, Sent::Harmless },
    };
}
