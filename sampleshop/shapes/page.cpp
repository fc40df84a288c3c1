/*
 * Turns the components of a page, as the data files describe them, into the JSON of a reply.
 * componentsShape picks the components a request gets and hands each to componentShape, which
 * chooses the content by the keys the component has and cuts out the page asked for. The result
 * then goes through filledIn, where bare product ids become whole entries and placeholders become
 * text. Countdowns and bargains come last, since they rewrite prices that filledIn has put there.
 */
#include "sampleshop/shapes/page.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/catalogue/covers.h"
#include "sampleshop/data_files.h"
#include "sampleshop/json.h"
#include "sampleshop/pages/page.h"
#include "sampleshop/shapes/paging.h"
#include "sampleshop/shapes/products/product.h"
#include "sampleshop/shapes/products/timed_sale.h"
#include "sampleshop/state/world.h"

#include <QRegularExpression>

namespace sampleshop {

// What is neither price nor page must be a picture, as the pattern in filledIn lets no fourth kind
// through. A kind added there needs its own case here.
static QString fillingOf(const Viewer &viewer, const QString &kind, const QString &name)
{
    if (kind == "price")
        return yuanText(viewer.quote(catalogue().item(name.toLongLong())).pay());
    if (kind == "page")
        return QString::fromUtf8(pageReply({ "Velora", Html::from(name) }).body);
    return viewer.picture(name);
}

QString filledIn(const Viewer &viewer, const QString &text)
{
    // "{price:123}" gives "price" and "123". The name ends at the first closing brace and cannot
    // be empty.
    static const QRegularExpression placeholder(R"(\{(picture|price|page):([^}]+)\})");
    QString filled = text;
    // The matches come from the untouched text, so changing the copy does not disturb them. Each
    // replace changes all equal placeholders at once; a repeated match then finds nothing left to
    // do.
    for (const QRegularExpressionMatch &match : placeholder.globalMatch(text))
        filled.replace(match.captured(), fillingOf(viewer, match.captured(1), match.captured(2)));
    // This comes last so that a {root} inside an inserted text is replaced as well.
    return filled.replace("{root}", viewer.root);
}

// Lists read a product by one set of keys, templates by another.
static Json productItem(const Viewer &viewer, const Item &item)
{
    Json shape = productShape(viewer, item);
    shape.update(shortProductShape(viewer, item));
    shape["img_url"] = viewer.picture(item);
    // Copied first, so that no reference into the shape has to outlast the adding of a key.
    const Json stock = shape["stock"];
    shape["stock_status"] = stock;
    return shape;
}

// Goes down through arrays and objects; numbers, flags and nulls come back as they are.
Json filledIn(const Viewer &viewer, const Json &data)
{
    if (data.is_string())
        return filledIn(viewer, data.get<QString>());
    if (data.is_array())
        return listOf(data, [&](const Json &element) { return filledIn(viewer, element); });
    if (!data.is_object())
        return data;

    const Id product = numberAt(data, "product");
    Json shape = product ? productItem(viewer, catalogue().item(product)) : Json::object();
    for (const auto &[key, value] : data.items()) {
        // The entry's own keys are written over those of the product: { "product": 5, "name": "X"
        // } gives all of product 5, but named "X".
        if (key != "product")
            shape[key] = filledIn(viewer, value);
    }
    return shape;
}

// Before they are filled in, so that only those of one page need be.
static QList<Json> itemsOf(const Json &component)
{
    QList<Id> products = idsAt(component, "products");
    // Just a null text skips this. An empty one is still looked up, and throws if no category has
    // it.
    if (const QString key = textAt(component, "in"); !key.isNull()) {
        const Category *category = catalogue().findCategory(key);
        if (!category)
            throw std::out_of_range("no category " + key.toStdString());
        for (const Product *product : catalogue().productsIn(*category))
            products.append(product->id);
    }
    // Ready-made entries come first, then the products named, then those of the category. One that
    // is both named and in the category appears twice.
    QList<Json> items;
    for (const Json &item : listAt(component, "value"))
        items.append(item);
    for (const Id product : products)
        items.append(Json { { "product", product } });
    return items;
}

// Beside a countdown, prices are short: "129", not "129.00".
static void addCountdown(Json &content, const Viewer &viewer, Id timedSale)
{
    content["conf"]["advance_date"] = std::to_string(timedSaleNamed(viewer.world, timedSale).ends);
    for (Json &item : content["value"]) {
        for (const char *key : { "sale_price", "original_price" })
            item[key] = textAt(item, key).remove(".00");
    }
}

// Here "sale_price" is the list price.
static void makeBargains(Json &items, const Viewer &viewer)
{
    for (Json &shape : items) {
        // The id is read back from the filled-in entry, where it is a text.
        const Item item = catalogue().item(textAt(shape, "product_id").toLongLong());
        const Quote quote = viewer.quote(item);
        // This overwrites the "sale_price" of the short shape: with a list price of 100 and 75 to
        // pay, it becomes "100.00", and "benefits_price" is "75.00".
        shape.update({ { "img_url", viewer.root + Covers::widePathOf(item) }, { "sale_price", yuanText(quote.list) },
            { "benefits_price", yuanText(quote.pay()) }, { "discount", discountText(quote) },
            { "is_soldout", int(viewer.world.stock(item) == 0) } });
    }
}

static Json componentShape(const Viewer &viewer, const Json &page, const Json &component, int pageNumber, int pageSize)
{
    Json content { { "conf", component.value("conf", Json::object()) } };
    qsizetype pageCount = 1;
    const Id slot = numberAt(component, "slot");
    // The first case that fits wins: a ready-made object, a timed sale, a list in pages, a whole
    // list.
    if (component.contains("value") && component["value"].is_object()) {
        content["value"] = component["value"];
    } else if (slot) {
        const Promotion &sale = timedSaleNamed(viewer.world, slot);
        // A timed sale keeps to the component's own page size, whatever size the request names.
        const Paging paging(sale.products.size(), pageNumber, int(numberAt(component, "page_size")));
        content["conf"].update(slotConfShape(viewer, sale));
        content["value"] = slotOfferShapes(viewer, sale, paging.of(sale.products), textAt(component, "banner"));
        pageCount = paging.pageCount();
    } else if (const int ownSize = int(numberAt(component, "page_size"))) {
        const QList<Json> items = itemsOf(component);
        // A size in the request goes before the component's own. The one used is told in "conf".
        const Paging paging(items.size(), pageNumber, pageSize > 0 ? pageSize : ownSize);
        content["conf"]["page_size"] = paging.size;
        content["value"] = listOf(paging.of(items), std::identity());
        pageCount = paging.pageCount();
    } else {
        content["value"] = listOf(itemsOf(component), std::identity());
    }
    content = filledIn(viewer, content);
    if (const Id timedSale = numberAt(component, "countdown"))
        addCountdown(content, viewer, timedSale);
    if (flagAt(component, "bargains"))
        makeBargains(content["value"], viewer);
    Json shape {
        { "component_id", idText(numberAt(component, "kind")) },
        { "page_id", idText(numberAt(page, "id")) },
        { "page_name", textAt(page, "name") },
        { "status", 1 },
        { "page_count", pageCount },
        { "content", content },
    };
    if (slot)
        shape["object_id"] = idText(slot);
    return shape;
}

Json componentsShape(const Viewer &viewer, const Json &page, int pageNumber, int pageSize)
{
    Json components = Json::array();
    for (const Json &component : listAt(page, "components")) {
        // Later pages bring just the components with a "page_size". A page of 0 or less counts as
        // the first, as it does in Paging.
        if (pageNumber <= 1 || component.contains("page_size"))
            components.push_back(componentShape(viewer, page, component, pageNumber, pageSize));
    }
    return components;
}

}
