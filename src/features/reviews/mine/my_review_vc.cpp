/*
 * Lists what the customer has bought, page by page, and leads to the review or to writing one. The
 * loader calls requestData(), and DataDidLoad() joins the pages, tells the loader how many there
 * are and then calls showRows(), whose footer depends on that number. Once a review is posted,
 * updateData() empties the list and leaves the loading until the screen is seen again.
 */
#include "features/reviews/mine/my_review_vc.h"

#include "core/logs/user_operate_log.h"
#include "features/reviews/mine/my_review_cells.h"
#include "features/reviews/my_review_detail_vc.h"
#include "features/reviews/writing/my_review_edit_vc.h"
#include "kit/overlays/empty_view.h"
#include "kit/tables/plain_table.h"
#include "shell/links/router.h"

VLMyReviewVC::VLMyReviewVC()
{
    setTitle("我的评论");
}

void VLMyReviewVC::viewDidLoad()
{
    fillWithTable(*this, table_, this);
    table_->setBackground(Palette::page);
    table_->setSeparatorColor(Palette::clear);
    table_->setDelegate(this);
    loader_.setUp({ .failure = FailureCover::line(),
        .toast = LoaderOptions::Toast::Always,
        .login = LoaderOptions::Login::Needed,
        .didChange = { this, [this] { loadMoreView_->setWaiting(loader_.isLoading()); } } });
    loader_.load();
}

void VLMyReviewVC::requestData(int page)
{
    constexpr int PageSize = 10;
    myReviewService_.getMyReviewsForPage(page, PageSize, loader_.expect(this, &VLMyReviewVC::DataDidLoad));
}

void VLMyReviewVC::DataDidLoad(const VLMyReviewsInfo &reviews)
{
    reviewList_ = loader_.isFirstPage() ? reviews.reviewList : reviewList_ + reviews.reviewList;
    // An empty page counts as no pages, so the loader stops there whatever total was named, and
    // pageInfo isn't read.
    loader_.setPageCount(reviews.reviewList.isEmpty() ? 0 : integerOf(reviews.pageInfo->page_total));
    // An empty list gets no level header; the empty view is shown on the table instead.
    showRows(reviewList_.isEmpty() ? nullptr : reviewerLevelHeader(reviews));
    if (reviewList_.isEmpty())
        VLEmptyView::showFromView(*table_, "wdpl_icon", "只有在Velora成功购物的用户才可以发表评论");
}

void VLMyReviewVC::showRows(const Ref<ui::View> &header)
{
    table_->setHeaderView(header);
    // Asks the loader, so setPageCount() must have been called before.
    table_->setFooterView(loader_.hasMore() ? loadMoreView_ : nullptr);
    table_->reload();
}

void VLMyReviewVC::willBeginDecelerating(ui::ScrollView &)
{
    // With 1100 of content in a table 400 high, an offset above 700 means that the list was pulled
    // past its end.
    if (table_->contentOffset().y() > table_->contentSize().height() - table_->height())
        loader_.loadMore();
}

double VLMyReviewVC::heightForRow(ui::TableView &, ui::IndexPath)
{
    return VLMyReviewCells::Height;
}

Ref<ui::TableCell> VLMyReviewVC::cellForRow(ui::TableView &, ui::IndexPath path)
{
    const auto item = elementAt(reviewList_, path.row);
    const auto cell = table_->reuse<VLMyReviewCells>("Cell");
    cell->setViewWith(*item, { this, [this, item] { write(*item); } });
    return cell;
}

void VLMyReviewVC::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    table_->deselectRow(path);
    const auto item = elementAt(reviewList_, path.row);
    // Without a review id there is no review to show, so the row opens the product's page.
    if (item->review_id.isNull())
        return VLUIUtils::actionForLinkURL("product://pid=" + item->vl_id, {}, LogPage::MyReviews);
    UserOperateLog::addUserOperate(LogPage::MyReviews, LogEvent::OpenReview);
    push(make<VLMyReviewDetailVC>(item->review_id));
}

void VLMyReviewVC::write(const VLMyReviewItem &item)
{
    // The type goes along with the subject and also picks the editor below.
    const ReviewType type = integerOf(item.is_b2c) != 0 ? ReviewType::Merchant : ReviewType::Own;
    const ReviewSubject subject { type, item.vl_id, item.order_id, item.image_url, item.name };
    const Action<> didPost(this, &VLMyReviewVC::updateData);
    if (type == ReviewType::Merchant)
        push(make<VLMyReviewEditVC1>(subject, didPost));
    else
        push(make<VLMyReviewEditVC>(subject, didPost));
}

void VLMyReviewVC::updateData()
{
    // The load waits until the screen is seen, but the rows go at once, since the thing just
    // reviewed would still be shown as waiting.
    loader_.loadWhenSeen();
    clearRows();
}

void VLMyReviewVC::clearRows()
{
    reviewList_.clear();
    // Otherwise a notice from an earlier empty list could lie over the rows to come.
    VLEmptyView::closeFromView(*table_);
    showRows(nullptr);
    // The new first page is then seen from its top.
    table_->setContentOffset({});
}
