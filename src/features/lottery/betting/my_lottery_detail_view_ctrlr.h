#pragma once

#include "features/lottery/betting/ticket_order.h"
#include "ui/scrolling/scroll_view.h"

QString claimantLine(const VLLotteryOrderItem &ticket); // With most of the identity number hidden.

// One ticket: its order, what it has won, its numbers, and who gets the prize.
class MyLotteryDetailViewCtrlr : public ui::ViewController {
public:
    explicit MyLotteryDetailViewCtrlr(const QString &orderId);

private:
    void viewDidLoad() override;
    void viewWillAppear() override { order_.update(); }

    void updateDetailView();
    ui::View &addBlock(double height, const QString &caption = {}); // Below the others.
    void addOrder();
    void addPrize();
    void addBet();
    void addClaimant();

    const Ref<ui::ScrollView> page_ = make<ui::ScrollView>();
    TicketOrder order_;
};
