#pragma once

#include "core/support/money.h"
#include "services/trade/cart_info.h"

#include <QMap>

#include <functional>

// Which products of the cart are ticked. The server doesn't know: it only hears of it at checkout.
class CartTicks {
public:
    // For checkout the lists name what is *not* ticked, so that a new product is. For editing they name what is.
    enum class Purpose { Checkout, Editing };

    static constexpr auto UnavailableShop = "-1"; // Stands for the shop of the goods that can't be bought.

    struct Sum {
        qint64 count = 0;
        Money price;
    };

    explicit CartTicks(Purpose purpose = Purpose::Checkout, const Value &lists = {});

    bool isForEditing() const { return purpose_ == Purpose::Editing; }
    Value lists() const; // Product ids by shop id.
    QStringList listedIds() const; // Also those that have left the cart; one that is in two lists comes twice.

    bool isTicked(const QString &shopId, const QString &productId) const;
    bool isShopTicked(const VLShopInfo &shop) const;
    bool isAllTicked(const VLCartInfo &cart) const;

    // A tap on one of the three kinds of box.
    void selectProduct(const QString &shopId, const QString &productId);
    void selectProductsByShop(const VLShopInfo &shop);
    void selectAllProducts(const VLCartInfo &cart);

    void follow(const VLCartInfo &list); // What is no longer where it was ticked doesn't look ticked, and so isn't.
    bool unlist(const std::function<bool(const QString &productId)> &isMeant); // False if no such product was listed.

    // For checkout only.
    Sum checkableSum(const VLCartInfo &cart) const;
    Records<CommonProduct> getCheckoutProducts(const VLCartInfo &cart) const;
    QStringList getCheckoutShops(const VLCartInfo &cart) const; // The ids of those with a ticked product.
    Shared<CommonProduct> findUnselectGiftProduct(const VLCartInfo &cart) const; // Ticked, its gift still to be chosen.
    bool dropUnavailable(); // False if no such goods were listed.

private:
    Purpose purpose_;
    QMap<QString, QStringList> lists_;
};

// The checkout ticks of everybody who has used this device. The file is read once; nobody else writes it.
class CartSelectionFile {
public:
    static constexpr auto Guest = "cust001";

    static QString customerKey(); // Of whoever is logged in, or the guest's.

    CartTicks load(const QString &customer);
    void store(const QString &customer, const CartTicks &ticks);
    void tick(const QString &customer, const std::function<bool(const QString &productId)> &isMeant);

private:
    Value &content();

    Value content_;
};
