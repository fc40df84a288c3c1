#pragma once

#include "kit/pagers/image_page_scroll_view.h"
#include "shell/current_customer.h"
#include "ui/screens/view_controller.h"
#include "ui/views/window.h"

// Pictures that are in memory, one to a black page. To be presented; a tap closes it.
class IWantPageScrollViewController : public ui::ViewController, public ForAnybody {
public:
    IWantPageScrollViewController();

    void setImages(const QList<ui::Image> &images, int startIndex = 0);
    void scrollToIndex(int index) { pageView_->scrollToPageIndex(index, ui::Animated::No); } // Spare.

private:
    void viewDidLoad() override;
    void viewDidAppear() override { ui::StatusBar::setStyle(ui::StatusBar::Style::Light); }
    void viewWillDisappear() override { ui::StatusBar::setStyle(ui::StatusBar::Style::Dark); }

    const Ref<VLImagePageScrollView> pageView_;
};
