/*
 * Shows one review as a column of blocks with the replies beneath, and sends replies and votes.
 * The loader calls getReviewDetail(); in dataDidLoad() the first page builds the fixed blocks
 * through showReview(), and further pages add replies to the same list. stackBlocks() then places
 * all the blocks by their heights, and it runs again when the points panel folds or opens.
 * Replying and voting both pass through a login check first.
 */
#include "features/reviews/my_review_detail_vc.h"

#include "base/notices.h"
#include "core/images/url_image_view.h"
#include "core/support/views.h"
#include "features/reviews/review_parts.h"
#include "features/reviews/review_replies.h"
#include "features/reviews/see_big_image_view_controller.h"
#include "kit/controls/color_button.h"
#include "kit/controls/star_views.h"
#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "shell/app_notices.h"
#include "shell/links/router.h"
#include "shell/login_presenter.h"
#include "ui/views/label.h"

#include <QtMath>

namespace {

// The frames below are fixed numbers that fit this width.
constexpr double Width = 320;
constexpr int RepliesPerPage = 10;
constexpr QColor Ground { 235, 240, 248 };

double addDivider(ui::View &block, double y) // Gives its lower edge.
{
    return block.add(make<ui::ImageView>(QRectF(10, y, 300, 1), "non_close_line")).frame().bottom();
}

Ref<ui::View> productHeader(const VLReviewDetail &review)
{
    const auto header = buttonWithColor(Palette::white, Palette::pressed);
    header->setSize({ Width, 95 });
    header->add(VLURLImageView::imageWithFrame({ 15, 10, 75, 75 }, review.image_url));
    header->add(make<ui::Label>(QRectF(100, 10, 190, 75), review.name, 14, Palette::ink)).setLines(3);
    header->add(make<ui::ImageView>(QRectF(298, 41, 7, 13), "cart_arrow"));
    header->add(make<ui::ImageView>(QRectF(0, 94, Width, 1), "close_line"));

    // Copies the id, as the review it comes from may be gone by the time of the tap.
    const auto showProduct = [id = review.product_id] {
        if (!id.isEmpty())
            VLUIUtils::actionForLinkURL("product://pid=" + id, {}, LogPage::ReviewDetail);
    };
    // A plain pointer: a Ref held by the header's own handler would keep the header alive.
    header->on(ui::Tapped, { header.get(), showProduct });
    return header;
}

Ref<ui::View> reviewBody(const VLReviewDetail &review)
{
    const auto block = make<ui::View>();
    // The height stays 0 without a title, and the stars then start at 15. One line of title puts
    // them at 35, two lines at 55.
    QRectF title(15, 10, 290, 0);
    if (showsReviewTitle(review.title, flagOf(review.is_b2c))) {
        // A title wider than 290 on one line gets the height of two.
        title.setHeight(graphics::textSize(review.title, 14).width() > title.width() ? 40 : 20);
        block->add(make<ui::Label>(title, review.title, 14, Palette::ink)).setLines(2);
    }

    const QRectF stars(20, title.bottom() + 5, 150, 15);
    block->add(
        make<VLStarView>(stars, StarImages { "star_myreview", "star-hui_myreview" }, starsForScore(review.score)));

    QRectF body(20, stars.bottom() + 10, 280, 0);
    // Rounded up, so that a height such as 43.2 doesn't cut into the last line.
    body.setHeight(std::ceil(VLFunction::getHeightForString(review.body, 12, body.width())));
    block->add(make<ui::Label>(body, review.body, 12, Palette::dark)).setLines(0);

    const QRectF date(230, body.bottom() + 5, 71, 15);
    addLabel(*block, date, shownReviewDate(review.creation_date), 12, Palette::mid, Qt::AlignRight);
    // The divider closes the block, so its lower edge is the block's height.
    block->setSize({ Width, addDivider(*block, date.bottom() + 10) });
    return block;
}

// The points that a review has earned. A tap folds out what they were for.
class PointsPanel : public ui::View {
public:
    PointsPanel(const VLReviewDetail &review, Action<> didFold)
        : didFold_(std::move(didFold))
    {
        const QRectF line(20, 7, 280, 20);
        add(make<ui::Label>(line, "已获积分： " + review.total_points, 12, Palette::dark));
        add(arrow_);
        ui::Button &button = add(make<ui::Button>(line));
        // With no points there is nothing to fold out.
        button.setEnabled(review.total_points != "0");
        button.on(ui::Tapped, { this, &PointsPanel::openPoint });
        // The line ends at 27 and the divider lies from 34 to 35, so the folded panel is 35 high.
        foldedHeight_ = addDivider(*this, line.bottom() + 7);

        // Two entries of 20 each start at 43 and end at 83, which makes the open panel 93 high.
        double y = foldedHeight_ + 8;
        for (const auto &[name, points] : review.point_items.entries()) {
            const QString text = QString("%1： %2").arg(QString::fromUtf8(name), points.text());
            y += add(make<ui::Label>(QRectF(20, y, 280, 20), text, 12, Palette::mid)).height();
        }
        openHeight_ = y + 10;
        // The entries are in place from the start, below the folded edge. Without clipping they
        // would show over the blocks beneath.
        setClips(true);
        setSize({ Width, foldedHeight_ });
    }

private:
    void openPoint()
    {
        // The height itself tells the state, so nothing else may resize the panel.
        const bool opens = height() == foldedHeight_;
        ui::animate(0.25, [&] {
            setHeight(opens ? openHeight_ : foldedHeight_);
            arrow_->setTransform({ .turn = opens ? qDegreesToRadians(179.0) : 0 });
            // Comes after setHeight(), since the blocks beneath are placed by the new height, and
            // inside the animation, so that they move along with the panel.
            didFold_();
        });
    }

    const Action<> didFold_;
    const Ref<ui::ImageView> arrow_ = make<ui::ImageView>(QRectF(290, 14, 13, 7), "arrow_bttom");
    double foldedHeight_ = 0;
    double openHeight_ = 0;
};

Ref<ui::View> photoBand(const VLReviewDetail &review, Action<const ReviewPhotos::Tap &> tapped)
{
    const auto band = make<ui::View>(QRectF(0, 0, Width, 70));
    ui::ScrollView &row = band->add(make<ui::ScrollView>(QRectF(15, 10, 290, ReviewPhotos::Side)));
    ReviewPhotos &photos = row.add(make<ReviewPhotos>(10));
    photos.setPhotos(review.experience_ids);
    photos.onTap(std::move(tapped));
    row.setIndicators(false);
    // Read after setPhotos(), when the photos are in. The row scrolls sideways if they take more
    // than its 290.
    row.setContentSize(photos.size());
    return band;
}

}

VLMyReviewDetailVC::VLMyReviewDetailVC(const QString &reviewId, ReviewWriter writer)
    : reviewId_(reviewId)
    , writer_(writer)
{
    setHidesTabBarWhenViewWillAppear(*this);
}

VLMyReviewDetailVC::~VLMyReviewDetailVC() = default;

void VLMyReviewDetailVC::viewDidLoad()
{
    setTitle("评论详情");
    page_->setFrame(view().bounds());
    page_->setResizing(ui::FlexibleHeight);
    page_->setBackground(Ground);
    page_->setAlwaysBounces(Qt::Vertical);
    page_->setDelegate(this);
    view().add(page_);
    loader_.setUp({ .failure = FailureCover::line(), .toast = LoaderOptions::Toast::Always, .toastSeconds = 2.5 });
    loader_.loadMoreAtEndOf(*page_);
    loader_.load();
    // The page is loaded again when it is next seen, and not while another screen covers it.
    observe(AppNotice::answerWasLost, { this, [this] { loader_.loadWhenSeen(); } });
}

void VLMyReviewDetailVC::getReviewDetail(int page)
{
    service_.getReviewDetailWithReviewId(
        reviewId_, page, RepliesPerPage, writer_, loader_.expect(this, &VLMyReviewDetailVC::dataDidLoad));
}

void VLMyReviewDetailVC::dataDidLoad(const VLReviewDetail &review)
{
    // Turned down before anything is removed, so blocks already on the page stay.
    if (loader_.isFirstPage() && !review.dictOriginalData["review"])
        return loader_.reject(review);
    // Replaces the whole list of blocks, so it has to run before the replies are added.
    if (loader_.isFirstPage())
        showReview(review);
    if (listsReplies_) {
        for (const auto &reply : review.subreviews)
            blocks_.append(&page_->add(make<VLMyReviewDetailFeedbackCell>(*reply)));
        // Counts the replies on the page itself. With a total of 25 and pages of 10, the third
        // page brings it to 25 and ends the loading. An empty page ends it as well, even if the
        // total promises more.
        const auto shown = VLFunction::findAllSpecifyViewByClass<VLMyReviewDetailFeedbackCell>(*page_);
        loader_.setAllLoaded(review.subreviews.isEmpty() || shown.size() >= integerOf(review.total));
    }
    // New blocks have no place in the column until this has run.
    stackBlocks();
}

void VLMyReviewDetailVC::showReview(const VLReviewDetail &review)
{
    // On a reload the old blocks, replies included, have to leave the page, or they would lie
    // under the new ones.
    for (const Ref<ui::View> &block : blocks_)
        block->removeFromSuperview();
    const auto seeBigImages = [this](const ReviewPhotos::Tap &tap) {
        present(make<SeeBigImageViewController>(tap.bigImages, tap.index, tap.thumbnail.image()));
    };
    // The order here is the order on the page from top to bottom, and replies are appended after
    // it.
    blocks_ = { productHeader(review), reviewBody(review),
        make<PointsPanel>(review, Action<>(this, &VLMyReviewDetailVC::stackBlocks)),
        photoBand(review, { this, seeBigImages }) };
    for (const Ref<ui::View> &block : blocks_)
        page_->add(block);
}

void VLMyReviewDetailVC::stackBlocks()
{
    // Starts from the top each time: a header 95 high puts the body at 95, and so on down. The sum
    // becomes the height that can be scrolled.
    double y = 0;
    for (const Ref<ui::View> &block : blocks_) {
        block->setY(y);
        y += block->height();
    }
    page_->setContentSize({ Width, y });
}

void VLMyReviewDetailVC::addFeedBack()
{
    VLUIUtils::whenLoggedIn({ this, &VLMyReviewDetailVC::enterInputView });
}

void VLMyReviewDetailVC::enterInputView()
{
    // Made at the first reply and then kept, so a text that wasn't sent is still there the next
    // time.
    if (!replyBar_)
        replyBar_ = make<ReviewReplyBar>(view(), Action<const QString &>(this, &VLMyReviewDetailVC::sendReply));
    view().add(replyBar_).enterInputView();
}

void VLMyReviewDetailVC::sendReply(const QString &text)
{
    replying_.send(Things("reply", { reviewId_ + ' ' + text }), { this, &VLMyReviewDetailVC::didReply },
        &VLReviewService::add_review_feedback_actionByReviewID, reviewId_, text);
}

void VLMyReviewDetailVC::didReply()
{
    VLToast::showToast("回应成功");
    // Cleared on success alone, so a failed reply needn't be typed again. The bar exists by now,
    // as sendReply() is called from it.
    replyBar_->clearText();
}

void VLMyReviewDetailVC::addVote()
{
    VLUIUtils::whenLoggedIn({ this, &VLMyReviewDetailVC::vote });
}

void VLMyReviewDetailVC::vote()
{
    const auto didVote = [](const VLModel &) { VLToast::showToast("赞成功"); };
    // A reply without data, or one that asks for a login, shows its own message. Any other refusal
    // with a message is taken to mean that the customer has voted before, and one without a
    // message shows nothing.
    const auto refused = [](const VLModel &reply) {
        if (!reply.dictOriginalData || reply.errorCode == ErrorCode::LoginNeeded)
            VLToast::showToast(reply.getErrorMsg()); // No vote has been judged.
        else if (!reply.errorMsg.isEmpty())
            VLToast::showToast("已经赞过");
    };
    // Set before sending, so that the refusal has its handler. Both handlers capture nothing of
    // this screen and so need no owner.
    voting_.setUp(
        { .waiting = Waiting::none(), .isHarmlessTwice = true, .refused = Action<const VLModel &>::unowned(refused) });
    voting_.send(Action<const VLModel &>::unowned(didVote), &VLReviewService::add_voteByReviewID, reviewId_);
}
