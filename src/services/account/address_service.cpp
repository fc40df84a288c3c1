/*
 * Turns calls about addresses and regions into requests, each a command with its parameters. What
 * only fetches goes through asynRead(), what acts on an address through asynGet(). Every address
 * command has its reply assembled in the same way, so callers handle a changed book just as a
 * fetched one.
 */
#include "services/account/address_service.h"

static constexpr auto DayOfFirstTable = "20111201";

static VLAddress assembleAddresses(const Value &reply)
{
    VLAddress book;
    book.custSettings = recordsFrom<CustSetting>(reply["cust_settings"]);
    return book;
}

static AddressUpdateInfo assembleUpdate(const Value &reply)
{
    AddressUpdateInfo update;
    // The general copying comes first, so that the list of records made below is what stays in the
    // model.
    Utilities::setValueForModel(update, reply);
    update.addressResultArray = recordsFrom<AddressResult>(reply["address_result"]);
    return update;
}

// Shared by adding and modifying, so a field added here is sent by both.
static Params paramsOf(const AddressForm &form)
{
    return { { "province_id", form.province_id }, { "city_id", form.city_id }, { "region_id", form.region_id },
        { "address_detail", form.address_detail }, { "receiver_name", form.receiver_name },
        { "postcode", form.postcode }, { "mobile", form.mobile }, { "tel", form.tel } };
}

void VLAddressService::getAddress(AddressAction done)
{
    asynRead({ "get_address" }, done, assembleAddresses);
}

void VLAddressService::addAddress(const AddressForm &form, AddressAction done)
{
    asynGet({ "add_address", paramsOf(form) }, done, assembleAddresses);
}

void VLAddressService::modifyAddressByAddressId(const QString &addressId, const AddressForm &form, AddressAction done)
{
    // The whole form goes along with the id, not just the fields that have changed.
    asynGet({ "modify_address", Params { { "address_id", addressId } } + paramsOf(form) }, done, assembleAddresses);
}

void VLAddressService::deleteAddressByAddressId(const QString &addressId, AddressAction done)
{
    asynGet({ "delete_address", { { "address_id", addressId } } }, done, assembleAddresses);
}

void VLAddressService::defaultAddressByAddressId(const QString &addressId, AddressAction done)
{
    asynGet({ "default_address", { { "address_id", addressId } } }, done, assembleAddresses);
}

void VLAddressService::saveAddress(
    const QString &addressId, const QString &shopId, const QString &orderItemsType, AddressAction done)
{
    const Params params { { "address_id", addressId }, { "shop_id", shopId }, { "order_items_type", orderItemsType } };
    asynGet({ "save_address", params }, done, assembleAddresses);
}

void VLAddressService::getProvince(Action<const VLModel &> done)
{
    asynRead({ "get_province" }, done);
}

void VLAddressService::getCity(const QString &provinceId, Action<const VLModel &> done)
{
    // The parent is the level above: a province here, a city in getTown().
    asynRead({ "get_city", { { "parent_id", provinceId } } }, done);
}

void VLAddressService::getTown(const QString &cityId, Action<const VLModel &> done)
{
    asynRead({ "get_town", { { "parent_id", cityId } } }, done);
}

void VLAddressService::updateAddress(const QString &lastUpdateTime, Action<const AddressUpdateInfo &> done)
{
    // A table without a time asks from 20111201 on. Only a null text counts as missing; an empty
    // one would be sent as it is.
    const QString since = lastUpdateTime.isNull() ? DayOfFirstTable : lastUpdateTime;
    asynRead({ "get_time", { { "address_check", since } } }, done, assembleUpdate);
}
