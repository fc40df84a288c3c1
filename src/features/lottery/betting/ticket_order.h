#pragma once

#include "services/wallet/lottery_service.h"
#include "shell/loading/loader.h"
#include "ui/screens/view_controller.h"

// A member of the screens that show one ticket and offer to pay it.
class TicketOrder {
public:
    TicketOrder(ui::ViewController &screen, const QString &orderId, Action<> changed);

    void update(); // At each appearance: it may have been paid meanwhile. A failure leaves what was known.

    const QString &orderId() const { return orderId_; }
    const VLLotteryOrderItem &detail() const { return *detail_; } // Blank until the shop has answered.
    const QStringList &betLines() const { return betLines_; }
    QString periodText() const;
    QString totalText() const;

    bool isOwed() const; // The shop has called it unpaid since the last update().
    bool hasButton() const; // Pays what is owed. After a failure it asks again.
    Ref<ui::View> button(QRectF frame, double fontSize);

private:
    enum class State { Asking, Known, Failed };

    void setState(State state);
    void requestDetail();
    void lotteryLoadData(const VLModel &reply);
    void selectPaypress();

    ui::ViewController &screen_;
    const QString orderId_;
    const Action<> changed_;
    VLLotteryService service_;
    Loader loader_ { &screen_, [this] { requestDetail(); } };
    Shared<VLLotteryOrderItem> detail_;
    QStringList betLines_;
    State state_ = State::Asking;
};

// A line of a ticket's block.
struct TicketFact {
    QString caption;
    QString value;
    bool isRed = false;
};

void addTicketFacts(ui::View &host, QPointF firstValue, double fontSize, const QList<TicketFact> &facts); // 18 apart.
void addBottomLine(ui::View &row);
