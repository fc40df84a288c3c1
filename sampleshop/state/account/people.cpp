/*
 * Creates the customers from the data, each with addresses, top-ups, lottery tickets, claimant and
 * wishes. Each customer is put into the world first and then filled through the reference. The
 * regions must be loaded before, as addresses are completed from them. Ages in the data are
 * counted back from the world's present time.
 */
#include "sampleshop/state/account/people.h"

#include "sampleshop/data_files.h"
#include "sampleshop/json.h"
#include "sampleshop/state/wallet/tickets.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

static Address addressFrom(const Json &line, const Regions &regions)
{
    const Region *town = regions.find(numberAt(line, "town"));
    if (!town)
        qFatal("Address %lld lies in no known town", numberAt(line, "id"));
    // The data names only the town. The city is its parent and the province the parent of that, so
    // the town found must have a known city above it.
    return {
        .id = numberAt(line, "id"),
        .receiver = textAt(line, "receiver"),
        .mobile = textAt(line, "mobile"),
        .telephone = textAt(line, "telephone"),
        .province = regions.find(town->parent)->parent,
        .city = town->parent,
        .town = town->id,
        .street = textAt(line, "street"),
        .postcode = textAt(line, "postcode"),
    };
}

static TopUp topUpFrom(const Json &line, Time now)
{
    // An age: 48 hours give a top-up placed two days ago and, below, paid a minute after that.
    const Time placed = now - numberAt(line, "hours") * Hour;
    return {
        .id = numberAt(line, "id"),
        .placed = placed,
        .number = textAt(line, "number"),
        .faceValue = moneyAt(line, "value"),
        .price = moneyAt(line, "price"),
        .paid = placed + Minute,
    };
}

// The period is the one `drawnPeriod` gives for now, however many hours ago the ticket was placed.
static Ticket drawnTicketFrom(const Json &line, Time now)
{
    const Time placed = now - numberAt(line, "hours") * Hour;
    return {
        .id = numberAt(line, "id"),
        .placed = placed,
        .game = numberAt(line, "game"),
        .period = drawnPeriod(now),
        .numbers = textAt(line, "numbers"),
        .price = moneyAt(line, "price"),
        .paid = placed + Minute,
        .prize = moneyAt(line, "prize"),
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
            .avatar = numberAt(person, "avatar"),
            .cash = moneyAt(person, "cash"),
            .points = int(numberAt(person, "points")),
        });
        // The order of the data is kept in all these lists, so it must have the usual address
        // first, and the newest top-up and ticket first.
        for (const Json &line : listAt(person, "addresses"))
            customer.addresses.append(addressFrom(line, world.regions));
        for (const Json &line : listAt(person, "top_ups"))
            customer.topUps.append(topUpFrom(line, world.now()));
        for (const Json &line : listAt(person, "tickets"))
            customer.tickets.append(drawnTicketFrom(line, world.now()));
        // Two words, with the customer's own phone added; a missing second word becomes an empty
        // string.
        if (const QStringList claimant = wordsAt(person, "claimant"); !claimant.isEmpty())
            customer.claimant = { claimant.value(0), claimant.value(1), customer.phone };
        // Each wish is a day older than the one before: the first was added yesterday, the second
        // two days ago. That keeps the newest first.
        for (Time added = world.now(); const Id product : idsAt(person, "wishes"))
            customer.wishes.append({ product, added -= Day });
    }
}

}
