#pragma once

#include "services/wallet/lottery_service.h"
#include "ui/entry/text_field.h"
#include "ui/screens/view_controller.h"
#include "ui/scrolling/scroll_view.h"

// What is wrong with the details of who claims a prize, in words for the customer. Null if nothing is.
QString claimantMistake(const LotterySubmitOrder &claimant);

// Asks for those details, before a customer's first ticket. It sends nothing itself.
class PerInformationCtrller : public ui::ViewController, public ui::TextDelegate, public ui::ScrollDelegate {
public:
    explicit PerInformationCtrller(Action<const LotterySubmitOrder &> postUserInfo);

private:
    void viewDidLoad() override;
    void addRow(
        ui::View &page, int row, const QString &caption, const QString &placeholder, const Ref<ui::TextField> &field);
    void submitButtonPressed();

    void didPressReturn(ui::TextField &field) override { field.endEditing(); }
    void willBeginDragging(ui::ScrollView &page) override { page.endEditing(); }

    const Action<const LotterySubmitOrder &> postUserInfo_;
    const Ref<ui::TextField> name_ = make<ui::TextField>();
    const Ref<ui::TextField> idCard_ = make<ui::TextField>();
    const Ref<ui::TextField> mobile_ = make<ui::TextField>();
};
