/*
 * Walks through the old categories to the product list, narrows it with the filter panel, and
 * compares the result with products fetched by the test itself. browseToProducts() has to come
 * before list(), which needs the list on screen. The panel gathers choices and sends them when
 * confirm() taps its button, so the tests look at the last request after that. The fixture is a
 * template over the shop fixture, and the narrowing runs on both of its forms.
 */
#include "features/old_lists/list/product_list_view_controller.h"
#include "support/listed_products.h"
#include "support/shop_test.h"
#include "ui/controls/range_slider.h"
#include "ui/controls/switch.h"
#include "ui/views/window.h"

namespace {

constexpr auto ListCategory = "list_category";
constexpr auto InStockOnly = "只显示有货商品";

// The base depends on the parameter, so inherited names need Shop:: or this-> inside. The tests
// below use a concrete class and can name them plainly.
template <class Shop>
class OldListOn : public Shop {
protected:
    static void browseToProducts()
    {
        Shop::show("old-categories");
        Shop::waitForReplies();
        Shop::savePicture("old-categories");
        Shop::tap("潮流女装");
        Shop::waitForReplies();
        Shop::savePicture("old-level");
        Shop::tap("查看全部潮流女装商品");
        Shop::waitForReplies();
        Shop::skipTime(2);
    }

    Records<CommonProduct> products(const QString &sort = "sales_1")
    {
        // A page size of 100 brings in one reply what the screen loads in pages of ten.
        const Merchandise all { .cid = "1100", .page = "1", .pagesize = "100", .sorttype = sort };
        return await<VLCategory>([&](auto done) { service_.listCategoryByMerchandise(all, done); }).products;
    }

    static ui::TableView &tableAround(const QString &text)
    {
        ui::View *view = ui::Customer::viewReading(text);
        while (view && !dynamic_cast<ui::TableView *>(view))
            view = view->superview();
        if (!view)
            throw std::runtime_error("No table around " + text.toStdString());
        return static_cast<ui::TableView &>(*view);
    }
    // The panel has a table too, so the list is told apart by a text that stands in it.
    static ui::TableView &list() { return tableAround("销量"); }

    // For use while the panel is open, when its table is the one found first.
    static void scrollPanelTo(double y) { Shop::template findView<ui::TableView>()->setContentOffset({ 0, y }); }

    static void flip(const QString &row)
    {
        Shop::scrollTo(row);
        // The switch is the last view added to the row, next to the label.
        Shop::tap(*ui::Customer::viewReading(row)->superview()->subviews().last());
    }

    static void confirm()
    {
        const auto isOk = [](ui::View &view) {
            const auto *button = dynamic_cast<ui::Button *>(&view);
            // Recognised by its place alone: at the top, 45 from the right edge of the view around
            // it.
            return button && button->frame().topLeft() == QPointF(button->superview()->width() - 45, 0);
        };
        Shop::tap(*Shop::frontView(isOk));
        Shop::waitForReplies();
    }

    static void loadNextPage()
    {
        // Content height less visible height is the offset at which the footer comes into view.
        list().setContentOffset({ 0, list().contentSize().height() - list().height() });
        Shop::tap("正在加载");
    }

    // Each of the three choices must keep out a product that the other two let in.
    void narrowByStockBrandAndPrice(const QString &picture)
    {
        VLFilterService filters;
        const auto filter = await<VLFilter>([&](auto done) { filters.getCateFilterWithCategoryId("1100", {}, done); });
        const QString brand = filter.brands[0]->Name;
        // The lower end of the second price step, which is where the slider is dragged to further
        // down.
        const double least = realOf(filter.priceint[1]->Min);
        Records<CommonProduct> fitting;
        int others = 0, cheaper = 0;
        for (const auto &product : products()) {
            const bool isOfBrand
                = sampleshop::catalogue().item(integerOf(product->vl_id)).product->brand->name == brand;
            const bool isDear = realOf(product->price) >= least;
            others += isDear && !isOfBrand;
            cheaper += !isDear && isOfBrand;
            if (isOfBrand && isDear)
                fitting.append(product);
        }
        // Without products of both other kinds the brand or the price would filter nothing. More
        // than one must fit, because the next line sells the first out.
        ASSERT_TRUE(others > 0 && cheaper > 0 && fitting.size() > 1);
        // Taken from the expected list and sold out at once, before the screen asks for its
        // products.
        this->shop.setStock(integerOf(fitting.takeFirst()->vl_id), 0);

        browseToProducts();
        Shop::savePicture(picture);
        Shop::tap("筛选");
        Shop::savePicture(picture + "-panel");
        const auto &slider = *Shop::template findView<ui::RangeSlider>();
        ui::Customer::drag(
            slider.convert(QPointF(slider.xOfStep(0), 4)), slider.convert(QPointF(slider.xOfStep(1), 4)));
        flip(InStockOnly);
        // The switch was scrolled to, so the panel has to go back up for the brand row.
        scrollPanelTo(0);
        Shop::tap("品牌");
        Shop::savePicture(picture + "-values");
        Shop::tap(brand); // The rows are built again.
        confirm();

        EXPECT_FALSE(Shop::reads("清空筛选条件") || Shop::reads(InStockOnly));
        // The footer stays as long as there are further pages, so this loads the list to its end.
        while (list().footerView()) {
            loadNextPage();
            Shop::waitForReplies();
        }
        EXPECT_EQ(productsDown(list()), namesOf(fitting));
    }

    static QStringList namesOf(const Records<CommonProduct> &products)
    {
        QStringList names;
        for (const auto &product : products)
            names.append(product->name);
        return names;
    }

private:
    VLCategoryService service_;
};

using OldList = OldListOn<ShopTest>;
using ShortOldList = OldListOn<ShortShopTest>;

}

TEST_F(OldList, isNarrowedByStockBrandAndPrice)
{
    narrowByStockBrandAndPrice("old-list");
}

TEST_F(ShortOldList, isNarrowedByStockBrandAndPrice)
{
    narrowByStockBrandAndPrice("old-list-short");
}

TEST_F(OldList, repeatsAFailedPageAndDropsThatOfAnOldQuery)
{
    const QStringList bySales = namesOf(products()), byPrice = namesOf(products("price_0"));
    ASSERT_GT(bySales.size(), 20);
    browseToProducts();
    // The second page fails once. The next try must ask for that page again: 20 products in order,
    // with no gap and none twice.
    shop.on(ListCategory).error(7, "系统繁忙");
    loadNextPage();
    ASSERT_TRUE(comesToRead("系统繁忙"));
    loadNextPage();
    waitForReplies();
    EXPECT_EQ(productsDown(list()), bySales.first(20));

    // A third page sorted by sales is under way when the sorting changes. It must not be added to
    // the ten products sorted by price.
    auto late = shop.on(ListCategory).hold();
    loadNextPage();
    ASSERT_TRUE(eventually([&] { return late.hits() == 1; }));
    tap("  价格↑");
    ASSERT_TRUE(comesToRead(byPrice[0]));
    late.release();
    waitForReplies();
    EXPECT_EQ(productsDown(list()), byPrice.first(10));

    tap("  价格↑");
    EXPECT_TRUE(comesToRead("  价格↓"));
    EXPECT_EQ(lastRequest(ListCategory).value("sort_type"), "price_1");
}

TEST_F(OldList, okSendsWhatTheRowsShowAndNothingElse)
{
    // Leaves is_new as the only checkbox, and takes out the attributes.
    shop.on("list_filter").set("/checkbox", R"(["is_new"])").remove("/att");
    browseToProducts();
    tap("筛选");
    flip("只显示新品");
    tap("Velora自营和入驻商家");
    tap("入驻商家");
    confirm();
    EXPECT_EQ(lastRequest(ListCategory).value("is_new"), "1");
    EXPECT_EQ(lastRequest(ListCategory).value("shop_type"), "2");

    tap("筛选");
    const double row = ui::Customer::middleOf(*ui::Customer::viewReading("大衣")).y();
    // Another category starts afresh: OK then sends cid 1101 with brandid 0, and neither of the
    // choices made before.
    tapAt({ 29, row }); // The panel leaves only the row's left end free.
    waitForReplies();
    confirm();
    const auto request = lastRequest(ListCategory);
    EXPECT_EQ(request.value("cid") + '|' + request.value("brandid"), "1101|0");
    EXPECT_FALSE(request.has("is_new") || request.has("shop_type"));

    tap("筛选");
    flip(InStockOnly);
    confirm();
    EXPECT_TRUE(lastRequest(ListCategory).has("is_stock"));
    tap("筛选");
    scrollTo("清空筛选条件");
    // Clearing takes effect at once, without OK. The OK that follows must not bring the old choice
    // back.
    tap("清空筛选条件");
    waitForReplies();
    EXPECT_FALSE(lastRequest(ListCategory).has("is_stock"));
    confirm();
    EXPECT_FALSE(lastRequest(ListCategory).has("is_stock"));
}

TEST_F(OldList, thePanelLeavesWithItsScreenAndMovesNothingElse)
{
    const auto frames = [] {
        // The views around the screen, which must not be shifted to make room for the panel.
        return QList { VLTabBarController::current()->view().frame(), VLUIUtils::selectedTab()->view().frame() };
    };
    const auto before = frames();
    browseToProducts();
    tap("筛选");
    EXPECT_EQ(frames(), before);
    // With the panel open, Escape closes the panel and leaves the list where it is.
    ui::Customer::pressKey(Qt::Key_Escape);
    EXPECT_TRUE(ceasesToRead("面料"));
    EXPECT_TRUE(reads("销量"));

    tap("筛选");
    // The weak reference turns null when the slider is destroyed, which shows that the panel went
    // with its screen.
    const Weak<ui::View> slider = findView<ui::RangeSlider>();
    goBack();
    EXPECT_FALSE(slider);
    EXPECT_EQ(frames(), before);
    tap("大衣");
    EXPECT_TRUE(comesToRead("销量"));
}

TEST_F(OldList, brandsShopTypesBigPicturesAndHotWords)
{
    browseToProducts();
    tap("品牌");
    savePicture("old-brands");
    tap("南枝");
    waitForReplies();
    EXPECT_TRUE(lastRequest(ListCategory).has("brandid"));

    // Back to the top, where the shop types are within reach.
    list().setContentOffset({});
    tap("入驻商家");
    waitForReplies();
    EXPECT_EQ(lastRequest(ListCategory).value("shop_type"), "2");

    list().setContentOffset({});
    tapPicture("datu");
    list().setContentOffset({});
    savePicture("old-big-pictures");
    EXPECT_TRUE(findView<ProductItemView>());
    tap("连衣裙");
    waitForReplies();
    // A hot word opens a search of its own, titled with the very word that was sent.
    EXPECT_EQ(lastRequest("all_search").value("keyword"), VLUIUtils::topScreen()->title());
    savePicture("old-search");
}

TEST_F(OldList, aRetryAsksForTheFailedFilterToo)
{
    shop.on(ListCategory).error(7);
    shop.on("list_filter").error(7, "系统繁忙");
    show("old-list");
    EXPECT_TRUE(comesToRead("系统繁忙"));
    // The retry gets an empty list, which must read as no match and not as another failure.
    shop.on(ListCategory).set("/products", "[]");
    tap("刷新一下");
    EXPECT_TRUE(comesToRead("没有符合的商品"));
    waitForReplies();
    // One failed request and one from the retry: asking for the products alone would leave the
    // panel without its filter.
    EXPECT_EQ(sent("list_filter").size(), 2);
}

TEST_F(OldList, theFilterScreenOpensANewList)
{
    show("old-filter");
    ASSERT_TRUE(comesToRead("品牌"));
    savePicture("old-filter");
    flip(InStockOnly);
    confirm();
    skipTime(0.3);
    EXPECT_TRUE(comesToRead("销量"));
    // The choice made on the filter screen must be part of the new list's first query.
    EXPECT_TRUE(lastRequest(ListCategory).has("is_stock"));
}
