#pragma once

#include "cms/cms_view.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/views/image_view.h"

class ProductRecommentViewController;

// The first screen of home: the page, and below it the recommended products that a pull past its end brings up.
class HomeStoreys : public ui::ScrollView, public CMSViewDelegate, public ui::ScrollDelegate {
public:
    HomeStoreys(QRectF frame, Action<> storeyDidChange, Action<const Value &> pageWasPulled);
    ~HomeStoreys() override;

    void setCmsData(const Value &data) { page_->setCmsData(data); }
    bool showsLowerStorey() const { return showsLowerStorey_; }
    void scrollToTop();

private:
    void layout() override;

    void refreshContentViewFinished(VLCMSView &) override;
    void contentViewDidBuild(VLCMSView &) override;
    void didScroll(ui::ScrollView &canvas) override;
    void didEndDragging(ui::ScrollView &canvas, bool) override;

    void configRefresh(ui::ScrollView &canvas);
    void configProductRecommed();
    void setShowsLowerStorey(bool shows);

    const Action<> storeyDidChange_;
    const Action<const Value &> pageWasPulled_;
    const Ref<VLCMSView> page_ = make<VLCMSView>(bounds(), CmsPage::Home, LogPage::Home);
    const Ref<ui::ImageView> arrowImage_ = make<ui::ImageView>(QRectF(152, 42, 16, 16), "arrow_refresh");
    Ref<ProductRecommentViewController> recommendVC_;
    bool isRefreshAds_ = true; // The page is newer than the list.
    bool showsLowerStorey_ = false;
};
