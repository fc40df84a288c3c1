#pragma once

#include "cms/target.h"
#include "kit/tables/table_view_v2.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/views/image_view.h"

class CMSBrandView;
class RefreshView;

// The scroller that holds a page's components. A pull asks for a refresh, or shows a logo beyond either end.
class CMSScrollView : public ui::View {
public:
    using RefreshDateParams = VLTableViewV2::RefreshDateParams;
    enum class RefreshText { Placeholder, Now };

    CMSScrollView(QRectF frame, Weak<CMSTarget> target);
    ~CMSScrollView() override;

    // Screens may be its delegate, and add to its content below the components.
    ui::ScrollView &scrollView() const { return *scrollView_; }

    void addComponent(const Ref<View> &view);
    void fixContentSize(); // Once the components are in their places.
    void setHeaderLogo(const ui::Image &logo);
    void setFooterLogo(const ui::Image &logo);

    void enableRefresh(const RefreshDateParams &params = {});
    void showTapRefreshCover(); // Until a refresh has ended. A tap begins one, if they are enabled.
    void doneLoading();

    // As the template words it. The scroller's own strip keeps its usual texts.
    ui::StyledText lastRefreshDateAttributed(RefreshText which) const;

private:
    void showLogo(const Ref<ui::ImageView> &view, const ui::Image &logo);
    void refreshDidBegin();
    void followPull();

    const Ref<ui::ScrollView> scrollView_;
    const Ref<ui::ImageView> headerLogo_ = make<ui::ImageView>();
    const Ref<ui::ImageView> footerLogo_ = make<ui::ImageView>();
    Ref<RefreshView> pullRefreshControl_;
    Ref<VLTRefreshCoverView> refreshCoverView_; // While it shows.
    RefreshDateParams refreshDateParams_;
    QList<Ref<View>> components_;
    QList<Ref<CMSBrandView>> brandViews_;
    const Weak<CMSTarget> target_;
};
