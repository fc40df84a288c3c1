/*
 * Runs the full-window picture viewer: a pager that goes round in a circle, with a row of buttons
 * and page dots on top. The pager is built first, because the tool bar takes its height, page
 * count and current page from it. Swipes reach the dots through the pager's delegate call, and
 * taps on the dots scroll the pager. Zooming and saving work on whichever page shownPage returns.
 */
#include "features/reviews/see_big_image_view_controller.h"

#include "core/support/views.h"
#include "device/photos.h"
#include "features/reviews/review_parts.h"
#include "features/reviews/share_product.h"
#include "features/reviews/single_image_scroll_view.h"
#include "kit/overlays/progress_marks.h"
#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "ui/controls/button.h"
#include "ui/touch/gesture.h"
#include "ui/views/window.h"

SeeBigImageViewController::SeeBigImageViewController(
    const QStringList &images, int page, const ui::Image &current, const ProductV2 &product)
    : imagesArray_(images)
    , openingPage_(page)
    , currentImage_(current)
    , product_(product.productInfoNew)
{
}

void SeeBigImageViewController::viewDidLoad()
{
    view().setBackground(Palette::black);
    view().setClips(true);
    addPager();
    addToolBar();
}

void SeeBigImageViewController::viewWillAppear()
{
    ui::StatusBar::setHidden(true);
}

void SeeBigImageViewController::viewWillDisappear()
{
    ui::StatusBar::setHidden(false);
}

void SeeBigImageViewController::addPager()
{
    constexpr double Margin = SingleImageScrollView::Margin;
    // Wider than the window by the margin that each page leaves free at its sides. For a window of
    // 320 the pager is 340 wide, so a resting picture fills the window and the gap shows only
    // during a swipe.
    pager_->setFrame(ui::window().bounds().adjusted(-Margin, 0, Margin, 0));
    pager_->setCircleEnabled(true);
    pager_->setPageCtrlEnabled(false);
    pager_->setLoadingStyle(VLPageScrollView::LoadingStyle::All);
    pager_->setDataSource(this);
    pager_->setDelegate(this);
    // The data source has to be in place before the pages are loaded, and the pages before the
    // pager can scroll to the opening one.
    view().add(pager_).reloadPages();
    pager_->scrollToPageIndex(openingPage_, ui::Animated::No);

    ui::TapGesture &doubleTap = ui::addTap(*pager_, { this, &SeeBigImageViewController::handleDoubleTap }, 2);
    // Without the wait, the first tap of a double tap would already close the viewer.
    ui::addTap(*pager_, { this, &SeeBigImageViewController::popSelf }).waitFor(doubleTap);
}

void SeeBigImageViewController::addToolBar()
{
    constexpr double Side = 44;
    const QRectF bar(0, pager_->height() - Side, view().width(), Side);
    const auto addButton = [&](double x, const ui::Image &icon, void (SeeBigImageViewController::*tapped)()) {
        ui::Button &button = view().add(make<ui::Button>(QRectF(x, bar.y(), Side, Side)));
        button.setImage(icon.tinted(Palette::red));
        button.on(ui::Tapped, { this, tapped });
    };
    // The share button exists only with a product, which is why clickShareButton can use product_
    // without a test. Photos of a review get a button for going back instead.
    if (product_)
        addButton(5, "share", &SeeBigImageViewController::clickShareButton);
    else
        addButton(5, "btn_back_check", &SeeBigImageViewController::popSelf);
    addButton(bar.right() - Side - 5, "save_picture", &SeeBigImageViewController::clickSaveButton);

    pageControl_->setFrame(bar.adjusted(Side + 10, 0, -Side - 10, 0));
    pageControl_->setColors(Palette::mid, Palette::red);
    pageControl_->setHidesForOnePage(true);
    pageControl_->setCount(pager_->pageCount());
    pageControl_->setCurrent(pager_->currentPageIndex());
    view().add(pageControl_).on(ui::Changed, { this, &SeeBigImageViewController::clickPageControl });
}

Ref<ui::View> SeeBigImageViewController::viewForPageAtIndex(VLPageScrollView &pager, int pageIndex)
{
    // The opening page starts with the picture that the caller already had, if there is one; other
    // pages start with the logo.
    const ui::Image placeholder = pageIndex == openingPage_ && currentImage_ ? currentImage_ : ui::Image("BigLogo");
    return make<SingleImageScrollView>(pager.size(), imagesArray_.value(pageIndex), placeholder);
}

void SeeBigImageViewController::vlPageScrollViewDidChangeToPageIndex(VLPageScrollView &, int pageIndex)
{
    pageControl_->setCurrent(pageIndex);
    // Pages that have been left go back to normal size, so that none is still enlarged when the
    // customer returns to it.
    for (const auto &page : VLFunction::findAllSpecifyViewByClass<SingleImageScrollView>(*pager_)) {
        if (page != shownPage())
            page->resetZoom();
    }
}

Ref<SingleImageScrollView> SeeBigImageViewController::shownPage() const
{
    return as<SingleImageScrollView>(pager_->currentPage());
}

void SeeBigImageViewController::handleDoubleTap(ui::TapGesture &tap)
{
    // The point is taken in the page's own coordinates, from which toggleZoom converts it to the
    // picture's.
    if (const auto page = shownPage())
        page->toggleZoom(tap.in(*page));
}

void SeeBigImageViewController::clickPageControl()
{
    // Has to come before the scrolling, while shownPage still gives the page that is being left.
    if (const auto left = shownPage())
        left->resetZoom();
    pager_->scrollToPageIndex(pageControl_->current(), ui::Animated::Yes);
}

void SeeBigImageViewController::clickShareButton()
{
    shareProduct(*product_, pager_->currentPageIndex());
}

void SeeBigImageViewController::clickSaveButton()
{
    const auto page = shownPage();
    // The page has no picture until the real one has arrived, so a placeholder is never saved.
    if (page && page->picture())
        device::savePhoto(page->picture(), { this, &SeeBigImageViewController::imageDidSave });
    else
        VLToast::showToast("图片尚未加载完成");
}

void SeeBigImageViewController::imageDidSave(bool isSaved)
{
    if (isSaved)
        showCheckmarkAddedTo(view(), "图片保存成功").hideAfter(1.5);
    else
        showPhotoSavingFailure();
}
