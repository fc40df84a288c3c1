/*
 * Turns a list of items into a row of square buttons with equal gaps, in place of those from the
 * list before. Each button loads its picture by address and runs the action of its item when
 * tapped.
 */
#include "kit/pagers/side_scroll_view.h"

#include "core/images/web_image_engine.h"
#include "ui/views/label.h"

static constexpr double Gap = 16;
static constexpr double Top = 10;

VLSideScrollView::VLSideScrollView(QRectF frame, Type type)
    : ScrollView(frame)
    , type_(type)
{
    setBackground(Palette::white);
}

void VLSideScrollView::populateSideScrollViewWithItems(const QList<VLSideScrollViewItem> &items)
{
    removeSubviews();
    double x = Gap;
    for (const VLSideScrollViewItem &item : items) {
        addItem(item, x);
        x += side() + Gap;
    }
    // x already includes the gap after the last button, so both ends have the same margin.
    setContentSize({ x, height() - 1 });
}

void VLSideScrollView::scrollToLeftmost()
{
    scrollToShow(bounds(), ui::Animated::Yes);
}

void VLSideScrollView::scrollToItemAtIndex(int index)
{
    scrollToShow({ (index + 1) * (side() + Gap), 1, 2 * side(), 1 }, ui::Animated::Yes);
}

void VLSideScrollView::addItem(const VLSideScrollViewItem &item, double x)
{
    ui::Button &button = add(make<ui::Button>(QRectF(x, Top, side(), side())));
    button.setInteractive(type_ != Type::Small);
    button.setBackground(item.backgroundColor);
    button.setBackgroundImage(item.selectedBackgroundImage, ui::Highlighted);
    button.on(ui::Tapped, { this, [action = item.action] { action(); } });
    setImageWithUrl(button, item.imageURL, ui::Normal);
    if (type_ == Type::Titled) {
        // The frame counts from the scroll view, the label from the button: with a side of 60 the
        // frame ends at 70, so the label starts at 65, 5 below the button.
        const QRectF below(0, button.frame().bottom() - 5, side(), 23);
        button.add(make<ui::Label>(below, item.title, 12, Palette::red)).setAlignment(Qt::AlignCenter);
    }
}
