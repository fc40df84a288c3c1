/*
 * Holds the pages of purchases loaded so far and the loader that fetches them. Rows come from
 * reviewList_, while the button for more sits in the table's footer and not in a row of its own.
 */
#pragma once

#include "kit/refreshing/more_button_footer.h"
#include "services/product/review_service.h"
#include "shell/loading/loader.h"
#include "ui/tables/table_view.h"

// What the customer has bought, reviewed or waiting for a review, under their level as a reviewer.
class VLMyReviewVC : public ui::ViewController, public ui::TableDataSource, public ui::ScrollDelegate {
public:
    VLMyReviewVC();

private:
    void viewDidLoad() override;
    int numberOfRows(ui::TableView &, int) override { return reviewList_.size(); }
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;
    void willBeginDecelerating(ui::ScrollView &) override;

    void requestData(int page);
    void DataDidLoad(const VLMyReviewsInfo &reviews);
    void showRows(const Ref<ui::View> &header);
    // Opens one of two editors, depending on whether the item is a merchant's.
    void write(const VLMyReviewItem &item);
    // Called by the editor after posting.
    void updateData();
    void clearRows();

    Records<VLMyReviewItem> reviewList_;
    VLReviewService myReviewService_;
    Loader loader_ { this, &VLMyReviewVC::requestData };
    const Ref<ui::TableView> table_ = make<ui::TableView>();
    // Its button does the same as pulling the list past its end. showRows() takes it away once no
    // more pages follow.
    const Ref<MoreButtonFooter> loadMoreView_
        = make<MoreButtonFooter>(100, Action<>(this, [this] { loader_.loadMore(); }));
};
