#pragma once

#include "sampleshop/state/trade/order.h"
#include "sampleshop/state/wallet/coupon.h"

namespace sampleshop {

// What the customer has chosen for the next order. Lines and prices aren't kept: draftOrder() works them out anew.
struct Settlement {
    Id onlySeller = 0; // 0 for all, the shop itself included.
    Id address = 0; // 0 for the usual one.
    QString coupon; // Its number.
    QMap<Id, Terms> terms; // By seller.
    bool isPlaced = false; // Nothing is to be settled until the next one begins: an order sent twice is placed once.
    QMap<QString, QString> shown; // By device: contentOf() the draft that it was last sent.

    // A coupon and gift cards take each other's place.
    void useCoupon(const QString &number); // Empty for none.
    void useGiftMoney(Id seller, Fen amount);
};

struct ShippingRule {
    Fen fee = 0;
    Fen freeFrom = 0;

    QString words() const;
};
ShippingRule shippingRuleOf(Id seller);

// The lines of one seller with their gifts, trade-ups, saving and shipping.
Package packageOf(const World &world, const Customer &customer, const QList<CartLine> &lines, const Terms &terms);

// The order as it would be placed now, without numbers: the "buy now" line or else the ticked ones, a package for each
// seller. It has no packages if there is nothing to settle, and an address with id 0 if the customer has none.
Order draftOrder(const World &world, const Customer &customer);
constexpr int NothingToSettle = 524; // The code and the words for that.
inline constexpr char NothingToSettleWords[] = "没有可结算的商品";
inline constexpr char AlreadyPlacedWords[] = "订单已经提交，请到“我的订单”查看"; // With the same code.

// All that the customer agrees to by ordering: goods and amounts, where it goes and how it is paid.
QString contentOf(const Order &draft);
constexpr int DraftChanged = 525; // The code and the words for a submission of anything else.
inline constexpr char DraftChangedWords[] = "订单内容有变化，请核对后再提交";

QList<Coupon> usableCoupons(const World &world, const Customer &customer, const Order &draft);

// Why a package can't go to that address on its terms. With the codes by which the partner's shop says so.
enum class Hindrance {
    None = 0,
    NoCashThere = 20,
    PointTooFar = 21,
    NoCourier = 22,
    NoCashAtPoint = 23,
    NoAddress = 25
};
Hindrance hindranceTo(const World &world, const Address &address, Id seller, const Terms &terms);
Objection wordsFor(Hindrance hindrance);

// The shop keeps books apart from its other goods. Sent apart, the second parcel costs a fee of its own.
bool canBeSplit(const Package &package);
QList<Package> parcelsOf(const Package &package); // Itself, unless it is to be split.

// Once the customer has set one, it guards gift cards and the balance.
bool needsPaymentPassword(const Customer &customer, const Order &draft);

// On success it is the last of the customer's orders, and has left cart and stock.
Objection placeOrder(World &world, Customer &customer);

// For a customer who has been shown an order of that content, and has typed that payment password.
Objection submitOrder(World &world, Customer &customer, const QString &shown, const QString &password);

}
