/*
 * Stacks two screens in a scroll view that the user can't scroll, and moves between them by
 * setting its offset. Each time the page is built, a foot with a caption and an arrow is added to
 * its end; dragging past that end turns the arrow, and letting go far enough past it reveals the
 * lower screen. The list there is made only then, and anew if the page has been built again since.
 */
#include "features/home/storeys.h"

#include "cms/components/scroll_view.h"
#include "core/logs/user_operate_log.h"
#include "features/home/recommendations/product_recomment_view_controller.h"
#include "kit/labels/lined_labels.h"

#include <numbers>

// Points past the end of the page.
static constexpr double ArrowPull = 20;
static constexpr double RevealPull = 30;

static constexpr double ArrowDown = std::numbers::pi;
static constexpr double ArrowUp = 2 * std::numbers::pi;
// For each scroll event while dragging. Half a turn takes 16 of them, as 15 steps make only 3.0.
static constexpr double ArrowStep = 0.2;

static double pullPastEnd(const ui::ScrollView &canvas)
{
    // Content 1000 high and seen down to 1035 gives 35; short of the end the result is negative.
    return canvas.visibleContent().bottom() - canvas.contentSize().height();
}

HomeStoreys::HomeStoreys(QRectF frame, Action<> storeyDidChange, Action<const Value &> pageWasPulled)
    : ScrollView(frame)
    , storeyDidChange_(std::move(storeyDidChange))
    , pageWasPulled_(std::move(pageWasPulled))
{
    setScrollable(false);
    setIndicators(false);
    add(page_).setDelegate(this);
    page_->setClips(true); // The foot reaches beyond its end.
}

HomeStoreys::~HomeStoreys() = default;

void HomeStoreys::scrollToTop()
{
    if (recommendVC_)
        recommendVC_->scrollToTop();
    if (const auto scroller = page_->contentView().scroller())
        scroller->scrollView().setContentOffset({}, ui::Animated::Yes);
    setShowsLowerStorey(false);
}

void HomeStoreys::layout()
{
    setContentSize({ width(), 2 * height() });
    page_->setFrame(bounds());
    if (recommendVC_)
        recommendVC_->view().setFrame(bounds().translated(0, height()));
}

void HomeStoreys::refreshContentViewFinished(VLCMSView &)
{
    pageWasPulled_(Value(page_->cmsData())); // A copy: the hearer may set the page anew.
}

void HomeStoreys::contentViewDidBuild(VLCMSView &)
{
    isRefreshAds_ = true;
    if (const auto scroller = page_->contentView().scroller())
        configRefresh(scroller->scrollView());
}

void HomeStoreys::configRefresh(ui::ScrollView &canvas)
{
    // Read before the content grows. The foot spans end - 10 to end + 55, but the content gains
    // only 30, so the arrow, which starts at end + 32, shows only in a pull.
    const double end = canvas.contentSize().height();
    auto &foot = canvas.add(make<View>(QRectF(0, end - 10, width(), 65)));
    foot.setInteractive(false);
    auto &caption = foot.add(
        make<VLSpecialLabel>(QRectF(10, 10, width() - 20, 22), "“呼拉拉” 什么宝贝在下边呢", 12, QColor(119, 127, 134)));
    caption.setAlignment(Qt::AlignCenter);
    caption.setLineSize(0.5);
    // The one arrow moves from the foot of the former page to this one.
    foot.add(arrowImage_).setTransform({ .turn = ArrowDown });

    canvas.setContentSize({ canvas.contentSize().width(), end + 30 });
    canvas.setDelegate(this);
}

void HomeStoreys::didScroll(ui::ScrollView &canvas)
{
    if (!canvas.isDragging())
        return;
    const double turn = arrowImage_->transform().turn + (pullPastEnd(canvas) > ArrowPull ? ArrowStep : -ArrowStep);
    arrowImage_->setTransform({ .turn = std::clamp(turn, ArrowDown, ArrowUp) });
}

void HomeStoreys::didEndDragging(ui::ScrollView &canvas, bool)
{
    arrowImage_->setTransform({ .turn = ArrowDown });
    if (pullPastEnd(canvas) <= RevealPull)
        return;
    UserOperateLog::addUserOperate(LogPage::HomeRecommendations, LogEvent::ShowRecommendations);
    configProductRecommed();
    setShowsLowerStorey(true);
}

void HomeStoreys::configProductRecommed()
{
    // Cleared as it is read: later pulls show the same list until the page is built again.
    if (!std::exchange(isRefreshAds_, false))
        return;
    if (recommendVC_)
        recommendVC_->view().removeFromSuperview();
    recommendVC_ = make<ProductRecommentViewController>(
        Action<>(this, [this] { setShowsLowerStorey(false); }), Action<>(this, &HomeStoreys::scrollToTop));
    layout();
    add(*recommendVC_);
}

void HomeStoreys::setShowsLowerStorey(bool shows)
{
    // Set before the action runs, as its hearer may ask showsLowerStorey().
    showsLowerStorey_ = shows;
    setContentOffset({ 0, shows ? height() : 0 }, ui::Animated::Yes);
    storeyDidChange_();
}
