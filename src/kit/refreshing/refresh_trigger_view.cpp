/*
 * Draws the states of a strip above a list: the title's words, an arrow that turns over when
 * armed, and a spinner in its place during loading. PullControl decides the state and calls
 * showState() when it changes; the constructor calls it once itself, since the first state is no
 * change.
 */
#include "kit/refreshing/refresh_trigger_view.h"

#include "base/user_defaults.h"
#include "kit/palette.h"
#include "ui/views/animation.h"

#include <numbers>

static constexpr double Height = 64;
static constexpr double TurnSeconds = 0.18;

VLRefreshTriggerView::VLRefreshTriggerView()
    : PullControl(ListEnd::Top, { .armingPull = Height, .leastPull = 0, .heldOpen = Height, .closingSeconds = 0.5 })
{
    // Lies directly above the content, so it comes into sight when the list is pulled down.
    setFrame({ 0, -Height, titleLabel_->width(), Height });
    for (const auto &label : { titleLabel_, dateLabel_ }) {
        add(label).setAlignment(Qt::AlignCenter);
        label->setResizing(ui::FlexibleWidth);
    }
    add(arrowView_).setFit(ui::ImageView::Whole);
    add(activityView_);
    setFestivalMode(false);
    showState();
}

void VLRefreshTriggerView::setDateText(const QString &text)
{
    dateLabel_->setText("上次更新时间: " + text);
}

void VLRefreshTriggerView::setFestivalMode(bool isFestive)
{
    titleLabel_->setTextColor(isFestive ? Palette::white : Palette::mid);
    dateLabel_->setTextColor(isFestive ? Palette::white : Palette::grey(180));
}

void VLRefreshTriggerView::willMoveTo(View *superview)
{
    // Without a superview there is no width to take, and the old one stays.
    if (superview)
        setWidth(superview->width());
}

void VLRefreshTriggerView::showState()
{
    const bool isArmed = refreshState() == RefreshState::ReleaseToRefresh;
    titleLabel_->setText(isLoading() ? "载入中…" : isArmed ? "释放以刷新" : "下拉可以刷新…");
    arrowView_->setHidden(isLoading());
    ui::animate(TurnSeconds, [&] { arrowView_->setTransform({ .turn = isArmed ? std::numbers::pi : 0 }); });
    if (isLoading())
        return activityView_->start();
    activityView_->stop();
    // Read again on the way back to Normal, so a date stored during the loading shows when it
    // ends. An armed strip, or one without a stored date, leaves the label's text alone.
    if (const QString date = UserDefaults::value(dateKey_).text(); !isArmed && !date.isEmpty())
        setDateText(date);
}
