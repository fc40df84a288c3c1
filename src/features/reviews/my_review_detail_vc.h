#pragma once

#include "services/product/review_service.h"
#include "shell/loading/loader.h"
#include "shell/loading/sending.h"
#include "ui/scrolling/scroll_view.h"

class ReviewReplyBar;

// One review in full: the product, the text, the points that it has earned, and its photos.
class VLMyReviewDetailVC : public ui::ViewController, public ui::ScrollDelegate {
public:
    explicit VLMyReviewDetailVC(const QString &reviewId, ReviewWriter writer = ReviewWriter::Me);
    ~VLMyReviewDetailVC() override;

    // The screen has no control for these.
    void listReplies() { listsReplies_ = true; } // Below the review, page by page. Before it loads.
    void addFeedBack(); // Lets the customer write a reply, after a login if need be.
    void addVote(); // Says that the review has helped, likewise.

private:
    void viewDidLoad() override;
    void viewWillDisappear() override { view().endEditing(); }
    void willBeginDragging(ui::ScrollView &) override { view().endEditing(); }

    void getReviewDetail(int page);
    void dataDidLoad(const VLReviewDetail &review);
    void showReview(const VLReviewDetail &review);
    void stackBlocks();

    void enterInputView();
    void sendReply(const QString &text);
    void didReply();
    void vote();

    const QString reviewId_;
    const ReviewWriter writer_;
    bool listsReplies_ = false;
    VLReviewService service_;
    Loader loader_ { this, &VLMyReviewDetailVC::getReviewDetail };
    Sending replying_ { this, { .doubt = "回应可能已经发表，请先查看最新的回应。" } };
    Sending voting_ { this };

    const Ref<ui::ScrollView> page_ = make<ui::ScrollView>();
    QList<Ref<ui::View>> blocks_; // From top to bottom.
    Ref<ReviewReplyBar> replyBar_; // Null until it is wanted.
};
