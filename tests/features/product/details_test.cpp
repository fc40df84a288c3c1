/*
 * Exercises the screens reached from a product's details, along with two plain rules: the text
 * that describes a book and the offer made beside a reading sample. The plain tests build a
 * ProductV2 from a JSON fragment; the fixture's tests fetch one with load(), push a screen and
 * read what appears on it. A reply scripted with shop.on() has to be set before the push or tap
 * that sends its request. SetUp swaps the product page for a blank screen reading "商品" and the id,
 * so a test can tell which product a tap opened without loading it.
 */
#include "features/product/details/author_list_table_view_controller.h"
#include "features/product/details/author_more_works_view_controller.h"
#include "features/product/details/book_detail_text.h"
#include "features/product/details/grid_view_controller.h"
#include "features/product/details/product_text_view_controller.h"
#include "features/product/details/product_web_view_controller.h"
#include "features/product/details/try_read_view_controller.h"
#include "shell/screens.h"
#include "support/shop_test.h"
#include "ui/controls/progress_bar.h"

namespace {

// Takes the inside of a JSON object, without the outer braces. The raw dictionary and the record
// assembled from it are both filled from the same fragment, so code that reads either one sees the
// same product.
ProductV2 productOf(const QByteArray &json)
{
    ProductV2 product;
    product.dictOriginalData = Value::fromJson(R"({"product_info_new":{)" + json + "}}");
    product.productInfoNew = assembleProductInfoNewV2(product.dictOriginalData["product_info_new"]);
    return product;
}

class ProductDetails : public ShopTest {
protected:
    void SetUp() override
    {
        ShopTest::SetUp();
        screens().product.make = [](const QString &id) { return blankScreen("商品" + id); };
    }

    ProductV2 load(const QString &id)
    {
        // The service answers through a callback; await hands it done and returns the product that
        // arrives there.
        return await<ProductV2>([&](auto done) { service_.getProductV2(id, VLProductService::WholePage, done); });
    }

    static Ref<ui::View> buyBar() { return make<ui::View>(QRectF(0, 0, 320, 59)); }

private:
    VLProductService service_;
};

}

TEST(BookDetailText, hasTheLinesOfItsKind)
{
    // The tail of a text without prices: these labels stay even when their values are missing.
    const QString noPrices = "定价:      Velora价: \n购买送积分: \n顾客评分: 星";
    // Category path 03.01 brings the singer and ISRC lines, 05 the language and subtitle lines.
    // VIP lines need prices as well as the flag, and a discount of "0" prints no discount line. In
    // the last case the saving is 45.00 - 28.50 = 16.50, and the first VIP line takes vip_price_2,
    // the second vip_price_1.
    const std::pair<QByteArray, QString> cases[] = {
        { R"("product_name":"晚风","category_info":{"category_path":"03.01"},
             "publish_info":{"singer":"白鹭","publisher":"回声","standard_id":"CN1"})",
            "晚风\n歌手/演唱者: 白鹭\nISRC: CN1\n" + noPrices },
        { R"("category_info":{"category_path":"05"},"publish_info":{"effective_period":"国语","subtitle_language":"中"})",
            "语言: 国语\n字幕: 中\n" + noPrices },
        { R"("is_vip_discount":1,"show_price_name":"item_mobile_exclusive_price")", noPrices },
        { R"("sale_price":"59.00","discount":"0")", "定价:      Velora价: 59.00\n购买送积分: \n顾客评分: 星" },
        { R"("publish_info":{"standard_id":"978"},"original_price":"45.00","sale_price":"28.50","discount":"6.3",
             "is_vip_discount":1,"vip_price_1":"27.6","vip_price_2":"27","vip_price_3":"28","product_points":28,
             "stars":{"full_star":4,"has_half_star":true})",
            "ISBN: 978\n定价: 45.00     Velora价: 28.50\n折扣: 6.30折     节省: 16.50\n"
            "钻石VIP价格: 27.00\n金卡VIP价格: 27.60\n银卡VIP价格: 28.00\n购买送积分: 28\n顾客评分: 4星半" },
    };
    for (const auto &[json, text] : cases)
        EXPECT_EQ(assembleBookDetailString(*productOf(json).productInfoNew).toStdString(), text.toStdString());
}

TEST(TryRead, offersWhatCanBeBought)
{
    using Offer = TryReadViewController::Offer;
    using enum Offer::Paper;
    // An empty optional means that nothing is offered, as when ebook_info lacks is_client_buy. For
    // a paper book, isLacking decides between OnSale and SoldOut. For an e-book the linked paper
    // book decides instead: no paper_book_info gives None, one without a stock status gives
    // SoldOut, and status 1 gives OnSale even though isLacking is true.
    const struct {
        QByteArray json;
        bool isLacking;
        std::optional<Offer> offer;
    } cases[] = {
        { R"("ebook_info":{"sale_price":"9.00"})", false, {} },
        { R"("ebook_info":{"is_client_buy":1,"sale_price":"9.00"})", false, Offer { OnSale, false } },
        { R"("ebook_info":{"is_client_buy":1,"sale_price":"0"})", true, Offer { SoldOut, true } },
        { R"("is_ebook":1)", false, Offer { None, true } },
        { R"("is_ebook":1,"paper_book_info":{"product_id":7})", false, Offer { SoldOut, true } },
        { R"("is_ebook":1,"paper_book_info":{"product_id":7,"stock_info":{"stock_status":1}})", true,
            Offer { OnSale, true } },
    };
    for (const auto &[json, isLacking, offer] : cases)
        EXPECT_EQ(TryReadViewController::offerFor(productOf(json), isLacking), offer) << json.toStdString();
}

TEST_F(ProductDetails, sectionsShowTheirTextOrPage)
{
    const ProductV2 book = load("1401");
    push(make<ProductTextViewController>("内容推荐", book, buyBar()));
    EXPECT_TRUE(comesToRead(book.productDesc->content.section('\n', 0, 0)));
    savePicture("details-text");
    goBack();

    push(make<ProductWebViewController>("图文详情", book, buyBar()));
    EXPECT_TRUE(comesToRead("商品参数"));
    // Loading counts as finished whether the bar has been removed or has merely faded to zero.
    EXPECT_TRUE(eventually([] { return !findView<ui::ProgressBar>() || findView<ui::ProgressBar>()->alpha() == 0; }));
    savePicture("details-web");
    goBack();

    // The same screen loaded a moment ago; the scripted error must now appear as the page's
    // message.
    shop.on("get_product_contenthtml").error(7, "系统繁忙");
    push(make<ProductWebViewController>("图文详情", book, buyBar()));
    EXPECT_TRUE(comesToRead("系统繁忙"));
}

TEST_F(ProductDetails, samplePagesComeFromTheWebOnlyAndHandBuyingBack)
{
    QStringList asked;
    // The lambda refers to asked, which is declared first and so outlives the actions, but copies
    // what, because that parameter is gone once note returns.
    const auto note = [&](const char *what) { return Action<>::unowned([&asked, what] { asked.append(what); }); };
    const TryReadViewController::Actions actions { note("paper"), note("ebook"), note("cart") };
    push(make<TryReadViewController>(load("1401"), false, actions));
    EXPECT_TRUE(comesToRead("试读到此结束"));
    savePicture("try-read");
    tap("购买纸书");
    tap("购买电子书");
    tapPicture("icon04");
    EXPECT_EQ(asked, QStringList({ "paper", "ebook", "cart" }));
    goBack();

    // A file address must not be opened as a sample; the screen says that the book can't be
    // sampled.
    const auto local = productOf(R"("ebook_info":{"read_ebook_at_h5_url":"file:///etc/passwd"})");
    push(make<TryReadViewController>(local, false, actions));
    EXPECT_TRUE(comesToRead("本书暂时无法试读"));
}

TEST_F(ProductDetails, anAuthorsWorksOpenFromListAndGrid)
{
    push(make<AuthorListTableViewController>(load("1427").productInfoNew->publishInfo->authorList, "1427"));
    tap("顾小满");
    ASSERT_TRUE(comesToRead("春山可望（插图本）"));
    savePicture("works-list");
    tap("春山可望（插图本）");
    EXPECT_TRUE(comesToRead("商品1404"));
    goBack();

    // Switches the same works from list to grid, where the title has to lead to the same product.
    tapPicture("xiaotu");
    savePicture("works-grid");
    tap("春山可望（插图本）");
    EXPECT_TRUE(comesToRead("商品1404"));
}

TEST_F(ProductDetails, theRankListLoadsAgainAfterAFailure)
{
    const QString path = load("1401").productInfoNew->categoryInfo->category_path;
    shop.on("list_bastsell").error(7);
    // With no products passed in, the grid asks for the ranking of this category path itself, and
    // so meets the scripted error.
    push(make<GridViewController>("Velora小说榜", "1401", Records<CommonProduct>(), path));
    waitForReplies();
    // No rank number may show after the failure; the tap on the message then sends the request
    // again.
    EXPECT_FALSE(reads("1"));
    tap("加载失败，请点击屏幕重试");
    EXPECT_TRUE(comesToRead("4"));
    EXPECT_EQ(lastRequest("list_bastsell").value("time_region"), "recent7");
    savePicture("ranks");
}

TEST_F(ProductDetails, aGridEndsAtThirtyAndItsRowsKeepNothingOfOtherProducts)
{
    // Products 1 to 20 cost 9.00 and later ones have the price "(null)". The grid stops at 30 of
    // the 45, so its end holds only products without a price.
    Records<CommonProduct> products;
    for (int number = 1; number <= 45; ++number) {
        products.append(productFrom(Value::dictionary({ { "id", number }, { "name", QString("书%1").arg(number) },
            { "price", number > 20 ? "(null)" : "9.00" } })));
    }
    push(make<GridViewController>("猜你喜欢", "1401", products));
    EXPECT_TRUE(comesToRead("¥ 9.00"));
    auto &table = *findView<ui::TableView>();
    // The offset lies far beyond the content, and nearestRest brings it back to the last resting
    // place.
    table.setContentOffset(table.nearestRest({ 0, 1e6 }));
    EXPECT_TRUE(comesToRead("书30"));
    // A price here would be left over from a product that the reused row showed before.
    EXPECT_TRUE(texts().filter("¥").isEmpty());
    tap("书30");
    EXPECT_TRUE(comesToRead("商品30"));
}

TEST_F(ProductDetails, aPageThatFailsToComeCanBeAskedForAgain)
{
    const struct {
        Ref<ui::ViewController> screen;
        // The products are loaded while this table is built, before any error is scripted, so only
        // the screen's own request fails.
        QString action;
    } cases[] = {
        { make<ProductWebViewController>("图文详情", load("1043"), buyBar()), "get_product_contenthtml" },
        { make<AuthorMoreWorksViewController>("远山", "1401"), "all_search" },
    };
    for (const auto &[screen, action] : cases) {
        shop.on(action).error(7, "系统繁忙");
        push(screen);
        ASSERT_TRUE(comesToRead("系统繁忙"));
        skipTime(2.5);
        savePicture("failed-" + action);
        tap("刷新一下");
        EXPECT_TRUE(ceasesToRead("刷新一下"));
        // One failed request and one retry. An error without always() answers a single request,
        // which lets the second succeed.
        EXPECT_EQ(sent(action).size(), 2);
        goBack();
    }
}
