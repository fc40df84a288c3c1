#pragma once

#include "core/request/old_service.h"

// A saved address.
struct CustSetting {
    TEXT_FIELDS(addr_id, province_id, province_name, city_id, city_name, town_id, town_name, country_name, ship_address,
        ship_name, ship_mb, ship_tel, ship_zip)
};

struct VLAddress : VLModel {
    Records<CustSetting> custSettings;
};

// A region that has changed. The `action` "del" removes it; any other adds or changes it.
struct AddressResult {
    TEXT_FIELDS(vl_id, name, parent_id, is_cod, is_to_door, is_available, action)
};

struct AddressUpdateInfo : VLModel {
    TEXT_FIELDS(version, updateMsg, updateUrl, timestamp, category_check)

    Records<AddressResult> addressResultArray;
};

// An address as the customer has entered it. A null text is left out of the request, an empty one is sent.
struct AddressForm {
    QString province_id = {};
    QString city_id = {};
    QString region_id = {};
    QString address_detail = {};
    QString receiver_name = {};
    QString postcode = {};
    QString mobile = {};
    QString tel = {};
};

// The address book, and the server's regions.
class VLAddressService : public VLOldService {
public:
    using AddressAction = Action<const VLAddress &>;

    void getAddress(AddressAction done);
    void addAddress(const AddressForm &form, AddressAction done);
    void modifyAddressByAddressId(const QString &addressId, const AddressForm &form, AddressAction done);
    void deleteAddressByAddressId(const QString &addressId, AddressAction done);
    void defaultAddressByAddressId(const QString &addressId, AddressAction done);

    // Chooses it for an order at the partner's shop.
    void saveAddress(
        const QString &addressId, const QString &shopId, const QString &orderItemsType, AddressAction done);

    // The regions are the reply's `arrayOriginalData`.
    void getProvince(Action<const VLModel &> done);
    void getCity(const QString &provinceId, Action<const VLModel &> done);
    void getTown(const QString &cityId, Action<const VLModel &> done);

    void updateAddress(const QString &lastUpdateTime, Action<const AddressUpdateInfo &> done); // Null: never yet.
};
