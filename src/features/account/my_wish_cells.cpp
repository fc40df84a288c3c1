/*
 * Builds the two kinds of row in the favourites and fills them. The constructors add the subviews
 * once; bindCommonProduct() then sets picture, e-book mark, name, price and stock anew, so a
 * reused cell shows nothing of its former product.
 */
#include "features/account/my_wish_cells.h"

#include "kit/products/price_text.h"

static QString stockText(qint64 stock)
{
    // Exactly 0 is sold out and exactly 2 is sold by region; any other number, 1 and 3 included,
    // reads as in stock.
    constexpr int InSomeRegions = 2;
    return stock == 0 ? "暂时缺货" : stock == InSomeRegions ? "区域购买" : "现在有货";
}

MyWishTableCell::MyWishTableCell()
{
    setBackground(Palette::page);
    content().add(productImage_);
    content().add(ebookLabel_);
    content().add(nameLabel_).setLines(2);
    nameLabel_->setResizing(ui::FlexibleWidth); // The delete control takes some of the row.
    content().add(priceLabel_);
    content().add(stateLabel_);
}

void MyWishTableCell::bindCommonProduct(const CommonProduct &product)
{
    const qint64 stock = integerOf(product.stock_quantity);
    productImage_->setImageURL(product.img_url);
    ebookLabel_->setHidden(!flagOf(product.is_ebook));
    nameLabel_->setText(product.name);
    priceLabel_->setText(priceText(product.price, product.rangePrice));
    stateLabel_->setText(stockText(stock));
    // Red is for a stock of 0 alone; sale by region is orange like ordinary stock.
    stateLabel_->setTextColor(stock == 0 ? Palette::red : Palette::orange);
}

MyWishMoreCell::MyWishMoreCell()
{
    setBackground(Palette::page);
    content().add(label_).setAlignment(Qt::AlignCenter);
    content().add(indicator_).setPosition({ 100, 45 });
}

void MyWishMoreCell::setLoading(bool isLoading)
{
    label_->setText(isLoading ? "正在加载" : "加载更多");
    isLoading ? indicator_->start() : indicator_->stop();
}
