/*
 * Holds the parts of the shop together and gives tests a handle on them. Requests come in through
 * the server and go to the reception, while the methods here reach past both, straight to the
 * world, the script and the journal. As the server has its own threads, the world is touched only
 * inside with(), and results leave it as copies. start() and stop() may alternate, since the parts
 * live as long as the shop object.
 */
#include "sampleshop/sample_shop.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/http/server.h"
#include "sampleshop/reception.h"
#include "sampleshop/settings.h"

namespace sampleshop {

// The order of the members matters. The reception takes references to the three before it, and the
// server, whose callbacks use reception and journal, comes last: it is built when they are ready
// and destroyed before them.
struct SampleShop::Parts {
    const Options options;
    GuardedWorld world;
    Journal journal { options.print };
    Script script;
    Reception reception { world, journal, script };
    Server server { {
        .answer = [this](const Request &request) { return reception.answer(request); },
        .unreadable
        = [this](const QString &line) { journal.complain("unreadable request: " + line.section('?', 0, 0)); },
    } };
};

static Customer &customerNamed(World &world, const QString &name)
{
    Customer *customer = world.findCustomer(name);
    // Ends the whole program, so a wrong name in a test shows at once and callers need not check.
    if (!customer)
        qFatal("The shop has no customer %s", qPrintable(name));
    return *customer;
}

SampleShop::SampleShop()
    : SampleShop(Options {})
{
}

SampleShop::SampleShop(const Options &options)
    : parts_(new Parts { options })
{
    // A pace of 0 leaves the world with the one it has by itself.
    if (options.pace > 0)
        withWorld([&](World &world) { world.pace = options.pace; });
    if (options.print)
        withWorld([&](World &world) { world.codes.print = options.print; });
}

SampleShop::~SampleShop()
{
    // The server must be at rest before the parts are destroyed.
    stop();
}

bool SampleShop::start()
{
    // Takes back what stop() has set.
    parts_->script.setInterrupted(false);
    // A port is known from an earlier start, and clients may hold addresses with it. So there is
    // no falling back to another: if it cannot be had, the start fails.
    if (port() != 0)
        return parts_->server.start(port());
    return parts_->server.start(parts_->options.port) || parts_->server.start(0);
}

void SampleShop::stop()
{
    parts_->server.hangUp(); // First, or a held reply would still get out.
    parts_->script.setInterrupted(true);
    parts_->server.stop();
}

int SampleShop::port() const
{
    return parts_->server.port();
}

QString SampleShop::address(const QString &path) const
{
    return QString("http://%1:%2%3").arg(ShopHost, QString::number(port()), path);
}

QString SampleShop::outsideAddress(const QString &path) const
{
    return QString("http://%1:%2%3").arg(OutsideHost, QString::number(port()), path);
}

QByteArray SampleShop::settings() const
{
    // Contains the address with its port, so ask after start() has chosen one.
    return settingsFor(address());
}

Fault SampleShop::on(const QString &target)
{
    return parts_->script.on(target);
}

void SampleShop::clearFaults()
{
    parts_->script.clear();
}

QList<Request> SampleShop::requests(const QString &target) const
{
    QList<Request> requests = parts_->journal.requests();
    // Works on the copy, so the journal keeps all its requests.
    requests.removeIf([&](const Request &request) { return !request.isFor(target); });
    return requests;
}

int SampleShop::countHeld() const
{
    return parts_->script.countHeld();
}

QStringList SampleShop::complaints() const
{
    return parts_->journal.complaints();
}

QStringList SampleShop::takeComplaints()
{
    return parts_->journal.takeComplaints();
}

Logs SampleShop::logs() const
{
    return parts_->world.with([](World &world) { return world.logs; });
}

QString SampleShop::logIn(const QString &name, const QString &udid)
{
    return parts_->world.with([&](World &world) { return world.logIn(customerNamed(world, name), udid); });
}

void SampleShop::expireSessions()
{
    withWorld([](World &world) {
        for (const Customer &customer : world.customers)
            world.expireSessions(customer);
    });
}

void SampleShop::useWebLogin(bool uses)
{
    withWorld([&](World &world) { world.usesWebLogin = uses; });
}

void SampleShop::offerPopUps(bool offers)
{
    withWorld([&](World &world) { world.offersPopUps = offers; });
}

void SampleShop::setMinimumVersion(const QString &version)
{
    withWorld([&](World &world) { world.minimumVersion = version; });
}

void SampleShop::setClock(Time time)
{
    withWorld([&](World &world) { world.setClock(time); });
}

void SampleShop::setStock(Id item, int count)
{
    withWorld([&](World &world) { world.setStock(catalogue().item(item), count); });
}

Customer SampleShop::customer(const QString &name) const
{
    // The lambda names no return type, so the reference becomes a copy while the world is still
    // held.
    return parts_->world.with([&](World &world) { return customerNamed(world, name); });
}

void SampleShop::fillCart(const QString &name, const QList<CartLine> &lines)
{
    withWorld([&](World &world) {
        Customer &customer = customerNamed(world, name);
        customer.cart = { lines, {} };
        // The cart is a new one, so a settlement made for the old one must not count as placed.
        customer.settlement.isPlaced = false;
    });
}

QList<CartLine> SampleShop::cart(const QString &name) const
{
    return customer(name).cart.lines;
}

QList<Order> SampleShop::orders(const QString &name) const
{
    return customer(name).orders;
}

void SampleShop::advance(Id order)
{
    withWorld([&](World &world) {
        for (Customer &customer : world.customers) {
            // The order is touched only in the inner loop, so a customer for whom no packages are
            // found is passed over.
            const Ordered ordered = findOrdered(customer, order);
            for (Package *package : ordered.packages)
                moveOn(world, *ordered.order, *package, world.now(), world.pace);
        }
    });
}

void SampleShop::withWorld(const std::function<void(World &)> &work)
{
    parts_->world.with(work);
}

}
