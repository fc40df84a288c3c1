/*
 * Lays out one product row and fills it with texts that the caller has already formatted.
 */
#include "features/product/details/rated_product_cell.h"

RatedProductCell::RatedProductCell()
{
    content().add(imgCover_).setBackground(Palette::pale);
    content().add(nameLabel_).setLines(2);
    content().add(priceLabel_);
    content().add(starsView_);
    content().add(reviewCountLabel_);
}

// Sets every part, even to empty text, so a reused row keeps nothing of its former product.
void RatedProductCell::bind(const Shown &product)
{
    imgCover_->setImageURL(product.imageUrl);
    nameLabel_->setText(product.name);
    priceLabel_->setText(product.price);
    starsView_->setImages(product.fullStars, product.hasHalfStar);
    reviewCountLabel_->setText(product.reviewCount);
}
