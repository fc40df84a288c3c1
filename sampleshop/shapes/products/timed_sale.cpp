/*
 * Looks up a timed sale and describes it for a tab: slotConfShape gives its period and state,
 * slotOfferShapes its products at the sale's prices. Both compare the world's time with the start
 * of the sale.
 */
#include "sampleshop/shapes/products/timed_sale.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/products/product.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

// A client counts down from the time that it is told plus this. It mustn't reach zero before the price holds.
constexpr Time ClientsLead = 2;
constexpr int FewLeft = 20;

// The reference leads into the world's list of promotions, so it is good only while that list
// stays as it is.
const Promotion &timedSaleNamed(const World &world, Id id)
{
    const auto sale = std::ranges::find(world.promotions, id, &Promotion::id);
    if (sale == world.promotions.end())
        throw std::out_of_range("no promotion " + std::to_string(id));
    return *sale;
}

Json slotConfShape(const Viewer &viewer, const Promotion &sale)
{
    // 2 stands for a sale yet to begin. It is 1 from the first moment on, and stays so after the
    // end.
    return { { "section_type", viewer.world.now() < sale.begins ? 2 : 1 },
        { "section_begin_date", QString::number(sale.begins) }, { "section_end_date", QString::number(sale.ends) } };
}

Json slotOfferShapes(const Viewer &viewer, const Promotion &sale, const QList<Id> &products, const QString &banner)
{
    // Before a sale that begins at 1000 this is 1002; from 1000 on it is the end, without the
    // lead.
    const Time nextChange = viewer.world.now() < sale.begins ? sale.begins + ClientsLead : sale.ends;
    return listOf(products, [&](Id id) {
        const Item item = catalogue().item(id);
        const Quote quote = Pricing::quote(item, 0, { &sale }); // Members pay the same in a timed sale.
        // Decides on stock_status below: 0 when nothing is left, 2 for 1 to 20 pieces, 1 for more.
        const int stock = viewer.world.stock(item);
        return Json {
            { "object_id", idText(sale.id) },
            { "product_id", idText(id) },
            { "product_name", item.product->name },
            { "img_url", viewer.picture(item) },
            { "sale_price", yuanText(quote.pay()) },
            { "original_price", yuanText(quote.list) },
            { "discount", discountText(quote) },
            { "stock_status",
                stock == 0             ? 0
                    : stock <= FewLeft ? 2
                                       : 1 },
            { "advance_date", QString::number(nextChange) },
            { "banner_url", banner.isNull() ? "-1" : viewer.picture(banner) },
        };
    });
}

}
