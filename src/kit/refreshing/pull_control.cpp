/*
 * Turns the scroll position of a list into three states. A pull beyond armingPull arms the control
 * during a drag, and letting go starts the loading if leastPull is still left. Loading holds the
 * gap open through the list's inset until the owner calls endRefreshing().
 */
#include "kit/refreshing/pull_control.h"

#include "ui/scrolling/scroll_view.h"

static constexpr double OpeningSeconds = 0.2;

PullControl::PullControl(ListEnd position, const Rules &rules)
    : position_(position)
    , rules_(rules)
{
    setInteractive(false);
}

void PullControl::beginRefreshing()
{
    // With nobody to hear Changed, nobody would end the loading, and the strip would stay open.
    if (isLoading() || !hears(ui::Changed))
        return;
    // A listener may take the control out of its list; this reference keeps it alive until the
    // method returns.
    const Ref<PullControl> keep = this;
    // The state comes before the inset, since a change of inset may scroll the list and lead back
    // into superviewDidScroll().
    enter(RefreshState::Loading);
    ui::animate(OpeningSeconds, [this] { holdOpen(rules_.heldOpen); });
    send(ui::Changed); // Last, since the owner may end the loading at once.
}

void PullControl::endRefreshing()
{
    if (!isLoading())
        return;
    const Ref<PullControl> keep = this;
    enter(RefreshState::Normal);
    ui::animate(rules_.closingSeconds, [this] { holdOpen(0); });
}

ui::ScrollView *PullControl::scrollView() const
{
    return dynamic_cast<ui::ScrollView *>(superview());
}

// Overwrites the inset at this end rather than adding to it, so another inset set there doesn't
// survive a refresh. The opposite end keeps its own.
void PullControl::holdOpen(double points)
{
    ui::ScrollView *list = scrollView();
    if (!list)
        return;
    QMarginsF inset = list->contentInset();
    if (position_ == ListEnd::Top)
        inset.setTop(points);
    else
        inset.setBottom(points);
    list->setContentInset(inset);
}

void PullControl::superviewDidScroll()
{
    if (!scrollView() || isHidden())
        return;
    const Ref<PullControl> keep = this;
    // Read once up front: beginRefreshing() may get the control removed, and pull() needs a list.
    const double pull = this->pull();
    // During a drag the state follows the pull both ways. After it, with limits of 75 and 25, an
    // armed control that still has 60 loads, while one that is down to 20 goes back to Normal.
    if (!isLoading() && scrollView()->isDragging())
        enter(pull > rules_.armingPull ? RefreshState::ReleaseToRefresh : RefreshState::Normal);
    else if (state_ == RefreshState::ReleaseToRefresh && pull >= rules_.leastPull)
        beginRefreshing();
    else if (state_ == RefreshState::ReleaseToRefresh)
        enter(RefreshState::Normal);
    didPull(pull);
}

double PullControl::pull() const
{
    const ui::ScrollView &list = *scrollView();
    const double offset = list.contentOffset().y();
    if (position_ == ListEnd::Top)
        return -offset;
    // The end of a short list is always above the edge, but pulling it down doesn't ask for more.
    return offset > 0 ? offset + list.height() - list.contentSize().height() : offset;
}

void PullControl::enter(RefreshState state)
{
    // Runs showState() on a real change alone, not at each step of a drag.
    if (std::exchange(state_, state) != state)
        showState();
}
