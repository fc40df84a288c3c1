/*
 * Reads and changes the address book of the customer who calls, and lists regions by their parent.
 * Changes to an existing address go through changeBook, which finds it by id, lets a callback work
 * on the list and turns the callback's objection into a refusal. Throughout, a null string means
 * no objection. The order of the book carries meaning: its first address is the default one.
 */
#include "sampleshop/actions/action.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/address.h"
#include "sampleshop/shapes/region.h"
#include "sampleshop/state/account/registration.h"
#include "sampleshop/state/world.h"

// The address book, and the lists of regions. Every change answers with the whole book.

namespace sampleshop {

static Reply bookOf(World &world, const Call &call, Json fields = Json::object())
{
    const auto shape = [&](const Address &address) { return addressShape(world, address); };
    fields["cust_settings"] = listOf(world.customer(call).addresses, shape);
    return Reply::ok(fields);
}

// The values are given by position, so they must follow the order of the members of Address.
// Several neighbours are plain texts, and swapping two of them would still compile.
static Address addressFrom(const Call &call, Id id)
{
    return { id, call.text("receiver_name"), call.text("mobile"), call.text("tel"), call.id("province_id"),
        call.id("city_id"), call.id("region_id"), call.text("address_detail"), call.text("postcode") };
}

static Reply getAddress(World &world, const Call &call)
{
    // Only this action treats an empty book as an error. Deleting the last address answers with an
    // empty list.
    if (world.customer(call).addresses.isEmpty())
        return Reply::error(Code::Nothing, "您还没有收货地址");
    return bookOf(world, call);
}

static Reply addAddress(World &world, const Call &call)
{
    const Address address = addressFrom(call, world.newId());
    if (const QString objection = objectionTo(address, world.regions); !objection.isNull())
        return Reply::refuse(objection);
    world.customer(call).addresses.append(address);
    Json fields = Json::object();
    // The reward has to be in the fields before bookOf gets them, because bookOf takes its own
    // copy and adds the book to that.
    addReward(fields, world.customer(call), FirstStep::Address);
    return bookOf(world, call, fields);
}

// Hands the book and the place of the named address to `change`, which may object.
static Reply changeBook(World &world, const Call &call, std::function<QString(QList<Address> &, qsizetype)> change)
{
    QList<Address> &book = world.customer(call).addresses;
    const auto found = std::ranges::find(book, call.id("address_id"), &Address::id);
    // The callback runs only for an address that was found, so its index is always valid.
    const QString objection = found == book.end() ? "该地址不存在" : change(book, found - book.begin());
    return objection.isNull() ? bookOf(world, call) : Reply::refuse(objection);
}

static Reply modifyAddress(World &world, const Call &call)
{
    return changeBook(world, call, [&](QList<Address> &book, qsizetype index) {
        // The address is built from the call alone and keeps just its id. An optional field the
        // call leaves out is therefore not carried over from the old address.
        const Address address = addressFrom(call, book[index].id);
        const QString objection = objectionTo(address, world.regions);
        if (objection.isNull())
            book[index] = address;
        return objection;
    });
}

static Reply deleteAddress(World &world, const Call &call)
{
    return changeBook(world, call, [](QList<Address> &book, qsizetype index) {
        book.removeAt(index);
        return QString();
    });
}

static Reply defaultAddress(World &world, const Call &call)
{
    return changeBook(world, call, [](QList<Address> &book, qsizetype index) {
        // The others keep their order: with A, B, C and index 2 the book becomes C, A, B.
        book.move(index, 0);
        return QString();
    });
}

static Reply getRegions(World &world, const Call &call)
{
    // Provinces are asked for without a parent and so hang below the country. Cities and towns
    // name theirs, which lets one function serve all three lists.
    const Id parent = call.has("parent_id") ? call.id("parent_id") : Region::Country;
    return Reply::json(listOf(world.regions.in(parent), regionShape));
}

static const Parameters addressId { required("address_id", Kind::Id) };
static const Parameters addressForm { required("province_id", Kind::Id), required("city_id", Kind::Id),
    required("region_id", Kind::Id), required("address_detail"), required("receiver_name"), optional("postcode"),
    optional("mobile"), optional("tel") };

static const Area addresses {
    { "get_address", Method::Get, {}, Login::Needed, getAddress },
    { "add_address", Method::Get, addressForm, Login::Needed, addAddress },
    { "modify_address", Method::Get, addressId + addressForm, Login::Needed, modifyAddress },
    { "delete_address", Method::Get, addressId, Login::Needed, deleteAddress },
    { "default_address", Method::Get, addressId, Login::Needed, defaultAddress },
    { "get_province", Method::Get, {}, Login::Optional, getRegions },
    { "get_city", Method::Get, { required("parent_id", Kind::Id) }, Login::Optional, getRegions },
    { "get_town", Method::Get, { required("parent_id", Kind::Id) }, Login::Optional, getRegions },
};

}
