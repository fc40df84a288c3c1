#pragma once

#include "features/lottery/partner_page.h"
#include "kit/waiting/asking.h"
#include "shell/loading/sending.h"

// The partner's page for choosing numbers. It hands over a bet as a link, which this screen makes an order.
class LottertichketViewController : public ui::ViewController, public ui::WebDelegate {
public:
    LottertichketViewController();

private:
    void viewDidLoad() override { page_.show(this); }
    void viewWillAppear() override { setBarHidden(true, ui::Animated::Yes); }

    bool shouldLoad(ui::WebPage &, const QString &url, bool) override;
    void didFinishLoad(ui::WebPage &) override { isOwnLoad_ = false; }

    // The steps of a bet. Each hands it on, so that nothing that the page does meanwhile can change it.
    bool isBetUnderWay() const;
    void beginBet(const QString &bet);
    void logInFor(const QString &bet);
    void askForStatus(const QString &bet);
    void lotteryStatusLoadData(const QString &bet, const VLModel &status);
    void submit(const QString &bet, const LotterySubmitOrder &buyer);
    void didOrder(const VLModel &order);

    PartnerPage page_;
    QStringList partnerHosts_; // Of the address that the shop has named, and of its redirects.
    bool isOwnLoad_ = false; // That address is being fetched.
    VLLotteryService betService_;
    Asking asking_;
    Sending sending_ { this,
        { .doubt = "投注可能已经提交，请先查看“我的订单”。", .news = "投注已提交，请到“我的订单”查看" } };
    Weak<ui::ViewController> form_;
    bool isOrdered_ = false;
};
