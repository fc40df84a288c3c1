/*
 * Builds the row's views once and refills them all from the product at an update, so that a reused
 * cell keeps nothing of the one before.
 */
#include "kit/products/search_result_product_cell.h"

#include "kit/products/price_text.h"
#include "kit/view_parts.h"

SearchResultProductCell::SearchResultProductCell()
{
    content().add(cover_);
    // Goes in after the cover, since it lies within the cover's frame.
    content().add(ebookBadge_);
    content().add(titleLabel_).setLines(2);
    content().add(priceLabel_);
    content().add(stars_);
    content().add(reviewCountLabel_);
    UIFactory::addLine(content(), Height);
}

void SearchResultProductCell::updateProduct(const CommonProduct &product)
{
    cover_->setImageURL(product.img_url);
    ebookBadge_->setHidden(integerOf(product.is_ebook) != 1);
    titleLabel_->setText(product.name);
    priceLabel_->setText(priceText(product.price, product.rangePrice));
    // The stars' size isn't known before setImages() returns it, so their frame is set here and
    // not in the header.
    const QSizeF starsSize
        = stars_->setImages(integerOf(product.stars->full_star), flagOf(product.stars->has_half_star));
    stars_->setFrame({ QPointF(115, 75), starsSize });
    reviewCountLabel_->setText(QString(" (%1)").arg(product.total_review_count));
}
