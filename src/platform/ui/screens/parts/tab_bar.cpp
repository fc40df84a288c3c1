/*
 * Shows a row of equally wide picture buttons and reports taps by index. A tap only runs the
 * action; the highlight changes when the owner calls select(), so the owner can refuse a tap.
 * setCount() has to come before setTab() and select(), because it replaces the tabs with new ones
 * that have no images and no selection.
 */
#include "ui/screens/parts/tab_bar.h"

#include "ui/controls/control.h"
#include "ui/screens/parts/bar_style.h"
#include "ui/views/image_view.h"

namespace ui {

static constexpr double PictureLift = 7;

class TabBar::Tab : public Control {
public:
    Tab() { add(picture_).setFit(ImageView::Center); }

    void setImages(const Image &image, const Image &selectedImage, QMarginsF inset)
    {
        image_ = image;
        // Without a picture of its own, the selected state uses the plain one.
        selectedImage_ = selectedImage ? selectedImage : image;
        inset_ = inset;
        // Images may arrive after select(), so the present state is applied again to the new
        // pictures.
        choose(isSelected());
        requestLayout();
    }

    void choose(bool chosen)
    {
        setSelected(chosen);
        picture_->setImage(chosen ? selectedImage_ : image_);
    }

private:
    void layout() override { picture_->setFrame(bounds().translated(0, -PictureLift).marginsRemoved(inset_)); }

    const Ref<ImageView> picture_ = make<ImageView>();
    Image image_;
    Image selectedImage_;
    QMarginsF inset_;
};

TabBar::TabBar(Action<int> tapped)
    : tapped_(std::move(tapped))
{
    setBackground(BarStyle::Ground);
    setResizing(FlexibleWidth | FlexibleTop);
    View &line = add(make<View>(QRectF(0, 0, 0, BarStyle::LineWidth)));
    line.setBackground(BarStyle::Line);
    line.setResizing(FlexibleWidth);
    line.setInteractive(false);
}

TabBar::~TabBar() = default;

void TabBar::setCount(int count)
{
    for (const auto &tab : std::exchange(tabs_, {}))
        tab->removeFromSuperview();
    for (int index = 0; index < count; ++index) {
        tabs_ += make<Tab>();
        tabs_.last()->on(Tapped, { this, [this, index] { tapped_(index); } });
        insert(tabs_.last(), index);
    }
    requestLayout();
}

void TabBar::setTab(int index, const Image &image, const Image &selectedImage, QMarginsF inset)
{
    // An index out of range gives a null Ref here, so the call does nothing.
    if (const auto tab = tabs_.value(index))
        tab->setImages(image, selectedImage, inset);
}

void TabBar::select(int index)
{
    for (int i = 0; i < tabs_.size(); ++i)
        tabs_[i]->choose(i == index);
}

void TabBar::layout()
{
    for (int i = 0; i < tabs_.size(); ++i) {
        // A bar 320 points wide with 5 tabs gives each 64, so the tab at index 2 starts at 128.
        const double tabWidth = width() / tabs_.size();
        tabs_[i]->setFrame({ i * tabWidth, 0, tabWidth, height() });
    }
}

}
