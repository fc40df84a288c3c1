#pragma once

#include "kit/controls/segmented_control.h"
#include "services/search/product_filter.h"

// The orders of a product list. It shrinks to a blank strip under the status bar while the list has the whole screen.
class SortBar : public ui::View {
public:
    explicit SortBar(Action<> tapped); // Also for the selected tab.

    QString selectedName() const;
    SortType sortTypeAfterTap(SortType before, bool isSearch) const; // The price tab turns the order at each tap.
    void showDirectionOf(SortType sortType);

    void setCollapsed(bool collapsed);
    double wantedHeight() const { return isCollapsed_ ? 20 : tabs_->height(); }

private:
    const Ref<VLSegmentedControl> tabs_;
    bool isCollapsed_ = false;
};
