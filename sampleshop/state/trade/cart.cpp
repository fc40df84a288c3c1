/*
 * Changes carts by the shop's rules and adds up what lines spend under spend-and-save promotions.
 * Adding and changing counts work on a copy of the cart, put each changed line through checkLine
 * and assign the copy back only if none was turned down, so a refused request leaves nothing half
 * done. Stock, promotions and prices are asked of World each time, so a line that passed once may
 * fail later.
 */
#include "sampleshop/state/trade/cart.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

using Type = Promotion::Type;

constexpr char NoSuchGift[] = "该商品没有这件赠品或换购商品";
constexpr char NotInCart[] = "购物车中没有该商品";

// The pointer leads into `lines` and holds only until that list grows or shrinks. `buyNow` is not
// searched.
CartLine *Cart::find(Id item)
{
    const auto found = std::ranges::find(lines, item, &CartLine::item);
    return found == lines.end() ? nullptr : &*found;
}

void Cart::remove(const QList<Id> &items)
{
    lines.removeIf([&](const CartLine &line) { return items.contains(line.item); });
}

// Adds up pieces, not lines, whether ticked or not: lines of 2 and 3 give 5.
int Cart::count() const
{
    int sum = 0;
    for (const CartLine &line : lines)
        sum += line.count;
    return sum;
}

// If several promotions fit, the order of world.promotionsOf decides, not the order of `types`.
static const Promotion *firstOfTypes(const World &world, const Product &product, const QList<Type> &types)
{
    for (const Promotion *promotion : world.promotionsOf(product)) {
        if (types.contains(promotion->type))
            return promotion;
    }
    return nullptr;
}

const Promotion *giftPromotionOf(const World &world, const Product &product)
{
    return firstOfTypes(world, product, { Type::GiftOfChoice, Type::TradeUp, Type::Gifts });
}

const Promotion *spendAndSaveOf(const World &world, const Product &product)
{
    return firstOfTypes(world, product, { Type::SpendAndSave });
}

const Seller *sellerOf(const CartLine &line)
{
    return catalogue().item(line.item).product->seller;
}

bool isAvailable(const World &world, const Item &item)
{
    return world.stock(item) > 0 && !item.product->isEbook();
}

// 0, for no gift, passes whatever the promotions are. What a promotion of Type::Gifts holds is not
// for choosing, so naming it is turned down.
static bool mayChoose(const World &world, const Item &item, Id gift)
{
    const Promotion *promotion = giftPromotionOf(world, *item.product);
    return gift == 0 || (promotion && promotion->type != Type::Gifts && promotion->gifts.contains(gift));
}

Objection checkLine(const World &world, const CartLine &line)
{
    const auto item = catalogue().findItem(line.item);
    if (!item)
        return "该商品不存在或已下架";
    if (item->needsChoice())
        return "请选择颜色和尺码";
    if (line.count < 1)
        return "购买数量至少为 1 件";
    if (const int stock = world.stock(*item); line.count > stock)
        return stock == 0 ? "该商品暂时缺货" : QString("库存不足，最多可购买 %1 件").arg(stock);
    // Every promotion of the product has its say, so the tightest limit wins: with a `most` of 5
    // and another of 3, a count of 4 is refused. A `most` of 0 sets no limit.
    for (const Promotion *promotion : world.promotionsOf(*item->product)) {
        if (promotion->most > 0 && line.count > promotion->most)
            return QString("该商品每单限购 %1 件").arg(promotion->most);
        if (line.count < promotion->least)
            return QString("该商品 %1 件起购").arg(promotion->least);
    }
    return mayChoose(world, *item, line.gift) ? Objection() : NoSuchGift;
}

Objection addToCart(const World &world, const Customer *customer, Cart &cart, const QList<CartLine> &additions)
{
    Cart changed = cart;
    for (const CartLine &addition : additions) {
        // A new line starts at 0 so that the same addition serves both cases. The check then sees
        // the sum: 2 in the cart and 3 more are checked as 5.
        if (!changed.find(addition.item))
            changed.lines.append({ .item = addition.item, .count = 0 });
        // Looked up again because the append may have moved the lines.
        CartLine &line = *changed.find(addition.item);
        line.count += addition.count;
        line.gift = addition.gift ? addition.gift : line.gift;
        line.isTicked = true;
        if (const Objection objection = checkLine(world, line); !objection.isNull())
            return objection;
        // Renews the price for the whole line, earlier pieces included. It follows the check,
        // which has made sure that the catalogue has the item.
        line.priceWhenAdded = world.quote(catalogue().item(line.item), customer).pay();
    }
    cart = changed;
    return {};
}

Objection changeCounts(const World &world, Cart &cart, const QList<CartLine> &changes)
{
    Cart changed = cart;
    for (const CartLine &change : changes) {
        CartLine *line = changed.find(change.item);
        if (!line)
            return NotInCart;
        // Clients send all lines. One that has run short meanwhile must not keep the others from changing.
        if (std::exchange(line->count, change.count) == change.count)
            continue;
        if (const Objection objection = checkLine(world, *line); !objection.isNull())
            return objection;
    }
    cart = changed;
    return {};
}

Objection chooseGift(const World &world, Cart &cart, Id item, Id gift)
{
    CartLine *line = cart.find(item);
    if (!line)
        return NotInCart;
    if (!mayChoose(world, catalogue().item(item), gift))
        return NoSuchGift;
    line->gift = gift;
    return {};
}

// A product in both carts was most likely meant once.
void mergeCarts(Cart &cart, Cart &guestCart)
{
    // Empties the guest cart first, so merging again brings nothing twice. Of counts 2 and 3 the 3
    // stays, while the line in `cart` keeps its own gift, tick and price.
    for (const CartLine &line : std::exchange(guestCart.lines, {})) {
        if (CartLine *own = cart.find(line.item))
            own->count = std::max(own->count, line.count);
        else
            cart.lines.append(line);
    }
}

// Ticks are not looked at: the caller picks the lines.
QList<Spending> spendingsOf(const World &world, const Customer *customer, const QList<CartLine> &lines)
{
    QList<Spending> spendings;
    for (const CartLine &line : lines) {
        const Item item = catalogue().item(line.item);
        const Promotion *promotion = spendAndSaveOf(world, *item.product);
        if (!promotion || !isAvailable(world, item))
            continue;
        // Lines are grouped by the promotion's pointer: 2 pieces at 3000 and 1 at 1000 under the
        // same one make a single Spending of 7000.
        auto spending = std::ranges::find(spendings, promotion, &Spending::promotion);
        if (spending == spendings.end())
            spending = spendings.insert(spendings.cend(), { promotion });
        spending->spent += world.quote(item, customer).pay() * line.count;
    }
    return spendings;
}

}
