/*
 * Loads the contents a shop allows and then the saved titles, and shows them as rows, with the
 * contents below the ticked title. Taps change wantsNone_ and ticked_ and rebuild the rows through
 * showChoices; choosing no invoice or a content is also sent through change_. last_ moves only
 * after the server has accepted, so each load of the titles can start again from the accepted
 * choice.
 */
#include "features/settlement/panels/invoice_info_view_controller.h"

#include "base/user_defaults.h"
#include "kit/dialogs/alert_view.h"
#include "kit/overlays/toast.h"
#include "kit/panels/side_panel.h"
#include "kit/view_parts.h"
#include "ui/views/image_view.h"

static constexpr auto LastInvoiceTitleKey = "lastInvoiceTitle";
static constexpr auto LastInvoiceContentKey = "lastInvoiceContent";
static constexpr int NoSavedTitles = 2; // An error code.

// An empty last title means no invoice, so that row starts out ticked. updata is kept besides
// change_, because the composer gets it too.
InvoiceInfoViewController::InvoiceInfoViewController(
    InvoicePlace place, const QString &key, const InvoiceChoice &last, Action<> updata)
    : place_(place)
    , key_(key)
    , updata_(updata)
    , last_(last)
    , wantsNone_(last.title.isEmpty())
    , change_(this, updata)
{
}

void InvoiceInfoViewController::viewDidLoad()
{
    const Action<> toggleEditing { this, [this] { setEditing(!table_->isEditing()); } };
    editButton_ = setUpInvoiceScreen(*this, place_, table_, { "开具发票", { "编辑", toggleEditing } });
    LoaderOptions options = change_.loadingOfChoices();
    // Having no saved titles counts as an answer, so the rows for no invoice, the personal title
    // and a new title still show.
    options.emptyCodes = { NoSavedTitles };
    loader_.setUp(*table_, options);
    loader_.load();
    deletion_.setUp(*table_,
        { .isHarmlessTwice = true,
            .login = SendingOptions::Login::Never,
            .refused = change_.refused(),
            .reload = { this, [this] { loader_.load(); } } });
}

// The contents come first: without any, there is nothing to choose.
void InvoiceInfoViewController::request()
{
    if (contents_.isEmpty())
        invoiceService_.listInvoiceType(key_, loader_.expect(this, &InvoiceInfoViewController::invoiceTypeDataDidLoad));
    else
        invoiceService_.listInvoiceByShop(key_, loader_.expect(this, &InvoiceInfoViewController::savedInvoiceDidLoad));
}

void InvoiceInfoViewController::invoiceTypeDataDidLoad(const InvoiceType &reply)
{
    contents_ = reply.typeArray;
    // contents_ is filled now, so this load takes the other branch of request and asks for the
    // saved titles.
    if (!contents_.isEmpty())
        return loader_.load();
    const auto close = [this] { place_ == InvoicePlace::Panel ? SidePanel::close() : leave(); };
    VLAlertView::callAlertWhenFree({}, "您好，此商家暂不支持开具发票！", { "确定", { this, close } });
}

void InvoiceInfoViewController::savedInvoiceDidLoad(const VLInvoiceList &reply)
{
    savedTitles_ = reply.invoiceList;
    ticked_ = last_;
    // Only the content is filled in from the last accepted choice; it shows as ticked once a title
    // is open.
    if (ticked_.content.isEmpty())
        ticked_.content = UserDefaults::value(LastInvoiceContentKey).text();
    setEditing(false);
    showChoices();
}

void InvoiceInfoViewController::showChoices()
{
    table_->removeRows();
    ui::View &none = SidePanel::addTickRow(*table_,
        { .height = 40,
            .isTicked = wantsNone_,
            .tapped = { this, &InvoiceInfoViewController::toggleNoInvoice },
            .mark = SidePanel::TickRow::Radio });
    addLabel(none, { 34, 0, 200, 40 }, "不开发票", 14, Palette::mid);

    addTitle(InvoiceChoice::Personal);
    // The id is copied into the action, which therefore doesn't depend on savedTitles_, a list
    // that each load replaces.
    for (const auto &saved : std::as_const(savedTitles_))
        addTitle(saved->invoice_title, { this, [this, id = saved->vl_id] { deleteTitle(id); } });
    addComposerRow();
    table_->reload();
}

void InvoiceInfoViewController::addTitle(const QString &title, Action<> deleted)
{
    // ticked_.title is empty when no title is chosen, so without the first test a saved title
    // without text would count as open.
    const bool isOpen = !title.isEmpty() && title == ticked_.title;
    ui::View &row = SidePanel::addTickRow(*table_,
        { .isTicked = isOpen,
            .tapped = { this, [this, title] { toggleTitle(title); } },
            .deleted = deleted,
            .mark = SidePanel::TickRow::Radio,
            .isDimmed = wantsNone_ });
    addLabel(row, { 34, 0, row.width() - 44, 44 }, title, 13).setResizing(ui::FlexibleWidth);

    // A closed title loops over an empty list and gets no content rows.
    for (const QString &content : isOpen ? contents_ : QStringList()) {
        ui::View &contentRow = SidePanel::addTickRow(*table_,
            { .isTicked = content == ticked_.content,
                .tapped = { this,
                    [this, title, content] {
                        save({ title, content });
                    } },
                .markLeft = 30 });
        addLabel(contentRow, { 55, 0, 200, 44 }, content, 13, Palette::dark);
    }
}

void InvoiceInfoViewController::addComposerRow()
{
    const auto compose = [this] {
        const Action<const InvoiceChoice &> added { this, &InvoiceInfoViewController::addNewSuccess };
        push(make<InvoiceTitleComposer>(place_, key_, contents_, updata_, added));
    };
    ui::TableCell &row = table_->addRow(40, { this, compose });
    row.content().add(make<ui::ImageView>(QRectF(8, 11, 18, 18), "add"));
    addLabel(row.content(), { 34, 0, 200, 40 }, "新增发票", 14);
    UIFactory::addLine(row, UIFactory::AtBottom);
}

void InvoiceInfoViewController::setEditing(bool isEditing)
{
    table_->setEditing(isEditing, ui::Animated::Yes);
    editButton_->setTitle(isEditing ? "完成" : "编辑");
}

void InvoiceInfoViewController::toggleNoInvoice()
{
    wantsNone_ = !wantsNone_;
    // No invoice and a title exclude each other, so the title is dropped.
    ticked_ = {};
    showChoices();
    // Unticking only opens the titles for choice again; there is nothing to send until a content
    // is tapped.
    if (!wantsNone_)
        return;
    const auto accepted = [this] {
        last_ = {};
        SidePanel::close();
    };
    change_.send({ .accepted = { this, accepted } }, &VLCheckOutService::cancelInvoice, key_);
}

void InvoiceInfoViewController::toggleTitle(const QString &title)
{
    wantsNone_ = false;
    // A tap on the open title closes it. A tap on another one opens that with an empty content, so
    // none of its contents is ticked yet.
    ticked_ = { title == ticked_.title ? QString() : title };
    showChoices();
}

void InvoiceInfoViewController::save(const InvoiceChoice &choice)
{
    // Stands before ticked_ changes, or the rows would show another choice than the one on its
    // way.
    if (change_.isBusy())
        return;
    ticked_ = choice;
    showChoices();
    const auto accepted = [this, choice] {
        // Remembered only once accepted, so a refused choice isn't offered as the last one.
        last_ = choice;
        UserDefaults::set(LastInvoiceTitleKey, choice.title);
        UserDefaults::set(LastInvoiceContentKey, choice.content);
        SidePanel::close();
    };
    change_.send(
        { .accepted = { this, accepted } }, &VLCheckOutService::submitInvoice, key_, choice.title, choice.content);
}

void InvoiceInfoViewController::deleteTitle(const QString &invoiceId)
{
    // The rows aren't touched here; the new load brings the list without the title.
    deletion_.send({ this, [this] { loader_.load(); } }, &VLCheckOutService::delInvoiceByID, invoiceId, key_);
}

void InvoiceInfoViewController::addNewSuccess(const InvoiceChoice &choice)
{
    // In the panel, a new title ends the choice. On a pushed page the list loads again, and
    // savedInvoiceDidLoad opens the new title with its content ticked.
    if (place_ == InvoicePlace::Panel)
        return SidePanel::close();
    last_ = choice;
    wantsNone_ = false;
    loader_.load();
}
