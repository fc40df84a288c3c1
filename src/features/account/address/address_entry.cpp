/*
 * Keeps an address in six text fields, checks it and sends it as a new address, a changed one or
 * the receiver of an order, depending on the purpose. The ids of the region live in item_, while
 * the other values are read from the fields at the time of saving. An editor has to call begin()
 * before a field gets the focus or save() runs, since both use its views and actions. A new
 * address is handed to the drafts when it is sent, and the next empty form starts from the draft
 * that is there.
 */
#include "features/account/address/address_entry.h"

#include "core/logs/user_operate_log.h"
#include "core/support/data.h"
#include "kit/overlays/toast.h"
#include "kit/palette.h"
#include "services/account/address_service.h"
#include "services/trade/order_service.h"
#include "shell/loading/unanswered_drafts.h"

namespace {

using Keys = ui::TextField::Keys;

// In the order of Field.
constexpr struct {
    const char *placeholder;
    Keys keys = Keys::Text;
    double offsetWhileEditing = 0; // Lifts it above the keyboard.
} Looks[] = {
    { "收货人姓名" },
    { "城市、地区" },
    { "街道地址" },
    { "邮编", Keys::Digits, 70 },
    { "手机", Keys::Digits, 100 },
    { "固定电话", Keys::Numbers, 130 },
};

constexpr double ToastSeconds = 3;
constexpr auto NewAddressForm = "new address";
using Drafts = UnansweredDrafts<AddressListItem>;

}

// For a new address the item passed in is ignored in favour of the draft. The fields are made in
// the body, after purpose_ and item_ are set, because makeField() asks isLocked().
AddressEntry::AddressEntry(Purpose purpose, const AddressListItem &item, const QString &orderId)
    : purpose_(purpose)
    , orderId_(orderId)
    , item_(purpose == Purpose::NewAddress ? Drafts::take(NewAddressForm) : item)
{
    makeField(Name, item_.name);
    makeField(Area, item_.areaFieldText());
    makeField(Street, item_.address_detail);
    makeField(ZipCode, item_.zip);
    makeField(CellPhone, item_.phone);
    makeField(LandLine, item_.telephone);
}

void AddressEntry::makeField(Field field, const QString &text)
{
    fields_[field] = make<ui::TextField>();
    ui::TextField &box = *fields_[field];
    box.setTextColor(Palette::ink);
    box.setPlaceholder(Looks[field].placeholder);
    box.setText(text);
    box.setKeys(Looks[field].keys);
    box.setReturnKey(field == LandLine ? ui::TextField::ReturnKey::Done : ui::TextField::ReturnKey::Next);
    box.setClearButton(true);
    box.setDelegate(this);
    box.setEnabled(!isLocked(field));
    box.setAlpha(isLocked(field) ? 0.4 : 1);
}

QString AddressEntry::title() const
{
    return purpose_ == Purpose::NewAddress ? "新增收货地址" : "修改收货人信息";
}

void AddressEntry::begin(const Editor &editor)
{
    editor_ = editor;
    editor.scrollView->setDelegate(this);
    const bool isNew = purpose_ == Purpose::NewAddress;
    UserOperateLog::addUserOperate(LogPage::AddressBook, isNew ? LogEvent::NewAddress : LogEvent::ChangeAddress);
}

// Ids and names have to change together: the field shows the names, but firstOmission() and the
// requests go by the ids.
void AddressEntry::setRegion(const QString &pid, const QString &cid, const QString &tid, const QStringList &names)
{
    item_.pid = pid;
    item_.cid = cid;
    item_.tid = tid;
    fields_[Area]->setText(names.join(','));
}

// The request for an order's receiver carries the name and the two numbers but no place, so the
// fields of the place can't be edited there.
bool AddressEntry::isLocked(Field field) const
{
    return purpose_ == Purpose::OrderReceiver && (field == Area || field == Street || field == ZipCode);
}

// fields_ is in the order of Field, so the position is the field. A view that isn't among them
// gives Fields, which is no valid index for Looks.
AddressEntry::Field AddressEntry::fieldOf(const ui::TextField &view) const
{
    return Field(std::ranges::find(fields_, &view, &Ref<ui::TextField>::get) - fields_.begin());
}

// A null text would be left out of the request, and a number that was erased would stay on the server.
QString AddressEntry::textOf(Field field) const
{
    const QString text = fields_[field]->text();
    return text.isNull() ? "" : text;
}

bool AddressEntry::shouldBeginEditing(ui::TextField &view)
{
    // The region can't be typed, since its ids come from the picker. Refusing the focus keeps the
    // keyboard away, and an open one is closed before the picker comes.
    if (fieldOf(view) != Area)
        return true;
    editor_.scrollView->endEditing();
    editor_.pickRegion();
    return false;
}

void AddressEntry::didBeginEditing(ui::TextField &view)
{
    // The offset counts from the top of the form: going from the mobile number at 100 back to the
    // name at 0 scrolls up again.
    editor_.scrollView->setContentOffset({ 0, Looks[fieldOf(view)].offsetWhileEditing }, ui::Animated::Yes);
}

bool AddressEntry::shouldChangeText(ui::TextField &view, int, int, const QString &replacement)
{
    const auto fitsNumber = [](QChar character) { return QStringView(u"0123456789()-").contains(character); };
    // A pasted text is refused whole if one character doesn't fit. Erasing gives an empty
    // replacement, for which all_of is true.
    return fieldOf(view) != LandLine || std::ranges::all_of(replacement, fitsNumber);
}

void AddressEntry::didPressReturn(ui::TextField &current)
{
    // Locked fields are skipped: for an order's receiver, Return in the name leads straight to the
    // mobile number. After the last field the form scrolls back and the editor's action runs.
    for (int next = fieldOf(current) + 1; next < Fields; ++next) {
        if (!isLocked(Field(next)))
            return fields_[next]->focus();
    }
    editor_.scrollView->endEditing();
    editor_.scrollView->setContentOffset({}, ui::Animated::Yes);
    editor_.didTypeLastField();
}

// The address as it stands in the form, to be kept as a draft. It has no address_id, as a new
// address has none yet.
AddressListItem AddressEntry::written() const
{
    return { .name = textOf(Name),
        .phone = textOf(CellPhone),
        .telephone = textOf(LandLine),
        .pid = item_.pid,
        .cid = item_.cid,
        .tid = item_.tid,
        .area = textOf(Area),
        .address_detail = textOf(Street),
        .zip = textOf(ZipCode) };
}

// The draft is taken out and put back unless the book has it. Without an id, the comparison goes
// by the displayed texts, which drop empty parts, so an erased number in the draft equals a
// missing one in the book.
void AddressEntry::forgetArrived(const QList<AddressListItem> &book)
{
    const AddressListItem draft = Drafts::take(NewAddressForm);
    const auto isDraft = [&](const AddressListItem &item) {
        return item.contactText() == draft.contactText() && item.placeText() == draft.placeText();
    };
    if (!draft.name.isEmpty() && std::ranges::none_of(book, isDraft))
        Drafts::keep(NewAddressForm, draft);
}

QString AddressEntry::firstOmission() const
{
    const auto lacks = [this](Field field) { return !isLocked(field) && textOf(field).isEmpty(); };
    if (lacks(Name))
        return "您还未填写收货人姓名";
    // The id is checked instead of the text, because names without an id couldn't be sent as a
    // region.
    if (!isLocked(Area) && item_.pid.isEmpty())
        return "您还未填写所在地区";
    if (lacks(Street))
        return "您还未填写详细地址";
    if (lacks(ZipCode))
        return "您还未填写邮政编码";
    // One number is enough: with the mobile number empty and the landline filled, the form passes.
    if (lacks(CellPhone) && lacks(LandLine))
        return "手机和固话，请选择其中一项填写";
    return {};
}

void AddressEntry::save()
{
    if (const QString omission = firstOmission(); !omission.isNull())
        return VLToast::showToast(omission, ToastSeconds);
    // A second tap while a request is under way does nothing and isn't logged.
    if (saving_.isBusy())
        return;
    UserOperateLog::addUserOperate(LogPage::AddressEditor, LogEvent::SaveAddress);
    const bool isNew = purpose_ == Purpose::NewAddress;
    // Works from copies of the text and the action, without a pointer to this entry, because it is
    // passed on as an unowned action.
    const auto refused
        = [failure = isNew ? "新增地址失败" : "修改地址失败", then = editor_.refused](const VLModel &reply) {
              const bool hasReason = VLFunction::checkStringValid(reply.errorMsg);
              VLToast::showToast(hasReason ? QString("%1:%2").arg(failure, reply.errorMsg) : failure, ToastSeconds);
              then();
          };
    // Sending a change again writes the same values, but adding again could make a second address.
    // So a new address isn't marked as harmless twice.
    const SendingOptions options { .waiting = editor_.masksWhileSaving ? Waiting::mask() : Waiting::resting(),
        .doubt = "地址可能已经保存，请先查看收货地址。",
        .isHarmlessTwice = !isNew,
        .toastSeconds = ToastSeconds,
        .refused = Action<const VLModel &>::unowned(refused) };
    saving_.setUp(*editor_.saveButton, isNew ? Drafts::keeping(NewAddressForm, written(), options) : options);

    if (purpose_ == Purpose::OrderReceiver) {
        ReceiverOrder change;
        change.order_id = orderId_;
        change.receiver_name = textOf(Name);
        change.receiver_mobile_tel = textOf(CellPhone);
        change.receiver_tel = textOf(LandLine);
        saving_.send({ this, &AddressEntry::didSave }, &VLOrderService::ReceiverupdateOrder, change);
        return;
    }
    const AddressForm form { .province_id = item_.pid,
        .city_id = item_.cid,
        .region_id = item_.tid,
        .address_detail = textOf(Street),
        .receiver_name = textOf(Name),
        .postcode = textOf(ZipCode),
        .mobile = textOf(CellPhone),
        .tel = textOf(LandLine) };
    if (!isNew) {
        saving_.send(
            { this, &AddressEntry::didSave }, &VLAddressService::modifyAddressByAddressId, item_.address_id, form);
        return;
    }
    // A new address has no id to name it by, so the typed texts, one to a line, go along with the
    // request.
    QStringList typed;
    for (const auto &field : fields_)
        typed += field->text();
    // The draft goes before didSave() runs the editor's action, which may close the form; a new
    // form opened after that must not begin with an address that has been saved.
    const auto didAdd = [didSave = Action<const VLModel &>(this, &AddressEntry::didSave)](const VLModel &reply) {
        Drafts::drop(NewAddressForm);
        didSave(reply);
    };
    saving_.send(Things(NewAddressForm, { typed.join('\n') }), Action<const VLAddress &>::unowned(didAdd),
        &VLAddressService::addAddress, form);
}

void AddressEntry::didSave(const VLModel &reply)
{
    saving_.rest();
    // The words about a reward arrive in a field called errorMsg, although the save has succeeded.
    if (const QString reward = reply.dictOriginalData["task_msg"]["errorMsg"].text(); !reward.isEmpty())
        editor_.rewarded(reward);
    editor_.saved();
}
