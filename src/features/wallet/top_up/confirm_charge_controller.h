#pragma once

#include "services/wallet/charge_service.h"
#include "shell/loading/loader.h"
#include "shell/loading/sending.h"
#include "ui/controls/button.h"
#include "ui/controls/switch.h"
#include "ui/screens/view_controller.h"
#include "ui/scrolling/scroll_view.h"
#include "ui/views/label.h"

// The second step of a top-up: what will be bought, whether the balance pays for it, and the order.
class ConfirmChargeController : public ui::ViewController {
public:
    ConfirmChargeController(const ChargeOrderForm &order, const QString &regionAndCarrier);

private:
    void viewDidLoad() override;

    void addOrderRows();
    void addBalanceRows();
    void showBalanceRows();
    void getBalance();
    void balanceDidLoad(const VLChargeBalance &balance);
    void showStillToPay(const QString &amount);

    void todoTaskButtonPressed();
    void orderWasRefused(const VLModel &reply);
    void didOrder(const VLChargeMakeOrderResult &result);
    void goOnWithOrder();

    const ChargeOrderForm order_; // Without the balance.
    const QString regionAndCarrier_;
    std::optional<VLChargeMakeOrderResult> madeOrder_; // A further one begins on the screen before.
    QString usableBalance_ = "0"; // For this order, in the server's digits.
    VLChargeService service_;
    Loader loader_ { this, &ConfirmChargeController::getBalance };
    Sending sending_ { this };

    const Ref<ui::ScrollView> page_ = make<ui::ScrollView>();
    const Ref<ui::Switch> balanceSwitch_ = make<ui::Switch>(QPointF(226, 9));
    Ref<ui::View> balanceRows_;
    Ref<ui::Label> balanceLabel_;
    Ref<ui::Label> usingLabel_;
    Ref<ui::Label> stillPayLabel_;
    Ref<ui::Label> stillPayRightLabel_;
    const Ref<ui::Button> payButton_;
};
