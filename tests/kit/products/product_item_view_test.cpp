#include "kit/products/product_item_view.h"

#include "support/customer.h"
#include "ui/views/window.h"

#include <gtest/gtest.h>

TEST(ProductItemView, showsOnePriceAndAtMostOneCornerMark)
{
    const struct {
        QByteArray product;
        QStringList shown;
    } cases[] = {
        { R"({"name":"茶","price":"9.90","show_velorasale":1})", { "茶", "¥ 9.90", "自营" } },
        { R"j({"name":"(null)","price":"9","range_price":{"minSalePrice":"10.00","maxSalePrice":"12.50"}})j",
            { "¥10 ~ ¥12.50" } },
        { R"({"price":"9","label_recommend":1,"discount_icon_title":"7 折","show_ebook_flag":1})", { "热荐", "¥ 9" } },
        { R"({"price":"9","discount_icon_title":"7 折","show_ebook_flag":1})", { "7 折", "¥ 9" } },
        { R"({"price":"9","show_ebook_flag":1,"ebook_vl_price":"3.00"})", { "电子书:￥3.00", "¥ 9" } },
        { R"({"price":"9","show_ebook_flag":1,"ebook_vl_price":"0.00"})", { "电子书:免费", "¥ 9" } },
        { R"({"price":"9","is_ebook":1,"show_ebook_flag":1,"ebook_vl_price":"3.00"})", { "￥ 3.00" } },
        { R"({"price":"9","is_ebook":1})", { "免费" } },
    };
    auto &tile = ui::window().add(make<ProductItemView>(QPointF(10, 100))); // One for all, as in a table.
    for (const auto &[product, shown] : cases) {
        tile.setInfo(productFrom(Value::fromJson(product)));
        EXPECT_EQ(ui::Customer::texts(), shown) << product.toStdString();
    }
}
