/*
 * Builds a web page of the products, e-books left out, that sell for at most 9.90 yuan. The
 * products are filtered by their current quote first and mixed by category afterwards, so that the
 * spreading counts just those that are shown.
 */
#include "sampleshop/catalogue/covers.h"
#include "sampleshop/pages/page.h"
#include "sampleshop/routes.h"
#include "sampleshop/search/selection.h"
#include "sampleshop/state/guarded_world.h"

// The web page of the 9.9 channel.

namespace sampleshop {

// In fen: 990.
constexpr Fen DearestBargain = 9'90;

// Each category's products are spread evenly over the page.
static Products mixed(const Products &products)
{
    QHash<const Category *, Products> byCategory;
    for (const Product *product : products)
        byCategory[&product->category->top()].append(product);
    Products all = products;
    // A product's key is the middle of its slot among those of its category: a lone one gets 0.5,
    // two get 0.25 and 0.75. Sorting by it gives the order 0.25, 0.5, 0.75. Equal keys keep their
    // order, as the sort is stable.
    std::ranges::stable_sort(all, {}, [&](const Product *product) {
        const Products &alike = byCategory[&product->category->top()];
        return (alike.indexOf(product) + 0.5) / alike.size();
    });
    return all;
}

static Reply showBargains(const Visit &visit)
{
    Html bargains;
    visit.world.with([&](World &world) {
        Products products = allProducts();
        products.removeIf([&](const Product *product) {
            return world.quote(*product, nullptr).pay() > DearestBargain || product->isEbook();
        });
        for (const Product *product : mixed(products)) {
            const Quote quote = world.quote(*product, nullptr);
            bargains += Html::from("bargain",
                { { "id", idText(product->id) }, { "picture", Covers::pathOf(*product, "b") },
                    { "name", product->name }, { "price", yuanText(quote.pay()) }, { "list", yuanText(quote.list) } });
        }
    });
    return pageReply({ "9.9 包邮", Html::from("bargains", { { "bargains", bargains } }) });
}

static const Route bargainsPage("/m/bargains.html", showBargains, clientParameters());

}
