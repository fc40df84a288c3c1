#pragma once

#include "base/clock.h"
#include "base/value.h"
#include "features/sales/timed/kill_header_view.h"
#include "services/content/cms_service.h"
#include "shell/current_customer.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"
#include "ui/scrolling/refresh_control.h"
#include "ui/tables/table_view.h"

class KillMoreCell;

// A page of timed sales: a tab for each slot, a countdown, and the selected slot's products. Its two kinds differ in
// their rows, and in how they tell the time. Pages count for all slots together.
class TimedSaleViewController : public ui::ViewController, public ForAnybody, public ui::TableDataSource {
public:
    void noteTabsChanged(const Value &index); // Fit to observe a notice. Selects that slot, unless it is selected.

protected:
    TimedSaleViewController(const QString &pageId, qint64 seq, double offerHeight); // `seq` is the first tab to show.

    // The device's clock alone never opens or ends a slot.
    virtual bool knowsServerTime() const = 0;
    virtual void askServerTime() = 0;
    virtual SeckillStatus statusOf(const KillsList &slot) const = 0;
    virtual qint64 secondsLeft(const KillsList &slot) const = 0;
    virtual void catchUp(KillsList &) const {} // Writes into the slot what the clock has changed.
    virtual Ref<ui::TableCell> offerCell(ui::TableView &table, const KillsList &slot, int row) const = 0;

    void tick();

private:
    enum class Row { Banner, Offer, More };

    void viewDidLoad() override;
    void viewWillAppear() override;
    void viewDidDisappear() override { timer_.stop(); }

    void loadData(int page);
    void dataDidLoad(const VLCmsInfo &reply);
    void refreshTrigger();
    void setSelectedTab(qint64 index);
    void showSlot();
    void reloadRows();

    const KillsList &data() const; // The selected slot; a blank one while there are none.
    Row rowAt(ui::IndexPath path) const;
    KillMoreCell *moreCellInSight() const;
    void fillMoreCell(KillMoreCell *cell) const;

    int numberOfSections(ui::TableView &) override { return allData_.isEmpty() ? 0 : data().hasBanner() ? 2 : 1; }
    int numberOfRows(ui::TableView &, int section) override;
    double heightForRow(ui::TableView &, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    double heightForHeader(ui::TableView &, int section) override;
    Ref<ui::View> viewForHeader(ui::TableView &, int section) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    const QString pageId_;
    const double offerHeight_;
    QList<KillsList> allData_;
    qint64 selectedTab_;
    SeckillStatus shownStatus_ = SeckillStatus::Empty;
    int ticksWithoutTime_ = 0;

    VLCmsService service_;
    Loader loader_ { this, &TimedSaleViewController::loadData };
    Timer timer_;
    const Ref<ui::TableView> tableView_ = make<ui::TableView>();
    const Ref<ui::RefreshControl> refresh_ = make<ui::RefreshControl>();
    const Ref<KillHeaderView> headerView_;
};
