#pragma once

#include "cms/target.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/views/image_view.h"

class CMSBrandView;
class RefreshView;

// The scroller that holds a page's components. A pull asks for a refresh, or shows a logo beyond either end.
class CMSScrollView : public ui::View {
public:
    CMSScrollView(QRectF frame, Weak<CMSTarget> target);
    ~CMSScrollView() override;

    // Screens may be its delegate, and add to its content below the components.
    ui::ScrollView &scrollView() const { return *scrollView_; }

    void addComponent(const Ref<View> &view);
    void fixContentSize(); // Once the components are in their places.
    void setHeaderLogo(const ui::Image &logo);
    void setFooterLogo(const ui::Image &logo);

    void enableRefresh();
    void doneLoading();

private:
    void showLogo(const Ref<ui::ImageView> &view, const ui::Image &logo);
    void followPull();

    const Ref<ui::ScrollView> scrollView_;
    const Ref<ui::ImageView> headerLogo_ = make<ui::ImageView>();
    const Ref<ui::ImageView> footerLogo_ = make<ui::ImageView>();
    Ref<RefreshView> pullRefreshControl_;
    QList<Ref<View>> components_;
    QList<Ref<CMSBrandView>> brandViews_;
    const Weak<CMSTarget> target_;
};
