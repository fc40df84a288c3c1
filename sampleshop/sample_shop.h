#pragma once

#include "sampleshop/http/script.h"
#include "sampleshop/state/logs.h"
#include "sampleshop/units.h"

#include <memory>

namespace sampleshop {

class World;
struct CartLine;
struct Customer;
struct Order;

// The whole shop: what the program runs, and what a test starts inside its own process. It has threads of its own, so
// the caller may block. Whatever is read from it is a copy.
class SampleShop {
public:
    struct Options {
        int port = 0; // 0, or one that is taken: any free one.
        Time pace = 0; // After so many seconds a paid order moves on. 0: by hand.
        std::function<void(const QString &)> print; // Gets codes and complaints. Then no journal is kept.
    };

    SampleShop();
    explicit SampleShop(const Options &options);
    ~SampleShop();

    bool start(); // After a stop: on the same port, and with all that it knew.
    void stop(); // Breaks off all replies and refuses connections.
    int port() const;
    QString address(const QString &path = {}) const; // "http://127.0.0.1:9180" and the path.
    QString outsideAddress(const QString &path = {}) const; // The same server as somebody else's site.
    QByteArray settings() const; // JSON, to be laid over the client's configuration.

    // A target is an action's name, a path, or a folder such as "/img/".
    Fault on(const QString &target);
    void clearFaults();
    QList<Request> requests(const QString &target = "/") const; // That have arrived. Tests of the client want sent().
    int countHeld() const; // Those of them whose replies a fault holds now.

    QStringList complaints() const;
    QStringList takeComplaints(); // For a test that provokes them.
    Logs logs() const;

    // Logs the customer in on that device, if one is given. Gives the session's token.
    QString logIn(const QString &name, const QString &udid = {});
    void expireSessions();
    void useWebLogin(bool uses);
    void offerPopUps(bool offers);
    void setMinimumVersion(const QString &version);
    void setClock(Time time);

    void setStock(Id item, int count); // Of a product with variants: of each.
    Customer customer(const QString &name) const; // Needs "sampleshop/state/account/customer.h".

    // These need "sampleshop/state/account/customer.h", too.
    void fillCart(const QString &name, const QList<CartLine> &lines); // In place of what it held; nothing is checked.
    QList<CartLine> cart(const QString &name) const;
    QList<Order> orders(const QString &name) const; // The oldest first.
    void advance(Id order); // Or one package of it. To the next state; an unpaid one is paid.

    // For all else. Needs "sampleshop/state/world.h"; keep no reference beyond the call.
    void withWorld(const std::function<void(World &)> &work);

private:
    struct Parts;
    const std::unique_ptr<Parts> parts_;
};

}
