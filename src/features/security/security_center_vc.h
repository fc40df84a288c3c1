#pragma once

#include "services/account/user_service.h"
#include "shell/loading/loader.h"
#include "ui/tables/table_view.h"

// What guards the account: login password, mobile number and payment password, each with the way to change it.
class VLSecurityCenterVC : public ui::ViewController, public ui::TableDataSource {
public:
    VLSecurityCenterVC() { setTitle("安全中心"); }

    void refresh() { loader_.load(); }

private:
    enum Row { LoginPassword, Mobile, PaymentPassword, Rows };

    void viewDidLoad() override;
    void requestData();
    void getUserTelsAndEmailResult(const VLUserContacts &reply);
    void checkPaymentPasswordResult(const VLPaymentPasswordState &reply);
    void didFail();

    int numberOfRows(ui::TableView &, int) override { return loader_.hasContent() ? Rows : 0; }
    double heightForRow(ui::TableView &, ui::IndexPath) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &, ui::IndexPath path) override;

    void changeUserPassword();
    void handleBindingMobile();
    void handlePaymentPassword();
    void suggestBinding(const QString &question);

    QString mobile_;
    bool existVerifyType_ = false;
    bool existPaymentPassword_ = false;
    VLUserService service_;
    Loader loader_ { this, &VLSecurityCenterVC::requestData };
    const Ref<ui::TableView> table_ = make<ui::TableView>();
};
