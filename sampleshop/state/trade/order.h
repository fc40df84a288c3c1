#pragma once

#include "sampleshop/state/account/address.h"
#include "sampleshop/state/trade/cart.h"

#include <QMap>
#include <functional>

namespace sampleshop {

// With the codes that clients know.
enum class OrderState {
    Cancelled = -100,
    Unpaid = 0,
    InPreparation = 50,
    Picked = 100,
    Shipped = 300,
    Delivered = 400,
    Completed = 1000,
    Failed = 1100
};
enum class Delivery { Courier = 1, PickUp = 11 };
enum class DeliveryDays { Any = 1, Workdays = 2, Weekends = 3 };
enum class Payment { OnDelivery = 1, Online = 2 };

QString nameOf(Delivery delivery);
QString nameOf(DeliveryDays days);
QString nameOf(Payment payment);

struct Invoice {
    static constexpr char Personal[] = "个人";

    Id id = 0; // Of a saved one.
    QString title; // Empty for no invoice.
    QString content;
};

// What the customer chooses for each seller.
struct Terms {
    Delivery delivery = Delivery::Courier;
    DeliveryDays days = DeliveryDays::Any;
    Payment payment = Payment::Online;
    Invoice invoice;
    QString note;
    Fen giftMoney = 0; // So much at most is to be paid with gift cards,
    Fen cash = 0; // and so much from the balance.
    Id pickUpPoint = 0; // 0 for the one nearest to the address.
    bool isSplit = false; // Goods from two warehouses travel apart.
};

struct OrderLine {
    Id item = 0;
    int count = 1;
    Quote quote; // As it was when the order was placed.
    bool isGift = false;
    Id comesWith = 0; // Of a gift or a trade-up: the item that brought it along.

    bool isTradeUp() const { return comesWith != 0 && !isGift; }
    bool isPrinted() const; // It, or what brought it along, lies in the warehouse for books, music and films.
};

struct ParcelEvent {
    Time time = 0; // May lie ahead: the stations of a journey are planned when it begins.
    QString words;
    QString place;
    OrderState state = OrderState::Unpaid;
};

// What travels together. Clients show each as an order with a number of its own.
struct Package {
    Id id = 0; // That of its order, if it is the only one.
    Id seller = Seller::Own;
    Id splitFrom = 0; // The number that it shares with the other part of a split package.
    QList<OrderLine> lines;
    OrderState state = OrderState::Unpaid;
    QList<ParcelEvent> events; // The oldest first.
    Terms terms;

    Fen shipping = 0;
    Fen saving = 0; // By spend-and-save promotions.
    Fen couponValue = 0;
    QString coupon;
    Fen giftMoneyUsed = 0;
    Fen cashUsed = 0;
    QMap<QString, Fen> giftCardCharges; // Once it is placed: by the card's number.

    Time nextMove = 0; // 0: only by hand.
    bool isUnread = false;
    QString cancelReason;

    Fen goods() const;
    Fen cost() const { return goods() - saving - couponValue + shipping; }
    Fen payable() const { return cost() - giftMoneyUsed - cashUsed; }
    int points() const;
    bool isEbook() const;
    QString couponNumber() const { return giftMoneyUsed > 0 ? "vlb" : coupon; } // "vlb" for gift cards.
    bool isOnItsWay() const { return state == OrderState::Shipped || state == OrderState::Delivered; }
    QString status() const;
    QString warehouse() const;
    Time reached(OrderState state) const; // 0 if it hasn't.
};

struct Order {
    Id id = 0;
    Id customer = 0;
    Time placed = 0;
    Address address; // A copy: the address book may change.
    QList<Package> packages;
    QString checkout = {}; // Names the checkout page on which it was placed, if it was on one.

    // sum(&Package::payable), sum(&Package::shipping)
    Fen sum(const std::function<Fen(const Package &)> &of) const;
};

// A number names a package, the parts of a split one, or an order with all its packages.
struct Ordered {
    Order *order = nullptr;
    QList<Package *> packages;

    explicit operator bool() const { return order; }
};
Ordered findOrdered(Customer &customer, Id number);
inline constexpr char NoSuchOrder[] = "订单不存在";

std::optional<Fen> amountOwed(Customer &customer, Id number); // Nothing unless it waits for payment.
Objection payOrder(World &world, Customer &customer, Id number, Fen amount); // It must be what is owed.
Objection cancelOrder(World &world, Customer &customer, Id number); // Gives back stock, coupon and money.
Objection confirmReceipt(World &world, Customer &customer, Id number);

// Into that state, or the next one of the usual way. `stay` is how long it will remain there; 0 until it is moved.
void enter(World &world, const Order &order, Package &package, OrderState state, Time time, Time stay);
void moveOn(World &world, const Order &order, Package &package, Time time, Time stay);
void keepPace(World &world); // Moves all that are due.

}
