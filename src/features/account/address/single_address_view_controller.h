#pragma once

#include "features/account/address/address_list_item.h"
#include "kit/controls/region_picker.h"
#include "kit/waiting/sending.h"
#include "services/account/address_service.h"
#include "services/trade/order_service.h"
#include "ui/controls/button.h"
#include "ui/entry/text_field.h"
#include "ui/screens/view_controller.h"
#include "ui/scrolling/scroll_view.h"

#include <array>

struct OrderReceiver;

// The form for an address. It leaves once the server has taken it.
class SingleAddressViewController : public ui::ViewController, public ui::TextDelegate, public ui::ScrollDelegate {
public:
    explicit SingleAddressViewController(Action<const QString &> rewarded = {}); // A new one may earn a reward.
    explicit SingleAddressViewController(const AddressListItem &saved);
    SingleAddressViewController(const OrderReceiver &receiver, Action<> saved); // Only name and numbers can change.

private:
    enum class Purpose { NewAddress, SavedAddress, OrderReceiver };
    enum Field { Name, Area, Street, ZipCode, CellPhone, LandLine, Fields };

    SingleAddressViewController(Purpose purpose, const AddressListItem &item);

    void viewDidLoad() override;
    void addField(Field field, const QString &text);
    bool isLocked(Field field) const;
    Field fieldOf(const ui::TextField &view) const;
    QString textOf(Field field) const; // Never null.

    bool shouldBeginEditing(ui::TextField &view) override;
    void didBeginEditing(ui::TextField &view) override;
    bool shouldChangeText(ui::TextField &view, int, int, const QString &replacement) override;
    void didPressReturn(ui::TextField &view) override;
    void willBeginDragging(ui::ScrollView &) override { view().endEditing(); }

    void pickRegion();
    void didPickRegion();

    QString firstOmission() const; // Null if the form can be sent.
    void saveBtn();
    void saveDidEnd(const VLModel &reply);

    const Purpose purpose_;
    AddressListItem item_;
    QString orderId_;
    Action<> saved_;
    Action<const QString &> rewarded_;
    VLAddressService addressService_;
    VLOrderService orderService_;
    Sending saving_;

    const Ref<ui::ScrollView> scrollView_ = make<ui::ScrollView>();
    std::array<Ref<ui::TextField>, Fields> fields_;
    Ref<ui::Button> saveButton_;
    Ref<RegionPicker> picker_;
};
