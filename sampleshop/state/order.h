#pragma once

#include "sampleshop/catalogue/pricing.h"
#include "sampleshop/state/address.h"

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

struct OrderLine {
    Id item = 0;
    int count = 1;
    Quote quote; // As it was when the order was placed.
    bool isGift = false;
};

struct ParcelEvent {
    Time time = 0;
    QString words;
};

// What travels together. Clients show each as an order with a number of its own.
struct Package {
    Id id = 0;
    Id seller = Seller::Own;
    QList<OrderLine> lines;
    OrderState state = OrderState::Unpaid;
    QList<ParcelEvent> events; // The oldest first.
};

struct Order {
    Id id = 0;
    Time placed = 0;
    Address address; // A copy: the address book may change.
    QList<Package> packages;
};

}
