#pragma once

#include "sampleshop/catalogue/pricing.h"
#include "sampleshop/catalogue/regions.h"
#include "sampleshop/http/call.h"
#include "sampleshop/state/account/codes.h"
#include "sampleshop/state/account/customer.h"
#include "sampleshop/state/logs.h"
#include "sampleshop/state/microblog_post.h"
#include "sampleshop/state/posts.h"
#include "sampleshop/state/review.h"
#include "sampleshop/state/shaking.h"
#include "sampleshop/state/trade/trade.h"

#include <list>
#include <map>

namespace sampleshop {

struct Device {
    Id customer = 0; // Who has logged in on it; 0 for a guest.
    bool hasLapsed = false; // The shop has ended that login, and hasn't told the client yet.
    QString pushToken;
    Id pushCustomer = 0;
    Cart guestCart;
    bool hasGivenCart = false; // To the account of that login, whose own was empty.
    int wrongPasswords = 0; // In a row.
    Shaking shaking;
};

struct Session {
    Id customer = 0;
    Time lastUse = 0;
    QString udid; // Empty for a login on a web page.
};

// All that customers and tests change. Whoever is given it has it to themselves.
class World {
public:
    World();

    Time now() const;
    void setClock(Time time); // It runs on from there.

    Customer *findCustomer(Id id);
    Customer *findCustomer(const QString &name); // Or e-mail address, or phone number.
    Customer &addCustomer(Customer customer); // Gives it an id and a nickname.

    // A valid token names the customer; without a token it is whoever has logged in on the device. Null for a guest.
    Customer *caller(const Call &call);
    Customer &customer(const Call &call); // For actions that need a login.
    Cart &cart(const Call &call); // The customer's, or else the device's.

    // Gives the new session's token. An empty cart takes over what the guest has collected on that device.
    QString logIn(Customer &customer, const QString &udid);
    void logOut(const Call &call); // On the caller's device.

    // Ends that customer's logins, which their clients don't know.
    void expireSessions(const Customer &customer, const Call *spared = nullptr);
    bool hasLapsed(const Call &call); // The caller still believes in a login that has ended.

    Quote quote(const Item &item, const Customer *customer) const;
    QList<const Promotion *> promotionsOf(const Product &product) const; // Those that run now.
    Ratings ratings(const Product &product) const; // Counts its customers' reviews, too.

    // Of a product with variants: the sum, and each of them.
    int stock(const Item &item) const;
    void setStock(const Item &item, int count);

    Id newId() { return ++lastId_; } // For whatever customers make.

    std::list<Customer> customers;
    std::map<QString, Device> devices; // By udid.
    std::map<QString, Session> sessions; // By token.
    std::map<QString, Trade> trades; // By number.
    Codes codes;
    QMap<QString, QString> passwordsToActivate; // By the mobile number that has been sent a code.
    QList<MicroblogPost> microblogPosts; // The oldest first.
    Logs logs;
    QList<Message> announcements; // For all customers; the oldest first.
    std::map<Id, int> advertClicks;

    QList<Promotion> promotions;
    QList<GiftCard> printedGiftCards; // These two have no owner until somebody activates them.
    QList<Coupon> printedCoupons;
    Regions regions;
    QList<Review> reviews; // Those of its customers, the oldest first.
    QMap<Id, Reactions> reactions; // By review.
    QList<Post> posts; // The newest first.
    QMap<QString, QByteArray> photos; // Uploaded ones, by path.
    QList<Suggestion> suggestions;

    Time pace = 0; // After so long a paid order moves on. 0: by hand.
    bool usesWebLogin = false;
    bool offersPopUps = false; // Of recommended products, over the home page.
    QString minimumVersion = "4.0.0";
    QString newestVersion = "4.8.1";

private:
    Time clockOffset_ = 0;
    Id lastId_ = 8'000'000;
    std::map<Id, int> stocks_; // Where they differ from those at the opening.
};

}
