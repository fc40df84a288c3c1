/*
 * Draws a strip of tabs, one for each time slot, above a caption and a countdown for the selected
 * one. The owner pushes its state in: updateWithInfo rebuilds the tabs only if something differs,
 * while showTimeLeft rewrites the countdown at each call. A tap changes nothing here. It reports
 * the tab's index through killTabClicked_, and the selection moves when the owner calls
 * updateWithInfo again.
 */
#include "features/sales/timed/kill_header_view.h"

#include "kit/view_parts.h"
#include "ui/controls/control.h"

static constexpr double TabHeight = 48;
static constexpr qsizetype TabsInSight = 4;

static QString wordsFor(SeckillStatus status)
{
    return status == SeckillStatus::NotStarted ? "即将开始" : status == SeckillStatus::OnSale ? "抢购中" : "已结束";
}

KillHeaderView::KillHeaderView(Action<int> killTabClicked)
    : View({ 0, 0, 320, Height })
    , killTabClicked_(std::move(killTabClicked))
    , strip_(make<ui::ScrollView>(QRectF(0, 0, width(), TabHeight)))
    , caption_(make<ui::Label>(QRectF(0, TabHeight, 160, Height - TabHeight), "", 12, Palette::dark))
    , countdown_(make<ui::Label>(QRectF(168, TabHeight + 6.5, 74, 20), "", ui::bold(14), Palette::white))
{
    setBackground(Palette::page);
    add(strip_).setBackground(Palette::slate);
    strip_->setIndicators(false);
    add(caption_).setAlignment(Qt::AlignRight);
    add(countdown_).setAlignment(Qt::AlignCenter);
    countdown_->setBackground(Palette::slate);
    countdown_->setRadius(3);
    addBox(*this, { 0, Height - 0.5, width(), 0.5 }, Palette::line);
}

void KillHeaderView::updateWithInfo(const QList<Tab> &tabs, int selectedTab)
{
    // The screen calls this at every tick, so unchanged tabs must return early: a rebuild would
    // scroll the strip back to the selected tab under the user's finger. An empty list leaves the
    // old tabs standing.
    if (tabs.isEmpty() || (tabs == tabs_ && selectedTab == selectedTab_))
        return;
    // Stored before the tabs are built, as addTab reads both members.
    tabs_ = tabs;
    selectedTab_ = selectedTab;
    caption_->setText(
        elementAt(tabs, selectedTab).status == SeckillStatus::NotStarted ? "距离本场开始" : "距离本场结束");

    // Half a tab at the edge says that there are more.
    const double tabWidth = std::ceil(width() / (tabs.size() > TabsInSight ? TabsInSight + 0.5 : tabs.size()));
    strip_->removeSubviews();
    for (int index = 0; index < tabs.size(); ++index)
        addTab(index, tabWidth);
    // Six tabs are ceil(320 / 4.5) = 72 wide each and give 432 to scroll through. Up to four tabs
    // the content is held to the strip's own width: three are ceil(320 / 3) = 107 each, and their
    // 321 would otherwise scroll by one.
    strip_->setContentSize({ tabs.size() > TabsInSight ? tabs.size() * tabWidth : width(), TabHeight });
    strip_->scrollToShow({ selectedTab * tabWidth, 0, tabWidth, TabHeight }, ui::Animated::No);
}

void KillHeaderView::addTab(int index, double width)
{
    const bool isSelected = index == selectedTab_;
    const QColor color = isSelected ? Palette::white : Palette::soft;
    auto &tab = strip_->add(make<ui::Control>(QRectF(index * width, 0, width, TabHeight)));
    tab.setBackground(isSelected ? Palette::red : Palette::clear);
    addLabel(tab, { 2, 6, width - 4, 20 }, tabs_[index].title, ui::bold(15), color, Qt::AlignCenter);
    addLabel(tab, { 2, 27, width - 4, 15 }, wordsFor(tabs_[index].status), 11, color, Qt::AlignCenter);
    tab.on(ui::Tapped, { this, [this, index] { killTabClicked_(index); } });
}

void KillHeaderView::showTimeLeft(qint64 seconds)
{
    // A moment already past shows as zero. Hours don't wrap into days: 90061 seconds are 25:01:01.
    seconds = std::max<qint64>(seconds, 0);
    countdown_->setText(QString::asprintf("%02lld:%02lld:%02lld", seconds / 3600, seconds / 60 % 60, seconds % 60));
}
