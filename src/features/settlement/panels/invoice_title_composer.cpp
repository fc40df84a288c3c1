/*
 * Lets the customer enter a company title, pick one of the given contents and send both as a new
 * invoice title. A tap on a content rebuilds the form around the same text field, and
 * saveNewInvoice checks both parts before change_ sends them. setUpInvoiceScreen serves the
 * invoice screens in either place, with the side panel's bar or the navigation bar.
 */
#include "features/settlement/panels/invoice_title_composer.h"

#include "kit/overlays/progress_marks.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "ui/screens/navigation_controller.h"

// Hands back the bar's right button, so that a caller can change its title later.
Ref<ui::Button> setUpInvoiceScreen(
    ui::ViewController &screen, InvoicePlace place, const Ref<ui::View> &body, const SidePanel::Bar &bar)
{
    if (place == InvoicePlace::Panel)
        return SidePanel::setUp(screen, body, bar);
    const Ref<ui::Button> button = ui::barButton(bar.right.title, bar.right.action);
    screen.setTitle(bar.title);
    screen.navigationItem().setRight({ button });
    setHidesTabBarWhenViewWillAppear(screen);
    fillWith(screen.view(), body);
    return button;
}

InvoiceTitleComposer::InvoiceTitleComposer(InvoicePlace place, const QString &key, const QStringList &contents,
    Action<> updata, Action<const InvoiceChoice &> added)
    : place_(place)
    , key_(key)
    , contents_(contents)
    , added_(std::move(added))
    , change_(this, std::move(updata))
{
}

void InvoiceTitleComposer::viewDidLoad()
{
    setUpInvoiceScreen(
        *this, place_, table_, { "新增发票", { "保存", { this, &InvoiceTitleComposer::saveNewInvoice } }, "tan" });
    table_->setDelegate(this);
    titleField_->setFrame({ 15, 0, table_->width() - 30, 44 });
    titleField_->setPlaceholder("请输入公司名称");
    titleField_->setFont(12);
    titleField_->setReturnKey(ui::TextField::ReturnKey::Done);
    titleField_->setDelegate(this);
    showForm();
}

void InvoiceTitleComposer::showForm()
{
    // titleField_ is a member and outlives its row, so the text typed so far survives the
    // rebuilding.
    table_->removeRows();
    addHeading("发票抬头");
    ui::TableCell &titleRow = table_->addRow(44);
    titleRow.setBackground(Palette::white);
    titleRow.add(titleField_);
    UIFactory::addLine(titleRow, UIFactory::AtBottom);

    addHeading("发票内容");
    for (qsizetype index = 0; index < contents_.size(); ++index) {
        const auto choose = [this, index] {
            view().endEditing();
            selectedType_ = index;
            showForm();
        };
        ui::View &row
            = SidePanel::addTickRow(*table_, { .isTicked = index == selectedType_, .tapped = { this, choose } });
        addLabel(row, { 34, 0, 200, 44 }, contents_[index], 13);
    }
    table_->reload();
}

void InvoiceTitleComposer::addHeading(const QString &text)
{
    ui::TableCell &row = table_->addRow(35);
    addLabel(row, { 10, 10, 250, 20 }, text, 14);
    UIFactory::addLine(row, UIFactory::AtBottom);
}

void InvoiceTitleComposer::saveNewInvoice()
{
    constexpr double WarningSeconds = 3;
    // Without a ticked content, value yields an empty string; the test of selectedType_ below
    // stops that before it is sent.
    const InvoiceChoice choice { titleField_->text(), contents_.value(selectedType_) };
    view().endEditing();
    // The personal title is refused too, as the list of titles has a fixed row for it.
    if (choice.title.isEmpty() || choice.title == InvoiceChoice::Personal)
        return showWarningAddedTo(view(), "请输入正确的发票抬头").hideAfter(WarningSeconds);
    if (selectedType_ < 0)
        return showWarningAddedTo(view(), "请选择正确的发票内容").hideAfter(WarningSeconds);

    // added_ closes the side panel itself when the form is shown there, so only a pushed form
    // still has to leave.
    const auto accepted = [this, choice] {
        added_(choice);
        if (place_ == InvoicePlace::Pushed)
            leave();
    };
    change_.send(
        { .accepted = { this, accepted } }, &VLCheckOutService::addInvoiceTitle, choice.title, choice.content, key_);
}
