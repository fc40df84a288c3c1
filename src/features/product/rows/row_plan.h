#pragma once

#include "services/product/product_service.h"
#include "services/product/review_records.h"

#include <optional>

// All that has arrived for a product's page. Only the product is there from the start.
struct ProductPageContent {
    ProductV2 product;
    std::optional<VLProductReviewsInfo> reviews = {};
    std::optional<ShopDSR> shopDSR = {};
    QList<qint64> shopServices = {};
    Records<CommonProduct> alsoBought = {};
    Records<CommonProduct> hotBooks = {};
    Records<CommonProduct> sameKindBooks = {};

    static ProductPageContent of(const ProductV2 &product); // With the lists that a book's reply brings along.

    const ProductInfoNewV2 &info() const { return *product.productInfoNew; }
};

bool isEBook(const ProductV2 &product);
bool isAnyBook(const ProductV2 &product); // On paper, or an e-book.
Value productDetail(const ProductV2 &product, const QString &path); // Below "product_info_new", as it was sent.

enum class RowKind {
    Separator,
    PriceAndQuantity,
    Name,
    Book,
    ShopPromotion,
    Sorvane,
    Gifts,
    Promotion,
    Judgement,
    Rank,
    ColorAndSize,
    Express,
    Fare,
    TextPage,
    WebPage,
    AuthorWorks,
    Shop,
    DSR,
    AlsoBuy,
    BookHotSale,
    SameKindBooks,
};

struct ProductRow {
    RowKind kind;
    QString title = {}; // Of a row that has nothing but that.
    Shared<PromoModelV2> promotion = {};

    bool operator==(const ProductRow &) const = default;
};

inline constexpr auto PictureDetailsTitle = "图文详情";

QList<ProductRow> planRows(const ProductPageContent &content);
