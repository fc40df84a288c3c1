#pragma once

#include "kit/pagers/page_scroll_view.h"
#include "services/product/product_page.h"
#include "shell/current_customer.h"
#include "ui/screens/view_controller.h"

class SingleImageScrollView;
namespace ui {
class TapGesture;
}

// Pictures over the whole window, in a circle: those of a product, which can be shared, or the photos of a review.
class SeeBigImageViewController : public ui::ViewController,
                                  public ForAnybody,
                                  public VLPageScrollViewDataSource,
                                  public VLPageScrollViewDelegate {
public:
    // `current` stands in for the picture of that page until it has arrived.
    SeeBigImageViewController(
        const QStringList &images, int page, const ui::Image &current, const ProductV2 &product = {});

private:
    void viewDidLoad() override;
    void viewWillAppear() override;
    void viewWillDisappear() override;
    void addPager();
    void addToolBar();

    int numberOfPagesInPageScrollView(VLPageScrollView &) override { return imagesArray_.size(); }
    Ref<ui::View> viewForPageAtIndex(VLPageScrollView &pager, int pageIndex) override;
    void vlPageScrollViewDidChangeToPageIndex(VLPageScrollView &, int pageIndex) override;
    Ref<SingleImageScrollView> shownPage() const;

    void popSelf() { dismiss(); }
    void handleDoubleTap(ui::TapGesture &tap);
    void clickPageControl();
    void clickShareButton();
    void clickSaveButton();
    void imageDidSave(bool isSaved);

    const QStringList imagesArray_;
    const int openingPage_;
    const ui::Image currentImage_;
    const Shared<ProductInfoNewV2> product_; // None for a review's photos.
    const Ref<VLPageScrollView> pager_ = make<VLPageScrollView>();
    const Ref<ui::PageDots> pageControl_ = make<ui::PageDots>();
};
