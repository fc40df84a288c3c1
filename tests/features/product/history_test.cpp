/*
 * Checks the browsing history both as the file it is stored in and as the screen that shows it.
 * lookAt records a visit and file() reads the stored list back, oldest entry first, whereas the
 * screen shows the newest first. Visits are recorded before the screen opens.
 */
#include "base/files.h"
#include "features/product/history/history_product.h"
#include "services/product/product_page.h"
#include "support/shop_test.h"

namespace {

using History = ShopTest;

ProductInfoNewV2 book(int id, const QString &price = "9.00")
{
    ProductInfoNewV2 info;
    info.product_id = QString::number(id);
    info.product_name = "书" + info.product_id;
    info.sale_price = price;
    return info;
}

void lookAt(const ProductInfoNewV2 &info)
{
    ProductV2 product;
    product.productInfoNew = Shared<ProductInfoNewV2>::create(info);
    HistoryProduct::addProductToHistory(product);
}

Value file()
{
    // findAll has to answer before the file is read, so the read doesn't race work on the history
    // that is still going on.
    await<QList<HistoryProduct>>(HistoryProduct::findAll);
    return Files::readValue(HistoryProduct::getHistoryFileURL());
}

}

TEST_F(History, keepsTheLastFiftyAsTheyWereFirstSeen)
{
    // "junk" is skipped, so 1, 2 and 3 to 50 make fifty. Seeing 1 again moves it to the end but
    // keeps its 5.00, and 99 has no price and is not recorded. Adding 51 then pushes out 2.
    const Value earlier = Value::fromJson(R"([{"product_id":"1","product_price":"5.00"},"junk",{"product_id":"2"}])");
    Files::write(HistoryProduct::getHistoryFileURL(), earlier.propertyList());
    for (int id = 3; id <= 50; ++id)
        lookAt(book(id));
    lookAt(book(1));
    lookAt(book(99, ""));
    EXPECT_EQ(file().count(), 50);
    EXPECT_EQ(file()[0]["product_id"].text(), "2");
    EXPECT_EQ(file()[49]["product_price"].text(), "5.00");

    lookAt(book(51));
    EXPECT_EQ(file().count(), 50);
    EXPECT_EQ(file()[0]["product_id"].text(), "3");
    EXPECT_EQ(file()[49]["product_id"].text(), "51");
}

TEST_F(History, showsTheNewestFirstAndIsDeletedOneByOneOrAtOnce)
{
    ProductInfoNewV2 ranged = book(2);
    ranged.rangePrice = Shared<RangePrice>::create(RangePrice { "59.00", "79.00" });
    ranged.images = QStringList { shop.address("/img/1401_1_m.jpg") };
    lookAt(book(1));
    lookAt(ranged);
    open("history://");
    ASSERT_TRUE(comesToRead("¥59.00 ~ ¥79.00"));
    EXPECT_EQ(texts().filter("书"), QStringList({ "书2", "书1" }));
    savePicture("history");

    // A drag to the left uncovers the delete button of the top row, 书2.
    ui::Customer::drag({ 280, 120 }, { 120, 120 });
    tap("删除");
    EXPECT_TRUE(ceasesToRead("书2"));
    EXPECT_EQ(file()[0]["product_id"].text(), "1");

    tap("清空");
    tap("取消");
    EXPECT_TRUE(comesToRead("书1"));
    tap("清空");
    tap("确定");
    EXPECT_TRUE(comesToRead("您还没有浏览过商品"));
    EXPECT_FALSE(reads("清空"));
    // Clearing leaves an empty list in the file.
    EXPECT_EQ(file(), Value::list());
    savePicture("history-empty");
    tap("马上去逛逛");
    EXPECT_TRUE(ceasesToRead("浏览历史"));
}
