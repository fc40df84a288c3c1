#include "features/account/address/single_address_view_controller.h"

#include "core/logs/user_operate_log.h"
#include "core/support/data.h"
#include "kit/labels/styled_labels.h"
#include "kit/overlays/slide_layer.h"
#include "kit/overlays/toast.h"
#include "kit/tab_bar_flag.h"
#include "kit/view_parts.h"
#include "shell/screens.h"
#include "ui/screens/navigation_controller.h"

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

}

SingleAddressViewController::SingleAddressViewController(Purpose purpose, const AddressListItem &item)
    : purpose_(purpose)
    , item_(item)
{
    setTitle(purpose == Purpose::NewAddress ? "新增收货地址" : "修改收货人信息");
    setHidesTabBarWhenViewWillAppear(*this);
}

SingleAddressViewController::SingleAddressViewController(Action<const QString &> rewarded)
    : SingleAddressViewController(Purpose::NewAddress, {})
{
    rewarded_ = rewarded;
}

SingleAddressViewController::SingleAddressViewController(const AddressListItem &saved)
    : SingleAddressViewController(Purpose::SavedAddress, saved)
{
}

SingleAddressViewController::SingleAddressViewController(const OrderReceiver &receiver, Action<> saved)
    : SingleAddressViewController(Purpose::OrderReceiver,
        { .name = receiver.name,
            .phone = receiver.phone,
            .telephone = receiver.telephone,
            .area = receiver.area,
            .address_detail = receiver.address_detail,
            .zip = receiver.zip })
{
    orderId_ = receiver.order_id;
    saved_ = saved;
}

void SingleAddressViewController::viewDidLoad()
{
    saveButton_ = ui::barButton("保存", { this, &SingleAddressViewController::saveBtn });
    navigationItem().setRight({ saveButton_ });

    view().setBackground(Palette::page);
    fillWith(view(), scrollView_);
    scrollView_->setAlwaysBounces(Qt::Vertical);
    scrollView_->setDelegate(this);

    addField(Name, item_.name);
    addField(Area, item_.areaFieldText());
    addField(Street, item_.address_detail);
    addField(ZipCode, item_.zip);
    addField(CellPhone, item_.phone);
    addField(LandLine, item_.telephone);
    scrollView_->add(UIFactory::commonUILabelWithTitle("手机和固定电话，选择其中一项填写即可",
        { 0, fields_[LandLine]->frame().bottom() + 10, view().width(), 25 }, Palette::soft, Qt::AlignCenter, 14));

    const bool isNew = purpose_ == Purpose::NewAddress;
    UserOperateLog::addUserOperate(LogPage::AddressBook, isNew ? LogEvent::NewAddress : LogEvent::ChangeAddress);
    if (!item_.name.isEmpty())
        fields_[Name]->focus();
}

void SingleAddressViewController::addField(Field field, const QString &text)
{
    fields_[field] = make<ui::TextField>(QRectF(15, 10 + 45 * int(field), view().width() - 30, 33));
    ui::TextField &box = scrollView_->add(fields_[field]);
    box.setBackground(Palette::white);
    box.setBorder(1, Palette::line);
    box.setInset({ 10, 0, 0, 0 });
    box.setFont(14);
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

bool SingleAddressViewController::isLocked(Field field) const
{
    return purpose_ == Purpose::OrderReceiver && (field == Area || field == Street || field == ZipCode);
}

SingleAddressViewController::Field SingleAddressViewController::fieldOf(const ui::TextField &view) const
{
    return Field(std::ranges::find(fields_, &view, &Ref<ui::TextField>::get) - fields_.begin());
}

// A null text would be left out of the request, and a number that was erased would stay on the server.
QString SingleAddressViewController::textOf(Field field) const
{
    const QString text = fields_[field]->text();
    return text.isNull() ? "" : text;
}

bool SingleAddressViewController::shouldBeginEditing(ui::TextField &view)
{
    if (fieldOf(view) != Area)
        return true;
    pickRegion();
    return false;
}

void SingleAddressViewController::didBeginEditing(ui::TextField &view)
{
    scrollView_->setContentOffset({ 0, Looks[fieldOf(view)].offsetWhileEditing }, ui::Animated::Yes);
}

bool SingleAddressViewController::shouldChangeText(ui::TextField &view, int, int, const QString &replacement)
{
    const auto fitsNumber = [](QChar character) { return QStringView(u"0123456789()-").contains(character); };
    return fieldOf(view) != LandLine || std::ranges::all_of(replacement, fitsNumber);
}

void SingleAddressViewController::didPressReturn(ui::TextField &current)
{
    for (int next = fieldOf(current) + 1; next < Fields; ++next) {
        if (!isLocked(Field(next)))
            return fields_[next]->focus();
    }
    view().endEditing();
    scrollView_->setContentOffset({}, ui::Animated::Yes);
}

void SingleAddressViewController::pickRegion()
{
    view().endEditing();
    picker_ = make<RegionPicker>(Action<>(this, &SingleAddressViewController::didPickRegion));
    picker_->load();
    VLSlideLayer::sharedLayer().callSlideLayerWithView(picker_, SlideEdge::Bottom);
}

void SingleAddressViewController::didPickRegion()
{
    VLSlideLayer::sharedLayer().closeSlideLayer();
    item_.pid = picker_->chosen(RegionPicker::Province).addressId;
    item_.cid = picker_->chosen(RegionPicker::City).addressId;
    item_.tid = picker_->chosen(RegionPicker::Town).addressId;
    fields_[Area]->setText(picker_->chosenNames().join(','));
    if (textOf(Street).isEmpty())
        fields_[Street]->focus();
}

QString SingleAddressViewController::firstOmission() const
{
    const auto lacks = [this](Field field) { return !isLocked(field) && textOf(field).isEmpty(); };
    if (lacks(Name))
        return "您还未填写收货人姓名";
    if (!isLocked(Area) && item_.pid.isEmpty())
        return "您还未填写所在地区";
    if (lacks(Street))
        return "您还未填写详细地址";
    if (lacks(ZipCode))
        return "您还未填写邮政编码";
    if (lacks(CellPhone) && lacks(LandLine))
        return "手机和固话，请选择其中一项填写";
    return {};
}

void SingleAddressViewController::saveBtn()
{
    if (const QString omission = firstOmission(); !omission.isNull())
        return VLToast::showToast(omission, ToastSeconds);
    const auto done = saving_.begin(*saveButton_, Waiting::resting(), this, &SingleAddressViewController::saveDidEnd);
    if (!done)
        return;
    UserOperateLog::addUserOperate(LogPage::AddressEditor, LogEvent::SaveAddress);

    if (purpose_ == Purpose::OrderReceiver) {
        ReceiverOrder change;
        change.order_id = orderId_;
        change.receiver_name = textOf(Name);
        change.receiver_mobile_tel = textOf(CellPhone);
        change.receiver_tel = textOf(LandLine);
        return orderService_.ReceiverupdateOrder(change, done);
    }
    const AddressForm form { .province_id = item_.pid,
        .city_id = item_.cid,
        .region_id = item_.tid,
        .address_detail = textOf(Street),
        .receiver_name = textOf(Name),
        .postcode = textOf(ZipCode),
        .mobile = textOf(CellPhone),
        .tel = textOf(LandLine) };
    const auto didSave = VLAddressService::AddressAction::unowned(done);
    if (purpose_ == Purpose::NewAddress)
        addressService_.addAddress(form, didSave);
    else
        addressService_.modifyAddressByAddressId(item_.address_id, form, didSave);
}

void SingleAddressViewController::saveDidEnd(const VLModel &reply)
{
    if (reply.hasError) {
        const QString failure = purpose_ == Purpose::NewAddress ? "新增地址失败" : "修改地址失败";
        const bool hasReason = VLFunction::checkStringValid(reply.errorMsg);
        return VLToast::showToast(hasReason ? failure + ':' + reply.errorMsg : failure, ToastSeconds);
    }
    saving_.rest(*saveButton_, Waiting::resting());
    if (const QString reward = reply.dictOriginalData["task_msg"]["errorMsg"].text(); !reward.isEmpty())
        rewarded_(reward);
    saved_();
    leave();
}
