#pragma once

#include "sampleshop/http/call.h"
#include "sampleshop/state/customer.h"
#include "sampleshop/state/logs.h"

#include <list>
#include <map>

namespace sampleshop {

struct Device {
    Id customer = 0; // Who has logged in on it; 0 for a guest.
    QString pushToken;
    Id pushCustomer = 0;
};

struct Session {
    Id customer = 0;
    Time lastUse = 0;
};

// All that customers and tests change. Whoever is given it has it to themselves.
class World {
public:
    World();

    Time now() const;
    void setClock(Time time); // It runs on from there.

    Customer *findCustomer(Id id);
    Customer *findCustomer(const QString &name);

    // A valid token names the customer; without a token it is whoever has logged in on the device. Null for a guest.
    Customer *caller(const Call &call);
    Customer &customer(const Call &call); // For actions that need a login.

    QString logIn(Customer &customer, const QString &udid); // Gives the new session's token.
    void expireSessions();

    std::list<Customer> customers;
    std::map<QString, Device> devices; // By udid.
    std::map<QString, Session> sessions; // By token.
    Logs logs;

    Time pace = 0; // After so long a paid order moves on. 0: by hand.
    bool usesWebLogin = false;
    QString minimumVersion = "4.0.0";
    QString newestVersion = "4.8.1";

private:
    Time clockOffset_ = 0;
};

}
