#include "features/discover/photos/iwant_page_scroll_view_controller.h"

#include "kit/view_parts.h"
#include "ui/touch/gesture.h"
#include "ui/touch/keys.h"
#include "ui/views/window.h"

namespace {

class IWantPageScrollView : public VLImagePageScrollView {
public:
    IWantPageScrollView()
        : VLImagePageScrollView(ui::window().bounds())
    {
        pageCtrl().setColors({ 74, 40, 96 }, { 185, 100, 240 });
    }

private:
    Ref<VLURLImageView> createImageViewWithFrame(QRectF frame) override
    {
        const auto view = make<VLURLImageView>(frame);
        view->setFit(ui::ImageView::Whole);
        return view;
    }
};

}

IWantPageScrollViewController::IWantPageScrollViewController()
    : pageView_(make<IWantPageScrollView>())
{
}

// The tap is the screen's, not a page's: there must be a way out while no picture has come.
void IWantPageScrollViewController::viewDidLoad()
{
    view().setBackground(Palette::black);
    fillWith(view(), pageView_);
    ui::addTap(view(), { this, [this] { dismiss(); } });

    // Esc taps only a view that nothing covers, and the pages cover the screen's.
    ui::Keys::setRole(view().add(make<ui::View>(QRectF(0, 0, 44, 44))), ui::Keys::Role::Cancel);
}

void IWantPageScrollViewController::setImages(const QList<ui::Image> &images, int startIndex)
{
    pageView_->refreshPagesForImages(images, startIndex);
}
