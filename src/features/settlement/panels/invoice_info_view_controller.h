#pragma once

#include "features/settlement/panels/invoice_title_composer.h"
#include "features/settlement/settlement_rules.h"

// Says which invoice a pending order gets: none, or a title with a content. A tap on a content saves at once.
class InvoiceInfoViewController : public ui::ViewController {
public:
    InvoiceInfoViewController(InvoicePlace place, const QString &key, const InvoiceChoice &last, Action<> updata);

private:
    void viewDidLoad() override;
    void request();
    void invoiceTypeDataDidLoad(const InvoiceType &reply);
    void savedInvoiceDidLoad(const VLInvoiceList &reply);

    void showChoices();
    void addTitle(const QString &title, Action<> deleted = {});
    void addComposerRow();
    void setEditing(bool isEditing);

    void toggleNoInvoice();
    void toggleTitle(const QString &title);
    void save(const InvoiceChoice &choice);
    void deleteTitle(const QString &invoiceId);
    void addNewSuccess(const InvoiceChoice &choice);

    const InvoicePlace place_;
    const QString key_;
    const Action<> updata_;
    InvoiceChoice last_;

    QStringList contents_;
    Records<VLInvoice> savedTitles_;
    bool wantsNone_;
    InvoiceChoice ticked_; // The contents show under this title, if it is listed.

    VLCheckOutService invoiceService_;
    Loader loader_ { this, &InvoiceInfoViewController::request };
    OrderChange change_;
    Sending deletion_ { this };
    const Ref<FixedTable> table_ = make<FixedTable>();
    Ref<ui::Button> editButton_;
};
