/*
 * Runs the screen of a timed sale: the rows of one selected slot under a header with tabs and a
 * countdown. Loaded pages go through mergeKillPage into allData_, and showSlot puts the selected
 * slot on the screen. A timer calls tick each second, which updates the header and reloads the
 * rows once the slot's status has changed. The subclass supplies the time and the status through
 * knowsServerTime, askServerTime, statusOf and secondsLeft. Whenever there are slots, selectedTab_
 * has to be a valid index before data() is read.
 */
#include "features/sales/timed/timed_sale_view_controller.h"

#include "core/support/data.h"
#include "features/sales/timed/kill_cells.h"
#include "kit/overlays/empty_view.h"
#include "kit/overlays/toast.h"
#include "kit/view_parts.h"
#include "shell/links/router.h"

static void toastIfOffline(const VLModel &failure)
{
    if (failure.isNetworkFailure())
        VLToast::showToast("请检查您的设备是否已经联网");
}

// The tab index is taken unchecked, as no slots are known yet; dataDidLoad brings it into range
// after the first load.
TimedSaleViewController::TimedSaleViewController(const QString &pageId, qint64 seq, double offerHeight)
    : pageId_(pageId)
    , offerHeight_(offerHeight)
    , selectedTab_(seq)
    , headerView_(make<KillHeaderView>(Action<int>(this, &TimedSaleViewController::setSelectedTab)))
{
    timer_.setRunsWhileDragging(true);
}

void TimedSaleViewController::viewDidLoad()
{
    setTitle("限时秒杀");
    fillWith(view(), tableView_);
    tableView_->setIndicators(false);
    tableView_->setSeparatorColor(Palette::clear);
    tableView_->setDataSource(this);
    tableView_->add(refresh_).setTint(Palette::teal);
    refresh_->on(ui::Changed, { this, &TimedSaleViewController::refreshTrigger });

    // The loader's own toasts are off, so only network failures are reported. A change in loading
    // refills the closing row in place, without a reload of the table.
    loader_.setUp({ .toast = LoaderOptions::Toast::Never,
        .didFail = Action<const VLModel &>::unowned(toastIfOffline),
        .didChange = { this, [this] { fillMoreCell(moreCellInSight()); } } });
    loader_.loadMoreAtEndOf(*tableView_, KillMoreCell::Height);
    loader_.load();
}

void TimedSaleViewController::viewWillAppear()
{
    askServerTime();
    timer_.every(1, { this, &TimedSaleViewController::tick });
    // Brings the header up to date at once instead of at the timer's first beat.
    tick();
}

void TimedSaleViewController::loadData(int page)
{
    VLEmptyView::closeFromView(view());
    service_.listCmsInfo(VLFunction::checkStringValid(pageId_) ? pageId_ : QString(), page, Params(),
        loader_.expect(this, &TimedSaleViewController::dataDidLoad));
}

void TimedSaleViewController::dataDidLoad(const VLCmsInfo &reply)
{
    const Value ret = reply.dictOriginalData["ret"];

    // No components at all is a failure, unless the slot would have ended with this page anyway.
    const bool endsSlot = !loader_.isFirstPage() && loader_.page() >= data().page_count;
    // With a page_count of 3, an empty page 3 is accepted, but an empty page 2 is rejected and
    // leaves the slots as they are. So does an empty refresh. If there are no slots yet, an empty
    // reply goes on to the empty view.
    if (ret.elements().isEmpty() && !allData_.isEmpty() && !endsSlot)
        return loader_.reject(reply);

    mergeKillPage(allData_, ret, loader_.page());
    if (allData_.isEmpty()) {
        tableView_->reload(); // A refresh may have taken the last slot away.
        return VLEmptyView::showFromView(
            view(), "search_emptyResult_flag", "暂无秒杀活动", { "刷新", { this, [this] { loader_.load(); } } });
    }
    // The index given at the start may not exist, and a refresh may bring fewer slots. Without
    // this check data() would read past the list.
    if (selectedTab_ < 0 || selectedTab_ >= allData_.size())
        return setSelectedTab(0);
    showSlot();
}

void TimedSaleViewController::refreshTrigger()
{
    loader_.refreshOnce();
    // Ended here and not in dataDidLoad, which a failed load doesn't reach.
    refresh_->endRefreshing();
}

void TimedSaleViewController::noteTabsChanged(const Value &index)
{
    // Choosing the selected tab again would reload the rows and scroll back to the top.
    if (index.integer() != selectedTab_)
        setSelectedTab(index.integer());
}

void TimedSaleViewController::setSelectedTab(qint64 index)
{
    if (allData_.isEmpty())
        return;
    // With three slots, both -1 and 3 fall back to the first.
    selectedTab_ = index >= 0 && index < allData_.size() ? index : 0;
    showSlot();
    tableView_->scrollToShow({ 0, 0, view().width(), 100 }, ui::Animated::Yes);
    if (tableView_->contentSize().height() - KillMoreCell::Height < tableView_->height())
        loader_.loadMore(); // The slot is too short to be scrolled to its end.
}

void TimedSaleViewController::showSlot()
{
    if (!data().title.isEmpty())
        setTitle(data().title);
    askServerTime();
    // Comes before tick, which compares with the shownStatus_ set here; the other way round, tick
    // could reload the rows and this would do it again.
    reloadRows();
    tick();
}

void TimedSaleViewController::reloadRows()
{
    // Needs at least one slot and a valid selectedTab_, as the list is indexed directly. It goes
    // first because it may move the slot on and close it, and the status and the loader's end are
    // read from the result.
    catchUp(allData_[selectedTab_]);
    shownStatus_ = statusOf(data());
    loader_.setAllLoaded(data().isAllDataLoaded);
    tableView_->reload();
}

void TimedSaleViewController::tick()
{
    constexpr int TicksBetweenQuestions = 5;
    // Only ticks without a known time are counted, and every fifth of them asks again. This stands
    // before the check for slots, so the time is sought even while there are none.
    if (!knowsServerTime() && ++ticksWithoutTime_ % TicksBetweenQuestions == 0)
        askServerTime();
    if (allData_.isEmpty())
        return;

    // The header is updated at each tick, but the rows only when the status flips, say from
    // NotStarted to OnSale.
    if (statusOf(data()) != shownStatus_)
        reloadRows();
    QList<KillHeaderView::Tab> tabs;
    for (const KillsList &slot : std::as_const(allData_)) {
        const bool hasName = !slot.bannerTitle.isEmpty();
        // The tabs so far give the number, so a second slot without a title becomes 第 2 场.
        tabs.append({ hasName ? slot.bannerTitle : QString("第 %1 场").arg(tabs.size() + 1), statusOf(slot) });
    }
    headerView_->updateWithInfo(tabs, selectedTab_);
    headerView_->showTimeLeft(secondsLeft(data()));
}

// Before anything has loaded this gives one shared, empty slot, so that the table's callbacks and
// dataDidLoad can read it without a check. The reference points into allData_ and mustn't be kept
// across a merge.
const KillsList &TimedSaleViewController::data() const
{
    static const KillsList none;
    return allData_.isEmpty() ? none : allData_[selectedTab_];
}

// Decides for all table callbacks what a path stands for, so that counts, heights and cells agree.
// A banner has section 0 to itself. Elsewhere the row after the last product is the closing one:
// with 20 products, rows 0 to 19 are offers and row 20 is More.
TimedSaleViewController::Row TimedSaleViewController::rowAt(ui::IndexPath path) const
{
    if (path.section == 0 && data().hasBanner())
        return Row::Banner;
    return path.row < data().kills.size() ? Row::Offer : Row::More;
}

KillMoreCell *TimedSaleViewController::moreCellInSight() const
{
    const auto cells = tableView_->visibleCells();
    // The closing row can only be the last visible cell. If that is another kind, the cast gives
    // null, which fillMoreCell accepts.
    return cells.isEmpty() ? nullptr : dynamic_cast<KillMoreCell *>(cells.last().get());
}

void TimedSaleViewController::fillMoreCell(KillMoreCell *cell) const
{
    using enum KillMoreCell::State;
    // A finished slot says so even while the loader is busy, for instance with a refresh.
    if (cell)
        cell->show(data().isAllDataLoaded ? AllLoaded : loader_.isLoading() ? Loading : Waiting);
}

int TimedSaleViewController::numberOfRows(ui::TableView &, int section)
{
    return rowAt({ section, 0 }) == Row::Banner ? 1 : data().kills.size() + 1;
}

double TimedSaleViewController::heightForRow(ui::TableView &, ui::IndexPath path)
{
    const Row row = rowAt(path);
    return row == Row::Banner ? KillBannerCell::Height : row == Row::Offer ? offerHeight_ : KillMoreCell::Height;
}

Ref<ui::TableCell> TimedSaleViewController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    if (rowAt(path) == Row::Offer)
        return offerCell(table, data(), path.row);
    if (rowAt(path) == Row::Banner) {
        const auto cell = table.reuse<KillBannerCell>("killHeaderCellIdentifier");
        cell->show(data().banner);
        return cell;
    }
    const auto cell = table.reuse<KillMoreCell>("loadMoreCellIdentifier");
    fillMoreCell(cell.get());
    return cell;
}

double TimedSaleViewController::heightForHeader(ui::TableView &, int section)
{
    // The tabs belong to the section with the products, so they come below the banner.
    // viewForHeader follows the same test, and the two have to agree.
    return rowAt({ section, 0 }) == Row::Banner ? 0 : KillHeaderView::Height;
}

Ref<ui::View> TimedSaleViewController::viewForHeader(ui::TableView &, int section)
{
    return rowAt({ section, 0 }) == Row::Banner ? nullptr : headerView_;
}

void TimedSaleViewController::didSelectRow(ui::TableView &, ui::IndexPath path)
{
    if (rowAt(path) == Row::More)
        return loader_.loadMore();
    // Asks for the status at the moment of the tap, since shownStatus_ may be a tick behind.
    // Offers open only while the slot is on sale.
    if (rowAt(path) == Row::Offer && statusOf(data()) == SeckillStatus::OnSale)
        VLUIUtils::actionForLinkURL("product://pid=" + data().kills[path.row]->product_id, pageId_, LogPage::Seckill);
}
