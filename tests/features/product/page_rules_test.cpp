/*
 * Checks the rules that shape a product page without opening one: how a price range is written,
 * which rows a product gets and in what order, how high book rows and grids are, and which picture
 * address is asked for. Most tests pass a JSON fragment through productWith and compare a plain
 * result. Cells are made only to ask for their height, so there is no shop or window here.
 */
#include "features/product/header/scroller_image_view.h"
#include "features/product/rows/grid_cell.h"
#include "features/product/rows/name_cells.h"
#include "features/product/rows/price_texts.h"
#include "features/product/rows/row_plan.h"

#include <gtest/gtest.h>

static ProductV2 productWith(const QByteArray &fields)
{
    ProductV2 product;
    product.dictOriginalData = Value::fromJson(R"({"product_info_new":{)" + fields + "}}");
    product.productInfoNew = assembleProductInfoNewV2(product.dictOriginalData["product_info_new"]);
    return product;
}

TEST(PageRules, aPriceRangeLosesDecimalsButNeverDigitsBeforeThePoint)
{
    // Decimals are cut, not rounded: 12345.60 becomes 12345, and 1234.05 becomes 1234 because a
    // trailing zero goes too. Short prices keep both decimals. Equal or empty bounds fall back to
    // the single price "7", shown as 7.00, and a minimum above the maximum gives an empty text.
    const struct {
        QString min, max, shown;
    } cases[] = {
        { "12.5", "30", "¥ 12.50 ~ 30.00" },
        { "1234.50", "12345.60", "¥ 1234.5 ~ 12345" },
        { "1234.05", "12345.6", "¥ 1234 ~ 12345" },
        { "1230.5", "2000", "¥ 1230.5 ~ 2000" },
        { "30.00", "30.00", "¥ 7.00" },
        { "", "", "¥ 7.00" },
        { "31", "30", "" },
    };
    for (const auto &[min, max, shown] : cases)
        EXPECT_EQ(rangePrice(formatPrice(min), formatPrice(max), "7"), shown) << min.toStdString();
}

TEST(PageRules, rowsFollowTheKindOfProduct)
{
    using enum RowKind;
    const auto kinds = [](const ProductV2 &product) {
        QList<RowKind> all;
        for (const ProductRow &row : planRows(ProductPageContent::of(product)))
            all.append(row.kind);
        return all;
    };
    // The rows of a product with no fields at all. The Sorvane row needs product type 89 and
    // outlets together; outlets alone change nothing.
    const QList plain { PriceAndQuantity, Name, Judgement, Separator, WebPage, Separator };
    EXPECT_EQ(kinds(productWith("")), plain);
    EXPECT_EQ(kinds(productWith(R"("product_type":88)")), plain);
    EXPECT_EQ(kinds(productWith(R"("outlets":{})")), plain);
    EXPECT_TRUE(kinds(productWith(R"("product_type":89,"outlets":{})")).contains(Sorvane));

    ProductV2 eBook = productWith(R"("is_ebook":1,"is_show_arrive":1)");
    eBook.shopInfo = recordFrom<ShopInfo>(Value::dictionary({ { "shop_id", "7" } }));
    // Book and TextPage take the places of Name and WebPage; neither the shop nor the arrival flag
    // adds a row.
    EXPECT_EQ(kinds(eBook), (QList { PriceAndQuantity, Book, Judgement, Separator, TextPage, Separator }));

    const ProductV2 withGift = productWith("");
    // This handle and the one in gift_list share one gift, so the later edit of its stock reaches
    // the product without building it again. Until that stock is set, the gift earns no row.
    const auto gift = Shared<GiftExchangeProductInProductPage>::create();
    const auto promotion = recordFrom<PromoModelV2>(Value::dictionary({ { "promotion_type", 30 } }));
    promotion.edit().gift_list = { gift };
    withGift.productInfoNew.edit().promo_models = { promotion };
    EXPECT_EQ(kinds(withGift), plain);
    gift.edit().stock = Value::dictionary({ { "stock_status", 1 } });
    EXPECT_TRUE(kinds(withGift).contains(Gifts));
}

TEST(PageRules, aBookRowIsAsHighAsItsLines)
{
    // Heights go up in steps of 25: 54 without a list price, 79 with one, 104 with a promotion
    // price as well.
    const std::pair<QByteArray, double> cases[] = {
        { R"("original_price":"45.00")", 79 },
        { R"("original_price":"45.00","bd_promo_price":"20.00","sale_price":"30.00")", 104 },
        { R"("original_price":"45.00","is_vip_discount":1,"vip_price_2":"40.00","support_seven_days":0)", 129 },
        { R"("support_seven_days":2)", 54 },
        { R"("has_ebook":1,"ebook_info":{"is_client_buy":1,"ebook_product_id":"9"})", 104 },
    };
    for (const auto &[fields, height] : cases)
        EXPECT_EQ(make<BookCell>(productWith(fields), Action<>())->height(), height) << fields.toStdString();
}

TEST(PageRules, gridsShowWholeLines)
{
    // A single product gives an ordinary grid no height, while a book grid has the same 272 for
    // one as for three. Five books add one more line of 215.
    const struct {
        bool isBook;
        int products;
        double height;
    } cases[] = { { false, 1, 0 }, { false, 7, 692 }, { false, 12, 917 }, { true, 1, 272 }, { true, 3, 272 },
        { true, 5, 487 } };
    for (const auto &[isBook, products, height] : cases) {
        ProductPageContent page { productWith(isBook ? R"("is_pub_product":1)" : "") };
        // Only the number of products matters for the height, so default entries will do.
        page.alsoBought.resize(products);
        EXPECT_EQ(make<GridCell>(RowKind::AlsoBuy, page)->height(), height) << products;
    }
}

TEST(PageRules, picturesAreAskedForInTheWideSize)
{
    // Only the ending of the last path part changes, although the folder also contains "_l.jpg".
    // An address with another ending comes back as it was.
    EXPECT_EQ(widePictureUrl("http://a/x_l.jpg/1_l.jpg"), "http://a/x_l.jpg/1_w.jpg");
    EXPECT_EQ(widePictureUrl("http://a/1_b.png"), "http://a/1_b.png");
}
