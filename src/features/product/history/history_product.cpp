/*
 * Keeps the history as a list of dictionaries in memory and mirrors it to a file in the caches
 * folder. The public methods hand their work to the single Store, which runs it at once when the
 * file has been read and queues it before that. Edits go through change(), which writes the whole
 * list back after each one, while findAll() only reads. The list runs from the oldest to the
 * newest.
 */
#include "features/product/history/history_product.h"

#include "base/files.h"
#include "base/program.h"
#include "services/product/product_page.h"

namespace {

constexpr int MostProducts = 50;

using Entries = QList<Value>;

// The dictionaries of the file.
class Store : public Object {
public:
    void use(std::function<void(Entries &)> work)
    {
        if (entries_)
            return work(*entries_);
        waiting_.append(std::move(work));
        // Only the first in the queue starts the read. An add and a findAll() that both come
        // before the file is there cause one read, and the findAll() sees the added product.
        if (waiting_.size() == 1)
            inBackground([path = HistoryProduct::getHistoryFileURL()] { return Files::readValue(path); },
                { this, &Store::didRead });
    }

private:
    void didRead(const Value &file)
    {
        entries_ = file.elements();
        // The id is the key for take(), so an entry without one could not be removed singly.
        entries_->removeIf([](const Value &entry) { return entry["product_id"].text().isEmpty(); });
        // entries_ is set by now, so work that calls use() again runs at once and doesn't join a
        // queue that is already being emptied.
        for (const auto &work : std::exchange(waiting_, {}))
            work(*entries_);
    }

    std::optional<Entries> entries_;
    QList<std::function<void(Entries &)>> waiting_;
};

void change(std::function<void(Entries &)> edit)
{
    singleInstance<Store>().use([edit](Entries &entries) {
        edit(entries);
        Files::writeValue(HistoryProduct::getHistoryFileURL(), Value::list(entries));
    });
}

// Absent if there is none.
Value take(Entries &entries, const QString &productId)
{
    for (int index = 0; index < entries.size(); ++index) {
        if (entries[index]["product_id"].text() == productId)
            return entries.takeAt(index);
    }
    return {};
}

// Absent for a product that no row could show.
Value entryOf(const ProductInfoNewV2 &product)
{
    if (product.product_name.isEmpty() || product.sale_price.isEmpty())
        return {};

    Value entry;
    entry.set("product_id", product.product_id);
    entry.set("product_name", product.product_name);
    entry.set("product_price", product.sale_price);
    entry.set("full_stars", integerOf(product.stars->full_star));
    entry.set("half_star", flagOf(product.stars->has_half_star));
    entry.set("img_url", product.images.value(0));
    entry.set("points", integerOf(product.comm_info->total_review_count));
    // Both ends or neither, so half a range is never written.
    if (const RangePrice &range = *product.rangePrice; !range.minSalePrice.isEmpty() && !range.maxSalePrice.isEmpty()) {
        entry.set("min_sale_price", range.minSalePrice);
        entry.set("max_sale_price", range.maxSalePrice);
    }
    return entry;
}

HistoryProduct productFromDict(const Value &entry)
{
    return { .product_id = entry["product_id"].text(),
        .product_name = entry["product_name"].text(),
        .product_price = entry["product_price"].text(),
        .img_url = entry["img_url"].text(),
        .full_stars = int(entry["full_stars"].integer()),
        .half_star = entry["half_star"].flag(),
        .points = int(entry["points"].integer()),
        .min_sale_price = entry["min_sale_price"].text(),
        .max_sale_price = entry["max_sale_price"].text() };
}

}

void HistoryProduct::addProductToHistory(const ProductV2 &product)
{
    const QString id = product.productInfoNew->product_id;
    if (id.isEmpty())
        return;

    // The entry is made now and not in the queued work, which may run after the product is gone.
    change([id, fresh = entryOf(*product.productInfoNew)](Entries &entries) {
        // Taking the old entry out and appending it makes it the newest, with its first data, and
        // keeps one entry per product. If the product is unknown and `fresh` is absent, nothing is
        // added.
        const Value known = take(entries, id);
        if (const Value &entry = known ? known : fresh)
            entries.append(entry);
        // A new product on top of 50 makes 51, and the first one, the oldest, goes.
        while (entries.size() > MostProducts)
            entries.removeFirst();
    });
}

void HistoryProduct::findAll(Action<const QList<HistoryProduct> &> done)
{
    singleInstance<Store>().use([done](const Entries &entries) {
        QList<HistoryProduct> products;
        for (const Value &entry : entries)
            products.append(productFromDict(entry));
        done(products);
    });
}

void HistoryProduct::remove(const QString &productId)
{
    change([productId](Entries &entries) { take(entries, productId); });
}

void HistoryProduct::removeAll()
{
    change([](Entries &entries) { entries.clear(); });
}

QString HistoryProduct::getHistoryFileURL()
{
    return Files::caches() + "/HistoryProducts.plist";
}
