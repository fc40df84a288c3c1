#pragma once

#include "cms/target.h"
#include "cms/templates/component.h"
#include "kit/pagers/page_scroll_view.h"

// These three repeat their component's "tile_templete" for the items of its "data_source".

// A grid under an optional header. It grows to hold its tiles, and never shrinks.
class CMSTilesView : public ui::View {
public:
    CMSTilesView(QRectF frame, const CMSComponent &component, const Weak<CMSTarget> &target);

private:
    double drawHeader(const CMSComponent &component, const Weak<CMSTarget> &target); // Gives its height.
};

// One row that scrolls sideways.
class CMSHorizTilesView : public ui::ScrollView {
public:
    CMSHorizTilesView(QRectF frame, const CMSComponent &component, const Weak<CMSTarget> &target);
};

// Pages of four.
class CMSIconsView : public ui::View, public VLPageScrollViewDataSource {
public:
    CMSIconsView(QRectF frame, const CMSComponent &component, Weak<CMSTarget> target);

private:
    int numberOfPagesInPageScrollView(VLPageScrollView &) override;
    Ref<View> viewForPageAtIndex(VLPageScrollView &, int pageIndex) override;

    const CMSComponent component_;
    const QList<Value> items_;
    const Weak<CMSTarget> target_;
};
