#pragma once

#include "sampleshop/state/account/address.h"
#include "sampleshop/state/account/messages.h"
#include "sampleshop/state/account/questions.h"
#include "sampleshop/state/account/security.h"
#include "sampleshop/state/trade/cart.h"
#include "sampleshop/state/trade/settlement.h"
#include "sampleshop/state/wallet/coupon.h"
#include "sampleshop/state/wallet/gift_card.h"
#include "sampleshop/state/wallet/wallet.h"
#include "sampleshop/state/wallet/yuanbao.h"

namespace sampleshop {

struct Wish {
    Id product = 0;
    Time added = 0;
};

struct Customer {
    Id id = 0;
    QString name; // To log in with.
    QString password;
    QString nickname;
    QString email;
    QString phone;
    int level = 0; // 1 to 3 are members.
    Id avatar = 0; // The product whose picture it is.
    Security security;
    bool awaitsLoginReward = false;
    bool awaitsAddressReward = false;

    Cart cart;
    Settlement settlement;
    QList<Order> orders; // The oldest first.
    QList<Invoice> invoices; // Titles that have been used.

    QList<Address> addresses; // The usual one first.
    QList<Coupon> coupons;

    Fen cash = 0; // The account's balance.
    int points = 0;
    QList<GiftCard> giftCards;
    Yuanbao yuanbao;
    QList<TopUp> topUps; // The newest first.
    QList<Ticket> tickets; // The newest first.
    std::optional<Claimant> claimant; // From the first ticket on.

    Mailbox mailbox;
    QList<Question> questions; // The newest first.

    QList<Wish> wishes; // The newest first.
    bool wishesFor(Id product) const;
    void addWish(Id product, Time now); // Never twice.
};

}
