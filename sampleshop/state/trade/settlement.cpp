/*
 * Turns the cart and the customer's choices into a draft and then into a placed order.
 * draftOrder() groups the lines by seller, makes a package of each group, then fits in the coupon
 * and last the customer's own money. It changes nothing, so the same steps serve for showing,
 * checking and placing. submitOrder() compares a fresh draft with what was shown and passes on to
 * placeOrder(), which drafts again and changes stock, cart and wallet only after the last check
 * has passed.
 */
#include "sampleshop/state/trade/settlement.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/checks/identity.h"
#include "sampleshop/state/trade/pick_up.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

void Settlement::useCoupon(const QString &number)
{
    coupon = number;
    // An empty number just drops the coupon. A real one sets the gift money of each seller to 0,
    // since draftOrder() would apply both.
    for (Terms &each : terms)
        each.giftMoney = number.isEmpty() ? each.giftMoney : 0;
}

void Settlement::useGiftMoney(Id seller, Fen amount)
{
    terms[seller].giftMoney = amount;
    // Setting the amount to 0 leaves a coupon where it is.
    if (amount > 0)
        coupon.clear();
}

QString ShippingRule::words() const
{
    // Whole yuan only: 5900 fen are shown as 59, and a fee of 550 would be shown as 5.
    return QString("运费 %1 元，满 %2 元包邮").arg(fee / 100).arg(freeFrom / 100);
}

ShippingRule shippingRuleOf(Id seller)
{
    // The separator sets off the fen: 5'00 is 500 fen, or 5 yuan.
    return seller == Seller::Own ? ShippingRule { 5'00, 59'00 } : ShippingRule { 8'00, 99'00 };
}

// Gifts and trade-ups are given while stocks last.
static QList<OrderLine> extrasOf(const World &world, const Customer &customer, const CartLine &line)
{
    const Promotion *promotion = giftPromotionOf(world, *catalogue().item(line.item).product);
    if (!promotion)
        return {};
    const bool isGift = promotion->type != Promotion::Type::TradeUp;
    QList<OrderLine> extras;
    for (const Id id : promotion->gifts) {
        const Item extra = catalogue().item(id);
        // A gift comes once for each piece bought, a trade-up once for the line. With 3 pieces
        // bought and 2 gifts in stock, 2 are given.
        const int count = std::min(isGift ? line.count : 1, world.stock(extra));
        const Quote quote { world.quote(extra, &customer).pay(), promotion->giftPrice, promotion->giftPrice };
        // A promotion of type Gifts gives each of its gifts that is in stock, other types just the
        // one picked in line.gift. What has run out adds no line instead of one with a count of 0.
        if (count > 0 && (id == line.gift || promotion->type == Promotion::Type::Gifts))
            extras.append({ id, count, quote, isGift, line.item });
    }
    return extras;
}

// Uses the shop's own fee without asking for the seller, because canBeSplit() lets no other
// seller's package be split.
static Fen feeForSplitting(const Terms &terms)
{
    return terms.delivery == Delivery::Courier ? shippingRuleOf(Seller::Own).fee : 0;
}

// The lines must not be empty and must be of one seller, as the first one decides it for all.
// draftOrder() sees to both by grouping them.
Package packageOf(const World &world, const Customer &customer, const QList<CartLine> &lines, const Terms &terms)
{
    Package package { .seller = sellerOf(lines.first())->id, .terms = terms };
    for (const CartLine &line : lines) {
        package.lines.append({ line.item, line.count, world.quote(catalogue().item(line.item), &customer) });
        package.lines += extrasOf(world, customer, line);
    }
    for (const Spending &spending : spendingsOf(world, &customer, lines))
        package.saving += spending.saving();
    const ShippingRule rule = shippingRuleOf(package.seller);
    // goods() is compared before the saving comes off: goods of 60 yuan from the shop itself go
    // free from 59, even if a promotion then saves 5.
    if (package.goods() < rule.freeFrom && terms.delivery == Delivery::Courier && !package.isEbook())
        package.shipping = rule.fee;
    package.terms.isSplit = terms.isSplit && canBeSplit(package);
    // This comes on top even when the first parcel goes free. Sent apart by courier, goods of 60
    // yuan cost 0 + 5 yuan of shipping and goods of 40 yuan cost 5 + 5.
    if (package.terms.isSplit)
        package.shipping += feeForSplitting(terms);
    return package;
}

static bool isWithin(const Settlement &settlement, const CartLine &line)
{
    return settlement.onlySeller == 0 || settlement.onlySeller == sellerOf(line)->id;
}

// A "buy now" line of another seller than onlySeller doesn't count, so the ticked lines are
// settled instead.
static bool buysNow(const Customer &customer)
{
    return customer.cart.buyNow && isWithin(customer.settlement, *customer.cart.buyNow);
}

static QList<CartLine> linesToSettle(const World &world, const Customer &customer)
{
    // Without lines the draft has no packages, which checkDraft() turns down. That is how a placed
    // settlement stays closed.
    if (customer.settlement.isPlaced)
        return {};
    // This line skips the filter below, so it stays in the draft even when it is unavailable and
    // is left to checkLine().
    if (buysNow(customer))
        return { *customer.cart.buyNow };
    // A copy is filtered, so the lines that are left out now stay in the cart.
    QList<CartLine> lines = customer.cart.lines;
    lines.removeIf([&](const CartLine &line) {
        return !line.isTicked || !isWithin(customer.settlement, line)
            || !isAvailable(world, catalogue().item(line.item));
    });
    return lines;
}

static Fen spentTowards(const Coupon &coupon, const Package &package)
{
    Fen spent = 0;
    for (const OrderLine &line : package.lines) {
        if (coupon.category == 0 || catalogue().item(line.item).product->category->liesIn(coupon.category))
            spent += line.quote.pay() * line.count;
    }
    // The saving belongs to no single line, so the sum is capped by what the whole package costs
    // after it. If 80 of 100 yuan are in the category and 30 are saved, 70 count.
    return std::min(spent, package.goods() - package.saving);
}

// A coupon goes to the first package that is enough for it by itself. -1 if there is none.
static qsizetype placeFor(const Coupon &coupon, const Order &order)
{
    const auto found = std::ranges::find_if(order.packages, [&](const Package &package) {
        // The coupon's own value is a lower limit too, so that it can't take more than the goods
        // cost: one of 20 yuan with no minimum still needs 20 yuan spent.
        return coupon.seller.value_or(package.seller) == package.seller
            && spentTowards(coupon, package) >= std::max(coupon.leastSpent, coupon.value);
    });
    return found == order.packages.end() ? -1 : found - order.packages.begin();
}

// The draft needs its packages with lines and savings already, as placeFor() goes by those.
QList<Coupon> usableCoupons(const World &world, const Customer &customer, const Order &draft)
{
    QList<Coupon> coupons = customer.coupons;
    coupons.removeIf(
        [&](const Coupon &coupon) { return !coupon.isUsableAt(world.now()) || placeFor(coupon, draft) < 0; });
    return coupons;
}

// Gift cards pay before the balance does, and neither pays more than there is or than is owed.
static void useOwnMoney(const World &world, const Customer &customer, Order &order)
{
    Fen giftMoney = giftMoneyOf(customer, world.now());
    Fen cash = customer.cash;
    for (Package &package : order.packages) {
        package.giftMoneyUsed = std::min({ package.terms.giftMoney, giftMoney, package.payable() });
        package.cashUsed = std::min({ package.terms.cash, cash, package.payable() });
        // What one package uses is gone for the next. With 50 yuan on the cards and two packages
        // that each ask for 30 and owe as much, the first gets 30 and the second 20.
        giftMoney -= package.giftMoneyUsed;
        cash -= package.cashUsed;
    }
}

Order draftOrder(const World &world, const Customer &customer)
{
    const Settlement &settlement = customer.settlement;
    // An address that isn't found gives way to the first one. value(0) yields a default address
    // for an empty list, where first() would not be allowed.
    const auto chosen = std::ranges::find(customer.addresses, settlement.address, &Address::id);
    Order order { .address = chosen == customer.addresses.end() ? customer.addresses.value(0) : *chosen };

    // The map sorts by seller id and so fixes the order of the packages. The text in contentOf(),
    // the place of the coupon and the sharing out of own money all depend on that order.
    QMap<Id, QList<CartLine>> linesBySeller;
    for (const CartLine &line : linesToSettle(world, customer))
        linesBySeller[sellerOf(line)->id].append(line);
    for (const auto &[seller, lines] : linesBySeller.asKeyValueRange())
        order.packages.append(packageOf(world, customer, lines, settlement.terms.value(seller)));

    // A chosen coupon that has ended or no longer fits is left out without an objection.
    for (const Coupon &coupon : usableCoupons(world, customer, order)) {
        if (coupon.number == settlement.coupon) {
            // placeFor() can't give -1 here, because usableCoupons() has dropped the coupons
            // without a place, and setting a coupon doesn't change the lines or savings it looks
            // at.
            Package &package = order.packages[placeFor(coupon, order)];
            package.coupon = coupon.number;
            package.couponValue = coupon.value;
        }
    }
    // Comes after the coupon, so that own money is measured against what is still to be paid.
    useOwnMoney(world, customer, order);
    return order;
}

QString contentOf(const Order &draft)
{
    const Address &to = draft.address;
    // Whatever is in this text makes submitOrder() refuse the order if it changes between showing
    // and submitting. A new choice that matters to the customer has to be added here.
    QStringList parts { to.receiver, to.mobile, to.telephone, idText(to.town), to.street };
    for (const Package &package : draft.packages) {
        for (const OrderLine &line : package.lines)
            parts += idText(line.item) + '*' + QString::number(line.count) + ' ' + yuanText(line.quote.pay());
        for (const Fen amount : { package.shipping, package.cost(), package.giftMoneyUsed, package.cashUsed })
            parts += yuanText(amount);
        parts += { nameOf(package.terms.delivery), idText(package.terms.pickUpPoint), nameOf(package.terms.payment) };
    }
    return md5(parts.join('\n'));
}

// The first reason found is the one given. The town has to be checked first, as the later checks
// read from it.
Hindrance hindranceTo(const World &world, const Address &address, Id seller, const Terms &terms)
{
    using enum Hindrance;
    const Region *town = world.regions.find(address.town);
    const bool isPickedUp = terms.delivery == Delivery::PickUp;
    if (!town)
        return NoAddress;
    if (!isPickedUp && !town->hasDoorDelivery)
        return NoCourier;
    if (isPickedUp && !pickUpPointOf(world.regions, address, terms.pickUpPoint))
        return PointTooFar;
    if (terms.payment == Payment::OnDelivery && !town->hasCashOnDelivery)
        return NoCashThere;
    // At a pick-up point only the partner refuses payment on delivery.
    return terms.payment == Payment::OnDelivery && isPickedUp && seller == Seller::Partner ? NoCashAtPoint : None;
}

Objection wordsFor(Hindrance hindrance)
{
    using enum Hindrance;
    static const QMap<Hindrance, QString> words { { NoAddress, "请填写收货地址" },
        { NoCourier, "该地区暂不支持送货上门，请选择自提" }, { PointTooFar, "请重新选择自提点" },
        { NoCashThere, "该地区暂不支持货到付款" }, { NoCashAtPoint, "合作商家的自提订单不支持货到付款" } };
    return words.value(hindrance);
}

bool canBeSplit(const Package &package)
{
    // E-books count for neither side, so printed books with nothing but e-books beside them stay
    // in one package.
    const auto isOtherGoods
        = [](const OrderLine &line) { return !line.isPrinted() && !catalogue().item(line.item).product->isEbook(); };
    return package.seller == Seller::Own && std::ranges::any_of(package.lines, &OrderLine::isPrinted)
        && std::ranges::any_of(package.lines, isOtherGoods);
}

// What reduces the price goes to the first parcel as far as that can take it.
QList<Package> parcelsOf(const Package &package)
{
    if (!package.terms.isSplit || !canBeSplit(package))
        return { package };
    // Both start as full copies, so seller, terms and the rest are the same in each. The two
    // opposite filters then put each line into exactly one of them.
    Package goods = package, books = package;
    goods.lines.removeIf([](const OrderLine &line) { return line.isPrinted(); });
    books.lines.removeIf([](const OrderLine &line) { return !line.isPrinted(); });
    books.shipping = feeForSplitting(package.terms);
    // packageOf() has added the splitting fee to the shipping, so this leaves the plain fee: 10
    // yuan become 5 and 5, and 5 yuan become 0 and 5.
    goods.shipping -= books.shipping;

    // The goods take as much as they have room for and the books take the rest, so the two always
    // add up to the package's amount. Each room depends on the shares before it, so the order of
    // the calls matters.
    const auto share = [&](Fen Package::*amount, Fen room) {
        goods.*amount = std::min(package.*amount, room);
        books.*amount = package.*amount - goods.*amount;
    };
    share(&Package::saving, goods.goods());
    // With 30 yuan of goods and no saving, a coupon of 40 puts 30 here and 10 on the books. Its
    // number stays on one parcel only, as takeWhatItNeeds() would otherwise overwrite usedFor with
    // the second parcel's id.
    share(&Package::couponValue, goods.goods() - goods.saving);
    share(&Package::giftMoneyUsed, goods.cost());
    share(&Package::cashUsed, goods.cost() - goods.giftMoneyUsed);
    (goods.couponValue > 0 ? books : goods).coupon.clear();
    return { goods, books };
}

bool needsPaymentPassword(const Customer &customer, const Order &draft)
{
    return !customer.security.paymentPassword.isEmpty()
        && draft.sum(&Package::giftMoneyUsed) + draft.sum(&Package::cashUsed) > 0;
}

static Objection checkDraft(const World &world, const Customer &customer, const Order &draft)
{
    if (draft.packages.isEmpty())
        return NothingToSettleWords;
    for (const CartLine &line : linesToSettle(world, customer)) {
        // A null objection means that all is well, here and in what this function returns.
        if (const Objection objection = checkLine(world, line); !objection.isNull())
            return catalogue().item(line.item).product->name + "：" + objection;
    }
    for (const Package &package : draft.packages) {
        const Hindrance hindrance = hindranceTo(world, draft.address, package.seller, package.terms);
        if (hindrance != Hindrance::None)
            return wordsFor(hindrance);
    }
    return {};
}

static void takeWhatItNeeds(World &world, Customer &customer, Package &package)
{
    for (const OrderLine &line : package.lines) {
        const Item item = catalogue().item(line.item);
        // Stops at 0 when more is taken than there is.
        world.setStock(item, std::max(world.stock(item) - line.count, 0));
        // A "buy now" line didn't come from the cart's list. An extra didn't either, and removing
        // it could take out the same item that the customer had put there separately.
        if (!buysNow(customer) && line.comesWith == 0)
            customer.cart.remove({ line.item });
    }
    for (Coupon &coupon : customer.coupons) {
        if (coupon.number == package.coupon)
            coupon.usedFor = package.id;
    }
    package.giftCardCharges = chargeGiftCards(customer, package.giftMoneyUsed, world.now());
    customer.cash -= package.cashUsed;
}

Objection placeOrder(World &world, Customer &customer)
{
    constexpr Id OrderNumbers = 8'013'500'000; // With a new id on top they follow those of the past orders.

    // All checks come before the first change, so an objection leaves world and customer as they
    // were.
    Order order = draftOrder(world, customer);
    if (const Objection objection = checkDraft(world, customer, order); !objection.isNull())
        return objection;

    order.id = OrderNumbers + world.newId();
    order.customer = customer.id;
    order.placed = world.now();
    // The old list is moved out first, because the loop appends the parcels to order.packages
    // itself.
    for (const Package &package : std::exchange(order.packages, {})) {
        const Id sharedNumber = package.terms.isSplit ? world.newId() : 0;
        for (Package &parcel : parcelsOf(package)) {
            parcel.splitFrom = sharedNumber;
            order.packages.append(parcel);
        }
    }
    // Ids wait until the splitting is done, since they depend on the final number of packages: a
    // lone one shares the order's id, several get one each.
    for (Package &package : order.packages) {
        package.id = order.packages.size() == 1 ? order.id : world.newId();
        takeWhatItNeeds(world, customer, package);
        // No payment has to be awaited for these, so they move on at once.
        if (package.terms.payment == Payment::OnDelivery || package.payable() == 0)
            moveOn(world, order, package, order.placed, world.pace);
    }
    customer.orders.append(order);
    doTask(&customer, "index", order.placed);
    // Must come after the packages are dealt with, because takeWhatItNeeds() still asks buysNow()
    // whether to touch the cart.
    customer.cart.buyNow.reset();
    // A whole new Settlement also drops the coupon, the terms and the shown contents. Only the
    // address is carried over.
    customer.settlement = { .address = order.address.id, .isPlaced = true };
    return {};
}

Objection submitOrder(World &world, Customer &customer, const QString &shown, const QString &password)
{
    // Asked first, as a second submission would otherwise find an empty draft and be told that
    // there is nothing to settle.
    if (customer.settlement.isPlaced)
        return AlreadyPlacedWords;
    const Order draft = draftOrder(world, customer);
    // An empty draft is let through, so that placeOrder() can answer with NothingToSettleWords
    // instead.
    if (!draft.packages.isEmpty() && contentOf(draft) != shown)
        return DraftChangedWords;
    if (needsPaymentPassword(customer, draft) && password != customer.security.paymentPassword)
        return password.isEmpty() ? "请输入支付密码" : "支付密码错误";
    return placeOrder(world, customer);
}

}
