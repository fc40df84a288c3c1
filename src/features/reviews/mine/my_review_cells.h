#pragma once

#include "core/images/image_view.h"
#include "kit/controls/star_views.h"
#include "kit/palette.h"
#include "services/product/review_records.h"
#include "ui/controls/button.h"
#include "ui/tables/table_cell.h"
#include "ui/views/label.h"

// Something bought: with the stars that the customer has given it, or with the button that writes its review.
class VLMyReviewCells : public ui::TableCell {
public:
    static constexpr double Height = 110;

    VLMyReviewCells();

    void setViewWith(const VLMyReviewItem &item, Action<> write);

private:
    Action<> write_;
    const Ref<VLImageView> proImageView_ = make<VLImageView>(QRectF(10, 10, 90, 90));
    const Ref<ui::Label> productNameLbl_ = make<ui::Label>(QRectF(110, 11, 180, 54), "", 14, Palette::ink);
    const Ref<VLStarView> starView_
        = make<VLStarView>(QRectF(110, 85, 0, 0), StarImages { "star_myreview", "star-hui_myreview" }, 0, 2);
    const Ref<ui::Label> pointLbl_
        = make<ui::Label>(QRectF(starView_->frame().right() + 10, 85, 110, 15), "", 12, Palette::mid);
    const Ref<ui::Label> reviewTextLbl_ = make<ui::Label>(QRectF(110, 69, 50, 26), "待评论", 14, Palette::ink);
    const Ref<ui::Button> writeBtn_;
};

// The customer's level as a reviewer, and the way to the next. Null for one who has none.
Ref<ui::View> reviewerLevelHeader(const VLMyReviewsInfo &reviews);
