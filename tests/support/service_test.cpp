/*
 * Gives each test a running sample shop, points the client's configuration at it, and fails the
 * test afterwards if the shop noted a complaint. A login here writes the shop's token and the
 * customer's data straight into the session, without a request. What the shop has received is read
 * only after several quiet turns, so that requests on their way are in the list.
 */
#include "support/service_test.h"

#include "base/configuration.h"
#include "base/threads.h"
#include "core/request/identity.h"
#include "core/session/user_info.h"
#include "net/http.h"
#include "net/reach.h"
#include "sampleshop/state/world.h"
#include "support/held_clock.h"

void ServiceTest::SetUp()
{
    ASSERT_TRUE(shop.start());
    net::overrideReach(net::Reach::Wifi); // The shop is there also on a computer without a network.
    Configuration::overlay(Value::fromJson(shop.settings()));
    Utilities::initializationForiPhone();
}

void ServiceTest::TearDown()
{
    shop.stop();
    EXPECT_TRUE(shop.complaints().isEmpty()) << qUtf8Printable(shop.complaints().join('\n'));
}

void ServiceTest::logIn(const QString &name)
{
    VLUserInfo &session = VLUserInfo::sharedUserInfo();
    session.tokenId = shop.logIn(name, Utilities::vlUniqueIdentifier());
    const sampleshop::Customer customer = shop.customer(name);
    session.custId = QString::number(customer.id);
    session.email = customer.email;
    session.phone = customer.phone;
    session.loginState = "1";
    session.saveUserInfo();
}

QList<sampleshop::Request> ServiceTest::sent(const QString &target) const
{
    constexpr int QuietTurns = 4; // A reply passes to a worker and back, and may bring the next request.
    const HeldClock clock;
    int quiet = 0;
    const auto hasArrived = [&] {
        // Requests that the shop holds have arrived but stay under way: with 2 under way and 2
        // held, the turn is quiet. One busy turn starts the count again.
        quiet = net::countUnderWay() > shop.countHeld() || Threads::isBusy() ? 0 : quiet + 1;
        return quiet >= QuietTurns;
    };
    EXPECT_TRUE(eventually(hasArrived)) << "A request never arrived";
    return shop.requests(target);
}

sampleshop::Request ServiceTest::lastRequest(const QString &target) const
{
    const QList<sampleshop::Request> requests = sent(target);
    EXPECT_FALSE(requests.isEmpty()) << "No request for " << qUtf8Printable(target);
    // For an empty list this asks for index -1, and value() answers with a default request instead
    // of crashing the test.
    return requests.value(requests.size() - 1);
}
