#include "sampleshop/catalogue/covers.h"
#include "sampleshop/pages/page.h"
#include "sampleshop/routes.h"
#include "sampleshop/search/selection.h"
#include "sampleshop/state/guarded_world.h"

// The web page of the 9.9 channel.

namespace sampleshop {

constexpr Fen DearestBargain = 9'90;

static Reply showBargains(const Visit &visit)
{
    Html bargains;
    visit.world.with([&](World &world) {
        for (const Product *product : allProducts()) {
            const Quote quote = world.quote(*product, nullptr);
            if (quote.pay() > DearestBargain || product->isEbook())
                continue;
            bargains += Html::from("bargain",
                { { "id", idText(product->id) }, { "picture", Covers::pathOf(*product, "b") },
                    { "name", product->name }, { "price", yuanText(quote.pay()) }, { "list", yuanText(quote.list) } });
        }
    });
    return pageReply({ "9.9 包邮", Html::from("bargains", { { "bargains", bargains } }) });
}

static const Route bargainsPage("/m/bargains.html", showBargains, clientParameters());

}
