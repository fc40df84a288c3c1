#pragma once

#include "services/product/review_service.h"
#include "shell/loading/loader.h"
#include "ui/scrolling/scroll_view.h"

// One review in full: the product, the text, the points that it has earned, and its photos.
class VLMyReviewDetailVC : public ui::ViewController {
public:
    explicit VLMyReviewDetailVC(const QString &reviewId, ReviewWriter writer = ReviewWriter::Me);

private:
    void viewDidLoad() override;
    void getReviewDetail();
    void dataDidLoad(const VLReviewDetail &review);
    void stackBlocks();

    const QString reviewId_;
    const ReviewWriter writer_;
    VLReviewService service_;
    Loader loader_ { this, &VLMyReviewDetailVC::getReviewDetail };
    const Ref<ui::ScrollView> page_ = make<ui::ScrollView>();
    QList<Ref<ui::View>> blocks_; // From top to bottom.
};
