#pragma once

#include "features/account/address/address_list_item.h"
#include "services/account/address_service.h"
#include "services/trade/check_out_service.h"
#include "shell/loading/loader.h"
#include "shell/loading/sending.h"
#include "ui/screens/view_controller.h"
#include "ui/tables/table_view.h"

#include <map>

// The address book: a row opens its address in the editor, a swipe deletes it.
// For a pending order it is a side panel, in which a row chooses its address and only the arrow edits.
class AddressListViewController : public ui::ViewController, public ui::TableDataSource {
public:
    // An order that is being settled, whose screen loads it again once the panel has closed.
    struct PendingOrder {
        QString shop_id = {}; // Or its `order_sequence_id`. Null for all that are being settled.
        int order_items_type = 0;
        QString lastSelectedAddrID = {};
        bool addAddressAndCheckOut = false; // The customer had no address: the first one becomes the order's.
        Action<> gotoCart = {}; // Brings "返回" in place of the back arrow.
    };

    explicit AddressListViewController(std::optional<PendingOrder> order = {});

private:
    void viewDidLoad() override;
    void viewWillAppear() override { loader_.load(); }
    void viewWillDisappear() override { loader_.cancel(); }

    SendingOptions changeOptions();
    void editItem(const AddressListItem &item);
    void getData();
    void listDidFail(const VLModel &reply);
    void hideRows();
    void closePanelForLogin(const VLModel &reply);
    void dataDidLoad(const VLAddress &reply);
    void addNewAddress();
    void saveForOrder(const QString &addressId);
    void didSaveForOrder(const OrderFlowN &flow);

    // The addresses, and then the row that adds one.
    int numberOfRows(ui::TableView &, int) override { return items_.size() + 1; }
    double heightForRow(ui::TableView &table, ui::IndexPath path) override;
    Ref<ui::TableCell> cellForRow(ui::TableView &table, ui::IndexPath path) override;
    void didSelectRow(ui::TableView &table, ui::IndexPath path) override;
    bool canDeleteRow(ui::TableView &, ui::IndexPath path) override { return isAddress(path); }
    void commitDeletion(ui::TableView &, ui::IndexPath path) override;
    bool isAddress(ui::IndexPath path) const { return path.row < items_.size(); }

    const std::optional<PendingOrder> order_;
    VLAddressService listService_;
    Sending choosing_ { this }; // The order's address.
    std::map<QString, Sending> deletions_; // By address: those of several rows may be under way at once.
    Loader loader_ { this, &AddressListViewController::getData };
    QList<AddressListItem> items_;

    const Ref<ui::TableView> table_ = make<ui::TableView>();
    Ref<ui::View> addButton_;
    Ref<ui::View> emptyView_;
};
