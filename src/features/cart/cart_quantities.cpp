/*
 * Works out which quantities the server has yet to hear of, by comparing the cart's records with
 * what is being sent or, failing that, with what was listed. beginUpdate() is followed by either
 * updateDidEnd() or updateDidFail(), and takeOver() carries the customer's numbers into a new
 * list. A const cart doesn't protect its records: they are shared, and edit() writes to them.
 */
#include "features/cart/cart_quantities.h"

#include "services/trade/cart_product.h"

Records<CommonProduct> CartQuantities::changedIn(const VLCartInfo &cart, const QString &typedId) const
{
    Records<CommonProduct> products = cart.productDict.values();
    products.removeIf([&](const auto &product) {
        const QString &id = product->vl_id;
        // What is being sent goes before what is listed. With 2 listed and 5 on its way, going
        // back to 2 is news.
        const bool isNews = id == typedId || product->product_count != sent_.value(id, listed_[id]);
        return !isNews || removedIds_.contains(id) || raisedIds_.contains(id);
    });
    return products;
}

void CartQuantities::takeOver(const VLCartInfo &list, const VLCartInfo &former)
{
    const QMap<QString, QString> formerlyListed = std::exchange(listed_, {});
    for (const auto &product : list.productDict.values())
        listed_.insert(product->vl_id, product->product_count);
    for (const auto &product : former.productDict.values()) {
        const QString &id = product->vl_id;
        const bool isSent = sent_.contains(id); // The list may know it, though he has set it back since.
        // He hasn't touched this one, so the new list's number stands.
        if (product->product_count == formerlyListed[id] && !isSent)
            continue;
        qint64 count = CartProduct::countOf(product->product_count);
        // Adds what came from elsewhere to his own number. With 2 listed, 3 set by him and 4 in
        // the new list, it becomes 3 + (4 - 2) = 5. A drop in the list takes nothing away.
        if (raisedIds_.contains(id) && !isSent)
            count += std::max<qint64>(CartProduct::countOf(listed_[id]) - CartProduct::countOf(formerlyListed[id]), 0);
        list.productDict[id].edit().product_count = QString::number(count);
    }
}

CartQuantities::UnsentById CartQuantities::unsentIn(const VLCartInfo &cart) const
{
    UnsentById unsent;
    for (const auto &product : cart.productDict.values()) {
        const QString &id = product->vl_id;
        if (product->product_count != listed_[id] && !removedIds_.contains(id))
            unsent.insert(id, { { listed_[id], sent_.value(id) }, product->product_count });
    }
    return unsent;
}

void CartQuantities::restore(const UnsentById &unsent, const VLCartInfo &list)
{
    for (const auto &[id, quantity] : unsent.asKeyValueRange()) {
        QString &count = list.productDict[id].edit().product_count;
        // His number wins over one that the server was known to have, or over a smaller one. With
        // 2 known and 3 set, a 2 or a 1 becomes 3, but a 5 stays.
        if (quantity.known.contains(count) || CartProduct::countOf(count) < CartProduct::countOf(quantity.set))
            count = quantity.set;
    }
}

void CartQuantities::beginUpdate(const Records<CommonProduct> &products)
{
    for (const auto &product : products)
        sent_.insert(product->vl_id, product->product_count);
}

void CartQuantities::updateDidEnd()
{
    listed_.insert(std::exchange(sent_, {})); // The next list has the last word.
}

// What has been changed since stays.
void CartQuantities::updateDidFail(const VLCartInfo &cart)
{
    for (const auto &product : cart.productDict.values()) {
        // With 2 listed and 5 sent, a record still at 5 returns to 2, while one set to 6 since
        // then keeps it.
        if (product->product_count == sent_.value(product->vl_id))
            product.edit().product_count = listed_[product->vl_id];
    }
    sent_.clear();
}

void CartQuantities::didAdd(const QStringList &ids, const VLCartInfo &cart)
{
    for (const QString &id : ids) {
        // Without a change of his own waiting, the next list's number will simply do.
        if (cart.productDict[id]->product_count != sent_.value(id, listed_[id])) // Also if its deletion may yet fail.
            raisedIds_.append(id);
    }
}

void CartQuantities::didRemove(const VLCartInfo &cart)
{
    for (const QString &id : removedIds_) {
        // Makes his number look like the listed one, so that takeOver() doesn't carry a removed
        // product's quantity into the next list. The ids stay in removedIds_ until
        // forgetRemovals().
        listed_.insert(id, cart.productDict[id]->product_count);
        sent_.remove(id);
    }
}

void CartQuantities::trustList()
{
    // Their sums are settled by now, so changedIn() may name these products again.
    raisedIds_.clear();
    isListDoubtful_ = false;
}
