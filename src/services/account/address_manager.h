#pragma once

#include "services/account/address_service.h"

// A province, a city or a district.
struct VLAddressItem {
    QString addressId;
    QString addressName; // Begins with "*" where the shop both delivers to the door and takes cash there.
    QString isCOD;
    QString isToDoor;
    QString parentId;
};

// The table of regions for the pickers: the one that comes with the program, and the server's changes since.
// Its file is read once, when it is made. On the main thread only; a worker applies the changes.
class VLAddressManager : public Object {
public:
    static VLAddressManager &sharedManger();
    VLAddressManager();

    void checkUpdate(); // Once a launch. A failure changes nothing.

    // In the order of the table.
    QList<VLAddressItem> getAllProvinceAddressItem() const;
    QList<VLAddressItem> filterAddressItemByParentId(const QString &parentId) const;
    std::optional<VLAddressItem> getAddressItemById(const QString &id) const;

private:
    void checkUpdateResult(const AddressUpdateInfo &reply);
    void adopt(const Value &table);

    VLAddressService updateService_;
    QList<Value> regions_;
    QString lastUpdateTime_;
};
