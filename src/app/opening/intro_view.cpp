/*
 * Builds a pager of two pictures and, apart from it, a progress bar. The pager calls finished_
 * from the button on its second page or after a drag that ends far enough from a resting place.
 * The bar is a wide picture that slides inside a clipped view.
 */
#include "app/opening/intro_view.h"

#include "kit/palette.h"
#include "ui/controls/button.h"
#include "ui/views/image_view.h"
#include "ui/views/window.h"

static constexpr int PageCount = 2;
static constexpr double PullToLeave = 50;
// The picture is 424 wide, so 43 of it show at the start.
static constexpr double FilledWidth = 381; // Of the bar's picture: at first all of that lies out of sight.

VLIntroView::VLIntroView(QRectF frame, Action<> finished)
    : View(frame)
    , finished_(std::move(finished))
{
    setBackground(Palette::grey(230));
    auto &pager = add(make<ui::ScrollView>(bounds()));
    pager.setPaging(true);
    pager.setIndicators(false);
    pager.setContentSize({ PageCount * width(), height() });
    pager.setDelegate(this);

    // 320 by 568 gives 1.775 and counts as tall; 320 by 480 gives exactly 1.5 and doesn't.
    const bool isTall = height() / width() > 1.5;
    for (int page = 0; page < PageCount; ++page) {
        const QRectF place = bounds().adjusted(0, ui::StatusBar::Height, 0, 0).translated(page * width(), 0);
        pager.add(make<ui::ImageView>(place, QString(isTall ? "VLHelp_new_%1" : "VLHelp_%1").arg(page)));
    }
    // In the pager's coordinates: adding one width puts it on the second page, at 420 for a view
    // 320 wide.
    pager.add(make<ui::Button>(QRectF(width() + 100, isTall ? 425 : 380, 120, 72))).on(ui::Tapped, { this, [this] {
                                                                                                        finished_();
                                                                                                    } });
}

void VLIntroView::didEndDragging(ui::ScrollView &pager, bool)
{
    if (std::abs((pager.contentOffset() - pager.nearestRest(pager.contentOffset())).x()) > PullToLeave)
        finished_();
}

VLPageControl::VLPageControl(QRectF frame)
    : View(frame)
    , bar_(make<ui::ImageView>(QRectF(-FilledWidth, (height() - 30) / 2, 424, 30), "guide_progress"))
{
    setClips(true);
    add(bar_);
}

void VLPageControl::fixControlPosition(const ui::ScrollView &pager)
{
    // With a content width of 640, an offset of 0 gives -381 and one of 320 gives 212 - 381 =
    // -169. The test keeps an empty pager from dividing by zero.
    if (const double whole = pager.contentSize().width(); whole > 0)
        bar_->setX(bar_->width() * pager.contentOffset().x() / whole - FilledWidth);
}
