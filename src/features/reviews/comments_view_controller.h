/*
 * Keeps the state of a filtered list of reviews that grows page by page. The loader decides when
 * getReviewList() runs and whether more pages follow, and the table's methods read reviewsArray_
 * together with that answer.
 */
#pragma once

#include "services/product/review_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

class VLSegmentedControl;
struct ProductV2;
namespace ui {
class Label;
}

// A product's reviews, page by page: all of them, or the good, middling or bad ones.
class CommentsViewController : public ui::ViewController,
                               public ForAnybody,
                               public ui::TableDataSource,
                               public ui::ScrollDelegate {
public:
    // Asks for the first page itself if the product's page hasn't got it.
    CommentsViewController(
        const ProductV2 &product, const VLProductReviewsInfo &firstPage, const Ref<ui::View> &buyBar);
    ~CommentsViewController() override;

private:
    // A page handed to the constructor counts as page one, so it should hold as many reviews, or
    // page two would repeat or skip some.
    static constexpr int PageSize = 10;

    void viewDidLoad() override;
    void addFilterBar(ui::View &content);
    void addTable(ui::View &content);
    void showCounts(const VLProductReviewsInfo &reply);
    // Goes round at both ends. A step may not be less than minus the number of filters.
    void stepFilter(int step);

    void getReviewList(int page);
    void dataDidLoad(const VLProductReviewsInfo &reply);
    void listDidFail();
    void loadingDidChange();

    // hasMore() adds 1 for the row that loads more, so 20 reviews with pages to come make 21 rows.
    // The other table methods must allow for a row without a review.
    int numberOfRows(ui::TableView &, int) override { return reviewsArray_.size() + loader_.hasMore(); }
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;
    void willBeginDecelerating(ui::ScrollView &view) override;

    const QString productId_;
    std::optional<VLProductReviewsInfo> handedPage_; // Until it is shown.
    // Set with the first reply shown, after which the filter titles keep their counts.
    bool hasCounts_ = false;
    VLReviewService reviewService_;
    Loader loader_ { this, &CommentsViewController::getReviewList };
    // The reviews of the chosen filter, from all the pages loaded so far.
    Records<VLProductReviewItem> reviewsArray_;

    const Ref<ui::View> buyBar_;
    const Ref<VLSegmentedControl> filterBar_;
    const Ref<ui::TableView> tableView_ = make<ui::TableView>();
    const Ref<ui::Label> noCommentLabel_;
};
