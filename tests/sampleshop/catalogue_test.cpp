/*
 * Checks the catalogue's data for contradictions, then the prices, savings, cart takeover and
 * region changes that follow from it. Most tests build a World of their own and call it directly,
 * so they need no server and may move its clock freely. The last one uses the shop, because the
 * client's way of writing a time is part of what it checks.
 */
#include "artwork/artwork.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/shop_fixture.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

// People edit the data files by hand.
TEST(Catalogue, itsDataHangsTogether)
{
    for (const Product &product : catalogue().products) {
        SCOPED_TRACE(product.id);
        EXPECT_TRUE(artwork::find(product.drawing));
        EXPECT_TRUE(artwork::families().contains(product.family));
        // Only the first variant has to share the product's family, the others may differ.
        EXPECT_TRUE(product.variants.isEmpty() || product.variants.first().family == product.family);
        EXPECT_LT(product.variants.size(), Variant::PerProduct);
        // The price on the phone must be strictly lower, while the price may equal the list price.
        EXPECT_TRUE(product.phonePrice < product.price && product.price <= product.listPrice);
        EXPECT_TRUE(!product.ebook || catalogue().item(product.ebook).product->isEbook());
        EXPECT_EQ(product.description().size(), 3);
    }
    for (const Category &category : catalogue().categories) {
        EXPECT_FALSE(catalogue().productsIn(category).isEmpty()) << category.id;
        // A path filled up with zero levels must lead to the very same category, hence the
        // comparison of addresses.
        EXPECT_EQ(catalogue().findCategoryByPath(category.path + ".00.00"), &category) << category.id;
    }

    const World world;
    for (const Promotion &promotion : world.promotions) {
        SCOPED_TRACE(promotion.id);
        // A promotion that covers no product at all would be a slip in its ids or categories.
        EXPECT_TRUE(
            std::ranges::any_of(catalogue().products, [&](const Product &each) { return promotion.covers(each); }));
        // A product for which the promotion names no price counts as 0 here and passes.
        for (const Id id : promotion.products + promotion.gifts)
            EXPECT_LT(promotion.prices.value(id), catalogue().item(id).product->price) << id;
    }
    // Looks two levels down: the first city of a province must have regions of its own, or no
    // address there could be completed.
    for (const Region &province : world.regions.in(Region::Country))
        EXPECT_FALSE(world.regions.in(world.regions.in(province.id).value(0).id).isEmpty()) << province.id;
}

TEST(Pricing, givesTheLowestPriceThatApplies)
{
    // An empty customer stands for a guest, and later is how far the clock is moved before asking.
    const struct {
        const char *what;
        Id item;
        Fen pay;
        const char *customer = "";
        Time later = 0;
    } cases[] = {
        { "plain", 1043, 7900, "lin" },
        { "a variant's surcharge", 110702, 39900 },
        { "on the phone", 120101, 29900 },
        { "on the phone, with a surcharge", 120102, 32900 },
        { "a member's product, for a guest", 1418, 4420 },
        { "and for a gold member: 3 % off", 1418, 4288, "lin" },
        { "a sale that runs", 1207, 12900 },
        { "and is over", 1207, 19900, "", Day },
        { "a sale to come", 1202, 16900 },
        { "that has begun", 1202, 11900, "", 11 * Minute },
    };
    for (const auto &[what, item, pay, customer, later] : cases) {
        // Each case gets a new world, so that a clock moved for one does not start or end a sale
        // for the next.
        World world;
        world.setClock(world.now() + later);
        EXPECT_EQ(world.quote(catalogue().item(item), world.findCustomer(QString(customer))).pay(), pay) << what;
    }
}

TEST(Pricing, spendingSavesByTheHighestTierReached)
{
    const World world;
    const Promotion *books = world.promotionsOf(*catalogue().item(1401).product).value(0);
    // Without a promotion value(0) is null, and the test must stop before using it.
    ASSERT_TRUE(books);
    // The amounts lie at the edges: 9999 is one short of the first tier and saves nothing, 10000
    // reaches it, and 29999 still saves 6000.
    for (const auto &[spent, saved] : { std::pair(9999, 0), { 10000, 3000 }, { 29999, 6000 }, { 90000, 12000 } })
        EXPECT_EQ(books->savingOn(spent), saved);
    EXPECT_FALSE(books->covers(*catalogue().item(1441).product));
}

TEST(World, anEmptyCartTakesOverTheGuests)
{
    World world;
    Customer &customer = *world.findCustomer("new@example.com");
    // A product bought at once does not count as content, so the cart is still empty for the
    // login.
    customer.cart.buyNow = CartLine { 1402 };
    // The first login moves 1043 over. By the second the customer's cart is no longer empty, so
    // 1401 stays with the guest.
    for (const Id item : { 1043, 1401 }) {
        world.devices["phone"].guestCart.lines.append(CartLine { item });
        world.logIn(customer, "phone");
    }
    ASSERT_EQ(customer.cart.lines.size(), 1);
    EXPECT_EQ(customer.cart.lines.first().item, 1043);
    EXPECT_EQ(world.devices["phone"].guestCart.lines.size(), 1);
    EXPECT_TRUE(customer.cart.buyNow) << "The login may have lapsed on the way to the checkout.";
}

TEST_F(Shop, tellsWhichRegionsHaveChangedSinceTheClientAsked)
{
    shop.withWorld([](World &world) {
        world.regions.change({ 1'500'000'000, "del", *world.regions.find(310116) });
        EXPECT_FALSE(world.regions.find(310116));
    });
    // The short values must be read as calendar days: as seconds they would all lie in the 1970s,
    // and the first two could hardly give different lists. The long ones are seconds, one on
    // either side of the change made above.
    const std::pair<QString, std::string> cases[] = {
        { "20111201", "440205 440104 310116" },
        { "20140401", "440104 310116" },
        { "201512953", "310116" },
        { "1499999999", "310116" },
        { "1500000001", "" },
    };
    for (const auto &[since, ids] : cases)
        EXPECT_EQ(column(get("get_time", "address_check=" + since)["address_result"], "id"), ids) << qPrintable(since);
}

}
