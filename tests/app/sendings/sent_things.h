#pragma once

#include "support/shop_test.h"

#include <variant>

// Something that a customer sends to the shop, and how one comes to it.
struct Sent {
    using Steps = std::function<void()>;
    enum Repetition { Costly, Harmless }; // As its SendingOptions say.
    bool isHarmlessTwice() const { return repetition.index() == 0 && std::get<0>(repetition) == Harmless; }
    const Steps *sendingAnother() const { return std::get_if<Steps>(&repetition); }

    const char *sender; // The class that has the Sending …
    const char *action; // … and what that asks the shop.
    Steps prepare; // As "lin" on the home tab, up to the last tap …
    Steps send; // … and that tap, which must work a second time after a failure.
    const char *outcome = nullptr; // What is read then. Null if only a picture shows it.
    std::variant<Repetition, Steps> repetition = Costly; // If it names its thing: how another one is sent afterwards.
    const char *refusal = "系统繁忙"; // What is read when the shop refuses with these words.
    enum { SentAgain, LeftToCustomer } afterLogin = SentAgain; // Once a lapsed one has been renewed.
};

// All of them, by subject: `tools/check-sendings` misses none. The steps are ShopTest's.
class SentThings : public ShopTest {
public:
    static QList<Sent> all()
    {
        return whileShopping() + afterOrdering() + whileSettling() + inTheAccount() + inTheWallet();
    }

protected:
    // What they find at the shop.
    static constexpr auto PaymentPassword = "pay4711x";
    static constexpr auto CheckedCode = "471147";

private:
    static QList<Sent> whileShopping();
    static QList<Sent> afterOrdering();
    static QList<Sent> whileSettling();
    static QList<Sent> inTheAccount();
    static QList<Sent> inTheWallet();

    static Sent::Steps opening(const QString &link);
    static Sent::Steps tapping(const QStringList &texts);
    static void addBook(); // To the cart.
};
