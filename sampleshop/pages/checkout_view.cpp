/*
 * Turns an order into the markup of the checkout page, before and after it is placed. For a draft,
 * checkoutView builds the packages, the rows with the current choices and a sheet for each choice.
 * The name of a sheet is the last part of a path under /m/checkout/, and the values of its choices
 * are what that step reads, so the two must change together. For a placed order, placedView picks
 * one of three views by the states of its packages, and payLink names what is still owed. Nothing
 * here changes the customer or the order.
 */
#include "sampleshop/pages/checkout_view.h"

#include "sampleshop/catalogue/catalogue.h"
#include "sampleshop/shapes/viewer.h"
#include "sampleshop/state/world.h"

namespace sampleshop {

// The telephone stands in only where there is no mobile number.
static QString phoneOf(const Address &address)
{
    return address.mobile.isEmpty() ? address.telephone : address.mobile;
}

static QString placeText(const Regions &regions, const Address &address)
{
    QStringList names { regions.nameOf(address.province), regions.nameOf(address.city), regions.nameOf(address.town) };
    // A province 上海 with a city 上海市 would read twice, so just the city stays. An empty province
    // name goes too, as any text starts with it.
    if (names[1].startsWith(names[0])) // Some cities are their own province.
        names.removeFirst();
    return names.join(' ') + ' ' + address.street;
}

static Html addressView(const Regions &regions, const Address &address)
{
    // Id 0 means that the draft has no address. The row then names the sheet for a new one in
    // place of the list.
    if (address.id == 0) {
        return Html::from("checkout/address",
            { { "sheet", QString("new_address") }, { "name", QString("请填写收货地址") }, { "phone", {} },
                { "place", QString("告诉我们把商品送到哪里") } });
    }
    return Html::from("checkout/address",
        { { "sheet", QString("address") }, { "name", address.receiver }, { "phone", phoneOf(address) },
            { "place", placeText(regions, address) } });
}

// Puts together what sets this line apart, leaving out what is empty. A line that comes with
// another is marked as a gift or as an extra purchase. An item without a variant has neither
// colour nor size.
static QString detailsOf(const OrderLine &line, const Item &item)
{
    const Variant *const variant = item.variant;
    QStringList details;
    if (line.comesWith != 0)
        details += line.isGift ? "赠品" : "换购";
    if (variant && !variant->colour.isEmpty())
        details += "颜色：" + variant->colour;
    if (variant && !variant->size.isEmpty())
        details += item.product->sizeName + "：" + variant->size;
    return details.join("　");
}

static Html packageView(const Viewer &viewer, const Package &package)
{
    Html lines;
    for (const OrderLine &line : package.lines) {
        const Item item = catalogue().item(line.item);
        lines += Html::from("checkout/line",
            { { "picture", viewer.picture(item) }, { "name", item.product->name }, { "details", detailsOf(line, item) },
                { "price", yuanText(line.quote.pay()) }, { "count", QString::number(line.count) } });
    }
    return Html::from(
        "checkout/package", { { "seller", catalogue().findSeller(package.seller)->name }, { "lines", lines } });
}

static Html choice(const QString &value, const QString &title, const QString &note, bool isChosen)
{
    return Html::from("checkout/choice",
        { { "value", value }, { "title", title }, { "note", note }, { "state", QString(isChosen ? "chosen" : "") } });
}

// Its form goes to the step of that name.
static Html sheet(const QString &step, const QString &title, const Html &body)
{
    return Html::from("checkout/sheet", { { "step", step }, { "title", title }, { "body", body } });
}

static Html addressSheets(const Viewer &viewer, const Order &draft)
{
    Html choices;
    // The mark follows the address of the draft, not the id in the settlement, so the sheet agrees
    // with the address row.
    for (const Address &address : viewer.customer->addresses) {
        choices += choice(idText(address.id), address.receiver + "　" + phoneOf(address),
            placeText(viewer.world.regions, address), address.id == draft.address.id);
    }
    choices += Html::from("checkout/add_address");
    return sheet("address", "选择收货地址", choices)
        += sheet("new_address", "新的收货地址", Html::from("checkout/address_form"));
}

static Html termsSheets(const Terms &terms)
{
    // Serves both enums. The value of a choice is the enum's number, which chooseDelivery and
    // choosePayment compare with their own.
    const auto option = [](auto offered, auto chosen, const QString &note) {
        return choice(QString::number(int(offered)), nameOf(offered), note, offered == chosen);
    };
    Html deliveries = option(Delivery::Courier, terms.delivery, "送货上门");
    deliveries += option(Delivery::PickUp, terms.delivery, "到附近的配送站取货，免运费");
    Html payments = option(Payment::Online, terms.payment, "支付宝、微信支付或演示支付");
    payments += option(Payment::OnDelivery, terms.payment, "部分地区支持");

    Html sheets = sheet("delivery", "配送方式", deliveries);
    sheets += sheet("payment", "支付方式", payments);
    sheets += sheet("note", "给商家留言", Html::from("checkout/note_form", { { "note", terms.note } }));
    return sheets
        += sheet("invoice", "发票", Html::from("checkout/invoice_form", { { "title", terms.invoice.title } }));
}

static Html couponSheet(const QList<Coupon> &coupons, const QString &chosen)
{
    Html choices;
    for (const Coupon &coupon : coupons) {
        // The least sum is held in fen and shown in yuan: 9900 reads 99.
        choices += choice(coupon.number, QString("¥%1　%2").arg(yuanText(coupon.value), coupon.name),
            QString("满 %1 元可用，%2 到期").arg(coupon.leastSpent / 100).arg(dateText(coupon.ends)),
            coupon.number == chosen);
    }
    // The chosen number may belong to no coupon in this list. Then the choice to use none is
    // marked, so that the sheet still shows one as chosen.
    const bool usesOne = std::ranges::count(coupons, chosen, &Coupon::number) > 0;
    return sheet("coupon", "使用礼券", choices += choice("", "不使用礼券", "礼券与礼品卡不可同时使用", !usesOne));
}

static QString couponText(qsizetype usable, Fen used)
{
    // A coupon in use comes before the number of usable ones: with three usable it says "3 张可用"
    // until one takes something off, then "已用 1 张".
    return used > 0 ? "已用 1 张" : usable > 0 ? QString("%1 张可用").arg(usable) : "暂无可用";
}

// The row and the sheet of gift cards or of the balance. Nothing for a customer who has none.
static void addOwnMoney(Html &rows, Html &sheets, const QString &step, const QString &name, Fen held, Fen used)
{
    if (held == 0)
        return;
    const QString usable = "可用 ¥" + yuanText(held);
    // The marks go by what the draft really takes, not by what was asked for. The values 1 and 0
    // are the flag that chooseGiftMoney and chooseCash read.
    Html choices = choice("1", "使用" + name, usable + "，不足的部分另行支付", used > 0);
    choices += choice("0", "不使用" + name, "", used == 0);
    sheets += sheet(step, name, choices);
    rows += Html::from("checkout/own_money",
        { { "step", step }, { "name", name }, { "state", used > 0 ? "已用" : usable },
            { "used", used > 0 ? "-¥" + yuanText(used) : "" } });
}

// What stands between the goods with their shipping and the sum that is still to be paid.
static Html deductionsOf(const Order &draft)
{
    // Savings and coupons share one line: 500 fen saved and a coupon of 1000 make one deduction of
    // 1500. A sum of zero gets no line.
    const std::pair<QString, Fen> deductions[] = {
        { "优惠", draft.sum(&Package::saving) + draft.sum(&Package::couponValue) },
        { "礼品卡", draft.sum(&Package::giftMoneyUsed) },
        { "账户余额", draft.sum(&Package::cashUsed) },
    };
    Html lines;
    for (const auto &[name, amount] : deductions) {
        if (amount > 0)
            lines += Html::from("checkout/deduction", { { "name", name }, { "amount", yuanText(amount) } });
    }
    return lines;
}

// Needs a draft with at least one package. checkoutPage, whileSettling and refuseOrder turn an
// empty one away first.
Html checkoutView(const Viewer &viewer, const Order &draft)
{
    const Terms &terms = draft.packages.first().terms; // This page gives all sellers the same.
    const QList<Coupon> coupons = usableCoupons(viewer.world, *viewer.customer, draft);
    const Fen shipping = draft.sum(&Package::shipping);
    const Fen couponValue = draft.sum(&Package::couponValue);

    Html packages;
    for (const Package &package : draft.packages)
        packages += packageView(viewer, package);
    Html sheets = addressSheets(viewer, draft);
    sheets += termsSheets(terms);
    sheets += couponSheet(coupons, viewer.customer->settlement.coupon);
    Html ownMoney;
    // Adds to the rows and the sheets alike, or to neither if the customer holds no such money.
    addOwnMoney(ownMoney, sheets, "gift_money", "礼品卡", giftMoneyOf(*viewer.customer, viewer.world.now()),
        draft.sum(&Package::giftMoneyUsed));
    addOwnMoney(ownMoney, sheets, "cash", "账户余额", viewer.customer->cash, draft.sum(&Package::cashUsed));

    // Comes back with the order form as "shown". refuseOrder compares it with a fresh draft to
    // learn whether the customer has seen the order as it is now.
    const QMap<QString, Html> agreed { { "shown", contentOf(draft) } };
    // With a password, the form for it goes into a sheet of its own and the page gets another
    // button. Both ways carry the same "shown".
    const bool asksPassword = needsPaymentPassword(*viewer.customer, draft);
    if (asksPassword)
        sheets += sheet("submit", "输入支付密码", Html::from("checkout/password_form", agreed));
    return Html::from("checkout/order",
        { { "address", addressView(viewer.world.regions, draft.address) }, { "packages", packages },
            { "delivery", nameOf(terms.delivery) + (shipping ? " ¥" + yuanText(shipping) : " 免运费") },
            { "payment", nameOf(terms.payment) }, { "coupon", couponText(coupons.size(), couponValue) },
            { "coupon_value", couponValue ? "-¥" + yuanText(couponValue) : "" },
            { "invoice",
                terms.invoice.title.isEmpty() ? "不开发票" : terms.invoice.title + " · " + terms.invoice.content },
            { "own_money", ownMoney }, { "note", terms.note.isEmpty() ? "选填" : terms.note },
            { "goods", yuanText(draft.sum(&Package::goods)) }, { "shipping", yuanText(shipping) },
            { "deductions", deductionsOf(draft) }, { "payable", yuanText(draft.sum(&Package::payable)) },
            { "submit", Html::from(asksPassword ? "checkout/ask_password" : "checkout/submit", agreed) },
            { "sheets", sheets } });
}

// Like the pay page and the client, it names an order by the numbers of its packages.
static QString numbersOf(const Order &order)
{
    QStringList numbers;
    for (const Package &package : order.packages)
        numbers += idText(package.id);
    return numbers.join("、");
}

// With all packages cancelled it says so. With any unpaid, it shows just those and their sum: of
// one cancelled, one unpaid and one paid package, only the second is named. Otherwise it shows all
// that aren't cancelled.
Html placedView(const Order &order)
{
    // Copies, because packages are taken out of both while the order itself must stay whole.
    Order standing = order, unpaid = order;
    standing.packages.removeIf([](const Package &package) { return package.state == OrderState::Cancelled; });
    unpaid.packages.removeIf([](const Package &package) { return package.state != OrderState::Unpaid; });
    if (standing.packages.isEmpty())
        return Html::from("checkout/cancelled", { { "numbers", numbersOf(order) } });
    if (!unpaid.packages.isEmpty()) {
        return Html::from("checkout/unpaid",
            { { "order", idText(order.id) }, { "numbers", numbersOf(unpaid) },
                { "owed", yuanText(unpaid.sum(&Package::payable)) }, { "pay", payLink(order) } });
    }
    // No package is unpaid at this point and at least one stands, so paying online means that it
    // has been paid.
    const bool isPaid = standing.packages.first().terms.payment == Payment::Online;
    return Html::from("checkout/placed",
        { { "title", QString(isPaid ? "订单已付款" : "订单已提交") }, { "numbers", numbersOf(standing) },
            { "payment", QString(isPaid ? "实付" : "货到付款") },
            { "payable", yuanText(standing.sum(&Package::payable)) } });
}

// Each unpaid package gives its id and its sum with a comma between, and semicolons separate the
// packages. The others are left out, so a partly paid order asks just for the rest.
QString payLink(const Order &order)
{
    QStringList debts;
    for (const Package &package : order.packages) {
        if (package.state == OrderState::Unpaid)
            debts.append(idText(package.id) + ',' + yuanText(package.payable()));
    }
    return debts.isEmpty() ? "" : "paycenter://" + debts.join(';');
}

}
