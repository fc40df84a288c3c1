/*
 * Sells phone credit in fixed face values. A client finds the carrier and area of a number with
 * locatePhone, asks getPrice for the price and product id, and sends all of it back to makeOrder,
 * which works out each value again and refuses the order if one differs. Carriers, prices and
 * stock come from constant tables, while orders and cash live in the customer's state in World.
 */
#include "sampleshop/actions/action.h"
#include "sampleshop/json.h"
#include "sampleshop/shapes/paging.h"
#include "sampleshop/state/world.h"

// Topping up a mobile phone.

namespace sampleshop {

namespace {

// The id is what clients send as supplier_id, and the prefixes are three-digit number beginnings
// parted by single spaces, which carrierOf relies on when it splits them.
struct Carrier {
    Id id;
    QString name;
    QString prefixes;
    int percent; // The price, of the face value.
    int mostYuan; // Larger values are out of stock.
};

// carrierOf and offerNamedBy both point into this one list, and makeOrder compares those
// addresses, so the entries must not be copied on the way.
const QList<Carrier> carriers {
    { 1, "中国移动", "134 135 136 137 138 139 147 150 151 152 157 158 159 178 182 183 184 187 188 198", 99, 200 },
    { 2, "中国联通", "130 131 132 145 155 156 166 175 176 185 186", 98, 200 },
    { 3, "中国电信", "133 149 153 173 177 180 181 189 199", 99, 100 },
};
// Kept as text, because offerNamedBy compares the raw parameter and getPrice joins the values for
// its answer.
const QStringList faceValues { "10", "20", "30", "50", "100", "200" };
constexpr int UsualValue = 50;

// One face value of one carrier.
struct Offer {
    const Carrier &carrier;
    int yuan;

    // Carrier 1 with 50 yuan gives 90000 + 1000 + 50 = 91050. The ids stay distinct as long as
    // face values are below 1000, and the largest is 200.
    Id product() const { return 90'000 + carrier.id * 1000 + yuan; }
    // A yuan is 100 fen, so the percentage needs no division: 50 yuan at 99 percent is 50 * 99 =
    // 4950 fen, or 49.50 yuan.
    Fen price() const { return yuan * carrier.percent; }
    // The limit itself is still sold: carrier 3 has 100 yuan in stock but not 200.
    bool isOutOfStock() const { return yuan > carrier.mostYuan; }
};

}

// Gives null for a malformed number as well as for an unknown prefix. The prefixes are split into
// words before the comparison, so the first three digits must match a whole entry.
static const Carrier *carrierOf(const QString &number)
{
    const auto found = std::ranges::find_if(
        carriers, [&](const Carrier &carrier) { return carrier.prefixes.split(' ').contains(number.left(3)); });
    return isMobileNumber(number) && found != carriers.end() ? &*found : nullptr;
}

// The area is derived from the fourth digit, not looked up by number: a 7 gives 7 % 4 = 3 and so
// the last province. The same number gives the same area each time, which makeOrder needs when it
// compares area_id.
static const Region &areaOf(const World &world, const QString &number)
{
    constexpr Id Provinces[] = { 110000, 310000, 330000, 440000 };
    const Region *area = world.regions.find(Provinces[number.mid(3, 1).toInt() % std::size(Provinces)]);
    // The provinces are fixed above but the regions come from World, so the two have to agree.
    if (!area)
        throw std::out_of_range("a province of phone numbers has been removed");
    return *area;
}

// Empty unless both the carrier and the face value are listed. Checking the text first means the
// number read afterwards is one of faceValues.
static std::optional<Offer> offerNamedBy(const Call &call)
{
    const auto carrier = std::ranges::find(carriers, call.id("supplier_id"), &Carrier::id);
    if (carrier == carriers.end() || !faceValues.contains(call.text("charge_amount")))
        return {};
    return Offer { *carrier, call.number("charge_amount") };
}

static QString priceRangeOf(int yuan)
{
    // The cheapest and dearest carriers by percentage bound the price for any face value: for 50
    // yuan, 98 and 99 percent give 4900 and 4950 fen.
    const auto [cheapest, dearest] = std::ranges::minmax(carriers, {}, &Carrier::percent);
    return yuanText(Offer { cheapest, yuan }.price()) + '-' + yuanText(Offer { dearest, yuan }.price());
}

// Without a carrier there is only a range; without a face value, too, the list of them.
static Reply getPrice(World &, const Call &call)
{
    // The usual value stands in when the call names none, and is then reported below as the
    // default together with the list.
    const int yuan = call.number("charge_amount", UsualValue);
    const auto offer = offerNamedBy(call);
    // A missing supplier is fine and leads to the range alone, but a supplier that was sent and
    // yields no offer is refused.
    if (!faceValues.contains(QString::number(yuan)) || (call.has("supplier_id") && !offer))
        return Reply::refuse("暂不支持该面值");

    // Without an offer the stock is unknown and is reported as 0, the same as in stock.
    Json reply { { "sale_price_range", priceRangeOf(yuan) }, { "is_outofstock", int(offer && offer->isOutOfStock()) } };
    if (offer)
        reply.update({ { "sale_price", yuanText(offer->price()) }, { "product_id", idText(offer->product()) } });
    if (!call.has("charge_amount"))
        reply.update({ { "default_charge_amount", yuan }, { "charge_amount_list", faceValues.join('|') } });
    return Reply::ok(reply);
}

static Reply locatePhone(World &world, const Call &call)
{
    const QString number = call.text("phone_number");
    const Carrier *carrier = carrierOf(number);
    if (!carrier)
        return Reply::refuse("请输入正确的手机号码");
    const Region &area = areaOf(world, number);
    return Reply::ok(
        { { "input_phone_num", number }, { "supplier_id", idText(carrier->id) }, { "supplier_name", carrier->name },
            { "location_area_id", idText(area.id) }, { "location_area_name", area.name } });
}

// The validation flag is 1 as soon as there is a balance above zero. The parameters in the table
// do not affect the answer.
static Reply getCash(World &world, const Call &call)
{
    const Fen cash = world.customer(call).cash;
    return Reply::ok({ { "cust_cash_amount", yuanText(cash) }, { "if_validate_cust_cash", int(cash > 0) } });
}

static Reply makeOrder(World &world, const Call &call)
{
    Customer &customer = world.customer(call);
    const QString number = call.text("phone_number");
    const auto offer = offerNamedBy(call);
    // The order of these tests matters: the offer must exist before it is dereferenced, and the
    // carrier test turns away malformed numbers before areaOf reads a digit from them. The price
    // is compared too, so a client with an outdated price has to choose again.
    if (!offer || carrierOf(number) != &offer->carrier || areaOf(world, number).id != call.id("area_id")
        || offer->product() != call.id("product_id") || offer->price() != call.money("sale_price"))
        return Reply::refuse("充值信息已变化，请重新选择");
    if (offer->isOutOfStock())
        return Reply::refuse("此面值暂时缺货，请选择其他面值");
    // The amount counts only if the flag is set; otherwise nothing is taken from the balance.
    const Fen cash = call.flag("if_used_cust_cash") ? call.money("used_cust_cash_amount") : 0;
    // The limit is the smaller of balance and price: with 3000 fen in the account, an order of
    // 4950 can use up to 3000.
    if (cash > std::min(customer.cash, offer->price()))
        return Reply::refuse("账户余额不足");

    customer.cash -= cash;
    // The last field is both the time of payment and the paid mark. Cash that covers the whole
    // price, such as 9800 of 9800 fen, pays at once; with 5000 of 9800 the field stays 0 and the
    // order waits for payment.
    const TopUp order { world.newId(), world.now(), number, fenOf(offer->yuan), offer->price(), cash,
        cash == offer->price() ? world.now() : 0 };
    // Newest first, as listTopUps shows them. The local order is still used for the reply.
    customer.topUps.prepend(order);
    return Reply::ok({ { "generate_order_result", 1 }, { "order_id", idText(order.id) },
        { "payable_amount", yuanText(order.payable()) } });
}

// The paid time decides three fields together: the status code, its name and the success date,
// which is empty while the order is unpaid.
static Reply listTopUps(World &world, const Call &call)
{
    const Customer &customer = world.customer(call);
    const auto shape = [&](const TopUp &order) {
        return Json {
            { "order_id", idText(order.id) },
            { "cust_id", idText(customer.id) },
            { "order_creation_date", dateTimeText(order.placed) },
            { "order_recharge_mobile", order.number },
            { "order_status_code", int(order.paid ? OrderState::Completed : OrderState::Unpaid) },
            { "order_status_name", order.paid ? "充值成功" : "等待到款" },
            { "face_value", yuanText(order.faceValue) },
            { "order_total", yuanText(order.price) },
            { "recharge_success_date", order.paid ? dateTimeText(order.paid) : "" },
            { "payable_amount", yuanText(order.payable()) },
        };
    };
    const Paging paging(customer.topUps.size(), call.number("page"), call.number("page_size"));
    return Reply::ok({ { "orders_count", paging.total }, { "page_data", paging.shapeB() },
        { "order_list", listOf(paging.of(customer.topUps), shape) } });
}

// Making an order is the one Post here and takes its parameters from the body.
static const Area topUps {
    { "recharge_price", Method::Get,
        { optional("supplier_id", Kind::Id), optional("area_id", Kind::Id), optional("charge_amount", Kind::Number) },
        Login::Optional, getPrice },
    { "recharge_phone_location", Method::Get, { optional("phone_number") }, Login::Optional, locatePhone },
    { "recharge_cust_cash", Method::Get, { required("sale_price", Kind::Money), required("phone_number") },
        Login::Needed, getCash },
    { "recharge_make_order", Method::Post,
        { required("supplier_id", Kind::Id, Place::Body), required("area_id", Kind::Id, Place::Body),
            required("charge_amount", Kind::Number, Place::Body), required("phone_number", Kind::Text, Place::Body),
            required("sale_price", Kind::Money, Place::Body), required("if_used_cust_cash", Kind::Flag, Place::Body),
            required("used_cust_cash_amount", Kind::Money, Place::Body),
            required("product_id", Kind::Id, Place::Body) },
        Login::Needed, makeOrder },
    { "recharge_order_list", Method::Get, { required("page", Kind::Number), required("page_size", Kind::Number) },
        Login::Needed, listTopUps },
};

}
