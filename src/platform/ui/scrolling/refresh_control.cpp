/*
 * Ties a spinner above the content to the pull of the scroll view around it. Each scroll step
 * fades it in by the pull; at the trigger it starts refreshing, adds its height to the top inset
 * to stay in sight, and sends Changed. The refresh lasts until endRefreshing() takes that inset
 * back or the control moves to another superview.
 */
#include "ui/scrolling/refresh_control.h"

#include "ui/controls/spinner.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/views/label.h"

namespace ui {

namespace {

constexpr double Height = 60;
constexpr double TriggerPull = 80;
constexpr double TitleHeight = 16;
constexpr double TitleMargin = 5;
constexpr double ClosingSeconds = 0.3;

}

RefreshControl::RefreshControl()
    : Control(QRectF(0, -Height, 320, Height))
    , spinner_(make<Spinner>(QRectF(0, 0, 20, 20)))
    , title_(make<Label>(QRectF(), "", 12, QColor(128, 128, 128)))
{
    setInteractive(false);
    setAlpha(0);
    add(spinner_).setHidesWhenStopped(false);
    add(title_).setAlignment(Qt::AlignCenter);
}

RefreshControl::~RefreshControl() = default;

void RefreshControl::beginRefreshing()
{
    isRefreshing_ = isSpent_ = true;
    spinner_->start();
    setAlpha(1);
    setHoldsOpen(true);
}

void RefreshControl::endRefreshing()
{
    if (!std::exchange(isRefreshing_, false))
        return;
    const Ref<RefreshControl> keep = this;
    spinner_->stop();
    animate(ClosingSeconds, [this] {
        setAlpha(0);
        setHoldsOpen(false);
    });
    // A finger still down keeps this pull spent, until superviewDidScroll() sees it let go or
    // return to the top.
    isSpent_ = scrollView() && scrollView()->isDragging();
}

void RefreshControl::setTitle(const StyledText &title)
{
    title_->setText(title);
    requestLayout();
}

void RefreshControl::setTint(QColor color)
{
    spinner_->setColor(color);
}

void RefreshControl::layout()
{
    const double titleTop = height() - TitleMargin - TitleHeight;
    title_->setFrame({ 0, titleTop, width(), TitleHeight });
    // With a title, titleTop is 60 - 5 - 16 = 39 and the spinner sits at (39 + 5) / 2 = 22;
    // without one, at 30.
    spinner_->setPosition({ width() / 2, title_->text().isEmpty() ? height() / 2 : (titleTop + TitleMargin) / 2 });
}

void RefreshControl::willMoveTo(View *superview)
{
    endRefreshing();
    if (superview)
        setWidth(superview->width());
}

void RefreshControl::superviewDidResize()
{
    if (superview())
        setWidth(superview()->width());
}

void RefreshControl::superviewDidScroll()
{
    const ScrollView *view = scrollView();
    if (!view || isRefreshing_ || isHidden())
        return;
    // With a top inset of 20 the content rests at -20. Dragged to -60, it gives a pull of 40 and
    // an alpha of 0.5.
    const double pull = -view->contentOffset().y() - view->contentInset().top();
    isSpent_ = isSpent_ && view->isDragging() && pull > 0;
    setAlpha(isSpent_ ? 0 : pull / TriggerPull);
    if (pull >= TriggerPull && view->isDragging() && !isSpent_ && isEnabled() && hears(Changed)) {
        // Begins before it sends, so that a listener may call endRefreshing() at once.
        beginRefreshing();
        send(Changed);
    }
}

ScrollView *RefreshControl::scrollView() const
{
    return dynamic_cast<ScrollView *>(superview());
}

void RefreshControl::setHoldsOpen(bool holds)
{
    ScrollView *view = scrollView();
    // The exchange makes repeated calls harmless: the inset grows by 60 once, and shrinks by 60
    // once.
    if (view && std::exchange(holdsOpen_, holds) != holds)
        view->setContentInset(view->contentInset() + QMarginsF(0, holds ? Height : -Height, 0, 0));
}

}
