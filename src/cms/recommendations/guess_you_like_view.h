#pragma once

#include "cms/recommendations/recommendation.h"
#include "core/logs/log_names.h"
#include "services/product/bang_service.h"
#include "ui/scrolling/scroll_view.h"

// The strip "猜你喜欢", for the foot of any screen. It loads its products when it is put into a view; best-sellers
// stand in if there are no recommendations to be had.
class VLGuessYouLikeView : public ui::View {
public:
    static constexpr double Height = 114;

    VLGuessYouLikeView(QRectF frame, LogPage pagenumber); // Taps are logged for that page.

    void refreshData();

private:
    void willMoveTo(View *superview) override;
    void touchEnded(const ui::Touch &) override;

    void RecoDataDidLoad(const Reco &reply);
    void ProductBestsellDidLoad(const ProductBestsell &reply);
    void configView(const QList<Recommendation> &products);
    void open(const Recommendation &product);

    const LogPage pagenumber_;
    VLBangService service_;
    const Ref<ui::ScrollView> productScrollView_ = make<ui::ScrollView>(QRectF(15, 24, 290, 88));
};
