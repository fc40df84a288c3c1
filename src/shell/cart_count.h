#pragma once

#include "services/trade/cart_service.h"
#include "shell/loading/sending.h"

// Keeps the cart and its badge true. Its requests outlive the screen that has asked: the shop acts whether or not the
// customer waits.
class CartCount : public Object {
public:
    using Done = Action<const Cart &>;

    static constexpr auto Doubt = "商品可能已经加入购物车，请先查看购物车，再决定是否重试。"; // After a lost answer.

    // What a Sending that adds them is about: each of the products, in whatever number and with whatever gift.
    static Things thingsIn(const QString &items);

    static CartCount &shared();

    // `send` asks the service to add the items, with the callback that it is given. `done` follows the badge.
    void add(
        const QString &items, const std::function<void(VLCartService &, const Done &)> &send, const Done &done = {});
    void addItems(const QString &items, const Done &done = {}); // As VLCartService::addCart().

    void recount(); // The badge, when only the shop knows.
    void cartDidChange(); // By an order, or perhaps. The cart hears of it, too.

    // For a request that orders: the cart hears of it also when the screen that would hear the answer has gone.
    template <class Reply>
    static Action<const Reply &> thenChange(const Action<const Reply &> &done)
    {
        return Action<const Reply &>::unowned([done](const Reply &reply) {
            done(reply);
            shared().cartDidChange();
        });
    }

private:
    VLCartService addService_; // Never cancelled.
    VLCartService listService_;
};
