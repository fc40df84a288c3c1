/*
 * Opens the side panels of a settlement and sees to it that a change leads to one reload
 * afterwards. Panels report a change through the action from updata, which only sets isOutdated_;
 * the reload waits until slideIn's callback runs reloadIfOutdated. For a refused order flow, mend
 * picks the panel by the refusal's code. The screen and the panel are held weakly, so either may
 * be gone by the time it is needed.
 */
#include "features/settlement/settlement_panels.h"

#include "core/logs/user_operate_log.h"
#include "features/settlement/panels/choose_pay_type_view_controller.h"
#include "features/settlement/panels/ship_type_view_controller.h"
#include "kit/panels/side_panel.h"
#include "ui/screens/navigation_controller.h"

namespace {

// A code counts as a known refusal only if refusalWords has an entry for it, since refusalCodes
// returns that map's keys.
enum RefusalCode { NoCashThere = 20, WrongDelivery = 21, OutOfReach = 22, WrongPayment = 23, NoAddress = 25 };

const QMap<int, QString> &refusalWords()
{
    static const QMap<int, QString> words {
        { NoCashThere, "您的地址不支持货到付款, 请添加或修改地址" },
        { WrongDelivery, "请更改送货方式" },
        { OutOfReach, "该商品无法送达您所选择的地区, 请添加或修改地址" },
        { WrongPayment, "请更改支付方式" },
        { NoAddress, "您还没有收货地址, 请添加" },
    };
    return words;
}

}

SettlementPanels::SettlementPanels(ui::ViewController &screen, Action<> reload)
    : screen_(&screen)
    , reload_(std::move(reload))
{
}

Action<> SettlementPanels::updata()
{
    return { this, [this] { isOutdated_ = true; } };
}

void SettlementPanels::reloadIfOutdated()
{
    // The mark is cleared before the reload starts, so a second call, or one made from within
    // reload_, doesn't load again for the same change.
    if (std::exchange(isOutdated_, false))
        reload_();
}

void SettlementPanels::slideIn(const Ref<ui::ViewController> &panel)
{
    panel_ = panel;
    SidePanel::slideIn(panel, { this, &SettlementPanels::reloadIfOutdated });
}

// Side panels are shared, so this first makes sure that the one on show is the panel opened here
// and leaves another one alone.
void SettlementPanels::close()
{
    if (panel_ && SidePanel::holds(*panel_.get()))
        SidePanel::close();
}

void SettlementPanels::chooseAddress(const AddressListViewController::PendingOrder &order)
{
    isOutdated_ = true; // Also changing or deleting an address there may change the order.
    slideIn(make<AddressListViewController>(order));
}

void SettlementPanels::chooseDelivery(const QString &key, const QString &shipType, const QString &shipTime)
{
    UserOperateLog::addUserOperate(LogPage::Settlement, LogEvent::ChooseShipType);
    slideIn(make<ShipTypeViewController>(shipType, shipTime, key, updata()));
}

void SettlementPanels::choosePayment(const QString &key, const QString &payTypeName)
{
    UserOperateLog::addUserOperate(LogPage::Settlement, LogEvent::ChoosePayType);
    slideIn(make<ChoosePayTypeViewController>(key, payTypeName, updata()));
}

QList<int> SettlementPanels::refusalCodes()
{
    return refusalWords().keys();
}

// An unknown code gives a null string.
QString SettlementPanels::wordsFor(int refusalCode)
{
    return refusalWords().value(refusalCode);
}

// Delivery and payment have panels of their own; every other code, including an unknown one, leads
// to the addresses.
void SettlementPanels::mend(const Refusal &refusal)
{
    if (refusal.code == WrongDelivery)
        return chooseDelivery(refusal.shopId, refusal.ship_type, refusal.ship_date_type_name);
    if (refusal.code == WrongPayment)
        return choosePayment(refusal.shopId);

    const auto gotoCart = [this] {
        // chooseAddress has set this mark, and closing the panel would otherwise reload a
        // settlement that the customer is just leaving for the cart.
        isOutdated_ = false;
        SidePanel::close();
        if (ui::NavigationController *const stack = screen_ ? screen_.get()->navigationController() : nullptr)
            stack->popToRoot();
    };
    // After another refusal, an only address is the refused one: saving it at once would leave no time to add one.
    chooseAddress({ .shop_id = refusal.shopId,
        .order_items_type = refusal.order_items_type,
        .lastSelectedAddrID = refusal.addr_id,
        .addAddressAndCheckOut = refusal.code == NoAddress,
        .gotoCart = { this, gotoCart } });
}
