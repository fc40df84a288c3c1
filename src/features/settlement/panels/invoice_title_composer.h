#pragma once

#include "features/settlement/panels/order_change.h"
#include "features/settlement/settlement_rules.h"
#include "kit/panels/side_panel.h"
#include "kit/tables/fixed_table.h"
#include "services/trade/check_out_service.h"
#include "ui/entry/text_field.h"

struct InvoiceChoice {
    static constexpr auto Personal = "个人"; // The title that everybody has.

    static InvoiceChoice of(const auto &order) // Blank for an order that gets no invoice.
    {
        using SettlementRules::realText;
        return integerOf(order.invoice_need) < 1
            ? InvoiceChoice()
            : InvoiceChoice { realText(order.invoice_title), realText(order.invoice_content) };
    }

    QString title = {};
    QString content = {};
};

// The older settlement pushes the invoice screens. Then the navigation bar takes the place of their own.
enum class InvoicePlace { Panel, Pushed };
Ref<ui::Button> setUpInvoiceScreen(
    ui::ViewController &screen, InvoicePlace place, const Ref<ui::View> &body, const SidePanel::Bar &bar);

// Adds a company's title to the saved ones and, with a content, makes it the pending order's invoice.
class InvoiceTitleComposer : public ui::ViewController, public ui::TextDelegate, public ui::ScrollDelegate {
public:
    InvoiceTitleComposer(InvoicePlace place, const QString &key, const QStringList &contents, Action<> updata,
        Action<const InvoiceChoice &> added);

private:
    void viewDidLoad() override;
    void viewDidAppear() override { titleField_->focus(); }
    void didPressReturn(ui::TextField &) override { view().endEditing(); }
    void willBeginDragging(ui::ScrollView &) override { view().endEditing(); }

    void showForm();
    void addHeading(const QString &text);
    void saveNewInvoice();

    const InvoicePlace place_;
    const QString key_;
    const QStringList contents_;
    const Action<const InvoiceChoice &> added_;
    qsizetype selectedType_ = -1;

    OrderChange change_;
    const Ref<FixedTable> table_ = make<FixedTable>();
    const Ref<ui::TextField> titleField_ = make<ui::TextField>();
};
