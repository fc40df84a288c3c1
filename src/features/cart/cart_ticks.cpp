/*
 * Keeps lists of product ids by shop and answers from them what is ticked, what the ticked goods
 * cost and which are bought. Being listed means the opposite for checkout and for editing;
 * isTicked() settles that for a single product, and the taps on whole shops or the whole cart flip
 * the lists accordingly. CartSelectionFile keeps the checkout lists of each customer in one
 * dictionary. Its load() hands out separate ticks, whose changes reach the file only through
 * store().
 */
#include "features/cart/cart_ticks.h"

#include "base/files.h"
#include "core/session/user_info.h"
#include "core/support/file_manager.h"
#include "core/support/money.h"
#include "services/trade/cart_product.h"
#include "shell/login_presenter.h"

CartTicks::CartTicks(Purpose purpose, const Value &lists)
    : purpose_(purpose)
{
    for (const auto &[shopId, ids] : lists.entries())
        lists_.insert(QString::fromUtf8(shopId), textsFrom(ids));
}

// Gives the form that the constructor reads. The purpose isn't part of it, so whoever reads the
// lists back must know it.
Value CartTicks::lists() const
{
    Value lists = Value::dictionary();
    for (const auto &[shopId, ids] : lists_.asKeyValueRange())
        lists.set(shopId.toUtf8(), Value::list(QList<Value>(ids.begin(), ids.end())));
    return lists;
}

QStringList CartTicks::listedIds() const
{
    QStringList all;
    for (const QStringList &ids : lists_)
        all += ids;
    return all;
}

bool CartTicks::isTicked(const QString &shopId, const QString &productId) const
{
    // For checkout a listed id gives true == false, hence unticked, and an unlisted one false ==
    // false, hence ticked. For editing it is the other way round. A shop without a list therefore
    // counts as wholly ticked for checkout and wholly unticked for editing.
    return lists_.value(shopId).contains(productId) == isForEditing();
}

bool CartTicks::isShopTicked(const VLShopInfo &shop) const
{
    // True for a shop without products, as all_of is for an empty range.
    return std::ranges::all_of(
        shop.productDict.keys(), [&](const QString &productId) { return isTicked(shop.shop_id, productId); });
}

bool CartTicks::isAllTicked(const VLCartInfo &cart) const
{
    const auto isUnavailableTicked = [this](const QString &id) { return isTicked(UnavailableShop, id); };
    // Goods that can't be bought count only while editing, where they can still be removed.
    return std::ranges::all_of(cart.shopDict.values(), [this](const auto &shop) { return isShopTicked(*shop); })
        && (!isForEditing() || std::ranges::all_of(cart.uncheckableProDict.keys(), isUnavailableTicked));
}

void CartTicks::selectProduct(const QString &shopId, const QString &productId)
{
    QStringList &ids = lists_[shopId];
    // Changing whether the id is listed flips its tick for either purpose, so the purpose needn't
    // be asked. When the last id goes, the shop's entry goes with it.
    if (ids.removeAll(productId) == 0)
        ids.append(productId);
    else if (ids.isEmpty())
        lists_.remove(shopId);
}

void CartTicks::selectProductsByShop(const VLShopInfo &shop)
{
    // A fully ticked shop becomes unticked, any other fully ticked. For checkout, fully ticked
    // gives true != false, so all ids are listed and thereby unticked; for editing it gives true
    // != true, and the list is emptied to the same effect.
    const bool listsAll = isShopTicked(shop) != isForEditing();
    lists_.insert(shop.shop_id, listsAll ? shop.productDict.keys() : QStringList());
}

void CartTicks::selectAllProducts(const VLCartInfo &cart)
{
    // Must be worked out before the lists are cleared, since it reads them.
    const bool listsAll = isAllTicked(cart) != isForEditing();
    lists_.clear();
    if (!listsAll)
        return;
    for (const auto &shop : cart.shopDict.values())
        lists_.insert(shop->shop_id, shop->productDict.keys());
    if (isForEditing())
        lists_.insert(UnavailableShop, cart.uncheckableProDict.keys());
}

// On checkout lists this ticks the products. The result lets CartSelectionFile::tick() skip
// writing when nothing has changed.
bool CartTicks::unlist(const std::function<bool(const QString &productId)> &isMeant)
{
    qsizetype count = 0;
    for (QStringList &ids : lists_)
        count += ids.removeIf(isMeant);
    return count > 0;
}

void CartTicks::follow(const VLCartInfo &list)
{
    for (const auto &[shopId, ids] : lists_.asKeyValueRange()) {
        // A product that has moved from its shop to the unavailable goods, or back, is not found
        // under its old key and loses its entry. That unticks it in editing lists; in checkout
        // lists it would tick it.
        const auto &products = shopId == UnavailableShop ? list.uncheckableProDict : list.shopDict[shopId]->productDict;
        ids.removeIf([&](const QString &id) { return !products.contains(id); });
    }
}

CartTicks::Sum CartTicks::checkableSum(const VLCartInfo &cart) const
{
    // Starts from the cart's totals and takes off what is unticked: 5 pieces for 100, less an
    // unticked product of 2 pieces for 30 in all, leave 3 for 70. Neither figure drops below zero.
    Sum sum { cart.checkableCount, cart.checkableTotalPrice };
    for (const QString &id : listedIds()) {
        const auto product = cart.productDict[id];
        sum.count -= CartProduct::countOf(product->product_count);
        sum.price -= CartProduct::sumOf(*product);
    }
    return { std::max<qint64>(sum.count, 0), std::max(sum.price, Money()) };
}

Records<CommonProduct> CartTicks::getCheckoutProducts(const VLCartInfo &cart) const
{
    Records<CommonProduct> products = cart.productDict.values();
    // The capture collects the listed ids once instead of anew for each product.
    products.removeIf([unticked = listedIds()](const auto &product) { return unticked.contains(product->vl_id); });
    return products;
}

QStringList CartTicks::getCheckoutShops(const VLCartInfo &cart) const
{
    QStringList shops = cart.shopDict.keys();
    shops.removeIf([&](const QString &shopId) {
        const auto isBought = [&](const QString &productId) { return isTicked(shopId, productId); };
        // A shop without products is left out as well, although isShopTicked() would call it
        // ticked.
        return std::ranges::none_of(cart.shopDict[shopId]->productDict.keys(), isBought);
    });
    return shops;
}

Shared<CommonProduct> CartTicks::findUnselectGiftProduct(const VLCartInfo &cart) const
{
    // Returns the first match in checkout order, or null if no ticked product lacks its gift.
    for (const auto &product : getCheckoutProducts(cart)) {
        const auto isThatOne = [&](const auto &lacking) { return lacking->vl_id == product->vl_id; };
        if (std::ranges::any_of(cart.unselectGiftProDict.values(), isThatOne))
            return product;
    }
    return {};
}

bool CartTicks::dropUnavailable()
{
    return !lists_.take(UnavailableShop).isEmpty();
}

static QString selectionPath()
{
    return VLFileManager::getPathForFileName("VLCartSelectStatus.plist");
}

QString CartSelectionFile::customerKey()
{
    return VLUIUtils::isLogin() ? VLUserInfo::sharedUserInfo().custId : Guest;
}

CartTicks CartSelectionFile::load(const QString &customer)
{
    // The file doesn't say what the lists are for, so only checkout ticks may be stored: editing
    // ticks would come back reversed.
    return CartTicks(CartTicks::Purpose::Checkout, content()[customer.toUtf8()]);
}

void CartSelectionFile::store(const QString &customer, const CartTicks &ticks)
{
    // Replaces this customer's entry and keeps the others, as the whole dictionary is written
    // back. Calling content() first also makes sure that content_ has been read.
    content().set(customer.toUtf8(), ticks.lists());
    Files::writeValue(selectionPath(), content_);
}

void CartSelectionFile::tick(const QString &customer, const std::function<bool(const QString &productId)> &isMeant)
{
    if (CartTicks ticks = load(customer); ticks.unlist(isMeant))
        store(customer, ticks);
}

Value &CartSelectionFile::content()
{
    if (!content_)
        content_ = Files::readValue(selectionPath());
    // Anything else that was read is replaced by an empty dictionary, so that callers can look up
    // and set customers at once.
    if (!content_.isDictionary())
        content_ = Value::dictionary();
    return content_;
}
