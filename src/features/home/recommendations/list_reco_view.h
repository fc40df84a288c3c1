#pragma once

#include "base/clock.h"
#include "cms/recommendations/recommendation.h"
#include "services/product/bang_service.h"
#include "ui/controls/button.h"
#include "ui/controls/spinner.h"
#include "ui/tables/table_view.h"

// Products in rows of three. It has them all, and reveals five rows at a time.
class ListRecoView : public ui::TableView, public ui::TableDataSource, public ui::ScrollDelegate {
public:
    static constexpr int MostProducts = 100;

    explicit ListRecoView(const QList<Recommendation> &products);

    void show(); // Asks for the customer's recommendations itself. After a failure the old ones stay.
    void hiddenMoreButton() { moreButton_->setHidden(true); }

private:
    void listReco(const Reco &reply);
    void showRows(int count);
    int rowsForAll() const;
    void moreButtonPressed();
    void moreDataDidLoad();

    int numberOfRows(TableView &, int) override { return shownRows_; }
    double heightForRow(TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(TableView &, ui::IndexPath path) override;
    void didEndDragging(ScrollView &, bool willDecelerate) override;

    QList<Recommendation> products_;
    VLBangService recoService_;
    int shownRows_ = 0;
    Timer revealTimer_;
    const Ref<ui::Button> moreButton_ = make<ui::Button>(QRectF(0, 0, 320, 96), "加载更多", graphics::bold(16));
    const Ref<ui::Spinner> indicator_ = make<ui::Spinner>(QRectF(70, 40, 20, 20));
};
