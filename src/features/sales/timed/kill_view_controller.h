#pragma once

#include "core/session/server_clock.h"
#include "features/sales/timed/timed_sale_view_controller.h"

// Behind kill://. The page says how each slot stands, and the countdown to its first product's date changes that.
class KillViewController : public TimedSaleViewController {
public:
    KillViewController(const QString &pageId, qint64 seq);

private:
    bool knowsServerTime() const override { return serverClock_.has_value(); }
    void askServerTime() override;
    void timeDidLoad(const Value &reply);

    SeckillStatus statusOf(const KillsList &slot) const override;
    qint64 secondsLeft(const KillsList &slot) const override;
    void catchUp(KillsList &slot) const override;
    Ref<ui::TableCell> offerCell(ui::TableView &table, const KillsList &slot, int row) const override;

    std::optional<ServerClock> serverClock_;
};

// Behind seckill://. Each slot has its dates, and the server's clock says how it stands.
class SeckillViewController : public TimedSaleViewController {
public:
    SeckillViewController(const QString &pageId, qint64 seq);

private:
    bool knowsServerTime() const override;
    void askServerTime() override;
    SeckillStatus statusOf(const KillsList &slot) const override;
    qint64 secondsLeft(const KillsList &slot) const override;
    Ref<ui::TableCell> offerCell(ui::TableView &table, const KillsList &slot, int row) const override;
};
