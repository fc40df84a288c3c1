/*
 * Lists the cart's products grouped by shop, with a closing row for each shop that shows its sum
 * and a button to settle it. The loader runs listCart, and listCartDidLoad turns the reply into
 * shops_. The table callbacks draw from that list: a section is an index into shops_, a row an
 * index into that shop's products. The button leads to checkout, which picks the next screen by
 * login and by shop.
 */
#include "features/settlement/older/choose_order_flow_controller.h"

#include "features/checkout/h5_settlement_view_controller.h"
#include "features/settlement/older/cart_table_view_cell.h"
#include "features/settlement/older/checkout_view_controller.h"
#include "features/settlement/settlement_rules.h"
#include "features/settlement/settlement_style.h"
#include "kit/controls/styled_buttons.h"
#include "kit/tables/plain_table.h"
#include "services/trade/cart_product.h"
#include "shell/links/router.h"
#include "shell/login_presenter.h"
#include "shell/tab_bar_controller.h"

// Adds up vip_price times count in Money. Two pieces at 19.90 and one at 5.00 give 44.80; a list
// without products gives zero.
static Money figureOutPay(const Records<CommonProduct> &products)
{
    Money sum;
    for (const auto &product : products)
        sum += Money::fromYuan(product->vip_price) * CartProduct::countOf(product->product_count);
    return sum;
}

static Ref<ui::View> splitNotice(qsizetype shopCount)
{
    using namespace SettlementStyle;
    const auto notice = make<ui::View>(QRectF(0, 0, ScreenWidth, 30));
    notice->setBackground(Palette::white);
    addStyledLabel(*notice, { 10, 5, 305, 20 },
        markedWithin("您购买的商品将被分为", QString::number(shopCount), "个订单，请依次提交！", Palette::red),
        ui::bold(14), Palette::ink);
    UIFactory::addLine(*notice, UIFactory::AtBottom);
    return notice;
}

ChooseOrderFlowController::ChooseOrderFlowController()
{
    setTitle("选择订单");
}

void ChooseOrderFlowController::viewDidLoad()
{
    fillWithTable(*this, tableView_, this);
    tableView_->setBackground(Palette::page);
    tableView_->setSeparatorColor(Palette::clear);
    loader_.setUp({ .toast = LoaderOptions::Toast::Always });
    loader_.load();
}

void ChooseOrderFlowController::listCart()
{
    cartService_.listCartRows(loader_.expect(this, &ChooseOrderFlowController::listCartDidLoad));
}

void ChooseOrderFlowController::listCartDidLoad(const CartV2 &cart)
{
    VLUIUtils::setCartBadge(cart.total_product_count);
    for (const QString &id : cart.cartInfoDict.keys()) {
        const Shared<CartShopRows> rows = cart.cartInfoDict[id];
        // hasRows looks at the raw rows, before those without a product are skipped below. A shop
        // that has only such rows therefore keeps its heading, though its sum is zero.
        Shop &shop = shops_.emplaceBack(Shop { id, rows->shop_info["shop_name"].text(), !rows->products.isEmpty() });
        for (const CartRow &row : rows->products) {
            if (row.product)
                shop.products.append(row.product);
        }
    }
    // An empty cart still gets one section, from a default Shop with id "0". It has no heading,
    // just the total row with a sum of zero.
    if (shops_.isEmpty())
        shops_.emplaceBack();
    if (shops_.size() > 1)
        tableView_->setHeaderView(splitNotice(shops_.size()));
    tableView_->reload();
}

// Login comes first, and the login screen is given nothing to run on success, so the customer has
// to press the button again afterwards. With a login, goesByShop decides between the native screen
// and the H5 one.
void ChooseOrderFlowController::checkout(const QString &shopId)
{
    if (!VLUIUtils::isLogin())
        VLUIUtils::showloginViewControllerSuccess({});
    else if (SettlementRules::goesByShop(shopId))
        push(make<CheckoutViewController>(shopId));
    else
        push(make<H5SettlementViewController>(shopId));
}

double ChooseOrderFlowController::heightForRow(ui::TableView &, ui::IndexPath)
{
    return CartTableViewCell::Height;
}

Ref<ui::View> ChooseOrderFlowController::viewForHeader(ui::TableView &table, int section)
{
    const auto header = make<ui::ImageView>(QRectF(0, 0, table.width(), 30), "grey_title_bg");
    header->setAlpha(0.9);
    addLabel(*header, { 10, 5, 300, 20 }, "商家 :  " + shops_.value(section).name, ui::bold(16));
    return header;
}

Ref<ui::TableCell> ChooseOrderFlowController::totalCell(const Shop &shop)
{
    const auto cell = make<ui::TableCell>();
    cell->setSelectionColor(Palette::clear);
    cell->add(make<ui::ImageView>(QRectF(0, 0, cell->width(), CartTableViewCell::Height), "cell01"));
    addLabel(*cell, { 10, 10, 140, 30 }, "您需支付:", ui::bold(14));
    addLabel(*cell, { 150, 10, 150, 30 }, moneyText(figureOutPay(shop.products), Yuan::Spaced), ui::bold(14),
        Palette::red, Qt::AlignRight);
    // The id is captured by value because the button outlives the Shop passed in, which is a local
    // copy in cellForRow.
    cell->add(UIFactory::getOrangeButton("结算", { this, [this, id = shop.id] { checkout(id); } }))
        .setFrame({ 115, 45, 90, 32 });
    return cell;
}

Ref<ui::TableCell> ChooseOrderFlowController::cellForRow(ui::TableView &table, ui::IndexPath path)
{
    const Shop shop = elementAt(shops_, path.section);
    // The row after the last product is the total. With 3 products, rows 0 to 2 show them and row
    // 3 shows the sum, which matches the extra row in numberOfRows.
    if (path.row >= shop.products.size())
        return totalCell(shop);
    const auto cell = table.reuse<CartTableViewCell>("product");
    cell->setNewCartItemChooseOrder(*shop.products[path.row]);
    return cell;
}

void ChooseOrderFlowController::didSelectRow(ui::TableView &table, ui::IndexPath path)
{
    table.deselectRow(path);
    // The total row lies past the end of products, so value() yields null for it and the tap opens
    // nothing.
    if (const auto product = shops_.value(path.section).products.value(path.row))
        VLUIUtils::actionForLinkURL("product://pid=" + product->vl_id, {}, LogPage::None);
}
