#pragma once

#include "features/account/address/address_entry.h"
#include "kit/controls/region_picker.h"
#include "ui/screens/view_controller.h"

struct OrderReceiver;

// The form for an address. It leaves once the server has taken it. It also fits into a side panel.
class SingleAddressViewController : public ui::ViewController {
public:
    explicit SingleAddressViewController(Action<const QString &> rewarded = {}); // A new one may earn a reward.
    explicit SingleAddressViewController(const AddressListItem &saved);
    // Only name and numbers can change. The order is outdated after a change, and also after a refusal.
    SingleAddressViewController(const OrderReceiver &receiver, Action<> reloadOrder);

private:
    explicit SingleAddressViewController(const Ref<AddressEntry> &entry);

    void viewDidLoad() override;
    Ref<ui::Button> addBar(const Ref<ui::View> &body); // Gives the button that saves.
    void pickRegion();
    void didPickRegion();

    const Ref<AddressEntry> entry_;
    Action<> reloadOrder_;
    Action<const QString &> rewarded_;
    Ref<RegionPicker> picker_;
};
