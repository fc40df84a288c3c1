#include "sampleshop/state/world.h"

#include <QUuid>

namespace sampleshop {

World::World()
    : customers { { 20140001, "lin" }, { 20140002, "new" } }
{
}

Time World::now() const
{
    return QDateTime::currentSecsSinceEpoch() + clockOffset_;
}

void World::setClock(Time time)
{
    clockOffset_ = time - QDateTime::currentSecsSinceEpoch();
}

Customer *World::findCustomer(Id id)
{
    const auto found = std::ranges::find(customers, id, &Customer::id);
    return found == customers.end() ? nullptr : &*found;
}

Customer *World::findCustomer(const QString &name)
{
    const auto found = std::ranges::find(customers, name, &Customer::name);
    return found == customers.end() ? nullptr : &*found;
}

Customer *World::caller(const Call &call)
{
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

QString World::logIn(Customer &customer, const QString &udid)
{
    if (!udid.isEmpty())
        devices[udid].customer = customer.id;
    const QString token = QUuid::createUuid().toString(QUuid::Id128); // No capitals: it travels in links.
    sessions[token] = { customer.id, now() };
    return token;
}

void World::expireSessions()
{
    sessions.clear();
    for (auto &[udid, device] : devices)
        device.customer = 0;
}

}
