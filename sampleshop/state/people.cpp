/*
 * Creates the customers from the data, each with addresses and wishes. The world's regions must be
 * loaded first, since an address names only its town and the rest of its region is looked up. A
 * town that is not found ends the program.
 */
#include "sampleshop/state/people.h"

#include "sampleshop/data_files.h"
#include "sampleshop/json.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

static Address addressFrom(const Json &line, const Regions &regions)
{
    const Region *town = regions.find(numberAt(line, "town"));
    if (!town)
        qFatal("Address %lld lies in no known town", numberAt(line, "id"));
    // Climbs from the town to its city and on to the province, so the three ids agree by
    // construction.
    return {
        .id = numberAt(line, "id"),
        .receiver = textAt(line, "receiver"),
        .mobile = textAt(line, "mobile"),
        .province = regions.find(town->parent)->parent,
        .city = town->parent,
        .town = town->id,
        .street = textAt(line, "street"),
        .postcode = textAt(line, "postcode"),
    };
}

void addPeople(World &world)
{
    for (const Json &person : dataJson("people.json")) {
        Customer &customer = world.customers.emplace_back(Customer {
            .id = numberAt(person, "id"),
            .name = textAt(person, "name"),
            .password = textAt(person, "password"),
            .nickname = textAt(person, "nickname"),
            .email = textAt(person, "email"),
            .phone = textAt(person, "phone"),
            .level = int(numberAt(person, "level")),
        });
        for (const Json &line : listAt(person, "addresses"))
            customer.addresses.append(addressFrom(line, world.regions));
        // Counts back a day before each wish: the first is one day old, the third three. The data
        // must therefore list the newest first.
        for (Time added = world.now(); const Id product : idsAt(person, "wishes"))
            customer.wishes.append({ product, added -= Day });
    }
}

}
