/*
 * Holds the shop's changing state in memory and answers who is calling, whose cart counts, what an
 * item costs and how many are left. A call leads to a customer by its token in sessions or,
 * without one, by its udid in devices; caller() decides this, and customer() and cart() build on
 * it. logIn() writes both maps, and logOut() and expireSessions() take the login out of both, so a
 * change to one map usually needs its match in the other. Lapsed devices keep a flag until the
 * next login or logout.
 */
#include "sampleshop/state/world.h"

#include "sampleshop/state/account/people.h"
#include "sampleshop/state/trade/past_orders.h"
#include "sampleshop/state/wallet/opening_wallets.h"

#include <QUuid>

namespace sampleshop {

World::World()
{
    promotions = readPromotions(now());
    posts = openingPosts(now());
    addPeople(*this);
    addMessages(*this);
    addPastQuestions(*this);
    addWallets(*this);
    addPastOrders(*this);
    addCustomersReviews(*this);
}

Time World::now() const
{
    return QDateTime::currentSecsSinceEpoch() + clockOffset_;
}

void World::setClock(Time time)
{
    // Only the distance to the machine's clock is kept, so time goes on: ten seconds after
    // setClock(1000), now() gives 1010.
    clockOffset_ = time - QDateTime::currentSecsSinceEpoch();
}

Customer *World::findCustomer(Id id)
{
    const auto found = std::ranges::find(customers, id, &Customer::id);
    return found == customers.end() ? nullptr : &*found;
}

Customer *World::findCustomer(const QString &name)
{
    const auto found = std::ranges::find_if(customers, [&](const Customer &customer) {
        // Without the check for an empty name, a call that gives none would find the first
        // customer who has no e-mail address or phone number.
        return !name.isEmpty() && (name == customer.name || name == customer.email || name == customer.phone);
    });
    return found == customers.end() ? nullptr : &*found;
}

Customer &World::addCustomer(Customer customer)
{
    customer.id = newId();
    customer.nickname = "用户" + idText(customer.id).right(4);
    customer.awaitsLoginReward = customer.awaitsAddressReward = true;
    // The list never moves its elements, so this reference and the pointers from findCustomer()
    // outlast later additions.
    return customers.emplace_back(std::move(customer));
}

Customer *World::caller(const Call &call)
{
    // The device counts only when there is no token. A token that isn't in sessions gives null,
    // even if somebody has logged in on that device.
    if (call.token().isEmpty())
        return findCustomer(devices[call.udid()].customer);
    const auto session = sessions.find(call.token());
    if (session == sessions.end())
        return nullptr;
    session->second.lastUse = now();
    return findCustomer(session->second.customer);
}

Customer &World::customer(const Call &call)
{
    Customer *customer = caller(call);
    Q_ASSERT(customer);
    return *customer;
}

Cart &World::cart(const Call &call)
{
    Customer *customer = caller(call);
    if (!customer)
        return devices[call.udid()].guestCart;
    // Once the customer uses the cart from here, a logout on another device must not take its
    // lines away as a guest's.
    for (auto &[udid, device] : devices) {
        if (device.customer == customer->id && udid != call.udid())
            device.hasGivenCart = false; // What he uses elsewhere is no longer a guest's.
    }
    return customer->cart;
}

QString World::logIn(Customer &customer, const QString &udid)
{
    if (!udid.isEmpty()) {
        Device &device = devices[udid];
        // Has to be read before the device and the cart change below. A repeated login finds the
        // cart filled by the first one, and would otherwise forget that its lines came from this
        // guest.
        const bool isAgain = device.customer == customer.id && device.hasGivenCart;
        device.hasGivenCart = isAgain || customer.cart.lines.isEmpty();
        device.customer = customer.id;
        device.hasLapsed = false;
        if (customer.cart.lines.isEmpty())
            customer.cart.lines = std::exchange(device.guestCart.lines, {}); // What is being bought stays.
    }
    const QString token = QUuid::createUuid().toString(QUuid::Id128); // No capitals: it travels in links.
    sessions[token] = { customer.id, now(), udid };
    return token;
}

void World::logOut(const Call &call)
{
    Device &device = devices[call.udid()];
    Customer *const customer = findCustomer(device.customer);
    // Undoes the handover in logIn(): the lines return to the device's guest cart, and the
    // account's is empty again.
    if (customer && device.hasGivenCart && call.flag("unheard")) // Whoever uses it has been a guest all the time.
        device.guestCart.lines = std::exchange(customer->cart.lines, {});
    device.customer = 0;
    device.hasLapsed = false;
    std::erase_if(sessions, [&](const auto &entry) {
        const auto &[token, session] = entry;
        return token == call.token() || session.udid == call.udid();
    });
}

void World::expireSessions(const Customer &customer, const Call *spared)
{
    std::erase_if(sessions, [&](const auto &entry) {
        const auto &[token, session] = entry;
        // Either match is enough, so the spared caller keeps the session of its token and those of
        // its device.
        const bool isSpared = spared && (token == spared->token() || session.udid == spared->udid());
        return session.customer == customer.id && !isSpared;
    });
    for (auto &[udid, device] : devices) {
        if (device.customer == customer.id && !(spared && udid == spared->udid())) {
            device.customer = 0;
            device.hasLapsed = true;
        }
    }
}

bool World::hasLapsed(const Call &call)
{
    // An unknown token is itself the sign of a lapse; a device needs the flag, because its
    // customer is already 0.
    return call.token().isEmpty() ? devices[call.udid()].hasLapsed : !sessions.contains(call.token());
}

Quote World::quote(const Item &item, const Customer *customer) const
{
    return Pricing::quote(item, customer ? customer->level : 0, promotionsOf(*item.product));
}

QList<const Promotion *> World::promotionsOf(const Product &product) const
{
    QList<const Promotion *> running;
    const Time time = now();
    for (const Promotion &promotion : promotions) {
        // The pointers lead into promotions, so they hold only until that list changes.
        if (promotion.covers(product) && promotion.runsAt(time))
            running.append(&promotion);
    }
    return running;
}

Ratings World::ratings(const Product &product) const
{
    // A copy, so that the product's own counts stay as they are and each call adds the reviews
    // afresh.
    Ratings ratings = product.ratings;
    for (const Review &review : reviews) {
        if (review.product != product.id)
            continue;
        ratings.good += review.verdict() == Verdict::Good;
        ratings.middling += review.verdict() == Verdict::Middling;
        ratings.bad += review.verdict() == Verdict::Bad;
    }
    return ratings;
}

int World::stock(const Item &item) const
{
    int sum = 0;
    for (const Item &choice : item.choices()) {
        // Each choice is looked up by itself: of three variants that open with 5, one set to 2
        // makes the sum 12.
        if (const auto changed = stocks_.find(choice.id()); changed != stocks_.end())
            sum += changed->second;
        else
            sum += choice.variant ? choice.variant->openingStock : choice.product->openingStock;
    }
    return sum;
}

void World::setStock(const Item &item, int count)
{
    // Each choice gets the whole count, not a share: after setStock() with 4 on three variants,
    // stock() gives 12.
    for (const Item &choice : item.choices())
        stocks_[choice.id()] = count;
}

}
