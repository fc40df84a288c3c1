/*
 * Turns what has arrived for a product into the ordered list of rows on its page. planRows() works
 * from the content alone and keeps nothing between calls, so it can run again after each reply; a
 * part that hasn't arrived simply yields no row. Price, name, promotions and reviews come first,
 * then the rows for books or for other goods, then the shop and the recommendations. The flags
 * that decide this are read through `productInfoNew`, which must not be null.
 */
#include "features/product/rows/row_plan.h"

#include "features/product/buying/gift_pick_view.h"

#include <algorithm>

using Rows = QList<ProductRow>;
using enum RowKind;

ProductPageContent ProductPageContent::of(const ProductV2 &product)
{
    ProductPageContent content { product };
    // An e-book without this flag gets neither list, even if the reply holds them.
    if (flagOf(content.info().is_pub_product)) {
        content.alsoBought = productsFrom(product.dictOriginalData.at("also_buys.products"));
        content.sameKindBooks = productsFrom(productDetail(product, "same_cate_product"));
    }
    return content;
}

bool isEBook(const ProductV2 &product)
{
    return flagOf(product.productInfoNew->is_ebook);
}

bool isAnyBook(const ProductV2 &product)
{
    return flagOf(product.productInfoNew->is_pub_product) || isEBook(product);
}

Value productDetail(const ProductV2 &product, const QString &path)
{
    return product.dictOriginalData["product_info_new"].at(path);
}

static bool hasMerchant(const ProductV2 &product)
{
    return !product.shopInfo->shop_id.isEmpty();
}

static Rows promotionRows(const ProductV2 &product)
{
    const ProductInfoNewV2 &info = *product.productInfoNew;
    Rows rows;
    if (!info.shopPromo->promotion_id.isEmpty())
        rows.append({ ShopPromotion });
    // The type alone isn't enough, as the countdown reads its end time from "outlets".
    if ((info.product_type == "88" || info.product_type == "89") && productDetail(product, "outlets"))
        rows.append({ Sorvane });

    const auto bringsGifts
        = [](const auto &each) { return integerOf(each->promotion_type) == GiftPromotion::FixedGifts; };
    // Only the first promotion with fixed gifts is considered, and it needs at least one gift in
    // stock. The loop below passes over that kind altogether, so such a promotion doesn't turn up
    // a second time as an ordinary row.
    const auto gifts = std::ranges::find_if(info.promo_models, bringsGifts);
    if (gifts != info.promo_models.end()
        && std::ranges::any_of((*gifts)->gift_list, [](const auto &gift) { return isInStock(*gift); }))
        rows.append({ .kind = Gifts, .promotion = *gifts });
    for (const auto &promotion : info.promo_models) {
        if (!bringsGifts(promotion))
            rows.append({ .kind = Promotion, .promotion = promotion });
    }
    return rows;
}

static Rows bookRows(const ProductV2 &product)
{
    Rows rows;
    if (!productDetail(product, "bang_rank.catPath").text().isEmpty())
        rows.append({ Rank });
    // An e-book isn't delivered, so it gets neither the delivery row nor the fare.
    if (flagOf(product.productInfoNew->is_show_arrive) && !isEBook(product))
        rows += Rows { { Express }, { Separator } };
    if (hasMerchant(product) && !isEBook(product))
        rows += Rows { { Fare, "运费查询" }, { Separator } };
    rows.append({ TextPage, "出版信息" });

    const ProductDesc &about = *product.productDesc;
    // The order here is the order on the page. The texts are held by reference, since they are
    // only tested for being empty; the title goes along to the screen that the row opens.
    const std::pair<ProductRow, const QString &> sections[] = {
        { { TextPage, "编辑推荐" }, about.abstract },
        { { TextPage, "内容推荐" }, about.content },
        { { TextPage, "作者简介" }, about.authorintro },
        { { TextPage, "目录" }, about.catalog },
        { { WebPage, "媒体评论" }, about.mediafeeback },
        { { WebPage, "试读章节" }, about.extract },
        { { WebPage, "书摘插画" }, about.beautiful_image },
    };
    for (const auto &[row, text] : sections) {
        if (!text.isEmpty())
            rows.append(row);
    }
    if (!product.productInfoNew->publishInfo->authorList.isEmpty())
        rows.append({ AuthorWorks, "查看作者更多作品" });
    return rows;
}

static Rows goodsRows(const ProductV2 &product)
{
    Rows rows;
    if (integerOf(product.productInfoNew->stockInfo->stock_status) != 0 && !product.productAttr->product.isEmpty())
        rows.append({ ColorAndSize });
    if (flagOf(product.productInfoNew->is_show_arrive))
        rows.append({ Express });
    if (hasMerchant(product))
        rows.append({ Fare, "运费查询" });
    return rows;
}

static Rows shopRows(const ProductPageContent &content)
{
    // The shop's row needs no merchant id, but its ratings need both that and a reply that brought
    // them.
    if (!content.product.shopInfo || isEBook(content.product))
        return {};
    Rows rows { { Separator }, { Shop } };
    if (hasMerchant(content.product) && content.shopDSR)
        rows.append({ DSR });
    return rows;
}

static Rows recommendationRows(const ProductPageContent &content)
{
    const bool isPublication = flagOf(content.info().is_pub_product);
    Rows rows;
    if (!content.alsoBought.isEmpty())
        rows += Rows { { AlsoBuy }, { Separator } };
    // The page files the ads of an e-book under `hotBooks` as well. This check keeps them off the
    // page of one that isn't also a publication.
    if (isPublication && !content.hotBooks.isEmpty())
        rows += Rows { { BookHotSale }, { Separator } };
    if (!content.sameKindBooks.isEmpty())
        rows.append({ SameKindBooks });
    return rows;
}

Rows planRows(const ProductPageContent &content)
{
    const ProductV2 &product = content.product;
    const bool isBook = isAnyBook(product);
    // Goods with a merchant, but without promotions, variants, delivery, ratings or
    // recommendations, come out as PriceAndQuantity, Name, Judgement, Separator, Fare, Separator,
    // Shop, WebPage, Separator.
    Rows rows { { PriceAndQuantity }, { isBook ? Book : Name } };
    rows += promotionRows(product);
    rows += Rows { { Judgement }, { Separator } };
    rows += isBook ? bookRows(product) : goodsRows(product);
    rows += shopRows(content);
    if (!isBook)
        rows.append({ WebPage, PictureDetailsTitle });
    rows.append({ Separator });
    return rows + recommendationRows(content);
}
