#include "app/screens.h"

#include "shell/screens.h"

// For an entry whose arguments are those of the screen's constructor.
template <class Screen, class... Args>
static void fill(Destination<Args...> &entry)
{
    entry.make = [](const Args &...args) { return make<Screen>(args...); };
}

// In the order of shell/screens.h, a line each: fill<MyWishViewController>(all.wishes);
void fillScreens()
{
    [[maybe_unused]] Screens &all = screens();

    // Login.

    // The roots of the tabs.

    // Promotions.

    // Finding products.

    // Merchants.

    // Products.

    // Paying, and what follows.

    // The account.

    // Wallet and welfare club.

    // Discover and games.
}
