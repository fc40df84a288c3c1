#include "sampleshop/actions/action.h"
#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/catalogue/covers.h"
#include "sampleshop/data_files.h"
#include "sampleshop/json.h"
#include "sampleshop/search/selection.h"
#include "sampleshop/shapes/page.h"
#include "sampleshop/shapes/paging.h"
#include "sampleshop/shapes/products/product.h"
#include "sampleshop/state/world.h"

// Channels, and the day's flash prices.

namespace sampleshop {

namespace {

constexpr int PostersOnAPage = 6;
constexpr int FlashOffers = 23;

QString productLink(const Product &product)
{
    return "product://pid=" + idText(product.id);
}

Products productsNamedIn(const Json &line)
{
    const Category *category = catalogue().findCategory(textAt(line, "in"));
    if (!category)
        throw std::out_of_range("no category in " + line.dump());
    return catalogue().productsIn(*category);
}

Products deepestDiscountsFirst(const Viewer &viewer, Products products)
{
    std::ranges::stable_sort(products, {}, [&](const Product *product) { return viewer.quote(*product).discount(); });
    return products;
}

std::optional<Products> inChannelOrder(const Viewer &viewer, Products products, int sort)
{
    switch (sort) {
    case 1:
        return products;
    case 2:
        return deepestDiscountsFirst(viewer, products);
    case 3:
        products = deepestDiscountsFirst(viewer, products);
        std::ranges::reverse(products);
        return products;
    case 4:
    case 5:
        return sorted(products, sort == 4 ? "price_0" : "price_1", viewer);
    default:
        return {};
    }
}

Json channelProductShape(const Viewer &viewer, const Product &product)
{
    Json shape = shortProductShape(viewer, product);
    shape.update({ { "link_img", viewer.picture(product) }, { "link_url", productLink(product) } });
    return shape;
}

Json blockShape(const Viewer &viewer, const Json &block)
{
    const auto shape = [&](Id id) { return channelProductShape(viewer, *catalogue().item(id).product); };
    return { { "type", block["type"] },
        { "data",
            block.contains("data") ? filledIn(viewer, block["data"]) : listOf(idsAt(block, "products"), shape) } };
}

Json tabsShape(const Json &tabs)
{
    Json data = Json::array();
    for (const Json &tab : tabs) {
        data.push_back({ { "tab_index", std::to_string(data.size()) }, { "title", tab["title"] },
            { "subtitle", tab["subtitle"] } });
    }
    return { { "type", "tab" }, { "data", data } };
}

Json shareShape(const Viewer &viewer, const Json &channel)
{
    const Json offer { { "link_img", viewer.picture("channel-fashion") }, { "text", channel["share"] },
        { "link_value", "https://m.velora.invalid/channel?name=" + textAt(channel, "name") } };
    return { { "type", "share" }, { "data", Json::array({ offer }) } };
}

// Null for a tab or an order that the channel doesn't have.
Json channelListShape(const Viewer &viewer, const Json &channel, const Call &call)
{
    const int page = call.number("page_no");
    if (channel.contains("in")) {
        const auto products = inChannelOrder(viewer, productsNamedIn(channel), call.number("sort", 1));
        if (!products)
            return {};
        const auto shape = [&](const Product *product) { return channelProductShape(viewer, *product); };
        return { { "type", "single_product" }, { "conf", { { "is_display", "1" } } },
            { "data", listOf(Paging(products->size(), page, Paging::UsualSize).of(*products), shape) } };
    }

    const size_t tab = call.number("tab_index");
    if (tab >= listAt(channel, "tabs").size())
        return {};
    const Products products = productsNamedIn(channel["tabs"][tab]);
    const auto poster = [&](const Product *product) {
        return Json { { "link_img", viewer.root + Covers::posterPathOf(*product) },
            { "link_url", productLink(*product) } };
    };
    return { { "type", "pic_list" },
        { "data", listOf(Paging(products.size(), page, PostersOnAPage).of(products), poster) } };
}

// The whole page; but for a tab, an order or a further page only the list.
Reply getChannel(World &world, const Call &call)
{
    static const Json channels = dataJson("channels.json");
    const Id id = call.id(call.has("page_code") ? "page_code" : "channel_id");
    const auto channel
        = std::find_if(channels.begin(), channels.end(), [&](const Json &each) { return each["id"] == id; });
    if (channel == channels.end())
        return Reply::refuse("该频道不存在或已下线");

    const Viewer viewer(world, call);
    const Json list = channelListShape(viewer, *channel, call);
    if (call.has("tab_index") || call.has("sort") || call.number("page_no") > 1)
        return list.is_null() ? Reply::refuse("没有这个栏目") : Reply::ok({ { "mix_data", Json::array({ list }) } });

    Json items = listOf(listAt(*channel, "blocks"), [&](const Json &block) { return blockShape(viewer, block); });
    if (channel->contains("tabs"))
        items.push_back(tabsShape((*channel)["tabs"]));
    if (!list.is_null())
        items.push_back(list);
    if (channel->contains("share"))
        items.push_back(shareShape(viewer, *channel));
    return Reply::ok({ { "mix_name", textAt(*channel, "name") }, { "mix_title", textAt(*channel, "title", "") },
        { "mix_data", items } });
}

// The deepest discounts outside the timed sales, one of each kind of product. Pages count from 0.
Reply getDailyFlashPrice(World &world, const Call &call)
{
    const Viewer viewer(world, call);
    Products offers;
    QSet<const Category *> kinds;
    for (const Product *product : deepestDiscountsFirst(viewer, allProducts())) {
        if (product->isPublication() || viewer.quote(*product).timedSale || kinds.contains(product->category))
            continue;
        kinds.insert(product->category);
        offers.append(product);
    }
    const auto shape = [&](const Product *product) {
        return Json { { "product_show_img", viewer.picture(*product) }, { "product_show_title", product->name },
            { "promo_price", yuanText(viewer.quote(*product).pay()) }, { "link_url", productLink(*product) } };
    };
    const Paging paging(FlashOffers, call.number("pn") + 1, call.number("ps"));
    return Reply::ok({ { "product_list", listOf(paging.of(offers), shape) } });
}

const Area sales {
    { "channel", Method::Get,
        { required("page_no", Kind::Number), optional("page_code", Kind::Number), optional("channel_id", Kind::Number),
            optional("tab_index", Kind::Number), optional("sort", Kind::Number) },
        Login::Optional, getChannel },
    { "get_daily_flash_price", Method::Get, { optional("ps", Kind::Number), optional("pn", Kind::Number) },
        Login::Optional, getDailyFlashPrice },
};

}

}
