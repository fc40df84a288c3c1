/*
 * Declares the table cell for one review, along with a height that can be asked for before a cell
 * exists. A row's height and its binding have to come from the same review. The zeros in the
 * frames below are mostly places that binding fills in.
 */
#pragma once

#include "features/reviews/review_parts.h"
#include "kit/controls/star_views.h"
#include "kit/palette.h"
#include "ui/tables/table_cell.h"
#include "ui/views/image_view.h"
#include "ui/views/label.h"

struct VLProductReviewItem;

// One review in the list: title, writer, stars, text, photos and date.
class SingleCommentCell : public ui::TableCell {
public:
    static double cellHeightWithReviewItem(const VLProductReviewItem &review);

    SingleCommentCell();
    void bindReviewItem(const VLProductReviewItem &review);
    // Lets the owner of the cell set what a tap does. Binding another review leaves that action in
    // place.
    ReviewPhotos &photos() const { return *photos_; }

private:
    // The top is passed in because it depends on whether a title is shown.
    void bindWriter(const VLProductReviewItem &review, double top);

    const Ref<ui::Label> titleLabel_ = make<ui::Label>(QRectF(10, 10, 280, 18), "", ui::bold(14), Palette::ink);
    const Ref<ui::ImageView> buyerAvatarImageView_ = make<ui::ImageView>(QRectF(10, 0, 22, 22));
    const Ref<VLStarView> starView_
        = make<VLStarView>(QRectF(39, 0, 0, 0), StarImages { "shangjia_star_on", "shangjia_star_off" }, 0, -1);
    const Ref<ui::Label> buyerNameLabel_ = make<ui::Label>(QRectF(116, 0, 0, 0), "", 12, Palette::dark);
    const Ref<ui::ImageView> buyerLevelImageView_ = make<ui::ImageView>();
    const Ref<ui::Label> reviewBodyLabel_ = make<ui::Label>(QRectF(), "", 14, Palette::ink);
    // With a gap of 5, three photos take 3 * 50 + 2 * 5 = 160.
    const Ref<ReviewPhotos> photos_ = make<ReviewPhotos>(5);
    const Ref<ui::Label> reviewDateLabel_ = make<ui::Label>(QRectF(10, 0, 200, 15), "", 12, Palette::mid);
};
