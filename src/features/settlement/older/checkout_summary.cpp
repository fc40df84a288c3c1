/*
 * Builds the summary once, in the constructor, as a column of blocks. addBlock() puts each block
 * at the lower edge and makes the view higher, so the order of the calls is the order on the
 * screen. An order without packages shows its promotions, products and amounts as a whole;
 * otherwise each package brings its own. Amounts arrive as text and pass through Money before they
 * are shown.
 */
#include "features/settlement/older/checkout_summary.h"

#include "base/text.h"
#include "core/images/image_view.h"
#include "features/settlement/settlement_rules.h"
#include "features/settlement/settlement_style.h"

// A limit that no promotion text reaches, for callers of addPromotion() that want it whole.
static constexpr qsizetype Uncut = std::numeric_limits<int>::max();

static QString spacedAmount(const QString &amount)
{
    return moneyText(Money::fromYuan(amount), Yuan::WideSpaced);
}

static QString reductionText(const QString &amount)
{
    return '-' + moneyText(Money::fromYuan(amount), Yuan::Wide);
}

// Items of a package get their picture from the order's cart, by product id. The last match wins,
// and without a match the address is empty.
static QString pictureOf(const OrderFlowDetail &order, const QString &productId)
{
    QString url;
    for (const auto &item : order.cartItems) {
        if (item->product_id == productId)
            url = item->image_url;
    }
    return url;
}

CheckoutSummary::CheckoutSummary(const OrderFlowDetail &order)
    : View({ 0, 0, SettlementStyle::ScreenWidth, 0 })
{
    addTitle(order.payable);
    const Records<PartOrderItem> &packages = order.partOrderItems;
    if (packages.isEmpty()) {
        addWholeOrder(order);
        return;
    }
    View &notice = addBlock(44);
    addLabel(notice, { 10, 2, 300, 20 }, "商品清单", ui::bold(14));
    addLabel(notice, { 10, 22, 305, 20 }, QString("为了给您尽快送货，将拆分为%1个包裹给您送货").arg(packages.size()),
        ui::bold(14), Palette::mid);
    for (int index = 0; index < packages.size(); ++index)
        addPackage(order, *packages[index], index + 1);
}

ui::View &CheckoutSummary::addBlock(double blockHeight)
{
    // The present height is the new block's top: after the title's 30, a block of 44 lies at y 30
    // and the view becomes 74 high.
    View &block = add(make<View>(QRectF(0, height(), width(), blockHeight)));
    setHeight(block.frame().bottom());
    UIFactory::addLine(block, UIFactory::AtBottom);
    return block;
}

void CheckoutSummary::addTitle(const QString &payable)
{
    View &strip = addBlock(30);
    strip.add(make<ui::ImageView>(strip.bounds(), "grey_title_bg"));
    addLabel(strip, { 10, 5, 140, 20 }, "您需要支付的总金额:", ui::bold(14));
    addLabel(strip, { 150, 5, 160, 20 }, spacedAmount(payable), ui::bold(16), Palette::red);
}

// Works for any source with these amount fields, which the order and a package both have. Coupon
// and balance rows appear only when they are not zero.
void CheckoutSummary::addAmounts(const auto &source, const QList<Amount> &reductions)
{
    using namespace SettlementRules;
    constexpr double RowHeight = 20;
    QList<Amount> amounts { { "金额总计：", spacedAmount(source.bargin_total) },
        { "运　　费：", spacedAmount(source.shipping_fee) } };
    if (!isZero(source.coupon_amount))
        amounts.append(
            { isGiftCard(source.coupon_number) ? "礼品卡冲抵：" : "礼券冲抵：", spacedAmount(source.coupon_amount) });
    if (!isZero(source.cust_cash_used))
        amounts.append({ "帐户余额冲抵：", spacedAmount(source.cust_cash_used) });
    amounts += reductions;
    // Must be appended last, because the loop below paints the last row red.
    amounts.append({ "您需支付：", spacedAmount(source.payable) });

    // Four rows give 4 * 20 + 10 = 90; the last starts at 5 + 60 = 65 and leaves 5 below it.
    View &block = addBlock(amounts.size() * RowHeight + 10);
    for (qsizetype index = 0; index < amounts.size(); ++index) {
        const QRectF row(10, 5 + index * RowHeight, 300, RowHeight);
        const QColor color = index == amounts.size() - 1 ? Palette::red : Palette::ink;
        const ui::Label &value = addLabel(block, row, amounts[index].value, 17, color, Qt::AlignRight);
        // The title gets what the value leaves: beside a value 80 wide, 220 of the 300.
        addLabel(block, row.adjusted(0, 0, -value.textFrame().width(), 0), amounts[index].title, 17);
    }
}

void CheckoutSummary::addWholeOrder(const OrderFlowDetail &order)
{
    constexpr auto EndsTheList = "22"; // A type of promotion.
    for (const auto &promotion : order.colletionPromoInfo)
        addPromotion(*promotion, 35);
    for (const auto &item : order.cartItems)
        addProduct(item->image_url, item->product_name, item->sale_price, item->product_count);

    QList<Amount> reductions;
    for (const auto &promotion : order.colletionPromoInfo) {
        // From this type on, promotions add no row to the amounts, though the loop above has shown
        // them as blocks.
        if (promotion->promotion_type == EndsTheList)
            break;
        reductions.append(
            { promotion->collection_promotion_desc + ':', reductionText(promotion->order_direct_discount_amount) });
    }
    if (Money::fromYuan(order.order_prom_subtract) > Money())
        reductions.append({ order.shop_promo_msg, reductionText(order.order_prom_subtract) });
    addAmounts(order, reductions);
}

void CheckoutSummary::addPackage(const OrderFlowDetail &order, const PartOrderItem &package, int number)
{
    QList<Amount> reductions;
    for (const auto &promotion : package.collectionDeductInfo) {
        // The promotion's block stands above the package's strip, while its reduction waits for
        // the amounts at the end.
        addPromotion(*promotion, Uncut);
        reductions.append(
            { promotion->collection_promotion_desc + ':', reductionText(promotion->order_direct_discount_amount) });
    }

    View &strip = addBlock(55);
    addLabel(strip, { 13, 4, 52, 21 }, QString("包裹%1 :").arg(number), 14);
    addLabel(strip, { 64, 4, 230, 21 }, package.send_time_after_checkorder, 14);
    addLabel(strip, { 13, 27, 52, 21 }, "商家 :", 14);
    addLabel(strip, { 64, 27, 230, 21 }, order.shop_name, 14);

    QString typeBefore;
    for (const auto &item : package.orderPartCartItems) {
        // An item of type "0" right after one of type "3" is a gift and is priced 0. With types
        // "3", "0", "0" only the second is one. The exchange has to stay left of &&, so that
        // typeBefore moves on with each item.
        const bool isGift = std::exchange(typeBefore, item->promotion_type) == "3" && item->promotion_type == "0";
        addProduct(pictureOf(order, item->product_id), item->product_name, isGift ? "0" : item->sale_price,
            item->product_count);
    }
    addAmounts(package, reductions);
}

void CheckoutSummary::addPromotion(const CollectionDeductinfo &promotion, qsizetype mostCharacters)
{
    const QString text = QString("你已经享受以下促销\n%1优惠: -%2")
                             .arg(promotion.collection_promotion_desc,
                                 moneyText(Money::fromYuan(promotion.order_direct_discount_amount), Yuan::Spaced));
    // The limit covers both lines: the first takes 10 with its line break, so a limit of 35 leaves
    // 25 for the promotion itself.
    addLabel(addBlock(50), { 10, 0, 300, 50 },
        text.size() > mostCharacters ? leadingCharacters(text, mostCharacters) + "..." : text, ui::bold(14),
        Palette::orange)
        .setLines(2);
}

void CheckoutSummary::addProduct(
    const QString &imageUrl, const QString &name, const QString &price, const QString &count)
{
    View &line = addBlock(70);
    line.add(make<VLImageView>(QRectF(12, 8, 54, 54))).setImageURL(imageUrl);
    addLabel(line, { 74, 3, 235, 42 }, name, 17).setLines(2);
    addLabel(line, { 74, 45, 235, 20 }, spacedAmount(price) + " * " + count, 17, Palette::red);
}
