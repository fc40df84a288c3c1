/*
 * Lays out one review in a table cell. placesOf works out the places from the review alone, and
 * both the row height and the binding use it, so the two agree. The constructor adds the views
 * once; bindReviewItem then fills and moves them for each review, and so has to set whatever
 * differs between reviews.
 */
#include "features/reviews/single_comment_cell.h"

#include "core/images/web_image_engine.h"
#include "core/support/views.h"
#include "services/product/review_records.h"

namespace {

// The places that depend on the review. What stays fixed is given where the labels and images are
// made.
struct Places {
    bool hasTitle;
    double writerTop;
    QRectF body;
    QPointF photos;
    double dateTop;
    double height;
};

Places placesOf(const VLProductReviewItem &review)
{
    constexpr double BodyWidth = 280;
    const bool hasTitle = showsReviewTitle(review.title, review.is_b2c);
    // The title takes 10 to 28, so the writer's line starts at 34 below it, or moves up to 10
    // without it.
    const double top = hasTitle ? 34 : 10;
    const QRectF body(10, top + 27, BodyWidth, std::ceil(VLFunction::getHeightForString(review.body, 14, BodyWidth)));
    const double below = body.bottom() + 5;
    const bool hasPhotos = !review.reviewImages.isEmpty();
    // Without a title, a text 40 high runs from 37 to 77, and below is 82. The date then lies at
    // 82 in a cell 107 high; with photos it lies at 137 in a cell 157 high.
    return { .hasTitle = hasTitle,
        .writerTop = top,
        .body = body,
        .photos = { body.left(), below },
        .dateTop = below + (hasPhotos ? ReviewPhotos::Side + 5 : 0),
        .height = below + 25 + (hasPhotos ? ReviewPhotos::Side : 0) };
}

}

double SingleCommentCell::cellHeightWithReviewItem(const VLProductReviewItem &review)
{
    return placesOf(review).height;
}

SingleCommentCell::SingleCommentCell()
{
    setAccessory(make<ui::ImageView>(QRectF(), "cart_arrow"));
    content().add(titleLabel_);
    content().add(buyerAvatarImageView_).setClips(true);
    // Half the width makes the clipped avatar a circle.
    buyerAvatarImageView_->setRadius(buyerAvatarImageView_->width() / 2);
    buyerAvatarImageView_->setBorder(0.5, { 255, 127, 0 });
    content().add(starView_);
    content().add(buyerNameLabel_);
    content().add(buyerLevelImageView_);
    content().add(reviewBodyLabel_).setLines(0);
    content().add(photos_);
    content().add(reviewDateLabel_);
}

void SingleCommentCell::bindReviewItem(const VLProductReviewItem &review)
{
    const Places places = placesOf(review);
    titleLabel_->setText(review.title);
    titleLabel_->setHidden(!places.hasTitle);
    bindWriter(review, places.writerTop);
    reviewBodyLabel_->setText(review.body);
    reviewBodyLabel_->setFrame(places.body);
    photos_->setPhotos(review.reviewImages);
    // Comes after setPhotos, which gives the row the width that is read here.
    photos_->setFrame({ places.photos, photos_->size() });
    reviewDateLabel_->setText(shownReviewDate(review.creation_date));
    reviewDateLabel_->setY(places.dateTop);
}

void SingleCommentCell::bindWriter(const VLProductReviewItem &review, double top)
{
    setImageWithUrl(*buyerAvatarImageView_, review.cust_img, { .placeholder = "comment_avatar" });
    buyerAvatarImageView_->setY(top);
    starView_->setStarPoint(starsForScore(review.score));
    starView_->setY(top + 4);
    buyerNameLabel_->setText(shownReviewerName(review.cust_name));
    // The name needs its final width first, since the level's image is placed 5 to the right of
    // its end.
    buyerNameLabel_->sizeToFit();
    buyerNameLabel_->setY(top + 4);

    const ui::Image level(review.cust_level_simple);
    buyerLevelImageView_->setImage(level);
    buyerLevelImageView_->setFrame({ QPointF(buyerNameLabel_->frame().right() + 5, top + 6), level.size() });
}
