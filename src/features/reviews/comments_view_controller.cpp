/*
 * Shows a product's reviews in a table under a bar of filters, one page after another. The loader
 * calls getReviewList() for a page and the reply goes to dataDidLoad(); a first page handed over
 * by the opener takes the same way without a request. A change on the filter bar loads from the
 * first page again. While more pages are to come, the table has one row beyond the reviews, which
 * loads the next page when tapped, as does pulling past the end.
 */
#include "features/reviews/comments_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "features/reviews/buy_bar.h"
#include "features/reviews/my_review_detail_vc.h"
#include "features/reviews/see_big_image_segue.h"
#include "features/reviews/see_big_image_view_controller.h"
#include "features/reviews/single_comment_cell.h"
#include "kit/controls/segmented_control.h"
#include "kit/palette.h"
#include "kit/refreshing/load_more.h"
#include "services/product/product_page.h"
#include "ui/touch/gesture.h"
#include "ui/touch/keys.h"
#include "ui/views/label.h"

static constexpr double LoadMoreHeight = 87;

// In the order of ReviewFilter.
static QStringList filterNames()
{
    // showCounts() pairs these names with its counts by position, so both lists need the same
    // length and order.
    return { "全部", "好评", "中评", "差评" };
}

CommentsViewController::CommentsViewController(
    const ProductV2 &product, const VLProductReviewsInfo &firstPage, const Ref<ui::View> &buyBar)
    : productId_(product.productInfoNew->product_id)
    , buyBar_(buyBar)
    , filterBar_(make<VLSegmentedControl>(filterNames()))
    , noCommentLabel_(make<ui::Label>(QRectF(), "暂无评论", 14, Palette::mid))
{
    // dataDidLoad() reads the number of pages through pageInfo. A reply without it isn't kept, and
    // the screen then asks for the first page itself.
    if (!firstPage.hasError && firstPage.pageInfo)
        handedPage_ = firstPage;
}

CommentsViewController::~CommentsViewController() = default;

void CommentsViewController::viewDidLoad()
{
    setTitle("商品评论");
    ui::View &content = addContentAbove(buyBar_, *this);
    addFilterBar(content);
    addTable(content);

    noCommentLabel_->setFrame(content.bounds());
    noCommentLabel_->setResizing(ui::FlexibleHeight);
    noCommentLabel_->setAlignment(Qt::AlignCenter);
    // Hidden until dataDidLoad() knows whether there is anything to list.
    content.add(noCommentLabel_).setHidden(true);

    loader_.setUp(*tableView_,
        { .toast = LoaderOptions::Toast::Always,
            .didFail = { this, &CommentsViewController::listDidFail },
            .didChange = { this, &CommentsViewController::loadingDidChange } });
    // Taken out of the member, so the reply isn't held for as long as the screen lives.
    if (const auto handed = std::exchange(handedPage_, std::nullopt))
        loader_.showFirstPage([&] { dataDidLoad(*handed); });
    else
        loader_.load();
}

void CommentsViewController::addFilterBar(ui::View &content)
{
    filterBar_->setBackground(Palette::page);
    filterBar_->setTextFont(13);
    filterBar_->setSelectedTitleColor(Palette::red);
    content.add(filterBar_).on(ui::Changed, { this, [this] { loader_.load(); } });
}

void CommentsViewController::addTable(ui::View &content)
{
    tableView_->setFrame(content.bounds().adjusted(0, filterBar_->height(), 0, 0));
    tableView_->setResizing(ui::FlexibleHeight);
    tableView_->setFooterView(make<ui::View>());
    tableView_->setSeparatorColor(Palette::line);
    tableView_->setSeparatorInset(10);
    tableView_->setDataSource(this);
    tableView_->setDelegate(this);
    // A swipe to the left goes to the next filter, one to the right to the filter before.
    ui::addSwipe(*tableView_, ui::SwipeGesture::Left, { this, [this] { stepFilter(1); } });
    ui::addSwipe(*tableView_, ui::SwipeGesture::Right, { this, [this] { stepFilter(-1); } });
    ui::Keys::onTurn(*tableView_, { this, &CommentsViewController::stepFilter });
    content.add(tableView_);
}

void CommentsViewController::showCounts(const VLProductReviewsInfo &reply)
{
    hasCounts_ = true;
    // In the order of filterNames(). A count of "12" for the second gives "好评(12)".
    const QStringList counts { reply.total_score_count, reply.total_crazy_count, reply.total_indifferent_count,
        reply.total_detest_count };
    for (int index = 0; const QString &name : filterNames()) {
        filterBar_->setTitle(QString("%1(%2)").arg(name, counts[index]), index);
        ++index;
    }
    // Without a single review there is nothing to filter, so bar and table both go. dataDidLoad()
    // takes the hidden table as a sign to show the label instead.
    const bool hasReviews = integerOf(reply.total_score_count) != 0;
    filterBar_->setHidden(!hasReviews);
    tableView_->setHidden(!hasReviews);
}

void CommentsViewController::stepFilter(int step)
{
    // Swipes and keys do nothing while a page is on its way.
    if (loader_.isLoading())
        return;
    const int count = filterBar_->segmetCount();
    // Adding count keeps the sum from going below zero. With four filters, a step of -1 from 0
    // gives 3, and a step of 1 from 3 gives 0.
    filterBar_->setSelectedSegmentIndex((filterBar_->selectedSegmentIndex() + step + count) % count, ui::Animated::Yes);
}

void CommentsViewController::getReviewList(int page)
{
    // The values of ReviewFilter have to follow one another from All in the order of the segments:
    // segment 2 is All + 2.
    const auto filter = ReviewFilter(int(ReviewFilter::All) + filterBar_->selectedSegmentIndex());
    reviewService_.getReviewListByProductId(
        productId_, page, PageSize, filter, loader_.expect(this, &CommentsViewController::dataDidLoad));
    // A "no reviews" from the earlier filter must not stand while this one loads.
    noCommentLabel_->setHidden(true);
}

void CommentsViewController::dataDidLoad(const VLProductReviewsInfo &reply)
{
    // Counted once, from the first reply shown, so the titles stay the same when a filter is
    // chosen later.
    if (!hasCounts_)
        showCounts(reply);
    // A first page replaces the rows, as it may belong to another filter; later pages are added at
    // the end.
    if (loader_.isFirstPage())
        reviewsArray_.clear();
    reviewsArray_ += reply.reviewList;
    loader_.setPageCount(integerOf(reply.pageInfo->page_total));
    // Shows when the product has no reviews at all, which hides the table, and also when just the
    // chosen filter has none.
    noCommentLabel_->setHidden(!tableView_->isHidden() && !reviewsArray_.isEmpty());
    tableView_->reload();
    // Another filter starts at its top. A later page leaves the customer where they were reading.
    if (loader_.isFirstPage())
        tableView_->setContentOffset({}, ui::Animated::Yes);
}

// The rows of the earlier filter would pass for those of this one.
void CommentsViewController::listDidFail()
{
    if (loader_.hasContent())
        return;
    reviewsArray_.clear();
    tableView_->reload();
}

static void showStatus(LoadMoreCell &cell, const Loader &loader)
{
    if (loader.isLoading())
        cell.showLoadingStatus();
    else
        cell.showEndLoadingStatus();
}

void CommentsViewController::loadingDidChange()
{
    filterBar_->setSendActionWhenSelected(!loader_.isLoadingFirstPage()); // What is chosen is on its way.
    // The row after the last review is the one that loads more. If there is no such cell at the
    // moment, the cast gives null and nothing is done.
    if (auto *const cell = dynamic_cast<LoadMoreCell *>(tableView_->cellAt({ 0, int(reviewsArray_.size()) })))
        showStatus(*cell, loader_);
}

double CommentsViewController::heightForRow(ui::TableView &, ui::IndexPath path)
{
    // Past the last review value() gives null, which marks the row that loads more.
    const auto review = reviewsArray_.value(path.row);
    return review ? SingleCommentCell::cellHeightWithReviewItem(*review) : LoadMoreHeight;
}

Ref<ui::TableCell> CommentsViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const auto review = reviewsArray_.value(path.row);
    if (!review) {
        const auto cell = table.reuse<LoadMoreCell>("LoadMoreCell");
        showStatus(*cell, loader_);
        return cell;
    }

    const auto seeBigImages = [this](const ReviewPhotos::Tap &tap) {
        const ui::Image picture = tap.thumbnail.image();
        zoomInto(make<SeeBigImageViewController>(tap.bigImages, tap.index, picture), *this, tap.thumbnail, picture);
    };
    // The handler depends on the tap alone and not on the row, so it needn't be set again when the
    // cell is bound to another review.
    const auto cell = table.reuse<SingleCommentCell>("SingleCommentCell", [&](SingleCommentCell &fresh) {
        fresh.photos().onTap({ this, seeBigImages });
    });
    cell->bindReviewItem(*review);
    return cell;
}

void CommentsViewController::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    const auto review = reviewsArray_.value(path.row);
    if (!review) {
        // The row that loads more was tapped. A review without an id does nothing below, as there
        // is nothing to ask the detail page for.
        loader_.loadMore();
    } else if (!review->review_id.isEmpty()) {
        UserOperateLog::addUserOperate(LogPage::Reviews, LogEvent::OpenReview, { productId_ });
        push(make<VLMyReviewDetailVC>(review->review_id, ReviewWriter::Anybody));
    }
}

void CommentsViewController::willBeginDecelerating(ui::ScrollView &view)
{
    // True once the list is pulled past its end: with 1000 of content, a view 400 high has to
    // stand beyond 600.
    if (view.visibleContent().bottom() > view.contentSize().height())
        loader_.loadMore();
}
