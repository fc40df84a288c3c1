#pragma once

#include "sampleshop/catalogue/pricing.h"

#include <optional>

namespace sampleshop {

class World;
struct Customer;

struct CartLine {
    Id item = 0; // A variant, or a product that has none.
    int count = 1;
    Id gift = 0; // The chosen gift or trade-up.
    bool isTicked = true;
    Fen priceWhenAdded = 0;
};

struct Cart {
    QList<CartLine> lines;
    std::optional<CartLine> buyNow; // While there is one, it is settled in place of the ticked lines.

    CartLine *find(Id item);
    void remove(const QList<Id> &items);
    int count() const;
};

// The rules below give the words that turn the customer down, or a null text. What is turned down changes nothing.
using Objection = QString;

Objection checkLine(const World &world, const CartLine &line); // Whether it can be bought as it stands.
Objection addToCart(const World &world, const Customer *customer, Cart &cart, const QList<CartLine> &additions);
Objection changeCounts(const World &world, Cart &cart, const QList<CartLine> &changes);
Objection chooseGift(const World &world, Cart &cart, Id item, Id gift); // 0 for none.
void mergeCarts(Cart &cart, Cart &guestCart);

const Seller *sellerOf(const CartLine &line);
bool isAvailable(const World &world, const Item &item); // Others stay in the cart, but can't be ticked.
const Promotion *giftPromotionOf(const World &world, const Product &product); // Gifts or trade-ups; null for none.
const Promotion *spendAndSaveOf(const World &world, const Product &product);

// What some lines come to under one spend-and-save promotion.
struct Spending {
    const Promotion *promotion;
    Fen spent = 0;

    Fen saving() const { return promotion->savingOn(spent); }
};
QList<Spending> spendingsOf(const World &world, const Customer *customer, const QList<CartLine> &lines);

}
